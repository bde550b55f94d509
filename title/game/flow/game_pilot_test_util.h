// For tests and benchmarks: plays a game from its first stage to the table of records, with the keyboard or as recorded
// before.
#pragma once

#include <algorithm>
#include <cmath>
#include <string>

#include "runtime/app/filesystem.h"
#include "runtime/console/keyboard_test_util.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/input/input_snapshot.h"
#include "title/engine/input/recorded_input.h"
#include "title/engine/math/random.h"
#include "title/engine/world/projection.h"
#include "title/game/events/event_slots.h"
#include "title/game/player/player.h"
#include "title/game/player/player_record.h"
#include "title/game/session/game_state.h"
#include "title/game/stages/stage_progress.h"
#include "title/game/stages/stage_task_work.h"
#include "title/game/stages/stage_work.h"
#include "title/game/weapons/lock_on.h"

namespace title {

// Plays the title through a virtual keyboard for tests and benchmarks, using sample data found
// beside the executable's folder. The owner calls Act before each frame and Record after it. Act
// reads the state of the game, marks the keys it wants and passes on only the changes. Without a
// recording it steers towards the nearest target; with one, the flight comes from the input file,
// and keys are pressed only at the fork and for the name entry. Record gathers the pad's state as
// bytes that a later pilot can be given.
inline std::filesystem::path SampleGameFolder() {
  return rex::filesystem::GetExecutableFolder().parent_path() / "sample/original";
}

class GamePilot {
 public:
  /// At the fork he takes this way, 0 or 1. With a recording he flies as that says. He always has another aircraft.
  GamePilot(console::VirtualKeyboard& keyboard, int way, const std::string& recording = {})
      : keyboard_(keyboard), way_(way), isRecorded_(!recording.empty()) {
    if (!isRecorded_) return;
    {
      // The block keeps these files in existence until the recording has been read. The sample
      // folder is mounted only after they are gone.
      const GameFiles files;
      files.Write("data/input0100.bin", recording);
      InputFileRequest(100);
      while (!InputFileIsReady()) FileLoaderTick();
    }
    console::MountRoot("game", SampleGameFolder(), false);
    InputPlaybackSetHold(false);
  }
  ~GamePilot() {
    InputFileRequest(-1);
    // The keyboard is only referred to and outlives the pilot, so no key may stay pressed on it.
    for (const Key& key : keys_) keyboard_.Press(key.code, false);
  }

