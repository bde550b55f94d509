#include "title/effects/collision.h"
#include "title/effects/effect_slots.h"

namespace title {

void CollideGroupRelease(int) {}
bool CollideTestSegmentAny(const Vec3&, const Vec3&) { return false; }

void EffectSlotsAlloc() {}
void EffectSlotsFree() {}

}  // namespace title
