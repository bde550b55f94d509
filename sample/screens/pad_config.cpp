// The screen on which players choose what the sticks and buttons do.
#include "sample/pictures.h"
#include "sample/screens/controller.h"
#include "sample/screens/layouts.h"
#include "sample/screens/panels.h"
#include "sample/texts.h"
#include "title/engine/input/pad.h"
#include "title/game/menus/config_screens.h"

namespace sample {
namespace {

/// What steers is blue, and what sets the speed is amber.
Painting PaintPad(int32_t control) {
  using namespace title;
  // The left stick steers in all cases but one, so that case alone swaps its colour for amber.
  const bool leftSteers = control != kLeftStickIsThrottle;
  // The parts that do neither job keep the plain colour. With kRightStickIsThrottle the left stick
  // is blue, the right one amber and the triggers plain. With kTriggersAreThrottle or
  // kPadIsFlightStick the triggers are amber and the right stick is plain.
  return PaintController(
      {.leftStick = leftSteers ? kCyan : kAmber,
       .rightStick = control == kLeftStickIsThrottle    ? kCyan
                     : control == kRightStickIsThrottle ? kAmber
                                                        : kControllerPart,
       .triggers = control == kTriggersAreThrottle || control == kPadIsFlightStick ? kAmber : kControllerPart});
}

// Gives `pad_a` to `pad_d` for 0 to 3. There are four letters, so kPadLayoutCount must not grow
// beyond 4 without adding more here.
std::string NameOf(int layout) { return std::string("pad_") + "abcd"[layout]; }

// The nodes are spread around the x of the left pane in panel 17, so that each preview fits into
// it. Move the two together.
Layout MakePreviews() {
  constexpr float kMiddle = 330;
  Layout layout;
  for (int i = 0; i < title::kPadLayoutCount; ++i) {
    // The index doubles as the kind of control that PaintPad compares with the title's constants.
    // It is captured by value, so the painter keeps its own number even if it is called after the
    // loop has gone on.
    const int32_t picture = PictureOf(kScoreBank, NameOf(i), [i] { return PaintPad(i); });
    // The panel bears the same name as its picture. The picture is 250 high around 350 and ends at
    // 475, which leaves the description free from 490 on.
    layout.animations.push_back(
        Panel(NameOf(i), {Node("n_config_name", kMiddle, 130), Node("n_name_left", kMiddle - 165, 130),
                          Node("n_name_right", kMiddle + 165, 130), Node("n_preview", kMiddle, 190),
                          Node("n_desc_lt", kMiddle - 210, 490), Node("n_desc_rb", kMiddle + 210, 570),
                          PlacePicture(picture, 400, 250, kMiddle, 350)}));
  }
  return layout;
}
const Layouts kLayouts{{title::kLayoutControllers, MakePreviews}};

// Two panes stand side by side: the preview's from 80 to 580, and the list's from 600 to 1190.
// This panel brings its own `n_highlight_x` at 895, the middle of the list. Without it, the panel
// layout would add one at the middle of the screen.
const Panels kPanels{{17, [] {
                        return Animations{Node("n_text_lt", 750, 130),
                                          Node("n_text_rb", 1150, 130),
                                          Node("n_highlight_x", 895, 0),
                                          Pane(895, 345, 590, 500),
                                          Pane(330, 345, 500, 500),
                                          ScreenParts(kScoreBank).Write("CONTROLS", kMiddleX, 52, 0.65f),
                                          Dimmer()};
                      }}};

const Step kMeanings{"what buttons can do", [](Folder&) {
                       using namespace title;
                       // The order decides which number a meaning has. The first one is 0, which
                       // sets no button at all.
                       constexpr uint32_t kKnown[] = {0, kPadButtonGun, kPadButtonMissile, kPadButtonSpecial};
                       // Overwrites only the first four meanings, so the title's list must hold at
                       // least that many.
                       std::ranges::copy(kKnown, padMeanings.begin());
                       // Uses the names under which MakePreviews files its panels. Both go through
                       // NameOf and so can't drift apart.
                       for (int i = 0; i < kPadLayoutCount; ++i) padPreviews[i] = AddText(NameOf(i));
                     }};

// Button names are the same in both languages, but each entry still needs both. `, pressed` begins
// with a comma because it continues the name of a stick, as in `L stick, pressed`. The sentence
// about blue and amber describes the colours that PaintPad chooses and has to change with them.
const Texts kTexts{
    {title::kTextTriggersAreThrottle, {"Triggers", "Trigger"}},
    {title::kTextRightStickIsThrottle, {"Right stick", "Rechter Stick"}},
    {title::kTextLeftStickIsThrottle, {"Left stick", "Linker Stick"}},
    {title::kTextFlightStick, {"Flight stick", "Steuerknüppel"}},
    {title::kTextTriggersHelp,
     {"The left stick steers. The triggers accelerate and brake.",
      "Der linke Stick steuert, die Trigger geben Gas und bremsen."}},
    {title::kTextSticksHelp,
     {"One stick steers, the other one accelerates and brakes.", "Ein Stick steuert, der andere gibt Gas und bremst."}},
    {title::kTextFlightStickHelp,
     {"For controllers with a stick and a throttle.", "Für Steuerknüppel mit einem Schubhebel."}},
    {title::kTextControlsPreview, {"Blue steers, amber sets the speed.", "Blau steuert, Gelb gibt Gas."}},
    {title::kTextButtonY, {"{Y}", "{Y}"}},
    {title::kTextButtonB, {"{B}", "{B}"}},
    {title::kTextButtonA, {"{A}", "{A}"}},
    {title::kTextButtonX, {"{X}", "{X}"}},
    {title::kTextLeftShoulder, {"{LB}", "{LB}"}},
    {title::kTextLeftTrigger, {"{LT}", "{LT}"}},
    {title::kTextLeftStick, {"L stick", "Stick L"}},
    {title::kTextRightShoulder, {"{RB}", "{RB}"}},
    {title::kTextRightTrigger, {"{RT}", "{RT}"}},
    {title::kTextRightStick, {"R stick", "Stick R"}},
    {title::kTextStickPressed, {", pressed", ", gedrückt"}},
    {title::kTextControlsNothing, {"Nothing", "Nichts"}},
    {title::kTextControlsGun, {"Gun", "Kanone"}},
    {title::kTextControlsMissiles, {"Missiles", "Raketen"}},
    {title::kTextControlsSpecialMode, {"Special mode", "Spezialmodus"}},
    {title::kTextControlsUnchanged, {"Green: default", "Grün: Standard"}},
    {title::kTextControlsDone, {"{A} Done", "{A} Fertig"}},
};

}  // namespace
}  // namespace sample
