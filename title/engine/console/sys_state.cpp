#include "title/engine/console/sys_state.h"

namespace title {

SysState sysState;

}  // namespace title
