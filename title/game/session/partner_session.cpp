/*
 * Keeps what the partner's machine tells and what this one announces to it. PartnerJoin opens the
 * shared game, then PartnerTell and PartnerTellProgress replace the stored state, with limits on
 * numbers that the game reads through the getters. The player's own announcements gather in a
 * separate set of bits, apart from those in the session, which are the partner's.
 */
#include "title/game/session/partner_session.h"

#include <algorithm>
#include <cmath>

#include "title/game/session/game_state_record.h"

namespace title {
namespace {

// What an aircraft can't exceed: metres, metres a frame, radians.
constexpr float kFarthest = 1e6f, kFastest = 1000, kAnyAngle = 100;
constexpr float kFarthestAnchor = 1000;
constexpr int32_t kMostAircraft = 99;
constexpr int32_t kLongestGame = 100 * 60 * 60 * 60;  ///< frames

PartnerSession session;
PartnerFlight flight;
SharedProgress progress, ownProgress;
uint32_t announced;

/// 0 for what isn't a number.
float Bound(float value, float limit) { return std::isnan(value) ? 0 : std::clamp(value, -limit, limit); }
// Each axis is bounded on its own, which can turn a vector: {2e6, 1, 0} with a limit of 1e6
// becomes {1e6, 1, 0}. NaN on one axis zeroes just that axis; std::clamp alone would let it
// through.
Vec3 Bound(const Vec3& value, float limit) {
  return {Bound(value.x, limit), Bound(value.y, limit), Bound(value.z, limit)};
}

}  // namespace

void PartnerJoin(bool isHis) {
  gameState.isForTwo = true;
  gameState.isPartners = isHis;
  // No announcements are known yet, so FlowTask31AllHave stays false until PartnerTell brings a
  // session with kPartnerCanPlay.
  session = {.isReady = true};
  flight = {};
  progress = ownProgress = {};
  FlowSetTask31Flags(kPartnerCanPlay);
}

void PartnerTell(const PartnerSession& newSession, const PartnerFlight& told) {
  session = newSession;
  flight = {.travelled = Bound(told.travelled, kFarthest),
            .step = Bound(told.step, kFastest),
            .attitude = Bound(told.attitude, kAnyAngle),
            .anchor = Bound(told.anchor, kFarthestAnchor),
            .distance = Bound(told.distance, kFarthest),
            .progress = Bound(told.progress, kFarthest),
            .stage = std::clamp(told.stage, 0, kStageCount - 1),
            .icons = told.icons,
            .stamp = told.stamp,
            .stick = Bound(told.stick, 1),
            .throttle = Bound(told.throttle, 1),
            .shield = std::max(told.shield, 0),
            .stock = std::clamp(told.stock, 0, kMostAircraft)};
}

void PartnerTellProgress(const SharedProgress& partners) {
  constexpr int32_t kWays = 3;
  progress = partners;
  progress.way = std::clamp(partners.way, 0, kWays - 1);
  progress.playFrames = std::clamp(partners.playFrames, 0, kLongestGame);
  StageSteps& steps = progress.steps;
  // The highest valid index, not the count. restart may also be -1, one below the first index.
  const int32_t last = std::size(steps.steps) - 1;
  steps.first = std::min<int32_t>(steps.first, last);
  steps.restart = std::clamp<int32_t>(steps.restart, -1, last);
  for (auto& step : steps.steps) step.stage = std::min<int32_t>(step.stage, kStageCount - 1);
}
SharedProgress& PartnerOwnProgress() { return ownProgress; }

// The default session isn't ready, so Has turns false for every bit and isAlone is true again. The
// last flight and progress stay readable.
void PartnerLeave() { session = {}; }

uint32_t PartnerGetAnnounced() { return announced; }

const PartnerSession& PartnerGetSession() { return session; }
const PartnerFlight& PartnerGetFlight() { return flight; }
const SharedProgress& PartnerGetProgress() { return progress; }
// One matching bit is enough: asked for kPartnerPlays | kPartnerGameOver, it is true with either.
// Asking for 0 gives false.
bool FlowTask31AllHave(uint32_t announcements) {
  return gameState.isForTwo && session.Has(kPartnerCanPlay) && session.Has(announcements);
}
void FlowSetTask31Flags(uint32_t announcements) { announced |= announcements; }
void FlowClearTask31Flags(uint32_t announcements) { announced &= ~announcements; }

}  // namespace title
