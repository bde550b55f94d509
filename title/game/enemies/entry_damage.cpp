/*
 * Works out what damage a stage entry takes in a frame, and bursts it when nothing remains.
 * StageEntryDamage resets the entry's hit state, then lets blasts, shots, the other player's hits,
 * the linked partner and the stage's record of what is gone write to frameDamage and killer in
 * that order, so a later source can replace the killer. The sum is then taken off remaining, and
 * the limit on locks follows it. Destroy shows the burst, may start a blast for linked entries,
 * and reports the kill before it marks the entry as gone.
 */
#include "title/game/enemies/entry_damage.h"

#include <algorithm>
#include <cmath>

#include "title/engine/effects/spawner.h"
#include "title/engine/math/random.h"
#include "title/engine/sound/sound.h"
#include "title/engine/world/collision.h"
#include "title/engine/world/collision_file.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/projection.h"
#include "title/game/display/radio_messages.h"
#include "title/game/display/score_display.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/entry_steps.h"
#include "title/game/enemies/partner_damage.h"
#include "title/game/scores/score.h"
#include "title/game/session/game_state.h"
#include "title/game/stages/stage_placement.h"
#include "title/game/stages/stage_work.h"
#include "title/game/weapons/blasts.h"
#include "title/game/weapons/shots.h"

