// Hears every effect that the title knows, in the banks of the game as it was built.
#include <gtest/gtest.h>

#include <cmath>
#include <fstream>
#include <iterator>
#include <map>
#include <memory>
#include <regex>

#include "sample/listener.h"
#include "title/engine/files/damage_test_util.h"
#include "title/engine/files/data_block.h"
#include "title/engine/files/sample_game_test_util.h"
#include "title/engine/sound/sound_tables.h"
#include "title/game/cutscenes/scene_data.h"

namespace sample {
namespace {

// Binary mode keeps the bytes just as they are on disk. A file that cannot be opened gives an
// empty string and no error, so callers notice it only by what they then fail to find.
std::string ReadFile(const std::filesystem::path& path) {
  std::ifstream stream(path, std::ios::binary);
  return {std::istreambuf_iterator<char>(stream), {}};
}

/// Numbers by the names that the title has for them.
std::map<std::string, uint32_t> KnownSounds() {
  const std::string text = ReadFile(SOUNDS_HEADER);
  const std::regex entry(R"((kSound\w+) = (\w+))");
  std::map<std::string, uint32_t> sounds;
  for (std::sregex_iterator match(text.begin(), text.end(), entry), end; match != end; ++match) {
    // Base 0 lets the prefix decide how the number is read: 0x10005 is taken as hexadecimal and
    // gives 65541, which is bank 1, cue 5.
    sounds[(*match)[1]] = uint32_t(std::stoul((*match)[2], nullptr, 0));
  }
  return sounds;
}

/// How far the curve bends at most between the samples `from` and `to`: a click is sharper than all around it.
float SharpestBend(const std::vector<float>& samples, size_t from, size_t to) {
  float most = 0;
  for (size_t i = std::max<size_t>(from, 1); i + 1 < std::min(to, samples.size()); ++i) {
    // The second difference: 0 on a straight line, however steep, but 1 for the samples 0, 0.5, 0.
    // The loop's bounds keep both neighbors inside the samples, and an empty range gives 0.
    most = std::max(most, std::abs(samples[i - 1] - 2 * samples[i] + samples[i + 1]));
  }
  return most;
}

class EffectsOfTheGame : public testing::Test {
 protected:
  // In seconds. A sound that still plays after this time counts as a loop.
  static constexpr float kLongest = 12;

  // The upper 16 bits of a sound number are the bank and the lower 16 the cue. A bank that is not
  // in the list makes at() throw.
  Listener& ListenerOf(uint32_t sound) { return *listeners_.at(sound >> 16); }
  std::vector<float> Hear(uint32_t sound) { return ListenerOf(sound).Hear(sound & 0xFFFF, kLongest); }

