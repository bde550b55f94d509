/*
 * Lets a light follow the keys of its source over the time of a stage. LightBlendForStage finds
 * the keys for the current stage, picks those around the given time and either copies one light or
 * mixes two with LightBlend.
 */
#include "title/engine/lighting/light_keyframes.h"

#include <algorithm>
#include <cmath>

#include "title/engine/found/data_check.h"
#include "title/engine/math/math.h"
#include "title/engine/world/stage_place.h"

namespace title {

const Static<StageTracks[2]> stageTracks{0x8201ED18};

namespace {

const DataCheck kCheck{[] {
  for (const StageTracks& stage : stageTracks) {
    // The inner loop stops only at the end mark, so a list that fails the check is passed over.
    if (!KeepList(stage.tracks, [](const LightTrack& track) { return track.source == kNoLight; })) continue;
    for (const LightTrack* track = stage.tracks; track->source != kNoLight; ++track) {
      KeepList(track->keys, [](const LightKey& key) { return key.light == kNoLight; });
    }
  }
}};

/// Null when the light stays as it is all through the stage.
const LightKey* FindKeys(uint32_t source) {
  const auto stage =
      std::ranges::find(stageTracks, GameStateGetStage(), [](const auto& entry) { return +entry.stage; });
  if (stage == stageTracks.end() || !stage->tracks) return nullptr;
  const LightTrack* track = stage->tracks;
  while (track->source != source && track->source != kNoLight) ++track;
  // An empty list counts as none, so the caller can always read the entry after the first key.
  return track->source == source && track->keys && track->keys->light != kNoLight ? track->keys.get() : nullptr;
}

int Copy(int light, int source) {
  LightSetTarget(light, LightGetParams(source), 0);
  return source;
}

}  // namespace

int LightBlendForStage(int light, int source, float time) {
  if (light < 0 || light >= kNoLight) return source;
  const LightKey* before = FindKeys(source);
  if (!before) return Copy(light, source);
  while (before[1].light != kNoLight && before[1].time <= time) ++before;
  // Before the first key and after the last there is no second one, and the nearest key holds.
  const bool isBetween = time >= before->time && before[1].light != kNoLight;
  const LightKey* after = isBetween ? before + 1 : before;
  const float span = after->time - before->time;
  // Keys at the same time would divide by zero. Between light 31 at 10 and 32 at 20, a time of
  // 12.5 gives a share of 0.25.
  if (after->light == +before->light || IsNearZero(span)) return Copy(light, before->light);

  LightBlend(LightGetParams(light), LightGetParams(before->light), LightGetParams(after->light),
             (time - before->time) / span);
  return light;
}

void LightBlend(LightParams& light, const LightParams& from, const LightParams& to, float t) {
  light.direction = Vec3Lerp(from.direction, to.direction, t);
  for (const auto color : {&LightParams::diffuse, &LightParams::specular, &LightParams::sky, &LightParams::ambient}) {
    light.*color = Vec4Lerp(from.*color, to.*color, t);
  }
}

}  // namespace title
