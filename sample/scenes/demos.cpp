// The flights that the title shows by itself: what hands on a pad would do.
#include <iterator>
#include <string_view>

#include "sample/sample.h"
#include "sample/stages/stages.h"
#include "title/engine/input/pad.h"
#include "title/game/cutscenes/demo_run.h"

namespace sample {
namespace {

// A demo is a recording of the pad: one Frame for each frame of play, 12 bytes without padding,
// which FileOf copies to a file back to back with no header. Record makes such frames from a
// string of letters, RecordLesson from a table of timed moves. The step at the end writes the
// files and fills the title's tables, so that the numbers in the file names and the numbers in the
// tables agree.
struct Frame {
  uint32_t buttons;
  uint16_t x, y, throttle, unused10;
};
std::string FileOf(const std::vector<Frame>& frames) {
  return {reinterpret_cast<const char*>(frames.data()), frames.size() * sizeof(Frame)};
}
// Maps -1..1 to 0..65535, cutting off the fraction: -1 gives 0, 0 gives 32767 and 1 gives 65535. A
// value outside that range does not fit the result, so callers must keep within it.
uint16_t Axis(float value) { return uint16_t((value + 1) / 2 * 65'535); }

/// Each letter holds for a tenth of a second. From '0' on, its bits are left, right, up, down, gun and missiles.
struct Flight {
  int stage, aircraft;
  const char* keys;
};
constexpr Flight kFlights[] = {
    {kArchipelagoStage, 0,
     R"(9999111000046662222222::::000001155551009f9d:U1J:11000046662222222::::56:Z4U9Y5:E:5jDEE6:X95J5@b5999)"
     R"(:655592e59595115H5149561556::U6Z1f9F@I9e6:9E:e:E:95U62:99Y694I6U556::Y5:596Y5198:V65250U6:::9U466:EZ)"
     R"(6I666U99::6U:69B:R6598:e:D859U858E:U:15B2U99::5R:5:2:Z95566ZE:6I6V6599:Z66869U99:65559BU8d9fA9195V62)"},
    {kStormStage, 1,
     R"(99991110006ZEV6V59::6i66I66V::955V4JE6JU699:6Y66566U66665V:9995X9F999U6:::9Y2::55Y:::69QJ6:EJiA566:U)"
     R"(EJEJEjFEJJIaEDHFAj566IIjBFDI6eJEDFEi::66IYFIFE9Q56:9IfEJ656T55JE5U9JEJ6Z956H:V6559FY5JE55V:IEFIfIFAI)"
     R"(AiI:599fIB6I:V6599:Z66926iB6655Y65555U55:::Y566::Z9:9JIY956::X96:96Z99566Z:996:Y8:5::V55196U95FA5U6:)"},
    {kAscentStage, 0,
     R"(9999111000046662222225199:65559:5965556::91f9d:6:9666599:686IVH4949f99000001155551000000999911100004)"
     R"(85:99156:99f9TJU5J6599::6V:Z:Z55665Y:F5J5R5J:2:Y9566IVH6I66V59::58DYF9I:6599::6a:VIV26519Z2E:69V:::9)"
     R"(5V6:4:EZ69::9Z65559b596E9Q46:90`A26:5V66599Z:6A:6YFB245Y:E:E:e::I95V:996IV9F99556:995:95:Y9Y5V:::555)"}};

std::string Record(std::string_view keys) {
  constexpr int kFramesOfLetter = 6;
  std::vector<Frame> frames;
  for (const char letter : keys) {
    // 'U' is 37 above '0', or 32 + 4 + 1: missiles, up and left. '0' itself is a centred stick
    // with no buttons.
    const int held = letter - '0';
    // The low bit wins if both directions of an axis are set.
    const auto axis = [=](int low, int high) { return Axis(held & low ? -1.f : held & high ? 1.f : 0.f); };
    const Frame frame{(held & 16 ? title::kPadButtonGun : 0u) | (held & 32 ? title::kPadButtonMissile : 0u), axis(1, 2),
                      axis(4, 8), Axis(0)};
    frames.insert(frames.end(), kFramesOfLetter, frame);
  }
  return FileOf(frames);
}

/// What is done in the flight that explains how to play, while its captions tell of it.
struct Move {
  int from, to;  ///< frames
  uint32_t buttons = 0;
  float x = 0, y = 0, throttle = 0;
  // With the defaults the remainder is 0 and below `held`, so a button stays down for the whole
  // move. `every` divides, so it must not be 0.
  int every = 1, held = 1;  ///< frames, for buttons that are pressed again and again
};
constexpr Move kLesson[] = {
    {.from = 180, .to = 234, .y = -0.5f},
    {.from = 280, .to = 334, .y = 0.5f},
    {.from = 400, .to = 454, .x = -0.6f},
    {.from = 520, .to = 584, .x = 0.6f},
    {.from = 722, .to = 740, .x = -1},
    {.from = 776, .to = 790, .x = 1},
    {.from = 1000, .to = 1400, .buttons = title::kPadButtonGun, .every = 60, .held = 44},
    {.from = 1560, .to = 1690, .buttons = title::kPadButtonMissile, .every = 30, .held = 4},
    {.from = 1815, .to = 1950, .throttle = 1},
    {.from = 2040, .to = 2220, .throttle = -1},
    {.from = 2330, .to = 2560, .buttons = title::kPadButtonGun, .every = 60, .held = 44},
    {.from = 2570, .to = 3030, .buttons = title::kPadButtonSpecial | title::kPadButtonGun},
    {.from = 2600, .to = 3030, .buttons = title::kPadButtonMissile, .every = 40, .held = 4},
};
std::string RecordLesson() {
  std::vector<Frame> frames;
  // 56 seconds at 60 frames each. The last move ends at frame 3030, which leaves 330 frames with
  // the pad at rest.
  for (int frame = 0; frame < 56 * 60; ++frame) {
    Move now{};
    for (const Move& move : kLesson) {
      if (frame < move.from || frame >= move.to) continue;
      // For 60 and 44 from frame 1000, the button is down in 1000 to 1043, up until 1059 and down
      // again at 1060.
      if ((frame - move.from) % move.every < move.held) now.buttons |= move.buttons;
      // Moves that overlap add up, so those on the same axis must not pass -1 or 1 together; in
      // kLesson they never overlap.
      now.x += move.x;
      now.y += move.y;
      now.throttle += move.throttle;
    }
    frames.push_back({now.buttons, Axis(now.x), Axis(now.y), Axis(now.throttle)});
  }
  return FileOf(frames);
}

const Step kDemos{"demos", [](Folder& game) {
                    using title::DemoKind;
                    title::demoKinds[0] = DemoKind::Flight;
                    title::demoKinds[1] = DemoKind::Lesson;
                    title::demoKinds[2] = DemoKind::Records;
                    // The lesson has file 1, so the flights take 2, 3 and 4.
                    constexpr int kFirstRecording = 2, kCount = std::size(kFlights);
                    game.Write("data/input0001.bin", RecordLesson());
                    for (int i = 0; i < kCount; ++i) {
                      game.Write(fmt::format("data/input{:04}.bin", kFirstRecording + i), Record(kFlights[i].keys));
                    }
                    for (int i = 0; i < title::kDemoFlightCount; ++i) {
                      // Stage, aircraft and recording come from the same index, because keys make
                      // sense only in the flight they were meant for. A fourth entry would repeat
                      // the first, with recording 2.
                      const Flight& flight = kFlights[i % kCount];
                      title::demoFlights[i] = {.stage = flight.stage,
                                               .aircraft = flight.aircraft,
                                               .recording = kFirstRecording + i % kCount};
                    }
                  }};

}  // namespace
}  // namespace sample
