// The files of what moves by its joints: skeletons, motions for them, and the motions' names. They are loaded once, at
// the start, and stay.
#pragma once

#include "title/engine/animation/pose_data.h"

namespace title {

class LoadedFile;

struct RigFile {
  u32 unused;
  s32 count;
  Ptr<Ptr<Skeleton>> skeletons;
  u32 names;  ///< only tools read them
};

struct RigMotionFile {
  u16 unused;
  u16 users;
  s32 count;
  Ptr<Ptr<PoseClip>> motions;
  u32 names;  ///< only tools read them
};
static_assert(sizeof(RigFile) == 16 && sizeof(RigMotionFile) == 16);

/// False when the file is damaged.
bool ConvertRigs(LoadedFile& file);
bool ConvertRigMotions(LoadedFile& file);

void Task45FilesLoad();
/// Until all of them are there.
bool Task45FilesBusy();
void Task45FilesRelease();

// Null while they aren't loaded.
const RigFile* FigureRigData();
const RigMotionFile* FigureMotionData();

constexpr int32_t kNoMotionId = -1;
/// The motion that the scenes know by a name.
int32_t Task45FindBlockEntry(const char* name);

}  // namespace title
