// The moving objects of the game: aircraft, ships, vehicles. Whoever creates one updates it once a frame, and draws it
// where the matrix stack places it. Null stands for no actor in all operations.
#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "title/engine/math/vector.h"
#include "title/game/actors/actor_kinds.h"

namespace title {

struct DisplayObject;

enum ActorFlag : uint32_t {
  // For whom the actor is made. Each has other defaults.
  kActorForPlayer = 0x1,
  kActorForStage = 0x2,

  // What it shows beside its models.
  kActorExhausts = 0x4,
  kActorTrails = 0x8,
  kActorShadow = 0x40,
  kActorEmitters = 0x80,
  kActorPointEffects = 0x100,
  kActorViewEffects = 0x200,
  kActorPartObjects = 0x400,  ///< where it is hit
  kActorSideObjects = 0x800,
  kActorLaunches = 0x10000,

  kActorHoldsMotion = 0x1000,
  kActorPosed = 0x2000,            ///< its parts are moved by the owner
  kActorExhaustByFactor = 0x4000,  ///< its exhausts go by frameFactor, not by kActorBoosts
  kActorFacesCamera = 0x8000,      ///< when it is far away
  kActorAtRest = 0x40000,
};

enum ActorParamFlag : uint32_t {
  kActorShown = 0x80000000,  ///< otherwise its effects are hidden
  kActorBeamOn = 0x40000000,
  kActorHit = 0x20000000,      ///< at aimPoint
  kActorLaunch = 0x10000000,   ///< from the point launchIndex
  kActorTouched = 0x08000000,  ///< at the side activePartType
  kActorBoosts = 0x04000000,
  kActorStopsPartEffects = 0x02000000,
  kActorBodyHit = 0x01000000,
  kActorShowsExtras = 0x00800000,
  kActorBeamStrong = 0x00400000,
  kActorWeakSmoke = 0x00200000,
};

/// How the owner or the actor itself moves one part.
struct ActorPartSlot {
  s32 index;      ///< the part's number; a negative one ends a list
  u32 slotFlags;  ///< PartSlotFlag bits
  f32 frame;      ///< which model of its frames the part shows
  Vec3 translation;
  Vec3 rotation;  ///< in degrees
};
static_assert(sizeof(ActorPartSlot) == 36);

enum PartSlotFlag : uint32_t {
  kPartTranslates = 0x1,
  kPartRotatesX = 0x2,
  kPartRotatesY = 0x4,
  kPartRotatesZ = 0x8,
  kPartHasFrame = 0x10,
  kPartHidden = 0x20,  ///< with all that hangs on it
};

constexpr int kActorPartCount = 65;

/// What an actor is told in each update.
struct ActorUpdateParams {
  f32 motionInputA;                ///< the controls: sideways
  f32 motionInputB;                ///< and upwards
  u32 paramFlags;                  ///< ActorParamFlag bits
  s32 motionMode;                  ///< not 0: it rolls
  f32 motionInputC, motionInputD;  ///< the roll's rate, and how far it has come
  f32 speed;                       ///< the throttle; below 0 it brakes
  f32 lift;
  f32 motionInputE;  ///< how far the boost is on
  Matrix worldMatrix;
  Vec3 position, angles;
  Vec3 positionChange;
  Vec3 playerPosition;
  f32 extraScale;   ///< of the shadow
  f32 frameFactor;  ///< of the model frames and the exhausts, for an actor whose owner moves its parts
  Ptr<const ActorPartSlot> poseList;
  s32 attachVariant;  ///< what it was hit by
  Vec3 aimPoint;
  f32 aimLevel;  ///< 1: whole, 0: destroyed
  s32 launchKind, launchIndex;
  s32 contactSurface;
  s32 activePartType;
  Vec3 beamEnd;
  Matrix pathFrame;
  Vec3 basePoint;
};
static_assert(sizeof(ActorUpdateParams) == 284);

/// Models beside the actor's own, each with its place in the world.
struct ActorExtraModels {
  Matrix matrixA, matrixB, matrixC;  ///< in place; turned to the camera about its z axis; facing the camera
  f32 opacity;
  f32 spinAngle;
};

/// For ActorExtra::Beam.
struct ActorBeam {
  u32 flags;  ///< kActorBeamOn, kActorBeamStrong
  Matrix matrix;
  Vec3 target;
  f32 strength[2], width[2];  ///< of its two layers
};
static_assert(sizeof(ActorBeam) == 96);

constexpr int kActorPointCount = 12;

struct Actor {
  u32 unused0;
  s32 kind;
  s32 variantColumn;
  s32 variantRow;
  u32 flags;  ///< ActorFlag bits

