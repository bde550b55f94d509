// What is said over the radio in the stages.
#include <span>

#include "title/engine/world/player_flight.h"
#include "title/game/display/radio_messages.h"
#include "title/game/stages/stage_progress.h"
#include "title/game/stages/stage_sound.h"

namespace title {
namespace {

/// One of the messages is said when the player has come so far.
struct CueRule {
  float progress;
  std::initializer_list<int32_t> cues;
};
constexpr float kAtOnce = 0, kAfterLast = -1;  ///< kAfterLast: when the message before is over

constexpr int32_t kOpeningCues[] = {0x53004300, 0x53004301, 0x53003200, 0x53003300};

constexpr CueRule kStage0[] = {
    {600, {0x55003220, 0x55003221, 0x5500334B, 0x5500334C}}, {1800, {0x53003302}}, {kAfterLast, {0x53004302}}};
constexpr CueRule kStage1[] = {
    {300, {0x53013200, 0x53013300}}, {kAfterLast, {0x53014300}}, {1800, {0x53013301}}, {kAfterLast, {0x53014301}}};
constexpr CueRule kStage2[] = {{300, {0x53023200}}, {1800, {0x55013327}}};
constexpr CueRule kStage3[] = {{300, {0x53033300}},
                               {kAfterLast, {0x53034301}},
                               {kAfterLast, {0x53033301}},
                               {1800, {0x55003229, 0x5500322A, 0x55003354, 0x55003355}},
                               {3000, {0x53033200}}};
constexpr CueRule kStage4[] = {{1500, {0x53033300}},
                               {kAfterLast, {0x53044300}},
                               {kAfterLast, {0x53033301}},
                               {9000, {0x55003228, 0x55003353}},
                               {15000, {0x53043300}}};
constexpr CueRule kStage5[] = {
    {300, {0x53053300}}, {1500, {0x55003226, 0x55003227, 0x55003351, 0x55003352}}, {3000, {0x53054302}}};
constexpr CueRule kStages6And7[] = {{1200, {0x53074301}}, {kAfterLast, {0x53073200}}, {3000, {0x53073300}}};
constexpr CueRule kStage8[] = {
    {300, {0x53083300}}, {1200, {0x5500321F}}, {2400, {0x53083200}}, {3600, {0x5500322B, 0x55003356}}};
constexpr CueRule kStage9[] = {{kAtOnce, {0x530B3300}},    {kAfterLast, {0x53093300}}, {kAfterLast, {0x53094300}},
                               {kAfterLast, {0x53093200}}, {9000, {0x55014307}},       {15000, {0x53093201}},
                               {kAfterLast, {0x53094301}}};
constexpr CueRule kStage10[] = {
    {300, {0x55003224, 0x55003225, 0x5500334F, 0x55003350}}, {1800, {0x530C3300}}, {kAfterLast, {0x530A4300}}};
constexpr CueRule kStage11[] = {{300, {0x530B3200}}, {1500, {0x55013204}}, {3000, {0x55013201}}};
constexpr CueRule kStage12[] = {{kAtOnce, {0x530C3300}},
                                {kAfterLast, {0x53053300}},
                                {kAfterLast, {0x530C4300}},
                                {9000, {0x55013303}},
                                {15000, {0x55014308, 0x55013330}}};
constexpr CueRule kStage13[] = {
    {300, {0x530D3300}}, {kAfterLast, {0x53004302}}, {1500, {0x530D3200}}, {2400, {0x530E4300}}, {3600, {0x53054302}}};
constexpr CueRule kStage14[] = {
    {300, {0x530E3300}}, {kAfterLast, {0x53004302}}, {1800, {0x530E4300}}, {3600, {0x53054302}}};
constexpr CueRule kStage15[] = {{300, {0x530F3200}}, {kAfterLast, {0x530F3300}}, {kAfterLast, {0x530F4302}}};
constexpr CueRule kStage16[] = {{kAtOnce, {0x53103200}}, {1800, {0x53133300}}};
constexpr CueRule kStage17[] = {{300, {0x4D063300}}, {1500, {0x5500321C}}, {3000, {0x4D053201}}};
constexpr CueRule kStage19[] = {{kAtOnce, {0x53133200, 0x53133201}}, {kAfterLast, {0x53133202}}, {1800, {0x53133300}}};
constexpr CueRule kStage22[] = {{kAtOnce, {0x53163200, 0x53163300}}};

constexpr std::span<const CueRule> kStageCues[] = {kStage0,      kStage1,      kStage2,  kStage3,  kStage4,  kStage5,
                                                   kStages6And7, kStages6And7, kStage8,  kStage9,  kStage10, kStage11,
                                                   kStage12,     kStage13,     kStage14, kStage15, kStage16, kStage17,
                                                   {},           kStage19,     {},       {},       kStage22};

bool IsLastCueOver(const StageRecord& record) { return record.lastCue == kNoCue || !MsgCueIsPlaying(record.lastCue); }

}  // namespace

void StageRecUpdateCues(StageRecord& record) {
  if (record.hasAdvanced) return;
  // The first one starts with a scene, and the others follow it.
  while (record.openingCue > 0 && record.openingCue <= std::ssize(kOpeningCues) &&
         (record.openingCue == 1 || IsLastCueOver(record))) {
    StageCuePost(record, kOpeningCues[record.openingCue++ - 1]);
  }
  if (record.stage >= std::ssize(kStageCues)) return;
  const std::span<const CueRule> rules = kStageCues[record.stage];
  while (record.stageCue < std::ssize(rules)) {
    const CueRule& rule = rules[record.stageCue];
    const bool holds = rule.progress == kAfterLast ? IsLastCueOver(record) : PlayerGetProgress() >= rule.progress;
    if (!holds) return;
    StageCuePostOneOf(record, rule.cues);
    ++record.stageCue;
  }
}

}  // namespace title
