#include "title/engine/core/task_manager.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sound/stream_channels.h"

namespace title {
namespace {

// A pause lasts until the next update behind its end: what is asked for before still belongs to it.
bool isPaused = false, isPauseOver = false;

void Update(void*) {
  if (isPauseOver) isPaused = isPauseOver = false;
  if (!TaskIsCatchUpPass()) StreamService();
}

}  // namespace

void SndTaskCreate() {
  TaskRecord* const task = TaskCreateById(TaskId::Sound, 0, TaskClass::Sound);
  TaskSetCallbacks(task, {.update = Update});
  TaskSetRunsInPause(task, true);
}

void SndQueueSetup() { StreamSetup(); }
bool SndIsLoading() { return false; }
void SndQueueShutdown() { StreamShutdown(); }

void SndStopAll() { StreamChannelStopAll(); }

void SndPause(bool paused) {
  if (paused) isPaused = true;
  isPauseOver = !paused;
}
bool SndIsPaused() { return isPaused; }

}  // namespace title
