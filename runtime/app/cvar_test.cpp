/*
 * Tests the settings registry from outside: settings are built as locals, get values by name, from
 * the command line, the environment or a file, and are read back. Building a setting registers its
 * name and leaving the scope frees it, so the scopes decide which settings exist when a file is
 * loaded or saved. The registry belongs to the process, while the files lie in a folder that the
 * fixture makes before a test and removes after it.
 */
#include "runtime/app/cvar.h"

#include <gmock/gmock.h>
#include <unistd.h>

#include <cstdlib>
#include <fstream>
#include <sstream>

namespace rex::cvar {
namespace {

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::HasSubstr;

class SettingsTest : public testing::Test {
 protected:
  SettingsTest() { fs::create_directories(folder_); }
  ~SettingsTest() override { fs::remove_all(folder_); }

  // The stream is a temporary and closes at the end of the statement, so the text is in the file
  // before LoadConfig reads it.
  void WriteFile(const std::string& text) { std::ofstream(file_) << text; }
  std::string ReadFile(const fs::path& path) {
    std::ostringstream text;
    // A file that is missing or empty gives the empty text.
    text << std::ifstream(path).rdbuf();
    return text.str();
  }
  size_t FilesInFolder() { return std::distance(fs::directory_iterator(folder_), fs::directory_iterator()); }

