// Volumes, and how the player likes to play.
#include <array>

#include "title/engine/console/profile_settings.h"
#include "title/engine/input/pad.h"
#include "title/engine/text/strings.h"
#include "title/engine/text/texts.h"
#include "title/engine/widgets/list_screen.h"
#include "title/engine/widgets/value_rows.h"
#include "title/game/menus/config_screens.h"
#include "title/game/menus/mode_screen.h"
#include "title/game/saves/profile.h"

namespace title {
namespace {

// The order carries meaning. It indexes Values, kRows, settingMaxima and settingDefaults; the
// volumes come first so that one comparison with kSpeech finds them, and kPlayLevel is last so
// that ending the list one row earlier locks it.
enum Row : int32_t {
  kMusic,
  kEffects,
  kSpeech,
  kAutoSave,
  kVibration,
  kFlipsY,
  kFlipsX,
  kSensitivity,
  kPlayLevel,  ///< can't be changed in a game
  kRowCount
};
/// The texts of a row's values follow its label.
struct {
  Text label, help;
} constexpr kRows[kRowCount] = {
    {kTextMusicVolume, kTextMusicVolumeHelp},   {kTextEffectsVolume, kTextEffectsVolumeHelp},
    {kTextSpeechVolume, kTextSpeechVolumeHelp}, {kTextAutoSave, kTextAutoSaveHelp},
    {kTextVibration, kTextVibrationHelp},       {kTextUpAndDown, kTextUpAndDownHelp},
    {kTextLeftAndRight, kTextLeftAndRightHelp}, {kTextSensitivity, kTextSensitivityHelp},
    {kTextDifficulty, kTextDifficultyHelp},
};

constexpr int kPanel = 18, kFont = 5;
constexpr int kHighlight = 2;
constexpr int32_t kTestFrames = 10;
const Constant<float> kArrowsBelow{0x82000F34, 2};

using Values = std::array<int32_t, kRowCount>;

// The initializers go by position, so they must stay in the order of Row.
Values ReadSettings() {
  const SoundChoices sound = ProfileGetSoundSettings();
  const ControlSettings& controls = ProfileGetPlayerBlock(0);
  return {sound.music,
          sound.effects,
          sound.speech,
          ProfileGetSaveEnable(),
          int32_t(controls.hasVibration),
          int32_t(controls.flipsY),
          int32_t(controls.flipsX),
          int32_t(controls.sensitivity),
          int32_t(ProfileGetPlayLevelWord())};
}

void ApplyVolumes(const Values& values) {
  SoundChoices sound = ProfileGetSoundSettings();
  sound.music = values[kMusic];
  sound.effects = values[kEffects];
  sound.speech = values[kSpeech];
  ProfileSetSoundSettings(sound);
}

// Edits go into values_, and StepClosing writes them to the profile. The volumes are also applied
// at each change, so that they are heard at once.
class Settings : public ListScreen {
  bool StepOpening() override {
    ListScreen::StepOpening();
    // Without the mode screen the list ends at kSensitivity. Draw takes the same limit to show the
    // difficulty as locked.
    rows = {.last = ModeScreenIsOpen() ? kPlayLevel : kSensitivity};
    values_ = oldValues_ = ReadSettings();
    arrows_.Create();
    // Needs the values read and the arrows created above, since it uses both.
    ShowRow();
    panel_.Init();
    panel_.Open(kPanel);
    return true;
  }

  bool StepRunning() override {
    panel_.Update();
    arrows_.Update();
    if (IsClosing()) return HasClosed({&panel_});
    HandleInput();
    // HandleInput may have begun the closing, so it is asked again and the texts go in the same
    // frame.
    SetHelpText(IsClosing() ? kNoText : kRows[rows.cursor].help);
    SetCaptionText(IsClosing() ? kNoText : kTextButtonsConfirm);
    return false;
  }

  bool StepClosing() override {
    ProfileSetPlayLevel(values_[kPlayLevel]);
    ApplyVolumes(values_);
    ProfileSetSaveEnable(values_[kAutoSave]);
    // Starts from the stored block, so that whatever in it has no row here keeps its value.
    ControlSettings controls = ProfileGetPlayerBlock(0);
    controls.hasVibration = values_[kVibration];
    controls.flipsY = values_[kFlipsY];
    controls.flipsX = values_[kFlipsX];
    controls.sensitivity = values_[kSensitivity];
    ProfileSetControls(0, controls);
    // The comparison is with what was read at the opening, so a value changed and then set back
    // causes no save.
    if (values_ != oldValues_ && ModeScreenIsOpen()) ProfileSaveAll(true);
    panel_.Destroy();
    arrows_.Destroy();
    return ListScreen::StepClosing();
  }

  static bool HasRow(int32_t row) { return row != kAutoSave || ProfileActiveIsSignedIn(); }

  void ShowRow() {
    // The column cursor is the value itself. With a maximum of 1, a value of 0 can only be raised,
    // so just the second arrow is shown.
    columns = {.cursor = values_[rows.cursor], .last = int32_t(settingMaxima[rows.cursor])};
    ShowArrows();
  }
  void ShowArrows() { arrows_.SetArrows(columns.cursor > 0, columns.cursor < columns.last); }

  bool OnRow(int direction) override {
    if (!HasRow(rows.cursor)) return false;
    ShowRow();
    return ListScreen::OnRow(direction);
  }
  bool OnColumn(int direction) override {
    values_[rows.cursor] = columns.cursor;
    if (rows.cursor <= kSpeech) ApplyVolumes(values_);
    if (rows.cursor == kVibration && columns.cursor) PadSlotVibrate(0, 1, kTestFrames, 0, true);
    ShowArrows();
    arrows_.SetPressed(direction);
    return ListScreen::OnColumn(direction);
  }
  void OnDecide(int pad) override {
    ListScreen::OnDecide(pad);
    BeginClosing({&panel_});
    arrows_.Clear();
  }

  void Draw() override {
    panel_.Draw();
    arrows_.Draw();
    ValueRows list(panel_, kFont);
    for (int32_t row = 0; list.AreShown() && row < kRowCount; ++row) {
      // A skipped row leaves its gap, because Begin gets the row's number and not a count of the
      // rows drawn.
      if (!HasRow(row)) continue;
      const bool canChange = row <= rows.last;
      list.Begin(float(row), !canChange);
      TextPrintById(kRows[row].label);
      // A value's text lies 1 + value after the label, so value 2 prints label + 3. A locked row
      // prints kTextNothing instead.
      list.PrintValue(canChange ? kRows[row].label + 1 + values_[row] : +kTextNothing,
                      values_[row] == int32_t(settingDefaults[row]));
      if (row == rows.cursor) list.Mark(kHighlight, arrows_, kArrowsBelow);
    }
  }

  Values values_{}, oldValues_{};
  MenuWidget panel_;
  SpriteGroup arrows_;
};

}  // namespace

// One instance serves each opening, which is why StepOpening has to set the state anew.
Screen& SettingsScreen() {
  static Settings settings;
  return settings;
}

}  // namespace title
