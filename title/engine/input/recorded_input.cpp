/*
 * Replaces a pad's frames with recorded ones. InputFileRequest drops the old recording and starts
 * to load another, whose callback sets the frames and marks them ready. Once the hold is lifted,
 * each InputPlaybackStep overwrites the caller's frame and takes one from the front.
 */
#include "title/engine/input/recorded_input.h"

#include <cmath>
#include <cstdio>
#include <span>

#include "runtime/app/log.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/loaded_file.h"
#include "title/engine/input/pad.h"

namespace title {
namespace {

const Constant<Format> kFileName{0x8208CBD8, "data/input%04d.bin"};
constexpr int32_t kMostFiles = 10'000;

const Constant<float> kToPart{0x8208CBD4, 1.f / 65'535}, kAxisLength{0x82000F34, 2};

struct RecordedFrame {
  u32 buttons;         ///< PadButton bits
  u16 x, y, throttle;  ///< 0: -1, 65,535: 1
  u16 unused10;
};
static_assert(sizeof(RecordedFrame) == 12);

FileRequest file;

struct {
  bool isReady, holds;
  // Doesn't own the frames, so InputFileRequest resets it together with the file.
  std::span<const RecordedFrame> frames;  ///< that are left
} playback;

// 0 gives -1, 65,535 gives 1, and 32,768 lies just above 0.
float Axis(float recorded) { return std::fma(recorded * kToPart, kAxisLength, -1.f); }

}  // namespace

void InputFileRequest(int32_t number) {
  file.Release();
  playback = {.holds = true};
  if (number < 0) return;
  char name[256];
  // Keeps the name to four digits: 12,345 loads data/input2345.bin.
  std::snprintf(name, sizeof name, kFileName, number % kMostFiles);
  if (FileResolvePath(name).empty()) {  // the loader would stop for good
    rex::Log("files").warn("{} is missing; nobody steers the flight that it records", name);
    // Ready without frames, so whoever waits goes on and InputPlaybackStep clears the pad's frame.
    playback.isReady = true;
    return;
  }
  file.Load(name, kHeapMain, [](LoadedFile& loaded) {
    // Whole records only; an incomplete one at the end is dropped.
    const size_t count = loaded.Bytes().size() / sizeof(RecordedFrame);
    playback.frames = loaded.Follow(loaded.Start<RecordedFrame>(), count);
    playback.isReady = true;
    return LoadStep::Done;
  });
}
bool InputFileIsReady() { return playback.isReady; }
void InputPlaybackSetHold(bool holds) { playback.holds = holds; }

void InputPlaybackStep(PadFrame& frame) {
  if (!playback.isReady) return;
  if (playback.frames.empty()) {
    frame = {};
  } else if (!playback.holds) {
    const RecordedFrame& next = playback.frames.front();
    frame = {next.buttons, Axis(next.x), Axis(next.y), Axis(next.throttle)};
    playback.frames = playback.frames.subspan(1);
  }
}

}  // namespace title
