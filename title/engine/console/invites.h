// Invitations to games of other players, which the players have accepted in the console's own interface.
#pragma once

namespace title {

void InviteQueuePush(int user);
void InviteQueueClear();
/// Looks whether the title can turn to the oldest one. Once a frame.
void InviteQueueStep();

/// Who has accepted it; -1: none is ready.
int InviteReadyUser();
constexpr int kAnyUser = -1;
/// For the console's network: whether one can be followed now.
bool InviteIsReadyFor(int user = kAnyUser);

}  // namespace title
