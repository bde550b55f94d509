// What the result panels have in common: how they open and close, and the figures on them.
#pragma once

#include "title/engine/core/guest.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/game/scores/result_displays.h"

namespace title {

inline const Static<u32[10]> resultDigits{0x82025F58}, smallResultDigits{0x82025F80};
/// Pictures of the grades, the best first.
inline const Static<u32[6]> gradeImages{0x82025FA8};
/// Signs of the first three places in the table of records, and of all others.
inline const Static<Ptr<const char>[4]> placeAnimations { 0x82537D68 };

inline const Constant<float> kResultLayer{0x82001998, 6}, kResultFigureLayer{0x82002828, 7};
/// Frames before its end, at which a display closes.
inline const Constant<float> kResultClosing{0x8200172C, 18};

class ResultPanel {
 public:
  void Open(const char* animation, float layer);
  /// Does nothing while it isn't shown.
  void Close();
  /// True once: when it has opened.
  bool Update();
  void Draw() const { SpriteAnimDraw(sprite_); }

  const SpriteAnim* Shown() const { return sprite_; }
  bool IsNew() const { return state_ == State::New; }
  bool IsShown() const { return state_ == State::Shown; }
  bool IsClosed() const { return state_ == State::Closed; }

 private:
  enum class State { New, Opening, Shown, Closing, Closed } state_ = State::New;
  Sprite sprite_;
};

// How times are written, and how far apart the digits of numbers are: to the left from the last one on, except for
// times.
inline const Constant<Format> kTwoDigits{0x82002218, "%02d"}, kTimeFormat{0x82002250, "%02u"};
constexpr int32_t kWideSpacing = -30, kNarrowSpacing = -18, kTimeSpacing = 18;

// The points of panels where the figures of a game belong.
inline const SpriteLabel kScoreNode{0x820022A8, "n_score"}, kKillsNode{0x82002288, "n_hit_count"},
    kChainNode{0x82002274, "n_best_chain"}, kMinutesNode{0x82002258, "n_time_min"},
    kSecondsNode{0x82002238, "n_time_sec"}, kHundredthsNode{0x82002220, "n_time_frac"},
    kTimeMarkNodes[] = {{0x82002200, "n_time_mark_1"}, {0x820021E8, "n_time_mark_2"}},
    kGradeNodes[] = {{0x820021D8, "n_grade_count"}, {0x820021C8, "n_grade_chain"}, {0x820021B8, "n_grade_time"}};

/// A point of the panel; where it has none, a place on the screen.
struct FigurePlace {
  SpriteLabel node;
  Constant<float> x, y;
};

class FigurePainter {
 public:
  /// The panel knows where its figures belong.
  FigurePainter(const ResultPanel& panel, float layer) : panel_(panel.Shown()), layer_(layer) {}
  /// Each figure takes the next one of these places, which has an x for either player.
  FigurePainter(const f32 (*places)[2], int player, float layer) : places_(places), player_(player), layer_(layer) {}

  /// `spacing` as for Draw2DNumber; it is half as much again on a panel that has the place.
  void Number(const FigurePlace& place, uint32_t value, const char* format, int32_t spacing, const u32* digits);
  void Picture(const FigurePlace& place, uint32_t image, uint32_t flags = 0);

 private:
  Vec3 Locate(const SpriteNode* node, const FigurePlace& place);

  const SpriteAnim* panel_ = nullptr;
  const f32 (*places_)[2] = nullptr;
  int player_ = 0;
  float layer_;
};

struct PlayTime {
  int32_t minutes, seconds, hundredths;
};
PlayTime SplitPlayTime(int32_t frames);

/// Where the figures of a game stand for two players.
inline const Static<f32[11][2]> pairFigurePlaces{0x820264A8};
/// What a player has achieved in the game.
void DrawGameFigures(FigurePainter painter, const ResultScores& scores, int player, bool hasGrades = true);

}  // namespace title
