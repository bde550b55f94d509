#include "title/engine/console/profile_settings.h"

#include <bit>

#include "runtime/console/achievements.h"
#include "runtime/console/error.h"
#include "runtime/console/user.h"
#include "title/engine/console/system_ui.h"
#include "title/engine/core/sys_state.h"
#include "title/engine/input/active_controller.h"
#include "title/engine/widgets/screen.h"

namespace title {
namespace {

constexpr uint32_t kPicture = 13;  ///< for whoever plays

void PickActive() {
  if (PadGetActiveIndex() < 0 && signinState.signedIn) PadSetActiveIfNone(std::countr_zero(signinState.signedIn));
}

class ProfileSettings : public Screen {
  enum class State { FindUser, RequestSignin, WaitForSignin, Read, Reading, GivePicture, GivingPicture, Done };

  bool StepOpening() override {
    user_ = PadGetActiveIndex();
    if (user_ >= 0) {
      sysState.preferences = {};
      sysState.storage[user_] = {};
      state_ = State::FindUser;
    } else {
      PadSetActiveIfNone(0);
      Decline(0);
    }
    return true;
  }

  bool StepRunning() override {
    switch (state_) {
      case State::FindUser:
        state_ = ProfileActiveIsSignedIn() ? Accept() : State::RequestSignin;
        break;
      case State::RequestSignin:
        signinState.signinRequested = true;
        state_ = State::WaitForSignin;
        break;
      case State::WaitForSignin:
        if (SysUiBusy()) break;
        PickActive();
        if (ProfileActiveIsSignedIn()) {
          state_ = Accept();
        } else {
          Decline(user_);
        }
        break;
      case State::Read:
        state_ = console::XamUserReadProfileSettings(uint32_t(user_), &settings_, &request_) == console::kErrorIoPending
                     ? State::Reading
                     : State::Done;
        break;
      case State::Reading:
        if (!console::HasOverlappedIoCompleted(request_)) break;
        if (request_.status == console::kSuccess) TakeOver();
        state_ = State::GivePicture;
        break;
      case State::GivePicture: {
        const console::Achievement picture{kPicture, console::Achievement::Kind::Picture};
        console::XamWriteAchievements({&picture, 1}, &request_);
        state_ = State::GivingPicture;
        break;
      }
      case State::GivingPicture:
        if (console::HasOverlappedIoCompleted(request_)) state_ = State::Done;
        break;
      case State::Done:
        break;
    }
    return state_ == State::Done;
  }

  State Accept() const {
    ControllerSetClaimed(user_, true);
    return State::Read;
  }
  /// The title goes on without a user: nothing is asked of him any more.
  void Decline(int user) {
    ControllerSetClaimed(user, true);
    signinState.signedOut |= 1u << user;
    signinState.prompted |= 1u << user;
    state_ = State::Done;
  }

  void TakeOver() {
    using Difficulty = SysState::Preferences::Difficulty;
    constexpr uint32_t kLow = 1, kHigh = 2, kVibrationOn = 3;
    SysState::Preferences& own = sysState.preferences;
    own.difficulty = settings_.difficulty == 1   ? Difficulty::Easy
                     : settings_.difficulty == 2 ? Difficulty::Hard
                                                 : Difficulty::Normal;
    own.sensitivity = settings_.sensitivity == kLow ? 0 : settings_.sensitivity == kHigh ? 2 : 1;
    own.hasVibration = settings_.vibration == kVibrationOn;
  }

  State state_ = State::Done;
  int user_ = -1;
  console::ProfileSettings settings_;
  console::Overlapped request_;
};
ProfileSettings profileSettings;

}  // namespace

void ProfileSettingsStart() {
  PickActive();
  profileSettings.Open();
}
bool ProfileSettingsIdle() { return !profileSettings.IsOpen(); }
bool ProfileActiveIsSignedIn() { return ProfileIsSignedIn(PadGetActiveIndex()); }

}  // namespace title
