// The arrows beside a value that can be changed to the left and to the right. They are placed in every frame, between
// their update and their drawing.
#pragma once

#include "title/engine/sprites/sprite_anim.h"

namespace title {

class SpriteGroup {
 public:
  void Create(bool isLit = true);
  void Destroy();
  /// Hides the arrows until they are placed again.
  void Clear();

  /// An arrow without a value on its side is dimmed.
  void SetArrows(bool left, bool right);
  /// Shows at the next placement that the value was changed: below 0 to the left, above 0 to the right.
  void SetPressed(int direction) { pressed_ = direction; }

  enum Alignment { kStartsThere = 1, kIsCentered = 2, kEndsThere = 4 };
  /// Around a value that is `width` wide.
  void PlaceArrows(Alignment alignment, int layer, float x, float y, float width);
  /// Around a text, in the font that is selected.
  void PlaceArrowsForText(Alignment alignment, int layer, const char* text, float x, float y);
  void PlaceArrowsAt(int layer, const Vec2& left, const Vec2& right);

  void Update();
  void Draw();

 private:
  enum Side { kLeft, kRight };
  struct Arrow {
    Sprite sprite;
    bool isLit = false, wasLit = false;
  };

  bool IsPressed(Side side) const { return side == kLeft ? pressed_ < 0 : pressed_ > 0; }

  Arrow arrows_[2];
  Sprite flash_;
  int pressed_ = 0;
  Vec2 center_{};
};

}  // namespace title
