/*
 * Picks the entries that the player has aimed at and keeps a mark on each while it holds.
 * EntryMarkerUpdate drives this for one entry: EntryScreenPick may mark it, StaysMarked judges the
 * mark, then ShowMark draws it or its state is cleared. What passes from one call to the next
 * lives in the entry: flags, lockLimit, lockCount, markerTime, pointIndex and marker.
 */
#include "title/game/weapons/lock_on.h"

#include <algorithm>

#include "title/engine/core/display.h"
#include "title/engine/core/frame_timing.h"
#include "title/engine/world/collision.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/projection.h"
#include "title/engine/world/view.h"
#include "title/game/awards/option_queries.h"
#include "title/game/display/markers.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/entry_steps.h"
#include "title/game/player/player.h"
#include "title/game/session/game_state.h"
#include "title/game/session/stage_record.h"
#include "title/game/weapons/shots.h"

namespace title {
namespace {

constexpr int32_t kMostMissiles = 3, kEndOfPoints = -1;
constexpr size_t kMostPoints = 10;
const Constant<float> kLeastDistance{0x82001FE0, 10};  ///< ahead of the player
const Constant<float> kWideAim{0x8201A138, 48}, kNarrowAim{0x8200597C, 8};
const Constant<float> kPerHeight{0x82013D74, 0.0013888889f};
const Constant<float> kMarkSeconds{0x82001998, 6};
const Constant<float> kMarkGain{0x8200238C, 1.5f};

Sphere Place(const StageWorldEntry& entry, const MarkerPointDef& point) {
  return {entry.position + entry.matrix.TransformVector(point.position), point.radius * entry.scale};
}

// Rounds up: 250 remaining with a damage of 100 gives 2 and a rest, so 3. A damage of zero gives 0
// instead of a division by zero, and EntryScreenPick then leaves the entry unpicked.
int32_t MissilesNeeded(const StageWorldEntry& entry) {
  const int32_t damage = Task22GetKindWord0(kShotMissile);
  return damage ? entry.remaining / damage + (entry.remaining % damage != 0) : 0;
}

/// Around the sight, in pixels.
float AimRadius() {
  const float size = PlayerIsSpecialMode() || OptIsByte2Eq1() ? kWideAim * PlayerGetAimBlend() : +kNarrowAim;
  // The factor is 1/720, so sizes count as pixels on a display 720 high: 8 stays 8 there and
  // becomes 12 at 1080.
  return kPerHeight * (DisplayGetHeight() * size);
}

/// The point that the player aims at.
std::optional<int32_t> FindAimedPoint(const StageWorldEntry& entry) {
  const std::optional<Vec2> aim = PlayerGetAimOffset();
  if (!aim) return {};
  if (OptIsByte2Eq3()) return 0;
  const float radius = AimRadius();
  const Vector<Sphere> points = EntryGetMarkerPoints(entry, kMostPoints);
  // Takes the first point in list order that fits, not the nearest. Squares are compared, which
  // saves the root: with a reach of 18, an offset of (10, 12) gives 244 against 324 and fits.
  const auto found = std::ranges::find_if(points, [&](const Sphere& point) {
    const Projected place = ViewProjectPoint(point.center);
    const float x = place.point.x - aim->x, y = place.point.y - aim->y, reach = point.radius * place.scale + radius;
    return x * x + y * y <= reach * reach;
  });
  if (found == points.end()) return {};
  return int32_t(found - points.begin());
}

void EntryScreenPick(StageWorldEntry& entry) {
  const float depth = entry.projected.z;
  if (!(depth < 0) || !(depth < StageTaskGetWork()->playerProjected.z - kLeastDistance)) return;
  const int32_t needed = MissilesNeeded(entry);
  // An entry that needs 2 gets a limit of 2 and is not picked again while that holds. One that
  // needs 5 is capped at 3, so aiming at it further restarts markerTime, until lockCount rises
  // above zero.
  if (entry.lockCount > 0 || needed <= entry.lockLimit) return;
  const std::optional<int32_t> point = FindAimedPoint(entry);
  if (!point) return;
  entry.flags |= kEntryAimedAt;
  entry.lockLimit = std::min(needed, kMostMissiles);
  entry.markerTime = FrameScale(kMarkSeconds);
  entry.pointIndex = *point;
}

bool StaysMarked(const StageWorldEntry& entry) {
  const Vec3 place = ViewGetViewMatrix().TransformPoint(entry.position);
  if (!PlayerGetRoll().isRolling && !ViewSphereVisible(place, entry.viewRadius)) return false;
  if (!(entry.projected.z < 0) || !entry.lockLimit) return false;
  // Full locks outlast markerTime. The sight test comes last, so its collision query runs only for
  // marks that pass the rest.
  return (entry.flags & kEntryFullyLocked || entry.markerTime > 0) && EntryIsInSight(entry);
}

void ShowMark(StageWorldEntry& entry) {
  // The sounds go with the creation of the marker. Later calls just move it and update the number
  // still missing: a limit of 3 with 1 locked gives 2.
  if (!entry.marker) {
    entry.marker = Task9AddMarker();
    if (GameStateGetAltMusic()) StagePlaySound(kSoundOtherMusic);
    const Sound sound = entry.lockLimit == 2 ? kSoundLockOfTwo : entry.lockLimit == 3 ? kSoundLockOfThree : kSoundLock;
    StagePlaySoundGain(sound, kMarkGain);
  }
  const int32_t missing = std::clamp(entry.lockLimit - entry.lockCount, 0, kMostMissiles);
  if (const auto point = EntryGetMarkerPoint(entry, entry.pointIndex)) {
    Task9MarkerSet(entry.marker, point->center, missing);
  }
}

}  // namespace

std::optional<Sphere> EntryGetMarkerPoint(const StageWorldEntry& entry, int32_t number) {
  if (!entry.markerPoints || number < 0) return {};
  // Walks from the start, as only the end key tells the length: number 2 in a list of two points
  // meets -1 and gives nothing, before anything past the end is read.
  for (int32_t i = 0; i <= number; ++i) {
    if (entry.markerPoints[i].key == kEndOfPoints) return {};
  }
  return Place(entry, entry.markerPoints[number]);
}

Vector<Sphere> EntryGetMarkerPoints(const StageWorldEntry& entry, size_t limit) {
  Vector<Sphere> points;
  if (!entry.markerPoints) return points;
  for (size_t i = 0; i < limit && entry.markerPoints[i].key != kEndOfPoints; ++i) {
    points.push_back(Place(entry, entry.markerPoints[i]));
  }
  return points;
}

bool EntryIsInSight(const StageWorldEntry& entry) {
  return !CollideTestSegmentAny(entry.position, PlayerGetPosition());
}

void EntryMarkerUpdate(StageWorldEntry& entry) {
  if (entry.flags & (kEntryMinor | kEntryUntargetable)) return;
  const bool isInPlay = StageRecInPlay() && !StageRecResultActive();  // marks would stay until the next stage
  if (isInPlay) EntryScreenPick(entry);
  if (!(entry.flags & kEntryAimedAt)) return;
  if (entry.markerTime > 0) --entry.markerTime;
  if (isInPlay && StaysMarked(entry)) return ShowMark(entry);
  entry.flags &= ~(kEntryAimedAt | kEntryFullyLocked);
  entry.markerTime = entry.lockLimit = entry.lockCount = 0;
  SetFlagByte8(entry.marker);
}

}  // namespace title
