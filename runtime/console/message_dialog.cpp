/*
 * Draws a message box and turns input from mouse, keyboard and controllers into one chosen button.
 * Each OnDraw first calls Navigate, which moves box_.focus, then draws the buttons and lets the
 * mouse change the same focus. A click closes the box at once; a confirming button or key only
 * marks it answered, and it closes on release. Either way OnClose reports whatever box_.focus is
 * by then.
 */
#include "runtime/console/message_dialog.h"

#include <SDL_scancode.h>
#include <imgui.h>

#include <iterator>
#include <utility>

#include "runtime/console/input_system.h"

namespace console {
namespace {

constexpr float kWidth = 0.5f;  // of the screen
constexpr float kScreenHeight = 720, kTextScale = 1.5f;
// About 55 % of the stick's way, so a stick near its middle chooses nothing.
constexpr int16_t kStickMoved = 18000;

// As dark as the evening, with the sun on what is chosen. Only that is lit: the mouse chooses when it moves.
constexpr std::pair<ImGuiCol, uint32_t> kColors[] = {
    {ImGuiCol_WindowBg, IM_COL32(16, 14, 34, 245)},      {ImGuiCol_Border, IM_COL32(214, 140, 52, 255)},
    {ImGuiCol_TitleBg, IM_COL32(52, 24, 58, 255)},       {ImGuiCol_TitleBgActive, IM_COL32(52, 24, 58, 255)},
    {ImGuiCol_Button, IM_COL32(44, 36, 70, 255)},        {ImGuiCol_ButtonHovered, IM_COL32(44, 36, 70, 255)},
    {ImGuiCol_ButtonActive, IM_COL32(214, 140, 52, 255)}};
constexpr uint32_t kFocusColor = IM_COL32(190, 112, 36, 255);

}  // namespace

MessageDialog::MessageDialog(rex::ui::ImGuiDrawer* drawer, MessageBox box, std::function<void(uint32_t)> answered)
    : ImGuiDialog(drawer), box_(std::move(box)), answered_(std::move(answered)) {}

void MessageDialog::OnDraw(ImGuiIO& io) {
  Navigate();
  const ImVec2 screen = io.DisplaySize;
  // Sizes are given for a screen 720 high; at 1080 the scale is 1.5 and the font's 2.25.
  const float scale = screen.y / kScreenHeight;
  for (const auto& [part, color] : kColors) ImGui::PushStyleColor(part, color);
  ImGui::PushStyleVar(ImGuiStyleVar_WindowPadding, {20 * scale, 16 * scale});
  ImGui::PushStyleVar(ImGuiStyleVar_FramePadding, {8 * scale, 7 * scale});
  ImGui::PushStyleVar(ImGuiStyleVar_ItemSpacing, {8 * scale, 9 * scale});
  ImGui::SetNextWindowPos({screen.x / 2, screen.y / 2}, ImGuiCond_Always, {0.5f, 0.5f});
  ImGui::SetNextWindowSize({screen.x * kWidth, 0});
  // ImGui takes the window's identity from what follows the three signs, so the title may be any
  // text.
  ImGui::Begin((box_.title + "###message").c_str(), nullptr,
               ImGuiWindowFlags_NoResize | ImGuiWindowFlags_NoMove | ImGuiWindowFlags_NoCollapse);
  ImGui::SetWindowFontScale(kTextScale * scale);
  ImGui::TextWrapped("%s", box_.text.c_str());
  ImGui::Spacing();
  const bool isMoved = io.MouseDelta.x != 0 || io.MouseDelta.y != 0;
  for (uint32_t i = 0; i < box_.buttons.size(); ++i) {
    ImGui::PushID(static_cast<int>(i));
    const bool isChosen = i == box_.focus;
    if (isChosen) {
      for (const ImGuiCol part : {ImGuiCol_Button, ImGuiCol_ButtonHovered}) ImGui::PushStyleColor(part, kFocusColor);
    }
    const bool clicked = ImGui::Button(box_.buttons[i].c_str(), {-1, 0});
    if (isChosen) ImGui::PopStyleColor(2);
    // Once answered, the focus is the answer and must not move while the button is still down.
    if (isMoved && !isAnswered_ && ImGui::IsItemHovered()) box_.focus = i;
    ImGui::PopID();
    // Comes after PopID, so that leaving the loop keeps ImGui's stacks balanced.
    if (clicked) {
      box_.focus = i;
      Close();
      break;
    }
  }
  ImGui::End();
  ImGui::PopStyleVar(3);
  ImGui::PopStyleColor(int(std::size(kColors)));
}

void MessageDialog::Navigate() {
  // Reads past the question of who gets the input, since the title gets none while a box is up.
  const InputGamepad pad = ReadAllControllers();
  const auto isHeld = [&](uint16_t buttons, SDL_Scancode key) {
    // ImGui is asked too, so the arrows and Return work whatever the keyboard's bindings are.
    return pad.buttons & buttons || ImGui::IsKeyDown(key);
  };
  uint32_t held = 0;
  if (isHeld(kButtonDpadUp, SDL_SCANCODE_UP) || pad.leftY > kStickMoved) held |= kPrevious;
  if (isHeld(kButtonDpadDown, SDL_SCANCODE_DOWN) || pad.leftY < -kStickMoved) held |= kNext;
  if (isHeld(kButtonA, SDL_SCANCODE_RETURN)) held |= kConfirm;
  if (pad.buttons & kButtonB) held |= kBack;
  // Only what is newly down counts: with kConfirm (4) held before and 5 now, 5 & ~4 leaves
  // kPrevious. At first held_ is all ones, so nothing is new.
  const uint32_t pressed = held & ~std::exchange(held_, held);

  // Needs at least one button. Moving past either end wraps round: with three, kNext leads from 2
  // to 0.
  const auto last = static_cast<uint32_t>(box_.buttons.size()) - 1;
  if (!isAnswered_) {
    if (pressed & kPrevious) box_.focus = box_.focus == 0 ? last : box_.focus - 1;
    if (pressed & kNext) box_.focus = box_.focus == last ? 0 : box_.focus + 1;
    // Going back answers with the last button, even when kConfirm is pressed in the same frame.
    if (pressed & kBack) box_.focus = last;
    isAnswered_ = pressed & (kConfirm | kBack);
  }
  // It ends when the button comes up, so that the title doesn't see it pressed.
  if (isAnswered_ && !(held & (kConfirm | kBack))) Close();
}

}  // namespace console
