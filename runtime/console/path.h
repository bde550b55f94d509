// Where the title's paths lie on the host.
#pragma once

#include <filesystem>
#include <string_view>

namespace console {

/// The place that a path ("game:\data\a.bin") names on the host, whether something is there or not. Empty, with
/// kErrorPathNotFound or kErrorAccessDenied, when it lies in no root or in none that may be written. A link that the
/// user put into a folder is followed for reading; what is written always stays in the root. `isSafe`: see
/// MountSafeRoot.
std::filesystem::path HostPath(std::string_view path, bool forWriting, bool* isSafe = nullptr);

}  // namespace console
