/*
 * Decodes a channel's packed keys and evaluates the curve between the two around a frame. Bind
 * counts the keys and checks that they fit, which lets Read go on without checks. Evaluate moves
 * that pair forward and starts over when time runs back.
 */
#include "title/engine/animation/pose_channel.h"

#include <bit>

#include "title/engine/math/math.h"

namespace title {
namespace {

struct KeyWord {
  explicit KeyWord(uint16_t word) : frame(word & 0x1FFF), isMarked(word & 0x2000), halves(word >> 14) {}

  bool IsEnd() const { return isMarked && frame == 1; }
  bool IsConstant() const { return isMarked && frame == 0; }

  int frame;
  bool isMarked;
  int halves;
};

// Moves the exponent's bias from 15 to 127 by adding 112 << 10: 0x3C00 becomes 0x3F800000, which
// is 1. Zero has no such exponent and would come out as 2^-15.
float HalfToFloat(uint16_t half) {
  if (half == 0) return 0;
  return std::bit_cast<float>((half & 0x8000u) << 16 | ((half & 0x7FFFu) + 0x1C000) << 13);
}

}  // namespace

void PoseChannel::Bind(std::span<const u16>& keys) {
  keyCount_ = 0;
  firstKey_ = keys.data();
  while (!keys.empty()) {
    const KeyWord word(keys.front());
    const size_t size = 1 + (word.IsConstant() ? 1 : word.halves);
    // What stops the loop stays in the span: the end mark, the next channel's first key, or a key
    // that is cut off.
    if (word.IsEnd() || (word.frame == 0 && keyCount_ > 0) || size > keys.size()) break;
    keys = keys.subspan(size);
    ++keyCount_;
    if (word.IsConstant()) break;
  }
  if (keyCount_ > 0) Rewind();
}

PoseChannel::Key PoseChannel::Read() {
  const KeyWord word(*next_++);
  const int halves = word.IsConstant() ? 1 : word.halves;
  const auto half = [&](int i) { return i < halves ? HalfToFloat(next_[i]) : 0; };
  const Key key{static_cast<float>(word.frame), half(0), half(1), half(halves == 2 ? 1 : 2)};
  next_ += halves;
  return key;
}

void PoseChannel::Rewind() {
  next_ = firstKey_;
  from_ = Read();
  if (keyCount_ > 1) to_ = Read();
  // It is -1 for a single key, but Evaluate then returns before using it.
  keysLeft_ = keyCount_ - 2;
}

float PoseChannel::Evaluate(float frame) {
  if (keyCount_ == 1) return from_.value;
  if (frame < from_.frame) Rewind();
  if (frame < from_.frame || IsNearZero(frame - from_.frame)) return from_.value;
  while (frame >= to_.frame) {
    if (keysLeft_ == 0 || IsNearZero(frame - to_.frame)) return to_.value;
    from_ = to_;
    to_ = Read();
    --keysLeft_;
  }

  // Here from_.frame < frame < to_.frame, so the span is above 0. Slopes are per frame, hence the
  // factor.
  const float span = to_.frame - from_.frame;
  const float t = (frame - from_.frame) / span, t2 = t * t, t3 = t2 * t;
  const float rise = 3 * t2 - 2 * t3;
  return (1 - rise) * from_.value + rise * to_.value +
         span * ((t - 2 * t2 + t3) * from_.slopeBehind + (t3 - t2) * to_.slopeBefore);
}

}  // namespace title
