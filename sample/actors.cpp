#include "sample/actor_kind.h"
#include "sample/banks.h"
#include "sample/collisions.h"

namespace sample {
namespace {

/// Their models start at these places in their banks.
constexpr struct {
  int kind;
  int32_t body;
  Aircraft aircraft;
} kKinds[] = {{1, 0x00050000, kSwallow},
              {3, 0x000A0000, kHeron},
              {2, 0x000F0000, kManta},
              {10, 0x00030000, kHornet},
              {4, 0x002A0000, kShrike}};

/// A flame and hot air for each engine, and an effect at the first one.
void PlaceFlames(ActorKind& kind, const std::vector<Engine>& engines) {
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

void TiltMount(ActorKind& kind, float pitch) {
  std::ranges::find(kind.nodes, title::kPartMount, [](const auto& node) { return +node.part; })->rotation.x = pitch;
}

const Step kActors{"actors", [](Folder&) {
                     for (const auto& [number, body, aircraft] : kKinds) {
                       ActorKind& kind = AddRecord<ActorKind>();
                       title::actorKinds[number] = MakeActorKind(kind, body);
                       PlaceFlames(kind, EnginesOf(aircraft));
                       PlaceWingTips(kind, WingTipOf(aircraft));
                       TiltMount(kind, MountPitchOf(aircraft));
                       if (aircraft == kHornet) title::actorKinds[number].collisionSource = kHornetMesh;
                     }
                   }};

}  // namespace
}  // namespace sample
