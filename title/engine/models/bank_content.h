// What a resource bank holds. It is made from the bank's files in small steps, so that it can take several frames.
#pragma once

#include <algorithm>
#include <span>
#include <string_view>

#include "title/engine/core/containers.h"
#include "title/engine/models/model_bank.h"
#include "title/engine/render/texture_package.h"

namespace title {

class BankContent {
 public:
  /// A model with what the renderer has of it.
  struct Model {
    const BankModel* model = nullptr;  ///< null until all have their buffers, and for those without an id
    Vector<u32> vertexBuffers, indexBuffers;
    ModelListCache lists{};
  };

  explicit BankContent(int bank) : bank_(bank) {}
  ~BankContent();
  BankContent(const BankContent&) = delete;

  // Each call is one step. False: nothing was left to do.

  bool MakeTexture(const TexPackage& package);
  bool BuildModel(BankDataHeader& file);

  std::span<const u32> Textures() const { return textureIds_; }
  /// Of all models, also of those without an id.
  std::span<const Ptr<char>> Names() const {
    if (!data_) return {};
    return {data_->names.get(), size_t(std::max(+data_->modelCount, 0))};
  }
  /// Null: there is none.
  Model* Find(uint32_t index);
  /// -1: no model of the bank has this name.
  int IndexOf(std::string_view name) const;

 private:
  void FinishBuffers(BankDataHeader& file);
  void BankEntryPrepareStep();

  const int bank_;
  Vector<TextureRecord*> textures_;
  Vector<u32> textureIds_;
  UniquePtr<BankDataHeader> data_;
  Vector<Model> models_;
  uint32_t firstList_ = 0;  ///< of two for each model
  uint32_t preparedModels_ = 0;
};

}  // namespace title
