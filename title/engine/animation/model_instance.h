// The animated models that are shown, and what the model manager does with each of them.
#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "title/engine/animation/model_queries.h"
#include "title/engine/animation/model_records.h"
#include "title/engine/core/containers.h"

namespace title {

/// How a node draws its resource. Curves change it.
enum class ModelNodeDraw : uint8_t {
  Level,   ///< as strongly as its level says
  Image,   ///< with one of several textures
  Frames,  ///< a mixture of its frames
  MovedTextures,
  MovedTexturesOfFrames,
};

/// A node of a model that is shown.
struct ModelRecord {
  bool isInUse = false;
  const ModelNode* node = nullptr;  ///< null for the root
  ModelRecord* firstChild = nullptr;
  ModelRecord* next = nullptr;
  bool isHidden = false;           ///< with all that hangs on it
  bool isHiddenByChannel = false;  ///< the same
  ModelNodeDraw draw = ModelNodeDraw::Level;
  int fadeMode = 0;  ///< see ModelSetPartFadeMode
  float level = 1;
  ModelTransform transform;
  Matrix matrix = Matrix::Identity();  ///< to the world
  bool isMatrixSet = false;            ///< from outside: the transform is to follow it
  int32_t mesh = 0;                    ///< see CollideMeshAdd

  // What curves have set.
  float textureMoves[3][4] = {};  ///< along each axis; z is without effect
  std::optional<float> alpha;
  std::optional<float> frame;  ///< for RenderDrawDisplayObject
  int32_t image = -1;          ///< for RenderSetTextureOffset
};

/// A model that is shown.
struct ModelInstance {
  uint32_t key;  ///< see ModelCreate
  const ModelHeader* header;
  const PlacementDesc* placement = nullptr;  ///< null when it isn't the stage that shows it

  ModelRecord root;
  std::span<ModelRecord> records;        ///< part n is record n - 1
  ModelRecord* trees[kModelClips] = {};  ///< the first record of each clip; the root's child is that of `clip`

  int clip = kClipMain;
  float time = 0;
  float speed = 1;  ///< below 0 it plays backwards
  bool isPlaying = false;
  bool isPaused = false;
  bool isMoved = false;  ///< its matrices are to be made anew even if it doesn't play

  float level = 1;
  uint32_t passMask = 1;    ///< for RenderSetPassMask
  int32_t layer = 16;       ///< for RenderSetDrawLayer
  bool isByCenter = false;  ///< for RenderSetDrawFlag
};

/// In the order of their creation. They keep their places in memory.
List<ModelInstance>& ModelInstances();
/// Null when there is none with this key.
ModelInstance* ModelFind(uint32_t key);
/// Null when it has no such part.
ModelRecord* ModelFindPart(ModelInstance& model, int32_t part);

/// What a transform places, in the frame of `parent`.
Matrix ModelPlace(const Matrix& parent, const ModelTransform& transform);
/// Puts the nodes of all clips where the file has them. There are enough records.
void ModelTreeBuild(ModelInstance& model, const ModelTransform& place);

/// Adds what the model can be hit by.
void ModelMeshesAdd(ModelInstance& model);
/// Removes those of them that don't stay while the model plays.
void ModelMeshesTakeOff(ModelInstance& model);

/// Shows the nodes of that clip. False when it has none.
bool ModelSelectClip(ModelInstance& model, int clip);
/// Those of the clip's first node.
uint32_t ModelClipFlags(const ModelInstance& model);
/// Plays the clip that is shown: see ModelPlayById.
void ModelPlay(ModelInstance& model, float start, float speed);

// Once in each frame.

void ModelUpdate();
void ModelDrawAll();

// Parts of the update.

/// Takes over what the node's curves say at the model's time.
void ModelChannelsApply(const ModelInstance& model, ModelRecord& record);
/// Brings all matrices of the model up to date. Only a model that plays `followsCurves`.
void ModelPoseUpdate(ModelInstance& model, bool followsCurves);

}  // namespace title
