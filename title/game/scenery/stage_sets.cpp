/*
 * Binds the two tables of object sets to their fixed addresses.
 */
#include "title/game/scenery/stage_sets.h"

namespace title {

const Static<StageObjSetEntry[kStageObjSetCount]> stageObjSets{0x8253B278};
const Static<StageObjSetParams[kStageObjSetCount]> stageObjSetParams{0x8253B6D8};

}  // namespace title
