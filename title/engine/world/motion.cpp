/*
 * Loads one shared table of motions, counted by its users, and plays them through cursors that
 * their owners hold. A request starts the load, MotionStart points a cursor at a table entry,
 * advancing moves its time, and evaluating samples the entry's curves there. Cursors point into
 * the loaded file, so they must not be used after the last release.
 */
#include "title/engine/world/motion.h"

#include <algorithm>

#include "title/engine/files/file_loader.h"
#include "title/engine/files/loaded_file.h"
#include "title/engine/found/found_file.h"
#include "title/engine/math/angle.h"

namespace title {

namespace {

// The conversion comes first because Intact() tells how it went.
const FoundFile kFile{"the motions", [](LoadedFile& file) { return !ConvertMotions(file).empty() && file.Intact(); },
                      "data/motions.bin"};
constexpr int kChannels = 6;

struct MotionTable {
  FileRequest file;
  std::span<const Ptr<MotionEntry>> entries;
  int users = 0;
};
MotionTable table;

void SetTime(MotionCursor& cursor, float time) {
  const float first = cursor.entry->firstFrame, last = cursor.entry->lastFrame;
  cursor.time = std::min(last, std::max(first, time));
}

}  // namespace

std::span<const Ptr<MotionEntry>> ConvertMotions(LoadedFile& file) {
  const std::span<Ptr<MotionEntry>> entries = file.FollowList(file.Start<Ptr<MotionEntry>>(), ListEnd::Zero);
  for (const Ptr<MotionEntry>& reference : entries) {
    const MotionEntry* const entry = file.Follow(reference);
    if (!entry) continue;
    // MotionEvaluate reads the channels without a null check.
    file.Require(entry->channels);
    for (const KeyframeCurve& channel : file.Follow(entry->channels, kChannels))
      file.Follow(channel.keys, channel.count);
  }
  return entries;
}

void MotionTableRequestDefault() {
  // Counts even when no file is found, so requests and releases still pair up; only the first user
  // loads.
  if (table.users++ || kFile.Path().empty()) return;
  table.file.Load(kFile.Path(), kHeapMain, [](LoadedFile& file) {
    const auto entries = ConvertMotions(file);
    if (!file.Intact()) return LoadStep::Damaged;
    // Set only for an intact file; a damaged one leaves the table empty, and MotionStart then
    // refuses any number.
    table.entries = entries;
    return LoadStep::Done;
  });
}

bool MotionTableIsLoading() { return table.file.IsBusy(); }
bool MotionTableIsEmpty() { return table.entries.empty(); }

void MotionTableRelease() {
  if (table.users > 0 && --table.users > 0) return;
  // The entries lie in the file, so the view of them goes first.
  table.entries = {};
  table.file.Release();
}

bool MotionStart(MotionCursor& cursor, int motion) {
  if (motion < 0 || motion >= int(table.entries.size())) return false;
  const MotionEntry* const entry = table.entries[motion];
  // The rate turns frames into curve time: with 20 frames, frame 10 is 0.5. Time starts at 0 even
  // where the first frame is later; the first advance brings it into range.
  cursor = {entry, 0, 1 / float(entry->frameCount)};
  return true;
}

void MotionReset(MotionCursor& cursor) { cursor = {}; }

bool MotionAdvance(MotionCursor& cursor, float step) {
  if (cursor.entry) SetTime(cursor, cursor.time + step);
  return cursor.entry;
}
void MotionSetTime(MotionCursor& cursor, float time) {
  if (cursor.entry) SetTime(cursor, time);
}

std::optional<MotionPose> MotionEvaluate(const MotionCursor& cursor) {
  if (!cursor.entry) return std::nullopt;
  const auto sample = [&](int channel) {
    return CurveEvaluate(&cursor.entry->channels[channel], cursor.time * cursor.rate);
  };
  return MotionPose{{sample(0), sample(1), sample(2)}, Vec3{sample(3), sample(4), sample(5)} * kRadiansPerDegree};
}

std::optional<MotionPath> MotionGetVectorsAB(const MotionCursor& cursor) {
  if (!cursor.entry) return std::nullopt;
  return MotionPath{cursor.entry->start, cursor.entry->end};
}
std::optional<Vec3> MotionGetVectorC(const MotionCursor& cursor) {
  if (!cursor.entry) return std::nullopt;
  return cursor.entry->extent;
}

float MotionGetTime(const MotionCursor& cursor) { return cursor.entry ? +cursor.time : 0; }
float MotionGetEnd(const MotionCursor& cursor) { return cursor.entry ? +cursor.entry->lastFrame : 0; }
// The exact comparison works because SetTime clamps to the last frame itself. A cleared cursor has
// 0 on both sides.
bool MotionIsAtEnd(const MotionCursor& cursor) { return cursor.time == MotionGetEnd(cursor); }

}  // namespace title
