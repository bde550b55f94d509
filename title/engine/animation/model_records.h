// Animated models as their file holds them. A model is a tree of nodes, each with a resource to draw and curves that
// move it. The file starts with a list of references to its models, which ends with 0.
#pragma once

#include <cstdint>

#include "title/engine/math/shapes.h"
#include "title/engine/world/curve.h"

namespace title {

/// What a curve of a node changes. Those with axes or components take as many numbers in a row.
enum ModelChannelKind : uint32_t {
  kChannelTranslation = 0,
  kChannelAngles = 3,
  kChannelScale = 6,
  kChannelVisible = 9,
  kChannelTransparency = 10,
  kChannelTextures = 11,  ///< how far its first four textures are moved: x of each, then y, then z
  kChannelImage = 26,     ///< counted from 1
  kChannelBlend = 27,     ///< three weights, between the frames of the node
  kChannelKinds = 30,
  kChannelsEnd = 0xFFFFFFFF,
};

/// A list of them ends with the kind kChannelsEnd.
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
  // Only the first node of a clip has these.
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
  s32 nodeCount;  ///< of all clips, up to kModelRecordCount
  u32 unused56;
  Sphere bounds;  ///< in the model's space, once the file is loaded
  Ptr<void> unused76;
};
static_assert(sizeof(ModelHeader) == 80);
/// All models that are shown together have no more nodes.
constexpr int32_t kModelRecordCount = 4096;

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

}  // namespace title
