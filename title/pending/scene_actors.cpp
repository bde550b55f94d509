/*
 * Ties player actors to scene objects. Task39ActorCreateForObject gives an object an actor when
 * its root node bears a player name, Task39UpdateObjects moves that actor with the node, and
 * Task39ActorDraw shows it there.
 */
#include "title/module/scene_steps.h"
#include "title/player/player.h"
#include "title/transform/actor.h"
#include "title/transform/matrix.h"
#include "title/transform/matrix_stack.h"

#include <cstring>

namespace title {

void Task39UpdateObjects(Task39Work& work) {
  Task39ShotUpdate(work);
  // Stays pushed for the whole loop. The skips inside are continues and not returns, so the pop
  // below is always reached.
  MatrixPushLoad(work.baseMatrix);
  for (Task39Object& object : work.objects) {
    if (!object.actor || work.isFrozen) continue;
    Task39NodeState& root = object.actor->nodes.front();
    // Runs before the node is placed, so the actor follows this update's pose.
    Task39NodeTreeAnimate(work, root);
    if (!object.actor->actor) continue;
    const Matrix place = Task39NodePlace(work, root);
    // A hidden node still updates its actor, only without kActorShown.
    ActorUpdateParams params{.paramFlags = root.node->flags & kNodeShown ? uint32_t{kActorShown} : 0,
                             .worldMatrix = place,
                             .position = place.Translation(),
                             .angles = MatrixGetAngles(place),
                             .extraScale = 1,
                             .aimLevel = 1};
    ActorUpdate(object.actor->actor, params);
  }
  MatrixPop();
}

void Task39ActorCreateForObject(Task39Work&, Task39Object& object) {
  const char* const name = object.actor->nodes.front().node->name;
  if (!name) return;
  for (int32_t aircraft = 0; aircraft < 3; ++aircraft) {
    const char* const names[] = {"player_1", "player_2", "player_3"};
    if (std::strcmp(name, names[aircraft])) continue;
    // The actor kind is the index plus one, so "player_2", at index 1, gets kind 2.
    object.actor->actor = ActorCreate(aircraft + 1, PlayerVariantWordOf(PlayerGetVariantChoice()), 0,
                                      kActorForPlayer | kActorPointEffects | kActorViewEffects, -1);
  }
}
// Checks neither pointer, so the object must have its actor record and the actor inside it.
void Task39ActorDraw(const Task39Work& work, const Task39Object& object) {
  const Task39NodeState& root = object.actor->nodes.front();
  if (!(root.node->flags & kNodeShown)) return;
  MatrixPushLoad(Task39NodePlace(work, root));
  ActorDraw(object.actor->actor, kActorOwnLevel);
  MatrixPop();
}

void Task39EntryElementCreate(Task39Object&) {}

}  // namespace title
