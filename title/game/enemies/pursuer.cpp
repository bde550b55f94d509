// What a pursuer does, from its coming to its end.
#include <cmath>

#include "title/engine/core/display.h"
#include "title/engine/core/frame_timing.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/math/matrix.h"
#include "title/engine/sound/sound.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/projection.h"
#include "title/engine/world/view.h"
#include "title/game/actors/actor.h"
#include "title/game/display/radio_messages.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/pursuer_steps.h"
#include "title/game/player/player.h"
#include "title/game/session/game_state.h"
#include "title/game/weapons/shots.h"

namespace title {
namespace {

// Where it starts.
const Constant<float> kStartDepth{0x82001350, 15}, kStartSide{0x82008C10, 50};
// Compared with the projected depth, which is negative ahead: a second pursuer counts as away from
// -300 on, another from -600 on.
const Constant<float> kSecondLeaveDepth{0x8201A0C0, -300}, kLeaveDepth{0x8201A0C4, -600};
// The rate is a quarter turn a second, so a full sway takes four seconds at normal pace.
const Constant<float> kSecondSway{0x82001784, 4}, kSway{0x82001998, 6}, kSwayRate{0x820023A0, 1.57079633f};
const Constant<float> kFollowGain{0x82000F80, 0.16f}, kFollowSpeed{0x8201A0BC, 160};

// When it leaves by itself. Times are in seconds.
const Constant<float> kStayTime{0x82001FE0, 10}, kBehind{0x82001FE0, 10}, kSecondOvertakes{0x82000F34, 2};
// Beyond kStayTime, so a pursuer in flight gives up as soon as the stage is over.
const Constant<float> kOldAge{0x8200172C, 18};

const Constant<float> kCameraClearance{0x8201A140, 3.5f}, kPlayerClearance{0x8201A13C, 12.5f};
const Constant<float> kHalf{0x820250B8, 0.5f};

// How it fires.
const Constant<float> kBurstTime{0x820250B8, 0.5f}, kPauseTime{0x82000F34, 2};
const Constant<float> kFireDepth{0x8201A104, -5};
const Constant<float> kNose{0x82002828, 7}, kLowerEdge{0x8201A110, -360}, kLift{0x82008C10, 50};

const Constant<float> kMessageTimes[] = {{0x82000F7C, 0}, {0x82001400, 3}, {0x82001FE0, 10}, {0x82001C30, 20}};

// Writes the whole block anew, and fields not named fall back to their defaults. What has to last
// comes from the copy: kPursuerHeld, and the age of one that returns. Dropping kPursuerGone keeps
// the next update from resetting it again.
void PursuerReset(StageWorldEntry& entry) {
  const StageEntryBlock before = entry.pursuer;
  const bool isBack = before.flags & kPursuerGone, isSecond = EntryTraitsOf(entry.kind).isRam;
  const Vec3 player = PlayerGetPosition();
  // It returns on the side to which it turned away: a negative turnAngle puts it 50 to the left of
  // the player, otherwise 50 to the right, 15 behind him.
  if (isBack) entry.position = player + Vec3{before.turnAngle < 0 ? -kStartSide : +kStartSide, 0, +kStartDepth};

  // The follower adds depthOffset, 15 at first, on top of playerOffset.z, so the lead is 15 less.
  // Placed 15 behind, playerOffset.z goes from 15 towards 0 and the sum settles at 15.
  const Vec3 offset = entry.position - player;
  entry.pursuer = {.flags = kPursuerReady | (before.flags & kPursuerHeld) |
                            (isBack ? kPursuerPlacedAgain : PursuerFlag{}) |
                            (isSecond ? kPursuerSecond : kPursuerBlends),
                   .lead = {0, 0, offset.z - kStartDepth},
                   .playerOffset = offset,
                   .swayAmplitude = isSecond ? +kSecondSway : +kSway,
                   .swayRate = FrameScaleFloat(kSwayRate),
                   .age = isBack ? +before.age : 0,
                   .depthOffset = kStartDepth,
                   .followGain = kFollowGain,
                   .leaveDepth = isSecond ? +kSecondLeaveDepth : +kLeaveDepth,
                   .followScale = FrameScaleFloat(kFollowSpeed) / PlayerGetSpeeds().cruise};
  // Undoes what leaving did: the follower took this flag away and PursuerUpdate made the actor
  // transparent.
  entry.flags |= kEntryHasActor;
  ActorClearFlags(entry.actor, kActorTrails);
  ActorSetOpacity(entry.actor, 1);
  if (isSecond) ActorSetFlags(entry.actor, kActorSideObjects);
}

/// After a while it falls back, or flies ahead when it is beside the player.
void PursuerUpdateRangeFlags(StageWorldEntry& entry) {
  u32& flags = entry.pursuer.flags;
  const float depth = entry.position.z;
  const bool isSecond = flags & kPursuerSecond;
  if (!PlayerGetRoll().isRolling) flags &= ~kPursuerOvershoots;
  if (isSecond && depth <= kSecondOvertakes) {
    flags |= kPursuerLeaves | kPursuerGivesUp;
    return;
  }
  // kPursuerGivesUp makes the choice below a single one, for it ends later calls here.
  if (entry.pursuer.age <= kStayTime || flags & kPursuerGivesUp) return;
  flags |= kPursuerGivesUp;
  if (isSecond && flags & kPursuerLeaves) return;
  // After ten seconds one at z 12 falls back, while one at z 6 leaves ahead. As it has given up
  // too, the follower lets it flee instead of passing and coming back.
  flags |= isSecond || depth >= kBehind ? kPursuerFallsBack : kPursuerLeaves;
}

// The least distance reaches past the upper edge of the near plane: near 1 and a field of view of
// 60 degrees give 3.5 + 1.15. The entry is moved along its line from the camera; at distance 0
// there is no line, and it stays. The push isn't kept, since the next step works the position out
// anew.
void KeepFromCamera(StageWorldEntry& entry) {
  const float least = kCameraClearance + ViewGetClipRange().near / std::cos(ViewGetFovY() * kHalf);
  const Vec3 way = entry.position - ViewGetPosition();
  const float distance = Length(way);
  if (distance > 0 && distance < least) entry.position += way * ((least - distance) / distance);
}

// At distance 10 it is pushed out by a quarter to 12.5. The push also goes into playerOffset and
// lead.x; otherwise the next step would bring it straight back.
void KeepFromPlayer(StageWorldEntry& entry) {
  const Vec3 way = entry.position - PlayerGetPosition();
  const float distance = Length(way);
  if (!(distance > 0) || distance >= kPlayerClearance) return;
  const Vec3 push = way * ((kPlayerClearance - distance) / distance);
  entry.position += push;
  entry.pursuer.playerOffset += push;
  entry.pursuer.lead.x += push.x;
}

/// Whether its nose points into the picture.
bool PursuerAimOnScreen(const StageWorldEntry& entry) {
  Vec3 place = ViewProjectPoint(entry.position - entry.matrix.Column(2) * kNose).point;
  // Widens the lower edge a little: at a display height of 720 a nose at -400 is taken as -350 and
  // still counts as visible.
  if (place.y <= kLowerEdge) place.y += kLift;
  return place.z <= 0 && std::abs(place.x) <= DisplayGetWidth() * kHalf &&
         std::abs(place.y) <= DisplayGetHeight() * kHalf;
}

/// In short bursts.
void Fire(StageWorldEntry& entry, float rate) {
  StageEntryBlock& pursuer = entry.pursuer;
  // Here the timer stands still, while the tests further down let the rhythm run on and merely
  // withhold the shots.
  if (pursuer.flags & (kPursuerSecond | kPursuerBlends) || !PursuerAimOnScreen(entry)) return;
  pursuer.fireTimer -= rate;
  if (pursuer.fireTimer > 0) return;
  // Below 0 it fires in every frame until half a second is used up, then the timer jumps to two
  // seconds of pause.
  if (pursuer.fireTimer <= float(-FrameScale(kBurstTime))) pursuer.fireTimer = float(FrameScale(kPauseTime));

  if (pursuer.flags & kPursuerLeaves || entry.projected.z >= kFireDepth || entry.flags & kEntryCeasesFire) return;
  EntryMountFireStep(entry);
  entry.flags |= kEntryArmed;
  // The handle is asked first, so that a burst doesn't start the sound again in each frame.
  if (!entry.sndLoopA && !StageKindOptionGate(kShotMount)) entry.sndLoopA = StagePlaySoundHandle(kSoundEnemyGun, 1);
}

/// Four messages, which tell the player where it is.
void PursuerRadioMessages(StageWorldEntry& entry) {
  StageEntryBlock& pursuer = entry.pursuer;
  const int32_t message = pursuer.messageCount;
  // A message held back here isn't lost, as messageAge runs on. Those overdue then come one per
  // frame.
  if (!PlayerControlsActive() || pursuer.flags & (kPursuerFallsBack | kPursuerLeaves)) return;
  if (message >= int32_t(std::size(kMessageTimes)) || pursuer.messageAge < kMessageTimes[message]) return;
  // Counted before the choice, so a message is spent even if no case below has words for it, as
  // when a plain pursuer is ahead at the third.
  pursuer.messageCount = message + 1;

  // Turned into the player's own axes, where positive x is right and positive z is behind him,
  // however he banks or turns.
  const Vec3 way =
      MatrixInverse(PlayerGetModelMatrix()).TransformVector(entry.position - StageTaskGetWork()->playerPosition);
  const bool isSecond = pursuer.flags & kPursuerSecond, isRight = way.x > 0, isBehind = way.z > 0;
  switch (message) {
    case 0:
      isSecond ? MsgCuePickOf({Cue("U012109"), Cue("U013114")})
               : MsgCuePickOf({Cue("U012107"), Cue("U013112"), Cue("U012098"), Cue("U013103")});
      break;
    case 1:
      isRight ? MsgCuePickOf({Cue("U012099"), Cue("U013104")}) : MsgCuePickOf({Cue("U012100"), Cue("U013105")});
      break;
    case 2:
      if (isSecond) {
        isBehind ? MsgCuePickOf({Cue("U003030"), Cue("U003031"), Cue("U003032"), Cue("U003059")})
                 : MsgCuePickOf({Cue("U003032"), Cue("U003059")});
      } else if (isBehind) {
        MsgCuePickOf({Cue("U003012"), Cue("U003023"), Cue("U003059"), Cue("U003022")});
      }
      break;
    case 3:
      if (isSecond) {
        MsgCuePickOf({Cue("U003029"), Cue("U003059")});
      } else if (isBehind) {
        MsgCuePickOf({Cue("U003011"), Cue("U003013")});
      }
  }
}

}  // namespace

// One frame of a pursuer: wait, set up, decide on leaving, fly, keep clear, project, then fire and
// speak. It gives false for a second pursuer that has touched the player, for a wait that is cut
// short, for a failed projection test and for a held one. True also covers the frames in which it
// waits unseen.
bool PursuerUpdate(StageWorldEntry& entry) {
  StageEntryBlock& pursuer = entry.pursuer;
  const StageTaskWork& work = *StageTaskGetWork();
  const float rate = TimeScaleGet();
  const bool waits = pursuer.entryDelay > 0;
  if (work.isEnded) {
    // One still waiting is held, so it ends instead of appearing after the stage.
    pursuer.flags |= kPursuerStageOver | (waits ? kPursuerHeld : PursuerFlag{});
    pursuer.age = kOldAge;
  }
  if (pursuer.flags & kPursuerSecond && entry.flags & kEntryTouched) return false;
  if (work.pursuer != &entry || PlayerIsDestroyed()) {
    if (waits) return false;
    // With both flags the follower holds it once it is away, so it doesn't come back.
    pursuer.flags |= kPursuerLeaves | kPursuerGivesUp;
  }
  if (waits) {
    PursuerSpritesHide(entry);
    pursuer.entryDelay -= FrameScaleFloat(1) * rate;
    return true;
  }
  // True on the first frame after the wait, and again when one that had gone returns.
  if (!(pursuer.flags & kPursuerReady) || pursuer.flags & kPursuerGone) {
    PursuerReset(entry);
    PursuerSpritesSetup(entry);
  }

  PursuerUpdateRangeFlags(entry);
  // False when it has gone but will return: it is hidden, and the delay just set makes the next
  // frames wait.
  if (!PursuerFollowStep(entry, rate)) {
    ActorReleaseAll(entry.actor);
    ActorSetOpacity(entry.actor, 0);
    return true;
  }
  PursuerIndicatorUpdate(entry);
  // The step has just set the position, and projection and matrix come after, so they see the
  // corrected place. A second pursuer isn't kept from the player, since it means to ram him.
  KeepFromCamera(entry);
  if (!(pursuer.flags & kPursuerSecond)) KeepFromPlayer(entry);
  // Age ignores the time scale, unlike the delay above, so slowed time doesn't lengthen its stay.
  pursuer.age += FrameScaleFloat(1);
  pursuer.messageAge += FrameScaleFloat(1);
  if (!StageEntryProjectAndTest(entry)) return false;
  StageWorldEntryBuildMatrix(entry);
  // Asked this late, so that a hold set by this frame's step takes effect at once.
  if (pursuer.flags & kPursuerHeld) return false;

  // Cleared each frame before Fire, which sets it again just for the frames with shots.
  entry.flags &= ~kEntryArmed;
  Fire(entry, rate);
  PursuerRadioMessages(entry);
  return true;
}

}  // namespace title
