// No model plays.
#include "title/models/model_queries.h"

#include "title/models/target_watch.h"

namespace title {

// Needs no valid number: each one gets the same answer.
bool ModelIsPlaying(uint32_t) { return false; }
float ModelGetTime(uint32_t) { return 0; }
// Null for every model, so the result needs a test before use.
const Sphere* ModelGetBounds(uint32_t) { return nullptr; }
const Matrix* ModelGetPartMatrix(uint32_t, int32_t) { return nullptr; }

void TargetWatchCreateTask() {}

}  // namespace title
