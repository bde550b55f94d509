// The screen on which players choose what the sticks and buttons do.
#include "sample/controller.h"
#include "sample/layouts.h"
#include "sample/panels.h"
#include "sample/pictures.h"
#include "sample/texts.h"
#include "title/engine/input/pad.h"
#include "title/game/menus/config_screens.h"

namespace sample {
namespace {

/// What steers is blue, and what sets the speed is amber.
Painting PaintPad(int32_t control) {
  using namespace title;
  // The number is that of the layout, as MakePreviews counts them. With the throttle on the left
  // stick, both sticks swap their colors. Where neither stick is the throttle, the right one stays
  // plain and the triggers are amber.
  const bool leftSteers = control != kLeftStickIsThrottle;
  return PaintController(
      {.leftStick = leftSteers ? kCyan : kAmber,
       .rightStick = control == kLeftStickIsThrottle    ? kCyan
                     : control == kRightStickIsThrottle ? kAmber
                                                        : kControllerPart,
       .triggers = control == kTriggersAreThrottle || control == kPadIsFlightStick ? kAmber : kControllerPart});
}

// Layouts 0 to 3 are pad_a to pad_d; more of them would need more letters here. The name serves
// for the painting, for its animation and for padPreviews, so all three have to come from here.
std::string NameOf(int layout) { return std::string("pad_") + "abcd"[layout]; }

// One animation for each layout, all in the same place. The names in padPreviews tell them apart.
Layout MakePreviews() {
  constexpr float kMiddle = 330;
  Layout layout;
  for (int i = 0; i < title::kPadLayoutCount; ++i) {
    // PictureOf paints at once if the name is new, and the id belongs to the score bank, which
    // must be loaded while this screen shows.
    const int32_t picture = PictureOf(kScoreBank, NameOf(i), [i] { return PaintPad(i); });
    layout.animations.push_back(
        Panel(NameOf(i), {Node("n_config_name", kMiddle, 130), Node("n_name_left", kMiddle - 165, 130),
                          Node("n_name_right", kMiddle + 165, 130), Node("n_preview", kMiddle, 190),
                          Node("n_desc_lt", kMiddle - 210, 490), Node("n_desc_rb", kMiddle + 210, 570),
                          PlacePicture(picture, 400, 250, kMiddle, 350)}));
  }
  return layout;
}
const Layouts kLayouts{{title::kLayoutControllers, MakePreviews}};

// The right side is centered on 895, halfway from 640 to 1150. The pane at 330 has the kMiddle of
// MakePreviews, so the two have to be moved together.
const Panels kPanels{{17, [] {
                        return Animations{Node("n_text_lt", 640, 130),   Node("n_text_rb", 1150, 130),
                                          Node("n_highlight_x", 895, 0), Pane(895, 345, 590, 500),
                                          Pane(330, 345, 500, 500),      Dimmer()};
                      }}};

const Step kMeanings{"what buttons can do", [](Folder&) {
                       using namespace title;
                       constexpr uint32_t kKnown[] = {0, kPadButtonGun, kPadButtonMissile, kPadButtonSpecial};
                       // The order counts: 0, for no action, takes the first place. Entries behind
                       // these four keep what they had.
                       std::ranges::copy(kKnown, padMeanings.begin());
                       for (int i = 0; i < kPadLayoutCount; ++i) padPreviews[i] = AddText(NameOf(i));
                     }};

// English comes first, then German. What stands in braces is the same in both. Text 639 begins
// with a comma because it continues another text.
const Texts kTexts{
    {623, {"Triggers", "Trigger"}},
    {624, {"Right stick", "Rechter Stick"}},
    {625, {"Left stick", "Linker Stick"}},
    {626, {"Flight stick", "Flugknüppel"}},
    {651,
     {"The left stick steers. The triggers accelerate and brake.",
      "Der linke Stick steuert, die Trigger geben Gas und bremsen."}},
    {653,
     {"One stick steers, the other one accelerates and brakes.", "Ein Stick steuert, der andere gibt Gas und bremst."}},
    {654, {"For controllers with a stick and a throttle.", "Für Steuerknüppel mit einem Schubhebel."}},
    {658, {"Blue steers, amber sets the speed.", "Blau steuert, Gelb gibt Gas."}},
    {627, {"{Y}", "{Y}"}},
    {628, {"{B}", "{B}"}},
    {629, {"{A}", "{A}"}},
    {630, {"{X}", "{X}"}},
    {631, {"{LB}", "{LB}"}},
    {632, {"{LT}", "{LT}"}},
    {633, {"Left stick", "Linker Stick"}},
    {634, {"{RB}", "{RB}"}},
    {635, {"{RT}", "{RT}"}},
    {636, {"Right stick", "Rechter Stick"}},
    {639, {", pressed", ", gedrückt"}},
    {648, {"Nothing", "Nichts"}},
    {655, {"Gun", "Kanone"}},
    {656, {"Missiles", "Raketen"}},
    {657, {"Special mode", "Spezialmodus"}},
    {638, {"Green: as it was", "Grün: wie zu Beginn"}},
    {659, {"{A} Done", "{A} Fertig"}},
};

}  // namespace
}  // namespace sample
