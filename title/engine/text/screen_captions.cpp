/*
 * Writes captions and numbers in one font, on a layer that the caller gives. Both functions set up
 * the text module's state first and print last.
 */
#include "title/engine/text/screen_captions.h"

#include "title/engine/input/key_names.h"
#include "title/engine/math/color.h"
#include "title/engine/text/strings.h"
#include "title/engine/text/text.h"

namespace title {
namespace {

constexpr int kFont = 5;
const Constant<Format> kFormat{0x82001360, "%s%s"};
const Constant<const char*> kAlignment{0x82001394, "\x03"};  // right

}  // namespace

void DrawCaption(const SpriteNode* place, int32_t text, float layer) {
  const char* caption = StrGetById(text);
  // Until the texts are loaded there is no caption either.
  if (!place || !caption) return;
  TextSelectFont(kFont);
  TextSetNextLayer(layer);
  TextSetColor(WhiteWithAlpha(place->alpha));
  TextSetPosition(place->x, place->y);
  // The alignment is a control character within the text, so it has to stand ahead of the caption.
  TextPrintf(kFormat, static_cast<const char*>(kAlignment), NameKeys(caption).c_str());
}

void DrawPlainNumber(int32_t number, const Vec2& place, float layer) {
  TextSelectFont(kFont);
  TextSetNextLayer(layer);
  TextSetPosition(place.x, place.y);
  TextSetMode(kTextCentered);
  TextPrintf("%d", number);
}

}  // namespace title
