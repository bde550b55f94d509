// The settings of sound, controls and difficulty.
#include <algorithm>
#include <array>
#include <string>

#include "sample/pictures.h"
#include "sample/screens/panels.h"
#include "sample/texts.h"
#include "title/game/menus/config_screens.h"

namespace sample {
namespace {

// The first one lies on top, so the dimmer has to come last to stay beneath the pane and the
// texts.
const Panels kPanels{{18, [] {
                        return Animations{Node("n_text_lt", 340, 200), Node("n_text_rb", 900, 200),
                                          Pane(640, 352, 760, 370),
                                          ScreenParts(kScoreBank).Write("SETTINGS", kMiddleX, 84), Dimmer()};
                      }}};

const Step kSettings{"settings", [](Folder&) {
                       // The same place in both lists belongs to the same setting. A maximum is
                       // the highest choice counted from 0: 20 for the 21 steps of a volume, 1 for
                       // a pair like off and on, 2 for the three speeds of steering and 4 for the
                       // five difficulties.
                       std::ranges::copy(std::array{20, 20, 20, 1, 1, 1, 1, 2, 4}, &title::settingMaxima[0]);
                       // No default may exceed the maximum above it. The last one, 2, is the third
                       // difficulty, which is the normal one.
                       std::ranges::copy(std::array{15, 5, 15, 1, 1, 0, 0, 1, 2}, &title::settingDefaults[0]);
                     }};

// Each text comes in English and then in German. The escape \2 takes in up to two more octal
// digits, so a text that began with a digit from 0 to 7 right behind it would lose that digit.
const Texts kTexts{
    {title::kTextMusicVolumeHelp, {"\2How loud the music is.", "\2Wie laut die Musik ist."}},
    {title::kTextEffectsVolumeHelp,
     {"\2How loud engines, shots and hits are.", "\2Wie laut Triebwerke, Schüsse und Treffer sind."}},
    {title::kTextSpeechVolumeHelp, {"\2How loud people speak.", "\2Wie laut gesprochen wird."}},
    {title::kTextAutoSaveHelp,
     {"\2Saves your progress without being asked.", "\2Speichert deinen Fortschritt von selbst."}},
    {title::kTextVibrationHelp, {"\2Makes the controller shake.", "\2Lässt den Controller vibrieren."}},
    {title::kTextUpAndDownHelp,
     {"\2Inverted: Down climbs, as with a flight stick.", "\2Vertauscht: Mit Runter steigst du."}},
    {title::kTextLeftAndRightHelp, {"\2Swaps left and right.", "\2Vertauscht links und rechts."}},
    {title::kTextSensitivityHelp,
     {"\2How quickly the aircraft follows the stick.", "\2Wie schnell das Flugzeug dem Stick folgt."}},
    {title::kTextDifficultyHelp, {"\2How hard the game is.", "\2Wie schwer das Spiel ist."}},

    {title::kTextNothing, {"-", "-"}},
    {title::kTextEffectsVolume, {"Effects", "Effekte"}},
    {title::kTextMusicVolume, {"Music", "Musik"}},
    {title::kTextSpeechVolume, {"Speech", "Sprache"}},
};

// The first pair names the setting and the others name its choices from 0 on. There must be one
// more choice than the setting's maximum says.
const TextRows kRows{
    {title::kTextDifficulty,
     {{"Difficulty", "Schwierigkeit"},
      {"Very easy", "Sehr leicht"},
      {"Easy", "Leicht"},
      {"Normal", "Normal"},
      {"Hard", "Schwer"},
      {"Very hard", "Sehr schwer"}}},
    {title::kTextAutoSave, {{"Automatic saving", "Automatisch speichern"}, {"Off", "Aus"}, {"On", "An"}}},
    {title::kTextVibration, {{"Vibration", "Vibration"}, {"Off", "Aus"}, {"On", "An"}}},
    {title::kTextUpAndDown, {{"Up and down", "Hoch und runter"}, {"Normal", "Normal"}, {"Inverted", "Vertauscht"}}},
    {title::kTextLeftAndRight,
     {{"Left and right", "Links und rechts"}, {"Normal", "Normal"}, {"Inverted", "Vertauscht"}}},
    {title::kTextSensitivity,
     {{"Steering", "Lenkung"}, {"Slow", "Langsam"}, {"Normal", "Normal"}, {"Quick", "Schnell"}}},
};

/// The steps of the volumes, behind their names.
const std::vector<Texts> kSteps = [] {
  std::vector<Texts> steps;
  for (const title::Text label : {title::kTextEffectsVolume, title::kTextMusicVolume, title::kTextSpeechVolume}) {
    // Includes 20, the maximum of the volumes in kSettings, so each volume gets 21 texts.
    for (int step = 0; step <= 20; ++step) {
      const std::string number = std::to_string(step);
      // The numbers of the steps follow that of the name without a gap: step 0 has label + 1 and
      // step 20 has label + 21. Digits read the same in both languages.
      steps.push_back({title::Text(label + 1 + step), Text{number, number}});
    }
  }
  return steps;
}();

}  // namespace
}  // namespace sample
