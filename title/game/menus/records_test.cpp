/*
 * Plays score attacks through the menus with simulated keys and checks what they leave behind: the
 * best record, the unlocked items and the saved profile. ScoreAttacks walks to the menu of score
 * attacks, and its Play makes one play from there with a given score and comes back. SavedPlays
 * stops a menu earlier, saves into a folder of its own and reads the file back. Key sequences
 * continue from where the last one left the menus, so their order within a test matters.
 */
#include <unistd.h>

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <string>
#include <vector>

#include "runtime/app/filesystem.h"
#include "runtime/console/content.h"
#include "title/engine/console/save_files.h"
#include "title/game/awards/awards.h"
#include "title/game/awards/gallery.h"
#include "title/game/awards/stage_unlocks.h"
#include "title/game/awards/unlocks.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/menus/info_screen.h"
#include "title/game/menus/mode_screen.h"
#include "title/game/menus/record_screen.h"
#include "title/game/player/player.h"
#include "title/game/saves/profile.h"
#include "title/game/saves/save_block.h"
#include "title/game/scores/score.h"
#include "title/game/session/game_kind.h"

namespace title {
namespace {

constexpr SDL_Scancode kUp = SDL_SCANCODE_UP, kDown = SDL_SCANCODE_DOWN, kLeft = SDL_SCANCODE_LEFT,
                       kRight = SDL_SCANCODE_RIGHT;

class ScoreAttacks : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachTitleScreen());
    Choose({kStart});
    Choose({kDown, kDown, kConfirm});
  }
  /// Waits for what the last key leads to.
  void Choose(std::initializer_list<SDL_Scancode> keys) {
    for (const SDL_Scancode key : keys) Press(key);
    // A save that begins some frames after the key would slip past the wait below if that came
    // first.
    RunFrames(90);
    while (!ProfileSaveIdle()) RunFrame();  // the player sees for some seconds that it saves
    RunFrames(90);
  }
  /// From the menu of score attacks and back.
  void Play(uint32_t score, uint32_t items) {
    Choose({kConfirm});
    ASSERT_TRUE(PressUntil({kConfirm}, [] { return GameStateGetStep() == kStepPlay; }));
    RunFrames(60);
    EXPECT_EQ(ModeScreenGetKind(), kScoreAttack);
    // The total is set directly, then points are added in the game's own way. 500'000 and 1000
    // make 501'000; the tests divide by 10'000, so anything up to 509'999 still reads as 50.
    PlayerGetSubRecord(kCurrentPlayer).total = score;
    ScoreAddPoints(kCurrentPlayer, 1000);
    InfoScreenAddUnlocks(items);
    // With an empty stock the play comes to its end, and the record screen follows.
    PlayerCurrent().stock = 0;
    ASSERT_TRUE(RunUntil(RecordScreenIsRunning));
    Choose({kBack});
    EXPECT_TRUE(RecordScreenIsRunning()) << "after a play it is confirmed";
    Choose({kConfirm});
    const auto message = [this] { return Look().Count(290, 366, 990, 486, IsBright); };
    const auto arrow = [this] { return Look().Count(690, 180, 790, 220, IsBright); };
    // Baselines from before the key: the message must gain more than 100 bright pixels, the arrow
    // more than 20.
    const int offer = message(), dimmed = arrow();
    EXPECT_GT(offer, 100) << "the ranking";
    Choose({SDL_SCANCODE_Q});
    EXPECT_GT(message(), offer + 100) << "isn't asked for before the player wants it";
    EXPECT_GT(arrow(), dimmed + 20) << "to other rankings";
    Choose({kConfirm});
    EXPECT_FALSE(InfoScreenIsRunning());
  }
};

