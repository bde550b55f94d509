/*
 * Loads the file of models and readies it in two stages. As part of the loading, the conversion
 * follows the references of each model and checks its node count, and a file that doesn't pass
 * counts as damaged. Once that is done, ModelBankPrepare finds the resource of each node by name
 * and measures the bounds of each model from them. Models found here belong to the loaded file, so
 * they must not be used after its release.
 */
#include "title/engine/animation/model_bank_file.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <limits>

#include "title/engine/animation/model_instance.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/text.h"
#include "title/engine/models/resource_bank.h"

namespace title {
namespace {

const Constant<Ptr<const char>> kFileName{0x825374D4, "data/models.bin"};
const Constant<Format> kFrameName{0x82022258, "%s_%d"};

FileRequest request;

Ptr<ModelHeader>* Models() { return static_cast<Ptr<ModelHeader>*>(request.GetData()); }

// The count is shared by all clips of a model and all depths of their trees. A model that declares
// 3 nodes fails at the fourth, when it reaches -1, and so do links that lead back to an earlier
// node.
void ConvertNodes(LoadedFile& file, Ptr<ModelNode> first, int32_t& nodesLeft) {
  for (ModelNode* node = file.Follow(first); node; node = file.Follow(node->next)) {
    file.Require(--nodesLeft >= 0);
    // A list that has already been followed is passed over, so nodes can share one.
    if (!file.HasFollowed(node->channels)) {
      for (ModelChannel& channel : file.FollowList(node->channels, ListEnd::MinusOne)) {
        // A curve without keys must not claim any, or its readers would follow null.
        if (!channel.curve.keys) channel.curve.count = 0;
        file.Follow(channel.curve.keys, channel.curve.count);
      }
    }
    ConvertNodes(file, node->firstChild, nodesLeft);
  }
}

String LowerCase(const char* name) {
  String lower(std::strlen(name), '\0');
  StrCopyLower(name, lower.data());
  return lower;
}

// Siblings are taken by the loop and children by recursion. A node without a name gets
// kNoResource.
void FindResources(ModelNode* node) {
  for (; node; node = node->next) {
    node->resource = node->name ? ResourceFindNamed(LowerCase(node->name).c_str()) : kNoResource;
    FindResources(node->firstChild);
  }
}

struct Box {
  static constexpr float kFar = std::numeric_limits<float>::max();
  // Starts inside out, so the first box added sets both ends, and low above high means that
  // nothing was added.
  Vec3 low{kFar, kFar, kFar}, high{-kFar, -kFar, -kFar};

  void Add(const Vec3& center, const Vec3& halfSize) {
    for (int axis = 0; axis < 3; ++axis) {
      low[axis] = std::min(+low[axis], center[axis] - halfSize[axis]);
      high[axis] = std::max(+high[axis], center[axis] + halfSize[axis]);
    }
  }
  bool IsEmpty() const { return low.x > +high.x; }
};

/// Ends at a resource that isn't loaded.
void Measure(const ModelNode* node, const Matrix& parent, Box& box) {
  for (; node; node = node->next) {
    const Matrix place = ModelPlace(parent, {node->translation, node->angles, node->scale});
    if (node->resource != kNoResource) {
      const Sphere* const sphere = ResourceGetParams(node->resource);
      // Leaves this row of siblings and what hangs below the rest of it; the callers go on with
      // theirs, so the box may cover a part of the model.
      if (!sphere) return;
      box.Add(place.TransformPoint(sphere->center), node->scale * sphere->radius);
    }
    Measure(node->firstChild, place, box);
  }
}

void ModelBoundsCompute(ModelHeader& model) {
  // Measures the clip that is shown first if it has nodes, and otherwise the main one.
  const ModelNode* const shownFirst = model.clips[kClipBefore].nodes;
  Box box;
  Measure(shownFirst ? shownFirst : model.clips[kClipMain].nodes.get(), Matrix::Identity(), box);
  // With nothing measured, the bounds keep the values from the file.
  if (box.IsEmpty()) return;
  const Vec3 size = box.high - box.low;
  // The radius is half the longest side: a box of 2 by 4 by 1 gives 2.
  model.bounds = {(box.high + box.low) * 0.5f, std::max({+size.x, +size.y, +size.z}) / 2};
}

}  // namespace

void ModelBankFileStart() {
  request.Load(+kFileName, kHeapMain,
               [](LoadedFile& file) { return ModelBankConvert(file) ? LoadStep::Done : LoadStep::Damaged; });
}
bool ModelBankFileReady() { return !request.IsBusy(); }
void ModelBankFileRelease() { request.Release(); }

bool ModelBankConvert(LoadedFile& file) {
  for (const ModelHeader* model : file.FollowEach(file.Start<Ptr<ModelHeader>>(), ListEnd::Zero)) {
    int32_t nodesLeft = model->nodeCount;
    file.Require(nodesLeft >= 0 && nodesLeft <= kModelRecordCount);
    for (const ModelClip& clip : model->clips) ConvertNodes(file, clip.nodes, nodesLeft);
    if (!file.HasFollowed(model->events)) file.FollowList(model->events, ListEnd::Zero);
  }
  return file.Intact();
}

void ModelBankPrepare() {
  for (Ptr<ModelHeader>* model = Models(); model && *model; ++model) {
    // Has to come before the bounds, which are measured from the resources found here.
    for (const ModelClip& clip : (*model)->clips) FindResources(clip.nodes);
    ModelBoundsCompute(**model);
  }
}

// Counts along a list that ends with null, so with three models number 3 gives null, as does a
// bank without data.
const ModelHeader* ModelBankFind(uint32_t number) {
  const Ptr<ModelHeader>* model = Models();
  while (model && *model && number-- > 0) ++model;
  return model ? model->get() : nullptr;
}

// All or nothing: one missing frame gives an empty list. The node must have a name, since its
// length is taken without a check.
Vector<s32> ModelFramesOf(const ModelNode& node) {
  Vector<s32> frames;
  const String name = LowerCase(node.name);
  // Room for the underscore, a number of up to 11 characters and the end of the text, 13 in all.
  String frameName(name.size() + 16, '\0');
  for (int i = 0; i < node.frameCount; ++i) {
    std::snprintf(frameName.data(), frameName.size(), kFrameName, name.c_str(), i);
    frames.push_back(ResourceFindNamed(frameName.c_str()));
    if (frames.back() == kNoResource) return {};
  }
  return frames;
}

}  // namespace title
