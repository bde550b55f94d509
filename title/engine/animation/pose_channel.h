// One number of a joint as a clip moves it: a curve through keys. Keys are read one after the other while time goes on.
//
// A key is a word with its frame (13 bits) and the number of halves that follow (2 bits): the value, and the curve's
// slopes before and behind it, of which one may stand for both. Keys of a channel start with frame 0, which also ends
// those of the channel before. The bit between the two marks a channel that doesn't move, with its value behind frame
// 0, or with frame 1 the end of all keys.
#pragma once

#include <span>

#include "title/engine/core/guest.h"

namespace title {

class PoseChannel {
 public:
  /// Takes this channel's keys off the front of those of a clip.
  void Bind(std::span<const u16>& keys);
  void Unbind() { keyCount_ = 0; }

  bool IsMoved() const { return keyCount_ > 0; }
  /// Only for a channel that is moved.
  float Evaluate(float frame);

 private:
  struct Key {
    float frame, value, slopeBefore, slopeBehind;
  };

  Key Read();
  void Rewind();

  const u16* firstKey_ = nullptr;
  const u16* next_ = nullptr;
  int keyCount_ = 0;
  int keysLeft_ = 0;
  Key from_, to_;  ///< around the frame evaluated last
};

}  // namespace title
