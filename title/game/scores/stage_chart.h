// The stages of the game as icons, and a mark that travels from one to the next. Before a game that the player joins it
// shows where his partner has come to.
#pragma once

#include "title/engine/sound/sound.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/game/scores/result_displays.h"

namespace title {

struct SndRequest;

// Codes of places on the chart: stages, and these behind some of them.
constexpr uint8_t kMiddlePlace = 0xFE, kLastPlace = 0xFD;
constexpr uint8_t kFirstEndPlace = 0xFB, kSecondEndPlace = 0xFC, kThirdEndPlace = 0xFA;
constexpr uint8_t kAnyPlace = 0xFF;

/// A place, as it is reached from another one.
struct ChartIcon {
  Ptr<const char> animations[3];  ///< by what happened in the place before: nothing, its event, or it was only reached
  u8 place;
  u8 before;  ///< the place before; kAnyPlace: no matter which
  u8 reserved[2];
  u32 isOnTop;  ///< of the next icon, once it is reached
  u32 isExtra;  ///< only shown to players who have earned it
};
static_assert(sizeof(ChartIcon) == 24);
constexpr int32_t kChartIconCount = 32;
inline const Static<ChartIcon[kChartIconCount]> chartIcons{0x82025C58};

struct ChartLabels {
  Ptr<const char> start, end;
  operator SpriteSegment() const { return {start, end}; }
};
/// What the mark plays on its way to an icon, and there if it goes no further; null: nothing.
struct ChartMark {
  ChartLabels travels, rests;
};
static_assert(sizeof(ChartMark) == 16);
inline const Static<ChartMark[kChartIconCount]> chartMarks{0x82537B30};

/// The parts of the mark that show the player's aircraft, by its colors.
inline const Static<Ptr<const char>[3][5]> chartAircraftParts { 0x82537AF4 };
/// The icon of each step of the route, by the branch there.
inline const Static<s32[15][2]> chartChoiceIcons{0x82026388};

class StageChart {
 public:
  explicit StageChart(ResultDisplayKind kind);

  // Once in each update, one of these.
  void FollowGame();
  void FollowChoice();  ///< of the stage that the player wants to play
  void FollowRecord();  ///< of a play that the player looks at
  void Draw() const;

 private:
  static constexpr int32_t kStepCount = 35;
  enum class IconState { None, Waiting, Arriving, Passed };
  enum class MarkState { Travels, Arrives, Rests };
  struct Icon {
    Sprite sprite;
    IconState state;
    bool isReached;
  };
  struct Step {
    uint8_t place, flags;  ///< flags: StageStepFlag bits
    bool isLit;            ///< the mark stops there for a moment
  };

  void AddSteps(const struct StageSteps& stages);
  void AddStep(int32_t number, uint8_t place, uint8_t flags);
  void PlaceMark();
  bool ShowsExtra() const;
  int32_t LookOf(const ChartIcon& icon) const;
  void ShowIcon(Icon& icon, const char* animation, const SpriteSegment& segment);
  bool UpdateIcon(int32_t number);
  void OrderIcons();
  void MoveMark(bool hasReached);
  void RestMark();
  void StopSound();
  void UpdateSprites();

  ResultDisplayKind kind_;
  Icon icons_[kChartIconCount] = {};
  int32_t order_[kChartIconCount];  ///< in which they are drawn
  Sprite mark_;
  MarkState markState_ = MarkState::Travels;
  Step steps_[kStepCount] = {};
  int32_t stepCount_ = 0, nextStep_ = 0;
  int32_t lastIcon_ = -1;
  uint8_t lastPlace_ = 0;
  int32_t delay_ = 0;  ///< frames
  HeldSound sound_;
};

}  // namespace title
