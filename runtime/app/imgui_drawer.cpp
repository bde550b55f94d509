/*
 * Runs one ImGui frame per Draw and looks after the dialogs, which add themselves to the drawer
 * when made and leave it when deleted. Draw shows those whose rank allows it, renders, and only
 * then deletes the ones that were closed.
 */
#include "runtime/app/imgui_drawer.h"

#include <imgui.h>

#include <algorithm>
#include <filesystem>

namespace rex::ui {

namespace {

// Menus draw the font up to this size; ordinary windows show it at half the size.
constexpr float kFontSize = 32;
constexpr float kPointerTime = 2;
constexpr const char* kFontFile = "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf";

ImGuiContext* CreateContext() {
  ImGuiContext* context = ImGui::CreateContext();
  ImGui::SetCurrentContext(context);
  return context;
}

}  // namespace

ImGuiDrawer::ImGuiDrawer() : context_(CreateContext()), io_(ImGui::GetIO()) {
  io_.IniFilename = nullptr;
  // Text in ordinary windows is thus 32 * 0.5 = 16 pixels high.
  io_.FontGlobalScale = 0.5f;
  if (std::filesystem::exists(kFontFile)) {
    io_.Fonts->AddFontFromFileTTF(kFontFile, kFontSize);
  } else {
    ImFontConfig config;
    config.SizePixels = kFontSize;
    io_.Fonts->AddFontDefault(&config);
  }
  io_.Fonts->Build();
}

ImGuiDrawer::~ImGuiDrawer() {
  ForEachDialog([](ImGuiDialog* dialog) { delete dialog; });
  ImGui::DestroyContext(context_);
}

void ImGuiDrawer::Draw() {
  ImGui::NewFrame();
  wantsMouse_ = io_.WantCaptureMouse;
  // With ranks 0, 1 and 2 present, those of 0 and 2 are drawn and 1 waits.
  int highestRank = 0;
  for (const ImGuiDialog* dialog : dialogs_) highestRank = std::max(highestRank, dialog->KeyRank());
  ForEachDialog([&](ImGuiDialog* dialog) {
    if (dialog->KeyRank() == 0 || dialog->KeyRank() == highestRank) dialog->OnDraw(io_);
  });
  const bool isMoved = io_.MouseDelta.x != 0 || io_.MouseDelta.y != 0 || ImGui::IsAnyMouseDown();
  pointerTime_ = isMoved ? kPointerTime : pointerTime_ - io_.DeltaTime;
  if (pointerTime_ <= 0) ImGui::SetMouseCursor(ImGuiMouseCursor_None);
  ImGui::Render();
  // Comes after drawing, so a dialog may close itself in its own OnDraw without being deleted
  // under it.
  ForEachDialog([](ImGuiDialog* dialog) {
    if (!dialog->closing_) return;
    dialog->OnClose();
    delete dialog;
  });
}

// What is visited may make and delete dialogs.
template <class Visit>
void ImGuiDrawer::ForEachDialog(Visit visit) {
  // Walks over a copy, as the list may change meanwhile: a new dialog waits for the next walk, and
  // the search skips one that has been deleted.
  for (ImGuiDialog* dialog : std::vector(dialogs_)) {
    if (std::find(dialogs_.begin(), dialogs_.end(), dialog) != dialogs_.end()) visit(dialog);
  }
}

ImGuiDialog::ImGuiDialog(ImGuiDrawer* drawer) : drawer_(drawer) { drawer_->dialogs_.push_back(this); }

ImGuiDialog::~ImGuiDialog() { std::erase(drawer_->dialogs_, this); }

}  // namespace rex::ui
