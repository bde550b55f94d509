// Sentinels hover in the canyon. Whoever touches their beams is found.
#include "sample/machines/actor_kind.h"
#include "sample/machines/shots.h"
#include "sample/stages/encounters.h"
#include "title/game/enemies/entry_kinds.h"

namespace sample {
namespace {

using namespace title;

// Builds the records for one kind of enemy and links them by address: model nodes, launch points,
// motion and a parameter block go into the actor kind. The stage entry kind then names that actor
// kind by the same number, and adds durability, score and a marker point.
constexpr int kActorKind = 19;

const Step kSentinels{
    "sentinels", [](Folder&) {
      const auto nodes = AddList<ActorModelNode>({{.model = kSentinelModel, .part = kPartBounds},
                                                  {.model = kSentinelBeamModel, .part = kPartMount, .pops = 2},
                                                  {.model = -1}});
      auto& models = AddRecord<ModelLevelSet>();
      // Each level shares the one node list, so the model looks the same at all of them.
      std::ranges::fill(models.levels, const_cast<ActorModelNode*>(nodes.get()));
      auto& muzzle = AddRecord<ActorLaunchPoint>();
      auto& end = AddRecord<ActorLaunchPoint>();
      // launch holds only the address of muzzle, so this record has to follow it directly. Its tag
      // of -1 ends the points, as model -1 ends the nodes above.
      end.tag = -1;
      auto& launch = AddRecord<LaunchDesc>();
      launch.points = &muzzle;
      auto& motion = AddRecord<ActorMotionParams>();
      motion = kAircraftMotion;
      actorKinds[kActorKind] = {.motionParams = &motion,
                                .defaultLevelSet = &models,
                                .launch = &launch,
                                .paramBlocks = &AddRecord<ActorParamBlock>()};
      stageEntryKinds[kSentinel] = {.actorKind = kActorKind,
                                    .durability = 60,
                                    .score = 400,
                                    .markerPoints = AddList<MarkerPointDef>({{0, {0, 0, 0}, 6}, {-1, {0, 0, 0}, 0}})};
    }};

}  // namespace
}  // namespace sample
