#include "sample/file_writer.h"
#include "sample/sample.h"
#include "title/core/containers.h"
#include "title/pipeline/motion.h"

namespace sample {
namespace {

using namespace title;

constexpr int kKeys = 3;

/// A way from the origin to `end` and around a bend, turning by so many degrees on its way.
struct Path {
  int frames;
  Vec3 bend, end;
  Vec3 turn;
};
const Path kPaths[] = {
    {40, {3, 1, 0}, {0, 0, 0}, {0, 0, 360}},      // staggers, and rolls once
    {40, {-3, 1, 0}, {0, 0, 0}, {0, 0, -360}},    // the same to the other side
    {120, {0, 0, -60}, {0, 0, -120}, {0, 0, 0}},  // straight ahead
    {120, {30, 5, -60}, {0, 0, -120}, {0, 20, -40}}, {120, {-30, 5, -60}, {0, 0, -120}, {0, -20, 40}},
    {180, {0, 40, -60}, {0, 60, -90}, {45, 0, 0}},
};

const Step kMotions{"motions", [](Folder& game) {
                      constexpr int kCount = std::size(kPaths);
                      Vector<Ptr<MotionEntry>> list(kCount + 1);
                      Vector<MotionEntry> entries(kCount);
                      Vector<KeyframeCurve> channels(6 * kCount);
                      Vector<CurveKey> keys(channels.size() * kKeys);
                      for (int i = 0; i < kCount; ++i) {
                        const Path& path = kPaths[i];
                        list[i] = &entries[i];
                        entries[i] = {.lastFrame = path.frames, .frameCount = path.frames, .end = path.end};
                        entries[i].extent = path.end;
                        entries[i].channels = &channels[6 * i];
                        for (int axis = 0; axis < 6; ++axis) {
                          const bool isAngle = axis >= 3;
                          const float middle = isAngle ? path.turn[axis - 3] / 2 : +path.bend[axis];
                          const float end = isAngle ? +path.turn[axis - 3] : +path.end[axis];
                          CurveKey* const key = &keys[(6 * i + axis) * kKeys];
                          key[0] = {0, 0, 2 * middle, 2 * middle};
                          key[1] = {0.5f, middle, end, end};
                          key[2] = {1, end, 2 * (end - middle), 2 * (end - middle)};
                          channels[6 * i + axis] = {kKeys, key};
                        }
                      }
                      FileWriter file;
                      file.Add(list);
                      file.Add(entries);
                      file.Add(channels);
                      file.Add(keys);
                      game.Write("data/motions.bin", file.Finish());
                    }};

}  // namespace
}  // namespace sample
