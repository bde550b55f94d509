// The settings of sound, controls and difficulty.
#include <algorithm>
#include <array>
#include <string>

#include "sample/panels.h"
#include "sample/texts.h"
#include "title/game/menus/config_screens.h"

namespace sample {
namespace {

// The key 18 picks the panel, and the function makes its parts anew when it is called.
const Panels kPanels{
    {18, [] {
       return Animations{Node("n_text_lt", 340, 200), Node("n_text_rb", 900, 200), Pane(640, 352, 760, 370), Dimmer()};
     }}};

// Writes into two tables of the title itself, so the values count only once this step has run.
const Step kSettings{"settings", [](Folder&) {
                       // Nine maxima, written from the first place on, in the same order as the
                       // defaults below. Counted from 0, a maximum of 4 gives five choices, as
                       // many as the names from "Very easy" to "Very hard".
                       std::ranges::copy(std::array{20, 20, 20, 1, 1, 1, 1, 2, 4}, &title::settingMaxima[0]);
                       // A default must not exceed the maximum in the same place: 15 of 20 for the
                       // first, 2 of 4 for the last, which is "Normal" of the five difficulties.
                       std::ranges::copy(std::array{15, 5, 15, 1, 1, 0, 0, 1, 2}, &title::settingDefaults[0]);
                     }};

// English first, then German. The numbers after 557, 579 and 601 are left out here because kSteps
// fills them. In front of a text, \2 is an octal escape: a text that began with a digit from 0 to
// 7 would be drawn into it.
const Texts kTexts{
    {236, {"\2How loud the music is.", "\2Wie laut die Musik ist."}},
    {237, {"\2How loud engines, shots and hits are.", "\2Wie laut Triebwerke, Schüsse und Treffer sind."}},
    {238, {"\2How loud people speak.", "\2Wie laut gesprochen wird."}},
    {239, {"\2Saves your progress without being asked.", "\2Speichert deinen Fortschritt von selbst."}},
    {240, {"\2Lets the controller shake.", "\2Lässt den Controller vibrieren."}},
    {241,
     {"\2Exchanged: Down climbs, as with a flight stick.",
      "\2Vertauscht: Runter steigt, wie mit einem Steuerknüppel."}},
    {242, {"\2Exchanges left and right.", "\2Vertauscht links und rechts."}},
    {243, {"\2How quickly the aircraft follows the stick.", "\2Wie schnell das Flugzeug dem Stick folgt."}},
    {244, {"\2How hard the game is.", "\2Wie schwer das Spiel ist."}},

    {401, {"-", "-"}},
    {527, {"Difficulty", "Schwierigkeit"}},
    {528, {"Very easy", "Sehr leicht"}},
    {529, {"Easy", "Leicht"}},
    {530, {"Normal", "Normal"}},
    {531, {"Hard", "Schwer"}},
    {532, {"Very hard", "Sehr schwer"}},
    {541, {"Automatic saving", "Automatisch speichern"}},
    {542, {"Off", "Aus"}},
    {543, {"On", "An"}},
    {544, {"Vibration", "Vibration"}},
    {545, {"Off", "Aus"}},
    {546, {"On", "An"}},
    {547, {"Up and down", "Hoch und runter"}},
    {548, {"Normal", "Normal"}},
    {549, {"Exchanged", "Vertauscht"}},
    {550, {"Left and right", "Links und rechts"}},
    {551, {"Normal", "Normal"}},
    {552, {"Exchanged", "Vertauscht"}},
    {553, {"Steering", "Lenkung"}},
    {554, {"Slow", "Langsam"}},
    {555, {"Normal", "Normal"}},
    {556, {"Quick", "Schnell"}},
    {557, {"Effects", "Effekte"}},
    {579, {"Music", "Musik"}},
    {601, {"Speech", "Sprache"}},
};

/// The steps of the volumes, behind their names.
const std::vector<Texts> kSteps = [] {
  std::vector<Texts> steps;
  // These must stay the numbers of "Effects", "Music" and "Speech" above.
  for (const int label : {557, 579, 601}) {
    // Runs to 20 inclusive, to match the maxima of 20 in kSettings.
    for (int step = 0; step <= 20; ++step) {
      const std::string number = std::to_string(step);
      // Step 0 of the effects is text 558 and step 20 is 578, right before "Music" at 579. One
      // more step would take that number.
      steps.push_back({label + 1 + step, Text{number, number}});
    }
  }
  return steps;
}();

}  // namespace
}  // namespace sample