namespace title {
namespace {

void DamageFromBlasts(StageWorldEntry& entry) {
  if (entry.kind == kFlare || entry.kind == kAlarmLamp) return;
  if (!entry.linkTarget || StageTableTestFlags(entry.kind, kKindIsHalf)) return;
  // The blast's group is the linkId of the entry that burst, as Destroy sets it, and it is
  // compared with this entry's linkTarget.
  const std::optional<int32_t> player = SkwvFindHit({entry.position, entry.hitRadius}, entry.linkTarget);
  if (!player) return;
  // A blast takes all that remains, so one is enough whatever the entry can stand.
  entry.frameDamage += entry.remaining;
  entry.killer = *player;
  if (entry.killer == PlayerGetIndex()) StageEventPost(entry, entry.remaining);
  entry.flags |= kEntryExploded;
  entry.lastHitPoint = entry.position;
}

void DamageFromShots(StageWorldEntry& entry) {
  const int32_t damage = StageObjTestShots(entry);
  if (damage <= 0) return;
  entry.frameDamage += damage;
  // lastShot was cleared at the start of the frame, so this relies on StageObjTestShots having set
  // it whenever it returns damage.
  entry.killer = entry.lastShot->player;
  if (entry.killer == PlayerGetIndex()) StageEventPost(entry, damage);
}

/// What he hits on his machine, he hits here.
void DamageFromOtherPlayer(StageWorldEntry& entry) {
  for (const EntryHit& hit : StageTaskGetWork()->partnersHits) {
    if (hit.entry != entry.id) continue;
    // Held between 0 and what remains: a hit of 500 on an entry with 300 left counts as 300, and a
    // negative one as 0.
    entry.frameDamage += std::min(std::max(hit.damage, 0), +entry.remaining);
    if (StageObjIsGone(entry)) entry.frameDamage += entry.remaining;
    entry.killer = 1 - PlayerGetIndex();
  }
}

/// What gives no credit is destroyed by its partner, and by nothing else.
void DamageFromPartner(StageWorldEntry& entry) {
  if (!(entry.placementFlags & kPlacementMinor)) return;
  const StageWorldEntry* const partner = StageObjFindByWord208(entry.linkId);
  // Assigns instead of adding, so what blasts and shots did before is dropped. The damage is 1
  // when the partner has switched and 0 otherwise, which is why this step comes after them.
  entry.frameDamage = partner && partner->flags & kEntrySwitched;
}

/// What is gone for the game goes now, unless a shot is about to destroy it.
void DamageFromState(StageWorldEntry& entry) {
  if (!StageObjIsGone(entry) || EntryFindFollower(entry)) return;
  entry.frameDamage += entry.remaining;
  // The credit goes to the other player, so Destroy makes no kill report for this one.
  entry.killer = PlayerGetIndex() ? 0 : 1;
}

/// Hits are counted in missiles: so much damage makes one.
void TakeDamage(StageWorldEntry& entry) {
  if (!entry.frameDamage) return;
  entry.damageTotal += entry.frameDamage;
  entry.remaining -= entry.frameDamage;
  if (entry.kind == kFlare || entry.placementFlags & kPlacementMinor) return;
  entry.tallyDamage += entry.frameDamage;
  // If a missile does 100, hits of 60, 30 and 40 give one tally at the third, and the 30 too many
  // are dropped. The last hit gives a tally even when it is smaller.
  if (entry.tallyDamage < Task22GetKindWord0(kShotMissile) && entry.remaining > 0) return;
  ScoreAddTally(entry.killer, true);
  entry.tallyDamage = 0;
}

/// It takes no more missiles than it needs.
void LimitLocks(StageWorldEntry& entry) {
  const int32_t missile = Task22GetKindWord0(kShotMissile);
  // Rounded up: with 250 left and 100 for each missile it takes 3. A missile without damage gives
  // 0 and avoids the division.
  const int32_t needed = missile ? entry.remaining / missile + (entry.remaining % missile != 0) : 0;
  // The limit only goes down here, and locks above it are let go.
  if (needed >= entry.lockLimit) return;
  entry.lockLimit = needed;
  entry.lockCount = std::min(+entry.lockCount, needed);
}

// How it bursts.

struct Burst {
  BurstKind kind;
  Vec3 position;
  bool isFree = false;  ///< moves by the current stage
};

const Constant<float> kProbeHeight{0x82001C30, 20}, kHighAboveGround{0x8201A114, 40};
const Constant<float> kBeamShipLift{0x82002380, 30}, kGroundLift{0x82001350, 15};

/// What brings it down doesn't always hit it.
Vec3 HitPlace(const StageWorldEntry& entry) {
  return entry.flags & (kEntryHit | kEntryExploded) ? entry.lastHitPoint : entry.position;
}

Burst BurstAboveGround(const StageWorldEntry& entry) {
  // The probe starts 20 above the entry, so a gap of more than 40 means that the entry is more
  // than 20 above the ground: at a height of 30 the gap is 50, and it bursts in the air.
  const Vec3 place = entry.position, probe = place + Vec3{0, kProbeHeight, 0};
  const float ground = CollideGroundHeight(probe);
  // Belongs to the height query just before, so no other collision test may come between them.
  const int32_t surface = CollideGetLastHitAttr();
  if (probe.y - ground > kHighAboveGround) return {kBurstInAir, HitPlace(entry)};
  const bool isBeamShip = entry.kind == kLightTower;
  if (surface & kSurfaceWater) return {isBeamShip ? kBurstOfBeamShipOnWater : kBurstOnWater, place};
  const BurstKind kind = isBeamShip ? kBurstOfBeamShip : kBurstOnGround;
  if (surface & kSurfaceEarth) return {kind, place};
  // On surfaces that are neither water nor earth the burst is raised, by 30 for kLightTower and by
  // 15 for the others.
  return {kind, place + Vec3{0, isBeamShip ? +kBeamShipLift : +kGroundLift, 0}};
}

// The kind in the traits is final except for kBurstOnGround, where the height and the surface
// below decide.
Burst BurstOf(const StageWorldEntry& entry) {
  const BurstKind kind = EntryTraitsOf(entry.kind).burst;
  const Vec3 hit = HitPlace(entry);
  switch (kind) {
    case kBurstOnGround:
      return BurstAboveGround(entry);
    case kBurstOfTurret:
      // Takes the spot that was hit but keeps the entry's own height.
      return {kind, {hit.x, entry.position.y, hit.z}};
    case kBurstOfCore:
      return {kind, hit};
    default:
      return {kind, entry.position, true};
  }
}

const Constant<float> kNoScale{0x82008960, 0.0001f}, kNear{0x8201A188, 350}, kFar{0x8200991C, 700};

Sound SoundOf(const StageWorldEntry& entry) {
  if (EntryTraitsOf(entry.kind).burst == kBurstOfTurret) return kSoundBlastOfTurret;
  float distance = Length(ViewProjectPoint(entry.position).point);
  // A larger scale brings the sound nearer: 600 away at a scale of 2 counts as 300, which is near.
  // A scale of almost 0 isn't used as a divisor.
  if (std::abs(entry.scale) >= kNoScale) distance /= entry.scale;
  return distance < kNear ? kSoundBlastNear : distance < kFar ? kSoundBlastMiddle : kSoundBlastFar;
}

/// Its blast reaches those that are linked to it.
bool HasBlast(const StageWorldEntry& entry) {
  if (entry.linkId <= 0 || entry.placementFlags & kPlacementMinor) return false;
  return !EntryTraitsOf(entry.kind).isBarrier && entry.kind != kAlarmLamp;
}

void Destroy(StageWorldEntry& entry) {
  const Burst burst = BurstOf(entry);
  SpawnCreate(burst.kind, burst.position, GameStateSpawnPosition(entry.position), burst.isFree ? -1 : 1);
  StagePlaySound(SoundOf(entry));
  if (HasBlast(entry)) {
    // The killer goes along with the blast, so DamageFromBlasts credits the same player with what
    // it destroys.
    SkwvSpawn({.center = entry.position,
               .group = entry.linkId,
               .player = entry.killer,
               .size = entry.itemValue,
               .facesCamera = burst.isFree});
    StagePlaySound(kSoundBlastSpreads);
  }
  if (GameStateTestFlag23() && entry.killer != -1 && !(entry.placementFlags & kPlacementMinor)) {
    ScorePopupAdd(entry.killer, entry.position, (entry.flags & kEntryStageRelative) != 0);
  }
  // Must come before the entry is marked as gone, because StageKillReport returns at once for
  // those that are.
  if (entry.killer == PlayerGetIndex()) StageKillReport(entry);
  StageObjStateGet(*StageTaskGetWork(), entry.id) = {.isGone = true, .damage = -1};
}

}  // namespace

void StageEntryDamage(StageWorldEntry& entry) {
  entry.flags &= ~(kEntryHit | kEntryExploded);
  entry.lastShot = nullptr;
  entry.killer = -1;
  entry.frameDamage = 0;
  // Without a matrix the entry takes no damage in this frame, but what the last frame left has
  // been cleared by now.
  if (!(entry.flags & kEntryHasMatrix)) return;
  DamageFromBlasts(entry);
  DamageFromShots(entry);
  DamageFromOtherPlayer(entry);
  DamageFromPartner(entry);
  DamageFromState(entry);
  TakeDamage(entry);
  LimitLocks(entry);
  if (entry.remaining <= 0) Destroy(entry);
}

void StageKillReport(StageWorldEntry& entry) {
  constexpr int32_t kKillsUntilCue = 10;
  // Keeps a kill from being reported twice, and leaves out one whose last shot came from another
  // player.
  if (StageObjIsGone(entry) || (entry.lastShot && entry.lastShot->player != PlayerGetIndex())) return;
  StageKillPost(entry);
  int32_t& left = StageTaskGetWork()->untilCue.kills;
  if (--left > 0) return;
  if (RandInt() % 2 == 0) MsgCuePickOf({Cue("U003047"), Cue("U003048")});
  // Set back even when the draw above said nothing, so the next chance comes ten kills later in
  // either case.
  left = kKillsUntilCue;
}

}  // namespace title
