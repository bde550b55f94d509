// The panels, arrows and messages of menus.
#include "sample/writers/sprite_writer.h"
#include "sample/writers/string_table_writer.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/sprites/sprite_test_util.h"
#include "title/engine/text/strings.h"
#include "title/engine/text/text_test_util.h"
#include "title/engine/text/texts.h"
#include "title/engine/widgets/indicator.h"
#include "title/engine/widgets/menu_widget.h"
#include "title/engine/widgets/message_box.h"
#include "title/engine/widgets/sprite_group.h"

namespace title {
namespace {

using sample::Animation;

constexpr int kSpriteBank = 2, kImageBank = 0;
/// A layout's place in that bank.
constexpr uint32_t PlaceOf(Layout layout) { return layout & 0xFFFF; }
// An entry of `widgetKinds` that `SetUp` fills with the test's own panel.
constexpr int kKind = 3;
constexpr uint32_t kYellow = 0xFFFFFF00;
// The bank names and widget kinds keep pointers to these, so the texts need storage that outlives
// `SetUp`.
const Static<char[8]> imageFile, panelName;

using namespace std::string_literals;

/// Pictures are 4 x 4 pixels large.
class MenuTest : public TextTest {
 protected:
  void SetUp() override {
    TextTest::SetUp();
    std::string texels;
    // One opaque yellow pixel. The `s` suffix matters: as a plain C string it would end at the
    // zero byte.
    for (int i = 0; i < 16; ++i) texels += "\xFF\xFF\0\xFF"s;
    std::strcpy(imageFile, "yellow");
    imageBankNames[kImageBank] = &imageFile[0];
    files_.Write("data/yellow.bin", sample::MakeImageBank({{{{4, 4, texels}}}}, {{0, 0, 0, 4, 4}}));
    ImageBankLoad(kImageBank);

    // A pair of labels bounds each piece, such as frames 0 to 3 for `in`. The panel and the arrows
    // share the list.
    const std::vector<Animation::Label> labels{{"in_s", 0},    {"in_e", 3},    {"loop_s", 3}, {"loop_e", 5},
                                               {"out_s", 5},   {"out_e", 8},   {"on_s", 0},   {"on_e", 2},
                                               {"flash_s", 2}, {"flash_e", 4}, {"off_s", 4},  {"off_e", 6}};
    // The loading sign must have the highest place of the layouts filled below, as it sets the
    // size.
    std::vector<sample::Layout> layouts(PlaceOf(kLayoutLoadingSign) + 1);
    // Only the last node has a picture, at x = 10, so looking there tells whether the panel's
    // parts are drawn. The others are mere places for the highlight and texts.
    layouts[0].animations = {{.name = "panel",
                              .labels = labels,
                              .group = {{.name = "n_highlight_x", .x = 100, .y = 7},
                                        {.name = "n_text_lt", .x = 4 * kWidth, .y = 2 * kHeight},
                                        {.name = "n_choice", .x = 8 * kWidth, .y = 6.25f * kHeight},
                                        {.images = {0}, .x = 10}}}};
    // Each highlight is shifted by 10 more pixels, so its x tells which one was drawn.
    for (int i = 0; i < 4; ++i) {
      layouts[PlaceOf(kLayoutHighlight)].animations.push_back(
          {.name = "highlight_" + std::to_string(i), .images = {0}, .x = 10.f * i});
    }
    const auto arrow = [&](const char* name, float y) {
      return Animation{.name = name, .labels = labels, .images = {0}, .y = y};
    };
    // The pressed arrow lies 10 pixels lower than the idle one, which makes a press visible by its
    // y.
    layouts[PlaceOf(kLayoutArrows)].animations = {arrow("arrow_idle", 0), arrow("arrow_press", 10),
                                                  arrow("arrow_left", 0), arrow("arrow_right", 0)};
    layouts[PlaceOf(kLayoutLoadingSign)].animations = {{.name = "indicator", .images = {0}}};
    WriteSpriteBanks(files_, sample::MakeSpriteBank(layouts));
    // Both banks load through the file loader, which has to be ticked until neither is busy.
    SpriteBankLoad(kSpriteBank);
    while (ImageBankGetState(kImageBank) || SpriteBankIsLoading(kSpriteBank)) FileLoaderTick();

    std::strcpy(panelName, "panel");
    // The bank is in the upper 16 bits and the place in the lower ones, so this is layout 0 of
    // bank 2: 0x20000.
    widgetKinds[kKind] = {kSpriteBank << 16, &panelName[0]};
  }
  void TearDown() override {
    SpriteBankRelease(kSpriteBank);
    ImageBankRelease(kImageBank);
    FileLoaderExit();
    TextTest::TearDown();
  }

