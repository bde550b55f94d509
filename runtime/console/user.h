// The users of the console, one for each controller. They are all the same person: signed in locally, on the first
// controller from the start, and on the others when the title asks. Nobody is signed in to LIVE.
#pragma once

#include <cstdint>

#include "runtime/console/error.h"
#include "runtime/console/overlapped.h"

namespace console {

inline constexpr uint32_t kMaxUsers = 4;
inline constexpr uint32_t kOnlyPerson = 0;  ///< who they all are, in the files that tell whose something is

enum class SigninState : uint32_t { NotSignedIn, SignedInLocally, SignedInToLive };

SigninState XamUserGetSigninState(uint32_t user);

struct SigninInfo {
  uint64_t xuid;
  uint32_t flags;  ///< 1: may use LIVE, 2: guest
  SigninState state;
};

/// `onlineOnly` asks for the user's identity on LIVE. Returns the error.
uint32_t XamUserGetSigninInfo(uint32_t user, bool onlineOnly, SigninInfo* info);
/// What a user may do on LIVE. Returns the error.
uint32_t XamUserCheckPrivilege(uint32_t user, uint32_t privilege, bool* granted);
/// Friends are known by the network only.
bool XamUserAreUsersFriends(uint32_t user, uint64_t xuid);
/// Signs the person in on every controller where nobody is. Returns the error.
uint32_t XamShowSigninUI(uint32_t panes);

/// How a user likes to play. 0 is the usual, where nothing else is told.
struct ProfileSettings {
  uint32_t difficulty = 0;   ///< 1: easy, 2: hard
  uint32_t sensitivity = 0;  ///< 1: low, 2: high
  uint32_t vibration = 3;    ///< 3: on
};
/// kErrorIoPending, or the error.
uint32_t XamUserReadProfileSettings(uint32_t user, ProfileSettings* settings, Overlapped* overlapped);

/// What a user's friends are told that he does, in the title's own numbers.
enum UserContext : uint32_t { kContextDetail = 1, kContextPresence = 0x8001 };
void XamUserSetContext(uint32_t user, UserContext context, uint32_t value);
uint32_t XamUserGetContext(uint32_t user, UserContext context);

enum GameRegion : uint32_t { kRegionNorthAmerica = 0x00FF, kRegionJapan = 0x0101 };
uint32_t XGetGameRegion();
enum Language : uint32_t { kLanguageEnglish = 1, kLanguageJapanese = 2 };
uint32_t XGetLanguage();

/// For the system services: signs a user in or out, and tells the title.
void SetSigninState(uint32_t user, SigninState state);

}  // namespace console
