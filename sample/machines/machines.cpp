/*
 * Turns the list of machines into the records by which the game knows enemies: actors with models,
 * muzzles, flames and collision, and stage entries with durability, score and marks. Models are
 * known by their place in a list of distinct makers, and the bank is made from that same list, so
 * numbers and contents agree. A second list does this for the collision meshes of large machines.
 * Both are built from Machines::All() when first asked for and never again, so every machine must
 * be listed by then.
 */
#include "sample/machines/machines.h"

#include "sample/banks.h"
#include "sample/machines/actor_kind.h"
#include "sample/stages/collisions.h"
#include "title/game/enemies/entry_kinds.h"

namespace sample {
namespace {

using namespace title;

constexpr int kBank = 39;

/// Each once.
class Makers {
 public:
  void Add(ModelMaker make) {
    // A maker that isn't there yet gets the number one past the end, which is the size. Shared
    // mounts and hulls thus count once.
    if (NumberOf(make) == int(makers_.size())) makers_.push_back(make);
  }
  // An unknown maker gives the size and no error, so ask only for makers that were added.
  int NumberOf(ModelMaker make) const { return int(std::ranges::find(makers_, make) - makers_.begin()); }
  // Keeps the order of the list: the model at index n is the one that NumberOf calls n.
  std::vector<Model> Make() const {
    std::vector<Model> models;
    for (const ModelMaker make : makers_) models.push_back(make());
    return models;
  }

 private:
  std::vector<ModelMaker> makers_;
};

/// Of all machines and their mounts: the models of the bank.
const Makers& AllMakers() {
  static const Makers makers = [] {
    Makers all;
    for (const auto& [enemy, machine] : Machines::All()) {
      all.Add(machine.make);
      if (machine.mount) all.Add(machine.mount->make);
    }
    return all;
  }();
  return makers;
}
const Makers& LargeMakers() {
  static const Makers makers = [] {
    Makers large;
    for (const auto& [enemy, machine] : Machines::All()) {
      // Mounts are left out: only the body of a large machine has a collision mesh.
      if (machine.isLarge) large.Add(machine.make);
    }
    return large;
  }();
  return makers;
}
// The bank is in the upper 16 bits, the place in the lower: the third model of bank 39 is 39 *
// 65536 + 2 = 2555906.
int32_t ModelOf(ModelMaker make) { return kBank << 16 | AllMakers().NumberOf(make); }

const Banks kBanks{{kBank, {"machines", [] { return Bank{AllMakers().Make(), {}}; }}}};

Ptr<ActorLaunchPoint> MakeMuzzles(const std::vector<Vec3>& places, float flash) {
  std::vector<ActorLaunchPoint> points;
  for (const Vec3& place : places) points.push_back({0, place, flash});
  // The -1 ends the list, as in the other lists here; without places it is the only entry.
  points.push_back({-1});
  return const_cast<ActorLaunchPoint*>(AddList(points).get());
}

ActorKindEntry MakeActor(const Machine& machine) {
  std::vector<ActorModelNode> nodes{{.model = ModelOf(machine.make), .part = kPartBounds}};
  auto& launch = AddRecord<LaunchDesc>();
  if (const Mount* const mount = machine.mount) {
    nodes.push_back({.model = ModelOf(mount->make),
                     .part = kPartMount,
                     .translation = machine.mountPlace,
                     .rotation = {machine.mountPitch, 0, 0}});
    launch.points = launch.volleyPoints = launch.specialPoint = MakeMuzzles(mount->muzzles, mount->flash);
  }
  // Must follow the mount: fixed guns replace only the ordinary launch points, while volleys and
  // the special point stay with the mount.
  if (!machine.guns.empty()) launch.points = MakeMuzzles(machine.guns, 1);
  // The last node closes all that are open: 2 with a mount, 1 without. This has to happen before
  // the end mark is added, or back() would be that mark.
  nodes.back().pops = int32_t(nodes.size());
  nodes.push_back({.model = -1});
  auto& models = AddRecord<ModelLevelSet>();
  // The same nodes serve at every level.
  std::ranges::fill(models.levels, const_cast<ActorModelNode*>(AddList(nodes).get()));

  std::vector<ActorEmitterPoint> flames;
  const float radius = machine.engineRadius;
  for (const Vec3& nozzle : machine.engines) {
    flames.push_back({kEmitterExhaust | kEmitterOtherEffect, nozzle, {radius, radius, 1}});
  }
  flames.push_back({-1});
  auto& places = AddRecord<ActorParamBlock>();
  places.emitterPoints = const_cast<ActorEmitterPoint*>(AddList(flames).get());

  auto& motion = AddRecord<ActorMotionParams>();
  motion = kAircraftMotion;
  return {.motionParams = &motion,
          .defaultLevelSet = &models,
          .launch = &launch,
          .paramBlocks = &places,
          .collisionSource = machine.isLarge ? kFirstMachineMesh + uint32_t(LargeMakers().NumberOf(machine.make)) : 0};
}

Ptr<const MarkerPointDef> MakeMarks(const Machine& machine) {
  std::vector<MarkerPointDef> marks;
  for (const Vec3& place : machine.marks) marks.push_back({0, place, machine.markRadius});
  marks.push_back({-1});
  return AddList(marks);
}

const Step kStep{"machines", [](Folder&) {
                   for (const auto& [enemy, machine] : Machines::All()) {
                     // Machines may share an actor kind, as those from Stronger do with their
                     // model. The entry is then written again and the last one stays, so they must
                     // agree in all that MakeActor reads.
                     actorKinds[machine.actorKind] = MakeActor(machine);
                     stageEntryKinds[enemy] = {.actorKind = machine.actorKind,
                                               .durability = machine.durability,
                                               .score = machine.score,
                                               .flags = machine.flags,
                                               .markerPoints = MakeMarks(machine)};
                   }
                 }};

}  // namespace

Model Paint(const char* name, const Ship& ship) { return {name, {MakeShiny(0.3f, 20)}, {ship.Finish()}}; }

std::vector<Model> MakeMachineMeshes() {
  std::vector<Model> solid = LargeMakers().Make();
  // The solid part must therefore be the first mesh of a large machine.
  for (Model& model : solid) model.meshes.resize(1);  // without light and foam
  return solid;
}

}  // namespace sample
