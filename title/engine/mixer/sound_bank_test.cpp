/*
 * Builds sound banks in memory and checks what SoundBank reads back from them. MakeBank writes a
 * well-formed bank through SoundBankWriter, while MakeRows and MakeRow wrap hand-made rows in
 * tables, so that single columns, older layouts and odd values can be tried. The tests hand the
 * finished bytes to Load through Bytes and then look things up by name, number or position. The
 * last two start from MakeBank again: one puts odd tables in front of its own, the other loads
 * damaged copies.
 */
#include "title/engine/mixer/sound_bank.h"

#include <gtest/gtest.h>

#include <cmath>

#include "sample/writers/sound_bank_writer.h"
#include "title/engine/files/damage_test_util.h"
#include "title/engine/mixer/play_request.h"
#include "title/engine/mixer/sound_test_util.h"
#include "title/engine/mixer/utf_table.h"

namespace title {
namespace {

using sample::UtfData;
using sample::UtfWriter;

std::span<const uint8_t> Bytes(const std::string& text) {
  return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}

// The order of the Add calls matters: cue 300 goes in second and is expected at CueAt(1), although
// sorted by number (7, 137, 300) it would come last.
std::string MakeBank() {
  sample::SoundBankWriter bank;
  bank.AddCodedWave("tick", {.bytes = "tick, tick", .rate = 22050, .frames = 5});
  bank.AddCodedWave("hum", {.bytes = "hum", .rate = 48000, .coding = SoundBank::Coding::Pcm, .channels = 2});
  bank.Limit("few", 3);
  bank.Add(0x89, "tick");
  bank.Add(300, "engine",
           {.wave = "hum",
            .volume = 0.5f,
            .pitch = -200,
            .attack = 20,
            .sustain = 0.25f,
            .release = 150,
            .lowest = 240,
            .highest = 2400,
            .reverb = 0.3f,
            .limit = "few",
            .priority = 200,
            .curves = {{CurveTarget::Pitch, {{0, -500}, {0.126f, 0}, {0.255f, 500}}, "speed"}}});
  bank.Add(7, "blast",
           {.parts = {{.wave = "tick"}, {.wave = "hum", .delay = 70000, .chance = 30}},
            .mode = SoundBank::GroupMode::Shuffle,
            .mostPlays = 2,
            .shufflesAgain = false,
            .volume = 0.7f});
  return bank.Finish();
}

TEST(SoundBank, AnswersWhatWentIn) {
  SoundBank bank;
  // The string from MakeBank is gone when this statement ends, so all that is read below has to
  // come from storage of the bank's own.
  ASSERT_TRUE(bank.Load(Bytes(MakeBank())));
  ASSERT_TRUE(bank.FindCue(0x89));
  EXPECT_EQ(bank.FindCue(0x89)->sound, "tick");
  EXPECT_EQ(bank.FindCue(0x88), nullptr);
  ASSERT_EQ(bank.CueCount(), 3u);
  EXPECT_EQ(bank.CueAt(1), bank.FindCue("engine"));
  EXPECT_EQ(bank.CueAt(1)->number, 300u);
  EXPECT_EQ(bank.CueAt(3), nullptr);

  const SoundBank::Wave* hum = bank.FindWave("hum");
  ASSERT_TRUE(hum);
  EXPECT_EQ(hum->coding, SoundBank::Coding::Pcm);
  EXPECT_EQ(hum->channels, 2);
  EXPECT_EQ(hum->rate, 48000u);
  EXPECT_EQ(std::string(hum->bytes.begin(), hum->bytes.end()), "hum");

  const SoundBank::Sound* engine = bank.FindSound("engine");
  ASSERT_TRUE(engine);
  EXPECT_FALSE(engine->isGroup);
  EXPECT_EQ(engine->wave, "hum");
  EXPECT_FLOAT_EQ(engine->volume.offset, 0.5f);
  EXPECT_FLOAT_EQ(engine->pitch.offset, -200);
  EXPECT_FLOAT_EQ(engine->envelope.attack, 20);
  EXPECT_FLOAT_EQ(engine->envelope.sustain, 0.25f);
  EXPECT_FLOAT_EQ(engine->envelope.release, 150);
  // A cut is a share of a logarithmic range from 24 to 24000. 240 gives 1/3, since 24 * 1000^(1/3)
  // = 240. The high cut counts down from the top, so 2400 gives 1/3 as well: 24 * 1000^(2/3) =
  // 2400.
  EXPECT_NEAR(24 * std::pow(1000, engine->lowCut.offset), 240, 1);
  EXPECT_NEAR(24 * std::pow(1000, 1 - engine->highCut.offset), 2400, 10);
  EXPECT_FLOAT_EQ(engine->sends[0].offset, 0.3f);
  EXPECT_EQ(engine->limitName, "few");
  EXPECT_EQ(engine->limit, 3u);
  EXPECT_EQ(engine->priority, 200);
  ASSERT_EQ(engine->curves.size(), 1u);
  ASSERT_TRUE(bank.FindCurves(engine->curves[0]));
  EXPECT_EQ(bank.FindCurves(engine->curves[0])->Control(), "speed");
  EXPECT_EQ(bank.CurvesAt(0)->Name(), engine->curves[0]);

  const SoundBank::Sound* blast = bank.FindSound("blast");
  ASSERT_TRUE(blast);
  EXPECT_TRUE(blast->isGroup);
  EXPECT_EQ(blast->mode, SoundBank::GroupMode::Shuffle);
  EXPECT_EQ(blast->mostPlays, 2);
  EXPECT_FALSE(blast->shufflesAgain);
  EXPECT_FLOAT_EQ(blast->volume.gain, 0.7f);
  ASSERT_EQ(blast->children.size(), 2u);
  // The delayed part is a sound of its own, found by the child's name. Its delay doesn't fit into
  // 16 bits: cut to those, 70000 would come back as 4464.
  const SoundBank::Sound* late = bank.FindSound(blast->children[1]);
  ASSERT_TRUE(late);
  EXPECT_FLOAT_EQ(late->startDelay.offset, 70000);
  EXPECT_EQ(late->chance, 30);
  EXPECT_EQ(late->limit, 0xFFFFu);
}

/// A bank of tables with one row each.
std::string MakeRows(const std::vector<sample::UtfRow>& rows) {
  UtfWriter bank("any", {"name", "flag", "table"});
  for (const sample::UtfRow& row : rows) {
    // Rows differ in width, so each gets its own table with as many unnamed columns as it has
    // values. That table's bytes are the third column of one row in the outer table.
    UtfWriter table("any", std::vector<std::string>(row.size()));
    table.Add(row);
    bank.Add({std::string("any"), uint8_t{0}, UtfData{table.Finish()}});
  }
  return bank.Finish();
}
std::string MakeRow(const sample::UtfRow& row) { return MakeRows({row}); }

TEST(SoundBank, ReadsEachNumberFromItsColumn) {
  sample::UtfRow row;
  // Each column holds its own index, so an expected number tells where it was read: the envelope's
  // delay of 9 is from column 9, and its sustain is 14 / 1000 = 0.014. A shifted column changes
  // the result.
  for (uint16_t column = 0; column < 87; ++column) row.emplace_back(column);
  for (const int column : {0, 3, 4, 47}) row[column] = "text " + std::to_string(column);
  row[1] = uint16_t{0};  // no group
  SoundBank bank;
  // Other tables have more columns than anybody reads, or nobody knows them.
  ASSERT_TRUE(bank.Load(
      Bytes(MakeRows({{std::string("unknown"), 1u, 2u, UtfData{"data"}}, row, {std::string("text 47"), 5u, 6u}}))));
  const SoundBank::Sound* sound = bank.FindSound("text 0");
  ASSERT_TRUE(sound);
  const EnvelopeShape& envelope = sound->envelope;
  EXPECT_EQ((std::array{envelope.delay, envelope.attack, envelope.hold, envelope.decay, envelope.release}),
            (std::array{9.f, 10.f, 11.f, 12.f, 13.f}));
  EXPECT_FLOAT_EQ(envelope.sustain, 0.014f);
  const auto expect = [](const Parameter& parameter, float offset, float gain) {
    EXPECT_FLOAT_EQ(parameter.offset, offset);
    EXPECT_FLOAT_EQ(parameter.gain, gain);
  };
  // Each pair is an offset and a gain with a scale of its own: panAmount takes 52 / 1000 and 53 /
  // 1000, the offset of panAngle is the bare 54, and speakers[7] takes 29 / 100 and 65 / 100.
  expect(sound->panAmount, 0.052f, 0.053f);
  expect(sound->panAngle, 54, 0.055f);
  expect(sound->panFocus, 0.056f, 0.057f);
  expect(sound->speakers[7], 0.29f, 0.65f);
  expect(sound->sends[1], 0.32f, 0.67f);
  EXPECT_EQ(sound->priority, 49);
  EXPECT_EQ(sound->priorityDelay, 50);
  EXPECT_EQ(sound->priorityStep, 51);
  EXPECT_EQ(sound->chance, 84);
  EXPECT_EQ(sound->limit, 5u);
}

// The same sound is written with 100, 1000 and 10000 as its full value. Column 5 holds half of
// that, so 50, 500 and 5000 must all read as a volume of 0.5. Rows of 52 columns lack columns 81
// to 83, which leaves column 14 as the only one that holds the full value.
TEST(SoundBank, TellsWhatCountsAsOne) {
  for (const size_t columns : {52, 87}) {
    for (const uint16_t one : {100, 1000, 10000}) {
      sample::UtfRow row(columns, uint16_t{0});
      row[0] = std::string("sound");
      row[5] = uint16_t(one / 2);
      for (const size_t column : {14, 81, 82, 83}) {
        if (column < columns) row[column] = one;
      }
      SoundBank bank;
      ASSERT_TRUE(bank.Load(Bytes(MakeRow(row))));
      const SoundBank::Sound& sound = *bank.FindSound("sound");
      EXPECT_FLOAT_EQ(sound.volume.offset, 0.5f) << one;
      EXPECT_FLOAT_EQ(sound.envelope.sustain, 1) << one;
      EXPECT_FLOAT_EQ(sound.highCut.offset, 0) << one;
    }
  }
}

TEST(SoundBank, ReadsOlderRows) {
  sample::UtfRow row(52, uint16_t{0});
  row[0] = std::string("old");
  row[3] = std::string("wave");
  // Each line gives one name: what stands behind its first run of colons, up to the next colon or
  // the line's end. A line without a colon gives an empty name, which keeps its place in the list.
  row[4] = std::string("label::curves:more\nwithout a colon\nx:last");
  row[47] = std::string("nobody counts these");

  struct Case {
    uint16_t low, high;
    float lowCut, highCut;
  };
  // Equal edges cut nothing, and neither do edges beyond 24 and 24000. For 240 and 2400 both
  // shares are 1/3, the logarithm to base 1000 of 240 / 24 = 10 and of 24000 / 2400 = 10.
  for (const Case& edges :
       {Case{0, 0, 0, 0}, Case{500, 500, 0, 0}, Case{10, 30000, 0, 0}, Case{240, 2400, 1 / 3.f, 1 / 3.f}}) {
    row[16] = edges.low;
    row[17] = edges.high;
    SoundBank bank;
    ASSERT_TRUE(bank.Load(Bytes(MakeRow(row))));
    const SoundBank::Sound* sound = bank.FindSound("old");
    ASSERT_TRUE(sound);
    EXPECT_NEAR(sound->lowCut.offset, edges.lowCut, 1e-5) << edges.low;
    EXPECT_NEAR(sound->highCut.offset, edges.highCut, 1e-5) << edges.high;
    EXPECT_EQ(sound->chance, 100);
    EXPECT_TRUE(sound->shufflesAgain);
    EXPECT_FLOAT_EQ(sound->speakers[7].gain, 1);
    EXPECT_EQ(sound->curves, (Vector<std::string_view>{"curves", "", "last"}));
    EXPECT_EQ(sound->limit, 0u);
  }

  row[1] = uint16_t{1};
  // In a group this column lists the children instead of one wave. A name counts only when a line
  // break ends it, so "no end" is dropped.
  row[3] = std::string("first\nsecond\nno end");
  SoundBank bank;
  ASSERT_TRUE(bank.Load(Bytes(MakeRow(row))));
  EXPECT_EQ(bank.FindSound("old")->children, (Vector<std::string_view>{"first", "second"}));
}

TEST(SoundBank, TellsWhatASoundIsMadeOf) {
  using sample::SoundEffect;
  const SoundEffect tick{.wave = "tick"};
  const auto curve = [](const char* control) {
    return sample::SoundCurve{CurveTarget::Pitch, {{0, 0}, {1, 100}}, control};
  };
  SoundEffect three{.parts = {tick, tick, tick}, .curves = {curve("height"), curve("speed")}},
      two{.parts = {tick, tick}};
  two.parts[1].curves = {curve("speed"), curve("weight")};
  sample::SoundBankWriter writer;
  writer.AddCodedWave("tick", {.bytes = "tick", .rate = 22050});
  writer.Add(1, "single", tick);
  for (uint32_t mode = 0; mode < 6; ++mode) {
    const std::string name = "mode " + std::to_string(mode);
    writer.Add(10 + mode, name, {.parts = {tick, three, two}, .mode = static_cast<SoundBank::GroupMode>(mode)});
  }
  SoundBank bank;
  ASSERT_TRUE(bank.Load(Bytes(writer.Finish())));
  EXPECT_EQ(bank.CountWaves("single"), 1u);
  // Here the parts add up: 1 for `tick`, 3 for `three` and 2 for `two`. Modes 1 and 2 are expected
  // to give only the largest part's count, 3, and the remaining modes none.
  EXPECT_EQ(bank.CountWaves("mode 0"), 6u);
  for (const char* chooses : {"mode 1", "mode 2"}) EXPECT_EQ(bank.CountWaves(chooses), 3u);
  for (const char* other : {"mode 3", "mode 4", "mode 5", "missing"}) EXPECT_FALSE(bank.CountWaves(other)) << other;

  EXPECT_EQ(bank.ListControls("mode 0"), (Vector<std::string_view>{"height", "speed", "weight"}));
  EXPECT_TRUE(bank.ListControls("single").empty());

  sample::UtfRow row(52, uint16_t{0});
  row[0] = std::string("endless");
  row[1] = uint16_t{1};
  // The group is its own child, twice, so a walk that follows children without a bound would never
  // return. Both calls below have to come back, and the control in column 4 must still be listed.
  row[3] = std::string("endless\nendless\n");
  row[4] = std::string("no colon");
  ASSERT_TRUE(bank.Load(Bytes(MakeRow(row))));
  EXPECT_FALSE(bank.CountWaves("endless"));
  EXPECT_EQ(bank.ListControls("endless"), (Vector<std::string_view>{"no colon"}));
}

TEST(SoundBank, LacksOnlyWhatIsOdd) {
  const std::string file = MakeBank();
  const auto whole = UtfTable::Open(Bytes(file));
  ASSERT_TRUE(whole);
  // Makes a table of two curves, the second with bytes that are no table of points. Columns 3 and
  // 4 are both 100, and so a readable set gives 100 even for the point (0, 0).
  const auto curve = [](float highest) {
    UtfWriter points("", {"", ""}), curve("", std::vector<std::string>(6));
    points.Add({uint16_t{0}, uint16_t{0}});
    curve.Add({uint8_t{1}, highest, 0.f, 100.f, 100.f, UtfData{points.Finish()}});
    curve.Add({uint8_t{1}, 1.f, 0.f, 100.f, 100.f, UtfData{"no points"}});
    return UtfData{curve.Finish()};
  };
  UtfWriter curves("", std::vector<std::string>(5)), cues("", std::vector<std::string>(3)), bank("", {"", "", ""});
  curves.Add({std::string("speed"), std::string("of another kind"), uint8_t{1}, curve(1), uint8_t{0}});
  curves.Add({std::string("speed"), std::string("no number"), uint8_t{0}, curve(NAN), uint8_t{0}});
  curves.Add({std::string("speed"), std::string("damaged"), uint8_t{0}, UtfData{"no curves"}, uint8_t{0}});
  curves.Add({std::string("speed"), std::string("good"), uint8_t{0}, curve(1), uint8_t{0}});
  cues.Add({std::string("no cue"), uint32_t{0x89}, std::string("no sound")});
  for (const std::string& table : {curves.Finish(), cues.Finish(), std::string("@UTF, but no table")})
    bank.Add({std::string(), uint8_t{0}, UtfData{table}});
  // The tables of a whole bank follow the odd ones, so finding their contents shows that reading
  // went on behind the damage. Cue 0x89 is now there twice, first with a sound that doesn't exist,
  // and "tick" has to win.
  for (uint32_t row = 0; row < whole->RowCount(); ++row) {
    const auto table = whole->Data(row, 2);
    bank.Add({std::string(), uint8_t{0}, UtfData{{table.begin(), table.end()}}});
  }

  const NoSoundLog noLog;
  SoundBank loaded;
  ASSERT_TRUE(loaded.Load(Bytes(bank.Finish())));
  ASSERT_TRUE(loaded.FindCue(0x89));
  EXPECT_EQ(loaded.FindCue(0x89)->sound, "tick");
  EXPECT_TRUE(loaded.FindCurves("engine 1"));
  EXPECT_FALSE(loaded.FindCurves("of another kind"));
  for (const auto& [name, pitch] : {std::pair("no number", 0.f), {"damaged", 0.f}, {"good", 100.f}}) {
    ASSERT_TRUE(loaded.FindCurves(name)) << name;
    EXPECT_EQ(loaded.FindCurves(name)->ValueAt(CurveTarget::Pitch, 0), pitch) << name;
  }
}

TEST(SoundBank, RefusesDamageAndKeepsWhatItHas) {
  const std::string file = MakeBank();
  SoundBank bank;
  ASSERT_TRUE(bank.Load(Bytes(file)));
  // A refused file must leave the earlier contents in place, so Load can't give them up before it
  // knows that the new ones are readable.
  EXPECT_FALSE(bank.Load(Bytes(file.substr(0, file.size() - 1))));
  EXPECT_TRUE(bank.FindCue(0x89));

  const NoSoundLog noLog;
  SoundBank damaged;
  ExpectSurvivesDamage(
      file,
      [&](LoadedFile& loaded) {
        loaded.SetBigEndian();
        return damaged.Load(loaded.Bytes());
      },
      [&](void*) {
        for (const char* name : {"tick", "engine", "blast", "blast 1"}) {
          const SoundBank::Sound* sound = damaged.FindSound(name);
          if (!sound) continue;
          for (const std::string_view curves : sound->curves) {
            PlayRequest request;
            request.Merge(*sound);
            if (const CurveSet* set = damaged.FindCurves(curves)) set->Apply(request, 0.5f);
            EXPECT_TRUE(std::isfinite(request.pitch.offset));
          }
        }
        // Adding up touches each byte of the wave, so that a span reaching outside its memory can
        // show. The bound holds for up to about 4.2 million bytes, even if each is 255.
        uint32_t sum = 0;
        if (const SoundBank::Wave* wave = damaged.FindWave("tick")) {
          for (const uint8_t byte : wave->bytes) sum += byte;
        }
        EXPECT_LT(sum, 1u << 30);
      });
}

}  // namespace
}  // namespace title
