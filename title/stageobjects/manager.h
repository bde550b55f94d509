// The objects that make up the scenes of the stages.
#pragma once

#include <cstdint>

namespace title {

/// Tasks 11 and 12.
void StageObjMgrCreate(uint32_t runMode);
/// The number of the set that is shown; -1 without these tasks.
int32_t StageObjGetActiveSetId();
/// Whether the objects of the next stage are there.
bool StageObjGetStatusByte();

/// Nothing moves any more.
void StageObjStopSet();

}  // namespace title
