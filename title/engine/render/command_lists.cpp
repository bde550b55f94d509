/*
 * Keeps a fixed table of command lists, each a command buffer that a second, recording device
 * fills and the drawing device repeats. Starting a list sends calls to the recorder and saves
 * state, arrays and textures; ending it puts them back before the commands go into the table. A
 * list that a recent frame ran isn't freed when it is deleted: it waits in a queue that is looked
 * through at the end of each frame.
 */
#include "title/engine/render/command_lists.h"

#include <algorithm>
#include <array>
#include <utility>
#include <vector>

#include "title/engine/render/client_arrays.h"
#include "title/engine/render/context.h"
#include "title/engine/render/program_constants.h"
#include "title/engine/render/textures.h"

namespace title {

using Commands = graphics::Reference<graphics::CommandBuffer>;

namespace {

struct CommandList {
  bool inUse = false;
  bool deleted = false;  ///< and free again when no frame shows it any more
  uint32_t framebuffer = 0;
  uint32_t lastRun = 0;  ///< the frame
  Commands commands;     ///< null: not recorded yet
};

constexpr uint32_t kLists = 4096, kFramebuffers = 64;
constexpr uint32_t kFramesShown = 2;

std::array<CommandList, kLists> lists;
std::vector<CommandList*> deletedLists;
// Doesn't start at 0: a list that never ran has lastRun 0 and would count as shown in the first
// two frames.
uint32_t frame = kFramesShown;
uint32_t framebufferOfNewLists = 0;

std::unique_ptr<graphics::Device> recorder;
CommandList* recordedList = nullptr;
GfxListMode recordingMode;
AttribState stateBeforeRecording;

// Ids start at 1. Id 0 wraps to 0xFFFFFFFF and fails the same test as ids above 4096.
CommandList* FindList(uint32_t id) { return id - 1 < lists.size() ? &lists[id - 1] : nullptr; }

// A list that ran in frame 5 counts as shown in frames 5 and 6, no longer in 7. The list must have
// commands too.
bool IsShown(const CommandList& list) { return list.commands && frame - list.lastRun < kFramesShown; }

void Run(CommandList& list) {
  if (!attribState.colorBuffer.writeMask) return;
  if (!recordedList) GfxFlushProgramConstants();
  device->Run(list.commands);
  list.lastRun = frame;
}

/// What was recorded hasn't happened to the device, nor to the state.
Commands StopRecording() {
  recordedList = nullptr;
  DirectCalls(nullptr);
  attribState = stateBeforeRecording;
  RestoreArraysAfterRecording();
  RestoreTexturesAfterRecording();
  MarkSharedConstantsChanged();
  return graphics::Adopt(recorder->EndCommandBuffer());
}

}  // namespace

void GfxCommandListsInit() { recorder = graphics::Device::Create(graphics::DeviceKind::Recording); }

uint32_t GfxGenLists(uint32_t count) {
  if (count == 0) return 0;
  // Finds the first gap that is long enough: with ids 1 and 3 taken, a request for two gets 4 and
  // 5.
  const auto first = std::search_n(lists.begin(), lists.end(), count, false,
                                   [](const CommandList& list, bool inUse) { return list.inUse == inUse; });
  if (first == lists.end()) return 0;
  for (auto list = first; list != first + count; ++list) list->inUse = true;
  return uint32_t(first - lists.begin()) + 1;
}

void GfxDeleteLists(uint32_t first, uint32_t count) {
  // FindList comes first, so first is 1 to 4096 here and the subtraction can't wrap. From 4096 on,
  // one list is left.
  if (!FindList(first) || count > kLists + 1 - first) return;
  const DeviceSection section;
  for (uint32_t id = first; id < first + count; ++id) {
    CommandList& list = *FindList(id);
    if (!IsShown(list)) {
      list = {};
    } else if (!std::exchange(list.deleted, true)) {
      deletedLists.push_back(&list);
    }
  }
}

void GfxNewList(uint32_t id, GfxListMode mode) {
  CommandList* const list = FindList(id);
  if (!list || list->commands) return;
  const DeviceSection section;
  // Drops a recording that wasn't ended. It must come before the state is saved below, or the
  // state of that recording would be saved.
  if (recordedList) StopRecording();
  list->inUse = true;
  list->framebuffer = framebufferOfNewLists;
  recordedList = list;
  recordingMode = mode;
  stateBeforeRecording = attribState;
  SaveArraysForRecording();
  SaveTexturesForRecording();
  for (MatrixStack& stack : matrixStacks.texture) stack.changed = false;
  recorder->BeginCommandBuffer();
  DirectCalls(recorder.get());
}

void GfxEndList() {
  if (!recordedList) return;
  const DeviceSection section;
  CommandList& list = *recordedList;
  // This sets recordedList to null, so the reference above is taken first.
  const Commands commands = StopRecording();
  if (!list.inUse) return;  // deleted meanwhile
  list.commands = commands;
  if (recordingMode == kGfxCompileAndExecute) Run(list);
}

void GfxCallList(uint32_t id) {
  CommandList* const list = FindList(id);
  if (!list || !list->commands) return;
  const DeviceSection section;
  Run(*list);
}

bool GfxIsRecordingList() { return recordedList; }

bool GfxIsListForFramebuffer(uint32_t id) {
  const CommandList* const list = FindList(id);
  return list && list->commands && list->framebuffer && list->framebuffer == BoundFramebuffer();
}

void GfxListFramebuffer(uint32_t framebuffer) {
  if (framebuffer < kFramebuffers) framebufferOfNewLists = framebuffer;
}

void GfxListsFrameEnd() {
  // Tests with the number of the frame that ends: a list that ran and was deleted in frame 5 stays
  // at the ends of 5 and 6 and goes at the end of 7.
  std::erase_if(deletedLists, [](CommandList* list) {
    if (IsShown(*list)) return false;
    *list = {};
    return true;
  });
  ++frame;
}

}  // namespace title
