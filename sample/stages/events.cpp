/*
 * Prepares what goes with the events of the stages, and reworks lists of waves so that events and
 * their targets come in them. One step fills the title's cue lists, the formations of pursuit and
 * escort, and the values of some enemy kinds. The banners are single animations whose labels mark
 * the phases. The functions for waves take a list by value and return the changed one; bits for
 * the variants tell which of them an event or an enemy belongs to.
 */
#include "sample/stages/events.h"

#include "sample/pictures.h"
#include "sample/scenes/motions.h"
#include "sample/screens/logo.h"
#include "sample/screens/screen_parts.h"
#include "sample/stages/encounters.h"
#include "title/engine/sound/sound.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/events/event_cues.h"
#include "title/game/events/pursuit_event.h"

namespace sample {
namespace {

constexpr float kX = 172, kY = 350, kWidth = 290;  // beside results, and below the chart
constexpr float kNameTime = 200, kFirstGrade = 300, kGradeTime = 100;

/// Where the title writes how many there are, or how much time is left for them.
Animations MakeCounter() {
  constexpr float kCounterY = kY + 52, kScale = 0.2f;
  const std::string word = "TARGETS";
  const auto paint = [=] { return PaintSign(word, kScale, kWhite, kIce); };
  const Painting size = paint();
  const int32_t sign = PictureOf(kScoreBank, "counted " + word, paint);
  return {Node("n_counter", kX + 82, kCounterY),
          PlacePicture(sign, float(size.Width()), float(size.Height()), kX - 52, kCounterY),
          ScreenParts(kScoreBank).Show(Shape::Shade, kX, kCounterY, kWidth, 42)};
}

/// What it is for a while, and in the end how the event has ended.
Animation MakeBanner(const char* name, const Animations& counter = {}) {
  const ScreenParts parts(kScoreBank);
  Animations content{parts.Write("MISSION", kX, kY, 0.42f), parts.Show(Shape::Shade, kX, kY, kWidth, 54)};
  for (Animation& part : content) {
    part.end = kNameTime;
    part.opacity = {{kNameTime - 30, 1}, {kNameTime, 0}};
  }
  for (Animation part : counter) {
    part.end = kFirstGrade - 1;
    content.push_back(part);
  }
  // The loop from 201 to 299 begins when the name has faded at 200, so the counter, if there is
  // one, stands there alone.
  Animation banner{
      .name = name,
      .labels = {{"in_s", 0}, {"in_e", kNameTime + 1}, {"loop_s", kNameTime + 1}, {"loop_e", kFirstGrade - 1}},
      .opacity = {{0, 0}, {20, 1}, {kFirstGrade - 1, 1}}};
  float start = kFirstGrade;
  // Each grade has 100 frames. The first starts at 300, is fully visible from 312 to 375 and gone
  // at 395; its label ends at 396, and the next grade starts at 400. The keys are thus added in
  // rising order, after the 299 above.
  for (const auto& [label, word] : {std::pair{"best", "EXCELLENT"}, {"good", "GOOD"}, {"fail", "MISSED"}}) {
    banner.labels.push_back({std::string(label) + "_s", start});
    banner.labels.push_back({std::string(label) + "_e", start + kGradeTime - 4});
    for (const auto& [frame, opacity] : {std::pair{0, 0.f}, {12, 1.f}, {75, 1.f}, {95, 0.f}}) {
      banner.opacity.keys.push_back({start + float(frame), opacity});
    }
    Animation grade = parts.Write(word, kX, kY, 0.42f);
    grade.start = start;
    grade.end = start + kGradeTime - 1;
    content.push_back(grade);
    start += kGradeTime;
  }
  Animation shade = parts.Show(Shape::Shade, kX, kY, kWidth, 54);
  shade.start = kFirstGrade;
  content.push_back(shade);
  banner.group = content;
  return banner;
}

/// Who hasn't been destroyed by then has destroyed his transport.
constexpr float kHuntersFire = 11.5f;

// kCount comes from the list, and the cues must fit it: too many don't compile, and missing ones
// would be filled with 0. The list needs room for one entry more, the -1 that ends it.
template <int kCount>
void Say(title::EventCues<kCount>& list, const std::array<int32_t, kCount>& cues) {
  for (int i = 0; i < kCount; ++i) list.entries[i] = {0, cues[i]};
  list.entries[kCount] = {-1, 0};
}

const Step kEvents{
    "events", [](Folder&) {
      using namespace title;
      Say(fleeingCues->start, {Cue("S07C016"), Cue("S073016")});
      Say(fleeingCues->best, {Cue("S07C017")});
      Say(fleeingCues->won, {Cue("S07C018")});
      Say(fleeingCues->lost, {Cue("S07C019")});
      Say(fleeingCues->warning, {Cue("S073017")});
      Say(fleeingCues->behind[0], {Cue("S072016")});
      Say(fleeingCues->behind[1], {Cue("S072016")});
      Say(passingCues->start, {Cue("S07C032")});
      Say(passingCues->found, {Cue("S073032")});
      Say(passingCues->best, {Cue("S07C033")});
      Say(passingCues->won, {Cue("S07C034")});
      Say(passingCues->lost, {Cue("S07C035")});
      Say(otherPassingCues->start, {Cue("S08C032")});
      Say(otherPassingCues->found, {Cue("S082032")});
      Say(otherPassingCues->best, {Cue("S08C033")});
      Say(otherPassingCues->won, {Cue("S08C034")});
      Say(otherPassingCues->lost, {Cue("S08C035")});
      Say(countCues->start, {Cue("S08C016"), Cue("S083016")});
      Say(countCues->best, {Cue("S08C017")});
      Say(countCues->won, {Cue("S08C018")});
      Say(countCues->lost, {Cue("S08C019")});
      Say(countCues->some, {Cue("S082016")});
      Say(countCues->many, {Cue("S083017")});
      Say(hazardCues->start, {Cue("S09C016"), Cue("S093016")});
      Say(hazardCues->best, {Cue("S09C017")});
      Say(hazardCues->won, {Cue("S09C018")});
      Say(hazardCues->lost, {Cue("S09C019")});
      Say(sortedCountCues->start, {Cue("S19C016"), Cue("S193016"), Cue("S192016")});
      Say(sortedCountCues->best, {Cue("S19C017"), Cue("S193017")});
      Say(sortedCountCues->won, {Cue("S19C018"), Cue("S193018")});
      Say(sortedCountCues->lost, {Cue("S19C019")});
      Say(sortedCountCues->half[0], {Cue("S192017")});
      Say(sortedCountCues->half[1], {Cue("S192017")});
      Say(sortedCountCues->wrongOnes, {Cue("S19C020")});

      Say(pursuitCues->start, {Cue("S07C020"), Cue("S073018"), Cue("S072017")});
      Say(pursuitCues->won, {Cue("S08C020")});
      Say(pursuitCues->lost, {Cue("S08C021")});
      Say(pursuitCues->escaped, {Cue("S07C019")});
      Say(pursuitCues->inSight[0], {Cue("S073019")});
      Say(pursuitCues->inSight[1], {Cue("S073019")});
      Say(pursuitCues->outOfSight, {Cue("S072016")});
      for (auto& cues : pursuitCues->nextStage) Say(cues, {Cue("S083018")});
      Say(pursuitCues->lastStage, {Cue("S083018")});
      Say(escortCues->start, {Cue("S21C016"), Cue("S213016")});
      Say(escortCues->won, {Cue("S21C017")});
      Say(escortCues->lost, {Cue("S21C018")});
      for (int i = 0; i < 2; ++i) {
        Say(escortCues->twoLeft[i], {Cue("S213017")});
        Say(escortCues->oneLeft[i], {Cue("S212016")});
        Say(escortCues->late[i], {Cue("S21C019")});
      }
      Say(escortCues->fleeing, {Cue("S213018")});
      Say(escortCues->lastSeconds, {Cue("S19C021")});
      *pursuitFormation = *escortFormation = {
          .side = 0.5f, .height = 0.5f, .ahead = -0.8f, .special = 1, .distanceShare = 0.2f, .distance = -60};
      // Both formations have just been set to -60; only the escort's moves on, to 1940.
      escortFormation->distance += 2000;  // by which they have fled

      // They start as copies of kDrone, whose entry must be filled before this step. What is
      // changed in it later doesn't reach them.
      stageEntryKinds[kAce] = stageEntryKinds[kEscort] = stageEntryKinds[kDrone];
      stageEntryKinds[kAce].durability = 400;
      stageEntryKinds[kAce].score = 5000;
      stageEntryKinds[kEscort].durability = 100;
      stageEntryKinds[kEscort].score = 1500;
      stageEntryKinds[kCourier] = stageEntryKinds[kDrone];
      stageEntryKinds[kCourier].durability = 90;
      stageEntryKinds[kCourier].score = 2000;
    }};

const Motions kWays{{kFallsBack, {.frames = 800, .bend = {0, 8, 110}, .end = {0, 160, -420}, .tilt = {0, 0, 12}}}};

}  // namespace

// The event's variants are replaced, but an enemy keeps the bits it has and gets these as well, so
// one marked before ends up with both.
std::vector<Wave> For(uint32_t variants, std::vector<Wave> waves) {
  for (Wave& wave : waves) {
    wave.eventVariants = variants;
    for (Appearance& enemy : wave.enemies) enemy.flags |= variants;
  }
  return waves;
}

// The announcements last 0 seconds and go in front of the second wave, so they begin together with
// it; the guests themselves come with the third. The list needs at least three waves, or at()
// throws.
std::vector<Wave> WithGuests(std::vector<Wave> waves) {
  const struct {
    uint32_t variants;
    title::EventKind event;
    Enemy enemy;
    Way way;
  } guests[] = {{WithIcons(2, 2), title::kOtherPassingEvent, kRacer, kOvertakesOnRight},
                {WithIcons(3), title::kPassingEvent, kTransport, kWeavesFromLeft}};
  std::vector<Wave> announced;
  for (const auto& [variants, event, enemy, way] : guests) {
    announced.push_back({0, {}, event, variants});
    // Index 2 still means the third wave here, because the announcements are inserted only after
    // the loop; then it has index 4.
    waves.at(2).enemies.push_back({enemy, {0, 0, -40}, way, 0, {}, title::kPlacementTarget | variants});
  }
  waves.insert(waves.begin() + 1, announced.begin(), announced.end());
  return waves;
}

std::vector<Wave> WithTransports(std::vector<Wave> waves, uint32_t variants) {
  constexpr title::Vec3 kPlaces[] = {{-130, 60, 330}, {20, 120, 370}, {190, 40, 350}};
  constexpr title::Vec3 kBehind{45, -45, -60};
  constexpr uint32_t kGoesOn = title::kPlacementMinor | title::kPlacementOptional;
  constexpr float kTime = 7;  ///< seconds from some to the next ones, at least
  int pair = 0;
  float sinceLast = kTime;
  for (Wave& wave : waves) {
    // The first wave is due, as sinceLast starts at kTime. With waves of 3, 5 and 4 seconds the
    // second is not, after 3 seconds, but the third is, after 8. Those that aren't due add their
    // seconds and stay unchanged.
    const bool isDue = sinceLast >= kTime;
    sinceLast = (isDue ? 0 : sinceLast) + wave.seconds;
    if (!isDue) continue;
    // The wave's own enemies are left to the other variants. With kForAll no bits remain to mark
    // them with, so they are removed instead.
    wave = For(kForAll & ~variants, {wave})[0];
    if (variants == kForAll) wave.enemies.clear();
    for (const title::Vec3& place : kPlaces) {
      // The old value gives delays of 0, 0.4 and 0.8; after the increment it is at least 1, as 0
      // is the default without a partner. It counts on through the waves, because the next group
      // may come after 7 seconds, before the switch at 11.5.
      const float delay = 0.4f * float(pair++ % std::size(kPlaces));
      // The hunter has the same way and delay as his transport, a little lower and nearer to the
      // player: {-130, 60, 330} gives him {-85, 15, 270}.
      Appearance transport{kTransport, place, kFallsBack, delay}, hunter{kDrone, place + kBehind, kFallsBack, delay};
      // These seconds count from his own appearance, so the hunter with a delay of 0.8 switches
      // 12.3 seconds after the wave has begun. The switch stands before the shot of the same time.
      hunter.acts = {{4, title::kOpShotVariant, 1},
                     {5, title::kOpShotVariant, 1},
                     {kHuntersFire - 1, title::kOpShotVariant, 1},
                     {kHuntersFire, title::kOpSwitch},
                     {kHuntersFire, title::kOpShotVariant, 1}};
      transport.flags = title::kPlacementTarget | variants | kGoesOn;
      hunter.flags = title::kPlacementTarget | variants;
      transport.pair = hunter.pair = pair;
      wave.enemies.push_back(transport);
      wave.enemies.push_back(hunter);
    }
    wave.event = title::kSortedCountEvent;  // in each: who loses his icons comes to it later
    wave.eventVariants = variants;
  }
  return waves;
}

// Both have the same name and grades; only the first has a counter.
std::vector<Animation> MakeEventBanners() { return {MakeBanner("event", MakeCounter()), MakeBanner("event_alt")}; }

}  // namespace sample
