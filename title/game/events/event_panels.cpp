// What an event shows while it runs: the time that is left, or how many targets are destroyed.
#include <algorithm>
#include <optional>

#include "title/engine/sprites/draw2d.h"
#include "title/engine/sprites/draw2d_system.h"
#include "title/engine/text/text.h"
#include "title/game/awards/option_queries.h"
#include "title/game/events/event_slots.h"
#include "title/game/session/mode_record.h"

namespace title {
namespace {

const SpriteLabel kNode{0x8201A730, "n_counter"};
// Without the node.
const Constant<float> kTimerX{0x8201A740, 1120}, kCountX{0x8201A748, 1130}, kY{0x8201A73C, 140};
const Constant<float> kLineShare{0x820250B8, 0.5f}, kCharacterShare{0x82001774, 0.25f};

constexpr int kFont = 2;
const Constant<float> kLayer{0x82002828, 7};
const Constant<float> kFadeRate{0x82008C1C, 0.02f}, kFullOpacity{0x82001398, 255};
constexpr uint32_t kWhite = 0xFFFFFF, kYellow = 0xFFFF00;

const Constant<float> kFractions{0x8201A088, 1000};  ///< of a second
// The second value is one divided by the first. They have to be changed together, or the colour
// jumps when the last seconds begin.
const Constant<float> kLastSeconds{0x82001FE0, 10}, kPerLastSeconds{0x82008C14, 0.1f};
const Constant<Format> kTimerFormat{0x8201A724, "%d.%03d"};
const Constant<Format> kGoalFormat{0x8201A744, "/%d"};

/// Opens the panel while the event runs. Returns its opacity in the highest byte; nothing while it isn't seen.
std::optional<uint32_t> FadeIn(const Task8Slot& event, float& fade) {
  const bool isHidden = OptIsByte10Eq4() || FlowGetMode() == kFlowDemo;
  if (isHidden || event.bannerPhase != Task8Slot::BannerPhase::Open) return {};
  // The fade starts again from 0 whenever the event isn't running, so a later wave opens its panel
  // anew.
  if (event.state != kEventRuns) {
    fade = 0;
    return {};
  }
  // Each call closes a fiftieth of what is left to full: 0, 0.02, 0.0396 and so on. The first one
  // gives 255 * 0.02, which is an opacity of 5 if the global factor is 1.
  fade = std::fma(1 - fade, kFadeRate, fade);
  return uint32_t(ToInt(kFullOpacity * (fade * Draw2DGetGlobalFactor()))) << 24;
}

Vec2 Place(const Task8Slot& event, float x, float characters) {
  // The font is selected first, since the advance and the line height are read from it, and it
  // stays selected for the text that follows.
  TextSelectFont(kFont);
  const SpriteNode* const node = SpriteAnimFindNodePos(event.banner, kNode);
  if (!node) return {x, kY};
  return {node->x - TextGetAdvance() * characters, node->y - TextGetLineHeight() * kLineShare};
}

void Write(const Vec2& place, TextMode mode, uint32_t color) {
  TextSetPosition(place.x, place.y);
  TextSetMode(mode);
  TextSetLayer(kLayer);
  TextSetColor(color);
}

/// The time turns from yellow to red in the last seconds.
uint32_t TimerColor(float seconds) {
  if (seconds > kLastSeconds) return kWhite;
  // At 5 seconds this is 255 * 0.5, about 127, which gives orange. The limit of 255 keeps the
  // value inside the green byte.
  const float green = std::min(kFullOpacity * (kPerLastSeconds * seconds), +kFullOpacity);
  return 0xFF0000 | uint32_t(ToInt(green)) << 8;
}

}  // namespace

void Task8Set6TimerDraw(const Task8Slot& event, float& fade, float seconds) {
  const std::optional<uint32_t> opacity = FadeIn(event, fade);
  if (!opacity) return;
  // The time that is left turns negative once the limit is passed, and is shown as 0.000.
  seconds = std::max(seconds, 0.f);
  // 7.25 seconds become 7 and 250, and the format fills the fraction up to three digits.
  const int32_t whole = ToInt(seconds), fraction = ToInt((seconds - float(whole)) * kFractions);
  Write(Place(event, kTimerX, 0), kTextCentered, *opacity | TimerColor(seconds));
  TextPrintf(kTimerFormat, whole, fraction);
}

void EventCountDraw(const Task8Slot& event, float& fade, int32_t count, int32_t goal) {
  const std::optional<uint32_t> opacity = FadeIn(event, fade);
  if (!opacity) return;
  // Both texts share this place: the goal is set to the left mode and the count to the right mode,
  // so they meet at the slash however many digits the count has.
  const Vec2 place = Place(event, kCountX, kCharacterShare);
  Write(place, kTextLeft, *opacity | kYellow);
  TextPrintf(kGoalFormat, goal);
  Write(place, kTextRight, *opacity | (count < goal ? kWhite : kYellow));
  TextPrintf(kNumberFormat, count);
}

}  // namespace title
