/*
 * Writes all registered animated models into one file, each at the place of its number, and gives
 * every stage the same list of model banks.
 */
#include "sample/animated_models.h"

#include <algorithm>

#include "title/engine/animation/model_manager.h"

namespace sample {
namespace {

constexpr uint32_t kSharedBank = 2;

const Step kAnimatedModels{"animated models", [](Folder& game) {
                             std::vector<AnimatedModel> models;
                             for (const auto& [id, make] : AnimatedModels::All()) {
                               // The number sits in bits 16 to 23 of the id: 0x30005 gives 3, the
                               // fourth place.
                               const size_t number = id >> 16 & 0xFF;
                               models.resize(std::max(models.size(), number + 1));  // numbers that nobody has are empty
                               models[number] = make();
                             }
                             game.Write("data/models.bin", MakeAnimatedModels(models));
                             const auto banks = AddList<guest::u32>({kSharedBank, 0});
                             for (guest::Ptr<const guest::u32>& list : title::stageModelBanks) list = banks;
                           }};

}  // namespace
}  // namespace sample