  // How it moves: see ActorMotionUpdate.
  f32 motionLead;
  f32 smoothedVector[3];
  f32 kindMotionA, kindMotionB;
  f32 motionGain;
  f32 kindMotionC;
  f32 fadeValue;
  f32 spinAngle;  ///< of the two parts that turn against each other
  f32 swingAngle;
  f32 partFrame;
  u32 unused68;

  // What it shows beside its models. Null: nothing there now.
  Ptr<DisplayObject> ownedObjects[6];
  Ptr<DisplayObject> extraObject;
  Ptr<DisplayObject> effectPairA[2][6];
  Ptr<DisplayObject> trailEffects[3];
  Ptr<DisplayObject> effectPairB[2][10];
  Ptr<DisplayObject> partObjects[12];
  Ptr<DisplayObject> sideObjects[3];
  s32 externalWord, externalWordPrev;  ///< which side object; the second one holds that of the last update
  f32 pulseValue, pulseRate;
  Ptr<DisplayObject> kindObject;
  f32 flashTimer;  ///< frames left for `kindObject`
  s32 ownerWord;   ///< below 0: hits don't show
  s32 lastStateBits;
  s32 partHoldCounts[12];
  f32 partValues[12];
  f32 partValueX;
  f32 partTimerA, partTimerB;

  union {
    ActorExtraModels extra;
    ActorBeam beam;
  };

  s32 pointCountA;
  Vec3 pointsA[kActorPointCount];  ///< where it was hit and burns
  s32 pointCountB;
  Vec3 pointsB[kActorPointCount];  ///< where it still has to start to burn

  Ptr<const ActorKindEntry> kindEntry;
  Ptr<const ModelLevelSet> modelSet;
  Ptr<const ActorParamBlock> paramBlock;
  s32 detailLevel;
  Vec3 position, angles;
  u32 unused976[16];
  f32 opacity;
  ActorPartSlot partSlots[kActorPartCount];
  s32 collisionId;
};
static_assert(sizeof(Actor) == 3388);

/// Null for a kind that doesn't exist, or without memory. `flags` are ActorFlag bits; those of kActorForPlayer and
/// kActorForStage are added.
Actor* ActorCreate(int32_t kind, int32_t variantRow, int32_t variantColumn, uint32_t flags, int32_t owner);
void ActorDestroy(Actor* actor);
/// Makes another kind or variant of it in place. Its flags stay.
void ActorReset(Actor* actor, int32_t kind, int32_t variantRow, int32_t variantColumn);
/// Takes away all that it shows beside its models, until the next update.
void ActorReleaseAll(Actor* actor);

void ActorUpdate(Actor* actor, const ActorUpdateParams& params);

/// What ActorDraw takes beside the levels of the models.
enum ActorDrawMode : int32_t {
  kActorLevelBySize = 5,
  kActorOwnLevel = 6,
};
void ActorDraw(Actor* actor, int32_t level);

int32_t ActorGetKind(const Actor* actor);
int32_t ActorGetCollisionId(const Actor* actor);
std::optional<Sphere> ActorQueryVec4(const Actor* actor);  ///< its bounds
void ActorSetFlags(Actor* actor, uint32_t flags);
void ActorClearFlags(Actor* actor, uint32_t flags);
void ActorSetExternalWord(Actor* actor, int32_t value);
/// The opacity goes from 0 to 1. Returns what holds.
float ActorSetOpacity(Actor* actor, float opacity);
/// For an actor with kActorPosed.
void ActorSetSlots(Actor* actor, std::span<const ActorPartSlot> slots);

/// Where the actor burns, in its own space. Returns how many there are in `out`.
int32_t ActorCopyPointsA(const Actor* actor, std::span<Vec3> out);
/// Sets further places on fire, one in each update. Returns how many wait, at most 12.
int32_t ActorAddPointsB(Actor* actor, std::span<const Vec3> points);

}  // namespace title
