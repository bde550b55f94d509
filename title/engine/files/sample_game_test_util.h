// For tests that need the sample game's data.
#pragma once

#include <gtest/gtest.h>

#include <string>

#include "runtime/app/filesystem.h"
#include "runtime/console/file.h"
#include "runtime/guest/image.h"
#include "runtime/guest/release.h"
#include "title/title.h"

namespace title {

inline void LoadSampleGame() {
  const bool isWorld = guest::kRelease == guest::Release::World;
  const auto game = rex::filesystem::GetExecutableFolder().parent_path() / "sample" / (isWorld ? "world" : "original");
  std::string error;
  EXPECT_TRUE(guest::LoadImage(rex::filesystem::ReadFile(game / "default.xex"), kImageInfo, &error)) << error;
  console::MountRoot("game", game, false);
}

}  // namespace title
