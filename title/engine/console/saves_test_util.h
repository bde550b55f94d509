// For tests that save and load: a storage device of their own, and a player who answers the title's questions.
#pragma once

#include <gmock/gmock.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

#include "runtime/console/achievements.h"
#include "runtime/console/content.h"
#include "runtime/console/system_ui.h"
#include "title/engine/console/live.h"
#include "title/engine/console/save_content.h"
#include "title/engine/core/sys_state.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/widgets/screen_manager.h"

namespace title {

constexpr uint32_t kYes = 0, kNo = 1;

class SavesTest : public testing::Test {
 protected:
  SavesTest() {
    std::filesystem::create_directories(folder_);
    console::KeepContentIn(folder_);
    console::KeepAchievementsIn(folder_ / "achievements");
    console::AnswerMessageBoxes([this](const console::MessageBox& box) {
      const size_t number = asked_.size();
      EXPECT_LT(number, answers_.size()) << "one question too many: " << box.text;
      asked_.push_back(box.text);
      return number < answers_.size() ? answers_[number] : box.focus;
    });
    LiveStartup();
  }
  ~SavesTest() override {
    console::AnswerMessageBoxes(nullptr);
    std::filesystem::remove_all(folder_);
  }

  static void Step() {
    FileLoaderTick();
    LiveDispatchNotifications();
    ScreenManagerStep();
  }
  /// Until the title is idle. The player presses these buttons, one after the other.
  void Finish(std::vector<uint32_t> answers = {}) {
    SetAnswers(std::move(answers));
    WaitUntilIdle();
  }
  /// For a save that changes something. Doesn't wait until the player has seen that the title saves.
  void FinishSave(std::vector<uint32_t> answers = {}) {
    SetAnswers(std::move(answers));
    const std::string before = Read();
    while (Read() == before) Step();
    ScreenCloseAll();
    WaitUntilIdle();
  }
  /// As at the start of the title.
  static void Forget() { sysState.storage[0] = {}; }

  std::string Read() const { return Read(file_); }
  static std::string Read(const std::filesystem::path& file) {
    std::ifstream stream(file, std::ios::binary);
    return {std::istreambuf_iterator(stream), {}};
  }

  const std::filesystem::path folder_ = std::filesystem::temp_directory_path() / ("saves" + std::to_string(getpid()));
  const std::filesystem::path file_ = folder_ / "profile" / "data.bin";
  std::vector<std::string> asked_;  ///< since the last answers were given

 private:
  void SetAnswers(std::vector<uint32_t> answers) {
    answers_ = std::move(answers);
    asked_.clear();
  }

  void WaitUntilIdle() const {
    while (!SaveContentIsIdle()) Step();
    Step();
    EXPECT_EQ(asked_.size(), answers_.size());
  }

  std::vector<uint32_t> answers_;
};

}  // namespace title
