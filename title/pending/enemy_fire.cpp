#include "title/stage/entry_steps.h"
#include "title/stageobjects/spheres.h"

namespace title {

void EntryRunScript(StageWorldEntry&) {}
void EntryMountFireStep(StageWorldEntry&) {}
void EntryGunUpdate(StageWorldEntry&) {}
void EntryBeamUpdate(StageWorldEntry&) {}
void EntryTrackGunUpdate(StageWorldEntry&) {}
void EntryVolleyTimerStep(StageWorldEntry&) {}
std::optional<GunShot> EntryAimFire(StageWorldEntry&, GunMode, const Vec3*) { return {}; }

void SkwvCreate() {}
bool SkwvSpawn(const BlastParams&) { return false; }
std::optional<int32_t> SkwvFindHit(const Sphere&, int32_t) { return {}; }

}  // namespace title
