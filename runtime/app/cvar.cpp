/*
 * Keeps the named settings and decides where their values come from: the default, then the
 * settings file, then the environment or the command line, each holding over the one before. Flags
 * may be registered before or after the file and the arguments are read, because both are kept in
 * the registry and looked up again for a new flag. One mutex guards all of it. The helpers that
 * touch the registry count on their caller to hold it, except UpdateAll, which takes it itself and
 * must be called without it.
 */
#include "runtime/app/cvar.h"

#include <fmt/format.h>
#include <toml++/toml.h>

#include <algorithm>
#include <charconv>
#include <cstdlib>
#include <map>
#include <sstream>
#include <stdexcept>
#include <system_error>

#include "runtime/app/filesystem.h"
#include "runtime/app/log.h"

namespace rex::cvar {

namespace {

namespace fs = std::filesystem;

struct Flag {
  FlagEntry entry;
  /// The settings file's value while the command line or the environment holds over it.
  std::optional<std::string> kept;
};

struct Registry {
  std::mutex mutex;
  // The transparent comparison lets a string_view be looked up without making a string of it.
  std::map<std::string, Flag, std::less<>> flags;
  std::map<std::string, std::string, std::less<>> options;  ///< of the command line
  std::vector<std::string> otherArguments;
  bool saveHasFailed = false;
  toml::table file;  ///< as it was read; a setting may be registered later, and what none takes is written back
};

// Settings outlive every other global object.
Registry& registry() {
  static Registry& instance = *new Registry;
  return instance;
}

// The command line is asked before the environment, where a setting called "width" is
// SKYREND_WIDTH.
std::optional<std::string> Override(const std::string& name) {
  const auto option = registry().options.find(name);
  if (option != registry().options.end()) return option->second;

  std::string variable = "SKYREND_" + name;
  std::transform(variable.begin(), variable.end(), variable.begin(), [](unsigned char c) { return std::toupper(c); });
  if (const char* text = std::getenv(variable.c_str())) return text;
  return std::nullopt;
}

void ApplyOverride(Flag& flag) {
  const std::optional<std::string> text = Override(flag.entry.name);
  if (!text) return;
  // Only the first override stores the value beneath it. At a second call the flag already holds
  // the override, which would otherwise be saved as if it came from the file.
  if (!flag.kept) flag.kept = flag.entry.format();
  if (!flag.entry.parse(*text)) Log("core").warn("{} can't be \"{}\"", flag.entry.name, *text);
}

// The types must match exactly: a number with a fraction, a list or a missing name gives nothing,
// and the default stays.
std::optional<std::string> TextInFile(const std::string& name) {
  const auto node = registry().file[name];
  if (const auto value = node.value_exact<bool>()) return Format(*value);
  if (const auto value = node.value_exact<int64_t>()) return std::to_string(*value);
  return node.value_exact<std::string>();
}

// The order sets the rank, as each step writes over the one before. The kept value is cleared
// first so that ApplyOverride stores the one just read from the file.
void TakeInitialValue(Flag& flag) {
  flag.kept.reset();
  flag.entry.parse(flag.entry.default_text);
  if (const auto text = TextInFile(flag.entry.name)) flag.entry.parse(*text);
  ApplyOverride(flag);
}

void UpdateAll(void (*update)(Flag&)) {
  // Callbacks are copied and run after the lock is released. One that reads or sets a flag would
  // otherwise wait for the mutex its own thread holds.
  std::vector<std::function<void()>> changed;
  {
    std::lock_guard lock(registry().mutex);
    for (auto& [name, flag] : registry().flags) {
      const std::string before = flag.entry.format();
      update(flag);
      if (flag.entry.changed && flag.entry.format() != before) changed.push_back(flag.entry.changed);
    }
  }
  for (const auto& callback : changed) callback();
}

// A name that isn't registered yet doesn't count as a switch.
bool IsSwitch(const std::string& name) {
  const auto flag = registry().flags.find(name);
  return flag != registry().flags.end() && flag->second.entry.type == FlagType::Bool;
}

toml::table ReadSettings(const fs::path& path) {
  // Some 30,000 parts of a key are more than the stack holds of the parser's calls.
  constexpr uintmax_t kLargestFile = 16 << 10;
  if (fs::file_size(path) > kLargestFile) throw std::runtime_error("it is longer than settings are");
  try {
    return toml::parse_file(path.string());
  } catch (const toml::parse_error& error) {
    throw std::runtime_error(fmt::format("line {}: {}", error.source().begin.line, error.description()));
  }
}

void KeepAside(const fs::path& path) {
  fs::path aside = path.string() + ".damaged";
  // Earlier damaged files are kept: the names tried end in .damaged, .damaged2, .damaged3 and so
  // on until one is free.
  for (int i = 2; fs::exists(aside); ++i) aside = path.string() + ".damaged" + std::to_string(i);
  std::error_code error;
  fs::rename(path, aside, error);
  Log("core").warn("Default settings hold; the damaged file {}", error ? "stays" : "is now " + aside.string());
}

void Insert(toml::table& table, const Flag& flag) {
  // While an override holds, the value beneath it is written, so an option given for one run
  // doesn't end up in the file.
  const std::string text = flag.kept.value_or(flag.entry.format());
  switch (flag.entry.type) {
    case FlagType::Bool:
      table.insert_or_assign(flag.entry.name, Parse<bool>(text).value());
      break;
    case FlagType::Int32:
      table.insert_or_assign(flag.entry.name, Parse<int32_t>(text).value());
      break;
    case FlagType::String:
      table.insert_or_assign(flag.entry.name, text);
      break;
  }
}

}  // namespace

template <>
std::optional<bool> Parse(std::string_view text) {
  // Every text gives a value: these three mean true and all others, the empty one included, false.
  return text == "1" || text == "yes" || text == "true";
}

template <>
std::optional<int32_t> Parse(std::string_view text) {
  int32_t value;
  const auto result = std::from_chars(text.data(), text.data() + text.size(), value);
  // Empty text, a leading plus sign and numbers beyond 32 bits, such as 3000000000, end here.
  if (result.ec != std::errc()) return std::nullopt;
  return value;
}

template <>
std::optional<std::string> Parse(std::string_view text) {
  return std::string(text);
}

std::string Format(bool value) { return value ? "true" : "false"; }
std::string Format(int32_t value) { return std::to_string(value); }
std::string Format(const std::string& value) { return value; }

bool RegisterFlag(FlagEntry entry) {
  std::lock_guard lock(registry().mutex);
  // Copied first, because the entry is moved from on the next line.
  const std::string name = entry.name;
  const auto [flag, added] = registry().flags.try_emplace(name, Flag{std::move(entry)});
  // A second flag of the same name changes nothing, and false is returned. The changed callback
  // isn't called for the initial value.
  if (added) TakeInitialValue(flag->second);
  return added;
}

void UnregisterFlag(std::string_view name) {
  std::lock_guard lock(registry().mutex);
  const auto flag = registry().flags.find(name);
  if (flag != registry().flags.end()) registry().flags.erase(flag);
}

bool SetFlagByName(std::string_view name, std::string_view text) {
  std::function<void()> changed;
  {
    std::lock_guard lock(registry().mutex);
    const auto flag = registry().flags.find(name);
    if (flag == registry().flags.end() || !flag->second.entry.parse(text)) return false;
    // A value set while the program runs replaces the override for good and is what SaveConfig
    // writes.
    flag->second.kept.reset();
    changed = flag->second.entry.changed;
  }
  // Called after the lock is released, and even if the new value equals the old one, unlike in
  // UpdateAll.
  if (changed) changed();
  return true;
}

std::optional<std::string> GetFlagByName(std::string_view name) {
  std::lock_guard lock(registry().mutex);
  const auto flag = registry().flags.find(name);
  if (flag == registry().flags.end()) return std::nullopt;
  return flag->second.entry.format();
}

std::vector<FlagEntry> ListFlags() {
  std::vector<FlagEntry> entries;
  {
    std::lock_guard lock(registry().mutex);
    for (const auto& [name, flag] : registry().flags) entries.push_back(flag.entry);
  }
  // The map yields the entries by name, and a stable sort keeps that order within each category.
  std::stable_sort(entries.begin(), entries.end(), [](auto& a, auto& b) { return a.category < b.category; });
  return entries;
}

void ParseCommandLine(const std::vector<std::string>& arguments) {
  {
    std::lock_guard lock(registry().mutex);
    for (auto argument = arguments.begin(); argument != arguments.end(); ++argument) {
      if (!argument->starts_with("--")) {
        registry().otherArguments.push_back(*argument);
        continue;
      }
      // Without an equals sign this is the argument's length, and the name then runs to its end.
      // In "--width=800" it is 7, so the name is the five letters from 2.
      const size_t equals = std::min(argument->find('='), argument->size());
      const std::string name = argument->substr(2, equals - 2);
      const auto next = argument + 1;
      if (equals < argument->size()) {
        registry().options[name] = argument->substr(equals + 1);
      } else if (next != arguments.end() && !next->starts_with("--") && !IsSwitch(name)) {
        // "--width 800" takes two arguments. A switch leaves the next one alone, which works only
        // for flags that are registered before this call.
        registry().options[name] = *next;
        argument = next;
      } else {
        registry().options[name] = "true";
      }
    }
  }
  // Outside the block above, because UpdateAll locks the mutex again.
  ApplyOverrides();
}

std::vector<std::string> UnusedArguments() {
  std::lock_guard lock(registry().mutex);
  std::vector<std::string> unused = registry().otherArguments;
  for (const auto& [name, value] : registry().options) {
    // What counts is which flags exist now, so the answer is complete only once all of them are
    // registered.
    if (!registry().flags.contains(name)) unused.push_back("--" + name);
  }
  return unused;
}

void ApplyOverrides() { UpdateAll(ApplyOverride); }

void LoadConfig(const fs::path& path) {
  toml::table table;
  filesystem::RemoveUnfinished(path);
  if (std::error_code error; fs::exists(path, error)) {
    try {
      table = ReadSettings(path);
    } catch (const std::exception& error) {
      Log("core").warn("{}: {}", path.string(), error.what());
      // The table is still empty here, so defaults hold, and moving the file away keeps a later
      // save from writing over it.
      KeepAside(path);
    }
  }
  {
    std::lock_guard lock(registry().mutex);
    registry().file = std::move(table);
  }
  UpdateAll(TakeInitialValue);
}

bool SaveConfig(const fs::path& path) {
  std::lock_guard lock(registry().mutex);
  // The flags go into the table that was read, so entries no flag has claimed are written back
  // with them.
  for (const auto& [name, flag] : registry().flags) Insert(registry().file, flag);
  std::ostringstream text;
  // The whole text is made before the file is touched.
  text << registry().file << '\n';
  try {
    filesystem::ReplaceFile(path, text.str());
    registry().saveHasFailed = false;
  } catch (const std::system_error& error) {
    Log("core").warn("Settings aren't saved: {}", error.what());
    // Remembered until a save succeeds, so that DescribeSaveProblem can tell the user later.
    registry().saveHasFailed = true;
  }
  return !registry().saveHasFailed;
}

std::string DescribeSaveProblem() {
  std::lock_guard lock(registry().mutex);
  return registry().saveHasFailed ? "Settings can't be saved here. They are lost when you quit." : "";
}

}  // namespace rex::cvar
