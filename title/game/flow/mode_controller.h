// Leads the title from mode to mode: loading, front screens, play, and the notice of an error.
#pragma once

namespace title {

void ModeTaskCreate();

}  // namespace title
