/*
 * A state machine that finds the first player, waits for his settings and then resets and loads
 * his profile. StepRunning makes at most one change of state per call, and returns true when the
 * profile is idle in the last state. If the player found turns out not to be signed in, the search
 * begins again.
 */
#include "title/game/menus/press_start_screen.h"

#include "title/engine/console/invites.h"
#include "title/engine/console/profile_settings.h"
#include "title/engine/input/active_controller.h"
#include "title/engine/input/pad.h"
#include "title/engine/sound/sound.h"
#include "title/engine/widgets/screen.h"
#include "title/game/menus/presence.h"
#include "title/game/saves/profile.h"

namespace title {
namespace {

class PressStartScreen : public Screen {
  enum class State { FindsPlayer, SignsIn, LoadsProfile };

  bool StepOpening() override {
    state_ = State::FindsPlayer;
    return true;
  }

  bool StepRunning() override {
    switch (state_) {
      case State::FindsPlayer:
        if (!FindPlayer()) break;
        PadAssignActiveController(0);
        ProfileSettingsStart();
        state_ = State::SignsIn;
        break;
      case State::SignsIn:
        // Settings and saves must both have come to rest before the profile is reset and loaded
        // below.
        if (!ProfileSettingsIdle() || !ProfileSaveIdle()) break;
        if (PadGetActiveIndex() >= 0 && !ProfileActiveIsSignedIn()) {
          state_ = State::FindsPlayer;
          break;
        }
        LiveUpdatePresence(kActiveController);
        PadAssignActiveController(0);
        ProfileResetFromSystem();
        // With no active player, an index of -1, the check above lets the step through but nothing
        // is loaded here. The last state then waits for an idle profile all the same.
        if (ProfileActiveIsSignedIn()) ProfileLoad(true, false);
        state_ = State::LoadsProfile;
        break;
      case State::LoadsProfile:
        return ProfileSaveIdle();
    }
    return false;
  }

  static bool FindPlayer() {
    // A player who is still active but not signed in is dropped and the four controllers are
    // released, so the search starts with nobody chosen.
    if (const int active = PadGetActiveIndex(); active >= 0 && !ProfileIsSignedIn(active)) {
      PadSetActiveIfNone(-1);
      for (int controller = 0; controller < 4; ++controller) ControllerSetClaimed(controller, false);
    }
    int controller = InviteReadyUser();  // he needn't press anything
    if (controller < 0) {
      controller = PadFindStartController();
      if (controller < 0) return false;
      // Belongs to the button: a player who comes by an invitation is taken without the sound.
      SndPlayWhilePaused(kSoundJoin);
    }
    PadSetActiveIfNone(controller);
    return true;
  }

  State state_ = State::FindsPlayer;
};
PressStartScreen pressStartScreen;

}  // namespace

void PressStartScreenOpen() { pressStartScreen.Open(); }
void PressStartScreenClose() { pressStartScreen.Close(); }
bool PressStartScreenIsOpen() { return pressStartScreen.IsOpen(); }

}  // namespace title
