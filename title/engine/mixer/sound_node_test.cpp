/*
 * Tests the trees that MakeNode builds, with banks written in memory and a double that notes
 * requests in place of making sound. Set loads a bank and builds its tree; Play, PlayAlone and
 * Turn then drive the tree as a player does, and the tests read what was noted. A wave has a name
 * of one letter, so a string such as "ab" tells both which waves play and in which order they
 * started. The chance tests count many plays and allow several standard deviations.
 */
#include "title/engine/mixer/sound_node.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "sample/writers/sound_bank_writer.h"
#include "title/engine/math/random.h"
#include "title/engine/mixer/control.h"
#include "title/engine/mixer/sound_test_util.h"

namespace title {
namespace {

using sample::SoundEffect;
using testing::ElementsAre;
using GroupMode = SoundBank::GroupMode;

/// Notes what is asked of it. What starts plays until the test ends it.
class NotedInstances : public Instances {
 public:
  bool Start(const PlayRequest& request) override {
    playing.push_back(request);
    return true;
  }
  // Replaces the whole noted request, so that `playing` holds the settings as the last update left
  // them. A node without an instance adds none.
  void Update(const PlayRequest& request) override {
    for (PlayRequest& instance : playing) {
      if (instance.node == request.node) instance = request;
    }
  }
  // Leaves the instance in `playing`, as a sound goes on while it fades. That is why "a" is still
  // listed after Turn has switched it off.
  void Release(uint32_t node, const SoundPlayer*) override { released.insert(node); }
  void Stop(uint32_t node, const SoundPlayer*) override {
    std::erase_if(playing, [&](const PlayRequest& instance) { return instance.node == node; });
  }
  void StopPlay(uint32_t play) override {
    std::erase_if(playing, [&](const PlayRequest& instance) { return instance.play == play; });
  }
  bool IsPlaying(uint32_t node, const SoundPlayer*) const override {
    return std::ranges::count(playing, node, &PlayRequest::node);
  }
  bool IsPlaying(uint32_t node, uint32_t play) const override {
    return std::ranges::any_of(
        playing, [&](const PlayRequest& instance) { return instance.node == node && instance.play == play; });
  }

  /// The waves that play, one letter each.
  std::string Waves() const {
    std::string waves;
    for (const PlayRequest& instance : playing) waves += instance.wave->name;
    return waves;
  }

  std::vector<PlayRequest> playing;
  std::set<uint32_t> released;
};

class SoundNodeTest : public testing::Test {
 protected:
  /// A bank with the one sound, and waves "a" to "d".
  void Set(SoundEffect sound) {
    sample::SoundBankWriter writer;
    for (const char* name : {"a", "b", "c", "d"}) {
      writer.AddCodedWave(name, {.bytes = "any", .rate = 22050});
    }
    writer.Add(1, "sound", std::move(sound));
    const std::string file = writer.Finish();
    // The nodes refer to sounds inside the bank, so the old tree has to go before Load replaces
    // them.
    tree_.reset();
    ASSERT_TRUE(bank_.Load({reinterpret_cast<const uint8_t*>(file.data()), file.size()}));
    tree_ = MakeNode(bank_, "sound", instances_);
    ASSERT_TRUE(tree_);
  }

  /// Plays once, and gives what starts.
  std::string Play() {
    const size_t before = instances_.playing.size();
    request_.isStart = true;
    ++request_.play;
    tree_->Play(request_);
    controls_.Settle();
    // What comes after the earlier instances has just started. If the start also ended an older
    // one, this falls short: "ab" turned into "bc" gives an empty string, so such tests read
    // Waves(). The minimum keeps substr from throwing when fewer play than before.
    return instances_.Waves().substr(std::min(before, instances_.playing.size()));
  }
  std::string PlayAlone() {
    // The tree isn't told. To its groups the earlier plays have ended by themselves, while the
    // memory of their last choice stays.
    instances_.playing.clear();
    return Play();
  }
  void Turn(float control) {
    request_.isStart = false;
    controls_.Set("control", control);
    tree_->Update(request_);
    controls_.Settle();
  }

