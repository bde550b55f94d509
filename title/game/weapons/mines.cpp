// Mines: they open, hum, and burn for a while.
#include <algorithm>

#include "title/engine/effects/spawner.h"
#include "title/engine/math/math.h"
#include "title/engine/math/matrix.h"
#include "title/engine/sound/sound.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/projection.h"
#include "title/game/saves/profile.h"
#include "title/game/weapons/shot_kinds.h"

namespace title {
namespace {

// Frames after a mine has opened.
constexpr float kGrowTime = 40, kHarmless = 270, kOver = 300;
constexpr float kBurstScale = 0.1f;  ///< of the burst, for each unit of its size

/// How far away the player hears it: all of it when he is near.
struct Hum {
  float near, range;
};
constexpr Hum kHum{200, 500}, kPlacedHum{40, 70};

void Open(Task22Record& record) {
  record.state |= kShotIsOpen;
  record.speed = record.acceleration = 0;
  ObjectRelease(record.glow);
  Task22RecSpawnMarker(record);
}

void UpdateHum(Task22Record& record, const Hum& hum) {
  const float distance = VecDistance(PlayerGetPosition(), record.worldPosition);
  if (distance >= hum.range) return SndRelease(record.loopSound);
  const float gain = 1 - std::max(distance - hum.near, 0.f) / (hum.range - hum.near);
  if (!record.loopSound) {
    record.loopSound = SndPlayHandle(kSoundMineHums, gain);
    return;
  }
  SndSetVolume(record.loopSound, gain);
  if (ProfileSoundSettingOff()) SndSetPanFromPosition(record.loopSound, ViewTransformPoint(record.worldPosition));
}

/// It goes out once it has hit something.
void Burn(Task22Record& record, SpawnFade fade) {
  record.openAge += record.step;
  if (record.openAge <= kGrowTime) {
    record.size = std::lerp(ShotKindOf(record).size, +record.openSize, record.openAge / kGrowTime);
  }
  if (record.openAge >= kOver) record.state |= kShotEnds;

  const float scale = record.openSize * kBurstScale;
  const Matrix place = MatrixPlace(record.worldPosition, {}, {scale, scale, scale});
  ObjectSetParams(record.marker, SpawnMove{.matrix = place, .fade = record.hits ? fade : SpawnFade::Stays});
}

}  // namespace

void Task22KindDeploy(Task22Record& record) {
  Task22KindMoveStraight(record);
  if (record.state & kShotIsOpen) {
    UpdateHum(record, kHum);
    return Burn(record, SpawnFade::Quickly);
  }
  if (record.travelled >= record.range) return Open(record);
  Task22RecUpdateGlow(record);
}

void Task22KindSteerDeploy(Task22Record& record) {
  ShotFollow(record);
  if (record.state & kShotIsOpen) {
    UpdateHum(record, kPlacedHum);
    Burn(record, SpawnFade::Slowly);
    if (record.openAge >= kHarmless) record.size = 0;
    return;
  }
  if (Task22HitTest(record, {PlayerGetPosition(), record.range})) return Open(record);
  Task22RecUpdateGlow(record);
}

}  // namespace title
