// The partner on another machine, and the game that is shared with him (task 31). The console's network brings him; a
// game without it has none.
#pragma once

#include <cstdint>
#include <optional>

#include "title/engine/math/vector.h"
#include "title/game/session/stage_record.h"

namespace title {

/// What both machines announce.
enum PartnerAnnouncement : uint32_t {
  kPartnerBeginsGame = 0x1,
  kPartnerWaits = 0x2,       ///< for the player, before he sets out
  kPartnerLoadsStage = 0x4,  ///< and then comes into it
  kPartnerCanPlay = 0x8,     ///< the game is one for two
  kPartnerSelects = 0x10,    ///< or has done so: he didn't begin again with the same aircraft
  kPartnerPlays = 0x20,
  kPartnerHasSelected = 0x80,  ///< his aircraft
  kPartnerGameOver = 0x100,
  kPartnerEntersName = 0x200,  ///< or will do so after his ending
  kPartnerHasJoined = 0x800,   ///< a game that the player had begun
  kPartnerSetsOut = 0x1000,
  kPartnerIsInStage = 0x10000,  ///< the one that both have come to
  kPartnerEndedStage = 0x20000,
  kPartnerHasChosenWay = 0x40000,
  kPartnerShowsResult = 0x80000,
  kPartnerMayNotJoin = 0x100000,
  kPartnerUsesSpecialMode = 0x200000,
  kPartnerBoosts = 0x400000,
  kPartnerIsFalling = 0x800000,
  kPartnerMayJoin = 0x1000000,
  kPartnerCanGoOn = 0x8000000,  ///< to the next stage
  kPartnerAwaitsRecords = 0x10000000,
  kPartnerAwaitsTitle = 0x20000000,
};

/// How the game that is shared with him stands.
struct PartnerSession {
  bool isReady = false;    ///< both machines are there
  bool isAlone = true;     ///< the player is on his own
  bool isLedHere = false;  ///< the player's machine decides for both
  uint32_t announced = 0;
  int32_t mode = 0;                   ///< of his title: FlowMode
  int32_t aircraft = 0, variant = 0;  ///< that he has chosen, as his machine tells it

  /// Whether the partner has announced one of these.
  bool Has(uint32_t announcements) const { return isReady && announced & announcements; }
};

/// What the partner's machine tells of his aircraft.
struct PartnerFlight {
  Vec3 travelled{}, step{};  ///< the way that he has covered in the stage, and in the last frame
  Vec3 attitude{};
  Vec3 anchor{};  ///< what follows him and wants room, from his aircraft
  float distance = 0, progress = 0;
  int32_t stage = 0, icons = 0;
  uint32_t stamp = 0;  ///< the frame that this was told in
  Vec3 stick{};        ///< his controls, from -1 to 1: sideways, upwards, and the throttle's
  float throttle = 0;  ///< what follows that
  int32_t shield = 0;
  int32_t stock = 1;  ///< aircraft, with the one that flies
};

/// Where a machine is in the game, so that both players go through it together.
struct SharedProgress {
  int32_t step = 0;            ///< of the route
  int32_t way = 0;             ///< that was chosen from there
  bool isOthersStage = false;  ///< the other player has ended the stage
  int32_t scene = 0;           ///< that is played, by a number that both machines have for it; 0: none
  bool isSceneSkipped = false;
  StageSteps steps{};      ///< the stages so far
  int32_t playFrames = 0;  ///< that were counted
};

// For the console's network. So far only tests connect two machines.

/// The game becomes one for two. `isHis`: he has started it, and the player joins him there.
void PartnerJoin(bool isHis = false);
/// What his machine tells, whenever it does. Numbers that no aircraft could have are bounded.
void PartnerTell(const PartnerSession& session, const PartnerFlight& flight);
void PartnerTellProgress(const SharedProgress& partners);
/// What his machine is to know in return.
SharedProgress& PartnerOwnProgress();
/// His machine is gone. The game stays one for two: another may come.
void PartnerLeave();
/// What his machine is to know of the player: PartnerAnnouncement bits.
uint32_t PartnerGetAnnounced();

// For the game.

const PartnerSession& PartnerGetSession();
const PartnerFlight& PartnerGetFlight();
const SharedProgress& PartnerGetProgress();
/// Whether the partner has announced one of these. Never in a game for one, nor once he plays another game.
bool FlowTask31AllHave(uint32_t announcements);
void FlowSetTask31Flags(uint32_t announcements);
void FlowClearTask31Flags(uint32_t announcements);

// What this machine asks the partner's, one question at a time.

enum PartnerQuestion : int32_t {
  kNoQuestion = -1,
  kAskDamage = 11,  ///< that an entry of the stage has taken there, by its id
};
struct PartnerChannel {
  bool isTaken = false;  ///< by somebody who waits for a reply
  int32_t question = kNoQuestion, subject = 0;
  int32_t answered = kNoQuestion, answeredSubject = 0, reply = 0;
};
inline PartnerChannel* partnerChannel = nullptr;  ///< null without a partner

inline bool FlowGetTask31Answer() { return !partnerChannel || partnerChannel->isTaken; }
inline void FlowSetTask31Answer(bool isTaken) {
  if (partnerChannel) partnerChannel->isTaken = isTaken;
}
/// Forgets the last reply and asks.
inline void FlowTask31PostRequestWord(PartnerQuestion question, int32_t subject) {
  if (!partnerChannel) return;
  partnerChannel->answered = kNoQuestion;
  partnerChannel->reply = 0;
  partnerChannel->question = question;
  partnerChannel->subject = subject;
}
/// Nothing while there is no reply to this.
inline std::optional<int32_t> FlowTask31TakeReplyTagged(PartnerQuestion question, int32_t subject) {
  if (!partnerChannel || partnerChannel->answered != question || partnerChannel->answeredSubject != subject) return {};
  return partnerChannel->reply;
}

}  // namespace title
