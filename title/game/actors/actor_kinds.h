// What the 42 kinds of actors are like: their models, the places on them, and how big they look. Angles are in degrees.
#pragma once

#include <cstdint>
#include <optional>

#include "title/engine/math/shapes.h"
#include "title/engine/math/vector.h"

namespace title {

constexpr int32_t kActorKindCount = 42;  ///< numbered from 1 on

/// How the parts of an actor move by themselves.
enum class ActorMotion : uint8_t {
  None,
  SweptWings,     ///< an aircraft whose wings sweep back with the throttle
  FixedWings,     ///< an aircraft that turns its tail and ailerons only
  FlappedWings,   ///< the same with flaps
  CrossedSwings,  ///< two parts that swing about different axes
  PairedSwings,   ///< and about the same one, against each other
  SpreadWings,    ///< wings that stay where they are
  FoldingWings,
};

/// What an actor shows that no other kind does.
enum class ActorExtra : uint8_t {
  None,
  MountGlow,  ///< models on its mount that face the camera
  Rotor,
  Beam,
  ChangingModel,  ///< in place of a glow: see ActorSetExternalWord
};

/// What a kind does by our code. The table is in actor_kinds.cpp.
struct ActorTraits {
  ActorMotion motion = ActorMotion::None;
  ActorExtra extra = ActorExtra::None;
  bool isPosable = false;          ///< its owner can move the parts
  bool launchesFromMount = false;  ///< otherwise from its body
  bool hasTwoLists = false;        ///< of places; the second one is that of its variants in column 2
};
/// Those of an ordinary one for a kind that doesn't exist.
const ActorTraits& ActorKindGetTraits(int32_t kind);

/// Models that take turns.
struct ModelFrameSet {
  s32 count;
  Ptr<s32> models;
};
static_assert(sizeof(ModelFrameSet) == 8);

/// One model of the tree that makes up an actor. Nodes lie one behind the other, parents first.
struct ActorModelNode {
  s32 model;  ///< a resource id; kNoResource ends the tree
  s32 part;   ///< the part of the actor that moves it: see ActorPartSlot
  s32 pops;   ///< levels to go up in the tree behind this node; 0: the next one is its child
  Vec3 translation;
  Vec3 rotation;
  Ptr<ModelFrameSet> frames;
};
static_assert(sizeof(ActorModelNode) == 40);

constexpr int32_t kActorLevelCount = 5;

/// The trees for an actor near by, at level 0, and farther and farther away.
struct ModelLevelSet {
  u32 levelFlags;  ///< 0: there is level 0 only; bit 0: the thresholds hold
  Ptr<ActorModelNode> levels[kActorLevelCount];
  f32 farThreshold, nearThreshold;  ///< sizes on the screen, in pixels
};
static_assert(sizeof(ModelLevelSet) == 32);

struct ActorVariantGrid {
  u32 unused0;
  Ptr<ModelLevelSet> sets[16];  ///< four for each variantRow of the actor, by its variantColumn
};

/// A place on the model that something is fired from.
struct ActorLaunchPoint {
  s32 tag;  ///< -1 ends the list
  Vec3 position;
  f32 flashSize;
};
static_assert(sizeof(ActorLaunchPoint) == 20);

struct LaunchDesc {
  Ptr<ActorLaunchPoint> points;
  Ptr<ActorLaunchPoint> volleyPoints;
  Ptr<ActorLaunchPoint> specialPoint;  ///< a single one
};
static_assert(sizeof(LaunchDesc) == 12);

struct ActorMotionParams;
struct ActorParamBlock;

struct ActorKindEntry {
  Ptr<ActorMotionParams> motionParams;
  Ptr<ModelLevelSet> defaultLevelSet;
  Ptr<ActorVariantGrid> variantGrid;  ///< null: every variant has the default models
  Ptr<LaunchDesc> launch;
  Ptr<ActorParamBlock> paramBlocks;
  u32 collisionSource;  ///< group and index of the collision mesh
};
static_assert(sizeof(ActorKindEntry) == 24);

inline const Static<ActorKindEntry[kActorKindCount + 1]> actorKinds{0x82523E28};

/// Null for a kind that doesn't exist.
const ActorKindEntry* ActorKindGetEntry(int32_t kind);
const LaunchDesc* ActorKindGetWord(int32_t kind);
/// The models of a variant. Null when it has none.
const ModelLevelSet* ActorKindPickLevelSet(const ActorKindEntry& kind, int32_t variantRow, int32_t variantColumn);
/// Whether a resource bank holds models of this kind, in its first variant of the row.
bool ActorKindUsesBank(int32_t kind, int32_t variantRow, int32_t bank);

// Nothing while the kind's models aren't loaded.
std::optional<Sphere> ActorKindEntryGetBounds(const ActorKindEntry* entry);
std::optional<Sphere> ActorKindBoundsByKind(int32_t kind);

/// The first node that is moved by the part. Null when there is none.
const ActorModelNode* ActorFindNode(const ModelLevelSet* models, int32_t part);
/// The first such node in the models of a variant. Variants are numbered row by row.
const ActorModelNode* ActorKindGetVariant(int32_t kind, int32_t variant, int32_t part);

struct ActorDetail {
  float size;     ///< on the screen, in pixels; below 0 when it isn't known
  int32_t level;  ///< 0 to 3
};
/// What an actor of this kind needs when the current view shows it there.
ActorDetail ActorKindDetailLevel(int32_t kind, const Vec3& position, float scale = 1);
/// The level alone. `outScale` receives how much a small actor has to grow to be seen well, or `scale` when it is big
/// enough; it stays as it is when the size isn't known.
int32_t ActorKindScreenScale(int32_t kind, const Vec3& position, float* outScale, float scale);

}  // namespace title