TEST_F(ScoreAttacks, LeaveTheBestRecordAndAllPictures) {
  // Handed in with the others but not to be found in the record: 0x04000203 goes in, 0x3 comes
  // out.
  constexpr uint32_t kNoItems = 1u << 9 | 1u << 26;
  Play(500'000, 0x3 | kNoItems);
  EXPECT_EQ(OptGetBlock308().score / 10'000, 50u);
  // The play ended in its first stage, so step 0 has a branch and step 1 has none.
  EXPECT_EQ(OptGetBlock308().stages[0].branch, 0);
  EXPECT_EQ(OptGetBlock308().stages[1].branch, -1);
  EXPECT_EQ(OptGetBlock308().items, 0x3u);
  // Items add up over the plays, whichever scored better: 0x3 and 0x6 make 0x7.
  Play(20'000, 0x6);
  EXPECT_EQ(OptGetBlock308().score / 10'000, 50u) << "a worse play doesn't replace it";
  EXPECT_EQ(OptGetBlock308().items, 0x7u);

  Choose({kDown, kConfirm});
  EXPECT_TRUE(RecordScreenIsRunning());
  EXPECT_EQ(RecordScreenGetRoute().front(), 0);
  Choose({kRight, kDown, kLeft, kBack});
  EXPECT_FALSE(RecordScreenIsRunning());

  EXPECT_TRUE(UnlockIsNew(OptGetBlock308()));
  Choose({kDown, kConfirm});
  EXPECT_TRUE(GalleryScreenIsRunning());
  Choose({kBack});
  EXPECT_FALSE(GalleryScreenIsRunning());
  // The visit to the gallery has taken the mark away.
  EXPECT_FALSE(UnlockIsNew(OptGetBlock308()));
}

TEST_F(ScoreAttacks, AreForgottenWhenTheyAreGivenUp) {
  Choose({kConfirm});
  ASSERT_TRUE(PressUntil({kConfirm}, [] { return GameStateGetStep() == kStepPlay; }));
  EXPECT_TRUE(InfoScreenIsRunning());
  GameStateSetFlag21();
  ASSERT_TRUE(RunUntil(ModeScreenIsOpen));
  RunFrames(10);
  EXPECT_FALSE(InfoScreenIsRunning());
  // A record in which no play was entered has -1 here.
  EXPECT_EQ(OptGetBlock308().stages[0].branch, -1);
}

class SavedPlays : public ScoreAttacks {
 protected:
  ~SavedPlays() override { std::filesystem::remove_all(folder_); }

  // Goes past ScoreAttacks::SetUp, whose keys would already lead on to the score attacks. The
  // folder is set before the first save, which would otherwise land elsewhere.
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachTitleScreen());
    console::KeepContentIn(folder_);
    ProfileSetSaveEnable(true);
    ProfileSaveAll(false);
    Choose({kStart});
  }
  /// What a restart finds.
  ProfileRecord ReadSave() {
    while (!ProfileSaveIdle()) RunFrame();
    RunFrames(90);
    const std::vector<uint8_t> file = rex::filesystem::ReadFile(folder_ / "profile" / "data.bin");
    const Bytes data = SaveFileUnpack(file);
    ProfileRecord record{};
    EXPECT_EQ(data.size(), sizeof record);
    // EXPECT_EQ doesn't stop the function, so the copy is bounded by the smaller size; after a
    // short file the rest of the record stays zero.
    std::memcpy(&record, data.data(), std::min(data.size(), sizeof record));
    return record;
  }

  // The process id keeps test processes that run at the same time out of each other's folders.
  const std::filesystem::path folder_ = std::filesystem::temp_directory_path() / ("plays" + std::to_string(getpid()));
};

TEST_F(SavedPlays, AreSavedAfterWhateverChangesThem) {
  Choose({kDown, kDown, kDown, kDown, kDown, kDown, kConfirm});
  Choose({kDown, kDown, kConfirm});
  Choose({kLeft});
  Choose({kConfirm});
  EXPECT_EQ(ReadSave().sound.music, SoundChoices().music - 1);
  Choose({kBack});

  Choose({kUp, kUp, kUp, kUp, kUp, kUp, kConfirm});
  ASSERT_TRUE(ReachFlight());
  AwardGrant(kGamesAward);
  RunFrames(60);
  GameStateSetFlag21();
  ASSERT_TRUE(RunUntil([] { return FlowGetMode() == kFlowTitle; }));
  Choose({kStart});
  SaveBlock block;
  // The record that ReadSave returns is gone after this statement, so the block is copied out
  // within it.
  std::memcpy(&block, ReadSave().saveBlock, sizeof block);
  EXPECT_EQ(block.statistics.games, 1u);
  EXPECT_EQ(ReadSave().options.awards[0] & 1, 1u);

  Choose({kDown, kDown, kConfirm});
  Play(500'000, 1);
  const PlayRecord play = ReadSave().play;
  EXPECT_EQ(play.score / 10'000, 50u);
  // The first play to be scored sets the best of its stage. Two zeros would be equal as well,
  // hence the next check.
  EXPECT_EQ(play.bestScores[RouteCellOf(0, 0)], play.stages[0].score);
  EXPECT_GT(play.stages[0].score, 0u);
  Choose({kBack});

  Choose({kUp, kConfirm});
  Choose({kBack});
  EXPECT_EQ(ReadSave().options.seenAwards[0] & 1, 1u);
}

}  // namespace
}  // namespace title
