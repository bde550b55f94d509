// The data of a scene, as its file holds it. A scene is a list of objects, which move by curves and act by scripts.
#pragma once

#include <bit>

#include "title/transform/curve.h"
#include "title/vector.h"

namespace title {

enum SceneNodeFlag : uint32_t {
  kNodeKeepsModel = 0x2,  ///< its model isn't looked up by its name
  kNodeIsNew = 0x100,
  kNodeShown = 0x200,  ///< with all below it
  kNodeHasNoModel = 0x400,
};

/// How a node's curves move it. The first nine are its translation, rotation and scale.
enum SceneChannel : int { kChannelShown = 9, kChannelHidden = 10, kNodeChannels = 11 };

struct Task39NodeDesc {
  u32 flags;  ///< SceneNodeFlag bits
  u32 id;
  s32 model;  ///< -1: none
  Ptr<const char> name;
  Vec3 translation, rotation, scale;
  s32 slot;                         ///< of the scene's matrices, which gets the node's place in the world; -1: none
  Ptr<const KeyframeCurve> curves;  ///< kNodeChannels of them, or null
  s32 childCount;
  Ptr<Task39NodeDesc> children;
};
static_assert(sizeof(Task39NodeDesc) == 68);

enum SceneObjectKind : int32_t {
  kSceneCamera = 0,
  kSceneActor = 1,  ///< a tree of nodes, which can be an actor
  kSceneFigure = 2,
  kSceneSpeed = 5,
  kSceneEvents = 6,  ///< of the whole scene
  kSceneCut = 10,
  kSceneSprite = 11,
};

struct Task39CameraDesc {
  s32 id;
  f32 aperture;
  s32 curveCount;
  Ptr<const KeyframeCurve> curves;  ///< position, target, roll, focal length
  f32 nearClip, farClip;
};
struct SceneActorDesc {
  u32 unused;
  Ptr<Task39NodeDesc> root;
  s32 nodeCount;
};
/// One of a chain of places, each in the space of the one before.
struct Task45TransformNode {
  u32 unused0;
  Vec3 translation, rotation, scale;
  u32 unused40;
  Ptr<Task39NodeDesc> link;
  Ptr<const KeyframeCurve> curves;  ///< kNodeChannels of them, or null
  u32 unused52;
  Ptr<Task45TransformNode> next;
};
static_assert(sizeof(Task45TransformNode) == 60);
struct Task39Task45Desc {
  u32 flags;  ///< bits 0 to 4: the layer; 0: none
  Ptr<const char> kind;
  Ptr<Task45TransformNode> firstNode;
};
struct SceneSpeedDesc {
  KeyframeCurve speed, rate;
};

/// An event of an object's script. Its arguments follow it.
struct SceneEvent {
  s32 frame;  ///< -1 ends the script
  s32 type;
  s32 length;  ///< frames
  u32 size;    ///< words, with the arguments

  const u32* Arguments() const { return reinterpret_cast<const u32*>(this + 1); }
  float Number(int argument) const { return std::bit_cast<float>(+Arguments()[argument]); }
  const SceneEvent* Next() const {
    return reinterpret_cast<const SceneEvent*>(reinterpret_cast<const u32*>(this) + size);
  }
};
static_assert(sizeof(SceneEvent) == 16);

struct Task39EntryDef {
  s32 kind;        ///< SceneObjectKind; -1 ends a list
  Ptr<void> data;  ///< by the kind
  Ptr<const SceneEvent> script;
  Ptr<const char> name;
};

struct Task39Point {
  u16 kind;  ///< 1: it moves
  u16 channels;
  Ptr<const void> data;  ///< a position, or as many curves as it has channels: position and angles
};
struct SceneNamedEntry {
  Ptr<const char> name;  ///< of a resource
  Vec3 position, angles;
};
struct SceneHeader {
  s32 namedCount;
  Ptr<const SceneNamedEntry> named;
  s32 pointCount;
  Ptr<const Task39Point> points;
  Ptr<const KeyframeCurve> cameraPath;  ///< position, pitch, yaw and roll; or null
};

enum SceneDataFlag : uint32_t { kSceneNamesMotions = 0x1, kSceneHasSounds = 0x2 };

struct SceneData {
  u32 flags;  ///< SceneDataFlag bits
  u32 unused4, unused8;
  s32 length;  ///< frames
  f32 rate;
  s32 entryCount;
  Ptr<const Task39EntryDef> entries;
  Ptr<const SceneHeader> header;
  Ptr<const void> further;
  u32 unused36;
};
static_assert(sizeof(Task39EntryDef) == 16 && sizeof(SceneHeader) == 20 && sizeof(SceneData) == 40);

/// What the title's data says of each scene.
enum class SceneSource : uint16_t { Memory, File, Placed };
enum SceneRowFlag : uint16_t {
  kSceneSkippable = 0x1,
  kSceneSkipsToEnd = 0x4,
  kSceneKeepsPlace = 0x8,
  kSceneKeepsRange = 0x40,
};
struct SceneRow {
  u16 source;            ///< SceneSource
  u16 flags;             ///< SceneRowFlag bits
  Ptr<const void> data;  ///< SceneData, a file name, or a ScenePlacement
  Ptr<const Task39EntryDef> extras;
  u32 next;  ///< the scene that follows; 0: none
};
/// Plays another scene elsewhere.
struct ScenePlacement {
  s32 scene;
  Vec3 position;
  f32 yaw;
};
static_assert(sizeof(SceneRow) == 16);

}  // namespace title
