/*
 * Lays down which enemies come in each stage, when, where and what they do. Patrol copies waves
 * out of kPatrols by the names of their patterns; the functions after it add flocks, events or
 * targets, and Join puts the parts one behind the other. Guarded then sets those that stand along
 * the way beside them. As these take and return lists of waves, they can be nested, and kStages is
 * read from the inside out. The tables are built at the start in the order they are written, so
 * each must stand below those it uses.
 */
#include "sample/stages/encounters.h"

#include <algorithm>
#include <bit>
#include <map>

#include "sample/stages/events.h"
#include "sample/stages/flocks.h"
#include "sample/stages/stages.h"
#include "title/game/events/event_slots.h"

namespace sample {
namespace {

using namespace title;

const std::vector<Act> kFires = {{1.2f, kOpShotVariant, 1}, {1.8f, kOpShotVariant, 1}};  // on, then off
const std::vector<Act> kLaunches = {{1, kOpFireMissile}};
// An act carries a whole number, so a float travels as its bits: 60 becomes 0x42700000. A plain
// conversion would give the integer 60 instead.
uint32_t Bits(float number) { return std::bit_cast<uint32_t>(number); }
// Range and size stand before the mine they are for, at the same time as it. The second mine gets
// a range of 40 instead of 60.
const std::vector<Act> kLaysMines = {
    {0.6f, kOpMineRange, Bits(60)}, {0.6f, kOpMineSize, Bits(22)}, {0.6f, kOpFireMine},
    {1.2f, kOpMineRange, Bits(40)}, {1.2f, kOpMineSize, Bits(22)}, {1.2f, kOpFireMine}};

/// When they have come within range.
const std::vector<Act> kAims = {{0, kOpAimAtPlayer},    {0.7f, kOpShotVariant, 6}, {1.3f, kOpShotVariant, 6},
                                {2, kOpShotVariant, 6}, {2.6f, kOpShotVariant, 6}, {3.3f, kOpShotVariant, 6}};
const std::vector<Act> kAimsMissiles = {
    {0, kOpShotVariant, 6}, {0, kOpAimAtPlayer}, {0.4f, kOpFireMissile}, {1.6f, kOpFireMissile}};
const std::vector<Act> kBlinks = {{0.6f, kOpShotVariant, 6}, {1.2f, kOpShotVariant, 6}, {1.8f, kOpShotVariant, 6},
                                  {2.4f, kOpShotVariant, 6}, {3, kOpShotVariant, 6},    {3.6f, kOpShotVariant, 6}};
const std::vector<Act> kFiresMissiles = {{0.2f, kOpFireMissile}, {1.2f, kOpFireMissile}};
const std::vector<Act> kLaunchesAgain = {{1.6f, kOpFireMissile}, {3.4f, kOpFireMissile}};
// Two bursts, a mine, two switches of the guns again and a missile at the end, in the order of
// their times.
const std::vector<Act> kBombs = {
    {1, kOpShotVariant, 1}, {1.8f, kOpShotVariant, 1}, {2.4f, kOpMineRange, Bits(60)}, {2.4f, kOpMineSize, Bits(22)},
    {2.4f, kOpFireMine},    {3, kOpShotVariant, 1},    {3.8f, kOpShotVariant, 1},      {4, kOpFireMissile}};
const std::vector<Act> kAttacks = {{0.8f, kOpShotVariant, 1}, {1.5f, kOpShotVariant, 1}, {1.6f, kOpFireMissile}};

// The keys of kPatrols. A new one needs an entry there, or Patrol throws as soon as it is used.
enum Pattern {
  kFirst,
  kSingle,
  kPair,
  kOvertaken,
  kCrossing,
  kTriple,
  kColumn,
  kFlares,
  kHunt,
  kRammed,
  kMines,
  kDogfight,
  kArrow,
  kDiving,
  kInterceptors,
  kWolves,
  kSwarm,
  kLancers,
  kHelicopters,
  kAirship,
  kAirlift,
  kBombers,
};
// Each wave has its seconds, then its enemies with kind, place, way, delay and acts. Places are to
// the side, up and ahead of the player, so -40 is behind him, for those that overtake. kPair lasts
// 4.5 seconds, and its drones come at 0, 0.7 and 1.2. In kColumn five drones start from the same
// place half a second apart, which makes them fly in a line.
const std::map<Pattern, Wave> kPatrols = {
    {kFirst, {3, {{kDrone, {-120, 60, 420}, kPastOnLeft}}}},
    {kSingle, {4, {{kDrone, {-90, 50, 420}, kPastOnLeft}, {kDrone, {90, 70, 440}, kPastOnRight, 0.8f}}}},
    {kPair,
     {4.5f,
      {{kDrone, {120, 80, 420}, kPastOnRight, 0, kLaunches},
       {kDrone, {150, 45, 420}, kAttacksFromRight, 0.7f, kFires},
       {kDrone, {-60, 90, 440}, kPastAbove, 1.2f}}}},
    {kOvertaken,
     {5,
      {{kDrone, {0, 0, -40}, kOvertakesOnLeft},
       {kDrone, {0, 0, -40}, kOvertakesOnRight, 0.5f},
       {kDrone, {0, 0, -40}, kWeavesFromLeft, 1.2f}}}},
    {kCrossing,
     {5,
      {{kDrone, {-380, 90, 380}, kAcrossToRight},
       {kDrone, {380, 50, 380}, kAcrossToLeft, 1, kLaunches},
       {kDrone, {-380, 130, 400}, kAcrossToRight, 1.4f}}}},
    {kTriple,
     {4.5f,
      {{kDrone, {0, 110, 460}, kPastAbove},
       {kDrone, {-150, 45, 420}, kAttacksFromLeft, 0.4f, kFires},
       {kDrone, {90, 80, 460}, kPastOnRight, 0.4f, kLaunches}}}},
    {kColumn,
     {5.5f,
      {{kDrone, {-420, 110, 380}, kAcrossToRight},
       {kDrone, {-420, 110, 380}, kAcrossToRight, 0.5f},
       {kDrone, {-420, 110, 380}, kAcrossToRight, 1},
       {kDrone, {-420, 110, 380}, kAcrossToRight, 1.5f},
       {kDrone, {-420, 110, 380}, kAcrossToRight, 2}}}},
    {kFlares, {5.5f, {{kCarrier, {-60, 90, 520}, kPastAbove}, {kDrone, {140, 70, 460}, kPastOnRight, 0.5f}}}},
    {kHunt, {9, {{kHunter, {30, 14, 14}}}}},
    {kRammed, {7, {{kRam, {-30, 10, 14}}, {kDrone, {90, 80, 460}, kPastOnRight, 2}}}},
    {kMines,
     {5.5f,
      {{kDrone, {-90, 60, 440}, kPastOnLeft, 0, kLaysMines},
       {kDrone, {20, 100, 460}, kPastAbove, 0.5f, kLaysMines},
       {kDrone, {110, 60, 440}, kPastOnRight, 0.2f, kLaysMines}}}},
    {kDogfight,
     {7,
      {{kDrone, {0, 0, -40}, kWeavesFromLeft},
       {kDrone, {0, 0, -40}, kWeavesFromRight, 0.8f},
       {kInterceptor, {0, 0, -40}, kWeavesFromLeft, 2.5f}}}},
    {kArrow,
     {5,
      {{kDrone, {0, 70, 420}, kPastAbove},
       {kDrone, {-70, 95, 450}, kPastOnLeft, 0.2f},
       {kDrone, {70, 95, 450}, kPastOnRight, 0.2f},
       {kDrone, {-140, 120, 480}, kPastOnLeft, 0.4f, kLaunches},
       {kDrone, {140, 120, 480}, kPastOnRight, 0.4f, kLaunches}}}},
    {kDiving,
     {4.5f,
      {{kInterceptor, {-160, 280, 420}, kDives, 0, kAttacks},
       {kInterceptor, {0, 300, 440}, kDives, 0.6f},
       {kInterceptor, {160, 280, 420}, kDives, 1.2f, kAttacks}}}},
    {kInterceptors,
     {4.5f,
      {{kInterceptor, {-180, 60, 420}, kAttacksFromLeft, 0, kAttacks},
       {kInterceptor, {180, 60, 420}, kAttacksFromRight, 0.5f, kAttacks},
       {kDrone, {0, 120, 460}, kPastAbove, 0.8f}}}},
    {kWolves,
     {7.5f,
      {{kInterceptor, {0, 0, -40}, kWeavesFromLeft},
       {kInterceptor, {0, 0, -40}, kWeavesFromRight, 0.6f},
       {kInterceptor, {0, 0, -40}, kOvertakesOnLeft, 2},
       {kDrone, {380, 80, 380}, kAcrossToLeft, 3, kLaunches},
       {kDrone, {-380, 80, 380}, kAcrossToRight, 3.4f, kLaunches}}}},
    {kSwarm,
     {4,
      {{kScout, {0, 70, 400}, kPastAbove},
       {kScout, {-60, 90, 420}, kPastAbove, 0.2f},
       {kScout, {60, 90, 420}, kPastAbove, 0.2f},
       {kScout, {-120, 110, 440}, kPastAbove, 0.4f},
       {kScout, {120, 110, 440}, kPastAbove, 0.4f}}}},
    {kLancers,
     {5,
      {{kLancer, {-160, 60, 420}, kAttacksFromLeft, 0, kLaunches},
       {kLancer, {160, 90, 440}, kAttacksFromRight, 1, kLaunches},
       {kScout, {0, 130, 460}, kPastAbove, 1.6f}}}},
    {kHelicopters,
     {5.5f,
      {{kHelicopter, {-130, 30, 330}, kDriftsPastLeft, 0, kLaunchesAgain},
       {kHelicopter, {150, 70, 360}, kDriftsPastRight, 0.8f}}}},
    {kAirship,
     {5.5f,
      {{kMinelayer, {40, 80, 420}, kDriftsPastRight, 0, kLaysMines},
       {kScout, {-140, 60, 420}, kPastOnLeft, 1},
       {kScout, {-180, 80, 440}, kPastOnLeft, 1.3f}}}},
    {kAirlift,
     {6,
      {{kTransport, {-50, 110, 520}, kDriftsPastLeft},
       {kRacer, {170, 60, 460}, kDashesPastRight, 0.6f, kLaunches},
       {kRacer, {-230, 60, 460}, kDashesPastLeft, 1.4f, kLaunches},
       {kTransport, {90, 150, 560}, kDriftsPastRight, 1.6f}}}},
    {kBombers,
     {6.5f,
      {{kBomber, {-70, 100, 500}, kDriftsPastLeft, 0, kBombs},
       {kBomber, {90, 80, 520}, kDriftsPastRight, 1.2f, kBombs}}}},
};

std::vector<Wave> Patrol(std::initializer_list<Pattern> order) {
  std::vector<Wave> waves;
  // The waves are copied, so callers can change theirs without touching the table. The same
  // pattern may be named more than once.
  for (const Pattern pattern : order) waves.push_back(kPatrols.at(pattern));
  return waves;
}

/// Each with a flock.
std::vector<Wave> Flocks(std::initializer_list<Pattern> order) { return WithFlocks(Patrol(order)); }

// What the ace of the duel is placed with, together with the variants it is for.
constexpr uint32_t kGoesAlong = kPlacementTarget | kPlacementOptional | kPlacementStays;

// The courier is a target, and it and the event get the same variants: with different ones,
// somebody would have the event without its target. The drone that comes after 4 seconds has no
// flags given.
std::vector<Wave> Chase(uint32_t variants) {
  return {{6,
           {{kCourier, {60, 60, 180}, kFlees, 1, {}, kPlacementTarget | variants},
            {kDrone, {-120, 60, 420}, kPastOnLeft, 4}},
           kFleeingEvent,
           variants}};
}
// Only brings the event. With 0 seconds and no enemies it adds nothing to the length that Guarded
// sums up.
const std::vector<Wave> kBeams = {{0, {}, kHazardEvent}};
// Takes 0 seconds as well, so the waves that follow come while the duel goes on. The ace and the
// event are for the same variants.
const std::vector<Wave> kDuel = {
    {0, {{kAce, {40, 70, 200}, kLeads, 0, {}, kGoesAlong | kWithMoreIcons}}, kPursuitEvent, kWithMoreIcons}};
/// Those who have fled come again in the next stage. Without their event nobody comes.
const std::vector<Wave> kEscortsAgain = {{0,
                                          {{kEscort, {-130, 30, 330}, kWithdraws, 0, {}, kPlacementTarget},
                                           {kEscort, {0, 80, 380}, kWithdraws, 0, {}, kPlacementTarget},
                                           {kEscort, {130, 30, 330}, kWithdraws, 0, {}, kPlacementTarget}}}};
std::vector<Wave> Escorts() {
  // A copy, so that kEscortsAgain itself stays without the event for the stage that uses it that
  // way. There is just one wave to give it to.
  std::vector<Wave> waves = kEscortsAgain;
  waves[0].event = kEscortEvent;
  return For(kWithMoreIcons, waves);
}

/// All drones are targets of an event.
std::vector<Wave> Counted(std::vector<Wave> waves, uint32_t variants) {
  for (Wave& wave : waves) {
    // The count is taken before the loop, because targets are added at the end of the same list.
    // They are drones too, and would be doubled again without end.
    for (size_t i = 0, count = wave.enemies.size(); i < count; ++i) {
      // This reference is lost when push_back below makes the list grow, so nothing may use it
      // after that.
      Appearance& enemy = wave.enemies[i];
      if (enemy.enemy != kDrone) continue;
      Appearance target = enemy;
      // Replaces the flags that the drone had instead of adding to them.
      target.flags = variants | kPlacementTarget;
      // When the event is for everybody, nobody needs the plain drone, and the target takes its
      // place.
      if (variants == kForAll) {
        enemy = target;
        continue;
      }
      // Otherwise there are two of the drone: the plain one for those without the event, the
      // target for those with it. So each player still meets one, though three drones make six
      // entries.
      enemy.flags = kForAll & ~variants;
      wave.enemies.push_back(target);
    }
  }
  for (Wave& wave : waves) {  // in each: who loses his icons comes to it later
    wave.event = kCountEvent;
    wave.eventVariants = variants;
  }
  return waves;
}

/// Those that stand along the way, by turns on both sides of it.
struct Row {
  // Guarded turns one row into up to count enemies, each as far behind the one before as between
  // says.
  Enemy enemy;
  float first, between;
  int count;
  // Sides and heights are used by turns, each list at its own pace, and neither may be empty, as
  // the number is divided by its size.
  std::vector<float> sides;
  std::vector<float> heights{0};
  // A row that doesn't mention acts aims and shoots. An empty {} in the tables below means none at
  // all.
  std::vector<Act> acts = kAims;
  Way way = kStands;
  Vec3 beam = {};
};
/// Each appears when the player comes within sight of it, beside the waves.
std::vector<Wave> Guarded(const std::vector<Row>& rows, std::vector<Wave> waves) {
  constexpr float kSight = 1800;
  // How long all waves take together. It is the limit for the guards.
  float length = 0;
  for (const Wave& wave : waves) length += wave.seconds;
  // The next wave comes after 2 seconds, but the guards' own delays may be much longer: that is
  // how they appear beside the others.
  Wave guards{2};
  for (const Row& row : rows) {
    for (int number = 0; number < row.count; ++number) {
      const float place = row.first + row.between * float(number);
      // The time of flight until it is 1800 ahead. A boat at 4800 appears after 3000 /
      // kFlightSpeed seconds, and what is nearer than 1800 is there from the beginning.
      const float delay = std::max((place - kSight) / kFlightSpeed, 0.f);
      // The places of a row only get farther, so the rest would be too late as well. This makes
      // count an upper limit: a short stage simply gets fewer.
      if (delay > length) break;
      const float side = row.sides[size_t(number) % row.sides.size()];
      // With two sides and five heights, as the sentinels of kCliffs have, a pair comes again only
      // after ten.
      const float height = row.heights[size_t(number) % row.heights.size()];
      guards.enemies.push_back({row.enemy, {side, height, place}, row.way, delay, row.acts, 0, 0, row.beam});
    }
  }
  // In front, because the delays are reckoned from the beginning of the stage.
  waves.insert(waves.begin(), guards);
  return waves;
}

/// Its guns and its reactor fly as it does.
std::vector<Wave> Cruiser() {
  // Where the ship begins. The places of guns and reactor are counted from here.
  constexpr Vec3 kPlace{45, 34, 1500};
  Wave cruiser{18, {{kSkyCruiser, kPlace, kSails}}};
  const auto add = [&](Enemy enemy, const Vec3& place, float delay) {
    std::vector<Act> acts;
    if (enemy == kCruiserGun) {
      // The delay only shifts the shots. Each gun gets six rounds, 3 seconds apart: with 0.7 they
      // begin at 6.7, 9.7 and so on up to 21.7, and every one is switched off again 0.8 later.
      for (float time = 6 + delay; time < 24; time += 3) {
        acts.push_back({time, kOpShotVariant, 1});
        acts.push_back({time + 0.8f, kOpShotVariant, 1});
        // The first gun, without a delay, shoots no missiles.
        if (delay > 0) acts.push_back({time + 1.5f, kOpFireMissile});
      }
    }
    // All parts get the way of the ship and no delay of their own. A part that came later or flew
    // otherwise would come off the ship.
    cruiser.enemies.push_back({enemy, {kPlace.x + place.x, kPlace.y + place.y, kPlace.z + place.z}, kSails, 0, acts});
  };
  add(kCruiserGun, {-14, 17, -40}, 0);
  add(kCruiserGun, {14, 17, -40}, 0.7f);
  add(kCruiserGun, {-20, 17, 5}, 1.4f);
  add(kCruiserGun, {20, 17, 5}, 2.1f);
  // Hangs 40 under the middle, and gets no acts, as it is no gun.
  add(kCruiserReactor, {0, -40, 20}, 0);
  return {cruiser};
}

std::vector<Wave> Join(std::initializer_list<std::vector<Wave>> parts) {
  std::vector<Wave> waves;
  for (const auto& part : parts) waves.insert(waves.end(), part.begin(), part.end());
  return waves;
}
// As the guns are on at first, the act at 0 switches them off, the one at 1.7 on, and the one at 2
// off again: bursts of 0.3 seconds, every 2 seconds.
std::vector<Act> FiresInBursts() {
  std::vector<Act> acts;
  for (float time = 0; time < 24; time += 2) {
    acts.push_back({time, kOpShotVariant, 6});  // they are placed with their guns on
    acts.push_back({time + 1.7f, kOpShotVariant, 6});
  }
  // Without the last act, at 23.7, the list ends with switching off at 22. Otherwise the gun would
  // fire on and on.
  acts.pop_back();
  return acts;
}

// The 32 boats stand from 3900 to 31800, 900 apart, and go through six sides by turns. Towers and
// warships are few and far between.
const std::vector<Row> kFleet = {{kPatrolBoat, 3900, 900, 32, {-70, 90, -150, 40, 160, -30}},
                                 {kGunTower, 5200, 4100, 6, {-110, 120}},
                                 {kWarship, 8300, 7000, 3, {140, -150}, {0}, kFiresMissiles}};
// The light towers have an empty list of acts, and sweep instead of standing still.
const std::vector<Row> kConvoy = {{kFlagship, 2600, 4600, 6, {-120, 60}, {0}, kFiresMissiles},
                                  {kMissileShip, 4900, 4600, 6, {150, -200}, {0}, kFiresMissiles},
                                  {kLightTower, 3300, 3500, 8, {130, -140}, {0}, {}, kSweeps},
                                  {kPatrolBoat, 1700, 1650, 17, {60, -60, 180, -170, 20}}};
// The barriers begin at -105 and their beam is 210 wide, so they reach 105 on the other side. One
// that begins at 60 ends at 90, as it slopes up by 30, while the strong ones are level. The
// channel lights shine straight down, from 112 to -23.
const std::vector<Row> kCliffs = {{kSentinel, 2200, 2600, 9, {-55, 55}, {150, 95, 185, 120, 70}, {}, kWatches},
                                  {kCliffGun, 3000, 1200, 18, {-105, 105, 105, -105}, {60, 90, 120, 75}},
                                  {kRiverGun, 5200, 4800, 4, {-95, 95}},
                                  {kBarrier, 6000, 4800, 4, {-105}, {60, 95}, kBlinks, kStands, {210, 30, 0}},
                                  {kStrongBarrier, 8400, 4800, 4, {-105}, {108, 50}, {}, kStands, {210, 0, 0}},
                                  {kChannelLight, 2400, 2400, 10, {-112, 112}, {112}, {}, kStands, {0, -135, 0}},
                                  {kAlarmLamp, 3600, 2400, 9, {108, -108}, {85, 60}, {}}};
const std::vector<Row> kNightWatch = {{kLightTower, 2300, 2000, 8, {130, -140}, {0}, {}, kSweeps},
                                      {kPatrolBoat, 3000, 1500, 9, {60, -60, 180, -170, 20}},
                                      {kGunTower, 4400, 3700, 4, {-115, 120}}};
// Boats are closest here at the start, and the missile ships fire two missiles each, as
// kFiresMissiles has them.
const std::vector<Row> kHarborGuard = {{kPatrolBoat, 2500, 1000, 12, {-50, 70, -20, 90, -80}},
                                       {kGunTower, 3300, 2600, 5, {-120, 110}},
                                       {kMissileShip, 5100, 4200, 3, {150, -150}, {0}, kFiresMissiles}};
const std::vector<Row> kWarFleet = {{kWarship, 2700, 3100, 4, {140, -150}, {0}, kFiresMissiles},
                                    {kFlagship, 4200, 4600, 3, {-120, 60}, {0}, kFiresMissiles},
                                    {kPatrolBoat, 1900, 1300, 11, {-70, 90, -150, 40, 160, -30}}};
// As in kCliffs, but the blinking beams slope down: from 85 to 55, and from 55 to 25.
const std::vector<Row> kGorge = {{kSentinel, 2600, 2900, 5, {55, -55}, {120, 170, 80}, {}, kWatches},
                                 {kCliffGun, 2700, 1000, 13, {105, -105}, {70, 110, 60, 95}},
                                 {kBarrier, 5200, 3400, 4, {-105}, {85, 55}, kBlinks, kStands, {210, -30, 0}},
                                 {kStrongBarrier, 6900, 3400, 3, {-105}, {60, 112}, {}, kStands, {210, 0, 0}},
                                 {kAlarmLamp, 3600, 2400, 6, {-108, 108}, {85, 60}, {}}};
// One every 1500, from 2400 to 24900, with five sides and four heights, so that the same place
// comes again only after twenty.
const std::vector<Row> kOutposts = {{kBalloonGun, 2400, 1500, 16, {-90, 110, -30, 160, -170}, {90, 150, 60, 190}}};
/// On each of the fortresses that follow each other, with outposts between them.
std::vector<Row> Decks() {
  constexpr float kPeriod = 14400, kStern = 2400;
  std::vector<Row> rows;
  // The two fortresses start at 2400 and at 16800. The places in the loop are counted from there,
  // so a change to one deck is a change to both.
  for (const float start : {kStern, kStern + kPeriod}) {
    rows.push_back({kGunTower, start + 800, 1600, 5, {-105, 105}});
    rows.push_back({kMissileTower, start + 1600, 3200, 2, {105, -105}, {0}, kAimsMissiles});
    rows.push_back({kStreetGun, start + 3200, 3200, 2, {-40, 40}, {2}, FiresInBursts()});
    // These three stand 8700 to 10300 behind the start, past the last guns of the deck at 7200 and
    // well before the next fortress at 14400.
    rows.push_back({kBalloonGun, start + 8700, 800, 3, {-90, 120}, {70, 110}});
  }
  return rows;
}

/// Targets for what the flight that explains the game is about to show: the gun, missiles, a pursuer, the special mode.
std::vector<Wave> Lesson() {
  // One wave of 14 seconds without enemies, while there is nothing to shoot at yet.
  std::vector<Wave> waves{{14}};
  // Five single drones, one every 2.8 seconds, all from the same place ahead. They are over 28
  // seconds after the start.
  for (int i = 0; i < 5; ++i) waves.push_back({2.8f, {{kDrone, {0, 70, 420}, kPastAbove}}});
  constexpr float kRest = 10;  // the stage mustn't end before the flight
  // The order has to follow what is shown. The hunter comes 28 seconds after the start and has 9
  // seconds; swarm, arrow and swarm take 13 more. Then come the 10 seconds of rest, and a last
  // drone. Patrol is used instead of Flocks, so nothing else is in the way.
  return Join({waves, Patrol({kHunt, kSwarm, kArrow, kSwarm}), {{kRest}}, Patrol({kFirst})});
}

/// Six are played in a game, of less than a minute each. In every one there is an event that can be won.
const Encounters kStages{
    {kArchipelagoStage, Guarded(kFleet, Join({Flocks({kFirst, kPair, kCrossing, kSwarm, kFlares}), Chase(kWithFewIcons),
                                              Flocks({kOvertaken, kHelicopters, kAirship, kHunt})}))},
    // The duel comes after what is counted: only one of the two events takes place.
    {kStormStage,
     Guarded(kConvoy, Join({Counted(Flocks({kColumn, kMines, kCrossing, kAirlift, kArrow, kDogfight, kTriple, kPair}),
                                    kWithFewIcons),
                            kDuel, Flocks({kBombers, kOvertaken})}))},
    {kCanyonStage,
     Guarded(kCliffs, WithFlocks(Join({Patrol({kOvertaken, kPair, kTriple, kSingle}), kBeams,
                                       Patrol({kDogfight, kInterceptors, kWolves, kPair, kTriple, kSingle})}),
                                 Sky::Narrow))},
    {kMoonlightStage,
     Guarded(
         kNightWatch,
         WithTransports(Flocks({kSwarm, kLancers, kSwarm, kOvertaken, kSwarm, kCrossing, kSwarm, kArrow}), kForAll))},
    {kHarborStage,
     Guarded(kHarborGuard,
             WithTransports(Flocks({kSwarm, kHelicopters, kSwarm, kDiving, kSwarm, kColumn, kSwarm, kPair}), kForAll))},
    {kFleetStage,
     Guarded(kWarFleet,
             Counted(Flocks({kInterceptors, kArrow, kPair, kColumn, kBombers, kCrossing, kTriple, kSingle}), kForAll))},
    {kGorgeStage, Guarded(kGorge, WithFlocks(Join({Patrol({kTriple, kWolves}), kBeams,
                                                   Patrol({kPair, kDogfight, kInterceptors, kOvertaken, kSingle})}),
                                             Sky::Narrow))},
    {kAscentStage,
     Guarded(kOutposts, Join({WithTransports(Flocks({kWolves, kDogfight, kColumn, kDiving, kInterceptors})), Escorts(),
                              Flocks({kRammed, kArrow})}))},
    {kSunsetStage,
     Guarded(kOutposts, Join({WithGuests(WithTransports(Flocks({kDogfight, kLancers, kSwarm, kWolves, kCrossing}))),
                              Escorts(), Flocks({kRammed, kColumn})}))},
    // The courier is gone when the escorts come: with them the stage ends.
    {kFortressStage, Guarded(Decks(), Join({Flocks({kInterceptors}), Chase(kForAll), Flocks({kDiving, kMines}),
                                            Cruiser(), kEscortsAgain, Flocks({kWolves, kArrow})}))},
    {kLessonStage, Lesson()}};

}  // namespace
}  // namespace sample