  SoundBank bank_;
  NotedInstances instances_;
  UniquePtr<SoundNode> tree_;
  Controls controls_;
  PlayRequest request_{.controls = &controls_};
};

const std::vector<SoundEffect> kThree{{.wave = "a"}, {.wave = "b"}, {.wave = "c"}};

TEST_F(SoundNodeTest, GroupsKeepTheOrderOfTheirMode) {
  Set({.parts = kThree});
  EXPECT_EQ(PlayAlone(), "abc");

  Set({.parts = kThree, .mode = GroupMode::Sequence});
  std::string order;
  for (int i = 0; i < 7; ++i) order += PlayAlone();
  EXPECT_EQ(order, "abcabca");

  Set({.parts = kThree, .mode = GroupMode::Random});
  std::map<std::string, int> counts;
  for (int i = 0; i < 3000; ++i) ++counts[PlayAlone()];
  // A third of 3000 is 1000, with a standard deviation of about 26, so 150 leaves room for nearly
  // six of them.
  for (const char* wave : {"a", "b", "c"}) EXPECT_NEAR(counts[wave], 1000, 150) << wave;

  Set({.parts = kThree, .mode = GroupMode::RandomNoRepeat});
  counts.clear();
  // Empty before the first play, which is therefore counted under a single letter that no pair
  // below asks for.
  std::string last;
  for (int i = 0; i < 3000; ++i) {
    const std::string next = PlayAlone();
    EXPECT_NE(next, last);
    ++counts[last + next];
    last = next;
  }
  for (const char* pair : {"ab", "ac", "ba", "bc", "ca", "cb"}) EXPECT_NEAR(counts[pair], 500, 100) << pair;

  // With a single part there is nothing else to choose, so it may repeat rather than stay silent.
  Set({.parts = {{.wave = "a"}}, .mode = GroupMode::RandomNoRepeat});
  EXPECT_EQ(PlayAlone() + PlayAlone(), "aa");
}

TEST_F(SoundNodeTest, ShufflesGiveEachItsTurn) {
  Set({.parts = kThree, .mode = GroupMode::Shuffle});
  std::set<std::string> orders;
  for (int i = 0; i < 200; ++i) {
    const std::string order = PlayAlone() + PlayAlone() + PlayAlone();
    orders.insert(order);
    EXPECT_THAT(std::set<char>(order.begin(), order.end()), ElementsAre('a', 'b', 'c'));
  }
  // Three parts have 3! = 6 orders, and 200 rounds are enough to meet each of them.
  EXPECT_EQ(orders.size(), 6u);

  Set({.parts = kThree, .mode = GroupMode::Shuffle, .shufflesAgain = false});
  for (int i = 0; i < 3; ++i) EXPECT_NE(PlayAlone(), "");
  EXPECT_EQ(PlayAlone(), "") << "all have had their turn";
}

TEST_F(SoundNodeTest, SettingsAddUpOnTheWayDown) {
  Set({.parts = {{.wave = "a", .volume = 0.5f, .pitch = 100, .delay = 20},
                 {.parts = {{.wave = "b", .delay = 5, .release = 70}}, .volume = 0.5f, .delay = 10}},
       .volume = 0.8f,
       .pitch = 7});
  request_.volume.gain = 0.5f;
  EXPECT_EQ(Play(), "ab");
  // Valid only until `playing` grows or shrinks. Both volumes are 0.5 * 0.8 from the tree times
  // the gain of 0.5, which makes 0.2. The delay of b is 10 + 5.
  const PlayRequest &a = instances_.playing[0], &b = instances_.playing[1];
  EXPECT_FLOAT_EQ(a.volume.offset, 0.2f);
  EXPECT_FLOAT_EQ(a.pitch.offset, 107);
  EXPECT_FLOAT_EQ(a.startDelay.offset, 20);
  EXPECT_FLOAT_EQ(b.volume.offset, 0.2f);
  EXPECT_FLOAT_EQ(b.startDelay.offset, 15);
  EXPECT_FLOAT_EQ(b.envelope.release, 70);
  EXPECT_EQ(a.play, b.play);
  EXPECT_NE(a.node, b.node);

  request_.volume.gain = 1;
  tree_->Update(request_);
  EXPECT_FLOAT_EQ(instances_.playing[0].volume.offset, 0.4f);
  tree_->Stop(nullptr);
  EXPECT_EQ(instances_.Waves(), "");

  Set({.parts = {{.parts = {{.wave = "b", .delay = 5}}, .delay = 10}}, .mode = GroupMode::AllStaggered});
  Play();
  // The delays add up as before, 10 + 5, but here they come before the voice, and startDelay stays
  // 0.
  EXPECT_FLOAT_EQ(instances_.playing[0].delayBeforeVoice, 15) << "without a voice while it waits";
  EXPECT_FLOAT_EQ(instances_.playing[0].startDelay.offset, 0);
}

TEST_F(SoundNodeTest, GroupsEndTheirOldestPlay) {
  Set({.parts = kThree, .mode = GroupMode::Sequence, .mostPlays = 2});
  Play();
  Play();
  EXPECT_EQ(instances_.Waves(), "ab");
  Play();
  EXPECT_EQ(instances_.Waves(), "bc");
  // Only the double knows of it, so the group has to ask whether its plays still sound. It keeps b
  // and adds a, the next in the sequence, without ending anything.
  instances_.playing.pop_back();  // it ends by itself
  Play();
  EXPECT_EQ(instances_.Waves(), "ba") << "there was room";
}

TEST_F(SoundNodeTest, ChanceLeavesSoundsOut) {
  Set({.parts = {{.wave = "a"}, {.wave = "b", .chance = 25}, {.wave = "c", .chance = 0}}});
  int count = 0;
  for (int i = 0; i < 4000; ++i) {
    const std::string waves = PlayAlone();
    EXPECT_TRUE(waves == "a" || waves == "ab") << waves;
    count += waves == "ab";
  }
  EXPECT_NEAR(count, 1000, 120);

  RandSeed(5);
  const int next = RandInt();
  RandSeed(5);
  // Draws chances between two equal seeds. Had it used the sequence of RandInt, the next number
  // would be another.
  Play();
  EXPECT_EQ(RandInt(), next) << "the game's numbers are its own";
}

TEST_F(SoundNodeTest, VariationsAreDrawnAtTheStartAndStay) {
  Set({.parts = {{.wave = "a", .pitchVariation = 100}, {.wave = "b", .pitchVariation = 100}}});
  std::set<float> pitches;
  for (int i = 0; i < 50; ++i) {
    PlayAlone();
    const float a = instances_.playing[0].pitch.offset;
    EXPECT_LE(std::abs(a), 100);
    EXPECT_NE(a, instances_.playing[1].pitch.offset) << "each for itself";
    pitches.insert(a);
    for (int frame = 0; frame < 3; ++frame) tree_->Update(request_);
    // The draw belongs to the start: an update that drew again would move the pitch.
    EXPECT_EQ(instances_.playing[0].pitch.offset, a);
  }
  EXPECT_GT(pitches.size(), 40u);
}

TEST_F(SoundNodeTest, ControlsTurnSoundsOnAndOff) {
  // Two points at 0.5 make a step: below it the first sound is present, beyond it the second.
  const sample::SoundCurve low{CurveTarget::Presence, {{0, 1}, {0.5f, 1}, {0.5f, 0}, {1, 0}}};
  const sample::SoundCurve high{CurveTarget::Presence, {{0, 0}, {0.5f, 0}, {0.5f, 1}, {1, 1}}};
  Set({.parts = {{.wave = "a", .curves = {low}}, {.wave = "b", .curves = {high}}}});
  ::title::Set<std::string_view> names;
  tree_->VisitCurves([&](const CurveSet& curves) { names.insert(curves.Control()); });
  EXPECT_THAT(names, ElementsAre("control"));

  EXPECT_EQ(Play(), "a");
  Turn(0.9f);
  EXPECT_EQ(instances_.Waves(), "ab");
  EXPECT_THAT(instances_.released, ElementsAre(instances_.playing[0].node));
  tree_->Update(request_);
  EXPECT_EQ(instances_.Waves(), "ab") << "nothing was turned";
}

TEST_F(SoundNodeTest, RefusesWhatIsntWhole) {
  const NoSoundLog noLog;
  const auto make = [&](const sample::UtfRow& row) {
    sample::UtfWriter sounds("", std::vector<std::string>(row.size())), main("", {"", "", ""});
    sounds.Add(row);
    main.Add({std::string(), uint8_t{0}, sample::UtfData{sounds.Finish()}});
    const std::string file = main.Finish();
    // The bank loads with each of these rows; it is MakeNode that refuses.
    EXPECT_TRUE(bank_.Load({reinterpret_cast<const uint8_t*>(file.data()), file.size()}));
    return MakeNode(bank_, "x", instances_);
  };
  sample::UtfRow row(52, uint16_t{0});
  row[0] = std::string("x");
  row[3] = row[4] = std::string();
  EXPECT_FALSE(make(row)) << "no wave";
  row[1] = uint16_t{1};
  EXPECT_TRUE(make(row)) << "an empty group";
  // Building this one would never end if the node were made without noticing that it is its own
  // child.
  row[3] = std::string("x\nx\n");
  EXPECT_FALSE(make(row)) << "part of itself";
  row[3] = std::string("y\n");
  EXPECT_FALSE(make(row)) << "a child that isn't there";
  row[3] = std::string();
  row[4] = std::string("a:b");
  EXPECT_FALSE(make(row)) << "curves that aren't there";
  EXPECT_FALSE(MakeNode(bank_, "y", instances_));
}

}  // namespace
}  // namespace title
