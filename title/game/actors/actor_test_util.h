// For tests of actors.
#pragma once

#include "sample/machines/actor_kind.h"
#include "title/engine/core/containers.h"
#include "title/engine/passes/scene_test_util.h"

namespace title {

/// All kinds have the same models and lists.
class ActorTest : public SceneTest {
 protected:
  static constexpr int32_t kBody = 0x10000;

  void SetUp() override {
    SceneTest::SetUp();
    for (int kind = 1; kind <= kActorKindCount; ++kind) actorKinds[kind] = entry_;
  }

  const UniquePtr<sample::ActorKind> kind_{MemNew<sample::ActorKind>()};
  const ActorKindEntry entry_ = MakeActorKind(*kind_, kBody);
};

}  // namespace title
