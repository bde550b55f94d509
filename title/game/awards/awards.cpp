#include "title/game/awards/awards.h"

#include <algorithm>
#include <initializer_list>

#include "title/engine/sound/sound.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/game/awards/award_tables.h"
#include "title/game/saves/options_record.h"
#include "title/game/session/game_kind.h"

namespace title {
namespace {

constexpr uint32_t kNoticeLayout = 0x2001A;
const Constant<float> kNoticeLayer{0x8200172C, 18};
const Constant<const char*> kNotices[] = {{0x82001748, "notice_0"}, {0x8200173C, "notice_1"}, {0x82001730, "notice_2"}};

Sprite notice;

void AwardNoticeShow(int kind) {
  SpriteAnimCreateSimple(notice, kNoticeLayout, kNoticeLayer);
  SpriteAnimSetAnim(notice, kNotices[std::clamp(kind, 0, int(std::size(kNotices)) - 1)]);
  SndPlayWhilePaused(kSoundAwardEarned);
}

bool IsAward(int award) { return award >= 0 && award < kAwardCount; }
uint32_t BitOf(int award) { return 1u << award % 32; }

/// However many points it takes.
constexpr int kNoticeOfScores = 0;

void Grant(int award, int noticeKind) {
  OptionsRecord record = OptGetRecord();
  u32& awards = record.awards[award / 32];
  if (awards & BitOf(award)) return;
  awards = awards | BitOf(award);
  OptSetRecord(record);
  AwardNoticeShow(noticeKind);
}

struct Threshold {
  uint32_t count;
  int award;
};

/// Counts what happens in normal games, and grants all awards that it is enough for.
void Count(int counter, std::initializer_list<Threshold> thresholds, uint32_t amount = 1) {
  if (!ModeIs7Kind0()) return;
  OptionsRecord record = OptGetRecord();
  const uint32_t count = record.counters[counter] + amount;
  record.counters[counter] = count;
  OptSetRecord(record);
  for (const auto& [enough, award] : thresholds) {
    if (count >= enough) AwardGrant(award);
  }
}

}  // namespace

bool AwardIsSet(int award) { return IsAward(award) && OptGetRecord().awards[award / 32] & BitOf(award); }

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

void AwardCounterInc0() { Count(0, {{1, 0}, {3, 1}, {5, 2}, {10, 3}}); }
void AwardCounterInc1() { Count(1, {{1, 4}, {3, 5}, {5, 6}}); }
void AwardCounterInc2() { Count(2, {{1, 7}, {5, 8}, {10, 9}}); }
void AwardCounterInc3() { Count(3, {{2'000, 10}, {5'000, 11}}); }
void AwardCounterInc4() { Count(4, {{50, 13}, {200, 14}}); }
void AwardCounterInc5() { Count(5, {{50, 16}, {100, 17}, {200, 18}}); }
void AwardCounterInc6() { Count(6, {{10, 19}, {20, 20}, {50, 21}}); }
void AwardCounterInc7() { Count(7, {{1'000, 22}, {3'000, 23}, {5'000, 24}, {10'000, 25}}); }
void AwardCounterAdd8(uint32_t length) {
  if (length >= 2) Count(8, {{1'000, 32}, {3'000, 33}}, length);
}
void AwardCounterInc9() { Count(9, {{20, 34}}); }

void AwardCheckScore(uint32_t score) {
  constexpr Threshold kScores[] = {{2'000'000, 29}, {1'000'000, 28}, {800'000, 27}, {600'000, 26}};
  const Threshold* best = std::ranges::find_if(kScores, [=](const Threshold& band) { return score >= band.count; });
  if (best != std::end(kScores) && ModeIs7Kind0()) Grant(best->award, kNoticeOfScores);
}

void AwardCheckCount(uint32_t count) {
  if (count >= 4) AwardGrant(30);
  if (count >= 8) AwardGrant(31);
}

void AwardNoticeUpdate() {
  SpriteAnimUpdate(notice);
  if (SpriteAnimIsActive(notice) && SpriteAnimIsFinished(notice)) SpriteAnimClear(notice);
}
void AwardNoticeDraw() { SpriteAnimDraw(notice); }
void AwardNoticeClear() { SpriteAnimClear(notice); }
void AwardNoticeDestroy() { SpriteAnimDestroy(notice); }

}  // namespace title
