/*
 * Updates and draws 64 actors and holds the time against a twentieth of a frame. The squadron is
 * built at the first call of the measured function and kept, so later runs cost no more than Fly.
 * Within one scene draw, Fly gives every actor a place, updates it there and then draws it with
 * the same matrix on the stack.
 */
#include "bench/ratio.h"
#include "bench/scene.h"
#include "sample/machines/actor_kind.h"
#include "title/engine/world/matrix_stack.h"

namespace {

using namespace title;

constexpr int kActors = 64;
constexpr int kModelsOfKind = 5;

/// Half of them are aircraft like the player's, half are targets of the stage.
class Squadron {
 public:
  Squadron() {
    // These are the two kinds that the next loop creates actors of, so both have to stand in
    // actorKinds before it.
    for (const int kind : {1, 10}) {
      actorKinds[kind] = MakeActorKind(*MemNew<sample::ActorKind>(), 0);
    }
    for (int i = 0; i < kActors; ++i) {
      actors_[i] = i % 2 ? ActorCreate(1, 0, 0, kActorForPlayer, i) : ActorCreate(10, 0, 0, kActorForStage, i);
    }
  }

  void Fly() {
    scene_.Draw([this] {
      for (int i = 0; i < kActors; ++i) {
        Matrix world = Matrix::Identity();
        // Eight columns, x from -4 to 3, and each actor one unit further away than the last. Actor
        // 10 lands at x = -2, z = -30.
        world[0][3] = float(i % 8) - 4;
        world[2][3] = -20 - float(i);
        ActorUpdate(actors_[i], {.motionInputA = 0.5f,
                                 .paramFlags = kActorShown,
                                 .speed = 0.5f,
                                 .worldMatrix = world,
                                 .position = world.Translation(),
                                 .angles = {0, 0, 1},
                                 .positionChange = {0, 0, -1},
                                 .aimLevel = 1});
        MatrixPushLoad(world);
        ActorDraw(actors_[i], 0);
        MatrixPop();
      }
    });
  }

 private:
  bench::Scene scene_{kModelsOfKind};
  Actor* actors_[kActors];
};

const bench::Ratio kUpdateAndDraw{"64 actors updated and drawn, to 5 % of a frame", 1,
                                  [] {
                                    static Squadron squadron;
                                    squadron.Fly();
                                  },
                                  bench::PartOfAFrame(0.05)};

}  // namespace
