/*
 * Builds the shared panes of the menus and gathers the panels of all tables into one layout. A
 * panel is a number with a function that returns its nodes and pictures. MakePanelLayout calls
 * these functions and names the results by number, and the step at the end tells the title under
 * which name to find each number. Both sides rely on the same list and the same NameOf. The panes
 * themselves are small painted pictures, stretched to the size that is asked for.
 */
#include "sample/screens/panels.h"

#include "sample/pictures.h"
#include "sample/screens/layouts.h"
#include "sample/stages/dusk.h"
#include "title/engine/text/fonts.h"
#include "title/engine/widgets/menu_widget.h"

namespace sample {
namespace {

constexpr float kLine = title::kFonts[5].lineHeight, kRow = kLine + 2;
constexpr float kMargin = 34;

/// The same for all messages, whose lines the title breaks before it chooses a panel.
constexpr float kTextWidth = 700, kTextLeft = kMiddleX - kTextWidth / 2;

// One picture of 64 by 64 serves sheets of all sizes. Its painter captures nothing, so it can't
// depend on the place or size asked for; these go into the scale alone.
Animation Sheet(float x, float y, float width, float height) {
  constexpr int kSize = 64;
  const int32_t picture = PictureOf(kScoreBank, "sheet", []() -> Painting {
    return {kSize, kSize, [](float x, float y) -> Painting::Pixel {
              // The distance to the nearest edge makes the border soft over 2 pixels of the
              // picture. Scaling stretches this too: on a sheet 560 wide, the soft border is 17.5
              // wide at the sides.
              const float depth = std::min({x, y, kSize - x, kSize - y});
              return {Mix(Light{0.010f, 0.010f, 0.035f}, Light{0.05f, 0.018f, 0.045f}, y / kSize),
                      0.92f * Ramp(0, 2, depth)};
            }};
  });
  Animation sheet = PlacePicture(picture, kSize, kSize, x, y);
  sheet.scaleX = width / kSize;
  sheet.scaleY = height / kSize;
  return sheet;
}

/// With room for a text of this height, and for two answers below it.
Animations MessagePane(float textHeight) {
  // From top to bottom: a margin, the text, half a line of space, two lines for answers and a
  // margin. A text of 80 gives 148 and two and a half lines. `n_choice` lies one line above the
  // lower margin, in the middle of the two answers.
  const float height = kMargin + textHeight + 0.5f * kLine + 2 * kLine + kMargin, top = kMiddleY - height / 2;
  return {Node("n_text_lt", kTextLeft, top + kMargin), Node("n_row_left", kMiddleX, top),
          Node("n_choice", kMiddleX, top + height - kMargin - kLine),
          Pane(kMiddleX, kMiddleY, kTextWidth + 2 * kMargin, height), Dimmer()};
}

/// For a text alone.
Animations NoticePane() {
  // The text box starts below the margin but ends at the pane's lower edge, so it is 86 high.
  // There is no dimmer, so the screen behind stays bright.
  constexpr float kHeight = 120;
  return {Node("n_text_lt", kTextLeft, kMiddleY - kHeight / 2 + kMargin),
          Node("n_text_rb", kTextLeft + kTextWidth, kMiddleY + kHeight / 2),
          Pane(kMiddleX, kMiddleY, kTextWidth + 2 * kMargin, kHeight)};
}

/// Under a list. Mostly there is one line, so the second one stands where the pane fades out.
Animations HelpPane() {
  constexpr int kWidth = 8, kHeight = 64;
  constexpr float kTop = 590, kPaneWidth = kTextWidth + 2 * kMargin;
  const int32_t picture = PictureOf(kScoreBank, "help", []() -> Painting {
    return {kWidth, kHeight, [](float, float y) -> Painting::Pixel {
              // Keeps its full opacity over the upper 0.4 of the height, then fades to nothing at
              // the bottom.
              return {Light{0.02f, 0.012f, 0.04f}, 0.92f * Ramp(kHeight, 0.4f * kHeight, y)};
            }};
  });
  // The sheet is two lines and 8 high. Centred here, it runs from 582, where the bright line lies,
  // to two lines below 590, where the text box ends. Change the height and this place together.
  Animation sheet = PlacePicture(picture, kWidth, kHeight, kMiddleX, kTop + kLine - 4);
  sheet.scaleX = kPaneWidth / kWidth;
  sheet.scaleY = (2 * kLine + 8) / kHeight;
  return {Node("n_text_lt", kTextLeft, kTop), Node("n_text_rb", kTextLeft + kTextWidth, kTop + 2 * kLine),
          ScreenParts(kScoreBank).Show(Shape::Spark, kMiddleX, kTop - 8, kPaneWidth, 10), sheet};
}

// Numbers left out here may be taken by other files: 12, 14 to 17 and 21 are.
const Panels kPanels{
    {0, NoticePane},
    {1, [] { return MessagePane(80); }},
    {2, [] { return MessagePane(80); }},
    {3, [] { return ListPane(3); }},
    {4, [] { return MessagePane(170); }},
    {5, [] { return MessagePane(170); }},  // also for five rows, and a gap
    {7, [] { return MessagePane(340); }},
    {8, [] { return MessagePane(340); }},
    {9, HelpPane},
    {10, [] { return Animations{Node("n_heading", kMiddleX, 30)}; }},
    {22, NoticePane},
    {25, NoticePane},
};

constexpr const char* kHighlightPlace = "n_highlight_x";

std::string NameOf(int panel) { return "panel_" + std::to_string(panel); }

Layout MakePanelLayout() {
  Layout layout;
  // All() also holds the panels of other files, so a new table of type Panels shows up here
  // without any change to this function.
  for (const auto& [number, make] : Panels::All()) {
    Animations content = make();
    const auto hasPlace = [](const Animation& part) { return part.name == kHighlightPlace; };
    // Gives the highlight a default place in the middle, but leaves alone a panel that brings its
    // own, such as 17 with its list on the right.
    if (std::ranges::none_of(content, hasPlace)) content.push_back(Node(kHighlightPlace, kMiddleX, 0));
    layout.animations.push_back(Panel(NameOf(number), std::move(content)));
  }
  // This one has no number and so no entry in the title's kinds; it is found by its name.
  layout.animations.push_back(Panel(
      "msg_window", {Node("n_text_lt", kTextLeft, kMiddleY), Node("n_text_rb", kTextLeft + kTextWidth, kMiddleY)}));
  return layout;
}

Layout MakeCaptionLayout() {
  const ScreenParts parts(kScoreBank);
  // The sheet reaches from 662 to 706, and the bright line at 707 follows its lower edge.
  return {.animations = {Panel("caption", {Node("n_caption_text", 1200, 668),
                                           parts.Show(Shape::Spark, 985, 707, 510, 10), Sheet(985, 684, 500, 44)})}};
}

const Layouts kLayouts{{title::kLayoutPanels, MakePanelLayout}, {title::kLayoutCaption, MakeCaptionLayout}};

const Step kKinds{"panels", [](Folder&) {
                    // The list is read inside the step and not while this file's constants are set
                    // up, because C++ leaves open in which order the tables of different files are
                    // made. Each number is used as an index, so it must lie within the title's
                    // list.
                    for (const auto& [number, make] : Panels::All()) {
                      title::widgetKinds[number] = {title::kLayoutPanels, AddText(NameOf(number))};
                    }
                  }};

}  // namespace

Animation Pane(float x, float y, float width, float height) {
  const ScreenParts parts(kScoreBank);
  // The bright lines are centred on the edges, so half of each sticks out beyond the given height.
  return {.group = {parts.Show(Shape::Spark, x, y - height / 2, width, 10),
                    parts.Show(Shape::Spark, x, y + height / 2, width, 14), Sheet(x, y, width, height)}};
}

Animation Dimmer() {
  constexpr int kWidth = 8, kHeight = 90;
  const int32_t picture = PictureOf(kScoreBank, "dimmer", []() -> Painting {
    return {kWidth, kHeight, [](float, float y) -> Painting::Pixel {
              const float height = y / kHeight;
              // Fully opaque down to 0.17 of the height, then thinning out to 0.74 at 0.32 and
              // below.
              const float top = Ramp(0.32f, 0.17f, height);  // hides the last radio message
              return {Mix(Light{0.010f, 0.010f, 0.035f}, Light{0.05f, 0.018f, 0.045f}, height), Mix(0.74f, 1.f, top)};
            }};
  });
  Animation sheet = PlacePicture(picture, kWidth, kHeight, kMiddleX, kMiddleY);
  // Larger than the screen in both directions, so that its edges stay out of sight.
  sheet.scaleX = 1.5f * kScreenWidth / kWidth;
  sheet.scaleY = 1.02f * kScreenHeight / kHeight;
  return sheet;
}

Animations ListPane(int rows, float y) {
  // Three rows give three lines, 6 pixels between them and 68 for the margins. The pane grows
  // evenly up and down from `y`.
  const float height = kRow * float(rows) + 2 * kMargin;
  return {Node("n_text_lt", kTextLeft, y - height / 2 + kMargin), Node("n_row_left", kMiddleX, y),
          Pane(kMiddleX, y, 560, height), Dimmer()};
}

}  // namespace sample
