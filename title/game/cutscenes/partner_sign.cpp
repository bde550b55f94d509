/*
 * Turns what the partner announces into one of four states and keeps a looping sprite for it.
 * PartnerSignStep makes the sprite anew only when the state changes, so the animation isn't
 * restarted in each frame, and PartnerSignDraw decides by the kind of demo whether it is seen.
 */
#include "title/game/cutscenes/partner_sign.h"

#include <utility>

#include "title/engine/sprites/id_remap.h"
#include "title/engine/sprites/layouts.h"
#include "title/game/cutscenes/demo_run.h"
#include "title/game/session/partner_session.h"

namespace title {
namespace {

const Constant<float> kLayer{0x8200597C, 8};
const SpriteLabel kStates[] = {{0x82005964, "state_1"}, {0x8200596C, "state_2"}, {0x82005974, "state_3"}};

PartnerSign::State StateOf(const PartnerSession& partner) {
  if (partner.Has(kPartnerCanPlay) && !partner.Has(kPartnerMayNotJoin | kPartnerGameOver)) {
    return partner.Has(kPartnerWaits) && !partner.Has(kPartnerSetsOut) ? PartnerSign::Waits : PartnerSign::Plays;
  }
  return partner.isReady && !partner.Has(kPartnerBeginsGame) ? PartnerSign::IsIdle : PartnerSign::NoPartner;
}

}  // namespace

void PartnerSignStep(PartnerSign& sign) {
  const PartnerSign::State state = StateOf(PartnerGetSession());
  if (std::exchange(sign.state, state) != state) {
    SpriteAnimDestroy(sign.sprite);
    if (state != PartnerSign::NoPartner) {
      // NoPartner is 0 and has no label, so Waits, 1, takes kStates[0]; the enum and the table
      // must keep the same order.
      SpriteAnimCreateWithAnim(sign.sprite, IdRemap(kLayoutPartnerPlays), kStates[state - 1], kLayer);
      SpriteAnimSetLoop(sign.sprite, true);
    }
  }
  SpriteAnimUpdate(sign.sprite);
}

void PartnerSignDraw(const PartnerSign& sign, DemoKind demo) {
  if (demo == DemoKind::Flight || (demo != DemoKind::Scene && sign.state != PartnerSign::IsIdle)) {
    SpriteAnimDraw(sign.sprite);
  }
}

}  // namespace title
