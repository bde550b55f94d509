/*
 * Checks the messages by counting pixels in what their task draws, and in one test by listening to
 * the sound. The fixture writes its own cues and priorities into the message tables, brings the
 * sample title to its title screen and creates the task, so its tests start with nothing being
 * said. The voice test does without the fixture: it sets up display, sound and tasks itself and
 * lets a ticker run the frames while the sound passes.
 */
#include "title/game/display/radio_messages.h"

#include "title/engine/core/display_test_util.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/sound/sound_test_util.h"
#include "title/game/display/message_tables.h"
#include "title/game/flow/sample_title_test_util.h"

namespace title {
namespace {

constexpr int32_t kChatter = 0x1000, kStory = 0x1001, kOtherStory = 0x1002, kWhisper = 0x1003;

class MessageCues : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    const struct {
      int32_t cue;
      int8_t priority;
      bool isHeardOnly;
    } messages[] = {{kChatter, 1, false}, {kStory, 4, false}, {kOtherStory, 4, false}, {kWhisper, 4, true}, {-1, 0, 0}};
    // The closing row with cue -1 is copied too, because the lookup of a cue stops there.
    for (size_t i = 0; i < std::size(messages); ++i) {
      messageCues[i] = messages[i].cue;
      messagePriorities[i] = messages[i].priority;
      messageIsHeardOnly[i] = messages[i].isHeardOnly;
    }
    ASSERT_TRUE(ReachTitleScreen());
    MsgCueTaskCreate(0);
    RunFrame();
  }

  /// White pixels of the text, and all of its window.
  struct Shown {
    int text, window;
  };
  Shown Show() {
    const Picture picture = LookAtTask(TaskFindById(TaskId::MessageCues));
    const auto isAnything = [](int red, int green, int blue) { return red + green + blue > 0; };
    return {picture.Count(0, 0, kScreenWidth, kScreenHeight, IsBright),
            picture.Count(0, 0, kScreenWidth, kScreenHeight, isAnything)};
  }
  bool IsOver() {
    return RunUntil([] { return !MsgCueIsPlaying(); });
  }
};

TEST_F(MessageCues, AMessageShowsItsTextUntilItIsSaid) {
  EXPECT_TRUE(MsgCuePlay(kStory));
  EXPECT_TRUE(MsgCueIsPlaying(kStory));
  RunFrames(60);
  const Shown shown = Show();
  EXPECT_GT(shown.text, 200);
  EXPECT_GT(shown.window, 20000);
  ASSERT_TRUE(IsOver());
  EXPECT_EQ(MsgCueGetCurrent(), kNoCue);
  EXPECT_EQ(Show().text, 0);

  MsgCuePlayTimed(kStory, 100);
  // This has to follow the request, which turns the window on again.
  MsgCueSetWindowShown(false);
  RunFrames(50);
  const Shown bare = Show();
  EXPECT_GT(bare.text, 200);
  EXPECT_LT(bare.window, shown.window / 2);
  // Together with the 50 frames before, this makes 110, enough to pass the 100 that were asked
  // for.
  RunFrames(60);
  EXPECT_FALSE(MsgCueIsPlaying());

  EXPECT_TRUE(MsgCuePlay(kWhisper));
  RunFrames(60);
  EXPECT_TRUE(MsgCueIsPlaying(kWhisper));
  EXPECT_EQ(Show().text, 0) << "it is only heard";
}

TEST_F(MessageCues, TheMoreImportantMessageIsSaid) {
  EXPECT_TRUE(MsgCuePlay(kChatter));
  // Both cues have priority 4 against the 1 of kChatter, so the request succeeds whichever of them
  // chance picks.
  EXPECT_TRUE(MsgCuePickOf({kStory, kOtherStory}));
  const int32_t story = MsgCueGetCurrent();
  RunFrames(60);
  EXPECT_FALSE(MsgCuePlay(kChatter));
  EXPECT_EQ(MsgCueGetCurrent(), story);
  EXPECT_TRUE(MsgCuePlay(kWhisper)) << "as important: the latest one";
  MsgCueCancel();
  EXPECT_EQ(Show().window, 0);
  // The same cue was refused above; after the cancel nothing is busy, so its low priority no
  // longer matters.
  EXPECT_TRUE(MsgCuePlay(kChatter));
}

TEST(MessageVoice, EndsWithItsMessage) {
  const TestDisplay display;
  HeardTitle sound;
  // The file carries the name of the cue code that is played below.
  sound.files.Write("music/U01C013.wav", MakeWaveOf(1, 2, 10000));
  TaskSystemInit(nullptr, nullptr);
  SndTaskCreate();
  SndQueueSetup();
  SndSetCodedStreamVolume(1);
  MsgCueTaskCreate(0);
  // One frame each 16667 microseconds is about 60 a second.
  const audio::Ticker frames(std::chrono::microseconds(16667), TaskRunFrame);

  EXPECT_FALSE(MsgCuePlay(kNoCue));
  EXPECT_TRUE(MsgCuePlay(SndCueCodeParse("U01C013")));
  sound.Pass(0.3);
  EXPECT_GT(sound.Peak(0.1), 0.1f);
  MsgCueCancel();
  sound.Pass(0.1);
  EXPECT_EQ(sound.Peak(0.05), 0);
  TaskDestroyAll();
}

}  // namespace
}  // namespace title
