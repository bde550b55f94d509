#include "runtime/console/message_dialog.h"

#include <SDL_scancode.h>
#include <imgui.h>

#include <utility>

#include "runtime/console/input_system.h"

namespace console {
namespace {

constexpr float kWidth = 0.45f;  // of the screen
constexpr int16_t kStickMoved = 18000;
constexpr uint32_t kFocusColor = IM_COL32(77, 148, 230, 255);

}  // namespace

MessageDialog::MessageDialog(rex::ui::ImGuiDrawer* drawer, MessageBox box, std::function<void(uint32_t)> answered)
    : ImGuiDialog(drawer), box_(std::move(box)), answered_(std::move(answered)) {}

void MessageDialog::OnDraw(ImGuiIO& io) {
  Navigate();
  const ImVec2 screen = io.DisplaySize;
  ImGui::SetNextWindowPos({screen.x / 2, screen.y / 2}, ImGuiCond_Always, {0.5f, 0.5f});
  ImGui::SetNextWindowSize({screen.x * kWidth, 0});
  ImGui::Begin((box_.title + "###message").c_str(), nullptr,
               ImGuiWindowFlags_NoResize | ImGuiWindowFlags_NoMove | ImGuiWindowFlags_NoCollapse);
  ImGui::TextWrapped("%s", box_.text.c_str());
  ImGui::Spacing();
  for (uint32_t i = 0; i < box_.buttons.size(); ++i) {
    ImGui::PushID(static_cast<int>(i));
    if (i == box_.focus) ImGui::PushStyleColor(ImGuiCol_Button, kFocusColor);
    const bool clicked = ImGui::Button(box_.buttons[i].c_str(), {-1, 0});
    if (i == box_.focus) ImGui::PopStyleColor();
    ImGui::PopID();
    if (clicked) {
      box_.focus = i;
      Close();
      break;
    }
  }
  ImGui::End();
}

void MessageDialog::Navigate() {
  const InputGamepad pad = ReadAllControllers();
  const auto isHeld = [&](uint16_t buttons, SDL_Scancode key) {
    return pad.buttons & buttons || ImGui::IsKeyDown(key);
  };
  uint32_t held = 0;
  if (isHeld(kButtonDpadUp, SDL_SCANCODE_UP) || pad.leftY > kStickMoved) held |= kPrevious;
  if (isHeld(kButtonDpadDown, SDL_SCANCODE_DOWN) || pad.leftY < -kStickMoved) held |= kNext;
  if (isHeld(kButtonA, SDL_SCANCODE_RETURN)) held |= kConfirm;
  const uint32_t pressed = held & ~std::exchange(held_, held);

  const auto last = static_cast<uint32_t>(box_.buttons.size()) - 1;
  if (pressed & kPrevious) box_.focus = box_.focus == 0 ? last : box_.focus - 1;
  if (pressed & kNext) box_.focus = box_.focus == last ? 0 : box_.focus + 1;
  // It ends when the button comes up, so that the title doesn't see it pressed.
  if (pressed & kConfirm) confirming_ = true;
  if (confirming_ && !(held & kConfirm)) Close();
}

}  // namespace console
