// Builds a model from the parts that its file lists, and lets the player touch those that are solid.
#include "title/engine/animation/model_instance.h"
#include "title/engine/math/matrix.h"
#include "title/engine/world/collision.h"

namespace title {
namespace {

/// Takes the next records for a node and its siblings, each with all that hangs on it. Returns the first one.
ModelRecord* BuildNodes(const ModelNode* node, const Matrix& parent, ModelRecord*& next) {
  ModelRecord* first = nullptr;
  for (ModelRecord** link = &first; node; node = node->next) {
    ModelRecord& record = *next++;
    *link = &record;
    link = &record.next;
    record.node = node;
    record.transform = {node->translation, node->angles, node->scale};
    record.matrix = ModelPlace(parent, record.transform);
    record.firstChild = BuildNodes(node->firstChild, record.matrix, next);
  }
  return first;
}

/// `use(part, event)`
template <class Use>
void ForEachMesh(ModelInstance& model, const Use& use) {
  for (const ModelEvent* event = model.header->events; event && event->kind; ++event) {
    ModelRecord* const part = event->kind == kEventMesh ? ModelFindPart(model, event->part & 0xFF) : nullptr;
    if (part) use(*part, *event);
  }
}

}  // namespace

Matrix ModelPlace(const Matrix& parent, const ModelTransform& transform) {
  Matrix place = parent;
  MatrixApplyPlace(place, transform.translation, transform.angles, transform.scale);
  return place;
}

void ModelTreeBuild(ModelInstance& model, const ModelTransform& place) {
  model.root.transform = place;
  model.root.matrix = ModelPlace(Matrix::Identity(), place);
  ModelRecord* next = model.records.data();
  for (int clip = 0; clip < kModelClips; ++clip) {
    model.trees[clip] = BuildNodes(model.header->clips[clip].nodes, model.root.matrix, next);
  }
}

void ModelMeshesAdd(ModelInstance& model) {
  ForEachMesh(model, [](ModelRecord& part, const ModelEvent& event) {
    part.mesh = CollideMeshAdd(event.source, kCollideScenery, false);
    if (part.mesh) CollideMeshSetMatrix(part.mesh, part.matrix);
  });
}
void ModelMeshesTakeOff(ModelInstance& model) {
  ForEachMesh(model, [](ModelRecord& part, const ModelEvent& event) {
    if (part.mesh && !(event.flags & kMeshStays)) CollideMeshRemove(std::exchange(part.mesh, 0));
  });
}

}  // namespace title
