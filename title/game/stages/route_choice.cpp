#include "title/game/stages/route_choice.h"

#include "title/engine/sprites/id_remap.h"
#include "title/engine/world/stage_place.h"

namespace title {
namespace {

constexpr uint32_t kLayout = 0x20001;
constexpr int kTimer = 4;
constexpr const char* kAnimations[] = {"way_left", "way_right", "name_left", "name_right", "timer", "title"};

/// Where these ways lead has names of its own.
struct NamedPlace {
  int32_t stage;
  const char* names[2];
};
constexpr NamedPlace kNamedPlaces[] = {{8, {"name_left_8", "name_right_8"}}, {15, {"name_left_15", "name_right_15"}}};

constexpr SpriteSegment kTimerRuns{"run_s", nullptr};
constexpr SpriteSegment kHighlight{"on_s", "on_e"}, kHighlighted{"on_loop_s", "on_loop_e"};
constexpr SpriteSegment kPlain{"off_s", "off_e"};
constexpr SpriteSegment kChosen{"chosen_s", "chosen_e"}, kDimmed{"dimmed_s", "dimmed_e"};

const char* AnimationOf(int element, int32_t stage) {
  for (const NamedPlace& place : kNamedPlaces) {
    if (place.stage == stage && (element == 2 || element == 3)) return place.names[element - 2];
  }
  return kAnimations[element];
}

/// Once the way is final. Each element shows whether it belongs to it.
void Close(ChoiceElement& element, bool isChosen) {
  SpriteAnimSetLoop(element.sprite, false);
  SpriteAnimPlaySegment(element.sprite, isChosen ? kChosen : kDimmed);
  element.isClosing = true;
}

}  // namespace

void ChoiceDisplaySetup(StageRecord& record) {
  const SpriteDesc desc{.flags = kSpriteLoops, .layout = IdRemap(kLayout)};
  for (int i = 0; i < std::ssize(record.choice); ++i) {
    ChoiceElement& element = record.choice[i];
    element = {};
    SpriteAnimSetup(element.sprite, desc);
    SpriteAnimSetAnim(element.sprite, AnimationOf(i, GameStateGetStage()));
    if (i == kTimer) {
      SpriteAnimPlaySegment(element.sprite, kTimerRuns);
    } else {
      SpriteAnimPlaySegmentThen(element.sprite, kSpriteOpening, kSpriteIdle);
    }
  }
}

void ChoiceMarkerUpdate(StageRecord& record, int number) {
  ChoiceElement& element = record.choice[number];
  if (element.isClosing) return;
  const bool isChosen = record.chosenWay == number;
  if (record.chosenWay != record.previousWay) {
    if (isChosen) {
      SpriteAnimPlaySegmentThen(element.sprite, kHighlight, kHighlighted);
    } else {
      SpriteAnimPlaySegment(element.sprite, kPlain);
    }
  }
  if (record.isWayFinal) Close(element, isChosen);
}

void ChoiceLabelUpdate(StageRecord& record, int number) {
  ChoiceElement& element = record.choice[number];
  if (record.isWayFinal && !element.isClosing) Close(element, record.chosenWay == number - 2);
}

}  // namespace title
