// For tests: the machine of a partner, who flies beside the player.
#pragma once

#include "title/engine/world/player_flight.h"
#include "title/game/session/partner_session.h"

namespace title {

struct PartnersMachine {
  static constexpr uint32_t kPlaying = kPartnerCanPlay | kPartnerPlays | kPartnerMayJoin;

  PartnerSession session{.isReady = true, .isAlone = false, .announced = kPlaying};
  PartnerFlight flight{.shield = 1000, .stock = 3};
  Vec3 place{12, 2, -20};  ///< where he flies to, from the player

  /// Once in each frame.
  void Tell() {
    const Vec3 way = place - (PlayerGetPosition(1 - PlayerGetIndex()) - PlayerGetPosition());
    flight.step = PlayerGetMove() + way * 0.5f;
    flight.travelled = PlayerGetTravel() + place;
    ++flight.stamp;
    PartnerTell(session, flight);
  }
};

}  // namespace title
