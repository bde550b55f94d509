// Pages that tell how to play.
#include "title/engine/input/key_names.h"
#include "title/engine/math/color.h"
#include "title/engine/text/strings.h"
#include "title/engine/text/text.h"
#include "title/engine/text/texts.h"
#include "title/engine/widgets/list_screen.h"
#include "title/game/menus/config_screens.h"

namespace title {
namespace {

constexpr int kTextFont = 4, kTitleFont = 5;

const Constant<const char*> kTitle{0x82001D9C, "n_page_title"};
const Constant<const char*> kSubtitle{0x82001D88, "n_subtitle_1"}, kSecondSubtitle{0x82001D74, "n_subtitle_2"};
const Constant<const char*> kBody{0x8200137C, "n_text_lt"}, kBodyEnd{0x820013B0, "n_text_rb"};
const Constant<const char*> kSecondBody{0x82001D68, "n_body2_lt"}, kSecondBodyEnd{0x82001D5C, "n_body2_rb"};
const Constant<const char*> kRightNote{0x82001D4C, "n_note_right"}, kCenteredNote{0x82001D3C, "n_note_centre"};
const Constant<const char*> kNote1{0x82001D2C, "n_note_page_1"}, kNote2{0x82001D1C, "n_note_page_2"};

// One text and where it stands. The place and the end refer to the constants above, which exist as
// long as the table does. Without an end the text is printed at a point, with one it is fitted
// into a box.
struct PageText {
  int32_t page;
  Text text;
  int font;
  const Constant<const char*>& place;
  const Constant<Format>& format = kPlainText;
  const Constant<const char*>* end = nullptr;  ///< of a box, in whose middle the text lies
};
const PageText kTexts[] = {
    {0, kTextPageInTheAir, kTitleFont, kTitle, kCenteredText},
    {0, kTextPageSteeringTitle, kTitleFont, kSubtitle},
    {0, kTextPageSteering, kTextFont, kBody, kPlainText, &kBodyEnd},
    {0, kTextPageSpeedTitle, kTitleFont, kSecondSubtitle},
    {0, kTextPageSpeed, kTextFont, kSecondBody, kPlainText, &kSecondBodyEnd},
    {0, kTextPagePause, kTextFont, kCenteredNote, kCenteredText},
    {0, kTextPageInTheAirNote, kTextFont, kRightNote, kRightText},
    {1, kTextPageWeapons, kTitleFont, kTitle, kCenteredText},
    {1, kTextPageGunTitle, kTitleFont, kSubtitle},
    {1, kTextPageGun, kTextFont, kBody, kPlainText, &kBodyEnd},
    {1, kTextPageMissiles, kTextFont, kNote1, kCenteredText},
    {1, kTextPageSpecialModeTitle, kTitleFont, kSecondSubtitle},
    {1, kTextPageSpecialMode, kTextFont, kSecondBody, kPlainText, &kSecondBodyEnd},
    {2, kTextPagePointsTitle, kTitleFont, kTitle, kCenteredText},
    {2, kTextPagePoints, kTextFont, kBody, kPlainText, &kBodyEnd},
    {2, kTextPageLast, kTextFont, kNote2, kCenteredText},
};

// One panel serves all pages. OnDecide closes it and counts page_ up; StepRunning keeps calling
// Open with the panel of the new page. After the last page, or on cancel, the screen closes
// instead.
class Pages : public ListScreen {
 public:
  Pages() { SetHelpFrame(false); }

 private:
  bool StepOpening() override {
    ListScreen::StepOpening();
    page_ = 0;
    panel_.Init();
    panel_.Open(pagePanels[page_]);
    return true;
  }

  bool StepRunning() override {
    panel_.Update();
    if (IsClosing()) return HasClosed({&panel_});
    // page_ is a valid index here: it reaches kPageCount only together with BeginClosing, and then
    // the line above returns first.
    panel_.Open(pagePanels[page_]);  // once the last page has gone
    HandleInput();
    // HandleInput may just have begun the closing, in which case there is no page to give a
    // caption for.
    if (!IsClosing()) SetCaptionText(page_ < kPageCount - 1 ? kTextButtonsNextPage : kTextButtonsDone);
    return false;
  }

  bool StepClosing() override {
    panel_.Destroy();
    return ListScreen::StepClosing();
  }

  void OnCancel(int pad) override {
    // If the panel doesn't accept the closing, the press is ignored, so one page can't be turned
    // twice. OnDecide keeps to the same rule.
    if (!panel_.Close()) return;
    ListScreen::OnCancel(pad);
    // The list is empty because the panel has already been told to close.
    BeginClosing({});
  }
  void OnDecide(int pad) override {
    if (!panel_.Close()) return;
    ListScreen::OnDecide(pad);
    if (++page_ == kPageCount) BeginClosing({});
  }

  void Draw() override {
    panel_.Draw();
    if (!panel_.IsOpen()) return;
    for (const PageText& text : kTexts) {
      if (text.page == page_) Write(text);
    }
  }
  void Write(const PageText& text) const {
    const SpriteNode* place = panel_.FindNode(text.place);
    const SpriteNode* end = text.end ? panel_.FindNode(*text.end) : nullptr;
    // A box needs both corners; with one missing the text is left out.
    if (!place || (text.end && !end)) return;
    TextSelectFont(text.font);
    TextSetLayer(kMenuTextLayer);
    const auto& [red, green, blue] = place->color;
    // White has all colour bits set, so the mask lets the node's colour through and keeps the
    // alpha.
    TextSetColor(WhiteWithAlpha(place->alpha) & (0xFF000000 | red << 16 | green << 8 | blue));
    const char* const source = StrGetById(text.text);
    // A null text becomes an empty one. The height below is measured on these final words.
    const std::string words = NameKeys(source ? source : "");
    if (end) {
      const float height = TextGetHeight(words.c_str(), end->x - place->x);
      // Centres the text: between 100 and 200, a height of 60 gives a top of 120.
      const float top = place->y + (end->y - place->y - height) * 0.5f;
      TextSetPositionFromRect(ToInt(place->x), ToInt(top), ToInt(end->x), ToInt(top + height));
    } else {
      TextSetPosition(place->x, place->y);
    }
    TextPrintf(text.format, words.c_str());
  }

  int32_t page_ = 0;
  MenuWidget panel_;
};

}  // namespace

Screen& PagesScreen() {
  static Pages pages;
  return pages;
}

}  // namespace title
