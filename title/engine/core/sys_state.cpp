/*
 * Gives the global state its storage; signinState has no initialisers and starts as zeros.
 */
#include "title/engine/core/sys_state.h"

namespace title {

SysState sysState;
SigninState signinState;

}  // namespace title
