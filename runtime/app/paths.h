// Where the program finds and keeps its files.
#pragma once

#include <filesystem>
#include <string>

namespace rex {

struct PathConfig {
  std::filesystem::path game_data_root;    ///< empty until it is chosen
  std::filesystem::path user_data_root;    ///< saves and logs
  std::filesystem::path update_data_root;  ///< nothing is read there
  std::filesystem::path cache_root;
  std::filesystem::path metadata_root;  ///< nothing is kept there
  std::filesystem::path config_path;    ///< the settings file; empty: nothing is saved
};

/// What the settings choose; else folders of the user's for this program, and a settings file beside the executable.
PathConfig ResolvePaths(const std::string& name);

}  // namespace rex
