// For tests that need the sample game's data.
#pragma once

#include <gtest/gtest.h>

#include <stdexcept>
#include <string>

#include "runtime/app/filesystem.h"
#include "runtime/console/file.h"
#include "runtime/guest/image.h"
#include "runtime/guest/release.h"
#include "title/title.h"

namespace title {

inline void LoadSampleGame() {
  const std::string release = guest::kRelease == guest::Release::World ? "world" : "original";
  const auto game = rex::filesystem::GetExecutableFolder().parent_path() / "sample" / release;
  if (!exists(game)) throw std::runtime_error("Make the sample game first: its target is sample_game_" + release);
  std::string error;
  EXPECT_TRUE(guest::LoadImage(rex::filesystem::ReadFile(game / "default.xex"), kImageInfo, &error)) << error;
  console::MountRoot("game", game, false);
}

}  // namespace title
