/*
 * Checks how settings and the save block travel: changes reach the profile's image, the profile
 * goes into a file, and a load takes the same way back. The fixture can plant a handmade record as
 * that file, so tests see what loading makes of foreign, outdated or random bytes. Order matters:
 * changed records must be flushed into the image before the profile is saved, and a load or save
 * has to be stepped to its end before its result is looked at.
 */
#include "title/game/saves/profile.h"

#include <sys/resource.h>

#include <algorithm>
#include <csignal>
#include <cstring>
#include <random>

#include "title/engine/console/save_files.h"
#include "title/engine/console/saves_test_util.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/input/active_controller.h"
#include "title/engine/input/pad_tables.h"
#include "title/engine/input/pad_test_util.h"
#include "title/engine/sound/sound_test_util.h"
#include "title/game/awards/option_queries.h"
#include "title/game/player/player_tables.h"
#include "title/game/saves/play_stats.h"
#include "title/game/saves/save_block.h"
#include "title/game/session/game_kind.h"

namespace title {
namespace {

class Profiles : public SavesTest {
 protected:
  Profiles() {
    padLayouts[0] = {{{kButtonA, kPadButtonGun}, {kButtonB, kPadButtonMissile}}};
    PadSetActiveIfNone(0);
    Start();
  }
  ~Profiles() override { PadSetActiveIfNone(-1); }

