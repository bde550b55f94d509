/*
 * Turns the state of controllers into a PadFrame for each pad, using the pad's layout, axis
 * settings and the controller assigned to it. PadClear gives each pad a layout and the controller
 * of its own number; PadSlotConfigure and PadAssignActiveController change these later. PadPoll
 * reads the controllers and then rebuilds the frames, which PadSlotCopyOutput hands out. Vibration
 * goes the other way, from a pad to its controller.
 */
#include "title/engine/input/pad.h"

#include <algorithm>
#include <cmath>

#include "title/engine/input/active_controller.h"
#include "title/engine/input/pad_tables.h"

namespace title {

const Static<PadLayout[kPadLayoutCount]> padLayouts{0x8208CD78};
const Static<u32[kPadMeaningCount]> padMeanings{0x82001B48};

namespace {

constexpr int kNoController = -1;

const Constant<float> kStickScale{0x8202518C, 1.f / 32768};
const Constant<float> kStickDeadZone{0x820030C4, 0.2f};  ///< of a stick that is the throttle

// A flight stick's throttle goes from 0 to 1.
const Constant<float> kLeverScale{0x82009978, -2}, kLeverDeadZone{0x82008C0C, 0.4f};

struct Pad {
  PadLayout layout;
  int32_t control;
  int controller;
  bool vibrates, flipsY, flipsX;
  PadFrame frame;
} pads[kPadCount];

bool IsPad(int pad) { return pad >= 0 && pad < kPadCount; }

// Values beyond the zone aren't rescaled: with 0.2, 0.19 becomes 0 and 0.21 stays 0.21.
float WithDeadZone(float value, float zone) { return std::abs(value) < zone ? 0 : value; }

void ReadAxes(PadFrame& frame, const Pad& pad, const ControllerState& state) {
  const auto scaled = [](int32_t value) { return static_cast<float>(value) * kStickScale; };
  const bool usesRight = pad.control == kLeftStickIsThrottle;
  frame.x = scaled(usesRight ? state.rightX : state.leftX) * (pad.flipsX ? -1 : 1);
  // Without the flip, pushing the stick up gives a negative y.
  frame.y = scaled(usesRight ? state.rightY : state.leftY) * (pad.flipsY ? 1 : -1);

  const float left = scaled(state.leftTrigger), right = scaled(state.rightTrigger);
  switch (pad.control) {
    case kRightStickIsThrottle:
      frame.throttle = WithDeadZone(-scaled(state.rightY), kStickDeadZone);
      break;
    case kLeftStickIsThrottle:
      frame.throttle = WithDeadZone(-scaled(state.leftY), kStickDeadZone);
      break;
    case kPadIsFlightStick:
      // A lever at 0 gives 1, at 0.5 gives 0 and at 1 gives -1; with the dead zone of 0.4, what
      // lies between 0.3 and 0.7 counts as 0.
      frame.throttle = WithDeadZone(std::fma(kLeverScale, right, 1.f), kLeverDeadZone);
      break;
    default:
      // The trigger pulled further wins, and the right one counts as negative: left 0.25 and right
      // 0.75 give -0.75.
      frame.throttle = right <= left ? left : -right;
  }
}

PadFrame Read(const Pad& pad) {
  PadFrame frame;
  if (pad.controller == kNoController || !controllers[pad.controller].connected) return frame;
  const ControllerState& state = controllers[pad.controller];
  for (const PadButtonEntry& entry : pad.layout.entries) {
    if (state.held & entry.held) frame.buttons |= entry.buttons;
  }
  ReadAxes(frame, pad, state);
  return frame;
}

}  // namespace

void PadClear() {
  PadSetEnabled(kPadCount);
  for (int i = 0; i < kPadCount; ++i) pads[i] = {.layout = padLayouts[0], .controller = i};
}

void PadPoll() {
  PadPollControllers();
  for (Pad& pad : pads) pad.frame = Read(pad);
}

PadFrame PadSlotCopyOutput(int pad) { return IsPad(pad) ? pads[pad].frame : PadFrame{}; }

std::array<uint32_t, kPadButtonCount> PadGetConfigRow(int32_t layout) {
  std::array<uint32_t, kPadButtonCount> buttons;
  const PadLayout& row = padLayouts[std::clamp(layout, 0, kPadLayoutCount - 1)];
  for (int i = 0; i < kPadButtonCount; ++i) buttons[i] = row.entries[i].buttons;
  return buttons;
}

void PadSlotConfigure(int number, const ControlSettings& settings) {
  if (!IsPad(number)) return;
  Pad& pad = pads[number];
  // Compared as unsigned, so a negative layout ends up as the last one, not the first as in
  // PadGetConfigRow.
  pad.control = std::min<uint32_t>(settings.layout, kPadLayoutCount - 1);
  for (size_t i = 0; i < std::size(pad.layout.entries); ++i) {
    // Only the meaning of each entry changes; the held bits it reacts to stay those PadClear
    // copied from layout 0. The settings cover the first kPadButtonCount entries and the chosen
    // layout's table the rest.
    pad.layout.entries[i].buttons =
        i < kPadButtonCount ? settings.buttons[i] : padLayouts[pad.control].entries[i].buttons;
  }
  pad.vibrates = settings.hasVibration;
  pad.flipsY = settings.flipsY;
  pad.flipsX = settings.flipsX;
}

int PadSlotGetController(int pad) { return IsPad(pad) ? pads[pad].controller : kNoController; }
bool PadSlotIsConnected(int pad) {
  const int controller = PadSlotGetController(pad);
  return controller != kNoController && controllers[controller].connected;
}

void PadAssignActiveController(int number) {
  const int active = PadGetActiveIndex();
  for (int i = 0; i < kPadCount; ++i) {
    // With controller 2 active and number 0, pad 0 gets controller 2 and the others none; with
    // none active, each pad gets the controller of its own number.
    pads[i].controller = active < 0 ? i : i == number ? active : kNoController;
  }
  // Lets go of the claims on every controller but the active one.
  for (size_t i = 0; i < std::size(controllers); ++i) ControllerClaimIfNotActive(i, false);
}

void PadSlotVibrate(int pad, float strength, int32_t frames, int32_t priority, bool isForced) {
  if (IsPad(pad) && (isForced || pads[pad].vibrates)) {
    PadVibrationSet(pads[pad].controller, strength, frames, priority);
  }
}
void PadSlotStopVibration(int pad) { PadVibrationStop(PadSlotGetController(pad)); }

}  // namespace title
