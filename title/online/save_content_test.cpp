/*
 * Drives the saving and loading of a player's data in a temporary folder, with scripted answers in
 * place of the player's button presses. A test makes a request, then Finish or FinishSave steps
 * the title until the request is over and checks that exactly the given answers were used up. What
 * was saved is read back from the file itself.
 */
#include "title/online/save_content.h"

#include <gmock/gmock.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <filesystem>
#include <fstream>
#include <vector>

#include "runtime/console/content.h"
#include "runtime/console/system_ui.h"
#include "title/core/signin_monitor.h"
#include "title/online/save_files.h"
#include "title/online/sys_state.h"
#include "title/screens/screen_manager.h"

namespace title {
namespace {

namespace fs = std::filesystem;

using Data = std::array<uint8_t, 16868>;

struct Loaded {
  bool is = false, isOwn = false;
};
// A global, because SaveContentLoaded is a plain function pointer, and a lambda that captures
// something can't be turned into one.
Loaded loaded;

class Saves : public testing::Test {
 protected:
  Saves() {
    console::KeepContentIn(folder_);
    console::AnswerMessageBoxes([this](const console::MessageBox& box) {
      EXPECT_LT(asked_, answers_.size()) << "one question too many";
      // With no answer left it takes the button in focus, so that nothing is read past the end of
      // the answers.
      return asked_ < answers_.size() ? answers_[asked_++] : box.focus;
    });
    SigninMonitorInit();
  }
  ~Saves() override {
    // The handler holds this fixture's address and must not outlive it.
    console::AnswerMessageBoxes(nullptr);
    fs::remove_all(folder_);
  }

  static void Step() {
    sysState.events = SigninMonitorPoll();
    ScreenManagerStep();
  }
  /// The player presses these buttons, one after the other.
  void Finish(std::vector<uint32_t> answers = {}) {
    answers_ = std::move(answers);
    asked_ = 0;
    while (!SaveContentIsIdle()) Step();
    Step();
    EXPECT_EQ(asked_, answers_.size());
  }
  /// Doesn't wait until the player has seen that something is saved.
  void FinishSave(const Data& data, std::vector<uint32_t> answers = {}) {
    answers_ = std::move(answers);
    asked_ = 0;
    while (Read() != data) Step();
    ScreenCloseAll();
    while (!SaveContentIsIdle()) Step();
    Step();
    EXPECT_EQ(asked_, answers_.size());
  }
  /// As at the start of the title.
  static void Forget() { sysState.storage[0] = {}; }

  Data Read() const {
    std::ifstream stream(file_, std::ios::binary);
    const std::vector<uint8_t> file{std::istreambuf_iterator(stream), {}};
    const Bytes found = SaveFileUnpack(file);
    // Stays all zeros unless the file unpacks to the right size, so FinishSave can only wait for
    // data that aren't all zeros.
    Data data{};
    if (found.size() == data.size()) std::ranges::copy(found, data.begin());
    return data;
  }
  Loaded Load(Data& data, bool offersNew, std::vector<uint32_t> answers = {}) {
    Forget();
    loaded = {};
    SaveContentRequestLoad(0, data.data(), data.size(), [](bool is, bool isOwn) { loaded = {is, isOwn}; }, offersNew,
                           false);
    Finish(std::move(answers));
    return loaded;
  }

  static Data Filled(uint8_t value) {
    Data data;
    data.fill(value);
    return data;
  }

  // The process id keeps test runs at the same time out of each other's folders.
  const fs::path folder_ = fs::temp_directory_path() / ("saves" + std::to_string(getpid()));
  const fs::path file_ = folder_ / "profile" / "data.bin";
  std::vector<uint32_t> answers_;
  size_t asked_ = 0;
};

constexpr uint32_t kYes = 0, kNo = 1;

TEST_F(Saves, AreThereAfterARestart) {
  Data data = Filled(1);
  SaveContentRequestSave(0, data.data(), data.size(), true);
  FinishSave(data);
  data = Filled(2);
  SaveContentRequestSave(0, data.data(), data.size(), true);
  FinishSave(data);

  data = {};
  EXPECT_TRUE(Load(data, true).isOwn);
  EXPECT_EQ(data, Filled(2));

  // Clears wasUsed, so the next save, though unasked, brings up a question before it overwrites
  // anything.
  Forget();
  data = Filled(3);
  SaveContentRequestSave(0, data.data(), data.size(), true);
  Finish({kNo});  // there is a save that this player hasn't seen
  EXPECT_EQ(Read(), Filled(2));
  SaveContentRequestSave(0, data.data(), data.size(), false);
  FinishSave(data, {kYes});
}

TEST_F(Saves, AskWhatToDoWithoutOne) {
  Data data = Filled(7);
  EXPECT_FALSE(Load(data, true, {kNo, kNo, kYes}).is) << "creates none, saves nowhere, goes on without";
  EXPECT_FALSE(Load(data, false, {0, kNo, kNo, kNo, kYes}).is) << "reads that there is none, and hesitates once";
  EXPECT_EQ(data, Filled(7));
  EXPECT_FALSE(fs::exists(file_));
  SaveContentRequestLoad(0, data.data(), data.size(), nullptr, true, false);
  // Agreeing to a new save writes the caller's buffer, so the file ends up with the 7s.
  FinishSave(data, {kYes});
}

TEST_F(Saves, ThatAreDamagedLeaveTheDataAsTheyWere) {
  fs::create_directories(file_.parent_path());
  const Data saved = Filled(5);
  const Vector<uint8_t> whole = SaveFilePack(saved);
  const auto damaged = [&](size_t place, size_t size) {
    Vector<uint8_t> file = whole;
    // A place equal to the file's size flips nothing, so such a case only changes the length: size
    // - 1 cuts off the last byte, size + 1 adds a zero.
    if (place < file.size()) file[place] ^= 1;
    file.resize(size);
    return file;
  };
  const size_t size = whole.size();
  for (const Vector<uint8_t>& file : {damaged(3, size), damaged(7, size), damaged(8, size), damaged(15, size),
                                      damaged(12, size), damaged(size - 1, size), damaged(size, size - 1),
                                      damaged(size, size + 1), damaged(size, 15), damaged(size, 0)}) {
    std::ofstream(file_, std::ios::binary).write(reinterpret_cast<const char*>(file.data()), long(file.size()));
    Data data = Filled(1);
    EXPECT_FALSE(Load(data, true, {0}).is);
    // The buffer must keep its 1s: a refused file may not leave its 5s, or part of them, behind.
    EXPECT_EQ(data, Filled(1));
  }
}

}  // namespace
}  // namespace title
