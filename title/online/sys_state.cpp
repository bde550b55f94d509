#include "title/online/sys_state.h"

namespace title {

SysState sysState;

}  // namespace title
