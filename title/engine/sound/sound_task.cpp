// The task that keeps sounds and music going, also while the game is paused.
#include "title/engine/core/task_manager.h"
#include "title/engine/mixer/sound_context.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sound/sound_queue.h"
#include "title/engine/sound/stream_channels.h"

namespace title {
namespace {

UniquePtr<SoundQueue> queue;

// A pause lasts until the next update behind its end: what is asked for before still belongs to it.
bool isPaused = false, isPauseOver = false;

void Update(void*) {
  if (isPauseOver) isPaused = isPauseOver = false;
  if (!queue) return;
  if (TaskIsCatchUpPass()) return queue->Service();
  queue->UpdateVoices();
  StreamService();
  queue->Service();
  queue->StepLibrary();
}

}  // namespace

SoundQueue* SoundQueueGet() { return queue.get(); }

void SndTaskCreate() {
  TaskRecord* const task = TaskCreateById(TaskId::Sound, 0, TaskClass::Sound);
  TaskSetCallbacks(task, {.update = Update});
  TaskSetRunsInPause(task, true);
}

void SndQueueSetup() {
  queue.reset();
  queue.reset(MemNew<SoundQueue>(SoundContextGet()));
  StreamSetup();
}

bool SndIsLoading() { return !queue || queue->IsLoading(); }

void SndQueueShutdown() {
  StreamShutdown();
  queue.reset();
}

void SndStopAll() {
  if (queue) queue->StopAll();
  StreamChannelStopAll();
}

void SndPause(bool paused) {
  if (paused) isPaused = true;
  isPauseOver = !paused;
}
bool SndIsPaused() { return isPaused; }

}  // namespace title
