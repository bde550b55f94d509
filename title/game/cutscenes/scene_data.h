// The data of a scene, as its file holds it. A scene is a list of objects, which move by curves and act by scripts.
#pragma once

#include <bit>
#include <span>

#include "title/engine/math/vector.h"
#include "title/engine/world/curve.h"

namespace title {

class LoadedFile;

enum SceneNodeFlag : uint32_t {
  kNodeKeepsModel = 0x2,  ///< its model isn't looked up by its name
  kNodeIsNew = 0x100,     ///< since the scene was set up
  kNodeShown = 0x200,     ///< with all below it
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
  s32 slot;                   ///< of the scene's matrices, which gets the node's place in the world; -1: none
  Ptr<KeyframeCurve> curves;  ///< kNodeChannels of them, or null
  s32 childCount;
  Ptr<Task39NodeDesc> children;
};
static_assert(sizeof(Task39NodeDesc) == 68);

enum SceneObjectKind : int32_t {
  kSceneCamera = 0,
  kSceneActor = 1,  ///< a tree of nodes, which can be an actor
  kSceneFigure = 2,
  kSceneSpeed = 5,
  kSceneEvents = 6,      ///< of the whole scene
  kSceneEndless = 8,     ///< its script can't end it
  kSceneUnscripted = 9,  ///< its script isn't for the player
  kSceneCut = 10,
  kSceneSprite = 11,
};

struct SceneCameraDesc {
  s32 id;
  f32 aperture;
  s32 curveCount;             ///< kCameraCurves, or the camera stays where it is
  Ptr<KeyframeCurve> curves;  ///< position, target, roll, focal length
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
  Ptr<KeyframeCurve> curves;  ///< kNodeChannels of them, or null
  u32 unused52;
  Ptr<Task45TransformNode> next;
};
static_assert(sizeof(Task45TransformNode) == 60);
enum SceneFigureFlag : uint32_t {
  kFigureLayer = 0x1F,  ///< the layer's number; 0: none
  kFigureIsAbsent = 0x80000000,
};
struct Task39Task45Desc {
  u32 flags;  ///< SceneFigureFlag bits
  Ptr<const char> kind;
  Ptr<Task45TransformNode> firstNode;
};
struct SceneSpeedDesc {
  KeyframeCurve speed, rate;
};
/// For kSceneEvents.
struct SceneCurvePair {
  u32 id;  ///< all bits: the list's end
  Ptr<SceneSpeedDesc> curves;
};
struct SceneSpriteDesc {
  u32 unused;
  Ptr<const void> unused4;
  Ptr<Task45TransformNode> place;  ///< the first three of its curves move it
};

/// What an event of a script does.
enum SceneEventType : int32_t {
  kEventMotion = 1,
  kEventSound = 2,
  kEventVoice = 4,
  kEventVariant = 7,
  kEventEffect = 8,
  kEventEnd = 9,
  kEventEndOther = 10,
  kEventMessage = 12,
  kEventNextScene = 14,
  kEventActorTag = 15,
  kEventEmitter = 16,
  kEventFade = 17,
  kEventMarker = 19,
};

/// An event of an object's script. Its arguments follow it.
struct SceneEvent {
  s32 frame;   ///< -1 ends the script
  s32 type;    ///< SceneEventType
  s32 length;  ///< frames
  u32 size;    ///< words, with the arguments

