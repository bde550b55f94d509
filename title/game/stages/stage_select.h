// The choice of a stage to start a game with, in the mode where the player has it, and what comes after the stage.
#pragma once

#include <cstdint>

namespace title {

int32_t StageSelectGetValue();  ///< icons

/// The stage, as a step of the route and a branch there.
int32_t StageSelectGetStage();
int32_t StageSelectGetRoute();

void StageSelectReset();
void StageSelectOpen();
void StageSelectClose();
/// Until a stage is chosen and the screen has gone.
bool StageSelectBusy();
/// Ends the current task and goes back to the selection of the aircraft when the player has turned back.
void StageSelectCheckCancel();

/// Whether the stage is one of the two that end a part of the route.
bool GameIsMode5Or13();
/// Whether the player has chosen the stage, and no other one follows it.
bool StageIsAlone();

/// Asks the player how to go on after a stage.
void StageEndPromptOpen();
void StageEndPromptClose();
void StageEndPromptClearResult();
enum class StageEndAnswer { None = -1, Again, OtherStage, Leave };
StageEndAnswer StageEndPromptGetResult();

}  // namespace title
