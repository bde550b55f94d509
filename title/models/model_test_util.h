// For tests and benchmarks of animated models.
#pragma once

#include <vector>

#include "sample/animated_model_writer.h"
#include "title/core/file_loader.h"
#include "title/core/game_files_test_util.h"
#include "title/models/model_bank_file.h"
#include "title/models/model_instance.h"
#include "title/models/model_manager.h"
#include "title/tasks/task_manager.h"
#include "title/tasks/time_scale.h"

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