  /// Draws the frame, and tells whether a picture lies there.
  bool Shows(int x, int y) {
    ReadScreen();
    return IsThere(x, y);
  }
  // Looks at the middle of a 4 x 4 picture whose corner is at x, y. It uses the screen last read,
  // so a second place can be checked in the same frame as `Shows`.
  bool IsThere(int x, int y) { return Pixel(x + 2, y + 2) == kYellow; }
  static void Open(MenuWidget& widget) {
    widget.Init();
    EXPECT_TRUE(widget.Open(kKind));
    PlayUntil(widget, &MenuWidget::IsOpen);
  }
  static void PlayUntil(MenuWidget& widget, bool (MenuWidget::*isReached)() const) {
    for (int frame = 0; !(widget.*isReached)(); ++frame) {
      // Fails rather than loops forever if the state isn't reached. It leaves only this function,
      // and the test goes on.
      ASSERT_LT(frame, 10);
      widget.Update();
      widget.Draw();
      // Drops what this frame has drawn, so that it can't show up in a later check.
      Draw2DLayersReset();
    }
  }
};

TEST_F(MenuTest, WidgetsOpenAndClose) {
  MenuWidget widget;
  widget.Init();
  EXPECT_FALSE(widget.Update());
  EXPECT_FALSE(widget.Close());
  // The second round also shows that a closed widget can be opened again.
  for (const bool isReturn : {false, true}) {
    EXPECT_TRUE(widget.Open(kKind, isReturn));
    // The first request is still waiting for an update, so the widget no longer counts as closed.
    EXPECT_FALSE(widget.Open(kKind));
    EXPECT_TRUE(widget.Update());
    EXPECT_FALSE(widget.Close()) << "not before it is open";
    PlayUntil(widget, &MenuWidget::IsOpen);
    for (int frame = 0; frame < 5; ++frame) EXPECT_TRUE(widget.Update());
    widget.Draw();
    EXPECT_TRUE(Shows(10, 0));

    EXPECT_TRUE(widget.Close());
    PlayUntil(widget, &MenuWidget::IsClosed);
    widget.Draw();
    EXPECT_FALSE(Shows(10, 0));
  }
}

TEST_F(MenuTest, APanelWithoutPartsStillHasItsPlaces) {
  MenuWidget widget;
  widget.Init();
  for (const bool shown : {false, true}) {
    // Set while the widget is closed, so the whole opening uses it.
    widget.ShowParts(shown);
    EXPECT_TRUE(widget.Open(kKind));
    PlayUntil(widget, &MenuWidget::IsOpen);
    widget.Draw();
    EXPECT_EQ(Shows(10, 0), shown);
    EXPECT_TRUE(widget.FindNode("n_choice"));
    EXPECT_TRUE(widget.Close());
    PlayUntil(widget, &MenuWidget::IsClosed);
  }
}

TEST_F(MenuTest, HighlightsARowForOneFrame) {
  MenuWidget widget;
  Open(widget);
  // The panel's place gives x = 100, and highlight 2 adds 20. Numbers out of range are clamped: 7
  // becomes 3, at 130, and -2 becomes 0, at 100.
  const std::pair<int, int> places[] = {{0, 100}, {2, 120}, {7, 130}, {-2, 100}};  // by the number of the highlight
  for (const auto& [animation, x] : places) {
    widget.PlaceHighlight(13, animation, 50);
    widget.Draw();
    EXPECT_TRUE(Shows(x, 50)) << animation;
    // The first draw has hidden the highlight again, as nobody placed it anew.
    widget.Draw();
    EXPECT_FALSE(Shows(x, 50)) << animation;
  }
}

TEST_F(MenuTest, PlacesArrowsAroundAValue) {
  SpriteGroup group;
  group.Create();
  const auto draw = [&](float x) {
    group.PlaceArrows(SpriteGroup::kStartsThere, 5, x, 50, 40);
    group.Draw();
  };
  const auto shows = [&](int left, int leftY, int right, int rightY) {
    return Shows(left, leftY) && IsThere(right, rightY);
  };
  draw(100);
  // The left picture starts at 100 - 12 - 4 = 84, the right one at 100 + 40 + 12 = 152.
  EXPECT_TRUE(shows(84, 52, 152, 52)) << "12 pixels beside the value";
  group.SetPressed(-1);
  draw(100);
  EXPECT_TRUE(shows(84, 62, 152, 52)) << "the left one is pressed";
  draw(100);
  EXPECT_TRUE(shows(84, 62, 152, 52));
  draw(200);
  // At a new place the press is gone, and both arrows are back at the idle height.
  EXPECT_TRUE(shows(184, 52, 252, 52));
  group.SetArrows(true, false);
  draw(200);
  EXPECT_TRUE(Shows(184, 52));
  // 0x4C is 76 of 255, so the arrow has about 30% of its brightness.
  EXPECT_EQ(Pixel(254, 54) & 0xFFFFFF, 0x4C4C00) << "dimmed";

  group.PlaceArrowsForText(SpriteGroup::kEndsThere, 5, "ABCD", 200, 50);
  group.Draw();
  // The text ends at 200 and is four characters wide. The left arrow needs 16 pixels more: the gap
  // of 12 and its own 4.
  EXPECT_TRUE(Shows(200 - 4 * kWidth - 16, 52));
  group.Clear();
  group.Draw();
  EXPECT_FALSE(Shows(200 - 4 * kWidth - 16, 52));

  group.SetPressed(5);
  group.PlaceArrowsAt(5, {300, 100}, {400, 110});
  group.Draw();
  // Both arrows lie 2 pixels below the given places, as idle ones do; a pressed right one would be
  // at 122.
  EXPECT_TRUE(shows(300, 102, 400, 112));
}

TEST_F(MenuTest, ShowsTheIndicatorWhileItIsOn) {
  Indicator indicator{};
  IndicatorInit(indicator);
  // Starts with off, so that turning it on and off again are both seen as changes.
  for (const bool on : {false, true, false}) {
    IndicatorSetOn(indicator, on);
    IndicatorUpdate(indicator);
    IndicatorDraw(indicator);
    EXPECT_EQ(Shows(0, 0), on);
  }
  // The indicator has no function of its own for this, so its sprite is destroyed directly.
  SpriteAnimDestroy(indicator.sprite);
}

TEST_F(MenuTest, ShowsMessages) {
  files_.Write("en/text/strings.dat", sample::MakeStringTable({{kTextYes, "Sure"}, {kTextNo, "No"}, {kTextOk, "OK"}}));
  for (StrTableLoadStart(); StrTableLoadPoll();) FileLoaderTick();
  GameRecordSetVariant(1);
  const auto read = [this](MessageBox& box) {
    MessageBoxDraw(box);
    return ReadScreen();
  };
  // Twelve characters fit in a line, so the text breaks after "Delete this".
  MessageBox box{.text = "Delete this game?", .width = 12 * kWidth, .height = 2 * kHeight};
  box.panel.Init();
  EXPECT_EQ(read(box), Lines{});
  Open(box.panel);
  // The text starts at column 4 and row 2, where the panel has `n_text_lt`. "OK" is centered on
  // column 8 and so starts at 7.
  EXPECT_EQ(read(box), (Lines{"", "", "    Delete this", "    game?", "", "", "       OK"}));
  box.hasChoice = true;
  EXPECT_EQ(read(box), (Lines{"", "", "    Delete this", "    game?", "", "      Sure", "       No"}));
  box.answer = 1;
  read(box);
  // Drawing the message has only placed the highlight; it takes another draw of the panel to show
  // it.
  box.panel.Draw();
  EXPECT_TRUE(Shows(100, 6 * kHeight + kHeight / 4));
  box.text = nullptr;
  // Without a text nothing is written, although the panel is still open.
  EXPECT_EQ(read(box), Lines{});
}

}  // namespace
}  // namespace title
