// Animated models: how their file holds them, and what the model manager keeps for each one that it shows. A model is a
// tree of nodes, each with a resource to draw and curves that move it.
#pragma once

#include <cstdint>
#include <optional>

#include "title/core/containers.h"
#include "title/core/shapes.h"
#include "title/models/model_queries.h"
#include "title/transform/curve.h"

namespace title {

// The file. It starts with a list of references to its models, which ends with 0.

/// What a curve of a node changes. Those with axes or components take as many numbers in a row.
enum ModelChannelKind : uint32_t {
  kChannelTranslation = 0,
  kChannelAngles = 3,
  kChannelScale = 6,
  kChannelVisible = 9,
  kChannelTransparency = 10,
  kChannelProgramParams = 11,  ///< twelve; the first eight reach the vertex program
  kChannelColour = 23,
  kChannelImage = 26,
  kChannelBlend = 27,  ///< three weights, between the frames of the node
  kChannelKinds = 30,
};

/// A list of them ends with the kind 0xFFFFFFFF.
struct ModelChannel {
  u32 kind;  ///< ModelChannelKind
  KeyframeCurve curve;
};
static_assert(sizeof(ModelChannel) == 12);

enum ModelNodeFlag : uint32_t {
  kNodeFacesView = 0x1,  ///< with all that hangs on it
  kNodeTurnsZToView = 0x2,
  kNodeTurnsYToView = 0x20,
  kNodeRollsToView = 0x80,
  // Of the first node of a clip:
  kNodeClipLoops = 0x8,
  kNodeClipLeadsToBefore = 0x100,  ///< else kClipAfter follows on kClipMain
};

struct ModelNode {
  u32 flags;       ///< ModelNodeFlag bits
  Ptr<char> name;  ///< of what it draws
  s32 resource;    ///< its id, once the file is loaded
  Vec3 translation, angles, scale;
  u16 unused48;
  u16 frameCount;  ///< of a node that blends several resources, or shows its children by turns
  Ptr<ModelNode> firstChild, next;
  Ptr<ModelChannel> channels;

  /// Not 0: its children are shown one after the other, each for so many sixtieths of a second.
  uint32_t ChildTime() const { return flags >> 24; }
};
static_assert(sizeof(ModelNode) == 64);

struct ModelClip {
  u32 unused0;
  Ptr<ModelNode> nodes;
  f32 start, end;
};

enum ModelClipNumber : int {
  kClipMain,    ///< what ModelPlayById plays
  kClipBefore,  ///< shown until then
  kClipAfter,
  kModelClips,
};

/// What a part of a model can be hit by. A list of them ends with the kind 0.
struct ModelEvent {
  u32 kind;
  u32 flags;   ///< kMeshStays
  u32 source;  ///< of kind kEventMesh: see CollideMeshAdd
  u32 part;    ///< in the low byte
};
static_assert(sizeof(ModelEvent) == 16);
constexpr uint32_t kEventMesh = 4;
constexpr uint32_t kMeshStays = 0x1;  ///< while the model plays, too

struct ModelHeader {
  ModelClip clips[kModelClips];
  Ptr<ModelEvent> events;
  s32 nodeCount;  ///< of all clips
  u32 unused56;
  Sphere bounds;  ///< in the model's space, once the file is loaded
  Ptr<void> unused76;
};
static_assert(sizeof(ModelHeader) == 80);

/// A model that a stage shows from its start. A list of them ends with the model 0.
struct PlacementDesc {
  u32 kind;  ///< PlacementKind
  u32 unused4;
  u32 model;
  u32 tag;  ///< for ModelFindByTag
  u32 unused16;
  Vec3 position, angles;
  u32 group;  ///< of those that are placed on request
  u32 unused48;
};
static_assert(sizeof(PlacementDesc) == 52);
enum PlacementKind : uint32_t { kPlacedOnRequest = 0, kPlacedAtStart = 1, kPlacedHidden = 2 };

// What is shown.

/// How a node draws its resource. Curves change it.
enum class ModelNodeDraw : uint8_t {
  Level,         ///< as strongly as its level says
  Whole,         ///< the level doesn't matter
  Frames,        ///< a mixture of its frames
  Params,        ///< with parameters for the vertex program
  FramesParams,  ///< both
};

/// A node of a model that is shown.
struct ModelRecord {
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
  float params[12] = {};
  std::optional<float> alpha;
  std::optional<float> frame;  ///< for RenderDrawDisplayObject
  int image = -1;              ///< for RenderSetTextureOffset
};

/// A model that is shown.
struct ModelInstance {
  uint32_t key;  ///< see ModelCreate
  uint32_t tag = 0;
  const ModelHeader* header;

  ModelRecord root;
  Vector<ModelRecord> records;           ///< part n is record n - 1
  ModelRecord* trees[kModelClips] = {};  ///< the first record of each clip; the root's child is that of `clip`

  int clip = kClipMain;
  float time = 0;
  float speed = 1;  ///< below 0 it plays backwards
  bool isPlaying = false;
  bool isPaused = false;
  bool isMoved = false;  ///< its matrices are to be made anew even if it doesn't play

  float level = 1;
  uint32_t passMask = 1;    ///< for RenderSetPassMask
  int layer = 16;           ///< for RenderSetDrawLayer
  bool isByCentre = false;  ///< for RenderSetDrawFlag
};

/// In the order of their creation. They keep their places in memory.
List<ModelInstance>& ModelInstances();
/// Null when there is none with this key.
ModelInstance* ModelFind(uint32_t key);

/// The records of all clips, where the nodes place them.
void ModelTreeBuild(ModelInstance& model, const ModelTransform& place);
void ModelRecordTreeDraw(const ModelRecord& root, float level);

/// Shows the nodes of that clip. False when it has none.
bool ModelSelectClip(ModelInstance& model, int clip);
/// Plays the clip that is shown.
void ModelPlay(ModelInstance& model, float start, float speed);

/// The model manager's update.
void ModelUpdate();

}  // namespace title
