/*
 * Gathers what one player's machine tells the other after a frame, and applies what arrives from
 * there. PartnerLinkTell reads the player's state into a message, and PartnerLinkTake sorts an
 * incoming one: some parts count however late they come, the rest only if no newer message was
 * taken. A question taken from one message is kept here and answered in those told afterwards.
 * There are two players, so the partner's index is 1 minus the own one.
 */
#include "title/game/flow/partner_link.h"

#include <algorithm>
#include <cstring>

#include "title/game/player/player.h"
#include "title/game/player/player_record.h"
#include "title/game/scores/record_tables.h"
#include "title/game/session/game_record.h"
#include "title/game/session/game_state.h"
#include "title/game/session/mode_record.h"
#include "title/game/session/record_sync.h"
#include "title/game/session/stats_exchange.h"

namespace title {
namespace {

constexpr int32_t kLongestDelay = 600;  ///< of a message, in frames

// Stays until a message that isn't late replaces it, so the answer is repeated in each message
// told and may get lost on the way now and then.
int32_t partnersQuestion = -1;

// The frame count goes along as the stamp by which PartnerLinkTake puts messages in order. The
// third axis of the stick changes its sign: a control of 1 is told as -1.
PartnerFlight TellFlight() {
  const PlayerRecord& player = PlayerCurrent();
  return {.travelled = player.travelled,
          .step = player.move,
          .attitude = player.attitude,
          .distance = player.progressDistance,
          .progress = player.progress,
          .stage = GameStateGetStage(),
          .icons = GameStateGetLevel(),
          .stamp = GameRecordGetFrames(),
          .stick = {player.controlLateral, player.controlVertical, -player.controlThird},
          .throttle = player.throttle,
          .shield = player.shield,
          .stock = player.stock};
}

// The figures come from another machine and may be anything, so each is cut to the limit of its
// kind before it enters the partner's record. They are unsigned and need no lower limit.
void TakeScores(const PartnerScores& partners) {
  ScoreRecord& score = PlayerGetSubRecord(1 - PlayerGetIndex());
  score.total = std::min(partners.total, kMostPoints);
  score.stageScore = std::min(partners.stageScore, kMostPoints);
  score.kills = std::min(partners.kills, kMaxKills);
  score.stageKills = std::min(partners.stageKills, kMaxKills);
  score.bestChain = std::min(partners.bestChain, kMaxKills);
  score.stageTargets = std::min(partners.stageTargets, kMaxKills);
}

/// What the game shows of him.
void TakePlayer(const PartnerMessage& partners) {
  const int partner = 1 - PlayerGetIndex();
  // The name may arrive without a closing zero. Seven of its eight bytes go into nine zeroed ones,
  // so the copy always ends.
  char name[sizeof partners.name + 1] = {};
  std::memcpy(name, partners.name, sizeof partners.name - 1);
  PlayerSetName(partner, name);
  PlayerSetAircraftChoice(partner, partners.aircraft);
  PlayerSetVariantChoice(partner, partners.variant);
  TakeScores(partners.scores);
}

}  // namespace

PartnerMessage PartnerLinkTell() {
  const ScoreRecord& score = PlayerGetSubRecord(kCurrentPlayer);
  PartnerMessage message{.announced = PartnerGetAnnounced(),
                         .mode = FlowGetMode(),
                         .aircraft = PlayerGetAircraftChoice(),
                         .variant = PlayerGetVariantChoice(),
                         .flight = TellFlight(),
                         .progress = PartnerOwnProgress(),
                         .scores = {.total = score.total,
                                    .stageScore = score.stageScore,
                                    .kills = score.kills,
                                    .stageKills = score.stageKills,
                                    .bestChain = score.bestChain,
                                    .stageTargets = score.stageTargets},
                         .event = EventGetStatus(),
                         .hits = StageHitsTell(),
                         .records = RecordSyncTellMessage(),
                         .question = StatsExchangeGetQuestion()};
  // Copies at most seven characters; the eighth keeps the zero it was initialised with.
  std::strncpy(message.name, PlayerGetName(PlayerGetIndex()), sizeof message.name - 1);
  if (partnersQuestion != -1) {
    message.answered = partnersQuestion;
    message.answer = StatsExchangeAnswer(partnersQuestion);
  }
  return message;
}

void PartnerLinkTake(const PartnerMessage& partners, bool leads) {
  // Records and answers are taken before the test for lateness, because they aren't replaced by a
  // newer message as a position or a score is.
  RecordSyncTakeMessage(partners.records);
  StatsExchangeTakeAnswer(partners.answered, partners.answer);
  // Has to be read before PartnerTell hands over the new flight, since StageHitsTake below needs
  // the stamp before this one.
  const uint32_t last = PartnerGetFlight().stamp;
  // The difference is taken unsigned and then read as signed, so it also holds when the counter
  // wraps. After stamp 21, stamp 20 gives -1 and is late. After 1'000'000, stamp 22 gives
  // -999'978, far beyond kLongestDelay, and counts as a new start. The same stamp again gives 0
  // and is taken a second time.
  const auto age = static_cast<int32_t>(partners.flight.stamp - last);
  // A later one may have overtaken it. But it isn't late if the partner counts anew.
  if (PartnerGetSession().isReady && age < 0 && age >= -kLongestDelay) return;

  PartnerSession session{.isReady = true,
                         .isLedHere = leads,
                         .announced = partners.announced,
                         .mode = partners.mode,
                         .aircraft = partners.aircraft,
                         .variant = partners.variant};
  // The partner counts as playing along only with both bits set and the game-over bit clear.
  session.isAlone = !session.Has(kPartnerBeginsGame) || !session.Has(kPartnerCanPlay) || session.Has(kPartnerGameOver);
  PartnerTell(session, partners.flight);
  PartnerTellProgress(partners.progress);
  EventTakePartners(partners.event);
  if (GameStateCheckTask31Gate()) StageHitsTake(partners.hits, last);
  partnersQuestion = partners.question;
  if (!FlowTask31AllHave(kPartnerPlays)) return;  // after the game his last figures hold
  TakePlayer(partners);
  StatsExchangeStart();
}

}  // namespace title
