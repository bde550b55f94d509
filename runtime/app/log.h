// The log: one logger for each category, to the console and to a file in "logs".
#pragma once

#include <spdlog/spdlog.h>

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

#include "runtime/guest/format.h"

namespace rex {

using LogCategory = int;

/// The same name gives the same category.
LogCategory RegisterLogCategory(std::string_view name);
/// The category's logger; null while there is none.
spdlog::logger* GetLoggerRaw(LogCategory category);

/// Console only, until InitLogging knows the folder.
void InitEarlyLogging();
/// Reads `log_file`, `log_level` and `log_verbose`; the file rotates.
void InitLogging(const std::filesystem::path& folder, const std::string& name);
void ShutdownLogging();

/// `rex::Log("cpu").warn("...", ...)`: the logger of a category, for code that logs now and then.
spdlog::logger& Log(std::string_view category);

}  // namespace rex
