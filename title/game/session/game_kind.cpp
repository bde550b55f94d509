/*
 * Keeps the chosen kind until another is set; as it stays when play ends, both questions about a
 * running game also check the mode.
 */
#include "title/game/session/game_kind.h"

#include "title/game/session/mode_record.h"

namespace title {
namespace {

GameKind chosen = kNoGame;

}  // namespace

GameKind ModeScreenGetKind() { return chosen; }
void ModeScreenSetKind(GameKind kind) { chosen = kind; }

bool ModeIs7Kind0() { return FlowGetMode() == kFlowPlay && chosen == kNormalGame; }
bool ModeIs7Kind1Or3() { return FlowGetMode() == kFlowPlay && (chosen == kScoreAttack || chosen == kStageSelect); }

}  // namespace title
