// The flights that the title shows by itself: what hands on a pad would do.
#include <cmath>

#include "sample/sample.h"
#include "title/module/demo_run.h"
#include "title/player/pad.h"

namespace sample {
namespace {

// Goes into the file byte for byte. The fields fill 12 bytes without padding, so their order and
// sizes are the file's format.
struct Frame {
  uint32_t buttons;
  uint16_t x, y, throttle, unused10;
};
// Takes -1 to 1 to the range of 16 bits: -1 gives 0, 0 gives 32767 and 1 gives 65535. Values
// outside don't fit.
uint16_t Axis(float value) { return uint16_t((value + 1) / 2 * 65'535); }

// Nothing here is random, so a number always gives the same flight; it changes the pace of the
// turns and where the climbing starts.
std::string Record(int number) {
  // 56 seconds at 60 frames each, 3360 frames or 40320 bytes.
  constexpr int kFrames = 56 * 60;
  std::vector<Frame> frames(kFrames);
  for (int i = 0; i < kFrames; ++i) {
    const float time = float(i) / 60, turn = 0.5f + 0.07f * float(number);
    // In each 150 frames the gun rests for 51 and fires for 99. A missile button is held for 4
    // frames of 200.
    const bool shoots = i % 150 > 50;
    frames[i] = {(shoots ? title::kPadButtonGun : 0u) | (i % 200 < 4 ? title::kPadButtonMissile : 0u),
                 Axis(0.7f * std::sin(turn * time)), Axis(0.45f * std::sin(1.3f * turn * time + float(number))),
                 Axis(0)};
  }
  return {reinterpret_cast<const char*>(frames.data()), frames.size() * sizeof(Frame)};
}

const Step kDemos{"demos", [](Folder& game) {
                    using title::DemoKind;
                    title::demoKinds[0] = DemoKind::Flight;
                    title::demoKinds[1] = DemoKind::Flight;
                    title::demoKinds[2] = DemoKind::Records;
                    constexpr int kStages[] = {6, 8, 9, 21, 6, 9};
                    for (int i = 0; i < 6; ++i) {
                      // The six flights use recordings 2 to 7, all of which the loop below writes.
                      title::demoFlights[i] = {
                          .stage = kStages[i], .aircraft = i % 3, .variant = i % 4, .recording = i + 2};
                    }
                    for (int i = 1; i <= 7; ++i) game.Write(fmt::format("data/input{:04}.bin", i), Record(i));
                  }};

}  // namespace
}  // namespace sample
