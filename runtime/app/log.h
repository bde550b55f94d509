// The log: a logger for each category, all to the console and, once its folder is known, to a file.
#pragma once

#include <spdlog/spdlog.h>

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/guest/format.h"

namespace rex {

/// `rex::Log("cpu").warn("...", ...)`: the logger of a category.
spdlog::logger& Log(std::string_view category);

/// Takes the level from the settings, and writes to the file that `log_file` names or to one in the folder. What was
/// logged before is in it too.
void InitLogging(const std::filesystem::path& folder, const std::string& name);
std::filesystem::path LogFile();  ///< empty when there is none
/// Writes what is still on its way. Nothing is logged afterwards.
void ShutdownLogging();

std::vector<std::string> RecentLogLines();

}  // namespace rex
