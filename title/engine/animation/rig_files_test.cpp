#include "title/engine/animation/rig_files.h"

#include "title/engine/animation/crew_test_util.h"
#include "title/engine/files/damage_test_util.h"

namespace title {
namespace {

std::string ReadSample(const char* name) {
  const auto folder = rex::filesystem::GetExecutableFolder().parent_path() / "sample/original/data";
  const std::vector<uint8_t> bytes = rex::filesystem::ReadFile(folder / name);
  return {bytes.begin(), bytes.end()};
}

TEST(RigFiles, DamagedSkeletonsAreRefused) {
  const auto use = [](void* data) {
    const RigFile& rigs = *static_cast<const RigFile*>(data);
    for (int i = 0; i < rigs.count; ++i) {
      if (rigs.skeletons[i]) Pose(*rigs.skeletons[i]).Update(0, {});
    }
  };
  ExpectSurvivesDamage(ReadSample("rigs.bin"), ConvertRigs, use);
}

TEST(RigFiles, DamagedMotionsAreRefused) {
  const LoadedBytes bytes(ReadSample("rigs.bin"));
  LoadedFile file("rigs", bytes.Data(), bytes.Size());
  ASSERT_TRUE(ConvertRigs(file));
  const Skeleton& skeleton = *static_cast<const RigFile*>(bytes.Data())->skeletons[0];
  const auto use = [&](void* data) {
    const RigMotionFile& motions = *static_cast<const RigMotionFile*>(data);
    for (int i = 0; i < motions.count; ++i) {
      if (!motions.motions[i]) continue;
      Pose pose(skeleton);
      pose.BindClip(*motions.motions[i]);
      for (const float frame : {0.f, 30.f, 1000.f}) pose.Update(frame, {});
    }
  };
  ExpectSurvivesDamage(ReadSample("motion.bin"), ConvertRigMotions, use);
}

// The loader stops for good, so this runs in a process of its own.
TEST(RigFilesDeathTest, StopTheLoaderWhenOneIsDamaged) {
  const GameFiles files;
  files.Write("data/motion.bin", ReadSample("motion.bin").substr(0, 200));
  files.Write("data/rigs.bin", ReadSample("rigs.bin"));
  files.Write("data/blocks.bin", ReadSample("blocks.bin"));
  const auto load = [] {
    Task45FilesLoad();
    while (!FileLoaderHasFailed()) FileLoaderTick();
    EXPECT_TRUE(Task45FilesBusy());
    EXPECT_FALSE(FigureMotionData());
    EXPECT_EQ(Task45FindBlockEntry("walk"), kNoMotionId);
    std::exit(testing::Test::HasFailure());
  };
  EXPECT_EXIT(load(), testing::ExitedWithCode(0), "is missing or damaged");
}

using RigFilesTest = CrewTest;
TEST_F(RigFilesTest, NameTheMotions) {
  EXPECT_EQ(Task45FindBlockEntry("walk"), kWalk);
  EXPECT_EQ(Task45FindBlockEntry("run"), kNoMotionId);
}

}  // namespace
}  // namespace title
