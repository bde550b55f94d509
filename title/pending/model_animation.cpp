// No model plays.
#include "title/models/model_records.h"

#include "title/models/target_watch.h"

namespace title {

// Gives 0 for each tag, the same number that ModelCreate returns.
uint32_t ModelFindByTag(uint32_t) { return 0; }
void ModelPlayById(uint32_t, float, float) {}
void ModelSetPaused(uint32_t, bool) {}
void ModelSetSpeed(uint32_t, float) {}
// False for every model, so code that waits for one to finish can go on at once.
bool ModelIsPlaying(uint32_t) { return false; }
float ModelGetTime(uint32_t) { return 0; }
// Callers must test for null before they read the bounds, and the same holds for the part matrix
// and transform.
const Sphere* ModelGetBounds(uint32_t) { return nullptr; }
const Matrix* ModelGetPartMatrix(uint32_t, int32_t) { return nullptr; }
void ModelSetPartMatrix(uint32_t, int32_t, const Matrix&) {}
const ModelTransform* ModelGetPartTransform(uint32_t, int32_t) { return nullptr; }
void ModelSetPartTransform(uint32_t, int32_t, const ModelPartMove&) {}
void ModelSetEnabled(uint32_t, int32_t, bool) {}
void ModelSetPartLevel(uint32_t, int32_t, float) {}
void ModelSetPartFadeMode(uint32_t, int32_t, int) {}
void ModelSetPassMask(uint32_t, uint32_t) {}
void ModelSetDrawLayer(uint32_t, int32_t) {}
void ModelSetDrawFlagByte(uint32_t, bool) {}

// Hangs the tree of the chosen clip under the root and tells whether there is one. Clip and root
// change even when the tree is null, so after false the root has no child. The index isn't checked
// and must lie within the trees.
bool ModelSelectClip(ModelInstance& model, int clip) {
  model.clip = clip;
  model.root.firstChild = model.trees[clip];
  return model.root.firstChild;
}
void ModelPlay(ModelInstance&, float, float) {}
void ModelUpdate() {}

void TargetWatchCreateTask() {}

}  // namespace title
