// Reads a model's curves: they move, turn and scale its parts, hide them, let them fade, and change their textures.
#include "title/engine/animation/model_instance.h"
#include "title/engine/core/frame_timing.h"
#include "title/engine/math/math.h"

namespace title {
namespace {

// Where the mixtures of the last frames begin.
const Constant<float> kThirdFrame{0x82000F34, 2}, kFourthFrame{0x82001400, 3};

/// Nothing outside its keys, but the frame that passes them still counts.
std::optional<float> ModelChannelEval(const ModelInstance& model, const KeyframeCurve& curve) {
  if (curve.count <= 0) return {};
  const float step = model.speed * kFrameTime;
  const bool isInside = model.speed >= 0 ? model.time <= curve.keys[curve.count - 1].time + step
                                         : model.time >= curve.keys[0].time - step;
  if (!isInside) return {};
  return CurveEvaluate(&curve, model.time);
}

// Frames may have moved textures, too. With another texture, neither is to be seen.

void MoveTextures(ModelNodeDraw& draw) {
  const bool hasFrames = draw == ModelNodeDraw::Frames || draw == ModelNodeDraw::MovedTexturesOfFrames;
  draw = hasFrames ? ModelNodeDraw::MovedTexturesOfFrames : ModelNodeDraw::MovedTextures;
}
void MixFrames(ModelNodeDraw& draw) {
  const bool isMoved = draw == ModelNodeDraw::MovedTextures || draw == ModelNodeDraw::MovedTexturesOfFrames;
  draw = isMoved ? ModelNodeDraw::MovedTexturesOfFrames : ModelNodeDraw::Frames;
}

/// The weights of the frames behind the first one say between which two of them the node is.
float FramePosition(const Vec3& weights) {
  if (weights.z > 0) return weights.y > kMathEpsilon ? kThirdFrame + weights.z : kFourthFrame + (1 - weights.z);
  if (weights.y > 0) return weights.x > kMathEpsilon ? weights.y + 1 : kThirdFrame + (1 - weights.y);
  return weights.x;
}

}  // namespace

void ModelChannelsApply(const ModelInstance& model, ModelRecord& record) {
  ModelTransform& transform = record.transform;
  Vec3 weights{0, 0, 0};
  for (const ModelChannel* channel = record.node->channels; channel->kind != kChannelsEnd; ++channel) {
    const uint32_t kind = channel->kind;
    if (kind >= kChannelKinds) continue;
    const std::optional<float> value = ModelChannelEval(model, channel->curve);
    if (!value) continue;
    if (kind < kChannelAngles) {
      transform.translation[kind - kChannelTranslation] = *value;
    } else if (kind < kChannelScale) {
      transform.angles[kind - kChannelAngles] = *value;
    } else if (kind < kChannelVisible) {
      transform.scale[kind - kChannelScale] = *value;
    } else if (kind == kChannelVisible) {
      record.isHiddenByChannel = *value < kMathEpsilon;
    } else if (kind == kChannelTransparency) {
      record.alpha = 1 - *value;
    } else if (kind < kChannelTextures + 12) {
      record.textureMoves[(kind - kChannelTextures) / 4][(kind - kChannelTextures) % 4] = *value;
      MoveTextures(record.draw);
    } else if (kind == kChannelImage) {
      record.image = ToInt(*value) - 1;
      record.draw = ModelNodeDraw::Image;
    } else if (kind >= kChannelBlend) {
      weights[kind - kChannelBlend] = *value;
      record.frame = 0;
      MixFrames(record.draw);
    }
  }
  if (record.frame) record.frame = FramePosition(weights);
}

}  // namespace title
