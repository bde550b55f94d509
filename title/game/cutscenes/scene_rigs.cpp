// The figures of a scene.
#include <algorithm>

#include "title/engine/math/matrix.h"
#include "title/engine/world/matrix_stack.h"
#include "title/game/cutscenes/scene_steps.h"

namespace title {
namespace {

const Constant<float> kShownThreshold{0x820250B8, 0.5f};

/// Moves the top of the matrix stack.
void ApplyNode(const Task39Work& work, Task39Task45Entry& figure, Task45TransformNode& node) {
  // A link without a valid slot counts as none, and the node then goes on from the one before it.
  const bool isLinked = node.link && node.link->slot >= 0 && node.link->slot < std::ssize(work.matrixSlots);
  // Replaces the top, so the base matrix and the nodes before this one no longer matter.
  if (isLinked) MatrixLoad(work.matrixSlots[node.link->slot]);
  if (node.curves) {
    // Nine channels in a row are x, y and z of translation, rotation and scale: channel 7 gives 7
    // / 3 = 2 and 7 % 3 = 1, which is scale.y. A curve without keys leaves the node's own value.
    for (int channel = 0; channel < kChannelHidden; ++channel) {
      const KeyframeCurve& curve = node.curves[channel];
      if (curve.count <= 0) continue;
      const float value = CurveEvaluate(&curve, work.curveTime);
      if (channel == kChannelShown) {
        // A curve can hide the figure but not show it again, so one node below the threshold is
        // enough to hide all of it.
        if (value < kShownThreshold) figure.isShown = false;
      } else {
        Vec3* const vectors[] = {&node.translation, &node.rotation, &node.scale};
        (*vectors[channel / 3])[channel % 3] = value;
      }
    }
  } else if (isLinked) {
    // Without curves the figure sits exactly where the linked node is; the node's own placement is
    // not added.
    return;
  }
  MatrixMultiply(MatrixPlace(node.translation, node.rotation, node.scale));
}

}  // namespace

// Names that are not found become kind 0. SceneBanks asks here too, so the bank that is loaded
// fits the figure that is created.
int32_t FigureKind(const Task39EntryDef& source) {
  return std::max(Task45KindFind(static_cast<const Task39Task45Desc*>(source.data.get())->kind), 0);
}

void Task39EntryElementCreate(Task39Object& object) {
  const auto* const desc = static_cast<const Task39Task45Desc*>(object.source->data.get());
  object.figure.reset(MemNew<Task39Task45Entry>());
  Task39Task45Entry& figure = *object.figure;
  figure.desc = desc;
  figure.kind = FigureKind(*object.source);
  if (desc->flags & kFigureIsAbsent) {
    object.isActive = false;
    return;
  }
  figure.element = Task45ElementCreate();
  // The object stays active without an element, and its events still run.
  if (!figure.element) return;
  figure.element->SetKind(figure.kind);
  figure.element->SetCulling(false);
  figure.element->SetMarkerMode(true);
  figure.element->SetActive(true);
}

void Task39UpdateTask45Object(Task39Work& work, Task39Object& object) {
  Task39Task45Entry& figure = *object.figure;
  if (!figure.element) return;
  if (work.isFrozen) {
    // No run is requested, so the figure is shown as it stood, provided the last update before the
    // freeze had it shown.
    if (figure.isShown) figure.element->SetShowRequest(true);
    return;
  }
  figure.element->SetRunRequest(true);
  figure.isShown = true;
  MatrixPushLoad(work.baseMatrix);
  // Each node is placed within the one before it, so their order matters.
  for (Task45TransformNode* node = figure.desc->firstNode; node; node = node->next) ApplyNode(work, figure, *node);
  figure.element->SetMatrix(MatrixStore());
  MatrixPop();
  const uint32_t layer = figure.desc->flags & kFigureLayer;
  // Layer 0 means none. A figure on layer 3 is hidden by bit 3.
  const bool isHidden = layer && (work.hiddenLayers & 1u << layer);
  figure.element->SetShowRequest(figure.isShown && !isHidden);
}

}  // namespace title
