// The beam that some actors shoot at a point.
#pragma once

namespace title {

struct Actor;

void ActorDrawBeamKind27(const Actor& actor);

}  // namespace title
