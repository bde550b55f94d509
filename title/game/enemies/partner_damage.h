// Damage that entries of the stage have taken on the partner's machine.
#pragma once

namespace title {

struct StageTaskWork;

/// Asks the partner's machine about one entry after the other, until it replies, and applies what it says.
void StageMsgSequencer(StageTaskWork& work);

}  // namespace title
