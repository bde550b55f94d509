// What the title knows about its console and its players.
#pragma once

#include <cstdint>
#include <optional>

namespace title {

struct SysState {
  int32_t startCount = 12;
  bool hasSwappedButtons = false;  ///< B confirms, A cancels
  bool isStarted = false;

  /// How the active player likes to play, as his console knows it.
  struct Preferences {
    enum class Difficulty { Normal, Easy, Hard };
    Difficulty difficulty = Difficulty::Normal;
    uint32_t sensitivity = 1;  ///< as in ControlSettings
    bool hasVibration = true;
  };
  Preferences preferences;

  uint32_t events = 0;         ///< SigninEvent bits of this frame
  bool isConnected = false;    ///< to the console's network
  bool isLinked = true;        ///< its cable is plugged in
  bool playsOwnMusic = false;  ///< the player's, in place of the title's

  struct Storage {
    uint32_t device = 0;           ///< 0: none
    std::optional<uint32_t> save;  ///< checksum of the player's save, as the title last read or wrote it
  };
  Storage storage[4];  ///< by controller
};
extern SysState sysState;

/// One bit for each controller, 0 to 3.
using UserMask = uint32_t;

struct SigninState {
  UserMask signedIn;     ///< at the last look
  UserMask live;         ///< signed in to LIVE
  UserMask watched;      ///< players whose sign-out matters
  UserMask signedOut;    ///< watched players who have signed out
  UserMask prompted;     ///< those who were told so
  bool systemUiActive;   ///< the console's own interface is on the screen
  bool signinRequested;  ///< asks the monitor to show the console's sign-in interface
};
extern SigninState signinState;

}  // namespace title
