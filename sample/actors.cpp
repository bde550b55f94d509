#include "sample/actor_kind.h"
#include "sample/sample.h"

namespace sample {
namespace {

/// Their models start at these places in their banks.
constexpr struct {
  int kind;
  int32_t body;
} kKinds[] = {
    {1, 0x00050000},  // the player's aircraft
    {3, 0x000A0000},
    {2, 0x000F0000},
    {10, 0x00030000},  // a target of the stages
};

const Step kActors{"actors", [](Folder&) {
                     for (const auto& [kind, body] : kKinds) {
                       title::actorKinds[kind] = MakeActorKind(AddRecord<ActorKind>(), body);
                     }
                   }};

}  // namespace
}  // namespace sample
