/*
 * Takes a result panel's sprite through opening, idling and closing, and draws a player's figures
 * onto the points of such a panel or at listed screen places. A panel is opened first, then kept
 * updated, and can be closed only once it is shown. For the figures, the play time is split into
 * its parts and each figure goes through a painter that settles its position. With listed places
 * the painter moves on by one place per figure, so the order of the drawing calls has to match the
 * list.
 */
#include "title/game/scores/result_figures.h"

#include "title/engine/core/frame_timing.h"
#include "title/engine/sprites/draw2d.h"
#include "title/engine/sprites/id_remap.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/sprites/pictures.h"

namespace title {
void ResultPanel::Open(const char* animation, float layer) {
  SpriteAnimSetup(sprite_, {.layout = IdRemap(kLayoutResults), .layer = layer});
  SpriteAnimSetAnim(sprite_, animation);
  SpriteAnimPlaySegment(sprite_, kSpriteOpening);
  state_ = State::Opening;
}

void ResultPanel::Close() {
  // A panel that is still opening ignores the request, so a caller who wants it gone has to ask
  // again once it is shown.
  if (state_ != State::Shown) return;
  SpriteAnimClose(sprite_);
  state_ = State::Closing;
}

bool ResultPanel::Update() {
  // Read before the sprite moves on below, so the end of a segment is noticed in the update after
  // the one that reached it.
  const bool isFinished = SpriteAnimIsFinished(sprite_);
  const bool hasOpened = state_ == State::Opening && isFinished;
  if (hasOpened) {
    SpriteAnimSetLoop(sprite_, true);
    SpriteAnimPlaySegment(sprite_, kSpriteIdle);
    state_ = State::Shown;
  } else if (state_ == State::Closing && isFinished) {
    SpriteAnimDestroy(sprite_);
    state_ = State::Closed;
  }
  SpriteAnimUpdate(sprite_);
  return hasOpened;
}

Vec3 FigurePainter::Locate(const SpriteNode* node, const FigurePlace& place) {
  // Moves on at each call, so leaving out a figure would shift all later ones to wrong places.
  // Only x comes from the list; y stays that of the figure.
  if (places_) return {+(*places_++)[player_], +place.y};
  return node ? Vec3{node->x, node->y} : Vec3{+place.x, +place.y};
}

void FigurePainter::Number(const FigurePlace& place, uint32_t value, const char* format, int32_t spacing,
                           const u32* digits) {
  const SpriteNode* const node = SpriteAnimFindNodePos(panel_, place.node);
  Draw2DAttr attr{.position = Locate(node, place), .layer = layer_};
  // Whole-number arithmetic: -18 becomes -27 and -30 becomes -45.
  Draw2DNumber(attr, int32_t(value), format, node ? spacing * 3 / 2 : spacing, digits);
}

void FigurePainter::Picture(const FigurePlace& place, uint32_t image, uint32_t flags) {
  const SpriteNode* const node = SpriteAnimFindNodePos(panel_, place.node);
  Draw2D({.image = image, .position = Locate(node, place), .flags = flags, .layer = layer_});
}

const Constant<float> kMinutesPerSecond{0x82019FE0, 1 / 60.f}, kHundredthsPerFrame{0x82002270, 1.6666666f};

PlayTime SplitPlayTime(int32_t frames) {
  const int32_t minutes = ToInt(FrameScaleIntToFloat(frames) * kMinutesPerSecond);
  // For 45270 frames at 60 a second, 754.5 seconds give 12 minutes and leave 45270 - 43200 = 2070
  // frames; these give 34 seconds and leave 30 frames, or 50 hundredths.
  const int32_t rest = frames - FrameScale(float(minutes * 60));
  const int32_t seconds = ToInt(FrameScaleIntToFloat(rest));
  return {minutes, seconds, ToInt(float(rest - FrameScale(float(seconds))) * kHundredthsPerFrame)};
}

const FigurePlace kScore{kScoreNode, {0x8202647C, 616}, {0x820255B0, 148}},
    kKills{kKillsNode, {0x82026478, 602}, {0x82026474, 206}}, kChain{kChainNode, {0x82026478, 602}, {0x82026470, 254}},
    kMinutes{kMinutesNode, {0x8202646C, 530}, {0x82026468, 302}},
    kSeconds{kSecondsNode, {0x82026464, 578}, {0x82026468, 302}},
    kHundredths{kHundredthsNode, {0x82026460, 626}, {0x82026468, 302}},
    kFirstMark{kTimeMarkNodes[0], {0x8201F664, 566}, {0x82026468, 302}},
    kSecondMark{kTimeMarkNodes[1], {0x8202645C, 614}, {0x82026468, 302}},
    kKillGrade{kGradeNodes[0], {0x82026458, 680}, {0x82001990, 200}},
    kChainGrade{kGradeNodes[1], {0x82026458, 680}, {0x82026454, 248}},
    kTimeGrade{kGradeNodes[2], {0x82026458, 680}, {0x82026450, 296}};

// The painter is a copy, so the caller's own stays at its first place. With grades this draws
// eleven figures, as many as pairFigurePlaces has rows.
void DrawGameFigures(FigurePainter painter, const ResultScores& scores, int player, bool hasGrades) {
  const PlayFigures& figures = scores.figures[player];
  const auto [minutes, seconds, hundredths] = SplitPlayTime(figures.frames);
  const u32 *const large = resultDigits.begin(), *const small = smallResultDigits.begin();
  // The first of two players has his counts to the right of their places.
  const int32_t countSpacing = scores.party != ResultParty::Solo && player == 0 ? -kNarrowSpacing : kNarrowSpacing;
  painter.Number(kScore, figures.score, kScoreFormat, kWideSpacing, large);
  painter.Number(kKills, figures.kills, kNumberFormat, countSpacing, small);
  painter.Number(kChain, figures.longestChain, kNumberFormat, countSpacing, small);
  painter.Number(kMinutes, minutes, kTimeFormat, kTimeSpacing, small);
  painter.Picture(kFirstMark, kPictureTimeMarks);
  painter.Number(kSeconds, seconds, kTimeFormat, kTimeSpacing, small);
  painter.Picture(kSecondMark, kPictureTimeMarks + 1);
  painter.Number(kHundredths, hundredths, kTwoDigits, kTimeSpacing, small);
  if (!hasGrades) return;
  painter.Picture(kKillGrade, gradeImages[Task47GradeTally16(scores, figures.kills)], kDraw2DAnchorCenter);
  painter.Picture(kChainGrade, gradeImages[Task47GradeTally24(scores, figures.longestChain)], kDraw2DAnchorCenter);
  // Grading the time also stores the grade in the record of scores.player, so drawing with grades
  // changes more than the picture.
  painter.Picture(kTimeGrade, gradeImages[Task47GradeTime(scores, figures.frames)], kDraw2DAnchorCenter);
}

}  // namespace title
