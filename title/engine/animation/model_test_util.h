// For tests and benchmarks of animated models.
#pragma once

#include <vector>

#include "sample/writers/animated_model_writer.h"
#include "title/engine/animation/model_bank_file.h"
#include "title/engine/animation/model_instance.h"
#include "title/engine/animation/model_manager.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/game_files_test_util.h"

namespace title {

/// Until its end, every stage shows these models, as long as it runs its tasks.
class ShownModels {
 public:
  static constexpr uint32_t kBank = 1;

  explicit ShownModels(const std::vector<sample::AnimatedModel>& models) {
    files_.Write("data/models.bin", sample::MakeAnimatedModels(models));
    ModelBankFileStart();
    while (!ModelBankFileReady()) FileLoaderTick();
    std::ranges::fill(stageModelBanks, &banks_[0]);
    TimeScaleCreateTask();
    ModelManagerCreateTask(0);
  }
  ~ShownModels() {
    TaskKill(TaskFindById(TaskId::Models));
    TaskRunFrame();
    ModelBankFileRelease();
  }

  static constexpr uint32_t Id(uint32_t number, uint32_t bank = kBank) { return bank << 24 | number << 16; }

 private:
  const GameFiles files_;
  const Vector<u32> banks_{kBank, 0};
};

}  // namespace title
