// The actors of the aircraft: their models, and where flames, lamps and trails belong on them.
#include "sample/machines/actor_kind.h"
#include "sample/machines/aircraft.h"
#include "sample/machines/players.h"
#include "sample/stages/collisions.h"

namespace sample {
namespace {

constexpr std::pair<int, Aircraft> kKinds[] = {{kPlayerAircraft[0].actorKind, kSwallow},
                                               {kPlayerAircraft[1].actorKind, kTern},
                                               {kPlayerAircraft[2].actorKind, kRaven},
                                               {kHornetActor, kHornet},
                                               {kShrikeActor, kShrike}};

/// A flame and hot air for each engine, and an effect at the first one.
void PlaceFlames(ActorKind& kind, const std::vector<Engine>& engines) {
  // An entry of -1 follows the last engine, so a kind needs room for one emitter more than it has
  // engines: the swallow fills two and puts the end in the third.
  title::ActorEmitterPoint* emitter = kind.emitters;
  for (const auto& [nozzle, radius] : engines) {
    *emitter++ = {title::kEmitterExhaust | title::kEmitterOtherEffect, nozzle, {radius, radius, 1}};
  }
  // Set after the loop, which assigns whole entries and would wipe the flag out again.
  kind.emitters[0].flags |= title::kEmitterEffect;
  *emitter = {-1};
}

/// Its lamps, and where it leaves trails.
void PlaceWingTips(ActorKind& kind, const title::Vec3& tip) {
  kind.lights[0].position = kind.trails[0].position = tip;
  // Both tips are measured from the joint of their own wing, so turning the sign of x is enough.
  kind.lights[1].position = kind.trails[1].position = {-tip.x, tip.y, tip.z};
}

// The part has to be among the nodes, because the result of the search is used unchecked.
title::ActorModelNode& NodeOf(ActorKind& kind, int32_t part) {
  return *std::ranges::find(kind.nodes, part, [](const auto& node) { return +node.part; });
}

const Step kActors{"actors", [](Folder&) {
                     for (const auto& [number, aircraft] : kKinds) {
                       const AircraftPlan plan = PlanOf(aircraft);
                       ActorKind& kind = AddRecord<ActorKind>();
                       // The bank is in the upper 16 bits and the model in the lower ones: the
                       // swallow's body is 5 << 16 | 0, its right wing 5 << 16 | 5.
                       title::actorKinds[number] = MakeActorKind(kind, plan.bank << 16 | kBody);
                       title::ActorModelNode& rightWing = NodeOf(kind, title::kPartRightWing);
                       rightWing.model = plan.bank << 16 | kRightWing;
                       // The model is mirrored already, so the node must not turn it as well.
                       rightWing.rotation = {};
                       PlaceFlames(kind, plan.engines);
                       PlaceWingTips(kind, plan.wingTip);
                       // MakeMount has turned the gun by the same angle the other way. Change one
                       // without the other and the gun no longer lies level.
                       NodeOf(kind, title::kPartMount).rotation.x = plan.mountPitch;
                     }
                     // Has to follow the loop, which assigns the whole entry.
                     title::actorKinds[kHornetActor].collisionSource = kHornetMesh;
                   }};

}  // namespace
}  // namespace sample
