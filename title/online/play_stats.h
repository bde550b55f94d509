// How long and how often the title was played.
#pragma once

namespace title {

void PlayStatsAddPlayTime();

}  // namespace title
