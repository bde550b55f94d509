// The controllers as they were at the start of the frame.
#pragma once

#include <cstdint>

#include "title/engine/input/pad.h"

namespace title {

constexpr int kInputPorts = 4;

void InputSnapshotReset();
void InputSnapshotFrame();

const PadFrame& InputSnapshotGetPad(int port);

/// 0: nobody owns it. The top-level mode takes a number below 0 for an error of the system.
int32_t InputSnapshotGetOwner();
/// Only while nobody owns it; 0 gives it back. Returns the owner.
int32_t InputSnapshotClaim(int32_t owner);

}  // namespace title
