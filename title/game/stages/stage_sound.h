// The music of the stages, and what is said over the radio while they are played.
#pragma once

#include "title/engine/world/stage_place.h"
#include "title/game/stages/stage_progress.h"

namespace title {

/// The music of each stage; the other one is for players who have chosen it.
extern const Static<s32[kStageCount]> stageMusic, otherStageMusic;

/// Once in each update.
void StageMusicStep(const StageRecord& record);

// These are false when there is something more important to say.
bool StageCuePost(StageRecord& record, int32_t cue);
/// One of them, by chance.
bool StageCuePostOneOf(StageRecord& record, std::initializer_list<int32_t> cues);

}  // namespace title
