// Holds what has to be given back, and does so at its owner's end. Where that thing's operations are declared, it gets
// a name of its own:
//
//   using Sprite = Held<SpriteAnim, SpriteAnimDestroy>;
//
//   struct Panel {
//     Sprite frame;
//   };
//   SpriteAnimOpen(panel.frame, kLayout, "panel", 6);
//   SpriteAnimDraw(panel.frame);
#pragma once

#include <utility>

#include "title/engine/core/guest.h"

namespace title {

/// `kRelease` also accepts a null pointer.
template <class T, void (*kRelease)(Ptr<T>& held)>
class Held {
 public:
  Held(T* held = nullptr) : held_(held) {}
  Held(Held&& other) noexcept : held_(std::exchange(other.held_, nullptr)) {}
  Held& operator=(Held&& other) noexcept {
    if (this == &other) return *this;
    kRelease(held_);
    held_ = std::exchange(other.held_, nullptr);
    return *this;
  }
  ~Held() { kRelease(held_); }

  T* get() const { return held_; }
  operator T*() const { return held_; }
  T* operator->() const { return held_.operator->(); }
  /// For operations that make or release it.
  operator Ptr<T>&() { return held_; }

 private:
  Ptr<T> held_;
};

}  // namespace title
