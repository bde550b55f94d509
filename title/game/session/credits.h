// The credits of the current game: how often the player may still continue.
#pragma once

namespace title {

enum class CreditUse { StartGame, Continue };

/// False when no credit is left. The start of a game sets the credits anew; free play takes none.
bool CreditTake(CreditUse use);
/// Whether CreditTake would give one.
bool OptModeIsTwo(CreditUse use);
int CreditsShown();

}  // namespace title
