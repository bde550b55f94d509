/*
 * Supplies the events of the stages with what they show, what is said in them and who takes part.
 * One part draws the banners, whose labels mark the segments for the name, the wait and each of
 * the three results. A step fills the lists of cues, the formations and the kinds of enemies that
 * only events use. The functions at the end take finished waves and return them with events and
 * guests added, marking everything with the variants of players it is meant for. The numbers of
 * the events set there end up in the scripts of the stage.
 */
#include "sample/events.h"

#include "sample/encounters.h"
#include "sample/logo.h"
#include "sample/motions.h"
#include "sample/pictures.h"
#include "sample/screen_parts.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/events/event_cues.h"
#include "title/game/events/pursuit_event.h"

namespace sample {
namespace {

constexpr float kX = 190, kY = 205;
// In frames: the name shows until 200, the results begin at 300, and each has 100 for itself.
constexpr float kNameTime = 200, kFirstGrade = 300, kGradeTime = 100;

/// Where the title writes how many there are, or how much time is left for them.
Animations MakeCounter() {
  constexpr float kCounterY = kY + 52, kScale = 0.2f;
  const std::string word = "TARGETS";
  // Captures copies, so it stays valid if it is called after this function has returned.
  const auto paint = [=] { return PaintSign(word, kScale, kWhite, kIce); };
  // Painted here just to learn its size, which PlacePicture needs; the picture itself comes from
  // the function given to PictureOf.
  const Painting size = paint();
  const int32_t sign = PictureOf(kScoreBank, "counted " + word, paint);
  return {Node("n_counter", kX + 82, kCounterY),
          PlacePicture(sign, float(size.Width()), float(size.Height()), kX - 52, kCounterY),
          ScreenParts(kScoreBank).Show(Shape::Shade, kX, kCounterY, 330, 42)};
}

/// Its name for a while, and in the end how the event has ended.
Animation MakeBanner(const char* name, const char* heading, const Animations& counter = {}) {
  const ScreenParts parts(kScoreBank);
  Animations content{parts.Write(heading, kX, kY, 0.42f), parts.Show(Shape::Shade, kX, kY, 330, 54)};
  // Name and shade fade out from 170 to 200, before the labels of the loop begin at 201.
  for (Animation& part : content) {
    part.end = kNameTime;
    part.opacity = {{kNameTime - 30, 1}, {kNameTime, 0}};
  }
  for (Animation part : counter) {
    // The counter stays through the loop and is gone at 299, one frame before a result can appear.
    part.end = kFirstGrade - 1;
    content.push_back(part);
  }
  Animation banner{
      .name = name,
      .labels = {{"in_s", 0}, {"in_e", kNameTime + 1}, {"loop_s", kNameTime + 1}, {"loop_e", kFirstGrade - 1}},
      .opacity = {{0, 0}, {20, 1}, {kFirstGrade - 1, 1}}};
  float start = kFirstGrade;
  // Each result is a segment of its own on the same timeline: "best" runs from 300 to 396, "good"
  // from 400 to 496 and "fail" from 500 to 596. The title can thus show one of them by its labels.
  for (const auto& [label, word] : {std::pair{"best", "EXCELLENT"}, {"good", "GOOD"}, {"fail", "MISSED"}}) {
    banner.labels.push_back({std::string(label) + "_s", start});
    banner.labels.push_back({std::string(label) + "_e", start + kGradeTime - 4});
    // Adds a fade for each segment: for "best" from 0 at 300 to 1 at 312, and from 1 at 375 to 0
    // at 395. The keys have to be added in rising order, which the growing start ensures.
    for (const auto& [frame, opacity] : {std::pair{0, 0.f}, {12, 1.f}, {75, 1.f}, {95, 0.f}}) {
      banner.opacity.keys.push_back({start + float(frame), opacity});
    }
    Animation grade = parts.Write(word, kX, kY, 0.5f);
    grade.start = start;
    grade.end = start + kGradeTime - 1;
    content.push_back(grade);
    start += kGradeTime;
  }
  // One shade serves all three results, so unlike the words it gets no end here.
  Animation shade = parts.Show(Shape::Shade, kX, kY, 330, 54);
  shade.start = kFirstGrade;
  content.push_back(shade);
  banner.group = content;
  return banner;
}

/// Who hasn't been destroyed by then has destroyed his transport.
constexpr float kHuntersFire = 8.5f;

// Fills a list and closes it with an entry of -1, so entries needs room for kCount + 1. The size
// comes from the list alone: too many cues don't compile, while missing ones become cues of 0.
template <int kCount>
void Say(title::EventCues<kCount>& list, const std::array<int32_t, kCount>& cues) {
  for (int i = 0; i < kCount; ++i) list.entries[i] = {0, cues[i]};
  list.entries[kCount] = {-1, 0};
}

const Step kEvents{
    "events", [](Folder&) {
      using namespace title;
      Say(fleeingCues->start, {0x53074310, 0x53073310});
      Say(fleeingCues->best, {0x53074311});
      Say(fleeingCues->won, {0x53074312});
      Say(fleeingCues->lost, {0x53074313});
      Say(fleeingCues->warning, {0x53073311});
      Say(fleeingCues->behind[0], {0x53073210});
      Say(fleeingCues->behind[1], {0x53073210});
      Say(passingCues->start, {0x53074320});
      Say(passingCues->found, {0x53073320});
      Say(passingCues->best, {0x53074321});
      Say(passingCues->won, {0x53074322});
      Say(passingCues->lost, {0x53074323});
      Say(otherPassingCues->start, {0x53084320});
      Say(otherPassingCues->found, {0x53083220});
      Say(otherPassingCues->best, {0x53084321});
      Say(otherPassingCues->won, {0x53084322});
      Say(otherPassingCues->lost, {0x53084323});
      Say(countCues->start, {0x53084310, 0x53083310});
      Say(countCues->best, {0x53084311});
      Say(countCues->won, {0x53084312});
      Say(countCues->lost, {0x53084313});
      Say(countCues->some, {0x53083210});
      Say(countCues->many, {0x53083311});
      Say(hazardCues->start, {0x53094310, 0x53093310});
      Say(hazardCues->best, {0x53094311});
      Say(hazardCues->won, {0x53094312});
      Say(hazardCues->lost, {0x53094313});
      Say(sortedCountCues->start, {0x53134310, 0x53133310, 0x53133210});
      Say(sortedCountCues->best, {0x53134311, 0x53133311});
      Say(sortedCountCues->won, {0x53134312, 0x53133312});
      Say(sortedCountCues->lost, {0x53134313});
      Say(sortedCountCues->half[0], {0x53133211});
      Say(sortedCountCues->half[1], {0x53133211});
      Say(sortedCountCues->wrongOnes, {0x53134314});

      Say(pursuitCues->start, {0x53074314, 0x53073312, 0x53073211});
      Say(pursuitCues->won, {0x53084314});
      Say(pursuitCues->lost, {0x53084315});
      Say(pursuitCues->escaped, {0x53074313});
      Say(pursuitCues->inSight[0], {0x53073313});
      Say(pursuitCues->inSight[1], {0x53073313});
      Say(pursuitCues->outOfSight, {0x53073210});
      for (auto& cues : pursuitCues->nextStage) Say(cues, {0x53083312});
      Say(pursuitCues->lastStage, {0x53083312});
      Say(escortCues->start, {0x53154310, 0x53153310});
      Say(escortCues->won, {0x53154311});
      Say(escortCues->lost, {0x53154312});
      // These lists exist twice, and both get the same cue.
      for (int i = 0; i < 2; ++i) {
        Say(escortCues->twoLeft[i], {0x53153311});
        Say(escortCues->oneLeft[i], {0x53153210});
        Say(escortCues->late[i], {0x53154313});
      }
      Say(escortCues->fleeing, {0x53153312});
      Say(escortCues->lastSeconds, {0x53134315});
      *pursuitFormation = *escortFormation = {
          .side = 0.5f, .height = 0.5f, .ahead = -0.8f, .special = 0.5f, .distanceShare = 0.2f, .distance = -60};
      // Only the escort's changes, from -60 to 1940; the pursuit's keeps -60. It has to follow the
      // assignment above, which sets both.
      escortFormation->distance += 2000;  // by which they have fled

      // Copies the drone's record, including its marker points, before the values below replace
      // some of it. The step "encounters" fills that record, so it has to come first.
      stageEntryKinds[kAce] = stageEntryKinds[kEscort] = stageEntryKinds[kDrone];
      stageEntryKinds[kAce].durability = 400;
      stageEntryKinds[kAce].score = 5000;
      stageEntryKinds[kEscort].durability = 100;
      stageEntryKinds[kEscort].score = 1500;
      stageEntryKinds[kCourier] = stageEntryKinds[kDrone];
      stageEntryKinds[kCourier].durability = 90;
      stageEntryKinds[kCourier].score = 2000;
    }};

// Transports and their hunters share this way. Its 800 frames are over 13 seconds, longer than the
// 8.5 until the last act.
const Motions kWays{{kFallsBack, {.frames = 800, .bend = {0, 8, 110}, .end = {0, 160, -420}, .tilt = {0, 0, 12}}}};

}  // namespace

// Restricts waves to some variants. The variants of the event are replaced, whereas those of an
// enemy are added to the flags it has.
std::vector<Wave> For(uint32_t variants, std::vector<Wave> waves) {
  for (Wave& wave : waves) {
    wave.eventVariants = variants;
    for (Appearance& enemy : wave.enemies) enemy.flags |= variants;
  }
  return waves;
}

// Adds two guests, each with its own event and variants. They join the third wave, so with fewer
// than three at() throws.
std::vector<Wave> WithGuests(std::vector<Wave> waves) {
  const struct {
    uint32_t variants;
    int event;
    Enemy enemy;
    Way way;
  } guests[] = {{WithIcons(1, 1), 5, kRacer, kOvertakesOnRight}, {WithIcons(2), 3, kTransport, kWeavesFromLeft}};
  std::vector<Wave> announced;
  for (const auto& [variants, event, enemy, way] : guests) {
    // A wave has room for one event only, so each guest gets an empty wave of 0 seconds to start
    // his.
    announced.push_back({0, {}, event, variants});
    waves.at(2).enemies.push_back({enemy, {0, 0, -40}, way, 0, {}, title::kPlacementTarget | variants});
  }
  // Inserted only after the loop, since at(2) would otherwise find another wave. The announcements
  // follow the first wave, so the guests' wave moves from index 2 to 4 and comes after both.
  waves.insert(waves.begin() + 1, announced.begin(), announced.end());
  return waves;
}

std::vector<Wave> WithTransports(std::vector<Wave> waves) {
  constexpr title::Vec3 kPlaces[] = {{-130, 60, 330}, {20, 120, 370}, {190, 40, 350}};
  constexpr title::Vec3 kBehind{45, -45, -60};
  constexpr uint32_t kGoesOn = title::kPlacementMinor | title::kPlacementOptional;
  int pair = 0;
  // Has to come before the new enemies are added, or they would get these variants as well. The
  // waves' own enemies are kept for WithIcons(1), but their events are replaced below.
  waves = For(WithIcons(1), waves);
  for (Wave& wave : waves) {
    for (const title::Vec3& place : kPlaces) {
      // Counts on through all waves, so each pair has a number of its own, beginning with 1. The
      // delays start again in each wave: 0, 0.4 and 0.8 seconds.
      const float delay = 0.4f * float(pair++ % std::size(kPlaces));
      Appearance transport{kTransport, place, kFallsBack, delay}, hunter{kDrone, place + kBehind, kFallsBack, delay};
      // The shots go on at 4 seconds and off at 5, then on at 7.5 and off at 8.5. At that moment
      // the kOpSwitch comes first.
      hunter.acts = {{4, title::kOpShotVariant, 1},
                     {5, title::kOpShotVariant, 1},
                     {kHuntersFire - 1, title::kOpShotVariant, 1},
                     {kHuntersFire, title::kOpSwitch},
                     {kHuntersFire, title::kOpShotVariant, 1}};
      transport.flags = title::kPlacementTarget | WithIcons(0, 0) | kGoesOn;
      hunter.flags = title::kPlacementTarget | WithIcons(0, 0);
      transport.pair = hunter.pair = pair;
      wave.enemies.push_back(transport);
      wave.enemies.push_back(hunter);
    }
    wave.event = 8;  // in each: who loses his icons comes to it later
    wave.eventVariants = WithIcons(0, 0);
  }
  return waves;
}

std::vector<Animation> MakeEventBanners() {
  return {MakeBanner("event", "BONUS", MakeCounter()), MakeBanner("event_alt", "MISSION")};
}

}  // namespace sample
