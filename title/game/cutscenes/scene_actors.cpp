// The aircraft of a scene: trees of models whose roots have the names of aircraft.
#include <algorithm>
#include <array>
#include <cstring>

#include "title/engine/found/found_texts.h"
#include "title/engine/math/angle.h"
#include "title/engine/math/matrix.h"
#include "title/engine/world/matrix_stack.h"
#include "title/game/actors/actor.h"
#include "title/game/actors/actor_places.h"
#include "title/game/cutscenes/scene_steps.h"
#include "title/game/player/player.h"

namespace title {
namespace {

// Lets animated trees of nodes steer aircraft. The name of a tree's root is looked up in a table
// that gives the actor's kind, variant and owner; for an unknown name no actor is made. In each
// update the root gives place, angles and visibility, nodes with known suffixes become a list of
// poses for parts, and a flame node sets the exhausts, all handed to ActorUpdate together. Drawing
// is a separate step that places the actor by the root again.
const Constant<float> kShownThreshold{0x820250B8, 0.5f};

constexpr uint32_t kShowsEffects = kActorPointEffects | kActorViewEffects;

struct AircraftName {
  Constant<const char*> name;
  int32_t kind;
  int32_t variant = 0;
  bool hasPlayersColors = false;
  uint32_t owner = kActorForPlayer;
};
// Names with "player" take the player's colors, those with "npc" have kinds of their own: 1
// against 40 for the first aircraft. Whole names are compared, so player_1 doesn't match
// player_1_v2 and the order of the rows is free.
const AircraftName kAircraftNames[] = {
    {{0x8200925C, "player_1"}, 1, 0, true},
    {{0x8200924C, "player_1_v2"}, 1, 2, true},
    {{0x8200923C, "player_1_v1"}, 1, 1, true},
    {{0x8200922C, "npc_1"}, 40},
    {{0x8200921C, "npc_1_v2"}, 40, 2},
    {{0x8200920C, "npc_1_v1"}, 40, 1},
    {{0x820091FC, "player_3"}, 3, 0, true},
    {{0x820091EC, "player_3_v2"}, 3, 2, true},
    {{0x820091DC, "player_3_v1"}, 3, 1, true},
    {{0x820091CC, "npc_3"}, 42},
    {{0x820091B8, "npc_3_v2"}, 42, 2},
    {{0x820091A4, "npc_3_v1"}, 42, 1},
    {{0x82009198, "player_2"}, 2, 0, true},
    {{0x82009188, "player_2_v2"}, 2, 2, true},
    {{0x82009178, "player_2_v1"}, 2, 1, true},
    {{0x82009168, "npc_2"}, 41},
    {{0x82009158, "npc_2_v2"}, 41, 2},
    {{0x82009148, "npc_2_v1"}, 41, 1},
    {{0x8200913C, "craft_5"}, 5, 0, false, kActorForStage},
    {{0x82009130, "craft_8"}, 8, 0, false, kActorForStage},
    {{0x82009120, "craft_11"}, 11},
    {{0x82009114, "craft_17"}, 17, 0, false, kActorForStage},
};

const AircraftName* FindAircraft(const char* name) {
  const auto known = std::ranges::find_if(
      kAircraftNames, [name](const AircraftName& aircraft) { return !std::strcmp(aircraft.name, name); });
  return known == std::end(kAircraftNames) ? nullptr : known;
}

/// The part of an aircraft that a node moves, by the end of the node's name.
struct PartName {
  const char* suffix;
  int32_t part;
  uint32_t moves = 0;  ///< PartSlotFlag bits; kPartHidden: it is hidden while its node is
  // Which offset of the node the part takes over: kUp its y, kBack its z. A row with
  // kPartTranslates needs one of them, or the offset stays 0.
  enum { kNowhere, kUp, kBack } way = kNowhere;
};
constexpr uint32_t kTurns = kPartRotatesX | kPartRotatesY | kPartRotatesZ;
constexpr PartName kPartNames[] = {
    {"_wl", kPartLeftWing, kPartRotatesY | kPartRotatesZ},
    {"_wr", kPartRightWing, kPartRotatesY | kPartRotatesZ},
    {"_tl", 5, kPartRotatesX},  // the tail
    {"_tr", 6, kPartRotatesX},
    {"_brk", 7, kPartRotatesX},  // brakes
    {"_brt", 8, kPartRotatesX},
    {"_rl", 9, kPartRotatesY},  // rudders
    {"_rr", 10, kPartRotatesY},
    {"_fl1", 11, kPartRotatesX},  // flaps
    {"_fl2", 12, kPartRotatesX},
    {"_fl3", 13, kPartRotatesX},
    {"_fr1", 14, kPartRotatesX},
    {"_fr2", 15, kPartRotatesX},
    {"_fr3", 16, kPartRotatesX},
    {"_all", 17, kPartRotatesY},  // ailerons
    {"_alr", 18, kPartRotatesY},
    {"_ofl", 19, kPartRotatesX},  // outer flaps
    {"_ofl2", 20, kPartRotatesX},
    {"_ofl3", 21, kPartRotatesX},
    {"_ofr", 22, kPartRotatesX},
    {"_ofr2", 23, kPartRotatesX},
    {"_ofr3", 24, kPartRotatesX},
    {"_spl", 25, kPartRotatesX},  // spoilers
    {"_spr", 26, kPartRotatesX},
    {"_cnl", 27, kPartRotatesX},  // canards
    {"_cnr", 28, kPartRotatesX},
    {"_sa", 29, kPartRotatesY},  // parts that swing
    {"_sb", 30, kPartRotatesY},
    {"_nozzle", 31, kPartRotatesY},
    {"_turret_a", 32, kTurns},
    {"_legs_a", 33, kTurns | kPartTranslates, PartName::kUp},
    {"_turret_b", 34, kTurns},
    {"_legs_b", 35, kTurns | kPartTranslates, PartName::kUp},
    {"_hatch", 36, kPartRotatesY | kPartTranslates, PartName::kUp},
    {"_canopy1", 37, kPartRotatesX | kPartTranslates, PartName::kUp},
    {"_ladder_a", 38, kPartRotatesX | kPartTranslates, PartName::kBack},
    {"_canopy2", 39, kPartRotatesX | kPartTranslates, PartName::kUp},
    {"_ladder_b", 40, kPartRotatesX | kPartTranslates, PartName::kBack},
    {"_door_nl", 41, kPartRotatesX},  // the undercarriage
    {"_gear_n", 42, kPartRotatesX},
    {"_door_nr", 43, kPartRotatesX},
    {"_gear_link", 44, kPartRotatesX},
    {"_gear_l", 45, kPartRotatesX | kPartHidden},
    {"_wheel_l", 46, kPartRotatesX | kPartHidden},
    {"_wheel_r", 47, kPartRotatesX | kPartHidden},
    {"_hook", 50, kPartRotatesX},
    {"_gear_r", 51, kPartRotatesX | kPartHidden},
    {"_fan_a", 52, kPartRotatesZ},
    {"_fan_b", 53, kPartRotatesZ},
    {"_fan_c", 54, kPartRotatesZ},
    {"_slid", 55, kPartTranslates, PartName::kBack},
    {"_fold_l1", 56, kPartRotatesZ},  // folded wings
    {"_fold_r1", 57, kPartRotatesZ},
    {"_fold_l2", 58, kPartRotatesZ},
    {"_fold_r2", 59, kPartRotatesZ},
    {"_bay1", 60, kPartRotatesX | kPartHidden},
    {"_bay2", 61, kPartRotatesX | kPartHidden},
    {"_store", 0},                  // moves nothing
    {"_store_l", 63, kPartHidden},  // what hangs below the wings
    {"_store_r", 64, kPartHidden},
};
// Keeps the order of the table, since FillParts takes suffix i and row i for the same part.
std::vector<const char*> PartSuffixes() {
  std::vector<const char*> suffixes;
  for (const PartName& name : kPartNames) suffixes.push_back(name.suffix);
  return suffixes;
}
const FoundTexts kPartSuffixes{"parts of aircraft", PartSuffixes()};

// Marks the end of a list. PartList has one entry more than there are names, so the mark fits even
// when every part is found.
constexpr int32_t kPartsEnd = -1;
using PartList = std::array<ActorPartSlot, std::size(kPartNames) + 1>;

ActorPartSlot MakePart(const PartName& name, const Task39NodeDesc& node) {
  ActorPartSlot part{.index = name.part, .slotFlags = name.moves};
  // The bit from the table only allows hiding: it stays while the node is hidden and goes when it
  // is shown. Parts whose row lacks it aren't hidden by their node.
  if (node.flags & kNodeShown) part.slotFlags &= ~kPartHidden;
  if (name.way == PartName::kUp) part.translation.y = node.translation.y;
  if (name.way == PartName::kBack) part.translation.z = node.translation.z;
  constexpr uint32_t kAxes[] = {kPartRotatesX, kPartRotatesY, kPartRotatesZ};
  for (int axis = 0; axis < 3; ++axis) {
    // Nodes turn in radians and parts in degrees, so a quarter turn of about 1.571 becomes 90. An
    // axis that the row doesn't name stays 0, whatever the node does: "_wl" ignores x.
    if (name.moves & kAxes[axis]) part.rotation[axis] = kDegreesPerRadian * node.rotation[axis];
  }
  return part;
}

// Parts without a node are skipped and the others move up, so the list has no gaps. If none is
// found, it holds only the end mark.
void FillParts(PartList& parts, Task39NodeState& root) {
  ActorPartSlot* next = parts.data();
  for (size_t i = 0; i < std::size(kPartNames); ++i) {
    if (const Task39NodeState* const state = Task39NodeFindBySuffix(root, kPartSuffixes[i])) {
      *next++ = MakePart(kPartNames[i], *state->node);
    }
  }
  next->index = kPartsEnd;
}

void SetFlags(Actor* actor, uint32_t flags, bool on) {
  if (on) {
    ActorSetFlags(actor, flags);
  } else {
    ActorClearFlags(actor, flags);
  }
}

/// A node with this name has the strength of the engines' flames for its width; one that is high puts them out.
const char* FlameNode() {
  const char* const found = kPartSuffixes.Next();
  return found ? found : "flame";
}
constexpr float kThrottle = 0.5f, kFlameThrottle = 1;

void SetFlames(Actor* actor, Task39NodeState& root, ActorUpdateParams& params) {
  const Task39NodeState* const flame = Task39NodeFindByName(root, FlameNode(), kNodeKeepsModel);
  SetFlags(actor, kActorExhaustByFactor, flame);
  if (!flame) return;
  params.speed = kFlameThrottle;
  params.frameFactor = flame->node->scale.x;
  SetFlags(actor, kActorExhausts, !(flame->node->scale.y > kShownThreshold));
}

}  // namespace

void SceneActorSetLighting(Task39ActorEntry& entry, const char* name, int32_t& actorCount) {
  const AircraftName* const known = FindAircraft(name);
  if (!known) return;
  entry.isLitAlone = true;
  entry.isHeld = known->hasPlayersColors;
  // The count is the caller's and goes on from actor to actor; names that aren't aircraft don't
  // use up a number.
  entry.number = ++actorCount;
}

void Task39ActorCreateForObject(Task39Work&, Task39Object& object) {
  const char* const name = object.actor->nodes.front().node->name;
  // A root may have no name, and strcmp must not get a null pointer.
  if (!name) return;
  const AircraftName* const known = FindAircraft(name);
  // The entry then keeps no actor, which Task39UpdateActorObject checks for.
  if (!known) return;
  const int32_t colors = known->hasPlayersColors ? PlayerGetVariantChoice() : 0;
  object.actor->actor = ActorCreate(known->kind, colors, known->variant, known->owner | kShowsEffects, -1);
}

void Task39ActorDraw(const Task39Work& work, const Task39Object& object) {
  const Task39NodeState& root = object.actor->nodes.front();
  // Leaves before the push, so that pushes and pops stay in pairs.
  if (!(root.node->flags & kNodeShown)) return;
  MatrixPushLoad(SceneNodePlace(work, root));
  ActorDraw(object.actor->actor, object.actor->drawLevel);
  MatrixPop();
}

void Task39UpdateActorObject(Task39Work& work, Task39Object& object) {
  Task39ActorEntry& entry = *object.actor;
  if (!entry.actor) return;
  Task39NodeState& root = entry.nodes.front();
  const Task39NodeDesc& node = *root.node;
  ActorUpdateParams params{.paramFlags = node.flags & kNodeShown ? uint32_t{kActorShown} : 0,
                           .speed = kThrottle,
                           .lift = kThrottle,
                           .motionInputE = 1,
                           .worldMatrix = SceneNodePlace(work, root),
                           .aimLevel = 1};
  MatrixPushLoad(work.baseMatrix);
  // Taken before the rotation is applied, or the root's own angles would turn its offset too. The
  // angles read afterwards include those of the base matrix.
  params.position = MatrixTransformPoint(node.translation);
  MatrixRotateAngles(node.rotation);
  params.angles = MatrixGetAngles(MatrixStore());
  MatrixPop();

  // poseList points into this local array, so it holds only until this function returns.
  PartList parts{};
  if (entry.hasPartList) {
    FillParts(parts, root);
    params.poseList = parts.data();
  }
  SetFlags(entry.actor, kActorPosed, entry.hasPartList);
  // Comes after the parameters are set up, since a flame node replaces the speed given there.
  SetFlames(entry.actor, root, params);
  SetFlags(entry.actor, kActorTrails, entry.hasTrails);
  // Off in a frame where the shot cuts, and on again in the next one that doesn't.
  SetFlags(entry.actor, kActorViewEffects, !work.shot.isCut);
  // Last, so that the actor is updated with the flags and poses of this frame.
  ActorUpdate(entry.actor, params);
}

}  // namespace title
