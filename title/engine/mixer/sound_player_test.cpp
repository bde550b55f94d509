/*
 * Plays cues through the whole mixer and measures the samples it renders. The fixture owns a
 * context, a bank of cues and a library; Play selects and starts a cue, and Listen renders what
 * follows. Time passes only as blocks are rendered, so a wait is a number of blocks and the
 * results don't depend on the clock. Tone peaks at 0.5, which makes the expected loudness 0.5
 * times the volumes on the way.
 */
#include "title/engine/mixer/sound_player.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <deque>
#include <set>

#include "runtime/console/transfer.h"
#include "sample/writers/sound_bank_writer.h"
#include "title/engine/files/damage_test_util.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/found/empty_game_test_util.h"
#include "title/engine/mixer/sound_archive.h"
#include "title/engine/mixer/sound_library.h"
#include "title/engine/mixer/sound_test_util.h"

namespace title {
namespace {

constexpr uint32_t kRate = 48000;
// The other speakers get 0, so the left one alone tells the loudness.
constexpr std::array<float, kSpeakers> kLeft{1};

// A sine with a period of 96 frames, which is 500 Hz at this rate. In 0.1 s there are 4800 frames
// or 50 whole periods, so the loop goes on without a step at its seam.
sample::Recording Tone(float seconds, bool isLooped) {
  const auto frames = static_cast<uint32_t>(seconds * kRate);
  sample::Recording recording{.rate = kRate, .channels = {Samples(frames)}};
  for (uint32_t i = 0; i < frames; ++i) recording.channels[0][i] = 0.5f * std::sin(i * std::numbers::pi_v<float> / 48);
  if (isLooped) recording.loop = {0, frames};
  return recording;
}

class SoundPlayerTest : public testing::Test {
 protected:
  enum Cue : uint32_t {
    kShort = 1,
    kLoop,
    kLimited,
    kWeighty,
    kDelayed,
    kStaggered,
    kInAHall,
    kTurned,
    kInTurn,
    kLayered,
  };

  SoundPlayerTest() {
    sample::SoundBankWriter bank;
    bank.AddWave("short", Tone(0.1f, false));
    bank.AddWave("loop", Tone(0.1f, true));
    // Shared by the limited and the weighty cue, so at most two of their sounds play together.
    bank.Limit("few", 2);
    bank.Add(kShort, "short");
    bank.Add(kInAHall, "hall", {.wave = "short", .reverb = 1});
    bank.Add(kLoop, "loop", {.release = 50});
    bank.Add(kLimited, "limited", {.wave = "loop", .limit = "few", .priority = 10, .sparesEqual = true});
    bank.Add(kWeighty, "weighty", {.wave = "loop", .limit = "few", .priority = 20});
    // Silent until its control is turned up, as the curve gives 0 for 0.
    bank.Add(kTurned, "turned", {.wave = "loop", .release = 0, .curves = {{CurveTarget::Volume, {{0, 0}, {1, 1}}}}});
    bank.Add(kInTurn, "in turn",
             {.parts = {{.wave = "short"}, {.wave = "short", .volume = 0.5f}}, .mode = sample::GroupMode::Sequence});
    const std::vector<sample::SoundCurve> presence{{CurveTarget::Presence, {{0, 0}, {0.1f, 1}}}};
    bank.Add(kLayered, "layered",
             {.parts = {{.wave = "loop", .volume = 0.5f, .release = 1000, .curves = presence},
                        {.parts = {{.wave = "loop", .volume = 0.5f}}, .curves = presence}}});
    // 160 ms are 7680 frames, or 15 blocks of Listen.
    bank.Add(kDelayed, "delayed", {.wave = "loop", .delay = 160});
    bank.Add(kStaggered, "staggered",
             {.parts = {{.wave = "short"}, {.wave = "loop", .delay = 160}}, .mode = sample::GroupMode::AllStaggered});
    const std::string bytes = bank.Finish();
    EXPECT_TRUE(bank_.Load({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}));
  }

