// What is said over the radio in the stages.
#include <span>

#include "title/engine/sound/sound.h"
#include "title/engine/world/player_flight.h"
#include "title/game/display/radio_messages.h"
#include "title/game/stages/stage_progress.h"
#include "title/game/stages/stage_sound.h"

namespace title {
namespace {

/// One of the messages is said when the player has come so far.
struct CueRule {
  // Compared with PlayerGetProgress, unless it is kAfterLast.
  float progress;
  std::initializer_list<int32_t> cues;
};
// kAfterLast is a marker that is tested for equality, so -1 can't serve as a real distance.
constexpr float kAtOnce = 0, kAfterLast = -1;  ///< kAfterLast: when the message before is over

// Said in this order. StageRecord::openingCue counts them from 1, so that 0 can mean that the
// opening hasn't asked for any.
constexpr int32_t kOpeningCues[] = {Cue("S00C000"), Cue("S00C001"), Cue("S002000"), Cue("S003000")};

const Constant<float> kStage0First{0x82001D08, 600}, kStage0Second{0x820098F8, 1800};
// Rules are taken strictly in order. Here one of two messages is said at 300, S01C000 follows when
// that one is over, and S013001 waits for 1800. If S01C000 is still waiting for its turn at 1800,
// S013001 waits behind it.
constexpr CueRule kStage1[] = {{300, {Cue("S012000"), Cue("S013000")}},
                               {kAfterLast, {Cue("S01C000")}},
                               {1800, {Cue("S013001")}},
                               {kAfterLast, {Cue("S01C001")}}};
constexpr CueRule kStage2[] = {{300, {Cue("S022000")}}, {1800, {Cue("U013039")}}};
constexpr CueRule kStage3[] = {{300, {Cue("S033000")}},
                               {kAfterLast, {Cue("S03C001")}},
                               {kAfterLast, {Cue("S033001")}},
                               {1800, {Cue("U002041"), Cue("U002042"), Cue("U003084"), Cue("U003085")}},
                               {3000, {Cue("S032000")}}};
constexpr CueRule kStage4[] = {{1500, {Cue("S033000")}},
                               {kAfterLast, {Cue("S04C000")}},
                               {kAfterLast, {Cue("S033001")}},
                               {9000, {Cue("U002040"), Cue("U003083")}},
                               {15000, {Cue("S043000")}}};
constexpr CueRule kStage5[] = {{300, {Cue("S053000")}},
                               {1500, {Cue("U002038"), Cue("U002039"), Cue("U003081"), Cue("U003082")}},
                               {3000, {Cue("S05C002")}}};
constexpr CueRule kStages6And7[] = {{1500, {Cue("S07C001")}}, {kAfterLast, {Cue("S072000")}}, {3300, {Cue("S073000")}}};
constexpr CueRule kStage8[] = {{900, {Cue("S083000")}},
                               {1100, {Cue("U002031")}},
                               {2100, {Cue("S082000")}},
                               {3300, {Cue("U002043"), Cue("U003086")}}};
// The first four rules form a chain: one starts at once and three follow as the message before
// each ends. Distance matters again from 8000 on.
constexpr CueRule kStage9[] = {{kAtOnce, {Cue("S113000")}},    {kAfterLast, {Cue("S093000")}},
                               {kAfterLast, {Cue("S09C000")}}, {kAfterLast, {Cue("S092000")}},
                               {8000, {Cue("U01C007")}},       {13500, {Cue("S092001")}},
                               {kAfterLast, {Cue("S09C001")}}};
constexpr CueRule kStage10[] = {{300, {Cue("U002036"), Cue("U002037"), Cue("U003079"), Cue("U003080")}},
                                {1800, {Cue("S123000")}},
                                {kAfterLast, {Cue("S10C000")}}};
constexpr CueRule kStage11[] = {{300, {Cue("S112000")}}, {1500, {Cue("U012004")}}, {3000, {Cue("U012001")}}};
constexpr CueRule kStage12[] = {{kAtOnce, {Cue("S123000")}},
                                {kAfterLast, {Cue("S053000")}},
                                {kAfterLast, {Cue("S12C000")}},
                                {9000, {Cue("U013003")}},
                                {15000, {Cue("U01C008"), Cue("U013048")}}};
constexpr CueRule kStage13[] = {{300, {Cue("S133000")}},
                                {kAfterLast, {Cue("S00C002")}},
                                {1500, {Cue("S132000")}},
                                {2400, {Cue("S14C000")}},
                                {3600, {Cue("S05C002")}}};
constexpr CueRule kStage14[] = {
    {300, {Cue("S143000")}}, {kAfterLast, {Cue("S00C002")}}, {1800, {Cue("S14C000")}}, {3600, {Cue("S05C002")}}};
constexpr CueRule kStage15[] = {
    {300, {Cue("S152000")}}, {kAfterLast, {Cue("S153000")}}, {kAfterLast, {Cue("S15C002")}}};
constexpr CueRule kStage16[] = {{kAtOnce, {Cue("S162000")}}, {1800, {Cue("S193000")}}};
constexpr CueRule kStage17[] = {{300, {Cue("M063000")}}, {1500, {Cue("U002028")}}, {3000, {Cue("M052001")}}};
constexpr CueRule kStage19[] = {
    {kAtOnce, {Cue("S192000"), Cue("S192001")}}, {kAfterLast, {Cue("S192002")}}, {1800, {Cue("S193000")}}};
constexpr CueRule kStage22[] = {{kAtOnce, {Cue("S222000"), Cue("S223000")}}};

// The index is the stage number, so an empty entry has to stay in its place. Stage 0 is empty here
// because RulesOf answers for it before it looks at this table; 18, 20 and 21 have no rules.
constexpr std::span<const CueRule> kStageCues[] = {{},           kStage1,      kStage2,  kStage3,  kStage4,  kStage5,
                                                   kStages6And7, kStages6And7, kStage8,  kStage9,  kStage10, kStage11,
                                                   kStage12,     kStage13,     kStage14, kStage15, kStage16, kStage17,
                                                   {},           kStage19,     {},       {},       kStage22};

std::span<const CueRule> RulesOf(int32_t stage) {
  // Has to be static: the returned span points to this array, and the rules in it refer to their
  // lists of cues, so both must outlive the call.
  static const CueRule stage0[] = {{kStage0First, {Cue("U002032"), Cue("U002033"), Cue("U003075"), Cue("U003076")}},
                                   {kStage0Second, {Cue("S003002")}},
                                   {kAfterLast, {Cue("S00C002")}}};
  if (stage == 0) return stage0;
  // Stages from 23 on lie behind the table and get no rules, so nothing is said in them.
  return stage < std::ssize(kStageCues) ? kStageCues[stage] : std::span<const CueRule>();
}

// When nothing has been said yet, this counts as over. A kAfterLast rule therefore can't get stuck
// for want of a message before it.
bool IsLastCueOver(const StageRecord& record) { return record.lastCue == kNoCue || !MsgCueIsPlaying(record.lastCue); }

}  // namespace

// Counts rules, not the messages to choose from: stage 1 gives 4, though it names five cues.
int32_t StageCueCount(int32_t stage) { return int32_t(RulesOf(stage).size()); }

void StageRecUpdateCues(StageRecord& record) {
  // Update in stage_progress.cpp clears this flag before it runs the phase. If the phase sets it,
  // the cues wait for a later update.
  if (record.hasAdvanced) return;
  // The first one starts with a scene, and the others follow it.
  while (record.openingCue > 0 && record.openingCue <= std::ssize(kOpeningCues) &&
         (record.openingCue == 1 || IsLastCueOver(record))) {
    // The count starts at 1, hence the - 1: openingCue 1 posts the first entry and becomes 2.
    // After the fourth it is 5, which ends the loop for good.
    StageCuePost(record, kOpeningCues[record.openingCue++ - 1]);
  }
  const std::span<const CueRule> rules = RulesOf(record.stage);
  // stageCue is the next rule to be said and stays in the record between updates, so a rule isn't
  // repeated. Several can be due in one call: in stage 5, a player who is at 1600 with stageCue 0
  // gets the rules for 300 and 1500, and the one for 3000 stays.
  while (record.stageCue < std::ssize(rules)) {
    const CueRule& rule = rules[record.stageCue];
    const bool holds = rule.progress == kAfterLast ? IsLastCueOver(record) : PlayerGetProgress() >= rule.progress;
    // A rule that doesn't hold yet blocks those after it, even if their distance has been reached.
    if (!holds) return;
    StageCuePostOneOf(record, rule.cues);
    ++record.stageCue;
  }
}

}  // namespace title
