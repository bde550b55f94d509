// What the player's display shows of a partner: news of him, and a mark with an arrow where he flies.
#include <array>

#include "title/engine/sprites/layouts.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/engine/world/collision.h"
#include "title/game/display/edge_mark.h"
#include "title/game/display/hud_elements.h"

namespace title {
namespace {

// Shows a partner through three elements of his record: news, mark and arrow. PartnerHudStatus
// compares his status with the previous one to find news. PartnerHudMarker works out where he
// appears and leaves place, angle and opacity in the record, from which PartnerHudArrow takes
// them, so the mark has to come first. The badge belongs to the player's own display and is made
// once.
constexpr uint32_t kNewsLayouts[] = {kLayoutNewsOfFirst, kLayoutNewsOfSecond};

// Animations for the first and the second player.
using Names = std::array<const char*, 2>;
constexpr Names kMarks{"mark_1", "mark_2"}, kArrows{"arrow_1", "arrow_2"}, kBadges{"player_1", "player_2"};

/// Animations for each aircraft in each of its colors.
constexpr const char* kAircraft[3][4] = {
    {"aircraft_1a", "aircraft_1b", "aircraft_1c", "aircraft_1d"},
    {"aircraft_2a", "aircraft_2b", "aircraft_2c", "aircraft_2d"},
    {"aircraft_3a", "aircraft_3b", "aircraft_3c", "aircraft_3d"},
};
// The index is the partner's status, so only 0, 1 and 2 have news; negative ones must not get
// here.
constexpr SpriteSegment kNews[] = {{"special_s", "special_e"}, {"falls_s", "falls_e"}, {"out_s", "out_e"}};

void ShowNews(const PlayerRecord& partner, HudElement& element) {
  SpriteAnimSetup(element.sprite, {.layout = kNewsLayouts[partner.index]});
  for (int aircraft = 0; aircraft < 3; ++aircraft) {
    for (int variant = 0; variant < 4; ++variant) {
      // The layout holds all twelve pictures, so the other eleven are hidden and only his aircraft
      // in his color stays.
      if (aircraft == partner.aircraftChoice && variant == partner.variantChoice) continue;
      SpriteAnimSetPartTreeHidden(element.sprite, kAircraft[aircraft][variant], true);
    }
  }
  SpriteAnimPlaySegment(element.sprite, kNews[partner.sessionStatus]);
}

/// The sprite is there as long as he has an aircraft. Returns whether it is.
bool Appear(const PlayerRecord& partner, HudElement& element, uint32_t flags, const Names& animations) {
  const bool isThere = partner.sessionStatus != kPartnerAway && partner.stock > 0;
  if (!isThere) {
    SpriteAnimDestroy(element.sprite);
  } else if (element.state == 0) {
    SpriteAnimSetup(element.sprite, {.flags = flags, .layout = kLayoutPartner});
    SpriteAnimSetAnim(element.sprite, animations[partner.index]);
  }
  // Going back to 0 when he is gone makes the next call with an aircraft set the sprite up again.
  element.state = isThere;
  return isThere;
}

}  // namespace

void PlayerHudNumberBadge(PlayerRecord& player, HudElement& element) {
  if (element.state != 0) return;
  SpriteAnimSetup(element.sprite, {.flags = kSpriteLoops, .layout = kLayoutPartnerNumber});
  SpriteAnimSetAnim(element.sprite, kBadges[player.index]);
  element.state = 1;
}

void PartnerHudStatus(PlayerRecord& partner) {
  enum State : int32_t { kIsGone, kStarts, kPlays };
  HudElement& element = partner.partnerElements[0];
  const int32_t status = partner.sessionStatus;
  const bool isNew = status != partner.sessionStatusPrev;
  if (element.state == kPlays) {
    // Status 0 doesn't interrupt news that is playing. A greater one does, but only in the next
    // call, when the status no longer counts as new; kStarts remembers it until then.
    if (isNew && status > 0) element.state = kStarts;
    if (SpriteAnimIsFinished(element.sprite)) element.state = kIsGone;
  } else if (status >= 0 && (isNew || element.state == kStarts)) {
    ShowNews(partner, element);
    element.state = kPlays;
  } else {
    SpriteAnimDestroy(element.sprite);
    element.state = kIsGone;
  }
}

void PartnerHudMarker(PlayerRecord& partner) {
  HudElement& element = partner.partnerElements[1];
  if (!Appear(partner, element, kSpriteLoops | kSpritePivotCenter, kMarks)) return;
  // Either 0 or 1: he must be shown, and nothing may lie on the line between him and the current
  // player.
  element.opacity =
      partner.flags & kPlayerShown && !CollideTestSegmentAny(partner.drawPosition, PlayerCurrent().position);
  // Leaves before the place is written, so the record keeps the last one while he is hidden.
  if (element.opacity == 0) return;
  const EdgeMark mark = EdgeMarkOf(partner.drawPosition);
  partner.markerScreen = mark.place;
  partner.markerAngle = mark.angle;
  SpriteAnimSetPosition(element.sprite, mark.place);
}

void PartnerHudArrow(PlayerRecord& partner) {
  HudElement& element = partner.partnerElements[2];
  if (!Appear(partner, element, kSpriteLoops, kArrows)) return;
  // Whatever hides the mark hides the arrow as well.
  element.opacity = partner.partnerElements[1].opacity;
  EdgeMarkPlaceArrow(element.sprite, partner.markerScreen, partner.markerAngle);
}

}  // namespace title
