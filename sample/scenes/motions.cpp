/*
 * Builds one binary file of 256 motions, each made of six curves with three keys: three curves for
 * the position and three for the angles. A number that Motions lacks takes one of the six usual
 * ones by remainder. The entries point to channels and the channels to keys, so all four vectors
 * get their full size first and must not grow until the writer is done with them.
 */
#include "sample/scenes/motions.h"

#include "sample/tables.h"
#include "sample/writers/file_writer.h"
#include "title/engine/core/containers.h"
#include "title/engine/world/motion.h"

namespace sample {
namespace {

using namespace title;

constexpr int kMotions = 256;  // the title's code asks for numbers up to 228

/// For numbers that nobody else has made one for.
const Motion kUsual[] = {
    {40, {0, 2, 0}, {0, 0, 0}, {0, 0, 360}},          {40, {3, 1, 0}, {0, 0, 0}, {0, 0, 360}},
    {40, {-3, 1, 0}, {0, 0, 0}, {0, 0, -360}},        {120, {30, 5, -60}, {0, 0, -120}, {0, 20, -40}},
    {120, {-30, 5, -60}, {0, 0, -120}, {0, -20, 40}}, {180, {0, 40, -60}, {0, 60, -90}, {45, 0, 0}},
};

constexpr int kChannels = 6, kKeys = 3;

/// Through the middle halfway, without a corner.
void SetKeys(CurveKey* keys, float middle, float end) {
  // The last two values of a key are slopes: at the ends those of the straight lines to and from
  // the middle, in between that of the whole way. With middle 1 and end 4 they are 2, 4 and 6.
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
    const auto known = Motions::All().find(i);
    const Motion& motion = known != Motions::All().end() ? known->second : kUsual[i % std::size(kUsual)];
    list[i] = &entries[i];
    entries[i] = {.lastFrame = motion.frames, .frameCount = motion.frames, .end = motion.end, .extent = motion.end};
    entries[i].channels = &channels[i * kChannels];
    for (int axis = 0; axis < 3; ++axis) {
      CurveKey* const position = &keys[(i * kChannels + axis) * kKeys];
      CurveKey* const angle = position + 3 * kKeys;
      SetKeys(position, motion.bend[axis], motion.end[axis]);
      if (axis == 1) {
        // Raises all three keys alike once the slopes are set, so the path keeps its shape.
        for (int key = 0; key < kKeys; ++key) position[key].value += motion.height;
      }
      SetKeys(angle, motion.turn[axis] / 2 + motion.tilt[axis], motion.turn[axis]);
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

const Step kMotionFile{"motions", [](Folder& game) { game.Write(AddFileName("data/motions.bin"), MakeMotions()); }};

}  // namespace
}  // namespace sample
