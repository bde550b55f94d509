// What the title knows about its console.
#pragma once

#include <cstdint>

namespace title {

struct SysState {
  struct Storage {
    uint32_t device = 0;      ///< 0: none
    bool wasUsed = false;     ///< for the player's save, since the title started
  };
  Storage storage[4];         ///< by controller
  uint32_t events = 0;        ///< SigninEvent bits of this frame

  int32_t regionClass = 0;
  int32_t languageClass = 1;  ///< 0: the language that the title was written in
  int32_t startCount = 12;
  bool hasSwappedButtons = false;  ///< B confirms, A cancels
  bool isStarted = false;
  bool isConnected = false;  ///< to the console's network
};
extern SysState sysState;

}  // namespace title
