/*
 * Builds a file of two equal models with an empty one between them, hands it to
 * ExpectSurvivesDamage, and reads the nodes, curves and events that come out of the conversion.
 */
#include "title/engine/animation/model_bank_file.h"

#include <gtest/gtest.h>

#include <cstring>

#include "sample/writers/animated_model_writer.h"
#include "title/engine/files/damage_test_util.h"

namespace title {
namespace {

// Recurses into children and loops over siblings, so a list that led back into itself would never
// end. The sum needs each name up to its terminator and each curve's value, so both are really
// read.
size_t Use(const ModelNode* nodes) {
  size_t sum = 0;
  for (; nodes; nodes = nodes->next) {
    if (nodes->name) sum += std::strlen(nodes->name);
    for (const ModelChannel* channel = nodes->channels; channel && channel->kind != kChannelsEnd; ++channel) {
      sum += CurveEvaluate(&channel->curve, 1) > 0;
    }
    sum += 1 + Use(nodes->firstChild);
  }
  return sum;
}

TEST(ModelBankFile, SurvivesDamage) {
  const sample::AnimatedNode leaf{.resource = "leaf", .curves = {sample::Turning(kChannelAngles, 3), {7, {}}}};
  const sample::AnimatedModel tree{.main = {{{.resource = "trunk", .children = {leaf, leaf}}, leaf}, 0, 3},
                                   .before = {{leaf}, 0, 1},
                                   .events = {{.kind = kEventMesh, .part = 2}, {.kind = 1}}};
  ExpectSurvivesDamage(sample::MakeAnimatedModels({tree, {}, tree}), ModelBankConvert, [](void* data) {
    size_t nodes = 0;
    for (const Ptr<ModelHeader>* model = static_cast<Ptr<ModelHeader>*>(data); *model; ++model) {
      for (const ModelClip& clip : (*model)->clips) nodes += Use(clip.nodes);
      for (const ModelEvent* event = (*model)->events; event && event->kind; ++event) nodes += event->part & 1;
    }
    // Three small models add up to far less, so links that multiply nodes would show here.
    EXPECT_LT(nodes, 1000u);
  });
}

}  // namespace
}  // namespace title
