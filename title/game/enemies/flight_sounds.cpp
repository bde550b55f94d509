// What is heard of entries that fly: a rush when they pass the player, and the engines of some.
#include <cmath>

#include "title/engine/math/math.h"
#include "title/engine/sound/sound.h"
#include "title/engine/world/projection.h"
#include "title/engine/world/view.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/entry_steps.h"
#include "title/game/saves/profile.h"
#include "title/game/stages/stage_placement.h"

namespace title {
namespace {

const Constant<float> kPassDepth{0x82001FE0, 10};
const Constant<float> kFullVolume{0x8201A1A0, 45}, kFade{0x82008C1C, 0.02f}, kMostFade{0x820250B8, 0.5f};

const Constant<float> kReach{0x82001FE0, 10};
const Constant<float> kFarHeard{0x82001784, 4}, kHeard{0x82000F34, 2};
const Constant<float> kJetFlownThrough{0x8200238C, 1.5f}, kJetVolume{0x820250B8, 0.5f};
const Constant<double> kJetFade{0x8201A198, 2.2};
constexpr float kAudible = 0.01f;

// Sounds only while the entry is less than 10 deep in front of the camera, or just 10. The volume
// is full up to a distance of 45, 0.75 at 70, and stays at 0.5 from 95 on. One that comes with a
// positive z velocity gets a second rush, even if its kind is spared the first.
void PlayPassing(const StageWorldEntry& entry) {
  const Vec3 place = entry.projected;
  if (!(place.z < 0) || place.z < -kPassDepth) return;
  const float volume = 1 - Saturate((Length(place) - kFullVolume) * kFade) * kMostFade;
  if (!StageTableTestFlags(entry.kind, kKindPassesBy)) StagePlaySoundGain(kSoundFlyBy, volume);
  if (!(entry.velocity.z > 0)) return;
  StagePlaySoundGain(entry.kind == kTransport || entry.kind == kCourier ? kSoundFlyByLarge : kSoundFlyByHeadOn, volume);
}

// A pursuer's engine goes by its flags, not by its kind, so this test has to come first.
Sound EngineOf(const StageWorldEntry& entry) {
  if (entry.placementFlags & kPlacementPursuer) {
    return entry.pursuer.flags & kPursuerSecond ? kSoundRamEngine : kSoundPursuerEngine;
  }
  return EntryTraitsOf(entry.kind).engine;
}

// Loudness grows with size and zoom and falls with distance. At a loudness of 0.25 most kinds get
// 0.5 and those heard from afar get 1; a bomber gets half of 0.5. Where the stage is flown
// through, squaring makes 0.25 of the 0.5, so engines fade sooner with distance.
float EngineVolume(const StageWorldEntry& entry, float distance) {
  const bool fliesThrough = GameStateGetStageByte();
  const float size = entry.kind == kEscort ? 1 : +entry.scale;
  const float loudness = size * ViewGetFocalLength() / (distance * kReach);
  const EntryTraits& traits = EntryTraitsOf(entry.kind);
  if (traits.engine == kSoundBomberEngine) {
    const float volume =
        fliesThrough ? float(std::pow(Saturate(loudness * kJetFlownThrough), +kJetFade)) : Saturate(loudness * kHeard);
    return volume * kJetVolume;
  }
  const float volume = Saturate(loudness * (traits.isHeardFromAfar ? kFarHeard : kHeard));
  return fliesThrough ? volume * volume : volume;
}

}  // namespace

void EntryFlightSounds(StageWorldEntry& entry) {
  if (StageIsCovered()) {
    // Releasing both leaves the handles empty, so the loops can start anew once the stage is no
    // longer covered.
    SndRelease(entry.sndLoopA);
    return SndRelease(entry.sndLoopB);
  }
  PlayPassing(entry);
  const Vec3 place = ViewTransformPoint(entry.position);
  // The guns start this loop, but its panning follows the entry from here.
  if (ProfileSoundSettingOff()) SndSetPanFromPosition(entry.sndLoopA, place);

  const Sound engine = EngineOf(entry);
  if (engine == kNoSound) return;
  const float volume = EngineVolume(entry, Length(place));
  if (volume < kAudible) return SndRelease(entry.sndLoopB);  // it would take a voice for nothing
  if (!entry.sndLoopB) entry.sndLoopB = StagePlaySoundHandle(engine, volume);
  // Set in each update, since the loop lives on while the distance changes.
  SndSetVolume(entry.sndLoopB, volume);
  if (ProfileSoundSettingOff()) SndSetPanFromPosition(entry.sndLoopB, place);
}

}  // namespace title
