// For tests of what actors show beside their models.
#pragma once

#include <gmock/gmock.h>

#include "title/engine/effects/effect_bundle.h"
#include "title/engine/math/glm_test_util.h"
#include "title/game/actors/actor_test_util.h"
#include "title/game/actors/recorded_objects_test_util.h"

namespace title {

/// An actor that stands and leans somewhere. Its parts stay as they are. The camera stands at the origin, and looks
/// along -z.
class ActorObjectsTest : public ActorTest {
 protected:
  ActorObjectsTest() {
    recorded::Reset();
    params_.worldMatrix = FromGlm(world_);
    params_.position = FromGlm(glm::vec3(world_[3]));
    params_.paramFlags = kActorShown;
    params_.aimLevel = 1;
  }
  void TearDown() override {
    ActorDestroy(actor_);
    ActorTest::TearDown();
  }

  /// The actor has these flags only, not the defaults of its owner.
  void Make(int kind, uint32_t flags) {
    ActorDestroy(actor_);
    actor_ = ActorCreate(kind, 0, 0, 0, 0);
    ActorSetFlags(actor_, flags | kActorHoldsMotion);
  }
  void Update(int frames = 1) {
    for (int frame = 0; frame < frames; ++frame) ActorUpdate(actor_, params_);
  }

  /// All that is shown now, sorted.
  static std::vector<std::string> Names() {
    std::vector<std::string> names;
    for (const auto& [object, one] : recorded::shown) names.push_back(one.name);
    std::ranges::sort(names);
    return names;
  }
  /// One of that name.
  static recorded::Shown Get(const std::string& name) {
    for (const auto& [object, one] : recorded::shown) {
      if (one.name == name) return one;
    }
    ADD_FAILURE() << "there is no " << name;
    return {};
  }
  /// Where an effect burns in the world.
  static Vec3 PlaceOf(const recorded::Shown& one) {
    const Matrix matrix = one.params.matrix.value_or(Matrix::Identity());
    return matrix.TransformPoint(one.params.position.value_or(Vec3{}));
  }

  glm::vec3 InWorld(const glm::vec3& place) const { return glm::vec3(world_ * glm::vec4(place, 1)); }
  glm::vec3 TurnedToWorld(const glm::vec3& direction) const { return glm::mat3(world_) * direction; }
  glm::vec3 TurnedFromWorld(const glm::vec3& direction) const { return glm::inverse(glm::mat3(world_)) * direction; }
  /// From a wing of the sample's kind to the actor, when it has swung by so many degrees. The right one is the left one
  /// turned over.
  static glm::mat4 Wing(bool isRight, float degrees) {
    glm::mat4 wing = glm::translate(glm::mat4(1), {isRight ? 2 : -2, 0, 0});
    wing = glm::rotate(wing, glm::radians(degrees), {0, 1, 0});
    return isRight ? glm::rotate(wing, glm::radians(180.f), {0, 0, 1}) : wing;
  }

  const glm::mat4 world_ = glm::rotate(glm::translate(glm::mat4(1), {10, 20, -300}), 0.7f, {0.6f, 0.8f, 0});
  ActorUpdateParams params_{};
  Actor* actor_ = nullptr;
};

}  // namespace title
