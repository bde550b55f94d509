/*
 * Gives each category an asynchronous logger. The loggers share one queue and one writer thread,
 * which passes lines to stderr, to a ring of recent lines and to the log file. Lines logged before
 * InitLogging opens the file are held back in the file sink. At exit ShutdownLogging lets the
 * writer finish what is queued.
 */
#include "runtime/app/log.h"

#include <spdlog/async.h>
#include <spdlog/details/log_msg_buffer.h>
#include <spdlog/sinks/base_sink.h>
#include <spdlog/sinks/dist_sink.h>
#include <spdlog/sinks/ringbuffer_sink.h>
#include <spdlog/sinks/rotating_file_sink.h>
#include <spdlog/sinks/stdout_color_sinks.h>

#include <cstdlib>
#include <map>
#include <memory>
#include <mutex>
#include <utility>

#include "runtime/app/cvar.h"

namespace rex {

namespace {

// When this many lines wait, a thread that logs is held up until there is room.
constexpr size_t kQueue = 8192;
constexpr size_t kRecentLines = 500;
// 4 << 20 is 4 MiB; with the three old files the logs take about 16 MiB.
constexpr size_t kFileSize = 4 << 20;
constexpr size_t kOldFiles = 3;

void ApplyLevel();

cvar::Setting<std::string> logFile{"log_file", "Log", "The log's file; empty: one in \"logs\". Next launch.", ""};
cvar::Setting<std::string> logLevel{"log_level", "Log", "trace, debug, info, warn, error or off", "info", ApplyLevel};
cvar::Setting<bool> logVerbose{"log_verbose", "Log", "Log everything, whatever the level", false, ApplyLevel};

/// Keeps the first lines until the file is known, and writes them into it.
class FileSink final : public spdlog::sinks::base_sink<std::mutex> {
 public:
  // The base class holds the same mutex around sink_it_, so no new line gets in between the held
  // ones, and the inner sink needs no lock.
  void Open(const std::filesystem::path& path) {
    std::lock_guard lock(mutex_);
    // The last argument starts a fresh file at each launch. If opening throws, file_ and path_
    // stay empty and the held lines are kept.
    file_ = std::make_unique<spdlog::sinks::rotating_file_sink_st>(path, kFileSize, kOldFiles, true);
    path_ = path;
    for (const spdlog::details::log_msg& line : first_) file_->log(line);
    first_.clear();
  }
  std::filesystem::path Path() {
    std::lock_guard lock(mutex_);
    return path_;
  }

 protected:
  void sink_it_(const spdlog::details::log_msg& line) override {
    if (file_) {
      file_->log(line);
    } else if (first_.size() < kRecentLines) {
      first_.emplace_back(line);
    }
  }
  void flush_() override {
    if (file_) file_->flush();
  }

 private:
  std::unique_ptr<spdlog::sinks::sink> file_;
  std::filesystem::path path_;
  // The buffer type owns its text; a plain log_msg only points to the caller's.
  std::vector<spdlog::details::log_msg_buffer> first_;
};

struct Logs {
  std::shared_ptr<spdlog::sinks::ringbuffer_sink_mt> recent =
      std::make_shared<spdlog::sinks::ringbuffer_sink_mt>(kRecentLines);
  std::shared_ptr<FileSink> file = std::make_shared<FileSink>();
  std::shared_ptr<spdlog::sinks::dist_sink_mt> sinks = std::make_shared<spdlog::sinks::dist_sink_mt>(
      std::vector<spdlog::sink_ptr>{std::make_shared<spdlog::sinks::stderr_color_sink_mt>(), recent, file});

  std::mutex mutex;
  // A single thread keeps the lines in the order of the queue.
  std::shared_ptr<spdlog::details::thread_pool> writer = std::make_shared<spdlog::details::thread_pool>(kQueue, 1);
  std::map<std::string, std::shared_ptr<spdlog::logger>, std::less<>> loggers;
  spdlog::level::level_enum level = spdlog::level::info;
};

// Never destroyed: threads of the title may log until the process is gone.
Logs& logs() {
  static Logs& instance = []() -> Logs& {
    std::atexit(ShutdownLogging);
    return *new Logs;
  }();
  return instance;
}

spdlog::level::level_enum ChosenLevel() {
  if (logVerbose) return spdlog::level::trace;
  const std::string name = logLevel;
  const spdlog::level::level_enum level = spdlog::level::from_str(name);
  // from_str also answers off for a name it doesn't know, so "inf" gives info and only "off"
  // itself silences the log.
  return level == spdlog::level::off && name != "off" ? spdlog::level::info : level;
}

void ApplyLevel() {
  std::lock_guard lock(logs().mutex);
  // Stored as well, for loggers that are made later.
  logs().level = ChosenLevel();
  for (const auto& [name, logger] : logs().loggers) logger->set_level(logs().level);
}

}  // namespace

spdlog::logger& Log(std::string_view category) {
  std::lock_guard lock(logs().mutex);
  const auto known = logs().loggers.find(category);
  if (known != logs().loggers.end()) return *known->second;

  const std::string name(category);
  auto logger = std::make_shared<spdlog::async_logger>(name, logs().sinks, logs().writer);
  logger->set_level(logs().level);
  // Lines below info may stay in the file's buffer until a more important one flushes them.
  logger->flush_on(spdlog::level::info);
  // Loggers are never removed from the map, so the reference stays valid.
  return *logs().loggers.emplace(name, std::move(logger)).first->second;
}

void InitLogging(const std::filesystem::path& folder, const std::string& name) {
  ApplyLevel();
  const std::string chosen = logFile;
  try {
    logs().file->Open(chosen.empty() ? folder / (name + ".log") : std::filesystem::path(chosen));
  } catch (const spdlog::spdlog_ex& error) {
    // The warning still reaches stderr and the recent lines.
    Log("core").warn("There is no log file: {}", error.what());
  }
}

void ShutdownLogging() {
  // Declared before the lock and so destroyed after it: the wait for the writer thread happens
  // with the mutex free. A second call swaps in nothing and does no harm.
  std::shared_ptr<spdlog::details::thread_pool> writer;  // ends once it has written everything
  std::lock_guard lock(logs().mutex);
  writer.swap(logs().writer);
}

std::filesystem::path LogFile() { return logs().file->Path(); }

std::vector<std::string> RecentLogLines() { return logs().recent->last_formatted(); }

}  // namespace rex
