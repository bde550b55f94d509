// For tests and benchmarks that load files: a folder of their own as the title's data root.
#pragma once

#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>
#include <string_view>

#include "runtime/console/file.h"

namespace title {

class GameFiles {
 public:
  GameFiles() {
    std::filesystem::create_directories(folder_);
    console::MountRoot("game", folder_, false);
  }
  ~GameFiles() { std::filesystem::remove_all(folder_); }
  GameFiles(const GameFiles&) = delete;

  void Write(const std::string& name, std::string_view bytes) const {
    std::filesystem::create_directories((folder_ / name).parent_path());
    std::ofstream(folder_ / name, std::ios::binary) << bytes;
  }
  std::string Path(const std::string& name) const { return folder_ / name; }
  void Remove(const std::string& name) const { std::filesystem::remove(folder_ / name); }

 private:
  const std::filesystem::path folder_ =
      std::filesystem::temp_directory_path() / ("game_files." + std::to_string(getpid()));
};

}  // namespace title
