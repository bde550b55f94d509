// Shows over a demo how a partner on another machine may be joined.
#pragma once

#include "title/engine/sprites/sprite_anim.h"

namespace title {

enum class DemoKind : uint32_t;

struct PartnerSign {
  enum State { NoPartner, Waits, Plays, IsIdle } state;
  Sprite sprite;
};

void PartnerSignStep(PartnerSign& sign);
void PartnerSignDraw(const PartnerSign& sign, DemoKind demo);

}  // namespace title
