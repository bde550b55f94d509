// For tests that need the sample game's data.
#pragma once

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <string>
#include <vector>

#include "runtime/app/filesystem.h"
#include "runtime/console/file.h"
#include "runtime/guest/format.h"
#include "runtime/guest/image.h"
#include "runtime/guest/release.h"
#include "title/title.h"

namespace title {

/// Ends the program when the game is missing, or when a number of the title has changed since it was made.
inline void LoadSampleGame() {
  const std::string release = guest::kRelease == guest::Release::World ? "world" : "original";
  // The program lies one folder below the build folder, which is also what the printed cmake
  // command needs.
  const auto build = rex::filesystem::GetExecutableFolder().parent_path(), game = build / "sample" / release;
  const auto require = [&](bool isMet, const std::string& problem) {
    if (isMet) return;
    std::printf("%s. This makes it:\n  cmake --build %s --target sample_game_%s\n", problem.c_str(), build.c_str(),
                release.c_str());
    std::exit(1);
  };

  // Has to be asked before LoadImage. On a later call the memory already holds a game, so the
  // copies below would no longer be the title's own numbers and the comparison is skipped.
  const bool isFirst = guest::LoadedImage().empty();
  const std::vector<guest::DeclaredValue> values = guest::DeclaredValues();
  std::vector<std::vector<uint8_t>> declared;
  // Copies, because value.bytes shows the memory itself, which holds the game's numbers after
  // loading.
  for (const guest::DeclaredValue& value : values) declared.emplace_back(value.bytes.begin(), value.bytes.end());
  const auto file = game / "default.xex";
  std::string error;
  // The file is only read when it exists. One that can't be loaded gets the same message as a
  // missing one.
  require(exists(file) && guest::LoadImage(rex::filesystem::ReadFile(file), kImageInfo, &error),
          "The sample game is missing");
  for (size_t i = 0; isFirst && i < values.size(); ++i) {
    const auto& [bytes, declaration] = values[i];
    require(std::ranges::equal(bytes, declared[i]),
            fmt::format("The sample game is older than {}:{}", declaration.file_name(), declaration.line()));
  }
  console::MountRoot("game", game, false);
}

}  // namespace title
