// The beam that actors of kind 27 shoot at a point.
#pragma once

namespace title {

struct Actor;

void ActorDrawBeamKind27(const Actor& actor);

}  // namespace title
