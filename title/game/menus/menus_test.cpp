// Every screen that the menus lead to, every way out of it, and what options do.
#include <unistd.h>

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/console/content.h"
#include "title/engine/console/system_ui.h"
#include "title/engine/core/pause.h"
#include "title/engine/input/pad.h"
#include "title/game/awards/awards_menu.h"
#include "title/game/awards/gallery.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/menus/config_hub.h"
#include "title/game/menus/config_screens.h"
#include "title/game/menus/mode_screen.h"
#include "title/game/menus/ranking_screen.h"
#include "title/game/menus/record_screen.h"
#include "title/game/saves/profile.h"

namespace title {
namespace {

/// Keys by letter: up, down, left, right; z confirms, x cancels, s is START.
struct Walk {
  // Each entry of out is tried on a fresh walk: in leads from the opened menu to the place,
  // isThere tells whether it was reached, and the entry leads back.
  std::string_view in;
  bool (*isThere)();
  std::vector<std::string_view> out;
};

class Menus : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    console::AnswerMessageBoxes([](const console::MessageBox&) { return 0; });  // goes on without a device
  }

  // Keys other than the arrows may open or close a screen and are waited for. An ASSERT that fails
  // in here leaves this helper, not the test that called it.
  void Choose(std::string_view keys) {
    for (const char key : keys) {
      switch (key) {
        case 'u':
          Press(SDL_SCANCODE_UP);
          break;
        case 'd':
          Press(SDL_SCANCODE_DOWN);
          break;
        case 'l':
          Press(SDL_SCANCODE_LEFT);
          break;
        case 'r':
          Press(SDL_SCANCODE_RIGHT);
          break;
        default:
          Press(key == 'z' ? kConfirm : key == 'x' ? kBack : kStart);
          // These frames let a save or request begin, as both could still look idle right after
          // the key. The fifty after the check leave the next screen time to come up.
          RunFrames(10);
          ASSERT_TRUE(RunUntil([] { return ProfileSaveIdle() && LiveRequestIdle(); }));
          RunFrames(50);
      }
    }
  }
};

TEST_F(Menus, LeadBackToTheTitle) {
  const auto inHub = [] { return ConfigHubIsRunning(); };
  const Walk walks[] = {
      {"dz", [] { return AwardsMenuScreenIsRunning(); }, {"x"}},
      {"ddz", [] { return ModeScreenIsOpen(); }, {"x"}},
      {"ddzdz", [] { return RecordScreenIsRunning(); }, {"x"}},
      {"ddzddz", [] { return GalleryScreenIsRunning(); }, {"x"}},
      {"ddddz", [] { return RankingWrapperIsRunning(); }, {"x", "zx"}},
      {"dddddz", [] { return ModeScreenIsOpen(); }, {""}},
      {"ddddddz", inHub, {"x"}},
      {"ddddddzz", [] { return PagesScreen().IsRunning(); }, {"x", "zx", "zzz"}},
      {"ddddddzdz", [] { return PadConfigScreen().IsRunning(); }, {"z", "rdrz"}},
      {"ddddddzddz", [] { return SettingsScreen().IsRunning(); }, {"z", "rdrz"}},
      {"ddddddzdddz", [] { return SaveDataScreen().IsRunning(); }, {"x", "zx", "dzzx", "dzuzx", "ddzx"}},
      {"ddddddzddddz", [] { return FlowGetMode() == kFlowSequence; }, {"x"}},
      {"dddddddz", [] { return ModeScreenIsOpen(); }, {"z"}},
  };
  ASSERT_TRUE(ReachTitleScreen());
  RunFrames(120);
  const int before = ScreenCount();
  for (const Walk& walk : walks) {
    for (const std::string_view out : walk.out) {
      SCOPED_TRACE(std::string(walk.in) + " " + std::string(out));
      Choose("s");
      ASSERT_TRUE(ModeScreenIsOpen());
      // The main list keeps its cursor when it closes, so each walk first goes up to the top row.
      Choose("uuuuuuuu");
      Choose(walk.in);
      EXPECT_TRUE(walk.isThere());
      Choose(out);
      // A way out may end in a list further in. From the save data screen, x leads to the hub, and
      // two more lead through the main list and out.
      for (int i = 0; i < 3 && ModeScreenIsOpen(); ++i) Choose("x");
      EXPECT_FALSE(ModeScreenIsOpen());
      EXPECT_EQ(ScreenCount(), before);
    }
  }
}

TEST_F(Menus, WaitForTheEndOfTheClosingSequence) {
  ASSERT_TRUE(ReachTitleScreen());
  Choose("sddddddzddddz");
  // Both ends are checked: a sequence that broke off early would pass the second check alone.
  RunFrames(600);
  EXPECT_EQ(FlowGetMode(), kFlowSequence);
  EXPECT_TRUE(RunUntil([] { return FlowGetMode() != kFlowSequence; }));
  Choose("xx");
  EXPECT_FALSE(ModeScreenIsOpen());
}

