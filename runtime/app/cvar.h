// The settings registry: typed settings with a category and a description, set from the settings file, the environment
// and the command line, and by the menus while the program runs. Safe to use from any thread.
#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace rex::cvar {

enum class FlagType { Bool, Int32, UInt32, Double, String, Command };

struct FlagEntry {
  std::string name;
  FlagType type = FlagType::String;
  std::string category;
  std::string description;
  std::function<bool(std::string_view text)> parse;  ///< stores the value; false: the text is refused, the value stays
  std::function<std::string()> format;
  std::function<void()> changed;  ///< may be empty; called after a new value was stored
  std::string default_text;
};

/// The setting's index; nothing when the name is taken or the entry is incomplete.
std::optional<size_t> RegisterFlag(FlagEntry entry);
void UnregisterFlag(std::string_view name);
bool SetFlagByName(std::string_view name, std::string_view text);
std::optional<std::string> GetFlagByName(std::string_view name);
std::vector<FlagEntry> ListFlags();  ///< by category and name

/// Current value of a registered setting: bool, int32_t, uint32_t, double or std::string. A name that isn't registered
/// gives false, 0 or the empty text.
template <class T>
T Query(std::string_view name);

/// Reads the settings file. One that can't be read or understood is kept aside and doesn't stop the start.
bool LoadConfig(const std::filesystem::path& path);
/// Writes every setting to the settings file, which is replaced in one step.
bool SaveConfig(const std::filesystem::path& path);

/// Takes `--name=value`, `--name value` and `--name` of switches off the command line; returns what is left.
std::vector<std::string> ParseCommandLine(const std::vector<std::string>& arguments);
/// Takes `SKYREND_NAME=value` from the environment.
void ApplyEnvironment();

/// A setting that lives where it is used: `cvar::Setting<bool> vsync{"vsync", "GPU", "Wait for the monitor", true};`
template <class T>
class Setting {
 public:
  Setting(std::string name, std::string category, std::string description, T initial);
  ~Setting();
  Setting(const Setting&) = delete;
  T Get() const { return Query<T>(name_); }
  operator T() const { return Get(); }

 private:
  std::string name_;
};

}  // namespace rex::cvar
