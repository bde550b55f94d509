#include "title/engine/animation/rig_files.h"

#include "title/engine/files/data_block.h"
#include "title/engine/files/data_path.h"
#include "title/engine/files/loaded_file.h"

namespace title {
namespace {

const Constant<Ptr<const char>> kMotionName{0x825393D8, "motion"};
const Constant<const char*> kRigFile{0x820266A0, "data/rigs.bin"}, kMotionNumbers{0x8202666C, "data/blocks.bin"};

FileRequest rigs, motions;
DataFile motionNumbers;

void Load(FileRequest& request, std::string_view name, bool (*convert)(LoadedFile&)) {
  request.Load(name, kHeapMain,
               [convert](LoadedFile& file) { return convert(file) ? LoadStep::Done : LoadStep::Damaged; });
}

}  // namespace

bool ConvertRigs(LoadedFile& file) {
  const RigFile& header = file.Header<RigFile>();
  for (const Ptr<Skeleton>& skeleton : file.Follow(header.skeletons, header.count)) {
    if (!file.HasFollowed(skeleton)) FollowSkeleton(file, skeleton);
  }
  return file.Intact();
}

bool ConvertRigMotions(LoadedFile& file) {
  const RigMotionFile& header = file.Header<RigMotionFile>();
  for (const Ptr<PoseClip>& motion : file.Follow(header.motions, header.count)) {
    if (!file.HasFollowed(motion)) FollowPoseClip(file, motion);
  }
  return file.Intact();
}

void Task45FilesLoad() {
  Load(motions, DataPath(kMotionName), ConvertRigMotions);
  Load(rigs, +kRigFile, ConvertRigs);
  motionNumbers.Load(static_cast<const char*>(kMotionNumbers));
}

bool Task45FilesBusy() { return !FigureMotionData() || !FigureRigData() || motionNumbers.IsLoading(); }

void Task45FilesRelease() {
  motions.Release();
  rigs.Release();
  motionNumbers.Free();
}

const RigFile* FigureRigData() { return static_cast<const RigFile*>(rigs.GetData()); }
const RigMotionFile* FigureMotionData() { return static_cast<const RigMotionFile*>(motions.GetData()); }

int32_t Task45FindBlockEntry(const char* name) {
  const DataBlock* const block = motionNumbers.GetBlock();
  return block ? DataBlockFind(block, name) : kNoMotionId;
}

}  // namespace title
