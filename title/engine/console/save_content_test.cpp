/*
 * Saves and loads through the public functions, with files in a temporary folder, and compares the
 * bytes on disk, the loaded data and the questions asked. Each test starts a request and then
 * steps the title with Finish or FinishSave, whose list gives the player's answers in order. A
 * question too many or too few fails the test, so an empty list also proves that nothing was
 * asked.
 */
#include "title/engine/console/save_content.h"

#include <algorithm>
#include <array>

#include "title/engine/console/save_files.h"
#include "title/engine/console/saves_test_util.h"
#include "title/engine/files/sample_game_test_util.h"
#include "title/engine/text/strings.h"

namespace title {
namespace {

namespace fs = std::filesystem;

using Data = std::array<uint8_t, 16868>;

struct Loaded {
  bool is = false, isOwn = false;
};
// The callback is a plain function pointer, so its lambda can't capture and reports through this
// global.
Loaded loaded;

class Saves : public SavesTest {
 protected:
  Data ReadData() const { return ReadData(file_); }
  static Data ReadData(const fs::path& place) {
    const std::string file = Read(place);
    const Bytes found = SaveFileUnpack({reinterpret_cast<const uint8_t*>(file.data()), file.size()});
    // Stays all zero when the file is missing, damaged or of another size, and so equals none of
    // the Filled values used here.
    Data data{};
    if (found.size() == data.size()) std::ranges::copy(found, data.begin());
    return data;
  }
  Loaded Load(Data& data, bool offersNew, std::vector<uint32_t> answers = {}) {
    Forget();
    loaded = {};
    SaveContentRequestLoad(
        0, data.data(), data.size(),
        [](bool is, bool isOwn) {
          loaded = {is, isOwn};
        },
        offersNew, false);
    Finish(std::move(answers));
    return loaded;
  }

  /// What another program does.
  static void Write(const fs::path& place, const Data& data) {
    fs::create_directories(place.parent_path());
    const Vector<uint8_t> file = SaveFilePack(data);
    std::ofstream(place, std::ios::binary).write(reinterpret_cast<const char*>(file.data()), long(file.size()));
  }

  static Data Filled(uint8_t value) {
    Data data;
    data.fill(value);
    return data;
  }
};

TEST_F(Saves, AreThereAfterARestart) {
  Data data = Filled(1);
  SaveContentRequestSave(0, data.data(), data.size(), true);
  FinishSave();
  data = Filled(2);
  SaveContentRequestSave(0, data.data(), data.size(), true);
  FinishSave();

  data = {};
  EXPECT_TRUE(Load(data, true).isOwn);
  EXPECT_EQ(data, Filled(2));

  Forget();
  data = Filled(3);
  SaveContentRequestSave(0, data.data(), data.size(), true);
  Finish({kNo});  // there is a save that this player hasn't seen
  EXPECT_EQ(ReadData(), Filled(2));
  SaveContentRequestSave(0, data.data(), data.size(), false);
  FinishSave({kYes});
}

TEST_F(Saves, AreToldFromTheirCopies) {
  const char* const copies[] = {".profile.old", "a copy of profile", "profile (2)"};
  // No test data of the title's own has the value 9 here, so a copy that was loaded or overwritten
  // would show.
  for (const char* copy : copies) Write(folder_ / copy / "data.bin", Filled(9));
  Data data = Filled(1);
  SaveContentRequestLoad(0, data.data(), data.size(), nullptr, true, false);
  FinishSave({kYes});  // there is none yet, and a new one is made
  EXPECT_EQ(ReadData(), Filled(1));
  data = {};
  EXPECT_TRUE(Load(data, true).is);
  EXPECT_EQ(data, Filled(1));
  for (const char* copy : copies) EXPECT_EQ(ReadData(folder_ / copy / "data.bin"), Filled(9)) << copy;
}

TEST_F(Saves, ThatAnotherProgramHasChangedAreNotReplacedUnasked) {
  Data data = Filled(1);
  SaveContentRequestSave(0, data.data(), data.size(), true);
  FinishSave();
  Write(file_, Filled(2));
  SaveContentRequestSave(0, data.data(), data.size(), true);
  Finish({kNo});
  EXPECT_EQ(ReadData(), Filled(2));
  // The refusal hasn't made the changed file a known one, so the same request asks again. After
  // the yes, Filled(3) goes in without a question.
  SaveContentRequestSave(0, data.data(), data.size(), true);
  FinishSave({kYes});
  data = Filled(3);
  SaveContentRequestSave(0, data.data(), data.size(), true);
  FinishSave();
  EXPECT_EQ(ReadData(), Filled(3));
}

TEST_F(Saves, TellHowMuchSpaceIsMissing) {
  LoadSampleGame();
  for (StrTableLoadStart(); StrTableLoadPoll();) FileLoaderTick();
  console::KeepContentIn(folder_, 5 * 1024);
  const Data data = Filled(1);
  SaveContentRequestSave(0, data.data(), data.size(), true);
  Finish({0, kNo, kYes});  // wants no other device, and goes on without
  // ContentSize for 16868 bytes and the header of 16 gives 35 blocks of 4096 bytes, or 140 KB;
  // with 5 KB free, 135 KB are missing.
  EXPECT_THAT(asked_.front(), testing::HasSubstr(" 135 KB "));
  EXPECT_FALSE(fs::exists(file_));
}

TEST_F(Saves, AreWholeWithoutTheirPicture) {
  LoadSampleGame();
  const fs::path picture = folder_ / "profile.png";
  fs::create_directories(picture);  // where the file belongs
  const Data data = Filled(1);
  SaveContentRequestSave(0, data.data(), data.size(), true);
  FinishSave();
  EXPECT_EQ(ReadData(), data);
  fs::remove(picture);
  SaveContentRequestSave(0, data.data(), data.size(), false);
  // Finish, not FinishSave: the data are the same as before, so the save file never changes and
  // FinishSave would step for ever. Only the picture is new.
  Finish({kYes});
  EXPECT_GT(fs::file_size(picture), 1000u);
}

/// Nobody may write in these folders, not even the superuser.
class ReadOnly {
 public:
  explicit ReadOnly(std::vector<fs::path> folders) : folders_(std::move(folders)) {
    // Permissions come first, because as nobody the process could no longer change them. The
    // switch of user is needed since permission bits don't hold back the superuser.
    for (const fs::path& folder : folders_) fs::permissions(folder, fs::perms(0555));
    constexpr uid_t kNobody = 65534;
    EXPECT_EQ(user_ == 0 ? seteuid(kNobody) : 0, 0);
  }
  ~ReadOnly() {
    // The old user must be back before the permissions, which only the owner or the superuser may
    // change.
    EXPECT_EQ(seteuid(user_), 0);
    for (const fs::path& folder : folders_) fs::permissions(folder, fs::perms(0755));
  }