  // Plays a restart within one process. ProfileInit() comes before SaveLoad(), which reads the
  // profile's image and would otherwise find the one from before.
  static void Start() {
    Forget();
    ProfileInit();
    SaveLoad();
    PlayStatsBeginRun();
    ProfileUpdate();
  }
  void Write(const ProfileRecord& record) const {
    std::filesystem::create_directories(file_.parent_path());
    const Vector<uint8_t> file = SaveFilePack({reinterpret_cast<const uint8_t*>(&record), sizeof record});
    std::ofstream(file_, std::ios::binary).write(reinterpret_cast<const char*>(file.data()), long(file.size()));
  }
  // Replaces the image alone; the other fields keep what their declarations give them. SaveBlock
  // is 0x4000 bytes, so it fills saveBlock exactly.
  void Write(const SaveBlock& block) const {
    ProfileRecord record;
    std::memcpy(record.saveBlock, &block, sizeof block);
    Write(record);
  }
  void Load() {
    ProfileLoad(true, false);
    Finish();
  }
  // Blocks put aside turn up here. The order in which a directory lists its files is unspecified,
  // so callers compare without regard to it.
  std::vector<std::string> ReadBesideSave() const {
    std::vector<std::string> files;
    for (const auto& entry : std::filesystem::directory_iterator(file_.parent_path())) {
      if (entry.path() != file_) files.push_back(Read(entry.path()));
    }
    return files;
  }
};

TEST_F(Profiles, AreThereAfterARestart) {
  SoundChoices sound = ProfileGetSoundSettings();
  sound.music = 7;
  ProfileSetSoundSettings(sound);
  RecordArea records{};
  records.tables[0].entries[0] = {.names = {"ACE"}, .score = 123450, .playerCount = 1};
  SaveCopyRecordsIn(records);
  PlayStatsStageMark(3);
  // The score and the mark are only noted as changes so far; without this flush the profile would
  // be saved with an image that lacks them.
  SaveFlush();
  ProfileSaveAll(true);
  FinishSave();

  Start();
  // Proves that the values found further down come from the file and not from memory.
  EXPECT_NE(ProfileGetSoundSettings().music, 7);
  EXPECT_NE(SaveCopyRecordsOut().tables[0].entries[0].score, 123450u);
  ProfileLoad(true, false);
  SaveCopyRecordsIn({});  // a change while it is loaded is lost, not the save
  while (!ProfileSaveIdle()) {
    // The first flush publishes the emptied records in the middle of the load; what comes from the
    // file has to win over them.
    SaveFlush();
    Step();
  }
  EXPECT_EQ(ProfileGetSoundSettings().music, 7);
  EXPECT_EQ(SaveCopyRecordsOut().tables[0].entries[0].score, 123450u);
  EXPECT_STREQ(SaveCopyRecordsOut().tables[0].entries[0].names[0], "ACE");
  EXPECT_EQ(SaveChangeStatistics().stages[3].marks, 1u);
}

// A failed load turns off saving by itself, so the unasked save starts nothing and the foreign
// file survives. A save the player asks for still goes ahead, with kYes as his answer.
TEST_F(Profiles, ThatCouldNotBeLoadedAreNotReplacedUnasked) {
  std::filesystem::create_directories(file_.parent_path());
  std::ofstream(file_) << "something else";
  ProfileLoad(true, false);
  Finish({0});
  EXPECT_FALSE(ProfileGetSaveEnable());
  ProfileSaveAll(true);
  EXPECT_TRUE(ProfileSaveIdle());
  EXPECT_EQ(Read(), "something else");
  ProfileSaveAll(false);
  FinishSave({kYes});
}

TEST_F(Profiles, KeepWhatTheyCanNotUse) {
  RecordArea records{};
  records.tables[1].entries[3].playerCount = 9;
  SaveCopyRecordsIn(records);
  // Stamps matching checksums over the bad count, so SaveBlockVerify() accepts the block and only
  // the check of its tables can turn it down.
  SaveBlockCommit();
  SaveBlock unsound = ProfileReadSaveImage();
  EXPECT_TRUE(SaveBlockVerify(unsound));
  SaveBlock older = SaveBlockCreateDefault(), newer = older;
  // The block's checksum starts at the progress and leaves the version out, so these two fail by
  // their version alone.
  older.version = older.version - 1;
  newer.version = newer.version + 1;

  std::vector<std::string> blocks;
  for (const SaveBlock* block : {&unsound, &older, &newer}) {
    blocks.emplace_back(reinterpret_cast<const char*>(block), sizeof *block);
    Write(*block);
    Load();
    EXPECT_TRUE(SaveBlockVerify(ProfileReadSaveImage()));
    EXPECT_TRUE(ProfileGetSaveEnable());
  }
  // The same block must not be put aside twice: three files are expected after four loads.
  Load();  // the last one once more
  EXPECT_THAT(ReadBesideSave(), testing::UnorderedElementsAreArray(blocks));
}

TEST_F(Profiles, StayAsTheyAreWhenTheDiskHasNoRoomForACopy) {
  SaveBlock newer = SaveBlockCreateDefault();
  newer.version = newer.version + 1;
  Write(newer);
  const std::string saved = Read();
  // Writing past the limit would otherwise end the process by this signal; ignored, it makes the
  // write fail with an error.
  std::signal(SIGXFSZ, SIG_IGN);
  rlimit before;
  getrlimit(RLIMIT_FSIZE, &before);
  // One byte less than a copy needs. The hard limit stays, so that the old soft limit can be set
  // again afterwards.
  const rlimit full{sizeof newer - 1, before.rlim_max};
  setrlimit(RLIMIT_FSIZE, &full);
  Load();
  setrlimit(RLIMIT_FSIZE, &before);

  ProfileSaveAll(true);
  EXPECT_TRUE(ProfileSaveIdle()) << "it no longer saves by itself";
  ProfileSetSaveEnable(true);
  ProfileSaveAll(true);
  // Even with saving turned on again, the file must stay as it was when the answer is kNo.
  Finish({kNo});
  EXPECT_EQ(Read(), saved);
  EXPECT_THAT(ReadBesideSave(), testing::IsEmpty());
}

/// Whatever the buttons of the layout do before he changes them.
TEST_F(Profiles, KeepWhatThePlayerGaveHisButtons) {
  padMeanings[3] = kPadButtonSpecial;
  ProfileRecord record;
  record.controls.buttons[0] = kPadButtonSpecial;
  Write(record);
  Load();
  EXPECT_EQ(ProfileGetPlayerBlock(0).buttons[0], kPadButtonSpecial);
}

TEST_F(Profiles, OfAllPlayersHaveTheSameScoreAttack) {
  ProfileSetPlayLevel(4);
  EXPECT_EQ(OptGetPlayLevel(), 4);
  // The chosen level 4 counts outside score attack; within it everyone gets 2. The kind of game is
  // shared state, so it is put back at the end.
  ModeScreenSetKind(kScoreAttack);
  EXPECT_EQ(OptGetPlayLevel(), 2);
  ModeScreenSetKind(kNoGame);
}

TEST_F(Profiles, LeaveTheMusicToWhoeverPlaysHisOwn) {
  TaskSystemInit(nullptr, nullptr);
  HeardTitle time;
  SndTaskCreate();
  SndQueueSetup();
  ProfileSetSoundSettings({.effects = 20, .music = 20, .speech = 20});
  SndMusicSetVolume(1);
  SndMusicPlay(1);
  const auto hear = [&](bool playsHisOwn) {
    sysState.playsOwnMusic = playsHisOwn;
    // Half a second, 30 frames of 1/60 s, gives a volume that changes over several frames time to
    // settle before the peak is taken.
    for (int frame = 0; frame < 30; ++frame) {
      ProfileUpdate();
      TaskRunFrame();
      time.Pass(1. / 60);
    }
    return time.Peak(0.1);
  };
  EXPECT_NEAR(hear(false), HeardTitle::kTone, 0.01f);
  EXPECT_EQ(hear(true), 0);
  EXPECT_NEAR(hear(false), HeardTitle::kTone, 0.01f);
  TaskDestroyAll();
}

/// All numbers of a loaded profile index something somewhere.
TEST_F(Profiles, NeverLeadOutOfATable) {
  // The fixed seed brings a failure back with the same bytes on the next run.
  std::minstd_rand random(1);
  for (int i = 0; i < 12; ++i) {
    ProfileRecord record;
    auto* bytes = reinterpret_cast<uint8_t*>(&record);
    // Round 0 sets all bits, so signed numbers become -1; round 1 makes each 32-bit number
    // 0x7F7F7F7F, large and positive; the other ten rounds are random.
    std::generate(bytes, bytes + sizeof record, [&] { return i == 0 ? 0xFF : i == 1 ? 0x7F : uint8_t(random() >> 8); });
    Write(record);
    Start();
    ProfileLoad(true, false);
    Finish();

    const ControlSettings& controls = ProfileGetPlayerBlock(0);
    EXPECT_LE(controls.layout, 3u);
    EXPECT_LE(controls.sensitivity, 2u);
    EXPECT_LE(ProfileGetPlayLevelWord(), 4u);
    const SoundChoices sound = ProfileGetSoundSettings();
    for (const int32_t volume : {+sound.effects, +sound.music, +sound.speech}) {
      EXPECT_GE(volume, 0);
      EXPECT_LE(volume, 20);
    }
    const PlayRecord& play = OptGetBlock308();
    EXPECT_LT(uint32_t(play.aircraft), uint32_t(kAircraftCount));
    // One comparison covers both bounds: -1 becomes 0, and anything lower wraps to a huge number.
    // Grades may be -1 to 5 and, in the next line, branches -1 to 1.
    for (const int32_t grade : play.grades) EXPECT_LT(uint32_t(grade + 1), 7u);
    for (const auto& stage : play.stages) EXPECT_LT(uint32_t(stage.branch + 1), 3u);
    EXPECT_LT(ProfileGetStageUnlocks().routes[1], 1u << 15);
    EXPECT_GE(OptGetByte0Mapped(), 3);
    EXPECT_LE(OptGetByte0Mapped(), 9);
  }
}

}  // namespace
}  // namespace title
