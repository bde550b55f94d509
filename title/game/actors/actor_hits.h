// What both kinds of actors show where they are hit.
#pragma once

#include "title/game/actors/actor_bodies.h"

namespace title {

/// What shows a hit, by the kind of shot. `choices` may be null: what most kinds have.
const AttachChoice& ActorChooseHit(const AttachChoice* choices, int32_t shotKind);

/// Tells an effect bundle its flags and its place.
void SetBundleFlags(DisplayObject* bundle, uint32_t flags, const Matrix& world);

}  // namespace title
