/*
 * Draws four ImGui windows over the title, each behind a key that flips one flag. The base class
 * registers the key, opens the window while the flag is set and leaves only the contents to the
 * subclass. These are built anew in each draw from live state. An edit in the settings window goes
 * to the settings registry first and from there to the settings file.
 */
#include "runtime/app/overlays.h"

#include <imgui.h>
#include <imgui_stdlib.h>

#include <algorithm>
#include <numeric>
#include <string>

#include "runtime/app/cvar.h"
#include "runtime/app/key_binds.h"
#include "runtime/app/log.h"
#include "runtime/console/achievements.h"

namespace rex::ui {

namespace {

class Overlay : public ImGuiDialog {
 public:
  Overlay(ImGuiDrawer* drawer, const std::string& bind, const std::string& key, const std::string& title,
          ImGuiWindowFlags flags = 0)
      : ImGuiDialog(drawer), title_(title), flags_(flags) {
    // The bind holds a pointer to this object, so the overlay must live as long as its key can be
    // pressed.
    RegisterBind(bind, key, "Show/hide the " + title, [this] { shown_ = !shown_; });
  }

 protected:
  void OnDraw(ImGuiIO&) final {
    if (!shown_) return;
    ImGui::SetNextWindowPos({16, 16}, ImGuiCond_FirstUseEver);
    ImGui::SetNextWindowSize({720, 480}, ImGuiCond_FirstUseEver);
    // Begin returns false for a collapsed window, yet ImGui wants End all the same. The close
    // button clears the flag that the key flips.
    if (ImGui::Begin(title_.c_str(), &shown_, flags_)) DrawContents();
    ImGui::End();
  }
  virtual void DrawContents() = 0;

 private:
  const std::string title_;
  const ImGuiWindowFlags flags_;
  bool shown_ = false;
};

class FrameTimesOverlay : public Overlay {
 public:
  FrameTimesOverlay(ImGuiDrawer* drawer, const FrameTimes& frameTimes)
      : Overlay(drawer, "bind_debug", "F3", "frame times",
                ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoInputs | ImGuiWindowFlags_AlwaysAutoResize),
        frameTimes_(frameTimes) {}

 protected:
  void DrawContents() override {
    const FrameTimes::Milliseconds times = frameTimes_.Last();
    const float average = std::reduce(times.begin(), times.end()) / times.size();
    const float slowest = *std::max_element(times.begin(), times.end());
    // An average of zero must not become a divisor. At 20 ms this shows 50.0.
    ImGui::Text("%.1f frames per second", average > 0 ? 1000 / average : 0);
    ImGui::Text("%.1f ms, slowest %.1f ms", average, slowest);
    ImGui::PlotLines("##times", times.data(), times.size(), 0, nullptr, 0, 50, {300, 60});
  }

 private:
  const FrameTimes& frameTimes_;
};

class SettingsOverlay : public Overlay {
 public:
  SettingsOverlay(ImGuiDrawer* drawer, const std::filesystem::path& configPath)
      : Overlay(drawer, "bind_settings", "F4", "settings"), configPath_(configPath) {}

 protected:
  void DrawContents() override {
    const std::string problem = cvar::DescribeSaveProblem();
    if (!problem.empty()) ImGui::TextUnformatted(problem.c_str());
    std::string category;
    bool open = false;
    for (const cvar::FlagEntry& flag : cvar::ListFlags()) {
      if (flag.category == cvar::kNotInMenus) continue;
      // A header is drawn where the category changes, so the flags of a category have to come in
      // one run; `open` holds for the rest of it. Skipped flags leave `category` alone and don't
      // split the run.
      if (flag.category != category) open = ImGui::CollapsingHeader(flag.category.c_str());
      category = flag.category;
      if (open) DrawSetting(flag);
    }
  }

 private:
  void DrawSetting(const cvar::FlagEntry& flag) {
    const char* name = flag.name.c_str();
    std::string text = cvar::GetFlagByName(flag.name).value_or("");
    bool edited = false;
    ImGui::SetNextItemWidth(ImGui::GetWindowWidth() / 3);
    if (flag.type == cvar::FlagType::Bool) {
      bool on = text == "true";
      edited = ImGui::Checkbox(name, &on);
      text = cvar::Format(on);
    } else {
      // True only on Enter, so a half-typed value isn't set. ImGui keeps the typed text while the
      // field is active, though `text` is read anew in each draw.
      edited = ImGui::InputText(name, &text, ImGuiInputTextFlags_EnterReturnsTrue);
    }
    if (ImGui::IsItemHovered()) ImGui::SetTooltip("%s", flag.description.c_str());
    if (!edited) return;
    cvar::SetFlagByName(flag.name, text);
    if (!configPath_.empty()) cvar::SaveConfig(configPath_);
  }

  const std::filesystem::path configPath_;
};

class LogOverlay : public Overlay {
 public:
  explicit LogOverlay(ImGuiDrawer* drawer) : Overlay(drawer, "bind_log", "F5", "log") {}

 protected:
  void DrawContents() override {
    // Read before the lines are added: at the end, the view follows new lines; scrolled up, it
    // stays. While the lines fit, both are 0, which counts as the end.
    const bool atEnd = ImGui::GetScrollY() >= ImGui::GetScrollMaxY();
    for (const std::string& line : RecentLogLines()) ImGui::TextWrapped("%s", line.c_str());
    if (atEnd) ImGui::SetScrollHereY(1);
  }
};

class AchievementsOverlay : public Overlay {
 public:
  explicit AchievementsOverlay(ImGuiDrawer* drawer) : Overlay(drawer, "bind_achievements", "F6", "achievements") {}

 protected:
  void DrawContents() override { ImGui::TextUnformatted(console::DescribeAchievements().c_str()); }
};

}  // namespace

// Nothing here keeps the dialogs, which get the drawer in their constructors. `frameTimes` is held
// by reference and must outlive them.
void CreateOverlays(ImGuiDrawer* drawer, const FrameTimes& frameTimes, const std::filesystem::path& configPath) {
  new FrameTimesOverlay(drawer, frameTimes);
  new SettingsOverlay(drawer, configPath);
  new LogOverlay(drawer);
  new AchievementsOverlay(drawer);
}

}  // namespace rex::ui
