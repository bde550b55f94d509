/*
 * Checks how a request changes on its way down a cue. Merge is compared with the same steps
 * written out in Pair, Curve with values between and beyond its points, and CurveSet with what it
 * does to a request for a given control. The last tests read curves back from the tables of a
 * bank.
 */
#include "title/engine/mixer/play_request.h"

#include <gtest/gtest.h>

#include <cmath>
#include <random>

#include "sample/writers/sound_bank_writer.h"
#include "title/engine/mixer/control.h"

namespace title {
namespace {

/// A value on its way down a tree, written out step by step.
struct Pair {
  float value, gain;
  // What a node adds is scaled by the gain from above, and then the gains multiply: {0, 2}
  // followed by {3, 0.5} gives {6, 1}. fma rounds once, which matters as most results are compared
  // exactly.
  void Then(float ownValue, float ownGain) {
    value = std::fma(gain, ownValue, value);
    gain = gain * ownGain;
  }
  /// The upper edge of the spectrum counts from the top.
  void ThenFromTop(float ownValue, float ownGain) {
    const float own = 1 - ownValue, here = 1 - value;
    value = 1 - std::fma(gain, own, here);
    gain = gain * ownGain;
  }
};

TEST(PlayRequest, MergesWhatEachNodeAdds) {
  std::mt19937 random(3);
  std::uniform_real_distribution<float> draw(0, 2);
  for (int i = 0; i < 2000; ++i) {
    PlayRequest request;
    // Every other request is staggered, so that both ways of adding up delays are taken.
    request.isStaggered = i % 2;
    // The speaker's gain of 0 stands for a level that the player has set: whatever a node adds to
    // it is multiplied away.
    Pair volume{0, draw(random)}, pitch{draw(random) * 100, 1}, delay{0, 1}, top{1, 1}, speaker{draw(random), 0};
    request.volume = {volume.value, volume.gain};
    request.pitch = {pitch.value, pitch.gain};
    request.speakers[3] = {speaker.value, speaker.gain};
    float delayBefore = 0;

    SoundBank::Sound group{}, wave{};
    group.isGroup = true;
    // The group comes first, as on the way down. It has settings that only a wave may apply, such
    // as the priority, which would come out as 2 * i if both counted.
    for (SoundBank::Sound* own : {&group, &wave}) {
      own->volume = {draw(random), draw(random)};
      own->pitch = {draw(random) * 100, 1};
      own->startDelay = {draw(random) * 1000, 1};
      const float upper = draw(random) / 2;
      own->highCut = {1 - upper, 1};
      own->speakers[3] = {draw(random), draw(random)};
      own->priority = i;
      own->chance = 50;

      volume.Then(own->volume.offset, own->volume.gain);
      pitch.Then(own->pitch.offset, 1);
      if (request.isStaggered) {
        delayBefore += own->startDelay.offset;
      } else {
        delay.Then(own->startDelay.offset, 1);
      }
      if (!own->isGroup) {
        top.ThenFromTop(upper, 1);
        speaker.Then(own->speakers[3].offset, own->speakers[3].gain);
      }
      request.Merge(*own);
    }
    EXPECT_EQ(request.volume.offset, volume.value);
    EXPECT_EQ(request.volume.gain, volume.gain);
    EXPECT_EQ(request.pitch.offset, pitch.value);
    EXPECT_EQ(request.startDelay.offset, delay.value);
    EXPECT_EQ(request.delayBeforeVoice, delayBefore);
    EXPECT_NEAR(1 - request.highCut.offset, top.value, 1e-6);
    EXPECT_EQ(request.speakers[3].offset, speaker.value) << "levels that the player sets hold";
    EXPECT_EQ(request.priority, i) << "a group has no say in it";
    EXPECT_EQ(request.chance, 50);
  }
}

TEST(Curve, GoesFromPointToPoint) {
  // Two points at 1 make a step. The curve arrives there at 20 and goes on from 40, so at 2,
  // halfway to 0, it is at 20 again.
  const Curve curve{CurveTarget::Pitch, {{0, 10}, {1, 20}, {1, 40}, {3, 0}}};
  EXPECT_EQ(curve.At(-5), 10);
  EXPECT_EQ(curve.At(NAN), 10);
  EXPECT_EQ(curve.At(0.25f), 12.5f);
  EXPECT_EQ(curve.At(1), 20) << "a step is reached from the left";
  EXPECT_EQ(curve.At(2), 20);
  EXPECT_EQ(curve.At(3), 0);
  EXPECT_EQ(curve.At(9), 0);
  EXPECT_EQ((Curve{CurveTarget::Pitch, {{2, 7}}}).At(5), 7);
}

/// Curves that give each target 0.5 at 0, and 0.75 where the control stands at 1.
CurveSet OneCurve(uint32_t target, float spread = 0) {
  return CurveSet("curves", "speed", spread, {{static_cast<CurveTarget>(target), {{0, 0.5f}, {1, 0.75f}}}});
}

TEST(CurveSet, DrivesItsTargets) {
  Controls controls;
  controls.Set("speed", 1);
  PlayRequest start;
  start.controls = &controls;
  // With gains of 2 it shows whether a curve's value is scaled by what came from above: 2 * 0.75 =
  // 1.5. The volume has its gain multiplied, the others get an offset.
  start.volume.gain = start.lowCut.gain = start.speakers[2].gain = start.sends[1].gain = start.panAngle.gain = 2;
  start.highCut = {0.1f, 2};
  const auto apply = [&](uint32_t target) {
    PlayRequest request = start;
    OneCurve(target).Apply(request, 0);
    return request;
  };
  EXPECT_EQ(apply(0).volume.gain, 1.5f);
  EXPECT_EQ(apply(0).volume.offset, 0);
  EXPECT_EQ(apply(1).pitch.offset, 0.75f);
  EXPECT_EQ(apply(2).startDelay.offset, 0.75f);
  EXPECT_EQ(apply(3).lowCut.offset, 1.5f);
  // Counted from the top, the curve's 0.75 is 0.25, so the offset becomes 0.1 + 2 * 0.25 = 0.6.
  EXPECT_FLOAT_EQ(apply(4).highCut.offset, 0.6f);
  EXPECT_EQ(apply(7).speakers[2].offset, 1.5f);
  EXPECT_EQ(apply(14).sends[1].offset, 1.5f);
  EXPECT_EQ(apply(21).panAngle.offset, 1.5f);
  EXPECT_EQ(apply(22).panFocus.offset, 0.75f);
  EXPECT_EQ(apply(24).priority, 0) << "whole numbers only";
  EXPECT_EQ(apply(25).priority, 0);

  PlayRequest other = start;
  other.controls = nullptr;
  OneCurve(1).Apply(other, 0);
  EXPECT_EQ(other.pitch.offset, 0.5f) << "controls that nobody sets stand at zero";
}

TEST(CurveSet, DecidesPresenceWhenItsControlMoves) {
  Controls controls;
  PlayRequest request;
  request.controls = &controls;
  const auto presence = [&] {
    PlayRequest copy = request;
    OneCurve(23).Apply(copy, 0);
    return copy.presence;
  };
  EXPECT_EQ(presence(), 0.5f);
  request.presence = 0.25f;
  // The curve's 0.5 is added to the 0.25 that is there already.
  EXPECT_EQ(presence(), 0.75f) << "other curves have a say too";
  request.presence.reset();
  // Once the sound plays, the curve decides only after its control has moved; Settle ends that,
  // and nothing is decided again.
  request.isStart = false;
  EXPECT_FALSE(presence());
  controls.Set("speed", 1);
  EXPECT_EQ(presence(), 0.75f);
  controls.Settle();
  EXPECT_FALSE(presence());
}

TEST(CurveSet, ReadsItsControlOffByChance) {
  Controls controls;
  controls.Set("speed", 0.8f);
  PlayRequest request;
  request.controls = &controls;
  struct Case {
    float spread, chance, at;
  };
  // Chance 0 to 1 moves the reading from one spread below the control to one above: 0.8 with 0.1
  // and chance 0 is read at 0.7. It stays within 0 and 1, so 0.8 + 0.4 is read at 1. A negative
  // spread counts as none.
  for (const Case& read : {Case{0, 1, 0.8f}, Case{-1, 1, 0.8f}, Case{0.1f, 0, 0.7f}, Case{0.1f, 0.5f, 0.8f},
                           Case{0.4f, 1, 1}, Case{0.9f, 0, 0}}) {
    PlayRequest copy = request;
    OneCurve(1, read.spread).Apply(copy, read.chance);
    EXPECT_FLOAT_EQ(copy.pitch.offset, 0.5f + 0.25f * read.at) << read.spread << " " << read.chance;
  }
}

/// A bank may count the parts of a range up to any of these.
TEST(CurveSet, EndsWhereMostOthersEnd) {
  for (const uint16_t end : {1000, 10000, 65535}) {
    sample::UtfWriter curves("", std::vector<std::string>(6));
    // Two of the three curves stop at `end` and one at half of it. Read with the common end, the
    // range of 0 to 2 puts the middle curve's last point at about 1, from where it holds its
    // value.
    for (const uint16_t last : {end, uint16_t(end / 2), end}) {
      sample::UtfWriter points("points", {"x", "y"});
      points.Add({uint16_t{0}, uint16_t{0}});
      points.Add({last, end});
      curves.Add({uint8_t{1}, 2.f, 0.f, 1e9f, -1e9f, sample::UtfData{points.Finish()}});  // kept within a million
    }
    const std::string table = curves.Finish();
    const std::span bytes(reinterpret_cast<const uint8_t*>(table.data()), table.size());
    const auto read = CurveSet::ReadCurves(bytes, CurveSet::FindEndOfRange({bytes}));
    ASSERT_EQ(read.size(), 3u) << end;
    EXPECT_NEAR(read[0].At(1), 0, 100) << end;
    EXPECT_NEAR(read[0].At(2), 1e6f, 100) << end;
    EXPECT_NEAR(read[1].At(1), 1e6f, 100) << end;
  }
}

TEST(CurveSet, ComesBackFromABank) {
  sample::SoundBankWriter writer;
  writer.AddCodedWave("engine", {.rate = 22050});
  writer.Add(300, "engine", {.curves = {{CurveTarget::Pitch, {{0, -500}, {0.126f, 0}, {0.255f, 500}}}}});
  const std::string file = writer.Finish();
  SoundBank bank;
  ASSERT_TRUE(bank.Load({reinterpret_cast<const uint8_t*>(file.data()), file.size()}));
  const CurveSet* curves = bank.FindCurves(bank.FindSound("engine")->curves.at(0));
  ASSERT_TRUE(curves);
  // Between the points the pitch is interpolated: 0.2 is 0.074 of the 0.129 from 0.126 to 0.255,
  // which makes 286.8. Beyond the last point it stays at 500.
  for (const auto& [value, pitch] : {std::pair(0.f, -500.f), {0.063f, -250}, {0.126f, 0}, {0.2f, 286.8f}, {1, 500}}) {
    Controls controls;
    controls.Set(curves->Control(), value);
    PlayRequest request;
    request.controls = &controls;
    curves->Apply(request, 0);
    EXPECT_NEAR(request.pitch.offset, pitch, 0.1f) << value;
  }
}

}  // namespace
}  // namespace title
