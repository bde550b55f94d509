/*
 * Holds one copy of the four pad frames, so that readers between two calls of InputSnapshotFrame
 * see the same input, and a number for who owns it.
 */
#include "title/engine/input/input_snapshot.h"

namespace title {
namespace {

PadFrame pads[kInputPorts];
int32_t owner = 0;

}  // namespace

void InputSnapshotReset() {
  for (PadFrame& pad : pads) pad = {};
  owner = 0;
}

void InputSnapshotFrame() {
  for (int port = 0; port < kInputPorts; ++port) pads[port] = PadSlotCopyOutput(port);
}

const PadFrame& InputSnapshotGetPad(int port) { return pads[port]; }

int32_t InputSnapshotGetOwner() { return owner; }
int32_t InputSnapshotClaim(int32_t value) {
  if (value == 0 || owner == 0) owner = value;
  return owner;
}

}  // namespace title
