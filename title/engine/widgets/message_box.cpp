/*
 * Draws the panel of a message box, then the message into a rectangle that begins at one node of
 * the panel, then one or two answers with a highlight at another node. Each call works from what
 * the box holds at that moment and takes no input, so the marked answer has to be set before it.
 */
#include "title/engine/widgets/message_box.h"

#include "title/engine/text/strings.h"
#include "title/engine/text/text.h"
#include "title/engine/text/texts.h"

namespace title {
namespace {

constexpr int kFont = 5;
constexpr int kHighlightLayer = 16;

const Constant<float> kTextLayer{0x82001378, 16};
const Constant<const char*> kTextNode{0x8200137C, "n_text_lt"}, kAnswerNode{0x82001368, "n_choice"};
const Constant<const char*> kCentered{0x8200135C, "\x02"};
const Constant<Format> kAnswer{0x82001354, "%s%s\n"}, kOnlyAnswer{0x82001360, "%s%s"};

Vec2 PlaceOf(const SpriteNode* node) { return node ? Vec2{node->x, node->y} : Vec2{}; }

void PrintAnswer(Text text, const Constant<Format>& format) {
  if (const char* const answer = StrGetById(text)) TextPrintf(format, +kCentered, answer);
}

}  // namespace

void MessageBoxDraw(MessageBox& box) {
  box.panel.Draw();
  if (!box.panel.IsOpen() || !box.text) return;

  TextSelectFont(kFont);
  const float lineHeight = TextGetLineHeight();
  const auto [left, top] = PlaceOf(box.panel.FindNode(kTextNode));
  TextSetPositionFromRect(ToInt(left), ToInt(top), ToInt(left + box.width), ToInt(top + box.height));
  TextSetLayer(kTextLayer);
  TextPrintf(kPlainText, +box.text);

  const auto [x, y] = PlaceOf(box.panel.FindNode(kAnswerNode));
  if (box.hasChoice) {
    const float first = y - lineHeight;
    box.panel.PlaceHighlight(kHighlightLayer, 0, box.answer == 0 ? first : +y);
    TextSetPosition(x, first);
    for (const Text text : {kTextYes, kTextNo}) PrintAnswer(text, kAnswer);
  } else {
    // Half a line above the node, 290 in the same case, so a lone answer stands midway between the
    // places of two.
    const float middle = y - lineHeight * 0.5f;
    box.panel.PlaceHighlight(kHighlightLayer, 0, middle);
    TextSetPosition(x, middle);
    PrintAnswer(kTextOk, kOnlyAnswer);
  }
}

}  // namespace title
