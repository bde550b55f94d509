// The files of what moves by its joints: skeletons, and the motions for them.
#pragma once

#include "title/transform/pose_data.h"

namespace title {

struct RigFile {
  u32 unused;
  s32 count;
  Ptr<Ptr<Skeleton>> skeletons;
  Ptr<Ptr<const char>> names;
};

struct RigMotionFile {
  u16 unused;
  u16 users;
  s32 count;
  Ptr<Ptr<PoseClip>> motions;
  Ptr<Ptr<const char>> names;
};
static_assert(sizeof(RigFile) == 16 && sizeof(RigMotionFile) == 16);

}  // namespace title
