// What an update of an actor does: it moves the parts, then brings what shows beside the models up to date.
#pragma once

#include <span>

#include "title/engine/effects/effect.h"
#include "title/game/actors/actor_places.h"

namespace title {

// Motion. One of these runs first.

void ActorMotionUpdate(Actor& actor, const ActorUpdateParams& params);
void ActorMotionReset(Actor& actor);
/// Takes the parts as the owner moves them.
void ActorExternalPose(Actor& actor, const ActorUpdateParams& params);

// Bodies. Each keeps a group of the actor's objects, and runs while the actor's flags and its kind's lists ask for it.

void ActorUpdateEmitterObjects(Actor& actor, const ActorUpdateParams& params);
void ActorUpdateEmitterEffects(Actor& actor, const ActorUpdateParams& params);
void ActorPointEffectsUpdate(Actor& actor, const ActorUpdateParams& params);
void ActorUpdateSideObjects(Actor& actor, const ActorUpdateParams& params);
void ActorLaunchUpdate(Actor& actor, const ActorUpdateParams& params);
void ActorTrailUpdate(Actor& actor, const ActorUpdateParams& params);
/// Trails of what flies through a stage.
void ActorFacingEffectsUpdate(Actor& actor, const ActorUpdateParams& params);
/// What shows hits on a target of the stage.
void ActorAimUpdate(Actor& actor, const ActorUpdateParams& params, std::span<const AimPart> parts);
/// What shows hits on a player's aircraft.
void ActorPartListUpdate(Actor& actor, const ActorUpdateParams& params, std::span<const AimPart> parts);

// What some kinds show beyond the others: see ActorExtra.

void ActorNodeExtrasUpdate(Actor& actor, const ActorUpdateParams& params);
void ActorSpinExtrasUpdate(Actor& actor, const ActorUpdateParams& params);
void ActorUpdateBeamKind27(Actor& actor, const ActorUpdateParams& params);

// Each takes a group of objects away at once.

void ActorReleaseOwnedObjects(Actor& actor);
void ActorReleaseTrail(Actor& actor);
void ActorReleasePartObjects(Actor& actor);

void ReleaseObjects(std::span<Ptr<DisplayObject>> objects);

// Helpers of the bodies.

/// Creates the effect, or tells it the parameters when it is there.
void KeepEffect(Ptr<DisplayObject>& effect, EffectKind kind, const EffectParams& params);
/// Lets the effect die out, and forgets it.
void EndEffect(Ptr<DisplayObject>& effect);
/// For the flags of an effect.
uint32_t HiddenWith(const ActorUpdateParams& params);

}  // namespace title
