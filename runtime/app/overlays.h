// The base's own windows over the title, each shown and hidden by a key: frame times, settings, log, achievements.
#pragma once

#include <filesystem>

#include "runtime/app/frame_times.h"
#include "runtime/app/imgui_drawer.h"

namespace rex::ui {

/// The settings window saves what it changes to `configPath`.
void CreateOverlays(ImGuiDrawer* drawer, const FrameTimes& frameTimes, const std::filesystem::path& configPath);

}  // namespace rex::ui
