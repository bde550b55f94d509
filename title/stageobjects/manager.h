// The objects that make up the scenes of the stages.
#pragma once

#include <cstdint>

namespace title {

/// Tasks 11 and 12.
void StageObjMgrCreate(uint32_t runMode);
/// Whether the objects of the next stage are there.
bool StageObjGetStatusByte();
/// The set of objects that the scene is made of; -1: none.
int32_t StageObjGetActiveSetId();

}  // namespace title
