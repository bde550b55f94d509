// Brings a camera view up to date: where its camera stands, what it sees, and its matrices.
#pragma once

#include "title/engine/world/view.h"

namespace title {

/// Leaves a view that is free as it is.
void ViewUpdate(ViewRecord& view);

}  // namespace title
