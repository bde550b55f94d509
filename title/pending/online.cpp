/*
 * Reports stage selection as idle, with value, stage and route 0, and answers the end prompt with
 * Leave. GameIsMode5Or13 alone looks at the game state.
 */
#include "title/online/stage_select.h"
#include "title/tasks/game_state.h"

namespace title {

int32_t StageSelectGetValue() { return 0; }

int32_t StageSelectGetStage() { return 0; }
int32_t StageSelectGetRoute() { return 0; }
void StageSelectReset() {}
void StageSelectOpen() {}
void StageSelectClose() {}
bool StageSelectBusy() { return false; }
void StageSelectCheckCancel() {}

// Reads the route at each call, so the answer follows a change of route.
bool GameIsMode5Or13() { return GameStateGetRoute() == 5 || GameStateGetRoute() == 13; }
void StageEndPromptOpen() {}
void StageEndPromptClose() {}
void StageEndPromptClearResult() {}
// Leave is the answer even when the prompt was never opened.
StageEndAnswer StageEndPromptGetResult() { return StageEndAnswer::Leave; }

}  // namespace title
