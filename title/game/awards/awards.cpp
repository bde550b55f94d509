/*
 * Keeps the awards as bits in the options record and grants them as the game reports what
 * happened. An event raises its counter through Count, which saves it and passes it to
 * GrantReached; scores and plain counts are compared with their goals directly. All ways end in
 * Grant, which sets the bit, saves the record and starts the notice. There is one notice sprite
 * for all, which has to be updated and drawn from outside.
 */
#include "title/game/awards/awards.h"

#include <algorithm>
#include <initializer_list>

#include "title/engine/sound/sound.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/game/awards/award_tables.h"
#include "title/game/saves/options_record.h"
#include "title/game/session/game_kind.h"

namespace title {
namespace {

const Constant<float> kNoticeLayer{0x8200172C, 18};
const Constant<const char*> kNotices[] = {{0x82001748, "notice_0"}, {0x8200173C, "notice_1"}, {0x82001730, "notice_2"}};

Sprite notice;

void AwardNoticeShow(int kind) {
  SpriteAnimCreateSimple(notice, kLayoutAwardNotice, kNoticeLayer);
  // The kind comes from the title's data, so it is limited to the three animations there are.
  SpriteAnimSetAnim(notice, kNotices[std::clamp(kind, 0, int(std::size(kNotices)) - 1)]);
  SndPlayWhilePaused(kSoundAwardEarned);
}

bool IsAward(int award) { return award >= 0 && award < kAwardCount; }
// The bit within its word of 32; the word is award / 32. Award 34 is bit 2 of word 1.
uint32_t BitOf(int award) { return 1u << award % 32; }

/// However many points it takes.
constexpr int kNoticeOfScores = 0;

// Does nothing for an award that is already set, so callers may grant it again and again without a
// second notice.
void Grant(int award, int noticeKind) {
  OptionsRecord record = OptGetRecord();
  u32& awards = record.awards[award / 32];
  if (awards & BitOf(award)) return;
  awards = awards | BitOf(award);
  OptSetRecord(record);
  AwardNoticeShow(noticeKind);
}

/// Grants all awards of a kind that it is enough for.
void GrantReached(uint32_t count, Award first, std::initializer_list<uint32_t> goals) {
  int award = first;
  for (const uint32_t goal : goals) {
    if (count >= goal) AwardGrant(award);
    ++award;
  }
}

/// Counts what happens in normal games.
void Count(int counter, Award first, std::initializer_list<uint32_t> goals, uint32_t amount = 1) {
  if (!ModeIs7Kind0()) return;
  OptionsRecord record = OptGetRecord();
  const uint32_t count = record.counters[counter] + amount;
  record.counters[counter] = count;
  // Must be saved before awards are granted: Grant reads the record anew and saves it, and storing
  // this older copy afterwards would wipe out the new bit.
  OptSetRecord(record);
  GrantReached(count, first, goals);
}

}  // namespace

bool AwardIsSet(int award) { return IsAward(award) && OptGetRecord().awards[award / 32] & BitOf(award); }

// For a number that is no award, tells whether any award is new, by comparing the whole sets.
bool AwardIsUnseen(int award) {
  const OptionsRecord& record = OptGetRecord();
  if (!IsAward(award)) return !std::ranges::equal(record.awards, record.seenAwards);
  return AwardIsSet(award) && !(record.seenAwards[award / 32] & BitOf(award));
}

bool AwardAllSet() {
  for (int award = 0; award < kAwardCount; ++award) {
    if (!AwardIsSet(award)) return false;
  }
  return true;
}

void AwardGrant(int award) {
  if (ModeIs7Kind0() && IsAward(award)) Grant(award, int(awardNotices[award]));
}

// The goals that count are the ones listed here; awardThresholds is what the menu shows, so a
// change needs both.
void AwardCounterInc0() { Count(0, kGamesAward, {1, 3, 5, 10}); }
void AwardCounterInc1() { Count(1, kStagesAward, {1, 3, 5}); }
void AwardCounterInc2() { Count(2, kEndingsAward, {1, 5, 10}); }
void AwardCounterInc3() { Count(3, kMissilesAward, {2'000, 5'000}); }
void AwardCounterInc4() { Count(4, kAimedKillsAward, {50, 200}); }
void AwardCounterInc5() { Count(5, kSpecialModeAward, {50, 100, 200}); }
void AwardCounterInc6() { Count(6, kGoodStagesAward, {10, 20, 50}); }
void AwardCounterInc7() { Count(7, kKillsAward, {1'000, 3'000, 5'000, 10'000}); }
// Adds the whole length, not one per chain: a chain of 5 raises the counter by 5. Lengths below 2
// don't count.
void AwardCounterAdd8(uint32_t length) {
  if (length >= 2) Count(8, kChainsAward, {1'000, 3'000}, length);
}
void AwardCounterInc9() { Count(9, kEventsAward, {20}); }

void AwardCheckScore(uint32_t score) {
  constexpr uint32_t kScores[] = {600'000, 800'000, 1'000'000, 2'000'000};
  // The number of limits that the score reaches, equality included: 800'000 gives 2, hence the
  // award kScoreAward + 1. Only this highest one is granted, not those below it.
  const auto reached = std::ranges::upper_bound(kScores, score) - kScores;
  if (reached > 0 && ModeIs7Kind0()) Grant(kScoreAward + int(reached) - 1, kNoticeOfScores);
}

// Has no check of the mode because AwardGrant makes it.
void AwardCheckCount(uint32_t count) { GrantReached(count, kWaysAward, {4, 8}); }

void AwardNoticeUpdate() {
  SpriteAnimUpdate(notice);
  if (SpriteAnimIsActive(notice) && SpriteAnimIsFinished(notice)) SpriteAnimClear(notice);
}
void AwardNoticeDraw() { SpriteAnimDraw(notice); }
void AwardNoticeClear() { SpriteAnimClear(notice); }
void AwardNoticeDestroy() { SpriteAnimDestroy(notice); }

}  // namespace title
