#include "title/stage/entry_steps.h"

namespace title {

void EntryRunScript(StageWorldEntry&) {}
void EntryMountFireStep(StageWorldEntry&) {}
void EntryGunUpdate(StageWorldEntry&) {}
void EntryBeamUpdate(StageWorldEntry&) {}
void EntryTrackGunUpdate(StageWorldEntry&) {}
void EntryVolleyTimerStep(StageWorldEntry&) {}
std::optional<GunShot> EntryAimFire(StageWorldEntry&, GunMode, const Vec3*) { return {}; }

}  // namespace title
