// What the environments of the title's data lack: it has their lights only. Fog, sky, tone and all else are put
// together here from the numbers that the title's data have.
#pragma once

namespace title {

/// Leaves those that are complete as they are.
void EnvironmentPresetsComplete();

}  // namespace title
