// Reads files before they are needed, so that no frame stands still for one that has to be there at once.
#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <string_view>

namespace title {

/// In the background. The file is kept for the next FileRequest that loads it. `look` sees it as soon as it's there,
/// and may read more ahead. Nothing happens when there is no such file.
void FileReadAhead(std::string_view name, std::function<void(std::span<const uint8_t> bytes)> look = {});
/// Gives back what nobody has loaded.
void FileReadAheadEnd();

/// For tests: how many files were read while the title stood still for them.
int FileWaitCount();

}  // namespace title
