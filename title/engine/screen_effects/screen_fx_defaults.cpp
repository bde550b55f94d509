/*
 * Builds a request with the usual parameters of a kind, ready to be changed or added. Parameters
 * are raw 32-bit words that each kind reads through its own structure, so the order and the type
 * of each value in the lists must match that structure.
 */
#include <algorithm>
#include <bit>
#include <initializer_list>

#include "title/engine/core/display.h"
#include "title/engine/screen_effects/screen_fx.h"

namespace title {
namespace {

const Constant<float> kTenth{0x82008C14, 0.1f}, kSmall{0x82013CC8, 0.15f}, kQuarter{0x82001774, 0.25f},
    kHalf{0x820250B8, 0.5f}, kLarge{0x820250B4, 0.72f}, kAlmostOne{0x8201E0C0, 0.95f}, kMoreThanOne{0x8201E0BC, 1.6f},
    kTwo{0x82000F34, 2}, kThree{0x82001400, 3}, kFive{0x82001994, 5}, kEight{0x8200597C, 8}, kThirty{0x82002380, 30},
    kFourHundred{0x82009918, 400};

/// A parameter is a number, a colour or a count.
struct Parameter {
  // The literal's type picks the constructor, and so the bits: 1.f is stored as 0x3F800000 but 1
  // as 0x00000001. A double such as 1.0 fits several equally well and doesn't compile.
  Parameter(float number) : word(std::bit_cast<uint32_t>(number)) {}
  Parameter(const Constant<float>& number) : Parameter(+number) {}
  Parameter(uint32_t color) : word(color) {}
  Parameter(int count) : word(count) {}

  uint32_t word;
};

}  // namespace

ScreenFxDesc ScreenFxDefaults(int32_t kind) {
  // Whatever a list doesn't reach stays 0, and so do all parameters of a kind without a case.
  ScreenFxDesc desc{.kind = kind, .frames = 1};
  const auto set = [&](std::initializer_list<Parameter> parameters) {
    // Nothing checks the length: a list must not exceed the 32 words of `parameters`.
    std::ranges::transform(parameters, desc.parameters, &Parameter::word);
  };
  switch (kind) {
    case 1:
      set({kTwo, kTwo, kTwo, kTwo, kAlmostOne, kAlmostOne, kAlmostOne, kAlmostOne, kTenth, kTenth, kTenth, kTenth});
      break;
    case 2:
    case 3:
      set({0xFFFFFFFF});
      break;
    // The first four words are unused by FocusParams; nearSteps is 255 and farSteps 0.
    case kFxFocus:
      set({kFive, kThree, 10, 1.f, 255, 0});
      break;
    case 6:
      set({1, 0, 1.f});
      break;
    // The mixture starts at the fifth word: {1, 0.25, 0, 0}.
    case kFxTrail:
      set({0.f, 0.f, 1.f, 0, 1.f, kQuarter});
      break;
    // The 10 is the number of passes and must stay an integer.
    case kFxGlow:
      set({0.f, 1.f, 1.f, 1.f, 1.f, 10, kHalf});
      break;
    case kFxSoften:
    case 14:
      set({1.f});
      break;
    case 18:
      set({0xFF7F0000, 0xFF7F0000, 0, 0xFFFFFFFF});
      break;
    case 19:
      set({0x00BFBFFF});
      break;
    case 20:
      set({0x00797F8E});
      break;
    case 22:
      set({0xFFB2FFB2, 0xFF191919, 1, 1, 0x80404040, 0.f});
      break;
    case 23:
      desc.frames = 60;
      set({1.f, 0.f, 1, 0xFFFFFFFF});
      break;
    case kFxLines:
      set({0.f, 0.f, kLarge, kEight});
      break;
    case 25:
      set({kThree, 1.f, 1.f, 1.f, 1.f, kThree, kThree, 0.f, kMoreThanOne});
      break;
    case 27:
      set({0xCCCCCCCC, 0.f});
      break;
    // Saturation is 0 here, not the 1 that leaves colors as they are.
    case kFxGrade:
      set({0.f, 0.f, 0.f, 1.f, 1.f, 1.f, 1.f});
      break;
    case kFxColorCut:
      set({0xFFFFFFFF, 0, 0.f});
      break;
    case kFxFade:
    case 32: {
      // Asked for at each call, so the middle follows the display's current size.
      const float x = kHalf * DisplayGetWidth(), y = kHalf * DisplayGetHeight();
      set({x, y, x, y, kTwo, kTwo, kTenth, kFourHundred, 1.f, 1.f});
      break;
    }
    case 33:
      set({kTenth, kHalf, kHalf, kHalf, 10, kSmall});
      break;
    case 34:
      set({kLarge});
      break;
    case 35:
      set({kThirty, 1.f, 1.f, 1.f, 1.f});
      break;
    // Size, four words of lines, then the grade from the sixth word on.
    case kFxLens:
      set({0.f, 0.f, 0.f, 1.f, 0.f, 0.f, 0.f, 0.f, 1.f, 1.f, 1.f, 1.f, 0.f, 10, 1.f});
      break;
  }
  return desc;
}

}  // namespace title
