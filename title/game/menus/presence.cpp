/*
 * Turns the flow mode and the open menus into a presence value with an optional detail, and sets
 * them as contexts of the signed-in users. LiveUpdatePresence does so on demand, and
 * LivePresenceStep repeats it for all of them after a sign-in change.
 */
#include "title/game/menus/presence.h"

#include "runtime/console/user.h"
#include "title/engine/console/signin_monitor.h"
#include "title/engine/core/sys_state.h"
#include "title/engine/input/active_controller.h"
#include "title/game/awards/awards_menu.h"
#include "title/game/menus/mode_screen.h"
#include "title/game/menus/ranking_screen.h"
#include "title/game/session/game_kind.h"
#include "title/game/session/mode_record.h"

namespace title {
namespace {

// The numbers are sent as they stand, so a new entry must not shift the others.
enum class Presence : uint32_t { Away, Plays, LooksAtAwards, LooksAtRanking, WatchesTitle, InMenu = 6 };

constexpr uint32_t kNoDetail = ~0u;
struct Activity {
  Presence presence = Presence::InMenu;
  uint32_t detail = kNoDetail;
};

Activity FindActivity() {
  switch (FlowGetMode()) {
    case 3:
    case kFlowDemo:
    case kFlowTitle:
      // The order decides: with the mode screen closed, ranking and awards aren't asked about, and
      // the ranking goes before the awards.
      if (!ModeScreenIsOpen()) return {Presence::WatchesTitle};
      if (RankingWrapperIsRunning()) return {Presence::LooksAtRanking, 4};
      if (AwardsMenuScreenIsRunning()) return {Presence::LooksAtAwards, 1};
      return {};
    case kFlowPlay: {
      const GameKind kind = ModeScreenGetKind();
      return {Presence::Plays, kind == kScoreAttack ? 2u : kind == kStageSelect ? 3u : 0u};
    }
    default:
      return {};
  }
}

}  // namespace

void LiveUpdatePresence(int controller) {
  for (int user = 0; user < int(console::kMaxUsers); ++user) {
    // Bit n of signedIn belongs to user n, so user 2 is tested with 4. A negative controller lets
    // all signed-in users through.
    if (!(signinState.signedIn & 1u << user) || (controller >= 0 && controller != user)) continue;
    const bool isActive = user == PadGetActiveIndex() && ProfileIsSignedIn(user);
    const Activity activity = isActive ? FindActivity() : Activity{Presence::Away};
    console::XamUserSetContext(uint32_t(user), console::kContextPresence, uint32_t(activity.presence));
    // Without a detail, the one set earlier is left in place.
    if (activity.detail != kNoDetail)
      console::XamUserSetContext(uint32_t(user), console::kContextDetail, activity.detail);
  }
}

void LivePresenceStep() {
  if (sysState.events == kSigninChanged) LiveUpdatePresence(-1);
}

}  // namespace title
