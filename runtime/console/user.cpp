#include "runtime/console/user.h"

#include <pwd.h>
#include <unistd.h>

namespace console {
namespace {

constexpr size_t kLongestName = 15;

std::string HostUserName() {
  const passwd* entry = getpwuid(geteuid());
  return entry ? std::string(entry->pw_name).substr(0, kLongestName) : "Player";
}

}  // namespace

SigninState XamUserGetSigninState(uint32_t user) { return user == 0 ? SigninState::Local : SigninState::None; }

uint32_t XamUserGetSigninInfo(uint32_t user, bool onlineOnly, SigninInfo* info) {
  const SigninState state = XamUserGetSigninState(user);
  if (state == SigninState::None || onlineOnly) return kErrorNoSuchUser;
  static const std::string name = HostUserName();
  *info = {.state = state, .name = name};
  return kSuccess;
}

uint32_t XamUserCheckPrivilege(uint32_t user, uint32_t /*privilege*/, bool* granted) {
  *granted = false;
  return XamUserGetSigninState(user) == SigninState::None ? kErrorNotLoggedOn : kSuccess;
}

}  // namespace console