TEST_F(Menus, LeadBackToAPausedGame) {
  const Walk walks[] = {
      {"", [] { return PauseIsActive(); }, {"s", "z"}},
      {"dz", [] { return ConfigHubIsRunning(); }, {"x", "s"}},
      {"dzz", [] { return PagesScreen().IsRunning(); }, {"xx", "zzzx", "s"}},
      {"dzdz", [] { return PadConfigScreen().IsRunning(); }, {"zx", "s"}},
      {"dzddz", [] { return SettingsScreen().IsRunning(); }, {"zx", "s"}},
      {"ddz", [] { return RankingWrapperIsRunning(); }, {"x", "zx"}},
      {"dddz", [] { return PauseIsActive(); }, {""}},
      {"ddddz", [] { return PauseIsActive(); }, {"z"}},
  };
  ASSERT_TRUE(ReachFlight());
  const int before = ScreenCount();
  for (const Walk& walk : walks) {
    for (const std::string_view out : walk.out) {
      SCOPED_TRACE(std::string(walk.in) + " " + std::string(out));
      Choose("s");
      ASSERT_TRUE(PauseIsActive());
      Choose(walk.in);
      EXPECT_TRUE(walk.isThere());
      Choose(out);
      // Some ways out may have ended the pause already, and START would then pause the game anew.
      if (PauseIsActive()) Choose("s");
      EXPECT_FALSE(PauseIsActive());
      EXPECT_EQ(ScreenCount(), before);
      EXPECT_EQ(GameStateGetStep(), kStepPlay);
    }
  }
}

/// What the player's choices come to while he pulls the stick to the right and presses A.
struct Effects {
  float x, y;
  uint32_t buttons;
  int32_t level, music;

  bool operator==(const Effects&) const = default;
};

class Options : public Menus {
 protected:
  // Runs even when an assertion ended the test early; removing a folder that was never made does
  // nothing.
  ~Options() override { std::filesystem::remove_all(folder_); }

  // Reads the pad slot while three keys are held at once. The frames after the release keep these
  // keys from reaching the screens that the test opens next.
  Effects Try() {
    constexpr SDL_Scancode kKeys[] = {SDL_SCANCODE_DOWN, SDL_SCANCODE_RIGHT, kConfirm};
    for (const SDL_Scancode key : kKeys) Hold(key);
    RunFrames(2);
    const PadFrame pad = PadSlotCopyOutput(0);
    for (const SDL_Scancode key : kKeys) Hold(key, false);
    RunFrames(2);
    return {pad.x, pad.y, pad.buttons, OptGetPlayLevel(), ProfileGetSoundSettings().music};
  }

  // The process id keeps test runs that go on side by side out of each other's folder.
  const std::filesystem::path folder_ = std::filesystem::temp_directory_path() / ("options" + std::to_string(getpid()));
};

TEST_F(Options, HoldAtOnceAndAfterARestart) {
  ASSERT_TRUE(ReachTitleScreen());
  const Effects before = Try();
  ASSERT_EQ(before.buttons & (kPadButtonGun | kPadButtonMissile), uint32_t{kPadButtonGun});

  Choose("sddddddzddz");
  // The l lowers the music. Five downs and r turn one direction round, one more down and r the
  // other, and two more downs and r raise the level by one.
  Choose("ldddddrdrddrz");  // less music, both directions exchanged, harder
  Choose("uzrz");           // A launches missiles
  Choose("zzxx");           // which the screen still knows when it comes back
  const Effects after = Try();
  EXPECT_EQ(after.x, -before.x);
  EXPECT_EQ(after.y, -before.y);
  EXPECT_EQ(after.buttons & (kPadButtonGun | kPadButtonMissile), uint32_t{kPadButtonMissile});
  EXPECT_EQ(after.level, before.level + 1);
  EXPECT_EQ(after.music, before.music - 1);

  console::KeepContentIn(folder_);
  // One z is enough to reach the hub because the main list still stands on the options; three
  // steps down lead to the save data.
  Choose("szdddz");
  Press(kConfirm);
  RunFrames(10);
  while (!ProfileSaveIdle()) RunFrame();
  Choose("xxx");

  ProfileInit();
  PadSlotConfigure(0, ProfileGetPlayerBlock(0));
  // Shows that the fresh profile has lost the choices, so that the last comparison depends on what
  // is loaded.
  EXPECT_NE(Try(), after);
  // The pad slot is not configured again after this, so loading has to bring the choices back to
  // it as well.
  ProfileLoad(false, false);
  while (!ProfileSaveIdle()) RunFrame();
  EXPECT_EQ(Try(), after);
}

}  // namespace
}  // namespace title