  /// Before each frame.
  void Act() {
    PlayerCurrent().stock = 3;
    const FlowStep step = GameStateGetStep();
    // Wishes are built anew in each frame. A key that nothing below asks for is thereby released.
    for (Key& key : keys_) key.isWanted = false;
    if (step == kStepPlay) {
      if (stageRecord.choice.isOpen) {
        // Z confirms once the highlighted way is the wanted one; until then the pilot taps right
        // for way 1 and left for way 0. This holds with a recording too.
        Tap(stageRecord.choice.way == way_ ? SDL_SCANCODE_Z : way_ ? SDL_SCANCODE_RIGHT : SDL_SCANCODE_LEFT);
      } else if (!isRecorded_) {
        Fly();
      }
    } else if (step == kStepNameEntry) {
      InputFileRequest(-1);
      Tap(SDL_SCANCODE_RETURN);
    }
    for (Key& key : keys_) {
      // Only a change is sent, so a key that is held isn't pressed again in each frame.
      if (key.isWanted != key.isDown) keyboard_.Press(key.code, key.isWanted);
      key.isDown = key.isWanted;
    }
    frame_ += std::max(TaskGetPassIndex(), 1);  // also those that aren't drawn
  }
  /// After each frame.
  void Record() {
    const PadFrame& pad = InputSnapshotGetPad(0);
    // Maps -1 to 0, 0 to 32768 (32767.5 rounded away from zero) and 1 to 65535. Values outside -1
    // to 1 would not fit the 16 bits.
    const auto axis = [](float value) { return static_cast<uint16_t>(std::lround(32'767.5f * (1 + value))); };
    const Frame frame{pad.buttons, axis(pad.x), axis(pad.y), axis(pad.throttle), 0};
    recording_.append(reinterpret_cast<const char*>(&frame), sizeof frame);
  }
  const std::string& GetRecording() const { return recording_; }

 private:
  // Copied byte for byte into the recording, so the order and sizes of the fields are the file
  // format: 12 bytes a frame, without padding.
  struct Frame {
    uint32_t buttons;
    uint16_t x, y, throttle, unused10;
  };
  struct Key {
    SDL_Scancode code;
    bool isWanted = false, isDown = false;
  };

  // A code that isn't in keys_ is ignored without notice, so a new key has to be added there
  // first.
  void Want(SDL_Scancode code) {
    for (Key& key : keys_) key.isWanted |= key.code == code;
  }
  // Down for counts 0 and 1, up for 2 to 7, and down again at 8, so that the game sees separate
  // presses rather than one long one.
  void Tap(SDL_Scancode code) {
    if (frame_ % 8 < 2) Want(code);
  }

  /// The middle of the nearest target ahead, on the screen.
  std::optional<Vec2> FindTarget() const {
    std::optional<Vec2> target;
    float nearest = -10'000;
    for (const StageWorldEntry& entry : StageTaskGetWork()->entries) {
      const float depth = entry.projected.z;
      // Depth is negative ahead of the viewer, so a greater value is nearer. Of entries at -500,
      // -200, -700 and -30 the one at -200 wins: -700 is farther away, and -30 is past the limit
      // of -60.
      if (entry.flags & (kEntryMinor | kEntryUntargetable) || depth <= nearest || depth >= -60) continue;
      const std::optional<Sphere> point = EntryGetMarkerPoint(entry, 0);
      // Skipped before nearest is updated, so that an entry without a marker point doesn't hide a
      // usable one farther off.
      if (!point) continue;
      nearest = depth;
      const Vec3 place = ViewProjectPoint(point->center).point;
      target = Vec2{place.x, place.y};
    }
    return target;
  }

  void Fly() {
    if (!StageTaskGetWork()) return;
    const std::optional<Vec2> target = FindTarget(), aim = PlayerGetAimOffset();
    if (StageListLowestPendingId() >= 0) Tap(SDL_SCANCODE_X);
    if (PlayerCurrent().gauge >= 1) Tap(SDL_SCANCODE_Q);
    // An ungraded hazard event that is shown takes precedence over aiming.
    if (const EventStatus event = EventGetStatus();
        event.kind == kHazardEvent && event.isShown && event.grade == EventGrade::None) {
      return FlyBelowBeams();
    }
    if (!target || !aim) return;
    // Looks 12 frames ahead at the present rate of change, so that the steering lets go before it
    // overshoots. If error.x falls from 44 to 40, ahead.x is 40 - 4 * 12 = -8, which is within
    // kNear, and no key is held. Firing goes by the present error instead: 40 is below kFar, so Z
    // is held if error.y is small.
    const Vec2 error = *target - *aim, ahead = error + (error - lastError_) * 12;
    lastError_ = error;
    constexpr float kNear = 12, kFar = 60;
    if (std::abs(ahead.x) > kNear) Want(ahead.x > 0 ? SDL_SCANCODE_RIGHT : SDL_SCANCODE_LEFT);
    if (std::abs(ahead.y) > kNear) Want(ahead.y > 0 ? SDL_SCANCODE_UP : SDL_SCANCODE_DOWN);
    if (std::hypot(error.x, error.y) < kFar) Want(SDL_SCANCODE_Z);
  }

  // Goes down to a height of 24 and towards the middle until within 12 of it on either side,
  // firing all the while.
  void FlyBelowBeams() {
    constexpr float kLow = 24, kMiddle = 12;
    const Vec3 place = PlayerGetPosition();
    if (place.y > kLow) Want(SDL_SCANCODE_DOWN);
    if (std::abs(place.x) > kMiddle) Want(place.x > 0 ? SDL_SCANCODE_LEFT : SDL_SCANCODE_RIGHT);
    Want(SDL_SCANCODE_Z);
  }

  console::VirtualKeyboard& keyboard_;
  const int way_;
  const bool isRecorded_;
  Key keys_[8] = {{SDL_SCANCODE_LEFT}, {SDL_SCANCODE_RIGHT}, {SDL_SCANCODE_UP}, {SDL_SCANCODE_DOWN},
                  {SDL_SCANCODE_Z},    {SDL_SCANCODE_X},     {SDL_SCANCODE_Q},  {SDL_SCANCODE_RETURN}};
  int frame_ = 0;
  Vec2 lastError_{};
  std::string recording_;
};

}  // namespace title
