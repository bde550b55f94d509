/*
 * Tests contents on a real folder, mostly through the same calls that a title makes: create,
 * write, close, open, read and list. The helpers Save, Load and List each run one such round and
 * use the root "save", so a test must have closed that root before it calls them. The last test
 * runs a second process that saves without pause and is stopped at random moments, to show that a
 * reader finds either the old file or the new one.
 */
#include "runtime/console/content.h"

#include <gmock/gmock.h>
#include <signal.h>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <fstream>
#include <random>
#include <vector>

#include "runtime/console/file.h"

namespace console {
namespace {

namespace fs = std::filesystem;

class ConsoleContent : public testing::Test {
 protected:
  ConsoleContent() { KeepContentIn(folder_); }
  ~ConsoleContent() override {
    // A test may end with the root still mounted, and roots outlast the fixture.
    XamContentClose("save");
    fs::remove_all(folder_);
  }

  static ContentData Named(const std::string& name) {
    return {.device = kOnlyDevice, .displayName = "The " + name, .fileName = name};
  }
  static std::vector<std::string> List(ContentType type = ContentType::SavedGame) {
    Handle enumerator;
    EXPECT_EQ(XamContentCreateEnumerator(kOnlyDevice, type, &enumerator), kSuccess);
    std::vector<std::string> names;
    // Two places are fewer than the three contents of the first test, so the loop has to fetch the
    // list in portions.
    ContentData items[2];
    Overlapped overlapped;
    // The comma makes each round call XamEnumerate first and then look at the status that this
    // call has left.
    while (XamEnumerate(enumerator, items, &overlapped), overlapped.status == kSuccess) {
      for (uint32_t i = 0; i < overlapped.transferred; ++i) names.push_back(items[i].displayName);
    }
    EXPECT_EQ(overlapped.status, kErrorNoMoreFiles);
    CloseHandle(enumerator);
    return names;
  }
  static void Save(const std::string& name, const std::string& text) {
    EXPECT_EQ(XamContentCreateEx(1, "save", Named(name), ContentAction::Create), kSuccess);
    const Handle file = CreateFile("save:\\a.bin", kGenericWrite, kCreateAlways);
    EXPECT_TRUE(WriteFile(file, text.data(), uint32_t(text.size()), nullptr));
    CloseHandle(file);
    XamContentClose("save");
  }
  static std::string Load(const std::string& name) {
    EXPECT_EQ(XamContentCreateEx(0, "save", Named(name), ContentAction::Open), kSuccess);
    // Has to be larger than the longest text saved here, which is 16000 characters and the digits
    // of a number.
    std::string text(20000, '\0');
    uint32_t size = 0;
    const Handle file = CreateFile("save:\\a.bin", kGenericRead, kOpenExisting);
    EXPECT_TRUE(ReadFile(file, text.data(), uint32_t(text.size()), &size));
    CloseHandle(file);
    XamContentClose("save");
    return text.substr(0, size);
  }

  /// What a process writes before it takes the old file's place.
  fs::path Unfinished(pid_t process) const { return folder_ / "a" / ("a.bin." + std::to_string(process)); }

