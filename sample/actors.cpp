/*
 * Enters an actor kind for each of five aircraft into the title's table when its step runs. The
 * plan of an aircraft gives the model bank, engines, wing tip and mount pitch. The kind is made
 * first, and the helpers then complete it.
 */
#include "sample/actor_kind.h"
#include "sample/aircraft.h"
#include "sample/collisions.h"
#include "sample/players.h"

namespace sample {
namespace {

constexpr std::pair<int, Aircraft> kKinds[] = {{kPlayerAircraft[0].actorKind, kSwallow},
                                               {kPlayerAircraft[1].actorKind, kTern},
                                               {kPlayerAircraft[2].actorKind, kRaven},
                                               {kHornetActor, kHornet},
                                               {kShrikeActor, kShrike}};

/// A flame and hot air for each engine, and an effect at the first one.
void PlaceFlames(ActorKind& kind, const std::vector<Engine>& engines) {
  // Needs room for one emitter more than there are engines: two engines fill the first two, and
  // the third with its -1 ends the list.
  title::ActorEmitterPoint* emitter = kind.emitters;
  for (const auto& [nozzle, radius] : engines) {
    *emitter++ = {title::kEmitterExhaust | title::kEmitterOtherEffect, nozzle, {radius, radius, 1}};
  }
  kind.emitters[0].flags |= title::kEmitterEffect;
  *emitter = {-1};
}

/// Its lamps, and where it leaves trails.
void PlaceWingTips(ActorKind& kind, const title::Vec3& tip) {
  for (int side = 0; side < 2; ++side) kind.lights[side].position = kind.trails[side].position = tip;
}

// The kind must have a mount among its nodes, as the place found is used at once.
void TiltMount(ActorKind& kind, float pitch) {
  std::ranges::find(kind.nodes, title::kPartMount, [](const auto& node) { return +node.part; })->rotation.x = pitch;
}

const Step kActors{"actors", [](Folder&) {
                     for (const auto& [number, aircraft] : kKinds) {
                       const AircraftPlan plan = PlanOf(aircraft);
                       ActorKind& kind = AddRecord<ActorKind>();
                       // The bank goes above the lower 16 bits: bank 3 gives 0x30000 | kBody.
                       title::actorKinds[number] = MakeActorKind(kind, plan.bank << 16 | kBody);
                       PlaceFlames(kind, plan.engines);
                       PlaceWingTips(kind, plan.wingTip);
                       TiltMount(kind, plan.mountPitch);
                     }
                     // Comes after the loop, which assigns the whole entry and would replace this.
                     title::actorKinds[kHornetActor].collisionSource = kHornetMesh;
                   }};

}  // namespace
}  // namespace sample
