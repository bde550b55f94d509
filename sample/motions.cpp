#include "sample/file_writer.h"
#include "sample/sample.h"
#include "title/core/containers.h"
#include "title/pipeline/motion.h"

namespace sample {
namespace {

using namespace title;

/// A way around a bend that starts at the origin, with turns in degrees.
struct Way {
  int frames;
  Vec3 bend, end;
  Vec3 turn;
};
// The title's code asks for motions by numbers up to 228: the ways repeat. 169, 170 and 228 are blows to an aircraft.
constexpr int kMotions = 256;
const Way kWays[] = {
    {40, {0, 2, 0}, {0, 0, 0}, {0, 0, 360}},          {40, {3, 1, 0}, {0, 0, 0}, {0, 0, 360}},
    {40, {-3, 1, 0}, {0, 0, 0}, {0, 0, -360}},        {120, {30, 5, -60}, {0, 0, -120}, {0, 20, -40}},
    {120, {-30, 5, -60}, {0, 0, -120}, {0, -20, 40}}, {180, {0, 40, -60}, {0, 60, -90}, {45, 0, 0}},
};

constexpr int kChannels = 6, kKeys = 3;

/// Through the middle halfway, without a corner.
void SetKeys(CurveKey* keys, float middle, float end) {
  keys[0] = {0, 0, 2 * middle, 2 * middle};
  keys[1] = {0.5f, middle, end, end};
  keys[2] = {1, end, 2 * (end - middle), 2 * (end - middle)};
}

std::string MakeMotions() {
  Vector<Ptr<MotionEntry>> list(kMotions + 1);
  Vector<MotionEntry> entries(kMotions);
  Vector<KeyframeCurve> channels(kMotions * kChannels);
  Vector<CurveKey> keys(channels.size() * kKeys);
  for (int i = 0; i < kMotions; ++i) {
    const Way& way = kWays[i % std::size(kWays)];
    list[i] = &entries[i];
    entries[i] = {.lastFrame = way.frames, .frameCount = way.frames, .end = way.end, .extent = way.end};
    entries[i].channels = &channels[i * kChannels];
    for (int axis = 0; axis < 3; ++axis) {
      CurveKey* const position = &keys[(i * kChannels + axis) * kKeys];
      CurveKey* const angle = position + 3 * kKeys;
      SetKeys(position, way.bend[axis], way.end[axis]);
      SetKeys(angle, way.turn[axis] / 2, way.turn[axis]);
      entries[i].channels[axis] = {kKeys, position};
      entries[i].channels[axis + 3] = {kKeys, angle};
    }
  }
  FileWriter file;
  file.Add(list);
  file.Add(entries);
  file.Add(channels);
  file.Add(keys);
  return file.Finish();
}

const Step kMotionFile{"motions", [](Folder& game) { game.Write("data/motions.bin", MakeMotions()); }};

}  // namespace
}  // namespace sample