 private:
  const std::vector<fs::path> folders_;
  // Initialised before the constructor's body runs, so it holds the user from before the switch.
  const uid_t user_ = geteuid();
};

TEST_F(Saves, CanBeLoadedWhereNothingCanBeWritten) {
  LoadSampleGame();
  for (StrTableLoadStart(); StrTableLoadPoll();) FileLoaderTick();
  Data data = Filled(1);
  SaveContentRequestSave(0, data.data(), data.size(), true);
  FinishSave();
  // Ends with the test's body, so the folders can be written again when the fixture removes them.
  const ReadOnly readOnly({folder_, file_.parent_path()});
  console::KeepContentIn(folder_, 0);  // as a disk that was written once tells
  data = {};
  EXPECT_TRUE(Load(data, true).isOwn);
  EXPECT_EQ(data, Filled(1));

  data = Filled(2);
  SaveContentRequestSave(0, data.data(), data.size(), true);
  Finish({0});
  EXPECT_THAT(asked_.front(), testing::HasSubstr("couldn't be saved"));
  EXPECT_EQ(ReadData(), Filled(1));
}

TEST_F(Saves, AskWhatToDoWithoutOne) {
  Data data = Filled(7);
  EXPECT_FALSE(Load(data, true, {kNo, kNo, kYes}).is) << "creates none, saves nowhere, goes on without";
  EXPECT_FALSE(Load(data, false, {0, kNo, kNo, kNo, kYes}).is) << "reads that there is none, and hesitates once";
  EXPECT_EQ(data, Filled(7));
  EXPECT_FALSE(fs::exists(file_));
  SaveContentRequestLoad(0, data.data(), data.size(), nullptr, true, false);
  FinishSave({kYes});
}

TEST_F(Saves, ThatAreDamagedLeaveTheDataAsTheyWere) {
  fs::create_directories(file_.parent_path());
  const Data saved = Filled(5);
  const Vector<uint8_t> whole = SaveFilePack(saved);
  // Flips one bit at `place`, then cuts or extends the file to `size`. A `place` at the end of the
  // file flips nothing.
  const auto damaged = [&](size_t place, size_t size) {
    Vector<uint8_t> file = whole;
    if (place < file.size()) file[place] ^= 1;
    file.resize(size);
    return file;
  };
  const size_t size = whole.size();
  // The header's fields take four bytes each: 3 hits the mark, 7 the version, 8 the checksum, 12
  // and 15 the size, which either flip makes larger than the data that follow. The last byte
  // belongs to the data and breaks the checksum, and a length of 15 is less than a header.
  for (const Vector<uint8_t>& file : {damaged(3, size), damaged(7, size), damaged(8, size), damaged(15, size),
                                      damaged(12, size), damaged(size - 1, size), damaged(size, size - 1),
                                      damaged(size, size + 1), damaged(size, 15), damaged(size, 0)}) {
    std::ofstream(file_, std::ios::binary).write(reinterpret_cast<const char*>(file.data()), long(file.size()));
    Data data = Filled(1);
    EXPECT_FALSE(Load(data, true, {0}).is);
    EXPECT_EQ(data, Filled(1));
  }
}

TEST_F(Saves, TellWhatCanNotBeWritten) {
  const Data data = Filled(1);
  std::filesystem::create_directories(file_);  // a folder is where the file belongs
  // Serves further down as a device folder that is no folder, so that no device is there.
  std::ofstream(file_.parent_path() / "other") << "something";
  SaveContentRequestSave(0, data.data(), data.size(), false);
  Finish({kYes, 0});
  EXPECT_FALSE(sysState.storage[0].save);

  Forget();
  console::KeepContentIn(file_.parent_path() / "other");
  SaveContentRequestSave(0, data.data(), data.size(), false);
  Finish({kNo, kYes, 0, kYes});  // wants a device, reads why there is none, and goes on without
  EXPECT_EQ(sysState.storage[0].device, console::kNoDevice);
}

}  // namespace
}  // namespace title
