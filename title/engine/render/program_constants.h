// The constants that programs read, on their way to the device.
#pragma once

namespace title {

/// Matrices, lights, fog and the constants that callers set: what changed since the last call.
void GfxFlushProgramConstants();
/// The others: materials, texture matrices, vertex constant 64, fragment constants 12 and 13. A command list keeps them
/// as they are when it is recorded.
void GfxUploadSharedConstants();
/// The device doesn't have what GfxUploadSharedConstants gave to a command list.
void MarkSharedConstantsChanged();

}  // namespace title
