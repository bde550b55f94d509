// The steps in which the stage and its entries are updated. The stage's task calls them, each once in an update unless
// it says otherwise.
#pragma once

#include "title/engine/math/shapes.h"
#include "title/engine/sound/sounds.h"
#include "title/game/stages/stage_task_work.h"

namespace title {

// What the stage does before its entries are updated, and after.

/// Takes over where the player is.
void StageTrackPlayer(StageTaskWork& work);
/// Wakes entries whose delay is over.
void StageActivationPass(StageTaskWork& work);
/// Counts the entries, and takes away those that were removed.
void StageEndOfFrame(StageTaskWork& work);
void StageTaskDraw(StageTaskWork& work);

// An entry's life.

/// Once: starts it along its path.
void StageObjSetupMotion(StageWorldEntry& entry);

/// Once: makes an entry what its placement says.
void StageWorldEntrySetup(StageWorldEntry& entry, const StagePlacement& placement);
/// Once: ties it to its partner.
void StageObjLinkPartner(StageTaskWork& work, StageWorldEntry& entry);
void StageEntryUpdate(StageWorldEntry& entry);
/// Once: takes away all that belongs to it. It is removed at the end of the update.
void StageEntryRetire(StageWorldEntry& entry);

// How it moves.

/// False when it has come to the end of its path.
bool StageWorldEntryPlace(StageWorldEntry& entry);
/// Finds its place on the screen. False when it has passed by for good.
bool StageEntryProjectAndTest(StageWorldEntry& entry);
void StageWorldEntryBuildMatrix(StageWorldEntry& entry);
/// The player's aircraft shoves it aside.
void StageWorldEntryPushOut(StageWorldEntry& entry);
void StageWorldEntryActorUpdate(StageWorldEntry& entry);
/// In place of all of these, for a pursuer. False when it has left.
bool PursuerUpdate(StageWorldEntry& entry);

/// Gets the next of those that it carries ready to go.
void EntryLinkCarried(StageWorldEntry& carrier);
/// What is carried stays with its carrier until it is released. False when it is over.
bool StageChildMover(StageWorldEntry& entry);

// What it does.

void EntryRunScript(StageWorldEntry& entry);
void EntryMountFireStep(StageWorldEntry& entry);
void EntryGunUpdate(StageWorldEntry& entry);
void EntryBeamUpdate(StageWorldEntry& entry);
void EntryTrackGunUpdate(StageWorldEntry& entry);
void EntryVolleyTimerStep(StageWorldEntry& entry);

struct GunShot {
  Vec3 muzzle, direction;
};
enum class GunMode : int32_t { Turn = 4, Fire = 8 };
/// Turns its gun towards a target, or where its script says. A shot when the gun fires now.
std::optional<GunShot> EntryAimFire(StageWorldEntry& entry, GunMode mode, const Vec3* target = nullptr);

// What happens to it.

/// Lets the player aim at it.
void EntryMarkerUpdate(StageWorldEntry& entry);
/// Moves the marks of an event's target.
void StageObjUpdateMarkers(StageWorldEntry& entry);
/// What shots, explosions and its partner do to it, until it is destroyed.
void StageEntryDamage(StageWorldEntry& entry);
void StageKillReport(StageWorldEntry& entry);

struct PlayerContact {
  float damage;   ///< 0: he touches nothing
  Vec3 position;  ///< of what he touches
};
/// What the player's aircraft touches: a body as thick as the sphere, which reaches `halfLength` along `axis` both
/// ways.
PlayerContact StageWorldTestPlayer(const Sphere& body, const Vec3& axis, float halfLength);

// Its sounds, which are silent while the stage is covered.

/// By the screen that ends the game, or by the scenes of an ending. The stage goes on meanwhile.
bool StageIsCovered();
void EntryFlightSounds(StageWorldEntry& entry);
bool StagePlaySound(Sound sound);
bool StagePlaySoundGain(Sound sound, float gain);
/// As SndPlayHandle.
SndRequest* StagePlaySoundHandle(Sound sound, float gain);
/// Whether the player's options forbid enemies this kind of shot.
bool StageKindOptionGate(int32_t shotKind);

}  // namespace title
