/*
 * Keeps a partner's aircraft beside the player from what his machine tells. PlayerPartnerStep runs
 * on the session: it lets him in or out and starts his fall. While he follows,
 * PlayerFollowParticipant smooths the distance he tells, turns it into an offset from the player,
 * and pushes him clear. That offset is kept in the record and carries over from frame to frame, so
 * whatever moves him has to change it along with the position. A nonzero statusBits means that he
 * is in the game.
 */
#include "title/game/player/partner.h"

#include <algorithm>
#include <cmath>

#include "title/engine/math/math.h"
#include "title/engine/sound/sound.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/stage_place.h"
#include "title/engine/world/view.h"
#include "title/game/actors/actor.h"
#include "title/game/display/radio_messages.h"
#include "title/game/player/aircraft_banks.h"
#include "title/game/player/player.h"
#include "title/game/player/player_steps.h"
#include "title/game/session/game_state.h"
#include "title/game/session/stage_record.h"

namespace title {
namespace {

constexpr float kFollowPart = 0.3f, kOffsetPart = 0.1f;  ///< of the way to what is told
constexpr float kPitchPart = 0.5f;
// Compared exactly, which works because the same constant is stored. PlayerStartFollowing puts it
// into travelled.z.
constexpr float kUnknownTravel = -1e6f;  ///< the first place that he tells holds
constexpr int32_t kMostMissed = 60;      ///< frames that are made up for

// Where he stays, from the player.
constexpr float kViewMargin = 2, kFarthest = 60, kFarthestInStage = 30;

constexpr float kAnchorRadius = 2;  ///< in parts of the aircraft's
constexpr float kSamePlace = 0.0001f;

constexpr float kJoinsAside = 20, kJoinsBehind = 30;  ///< the player: the second one on the right
constexpr uint32_t kActorParts =
    kActorExhausts | kActorTrails | kActorEmitters | kActorPointEffects | kActorPartObjects | kActorLaunches;

bool Joins(const PartnerSession& session) {
  return session.Has(kPartnerCanPlay) && session.Has(kPartnerMayJoin) && !session.Has(kPartnerMayNotJoin) &&
         !GameStateTestFlag30();
}

// The aircraft and variant have to be chosen before the banks are acquired and the record is set
// up. The offset is moved back only after PlayerSetUp, on top of what that leaves; behind is
// towards positive z.
void Join(PlayerRecord& partner, const PartnerSession& session) {
  partner.statusBits = kStatusPlays;
  PlayerSetAircraftChoice(partner.index, session.aircraft);
  PlayerSetVariantChoice(partner.index, session.variant);
  AircraftBanksAcquire();
  PlayerSetUp(partner);
  partner.partnerOffset.z += kJoinsBehind;
  if (partner.actorHandle) {
    ActorReset(partner.actorHandle, partner.actorKind, PlayerVariantWordOf(partner.variantChoice), 0);
    ActorSetFlags(partner.actorHandle, kActorParts);
  }
  MsgCuePickOf({Cue("U00C000"), Cue("U002000"), Cue("U003000")});
  ScoreBump100(kCurrentPlayer);
}

void Leave(PlayerRecord& partner) {
  partner.flags &= ~kPlayerShown;
  // From here on PlayerPartnerStep passes him by until Joins lets him in again.
  partner.statusBits = 0;
  ActorReleaseAll(partner.actorHandle);
  PlayerRelease(partner);
}

// The order matters, since a session can have several of these at once: being out counts before
// falling, and falling before the special mode.
PartnerStatus StatusOf(const PlayerRecord& partner, const PartnerSession& session) {
  if (!partner.statusBits) return kPartnerAway;
  if (session.Has(kPartnerGameOver)) return kPartnerOut;
  if (session.Has(kPartnerIsFalling)) return kPartnerFalls;
  if (session.Has(kPartnerUsesSpecialMode)) return kPartnerSpecialMode;
  return session.isAlone ? kPartnerAway : kPartnerFlies;
}

/// Between what he was expected to cover and what he tells.
Vec3 PredictTravel(PlayerRecord& partner, const PartnerFlight& flight) {
  // The signed result makes an older stamp negative, and the clamp below then treats it as one
  // frame.
  const auto frames = static_cast<int32_t>(flight.stamp - partner.partnerStamp);
  partner.partnerStamp = flight.stamp;
  const Vec3 told = flight.travelled + flight.step;
  if (partner.travelled.z == kUnknownTravel) return told;
  // Forward is towards negative z, so of the two places this starts from the one that is farther
  // back.
  const Vec3 expected = flight.step + (flight.travelled.z > partner.travelled.z ? flight.travelled : partner.travelled);
  // No newer message has come, so his last one is carried on by one more step.
  if (frames == 0) return Vec3Lerp(told + flight.step, expected, kFollowPart);
  // A message 4 frames after the last one means 3 missed, and what he tells is taken back by three
  // of his steps. The limit keeps a long silence from giving a huge leap.
  const auto missed = static_cast<float>(std::clamp(frames, 1, kMostMissed) - 1);
  return Vec3Lerp(expected, told - flight.step * missed, kFollowPart);
}

Vec3 WantedOffset(const PlayerRecord& partner, const PlayerRecord& player, const PartnerFlight& flight) {
  const bool isResultShown = StageRecResultActive();
  // If both are in stages with this byte set, their true distance is used, without the limits of
  // the view.
  if (!isResultShown && GameStateGetStageByte() && GameStateGetStageByte(flight.stage)) {
    return partner.travelled - player.travelled;
  }
  // Otherwise he keeps his place beside the player and drifts by the difference of their moves;
  // only the height comes from what both have travelled.
  Vec3 offset = partner.partnerOffset + flight.step - player.move;
  offset.y = partner.travelled.y - player.travelled.y;
  // Half the width of the view at his depth, plus the margin. At 30 away with a field of 60
  // degrees that is 17.3 + 2, so he may be 19.3 to the side.
  const auto edge = [&](float fieldOfView) { return std::tan(fieldOfView / 2) * std::abs(offset.z) + kViewMargin; };
  const float width = edge(ViewGetFovX()), height = edge(ViewGetFovY());
  offset.x = std::clamp<float>(offset.x, -width, width);
  offset.y = std::clamp<float>(offset.y, -height, height);
  const float depth = isResultShown ? kFarthest : kFarthestInStage;
  // The player's own fall must not drag him along in depth, so the limit is lifted meanwhile.
  if (player.mode != PlayerMode::Falls) offset.z = std::clamp<float>(offset.z, -depth, depth);
  return offset;
}

/// Pushes him out of a sphere around the player. `way` leads from its middle to him.
void KeepClear(PlayerRecord& partner, const Vec3& way, float radius) {
  const float distance = Length(way);
  if (distance >= radius) return;
  // Closer than 0.01 the way gives no usable direction, so he is moved 1 to the right. Otherwise
  // the push ends exactly on the sphere: with a radius of 4 and a distance of 3 it is a third of
  // the way, 1 long.
  const Vec3 push = distance * distance < kSamePlace ? Vec3{1, 0, 0} : way * ((radius - distance) / distance);
  // Both have to move, or the next frame would start again from the place he was pushed out of.
  partner.partnerOffset += push;
  partner.position += push;
}

}  // namespace

void PlayerPartnerStep(PlayerRecord& partner, const PartnerSession& session, const PartnerFlight& flight) {
  if (!partner.statusBits && Joins(session)) Join(partner, session);
  if (!partner.statusBits) return;
  if (!session.Has(kPartnerCanPlay)) Leave(partner);
  partner.throttle = flight.throttle;
  partner.stock = flight.stock;

  const PartnerStatus status = StatusOf(partner, session);
  // Only the change starts a fall. His machine may go on telling it after PlayerDestroyedStep has
  // finished, and without this test he would fall again from IsLost.
  if (status == kPartnerFalls && partner.sessionStatus != kPartnerFalls) {
    partner.mode = PlayerMode::Falls;
    if (partner.stock < 2) {
      MsgCuePickOf({Cue("U00C016"), Cue("U002009"), Cue("U002010"), Cue("U003006")});
    } else {
      MsgCuePickOf({Cue("U00C018"), Cue("U002011"), Cue("U003007")});
    }
  }
  partner.sessionStatusPrev = partner.sessionStatus;
  partner.sessionStatus = status;
}

void PlayerStartFollowing(PlayerRecord& partner) {
  partner.partnerOffset = {partner.index == 0 ? -kJoinsAside : kJoinsAside, 0, 0};
  partner.position = PlayerCurrent().position + partner.partnerOffset;
  partner.travelled.z = kUnknownTravel;
}

void PlayerTakePartnersPlace(PlayerRecord& player, const PartnerFlight& partner) {
  player.travelled = partner.travelled;
  player.progressDistance = partner.distance;
  player.progress = partner.progress;
}

void PlayerFollowParticipant(PlayerRecord& partner, const PartnerFlight& flight) {
  const PlayerRecord& player = PlayerCurrent();
  // Has to come first, because WantedOffset reads the travelled distance set here.
  partner.travelled = PredictTravel(partner, flight);
  const float part = StageRecResultActive() ? kFollowPart : kOffsetPart;
  partner.partnerOffset = Vec3Lerp(partner.partnerOffset, WantedOffset(partner, player, flight), part);
  partner.position = player.position + partner.partnerOffset;
  const float radius = partner.flight.separationRadius;
  KeepClear(partner, partner.position - player.position, radius + player.flight.separationRadius);
  // The first push may have moved him, so the way is worked out again, this time to his anchor and
  // with a wider sphere.
  KeepClear(partner, partner.position + flight.anchor - player.position, radius * kAnchorRadius + 1);

  partner.attitude = flight.attitude;
  partner.attitude.x *= kPitchPart;
  partner.drawPosition = partner.position;
  partner.drawAttitude = partner.attitude;
}

// Leaves separationCorrection untouched if the two are far enough apart in height or distance, or
// too close for a direction.
void PlayerSeparateFromPartner(PlayerRecord& player, const Vec3& move, const Vec3& anchor) {
  const Vec3 way = PlayerPartner().position + anchor - player.position;
  const float radius = kAnchorRadius * player.flight.separationRadius, reach = std::sqrt(radius * radius + 1);
  const float distance = Length(way), heightLeft = player.flight.separationHeight - std::abs(way.y);
  if (heightLeft < 0 || distance * distance < kSamePlace || distance >= reach) return;

  // Points away from the partner and is as long as the part of reach that is missing. The height
  // is then replaced by a share of what is left of separationHeight.
  Vec3 push = way * (-(reach - distance) / distance);
  push.y = -way.y / distance * heightLeft;
  if (std::abs(move.x + push.x) < std::abs(way.x) + radius) {
    // Cancels the sideways move and sets the player at the radius. With a radius of 3, way.x of 2
    // and move.x of 0.5 this gives -1.5; the move becomes -1 and leaves 3 between them.
    push.x = -std::copysign(radius - std::abs(way.x), way.x) - move.x;
  }
  // A move that already leads away faster than the push needs no help in height.
  if (std::abs(move.y) > std::abs(push.y) && (move.y < 0) == (push.y < 0)) push.y = 0;
  player.separationCorrection = push;
}

}  // namespace title
