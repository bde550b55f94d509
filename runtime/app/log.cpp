#include "runtime/app/log.h"

#include <spdlog/async.h>
#include <spdlog/sinks/dist_sink.h>
#include <spdlog/sinks/ringbuffer_sink.h>
#include <spdlog/sinks/rotating_file_sink.h>
#include <spdlog/sinks/stdout_color_sinks.h>

#include <memory>
#include <mutex>

#include "runtime/app/cvar.h"

namespace rex {

namespace {

constexpr size_t kRecentLines = 500;
constexpr size_t kFileSize = 4 << 20;
constexpr size_t kOldFiles = 3;

void ApplyLevel();

cvar::Setting<std::string> logFile{"log_file", "Log", "The log's file; empty: one in \"logs\". Next launch.", ""};
cvar::Setting<std::string> logLevel{"log_level", "Log", "trace, debug, info, warn, error or off", "info", ApplyLevel};
cvar::Setting<bool> logVerbose{"log_verbose", "Log", "Log everything, whatever the level", false, ApplyLevel};

void ApplyLevel() {
  const std::string name = logLevel;
  const spdlog::level::level_enum level = spdlog::level::from_str(name);
  const bool unknown = level == spdlog::level::off && name != "off";
  spdlog::set_level(logVerbose ? spdlog::level::trace : unknown ? spdlog::level::info : level);
}

/// Where all categories write to.
struct Sinks {
  std::shared_ptr<spdlog::sinks::ringbuffer_sink_mt> recent =
      std::make_shared<spdlog::sinks::ringbuffer_sink_mt>(kRecentLines);
  std::shared_ptr<spdlog::sinks::dist_sink_mt> all = std::make_shared<spdlog::sinks::dist_sink_mt>(
      std::vector<spdlog::sink_ptr>{std::make_shared<spdlog::sinks::stderr_color_sink_mt>(), recent});
};

Sinks& sinks() {
  static Sinks instance;
  return instance;
}

}  // namespace

spdlog::logger& Log(std::string_view category) {
  static std::mutex mutex;
  std::lock_guard lock(mutex);
  const std::string name(category);
  std::shared_ptr<spdlog::logger> logger = spdlog::get(name);
  if (!logger) {
    if (!spdlog::thread_pool()) spdlog::init_thread_pool(spdlog::details::default_async_q_size, 1);
    logger = std::make_shared<spdlog::async_logger>(name, sinks().all, spdlog::thread_pool());
    spdlog::initialize_logger(logger);
  }
  return *logger;  // spdlog keeps it
}

void InitLogging(const std::filesystem::path& folder, const std::string& name) {
  ApplyLevel();
  spdlog::flush_on(spdlog::level::info);
  const std::string chosen = logFile;
  const std::string path = chosen.empty() ? folder / (name + ".log") : std::filesystem::path(chosen);
  try {
    sinks().all->add_sink(std::make_shared<spdlog::sinks::rotating_file_sink_mt>(path, kFileSize, kOldFiles, true));
  } catch (const spdlog::spdlog_ex& error) {
    Log("core").warn("There is no log file: {}", error.what());
  }
}

void ShutdownLogging() { spdlog::shutdown(); }

std::vector<std::string> RecentLogLines() { return sinks().recent->last_formatted(); }

}  // namespace rex
