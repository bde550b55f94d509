// What comes between the stages: the start, the end of each stage with its result, and the endings of the game. The
// stage task calls these steps once in each update.
#pragma once

#include "title/engine/world/stage_place.h"
#include "title/game/stages/stage_progress.h"

namespace title {

/// The part of the banner that names each stage; null: none does.
inline const Static<Ptr<const char>[kStageCount]> stageBannerParts { 0x82537428 };

constexpr int kEndingBank = 31;  ///< of models, for all endings but the first

/// True when the start is over.
bool StageIntroStep(StageRecord& record);
/// Ends the stage when it is won, and finds what comes next.
void StageEndStep(StageRecord& record);
/// The same for a stage that is won.
void StageWon(StageRecord& record);
/// Shows the name of the stage when `banner` asks for it.
void StageBannerStep(StageRecord& record);
/// Shows a stage's name as its banner does, but smaller: for layouts whose own names of the stages aren't found.
void ShowStageName(Ptr<SpriteAnim>& sprite, int32_t stage, const Vec3& place);
/// The same for its result and `chart`.
void StageKindZeroStep(StageRecord& record);
void EndingStep(StageRecord& record);

}  // namespace title