  void Play(SoundPlayer& player, uint32_t cue, float volume = 1) {
    ASSERT_TRUE(player.Select(bank_, cue));
    player.SetVolume(volume);
    player.SetLevels(kLeft);
    player.Start();
  }

  /// The loudest sample on the left of the next 10 ms, after which a frame of the title ends.
  float Listen(int tens = 1) {
    float loudest = 0;
    // `loudest` is set anew in each round, so the result is that of the last block: Listen(3) lets
    // two pass and measures the third.
    for (int i = 0; i < tens; ++i) {
      std::array<float, 512> left;
      float* channels[] = {left.data()};
      context_.Render(channels, left.size());
      loudest = std::abs(*std::ranges::max_element(left, {}, [](float sample) { return std::abs(sample); }));
      library_.ReadAhead();
      library_.Step();
    }
    return loudest;
  }

  // Declared in the order of need: the library uses the context and the bank's sounds, and is
  // destroyed before both.
  SoundContext context_;
  SoundBank bank_;
  SoundLibrary library_{context_};
};

TEST_F(SoundPlayerTest, PlaysACueToItsEnd) {
  SoundPlayer player(library_);
  player.Start();
  EXPECT_EQ(player.GetStatus(), SoundPlayer::Status::Idle) << "nothing is selected";
  EXPECT_FALSE(player.Select(bank_, 99));

  Play(player, kShort);
  EXPECT_NEAR(Listen(), 0.5f, 0.05f);
  EXPECT_EQ(player.GetStatus(), SoundPlayer::Status::Playing);
  // 13 blocks in all are 6656 frames, more than the 4800 of the sound.
  Listen(12);
  EXPECT_EQ(player.GetStatus(), SoundPlayer::Status::Ended);
  EXPECT_EQ(Listen(), 0);
  player.Stop();
  EXPECT_EQ(player.GetStatus(), SoundPlayer::Status::Idle);
}

TEST_F(SoundPlayerTest, GoesOnWhereItsGroupHasGotTo) {
  SoundPlayer player(library_);
  // The cue is selected anew each time, but its sound is the same, so the sequence goes on: 0.5 *
  // 1, then 0.5 * 0.5, and the first again.
  for (const float volume : {0.5f, 0.25f, 0.5f}) {
    Play(player, kInTurn);
    EXPECT_NEAR(Listen(), volume, 0.05f);
    Listen(12);
  }
  player.ResetSelection();
  Play(player, kInTurn);
  EXPECT_NEAR(Listen(), 0.5f, 0.05f) << "from the first one on";

  SoundPlayer other(library_);
  ASSERT_TRUE(other.Select(player));
  other.SetLevels(kLeft);
  other.Start();
  // Takes away the part at 0.5 that this player began; the other's start took the second part of
  // the shared tree, at 0.25.
  player.Cut();
  EXPECT_NEAR(Listen(2), 0.25f, 0.03f) << "both choose in turn, and each ends his own";
}

TEST_F(SoundPlayerTest, TurnsLayersOffAndOn) {
  SoundPlayer player(library_);
  ASSERT_TRUE(player.Select(bank_, kLayered));
  player.SetLevels(kLeft);
  player.Start();
  // Both layers are absent at 0, yet the cue has started, so a later update can bring them in.
  EXPECT_EQ(Listen(3), 0);
  const auto turn = [&](float control) {
    player.SetControl(control);
    player.Update();
  };
  turn(1);
  EXPECT_NEAR(Listen(3), 0.5f, 0.05f);
  turn(0);
  turn(1);
  // Both began again, which makes 0.5. The first layer's earlier sound takes 1000 ms to fade and
  // adds nearly 0.25, in step with the new one because 3 * 512 frames are 16 whole periods.
  EXPECT_NEAR(Listen(3), 0.75f, 0.05f) << "one of them still fades, too";
}

TEST_F(SoundPlayerTest, RingsOnInAHall) {
  SoundPlayer player(library_);
  Play(player, kInAHall);
  Listen(30);
  EXPECT_EQ(player.GetStatus(), SoundPlayer::Status::Ended);
  const float early = Listen();
  EXPECT_GT(early, 0.01f);
  Listen(150);
  const float late = Listen();
  EXPECT_GT(late, 0);
  EXPECT_LT(late, early / 4);
}

TEST_F(SoundPlayerTest, ChangesWhatPlaysAtItsNextUpdate) {
  SoundPlayer player(library_);
  Play(player, kLoop, 0.5f);
  EXPECT_NEAR(Listen(3), 0.25f, 0.03f);
  player.SetVolume(1);
  EXPECT_NEAR(Listen(3), 0.25f, 0.03f);
  player.Update();
  EXPECT_NEAR(Listen(3), 0.5f, 0.05f);
  // Needs no update, because SetPaused tells the instances itself.
  player.SetPaused(true);
  Listen(3);
  EXPECT_EQ(Listen(), 0);
  player.SetPaused(false);
  EXPECT_NEAR(Listen(3), 0.5f, 0.05f);
}

TEST_F(SoundPlayerTest, SettingsSayWhereEachChannelIsHeard) {
  sample::Recording stereo = Tone(1, false);
  stereo.channels.push_back(stereo.channels[0]);
  for (float& sample : stereo.channels[1]) sample *= 0.5f;
  sample::SoundBankWriter writer;
  writer.AddWave("stereo", stereo);
  writer.Add(1, "stereo");
  const std::string bytes = writer.Finish();
  SoundBank bank;
  ASSERT_TRUE(bank.Load({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}));

  const std::array<float, kSpeakers> both{1, 1};
  struct Case {
    const char* what;
    void (*set)(PlayerSettings&);
    float left, right;
  };
  // Untouched, the channels peak at 0.5 and 0.25. The level sends the left one to the right as
  // well, which makes 0.25 + 0.5, and the tone of 500 Hz lies far below the band.
  for (const Case& play :
       {Case{"nothing is set", [](PlayerSettings&) {}, 0.5f, 0.25f},
        Case{"sides", [](PlayerSettings& own) { own.swapsSides = true; }, 0.25f, 0.5f},
        Case{"a level", [](PlayerSettings& own) { own.channelLevels[0][kFrontRight] = 1; }, 0.5f, 0.75f},
        Case{"a band", [](PlayerSettings& own) { own.SetBand(5000, 9000); }, 0, 0},
        Case{"a direction",
             [](PlayerSettings& own) {
               own.panAmount.offset = own.panFocus.offset = 1;
               own.panAngle.offset = -30;
             },
             1, 0.25f}}) {
    SoundPlayer player(library_);
    ASSERT_TRUE(player.Select(bank, 1));
    player.SetLevels(both);
    player.Start();
    Listen();
    play.set(player.Settings());
    player.Update();
    Listen(3);
    std::array<std::array<float, 512>, 2> heard;
    float* channels[] = {heard[0].data(), heard[1].data()};
    context_.Render(channels, heard[0].size());
    EXPECT_NEAR(std::ranges::max(heard[0]), play.left, 0.05f) << play.what;
    EXPECT_NEAR(std::ranges::max(heard[1]), play.right, 0.05f) << play.what;
    player.Stop();
    // Lets the sound fade, or it would be heard in the next case.
    Listen(12);
  }
  library_.RemoveBank(bank);
}

TEST_F(SoundPlayerTest, TellsHowFarItIs) {
  SoundPlayer player(library_);
  const auto expect = [&](const char* when, SoundTime position, SoundTime length, uint32_t inLoop) {
    const SoundTime now = player.Position(), whole = player.Length();
    EXPECT_NEAR(now.frames, position.frames, 2) << when;
    EXPECT_EQ(now.rate, position.rate) << when;
    EXPECT_EQ(whole.frames, length.frames) << when;
    EXPECT_EQ(whole.rate, length.rate) << when;
    EXPECT_NEAR(player.LoopPosition().frames, inLoop, 2) << when;
  };
  constexpr SoundTime kNothing, kWhole{kRate / 10, kRate};
  expect("nothing is selected", kNothing, kNothing, 0);
  Play(player, kInTurn);
  Listen(5);
  expect("it plays", {5 * 512, kRate}, kWhole, 0);
  // Past the end with 12 * 512 = 6144 frames; the position then stays at the cue's length.
  Listen(7);
  expect("it has ended", kWhole, kWhole, 0);
  player.Fade();
  expect("it was stopped", kNothing, kNothing, 0);
  Play(player, kLoop);
  Listen(20);
  // The position counts on through the loops, to 10240 frames, while the place in the loop is
  // 10240 % 4800 = 640.
  expect("a loop", {20 * 512, kRate}, kWhole, 20 * 512 % kWhole.frames);

  player.Cut();
  Listen();
  EXPECT_EQ(Listen(), 0);
  player.Start();
  EXPECT_GT(Listen(3), 0) << "its cue is still set";
}

TEST_F(SoundPlayerTest, IsFreeWhileItsLastSoundFades) {
  SoundPlayer player(library_);
  Play(player, kLoop);
  Listen(5);
  player.Stop();
  EXPECT_EQ(player.GetStatus(), SoundPlayer::Status::Idle);
  // Silent itself, so what is heard is the loop from before.
  Play(player, kShort, 0);
  EXPECT_GT(Listen(), 0.3f) << "the loop fades beside the next sound";
  // With the block before, 96 ms: the release of 50 ms is over.
  Listen(8);
  EXPECT_EQ(Listen(), 0);

  Play(player, kLoop);
  Listen(5);
  Play(player, kLoop, 0);
  player.SetVolume(0);
  // Reaches only the second start, since SetCue has let the first one go before it reset the
  // settings.
  player.Update();
  EXPECT_GT(Listen(2), 0.2f) << "what is set now is for the next sound alone";
}

TEST_F(SoundPlayerTest, GivesWayByWeight) {
  SoundPlayer first(library_), second(library_), third(library_);
  Play(first, kLimited);
  Play(second, kLimited);
  Listen();
  Play(third, kLimited);
  EXPECT_EQ(third.GetStatus(), SoundPlayer::Status::Ended) << "it spares its equals";
  Play(third, kWeighty);
  Listen(2);
  EXPECT_EQ(first.GetStatus(), SoundPlayer::Status::Ended);
  EXPECT_EQ(second.GetStatus(), SoundPlayer::Status::Playing);
  EXPECT_EQ(third.GetStatus(), SoundPlayer::Status::Playing);
  // Pushes out the second, now the lightest. After the next start all are equal, and this cue
  // doesn't spare its equals.
  Play(first, kWeighty);
  Play(second, kWeighty);
  Listen(2);
  EXPECT_EQ(third.GetStatus(), SoundPlayer::Status::Ended) << "of equals the oldest gives way";
  EXPECT_EQ(first.GetStatus(), SoundPlayer::Status::Playing);
}

TEST_F(SoundPlayerTest, TurnsItsControlsForOneSoundOnly) {
  SoundPlayer player(library_);
  ASSERT_TRUE(player.Select(bank_, kTurned));
  player.SetLevels(kLeft);
  player.SetControl(1);
  player.Start();
  EXPECT_NEAR(Listen(3), 0.5f, 0.05f);
  // Selecting resets the controls, as no attached curves follow this one, so the curve is back at
  // 0.
  Play(player, kTurned);
  EXPECT_EQ(Listen(3), 0);
}

/// The sound gets softer with the distance, and louder with the speed.
TEST_F(SoundPlayerTest, TurnsTheControlThatTheTitleNames) {
  sample::SoundBankWriter writer;
  writer.AddWave("loop", Tone(0.1f, true));
  writer.Add(1, "engine",
             {.wave = "loop",
              .curves = {{CurveTarget::Volume, {{0, 1}, {1, 0}}, "Distance"},
                         {CurveTarget::Volume, {{0, 0.5f}, {1, 1}}, "Speed"}}});
  const std::string bytes = writer.Finish();
  SoundBank bank;
  ASSERT_TRUE(bank.Load({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}));

  EmptyGame::Load();
  // Has to be there before the first SetControl with these names, because the player keeps the
  // answer of its search for the whole run.
  EmptyGame::Put(0x8258B000, "Speed");
  // Only a whole text counts: this one must not pass for "Distance".
  EmptyGame::Put(0x8258B010, "Distances");

  SoundPlayer player(library_);
  ASSERT_TRUE(player.Select(bank, 1));
  player.SetLevels(kLeft);
  player.SetControl(1);
  player.Start();
  // Speed at 1 gives the full volume. Had Distance been turned too, the product would be 0.
  EXPECT_NEAR(Listen(3), 0.5f, 0.05f);
  library_.RemoveBank(bank);
}

TEST_F(SoundPlayerTest, LaysCurvesOverAllCues) {
  const std::string curves = "turned 1", control = "control";
  SoundPlayer player(library_);
  EXPECT_FALSE(player.SetControl(control, 1)) << "nothing has curves over it";
  EXPECT_TRUE(player.Attach(7, bank_, curves));
  EXPECT_FALSE(player.Attach(7, bank_, curves)) << "the place is taken";
  EXPECT_FALSE(player.Attach(8, bank_, curves));
  EXPECT_FALSE(player.Attach(0, bank_, "missing"));
  EXPECT_TRUE(player.SetControl(control, 0.5f));
  Play(player, kLoop);
  EXPECT_NEAR(Listen(3), 0.25f, 0.03f) << "the control outlasts the selection";
  EXPECT_EQ(player.GetControl(control, CurveTarget::Volume), 0.5f);
  EXPECT_TRUE(player.SetSpread(control, 0.5f, 0));
  std::set<int> volumes;
  // Each start reads the control elsewhere in its spread, by a chance of its own.
  for (int i = 0; i < 8; ++i) {
    player.Cut();
    player.Start();
    volumes.insert(static_cast<int>(100 * Listen(3)));
  }
  EXPECT_GT(volumes.size(), 2u);

  player.Detach(7);
  player.Update();
  EXPECT_NEAR(Listen(3), 0.5f, 0.05f);
  EXPECT_TRUE(player.ListControls().empty());
  player.Attach(7, bank_, curves);
  player.SetControl(control, 0.5f);
  player.Select(bank_, kTurned);
  EXPECT_EQ(player.GetControl(control, CurveTarget::Volume), 0.25f) << "the cue's own come on top";
  EXPECT_EQ(player.ListControls(), Vector<std::string_view>{control});
  library_.RemoveBank(bank_);
  EXPECT_FALSE(player.SetControl(control, 1)) << "they went with their bank";
}

TEST_F(SoundPlayerTest, FindsItsCueInWhatTheLibraryKnows) {
  sample::SoundBankWriter writer;
  writer.AddWave("other", Tone(0.1f, false));
  writer.Add(90, "other");
  writer.Add(kLoop, "second", {.wave = "other"});
  const std::string bytes = writer.Finish();
  SoundBank newest;
  ASSERT_TRUE(newest.Load({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}));
  SoundPlayer player(library_);
  EXPECT_FALSE(player.SelectRow(0));
  EXPECT_TRUE(library_.AddBank(bank_));
  EXPECT_TRUE(library_.AddBank(newest));
  EXPECT_FALSE(library_.AddBank(bank_)) << "twice";

  const auto expect = [&](bool isFound, const SoundBank* bank, std::string_view name) {
    // The selection ran while the arguments were made, so the player already shows its result
    // here.
    EXPECT_EQ(isFound, bank != nullptr);
    EXPECT_EQ(player.GetBank(), bank) << name;
    EXPECT_EQ(player.GetCue(), bank ? bank->FindCue(name) : nullptr) << name;
  };
  expect(player.Select(kShort), &bank_, "short");
  expect(player.Select(kLoop), &newest, "second");
  expect(player.Select("hall"), &bank_, "hall");
  expect(player.Select(bank_, "loop"), &bank_, "loop");
  expect(player.SelectRow(1), &newest, "second");
  expect(player.SelectRow(bank_, 0), &bank_, "short");
  // The newer bank has two rows, 0 and 1, and the older one isn't asked for rows.
  expect(player.SelectRow(2), nullptr, "a row of the older bank");
  expect(player.Select("missing"), nullptr, "missing");
  player.Select(90);
  library_.RemoveBank(newest);
  expect(player.Select(90), nullptr, "gone");
}

TEST_F(SoundPlayerTest, AllPlayersStopTogether) {
  library_.AddBank(bank_);
  SoundPlayer players[] = {SoundPlayer(library_), SoundPlayer(library_)};
  for (const bool isAtOnce : {false, true}) {
    EXPECT_FALSE(library_.IsBusy());
    EXPECT_EQ(library_.CountSounds(), 0u);
    for (SoundPlayer& player : players) Play(player, kLoop);
    EXPECT_TRUE(library_.Play(kLoop)) << "without a player of one's own";
    // Two loops reach 1 at most, so the third must be heard as well.
    EXPECT_GT(Listen(3), 1);
    library_.SetPaused(true);
    Listen();
    EXPECT_EQ(Listen(), 0);
    library_.SetPaused(false);
    EXPECT_TRUE(library_.IsBusy());
    EXPECT_EQ(library_.CountSounds(), 3u);

    library_.StopAll(isAtOnce);
    // Players are free at once, even while their sounds still fade and are counted.
    EXPECT_FALSE(library_.IsBusy());
    Listen();
    EXPECT_EQ(library_.CountSounds(), isAtOnce ? 0 : 3u);
    players[0].Start();
    EXPECT_TRUE(library_.IsBusy()) << "its cue is still set";
    library_.StopAll(isAtOnce);
    // 107 ms, so that no fading sound is left to be counted in the next round.
    Listen(10);
  }
}

TEST_F(SoundPlayerTest, TellsWhoGivesWay) {
  std::vector<std::string> told;
  library_.SetGivesWayHook([&](std::string_view sound, std::string_view next) {
    told.push_back(std::string(sound) + " " + std::string(next));
  });
  // A deque, because it doesn't move its players as it grows: each has given the library a
  // reference to itself, and they can't be copied.
  std::deque<SoundPlayer> players;
  const auto play = [&](uint32_t cue) { Play(players.emplace_back(library_), cue); };
  // The third gives way itself, as it spares its equals. The fourth weighs more and drives out the
  // first.
  for (const uint32_t cue : {kLimited, kLimited, kLimited, kWeighty}) play(cue);
  EXPECT_EQ(told, (std::vector<std::string>{"limited limited", "limited weighty"}));
  while (players.size() <= VoicePool::kVoices) play(kLoop);
  // There is one player more than voices, but the third one got none. All voices are taken now, as
  // nothing was rendered and so nothing has ended, and nobody else had to go.
  EXPECT_EQ(told.size(), 2u);
  play(kLoop);
  EXPECT_EQ(told.back(), "loop loop");
}

TEST_F(SoundPlayerTest, NeverClicks) {
  // Kept between the calls of `listen`, so a jump at the seam of two blocks or two steps is seen
  // too.
  float last = 0;
  const auto listen = [&](const char* when) {
    for (int i = 0; i < 10; ++i) {
      std::array<float, 256> left;
      float* channels[] = {left.data()};
      context_.Render(channels, left.size());
      library_.Step();
      for (const float sample : left) {
        // The steepest step of the tone itself is 0.5 * sin(pi / 48), about 0.033. A click would
        // add to that.
        ASSERT_LT(std::abs(sample - last), 0.05f) << when;
        last = sample;
      }
    }
  };
  std::deque<SoundPlayer> players;
  const auto play = [&](float volume) { Play(players.emplace_back(library_), kLoop, volume); };
  play(1);
  listen("at the start");
  players[0].SetVolume(0.1f);
  players[0].Update();
  listen("at another volume");
  players[0].SetVolume(1);
  players[0].Update();
  listen("at the old volume");
  while (players.size() <= VoicePool::kVoices) play(0);
  // The players added above are silent, and the last one is one too many, so the oldest sound, the
  // only one heard, loses its voice.
  listen("when another sound takes the voice");
  EXPECT_EQ(players[0].GetStatus(), SoundPlayer::Status::Ended);
  play(1);
  listen("at the next start");
  players.back().Stop();
  listen("when it is released");
  play(1);
  listen("at the last start");
  library_.RemoveBank(bank_);
  listen("when its bank goes");
  EXPECT_EQ(last, 0);
}

TEST_F(SoundPlayerTest, WaitsForItsDelay) {
  for (const uint32_t cue : {uint32_t{kDelayed}, uint32_t{kStaggered}}) {
    SoundPlayer player(library_);
    Play(player, cue);
    EXPECT_NEAR(Listen(5), cue == kStaggered ? 0.5f : 0, 0.05f);
    // 13 blocks are 139 ms: the short sound is over and the delay isn't.
    EXPECT_EQ(Listen(8), 0);
    EXPECT_NEAR(Listen(6), 0.5f, 0.05f);
    player.Stop();
    Listen(12);
  }
}

/// Half of the sound lies in the bank, and the same upside down in a file: nothing is left of them when they begin in
/// one sample.
TEST_F(SoundPlayerTest, WaitsForPartsThatAreRead) {
  const auto makePcm = [](float volume) {
    sample::Recording recording = Tone(0.5f, false);
    for (float& sample : recording.channels[0]) sample *= volume;
    return MakePcmTable(recording);
  };
  const GameFiles files;
  files.Write("streamed", makePcm(-1));
  sample::SoundBankWriter writer;
  writer.AddCodedWave("loaded", {.bytes = makePcm(1), .rate = kRate, .coding = SoundBank::Coding::Pcm});
  writer.AddCodedWave("streamed", {.rate = kRate, .coding = SoundBank::Coding::Pcm, .isStreamed = true});
  writer.Add(1, "both", {.parts = {{.wave = "loaded"}, {.wave = "streamed"}}});
  writer.Add(2, "streamed");
  const std::string bytes = writer.Finish();
  SoundBank bank;
  ASSERT_TRUE(bank.Load({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}));
  SoundArchive archive;
  archive.Open("game:\\no archive");
  bank.SetArchive(&archive);

  // From here on a read ends only when RunHeldTransfers is called, so the test decides when the
  // disk is done.
  console::HoldTransfers(true);
  for (const uint32_t cue : {1, 2}) {
    SoundPlayer player(library_);
    ASSERT_TRUE(player.Select(bank, cue));
    player.SetLevels(kLeft);
    player.Start();
    // For cue 1 this shows that the loaded part waits for the streamed one.
    EXPECT_EQ(Listen(10), 0);
    EXPECT_EQ(player.GetStatus(), SoundPlayer::Status::Preparing) << "the disk is slow";
    float loudest = 0;
    // 40 blocks are 0.43 s, which is still within the 0.5 s of the sound.
    for (int i = 0; i < 40; ++i) {
      console::RunHeldTransfers();
      loudest = std::max(loudest, Listen());
    }
    EXPECT_EQ(player.GetStatus(), SoundPlayer::Status::Playing);
    // A difference of one sample would leave up to 0.033, far above this tolerance.
    EXPECT_NEAR(loudest, cue == 1 ? 0 : 0.5f, 1e-3f);
    // In cue 1 the oldest sound is the loaded one, which isn't read from a file.
    EXPECT_EQ(player.SecondsReadAhead() > 0, cue == 2);
  }

  const NoSoundLog noLog;
  files.Remove("streamed");
  SoundPlayer player(library_);
  ASSERT_TRUE(player.Select(bank, 2));
  player.Start();
  for (int i = 0; i < 10; ++i) {
    console::RunHeldTransfers();
    Listen();
  }
  EXPECT_EQ(player.GetStatus(), SoundPlayer::Status::Failed);
  player.Fade();
  EXPECT_EQ(player.GetStatus(), SoundPlayer::Status::Idle);
  console::HoldTransfers(false);
}

TEST_F(SoundPlayerTest, ForgetsABankThatGoes) {
  SoundPlayer player(library_), silent(library_);
  Play(player, kLoop);
  Play(silent, kShort);
  Listen(12);
  library_.RemoveBank(bank_);
  // Nothing may refer to the bank's contents by now, since this replaces them.
  bank_.Load({});
  EXPECT_EQ(Listen(2), 0);
  EXPECT_EQ(player.GetStatus(), SoundPlayer::Status::Idle);
  // Neither this call nor the next finds a tree or a started sound, so both do nothing.
  silent.Start();
  player.Update();
  EXPECT_EQ(Listen(), 0);
}

TEST_F(SoundPlayerTest, LivesWithDamagedBanks) {
  const NoSoundLog noLog;
  sample::SoundBankWriter writer;
  writer.AddWave("tone", Tone(0.005f, true));
  writer.Limit("few", 2);
  writer.Add(1, "one",
             {.wave = "tone", .reverb = 0.5f, .limit = "few", .curves = {{CurveTarget::Pitch, {{0, 0}, {1, 9}}}}});
  writer.Add(2, "two",
             {.parts = {{.wave = "tone", .volumeVariation = 0.5f, .highest = 2000}, {.wave = "tone", .delay = 2}},
              .mode = sample::GroupMode::Shuffle,
              .mostPlays = 2});
  SoundBank damaged;
  SoundPlayer players[] = {SoundPlayer(library_), SoundPlayer(library_)};
  ExpectSurvivesDamage(
      writer.Finish(),
      [&](LoadedFile& file) {
        file.SetBigEndian();
        // Players have to let go of the sounds before Load replaces them.
        library_.RemoveBank(damaged);
        return damaged.Load(file.Bytes());
      },
      [&](void*) {
        for (uint32_t i = 0; i < std::size(players); ++i) {
          if (!players[i].Select(damaged, i + 1)) continue;
          players[i].SetLevels(kLeft);
          players[i].SetControl(0.5f);
          players[i].Start();
        }
        std::array<float, 1024> left;
        float* channels[] = {left.data()};
        context_.Render(channels, left.size());
        library_.Step();
        // A wide bound that a NaN fails as well, because it is not less than anything.
        for (const float sample : left) ASSERT_LT(std::abs(sample), 1000);
      });
  library_.RemoveBank(damaged);
  // About 21 s, for the reverb to die down to exactly 0.
  Listen(2000);
  EXPECT_EQ(Listen(), 0) << "the hall still rings with it";
}

TEST_F(SoundPlayerTest, LeavesNothingBehind) {
  for (int i = 0; i < 500; ++i) {
    SoundPlayer player(library_);
    Play(player, kLoop);
    // Every third player goes before anything of it was rendered, the others after one block.
    if (i % 3) Listen();
  }
  // Lets the last fades end, so that their voices should be free again.
  Listen(12);
  SoundPlayer last(library_);
  Play(last, kShort, 0);
  for (uint32_t i = 0; i < VoicePool::kVoices; ++i) Play(last, kLoop);  // it would need the voices of all before
  EXPECT_EQ(last.GetStatus(), SoundPlayer::Status::Playing);
}

}  // namespace
}  // namespace title
