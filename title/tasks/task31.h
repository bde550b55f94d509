// The partner on another machine, whom task 31 would know. No game has one.
#pragma once

#include <cstdint>
#include <optional>

#include "title/vector.h"

namespace title {

/// Whether this machine and the partner's have both announced what the flags name.
constexpr bool FlowTask31AllHave(uint32_t /*flags*/) { return false; }

/// What both machines announce.
enum PartnerAnnouncement : uint32_t {
  kPartnerCanPlay = 0x8,
  kPartnerPlays = 0x20,
  kPartnerGameOver = 0x100,
  kPartnerMayNotJoin = 0x100000,
  kPartnerUsesSpecialMode = 0x200000,
  kPartnerIsFalling = 0x800000,
  kPartnerMayJoin = 0x1000000,
};

/// How the game that is shared with him stands.
struct PartnerSession {
  bool isReady = false;  ///< both machines are there
  bool isAlone = true;   ///< the player is on his own
  uint32_t announced = 0;
  int32_t aircraft = 0, variant = 0;  ///< that he has chosen, as his machine tells it
};
inline PartnerSession FlowTask31GetSession() { return {}; }

/// What the partner's machine tells of his aircraft.
struct PartnerFlight {
  Vec3 travelled{}, step{};  ///< the way that he has covered in the stage, and in the last frame
  Vec3 attitude{};
  Vec3 anchor{};  ///< what follows him and wants room, from his aircraft
  float distance = 0, progress = 0;
  int32_t stage = 0, icons = 0;
  int32_t stamp = 0;  ///< the frame that this was told in
};
inline PartnerFlight FlowTask31GetFlight() { return {}; }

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