  // The process id keeps test programs that run at the same time apart; tests within one process
  // use the same folder one after the other.
  const fs::path folder_ = fs::temp_directory_path() / ("settings" + std::to_string(getpid()));
  const fs::path file_ = folder_ / "game.toml";
};

TEST_F(SettingsTest, TextsOfValues) {
  Setting<bool> on{"on", "Test", "", true};
  Setting<int32_t> count{"count", "Test", "", 7};
  Setting<std::string> name{"name", "Test", "", "none"};

  // Matching is exact, so "True" and "on" store false; they aren't refused, which is why
  // SetFlagByName is expected to succeed for each row.
  const std::pair<const char*, bool> bools[] = {{"1", true},   {"yes", true}, {"true", true}, {"True", false},
                                                {"on", false}, {"", false},   {"0", false}};
  for (const auto& [text, value] : bools) {
    EXPECT_TRUE(SetFlagByName("on", text));
    EXPECT_EQ(on, value) << text;
  }
  // An empty optional stands for a refusal. "2x" ends at the x and gives 2, while 2147483648, one
  // more than INT32_MAX, is refused and doesn't wrap around.
  const std::pair<const char*, std::optional<int>> numbers[] = {
      {"2x", 2},  {"-2147483648", INT32_MIN}, {"2147483648", {}}, {"x2", {}}, {"-", {}}, {"", {}},
      {"+3", {}}, {"2147483647", INT32_MAX}};
  for (const auto& [text, value] : numbers) {
    // Starting from 7 each time shows that a refused text leaves the value alone; otherwise the
    // result of the row before would still be there.
    SetFlagByName("count", "7");
    EXPECT_EQ(SetFlagByName("count", text), value.has_value()) << text;
    EXPECT_EQ(count, value.value_or(7)) << text;
  }
  // Unlike a number, a text setting takes the empty text as a value.
  EXPECT_TRUE(SetFlagByName("name", ""));
  EXPECT_EQ(name.Get(), "");

  EXPECT_FALSE(SetFlagByName("nobody", "1"));
  EXPECT_EQ(Query<int32_t>("nobody"), 0);
  // The last row of the table left this value.
  EXPECT_EQ(Query<int32_t>("count"), INT32_MAX);
}

TEST_F(SettingsTest, ANameIsTakenOnceAndFreeAgain) {
  {
    // The second setting fails to register, and its destructor must not unregister the name, which
    // belongs to the first. So 1 is still found after the inner scope.
    Setting<int32_t> first{"twice", "Test", "", 1};
    { Setting<int32_t> second{"twice", "Test", "", 2}; }
    EXPECT_EQ(Query<int32_t>("twice"), 1);
  }
  EXPECT_FALSE(GetFlagByName("twice"));
}

// The command line and the environment are those of the whole process, so this runs in one of its own.
TEST_F(SettingsTest, CommandLineOverEnvironmentOverFileOverDefault) {
  // The settings made before LoadConfig get their values from it; `late` is registered afterwards
  // and has to find its value among what was kept.
  const auto run = [this] {
    setenv("SKYREND_BOTH", "environment", 1);
    setenv("SKYREND_ENV", "environment", 1);
    Setting<std::string> both{"both", "Test", "", "default"}, env{"env", "Test", "", "default"};
    Setting<std::string> file{"file", "Test", "", "default"}, none{"none", "Test", "", "default"};
    Setting<bool> wide{"wide", "Test", "", false};
    // "--wide" is followed by another option and so counts as a switch. Nobody is registered as
    // "late" yet, so that name and its text must be remembered until line and setting meet.
    ParseCommandLine({"--both=command line", "loose", "--wide", "--late", "text", "--tyop=1"});
    WriteFile("both = 'file'\nenv = 'file'\nfile = 'file'\nlate = 'file'");
    LoadConfig(file_);
    Setting<std::string> late{"late", "Test", "", "default"};

    EXPECT_EQ(both.Get(), "command line");
    EXPECT_EQ(env.Get(), "environment");
    EXPECT_EQ(file.Get(), "file");
    EXPECT_EQ(none.Get(), "default");
    EXPECT_EQ(late.Get(), "text");
    EXPECT_TRUE(wide);
    // "--late" and its text are gone from the list because the setting made above claimed them.
    // "--tyop=1" is listed by its name alone.
    EXPECT_THAT(UnusedArguments(), ElementsAre("loose", "--tyop"));
    // Leaves without running the fixture's destructor, and carries the result to the parent as the
    // exit code: 0 when each expectation held.
    std::exit(HasFailure());
  };
  EXPECT_EXIT(run(), testing::ExitedWithCode(0), "");
}

TEST_F(SettingsTest, OverridesAreForThisRunUnlessTheUserChoosesAnew) {
  Setting<int32_t> width{"width", "Test", "", 1280}, height{"height", "Test", "", 720};
  ParseCommandLine({"--width=640", "--height=480"});
  // The file and the command line disagree about the width: 640 is in force, but saving has to
  // write 1920 back.
  WriteFile("width = 1920");
  LoadConfig(file_);
  // A value set during the run replaces the override of 480, and it is saved as the user's choice.
  SetFlagByName("height", "900");
  ASSERT_TRUE(SaveConfig(file_));
  EXPECT_THAT(ReadFile(file_), HasSubstr("width = 1920"));
  EXPECT_THAT(ReadFile(file_), HasSubstr("height = 900"));
  EXPECT_EQ(width, 640);
  EXPECT_EQ(height, 900);

  // The command line's 480 returns, though 900 was set and saved in between.
  ApplyOverrides();
  EXPECT_EQ(height, 480);
}

TEST_F(SettingsTest, SavedFileHoldsEverySettingAndWhatElseWasThere) {
  // Both kinds of quotes, a backslash, a line break and a letter of two bytes in UTF-8: the file
  // has to give them back unchanged.
  const std::string text = "quotes ' \" \\ and\nlines \xC3\xBC";
  WriteFile("unknown = 3.5\n[table]\nkey = [1, 2]");
  LoadConfig(file_);
  {
    // These settings end with the scope, after the save. The file is then loaded while none of
    // them exists, and the later ones have other defaults for the number and the switch, so -5 and
    // true can only come from the file.
    Setting<std::string> name{"name", "Test", "", ""};
    Setting<int32_t> number{"number", "Test", "", -5};
    Setting<bool> on{"on", "Test", "", true};
    SetFlagByName("name", text);
    ASSERT_TRUE(SaveConfig(file_));
  }
  // Saving leaves no helper file beside the settings.
  EXPECT_EQ(FilesInFolder(), 1u);
  LoadConfig(file_);
  Setting<std::string> name{"name", "Test", "", ""};
  Setting<int32_t> number{"number", "Test", "", 0};
  Setting<bool> on{"on", "Test", "", false};
  EXPECT_EQ(name.Get(), text);
  EXPECT_EQ(number, -5);
  EXPECT_TRUE(on);
  EXPECT_THAT(ReadFile(file_), testing::AllOf(HasSubstr("unknown = 3.5"), HasSubstr("[table]"), HasSubstr("key = [")));
}

TEST_F(SettingsTest, ADamagedFileIsKeptAsideAndDefaultsHold) {
  Setting<int32_t> number{"number", "Test", "", 4};
  // A text that is cut off, bytes that are no settings file, and a key given twice. The valid
  // "number = 5" ahead of the damage must not count either, so the number stays 4.
  for (const char* text : {"number = 5\nname = 'cut o",
                           "\x7F"
                           "ELF\x01\x02",
                           "number = 5\nnumber = 6"}) {
    WriteFile(text);
    LoadConfig(file_);
    EXPECT_EQ(number, 4);
    // The damaged file is moved, not copied, which leaves its name free for the next save.
    EXPECT_FALSE(fs::exists(file_));
    ASSERT_TRUE(SaveConfig(file_));
  }
  // Each damaged file gets a name of its own, so the first isn't overwritten by the third.
  EXPECT_EQ(ReadFile(file_.string() + ".damaged"), "number = 5\nname = 'cut o");
  EXPECT_EQ(ReadFile(file_.string() + ".damaged3"), "number = 5\nnumber = 6");
}

TEST_F(SettingsTest, AFileThatIsMuchTooLongIsKeptAside) {
  Setting<int32_t> number{"number", "Test", "", 4};
  // Builds one dotted key of 200,001 parts, which is 400,001 characters long.
  std::string key = "a";
  for (int i = 0; i < 200'000; ++i) key += ".a";
  for (const size_t length : {key.size(), size_t{16'000}}) {
    // An odd length ends the key on an "a" and not on a dot: 16,000 | 1 is 16,001, and 400,001
    // stays as it is.
    WriteFile(key.substr(0, length | 1) + " = 1");
    LoadConfig(file_);
    ASSERT_TRUE(SaveConfig(file_));
    EXPECT_EQ(fs::exists(file_.string() + ".damaged"), true);
  }
}

TEST_F(SettingsTest, AFileThatCannotBeReplacedStaysAsItIs) {
  Setting<int32_t> number{"number", "Test", "", 4};
  WriteFile("number = 5");
  // Renaming over a file needs only the folder's permission, which is still there, so the refusal
  // has to come from a look at the file's own permissions.
  fs::permissions(file_, fs::perms::owner_read);
  LoadConfig(file_);
  EXPECT_EQ(number, 5);
  SetFlagByName("number", "6");
  EXPECT_FALSE(SaveConfig(file_));
  EXPECT_NE(DescribeSaveProblem(), "");
  EXPECT_EQ(ReadFile(file_), "number = 5");
  EXPECT_EQ(FilesInFolder(), 1u);

  EXPECT_FALSE(SaveConfig(folder_ / "missing" / "game.toml"));
  // A failed save doesn't take the setting back to what the file says.
  EXPECT_EQ(number, 6);

  // A save that succeeds clears the message, even when it goes to another file.
  EXPECT_TRUE(SaveConfig(folder_ / "other.toml"));
  EXPECT_EQ(DescribeSaveProblem(), "");
}

TEST_F(SettingsTest, WhatAKilledSaveLeftIsRemoved) {
  const std::string running = file_.string() + "." + std::to_string(getpid());
  WriteFile("number = 5");
  // The number is above any process id that Linux gives, so its writer counts as gone. ".2x" isn't
  // a number and belongs to the user, and the test's own id is that of a running process.
  std::ofstream(file_.string() + ".999999999") << "numb";
  std::ofstream(file_.string() + ".2x") << "the user's";
  std::ofstream(running) << "numb";
  LoadConfig(file_);
  EXPECT_TRUE(fs::exists(running));
  // The settings file, the user's file and the one of the running process.
  EXPECT_EQ(FilesInFolder(), 3u);
}

TEST_F(SettingsTest, ChangesAreTold) {
  std::vector<int32_t> seen;
  // The callback asks the registry for the value, so it must be called when the new value is
  // stored and the registry can be used again.
  Setting<int32_t> number{"number", "Test", "", 1, [&] { seen.push_back(Query<int32_t>("number")); }};
  SetFlagByName("number", "2");
  SetFlagByName("number", "two");
  WriteFile("number = 3");
  LoadConfig(file_);
  LoadConfig(file_);
  // The refused "two" and the second load, which finds 3 already set, tell nothing.
  EXPECT_THAT(seen, ElementsAre(2, 3));
}

}  // namespace
}  // namespace rex::cvar
