/*
 * Runs what the sounds send through the echo and the reverb, and counts the quiet that follows so
 * that rendering can stop.
 */
#include "title/engine/mixer/effects.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <span>

namespace title {

void Effects::Render(const SampleBlock& sends, SampleBlock& block) {
  const bool isSentTo = sends.isActive[kSendReverb] || sends.isActive[kSendEcho];
  // The echo's length counts too, since it may still hold a sound while the reverb is quiet.
  if (!isSentTo && quietFrames_ > echo_.Frames() + kReverbFrames) return;

  std::array<float, SampleBlock::kMaxFrames> sent{};
  const auto samples = std::span(sent).first(block.frames);
  // Only the echo's send goes through the echo; the reverb's joins behind it.
  if (sends.isActive[kSendEcho]) std::copy_n(sends.samples[kSendEcho].begin(), block.frames, sent.begin());
  echo_.Render(samples);
  if (sends.isActive[kSendReverb]) {
    for (uint32_t i = 0; i < block.frames; ++i) sent[i] += sends.samples[kSendReverb][i];
  }

  float loudest = 0;
  for (uint32_t i = 0; i < block.frames; ++i) {
    const std::array<float, 4> sides = reverb_.Next(sent[i]);
    for (uint32_t side = 0; side < sides.size(); ++side) block.samples[side][i] = sides[side];
    // Two sides are enough: the rear ones are the front ones negated.
    loudest = std::max({loudest, std::abs(sides[0]), std::abs(sides[1])});
  }
  block.channels = 4;
  block.isActive = 0b1111;

  constexpr float kInaudible = 1e-6f;
  quietFrames_ = isSentTo || loudest > kInaudible ? 0 : quietFrames_ + block.frames;
}

}  // namespace title