  // The process number keeps test runs at the same time apart. The forked process in the last test
  // inherits the value and so works in the same folder.
  const fs::path folder_ = fs::temp_directory_path() / ("content" + std::to_string(getpid()));
};

TEST_F(ConsoleContent, IsFoundByItsNameAndBelongsToThePlayerAtAnyController) {
  Save("b", "old and long");
  Save("a", "1");
  Save("c", "2");
  // The new text is shorter than the old one, so a file that was overwritten but not cut would
  // show its old end.
  Save("b", "new");
  EXPECT_EQ(Load("b"), "new");
  EXPECT_THAT(List(), testing::ElementsAre("The a", "The b", "The c"));
  bool isCreator = false;
  EXPECT_EQ(XamContentGetCreator(0, Named("b"), &isCreator), kSuccess);
  EXPECT_TRUE(isCreator);
  // Written by hand in the owner file's format, with another person's number in the first line.
  std::ofstream(folder_ / "b.owner") << "1\nThe b\n";
  EXPECT_EQ(XamContentGetCreator(1, Named("b"), &isCreator), kSuccess);
  EXPECT_FALSE(isCreator);
  fs::remove(folder_ / "b.owner");
  EXPECT_EQ(XamContentGetCreator(0, Named("b"), &isCreator), kSuccess);
  EXPECT_TRUE(isCreator) << "it was copied from another machine";
  EXPECT_EQ(CreateFile("save:\\a.bin", kGenericRead, kOpenExisting), kInvalidHandle) << "it is closed";
}

TEST_F(ConsoleContent, IsListedWithItsOwnType) {
  EXPECT_THAT(List(ContentType::Download), testing::IsEmpty());
  Save("save", "1");
  // This also puts "extra.owner" into "downloads", so that folder has a regular file and would
  // pass for a saved game if it weren't left out.
  fs::create_directories(folder_ / "downloads/extra");
  std::ofstream(folder_ / "downloads/extra/data.bin") << "2";
  std::ofstream(folder_ / "downloads/extra.owner") << "0\nThe extra\n";
  EXPECT_THAT(List(), testing::ElementsAre("The save"));
  EXPECT_THAT(List(ContentType::Download), testing::ElementsAre("The extra"));
}

TEST_F(ConsoleContent, IsNoneUntilAFileIsWhole) {
  EXPECT_EQ(XamContentCreateEx(0, "save", Named("a"), ContentAction::Open), kErrorFileNotFound);
  EXPECT_EQ(XamContentCreateEx(0, "save", Named("a"), ContentAction::Create), kSuccess);
  const Handle file = CreateFile("save:\\a.bin", kGenericWrite, kCreateAlways);
  EXPECT_THAT(List(), testing::IsEmpty());
  // Has the form of an unfinished file of another process, which must not count as a file of the
  // content.
  std::ofstream(folder_ / "a" / "a.bin.999999999") << "what a killed process has left";
  EXPECT_THAT(List(), testing::IsEmpty());
  // The content appears with the write, before the handle is closed.
  EXPECT_TRUE(WriteFile(file, "1", 1, nullptr));
  EXPECT_THAT(List(), testing::ElementsAre("The a"));
  CloseHandle(file);
  XamContentClose("save");
  EXPECT_EQ(Load("a"), "1");
}

TEST_F(ConsoleContent, StaysInItsFolder) {
  for (const char* name : {"", ".", "..", "../a", "a/b", "a\\b", "a:b"}) {
    EXPECT_EQ(XamContentCreateEx(0, "save", Named(name), ContentAction::Create), kErrorInvalidParameter) << name;
  }
  // Has a regular file in it, so only its leading dot keeps it from being listed.
  fs::create_directories(folder_ / ".trash");
  std::ofstream(folder_ / ".trash" / "a.bin") << "not the title's";
  EXPECT_THAT(List(), testing::IsEmpty());
  DeviceData data;
  EXPECT_EQ(XamContentGetDeviceData(kOnlyDevice, &data), kSuccess);
  EXPECT_GT(data.freeBytes, 0u);
  EXPECT_EQ(XamContentGetDeviceData(kOnlyDevice + 1, &data), kErrorDeviceNotConnected);
  // With a plain file in the folder's place, create_directories fails and the file can't be
  // entered either.
  std::ofstream(folder_.string() + ".file");
  KeepContentIn(folder_.string() + ".file");
  EXPECT_EQ(XamContentGetDeviceData(kOnlyDevice, &data), kErrorDeviceNotConnected) << "no folder can be made there";
  fs::remove(folder_.string() + ".file");
}

/// Stops a process at many moments while it saves one number after the other, and looks at what would be there if it
/// had been killed.
TEST_F(ConsoleContent, IsOldOrNewWheneverTheTitleIsKilled) {
  // The text shows both its number and whether it is whole: 300 gives 16000 times the character
  // 300 - 256 = 44, followed by "300". A mixture of two saves would not agree with itself.
  const auto save = [](uint32_t number) { Save("a", std::string(16000, char(number)) + std::to_string(number)); };
  // Shared memory, because after fork() an ordinary variable would exist once in each process.
  void* memory =
      mmap(nullptr, sizeof(std::atomic<uint32_t>), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  auto& saved = *new (memory) std::atomic<uint32_t>(0);
  const pid_t title = fork();  // before there are threads, whose locks could be held in the copy for good
  if (title == 0) {
    // Otherwise a failed ASSERT would leave the other process saving for ever.
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    // Waits for the first SIGCONT, so that the parent can save number 0 in the meantime.
    raise(SIGSTOP);
    for (uint32_t number = 1;; ++number) {
      save(number);
      saved = number;
    }
  }
  save(0);

  std::minstd_rand random(1);
  // Lets the other process run for 0 to 300 microseconds. SIGSTOP takes effect a little later than
  // kill() returns, so waitpid makes sure that it stands still before the files are looked at.
  // False means that the process has ended.
  const auto stopAfterAMoment = [&] {
    using Clock = std::chrono::steady_clock;
    kill(title, SIGCONT);
    const auto end = Clock::now() + std::chrono::microseconds(std::uniform_int_distribution(0, 300)(random));
    while (Clock::now() < end) continue;
    kill(title, SIGSTOP);
    int status = 0;
    waitpid(title, &status, WUNTRACED);
    return WIFSTOPPED(status);
  };
  // On a busy machine it seldom comes far in such a moment.
  for (int stops = 0, cut = 0; stops < 1000 || cut < 10; ++stops) {
    ASSERT_TRUE(stopAfterAMoment());
    const std::string found = Load("a");
    ASSERT_GT(found.size(), 16000u);
    const auto number = uint32_t(std::stoul(found.substr(16000)));
    ASSERT_EQ(found.substr(0, 16000), std::string(16000, char(number)));
    // The counter is set after the save, so when the process stops between the two, the file is
    // one ahead: 8 in the file while saved is 7.
    ASSERT_TRUE(number == saved || number == saved + 1) << number << ' ' << saved;
    // Counts the stops that hit a save halfway. Without some of these the test would prove little,
    // so the loop goes on until there are ten.
    cut += fs::exists(Unfinished(title));
  }

  while (!fs::exists(Unfinished(title))) ASSERT_TRUE(stopAfterAMoment());
  kill(title, SIGKILL);
  waitpid(title, nullptr, 0);
  // The owner file stays the same and isn't written, so it is the save of a.bin that has to remove
  // what the killed process left.
  save(saved + 2);
  EXPECT_FALSE(fs::exists(Unfinished(title))) << "the next save tidies up";
  munmap(memory, sizeof saved);
}

}  // namespace
}  // namespace console
