// The animated panel of a menu, with a bar that marks a row.
//
//   panel_.Init();
//   panel_.Open(kListPanel);
//   ...
//   panel_.Update();
//   if (panel_.IsOpen()) panel_.PlaceHighlight(kLayer, 0, RowY(cursor_));
//   panel_.Draw();
#pragma once

#include "title/engine/sprites/sprite_anim.h"

namespace title {

struct WidgetKind {
  u32 layout;
  Ptr<const char> animation;
};
inline const Static<WidgetKind[30]> widgetKinds{0x82001158};

class MenuWidget {
 public:
  void Init();
  void Destroy();

  /// For what it shows from its next opening or closing on.
  void SetLayer(int layer) { layer_ = layer; }
  /// Without its parts a panel only gives places for texts, from its next opening on.
  void ShowParts(bool shown) { showsParts_ = shown; }
  /// False when it isn't closed. `isReturn`: the player comes back to it.
  bool Open(int kind, bool isReturn = false);
  /// False when it isn't open.
  bool Close();
  bool IsOpen() const { return state_ == State::Open; }
  bool IsClosed() const { return state_ == State::Closed; }

  /// False when it is closed.
  bool Update();
  void Draw();

  /// Marks a row in the next frame, in one of four ways. Does nothing unless the widget is open.
  void PlaceHighlight(int layer, int animation, float y);
  /// Where texts of the panel belong, and their color. Null while there is no such place.
  const SpriteNode* FindNode(const char* name) const { return SpriteAnimFindNodePos(panel_, name); }
  /// The same, or the usual place if the panel lacks it.
  const SpriteNode* FindPlace(const SpriteNode& usual) const { return SpriteAnimFindPlace(panel_, usual); }
  /// Writes a text into the panel's box for it. False when there is none.
  bool Print(int32_t text, int layer, uint32_t color = 0xFFFFFFFF) const;

 private:
  enum class State { Closed, OpenRequested, Opening, Open, CloseRequested, Closing };

  void ShowPanel(const SpriteSegment& segment, uint32_t flags = 0);

  State state_ = State::Closed;
  int kind_ = 0;
  int layer_ = 0;
  bool isReturn_ = false;
  bool showsParts_ = true;
  Sprite panel_, highlight_;
  int highlightAnimation_ = 0;
};

}  // namespace title