  // The order is that of the bank numbers, since ListenerOf() uses them as indices. The fixture is
  // made anew for each test, so no test hears what another has left behind.
  std::vector<std::unique_ptr<Listener>> listeners_ = [] {
    std::vector<std::unique_ptr<Listener>> listeners;
    for (const char* file : {GAME "/streams/jets.bank", GAME "/streams/game.bank"}) {
      listeners.push_back(std::make_unique<Listener>(file));
    }
    return listeners;
  }();
};

TEST_F(EffectsOfTheGame, AreAllThereAndUndistorted) {
  const auto sounds = KnownSounds();
  // Without this, a header that could not be read would give an empty map, and the loop below
  // would pass without hearing anything.
  ASSERT_GT(sounds.size(), 100u);
  for (const auto& [name, sound] : sounds) {
    SCOPED_TRACE(name);
    ASSERT_TRUE(ListenerOf(sound).Bank().FindCue(sound & 0xFFFF));
    const std::vector<float> heard = Hear(sound);
    float loudest = 0, last = 0;
    for (size_t i = 0; i < heard.size(); ++i) {
      loudest = std::max(loudest, std::abs(heard[i]));
      // The time of the latest sample above the threshold, so that a lone spike within the first
      // hundredth of a second does not pass for a sound.
      if (std::abs(heard[i]) > 0.01f) last = float(i) / Listener::kRate;
    }
    EXPECT_GT(loudest, 0.02f);
    EXPECT_LT(loudest, 1);
    EXPECT_GT(last, 0.01f);
  }
}

TEST_F(EffectsOfTheGame, AreWhereTheTitleLooks) {
  title::LoadSampleGame();
  // The same indices as in listeners_: the other tests hear the right banks only if the title
  // numbers them this way.
  EXPECT_EQ(title::SoundTablesGet().bankFiles[0], "streams/jets.bank");
  EXPECT_EQ(title::SoundTablesGet().bankFiles[1], "streams/game.bank");
}

TEST_F(EffectsOfTheGame, RepeatWithoutAClick) {
  int loops = 0;
  for (const auto& [name, sound] : KnownSounds()) {
    const std::vector<float> heard = Hear(sound);
    if (float(heard.size()) < kLongest * Listener::kRate) continue;  // it has ended
    SCOPED_TRACE(name);
    ++loops;
    const title::SoundBank& bank = ListenerOf(sound).Bank();
    const title::SoundBank::Wave& wave = *bank.FindWave(bank.FindSound(bank.FindCue(sound & 0xFFFF)->sound)->wave);
    constexpr size_t kAround = 100;
    // The length of the wave in samples as heard, not as stored: a wave of half a second gives
    // half of kRate, whatever its own rate is.
    const double period = double(wave.frames) / wave.rate * Listener::kRate;
    // The seam stays a double, so that fractions of a sample do not add up to a drift over many
    // repeats. A whole period has to follow it, because the check compares the seam with what
    // comes after.
    for (double seam = period; seam + period < double(heard.size()); seam += period) {
      const auto place = size_t(seam);
      // Compares the 100 samples on both sides of the seam with the rest of the period that
      // follows. The factor allows for chance, and the small addend keeps nearly silent waves from
      // failing.
      EXPECT_LE(SharpestBend(heard, place - kAround, place + kAround),
                1.5f * SharpestBend(heard, place + kAround, place + size_t(period) - kAround) + 0.001f);
    }
  }
  // Makes sure that the test has not skipped nearly everything as ended.
  EXPECT_GE(loops, 20);
}

TEST_F(EffectsOfTheGame, IncludeWhatScenesAskForByName) {
  const title::LoadedBytes nameBytes(ReadFile(GAME "/sound/names.bin"));
  title::LoadedFile names("names", nameBytes.Data(), nameBytes.Size());
  ASSERT_TRUE(title::DataBlockFixUp(names));
  int heard = 0;
  for (const auto& entry : std::filesystem::directory_iterator(GAME "/data")) {
    if (!entry.path().filename().string().starts_with("scene")) continue;
    SCOPED_TRACE(entry.path());
    const title::LoadedBytes bytes(ReadFile(entry.path()));
    title::LoadedFile file("scene", bytes.Data(), bytes.Size());
    ASSERT_TRUE(title::SceneConvert(file));
    const title::SceneData& scene = *file.Start<title::SceneData>();
    for (const title::Task39EntryDef& object : std::span(scene.entries.get(), size_t(+scene.entryCount))) {
      const title::SceneEvent* event = object.script;
      // A negative frame ends the script, and an object may have no script at all.
      for (; event && event->frame >= 0; event = event->Next()) {
        if (event->type != title::kEventSound) continue;
        // Signed, because -1 stands for a name that is not found. It becomes unsigned again before
        // its bank is taken from the upper bits.
        const int32_t sound = title::DataBlockFind(names.Start<title::DataBlock>().get(), event->Text(0));
        ASSERT_NE(sound, -1) << event->Text(0);
        EXPECT_TRUE(ListenerOf(uint32_t(sound)).Bank().FindCue(sound & 0xFFFF)) << event->Text(0);
        ++heard;
      }
    }
  }
  EXPECT_GT(heard, 10);
}

}  // namespace
}  // namespace sample
