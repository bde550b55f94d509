// Says what happened to a controller or a player.
#pragma once

namespace title {

void InfoScreenClose();

}  // namespace title
