// Motions: paths that objects of the game play, from one table that is loaded at the start.
#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "title/engine/math/vector.h"
#include "title/engine/world/curve.h"

namespace title {

class LoadedFile;

struct MotionEntry {
  u32 unused0;
  s32 firstFrame, lastFrame;
  s32 frameCount;
  Vec3 start, end;
  Vec3 extent;
  Ptr<KeyframeCurve> channels;  ///< three for the position, three for the rotation in degrees
  Ptr<void> unused56;
};
static_assert(sizeof(MotionEntry) == 60);

/// Starts to load the motions. Each request wants a release; cursors end with the last one.
void MotionTableRequestDefault();
bool MotionTableIsLoading();
/// Also when the file with the motions isn't found.
bool MotionTableIsEmpty();
void MotionTableRelease();

/// The motions that a file lists. `file.Intact()` tells whether they may be used.
std::span<const Ptr<MotionEntry>> ConvertMotions(LoadedFile& file);

struct MotionPose {
  Vec3 position;
  Vec3 angles;
};
struct MotionPath {
  Vec3 start, end;
};

/// Plays one motion. Lies in its owner's record.
struct MotionCursor {
  Ptr<const MotionEntry> entry = nullptr;  ///< null: none
  f32 time = 0;                            ///< in frames
  f32 rate = 0;
};
static_assert(sizeof(MotionCursor) == 12);

/// False, and the cursor goes on as before, when there is no such motion.
bool MotionStart(MotionCursor& cursor, int motion);
void MotionReset(MotionCursor& cursor);

// Without a motion these do nothing, and give false, nothing or 0.

/// Stays within the motion's frames.
bool MotionAdvance(MotionCursor& cursor, float step);
void MotionSetTime(MotionCursor& cursor, float time);
std::optional<MotionPose> MotionEvaluate(const MotionCursor& cursor);
std::optional<MotionPath> MotionGetVectorsAB(const MotionCursor& cursor);
std::optional<Vec3> MotionGetVectorC(const MotionCursor& cursor);
float MotionGetTime(const MotionCursor& cursor);
float MotionGetEnd(const MotionCursor& cursor);
/// True without a motion, too: nobody waits for what never moves.
bool MotionIsAtEnd(const MotionCursor& cursor);

}  // namespace title