  const u32* Arguments() const { return reinterpret_cast<const u32*>(this + 1); }
  float Number(int argument) const { return std::bit_cast<float>(+Arguments()[argument]); }
  const char* Text(int argument) const { return Ptr<const char>::At(Arguments()[argument]); }
  /// Two small numbers share an argument.
  int32_t First(int argument) const { return static_cast<int16_t>(Arguments()[argument] >> 16); }
  int32_t Second(int argument) const { return static_cast<int16_t>(+Arguments()[argument]); }
  const SceneEvent* Next() const {
    return reinterpret_cast<const SceneEvent*>(reinterpret_cast<const u32*>(this) + size);
  }
};
static_assert(sizeof(SceneEvent) == 16);

struct Task39EntryDef {
  s32 kind;        ///< SceneObjectKind; -1 ends a list
  Ptr<void> data;  ///< by the kind
  Ptr<SceneEvent> script;
  Ptr<const char> name;
};

enum ScenePointKind : uint16_t { kPointStands = 0, kPointMoves = 1 };
constexpr int kPointCurves = 6, kPathCurves = 6, kCameraCurves = 8;

struct Task39Point {
  u16 kind;  ///< ScenePointKind
  u16 channels;
  Ptr<void> data;  ///< a position, or as many curves as it has channels: position and angles
};
struct SceneNamedEntry {
  Ptr<const char> name;  ///< of a resource
  Vec3 position, angles;
};
struct SceneHeader {
  s32 namedCount;
  Ptr<SceneNamedEntry> named;
  s32 pointCount;
  Ptr<Task39Point> points;
  Ptr<KeyframeCurve> cameraPath;  ///< position, pitch, yaw and roll; or null
};

enum SceneDataFlag : uint32_t { kSceneNamesMotions = 0x1, kSceneHasSounds = 0x2 };

struct SceneData {
  u32 flags;  ///< SceneDataFlag bits
  u32 unused4, unused8;
  s32 length;  ///< frames
  f32 rate;
  s32 entryCount;
  Ptr<Task39EntryDef> entries;
  Ptr<SceneHeader> header;
  Ptr<const void> further;
  u32 unused36;
};
static_assert(sizeof(Task39EntryDef) == 16 && sizeof(SceneHeader) == 20 && sizeof(SceneData) == 40);

/// Frames of a scene in which only what the camera looks at is sharp.
struct SceneFocus {
  f32 from, to;
  u8 isOn;
  u8 unused9[3];
  u32 nearSteps, farSteps;  ///< see FocusParams
};
static_assert(sizeof(SceneFocus) == 20);

/// Converts the file of a scene. False when it is damaged.
bool SceneConvert(LoadedFile& file);

enum SceneRowFlag : uint32_t {
  kSceneSkippable = 0x1,
  kSceneSkipsToEnd = 0x4,      ///< the same; then its last moment is shown
  kSceneMovesMainView = 0x40,  ///< its camera is also that of the default view
  kSceneIsShared = 0x80,       ///< two players leave it together: see SceneSharedNumber
};
/// What both machines call a scene, 1 to 15, as each player may see another one. 0: it has no such number.
constexpr int32_t SceneSharedNumber(uint32_t flags) { return flags >> 8 & 0xF; }
/// Flags for it.
constexpr uint32_t SceneSharedAs(int32_t number) { return kSceneIsShared | uint32_t(number) << 8; }

/// Plays another scene elsewhere.
struct ScenePlacement {
  int32_t scene;
  Vec3 position;
  float yaw;
};
/// A model of the stage that one of the scene's own objects stands for.
struct HiddenModel {
  uint32_t tag;
  int32_t object;
};
/// How a scene is played.
struct SceneRow {
  uint32_t flags = kSceneSkippable;  ///< SceneRowFlag bits
  int32_t next = 0;                  ///< the scene that follows; 0: none
  int32_t afterSkip = 0;             ///< the scene that the player gets to when he skips it; 0: none
  int32_t repeats = 0;               ///< below 0: for ever
  bool holds = false;                ///< it stays at its end until somebody stops it
  const SceneData* data = nullptr;   ///< null: a file holds it
  const char* file = nullptr;        ///< its name; empty: there is no such scene; null: by the scene's number
  const ScenePlacement* placement = nullptr;
  std::span<const Task39EntryDef> extras{};  ///< objects beside those of its data
  std::span<const HiddenModel> hiddenModels{};
};
/// Scenes are known by their places in this table. There is no scene 0.
constexpr int32_t kSceneLimit = 60;
extern SceneRow sceneRows[kSceneLimit];

}  // namespace title
