#include <algorithm>

#include "sample/sample.h"
#include "title/tasks/environment_tables.h"

namespace sample {
namespace {

/// One environment without lights of its own holds everywhere.
const Step kEnvironments{"environments", [](Folder&) {
                           title::environmentPresets[0].environment.lights[0].light = title::kNoLight;
                           std::ranges::fill(title::environmentOverrides, &title::environmentPresets[0]);
                         }};

}  // namespace
}  // namespace sample
