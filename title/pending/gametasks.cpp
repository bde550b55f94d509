#include "title/gametasks/message_cues.h"

namespace title {

bool MsgCuePlay(uint32_t) { return false; }

}  // namespace title
