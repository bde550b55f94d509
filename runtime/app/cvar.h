// The settings registry: typed settings with a category and a description, set from the settings file, the environment
// and the command line, and by the menus while the program runs. Safe to use from any thread.
#pragma once

#include <atomic>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace rex::cvar {

enum class FlagType { Bool, Int32, String };

/// The category of settings that menus leave out: they only count when they are given at the start, or change nothing.
constexpr const char* kNotInMenus = "";

/// `parse` and `format` run inside the registry and can't call it.
struct FlagEntry {
  std::string name;
  FlagType type = FlagType::String;
  std::string category;
  std::string description;
  std::function<bool(std::string_view text)> parse;  ///< stores the value; false: the text is refused, the value stays
  std::function<std::string()> format;
  std::function<void()> changed;  ///< may be empty; called on the thread that set a new value
  std::string default_text;
};

/// The setting takes its value from the command line, the environment, the settings file or its default: the first that
/// names it. False when the name is taken.
bool RegisterFlag(FlagEntry entry);
void UnregisterFlag(std::string_view name);
/// False when there is no such setting or it refuses the text.
bool SetFlagByName(std::string_view name, std::string_view text);
std::optional<std::string> GetFlagByName(std::string_view name);
std::vector<FlagEntry> ListFlags();  ///< by category and name

/// Texts of values. A bool is true for "1", "yes" and "true" and accepts any text; a number ends at the first character
/// that is no digit.
template <class T>
std::optional<T> Parse(std::string_view text);
template <>
std::optional<bool> Parse(std::string_view text);
template <>
std::optional<int32_t> Parse(std::string_view text);
template <>
std::optional<std::string> Parse(std::string_view text);
std::string Format(bool value);
std::string Format(int32_t value);
std::string Format(const std::string& value);

/// Current value of a registered setting: bool, int32_t or std::string. A name that isn't registered gives false, 0 or
/// the empty text.
template <class T>
T Query(std::string_view name) {
  return Parse<T>(GetFlagByName(name).value_or("")).value_or(T{});
}

/// Takes `--name=value`, `--name value` and, for switches, `--name`. The environment gives `SKYREND_NAME=value`; the
/// command line holds over it, and both hold over the settings file.
void ParseCommandLine(const std::vector<std::string>& arguments);
/// What no setting took from the command line.
std::vector<std::string> UnusedArguments();
/// Gives the settings that the command line or the environment names that value again. The settings file keeps the one
/// they had.
void ApplyOverrides();

/// Reads the settings file; what it doesn't name has its default. A file that can't be read is kept aside.
void LoadConfig(const std::filesystem::path& path);
/// Writes every setting to the settings file, which is replaced in one step, and keeps what else was in the file. False
/// when it can't be written or is write-protected.
bool SaveConfig(const std::filesystem::path& path);
/// For the user, while the last SaveConfig has failed; else empty.
std::string DescribeSaveProblem();

/// A setting that lives where it is used: `cvar::Setting<bool> vsync{"vsync", "GPU", "Wait for the monitor", true};`
template <class T>
class Setting {
 public:
  Setting(const std::string& name, const std::string& category, const std::string& description, const T& initial,
          std::function<void()> changed = {})
      : name_(name) {
    registered_ = RegisterFlag({name, kType, category, description, [this](std::string_view text) { return Set(text); },
                                [this] { return Format(Get()); }, std::move(changed), Format(initial)});
  }
  ~Setting() {
    if (registered_) UnregisterFlag(name_);
  }
  Setting(const Setting&) = delete;

  const std::string& Name() const { return name_; }
  T Get() const {
    if constexpr (kIsText) {
      std::lock_guard lock(mutex_);
      return value_;
    } else {
      return value_;
    }
  }
  operator T() const { return Get(); }

 private:
  static constexpr bool kIsText = std::is_same_v<T, std::string>;
  static constexpr FlagType kType = kIsText                   ? FlagType::String
                                    : std::is_same_v<T, bool> ? FlagType::Bool
                                                              : FlagType::Int32;

  bool Set(std::string_view text) {
    const std::optional<T> value = Parse<T>(text);
    if (!value) return false;
    std::lock_guard lock(mutex_);
    value_ = *value;
    return true;
  }

  const std::string name_;
  bool registered_;
  mutable std::mutex mutex_;
  std::conditional_t<kIsText, T, std::atomic<T>> value_{};
};

}  // namespace rex::cvar
