/*
 * This turns the files of a bank into textures, buffers and display lists, one step per call.
 * Textures are made one by one. Models first get their buffers; then the file's records are
 * replaced by a compact copy, and from there on the display lists are recorded. Whether `data_` is
 * set tells which of the two stages a call belongs to. Models can be found only once the copy
 * exists, as they point into it.
 */
#include "title/engine/models/bank_content.h"

#include <algorithm>
#include <cstring>

#include "runtime/app/log.h"
#include "title/engine/models/bank_data.h"
#include "title/engine/models/model_buffers.h"
#include "title/engine/models/model_lists.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/passes/render_pass.h"
#include "title/engine/render/gfx.h"

namespace title {
namespace {

// Models that are drawn in a way of their own are known by the start of their names.
constexpr int kCloudBank = 21;
const Constant<const char*> kCloudSea{0x8201FCB4, "cloud_sea"};
constexpr int kLandBanks[] = {5, 10, 15};
const Constant<const char*> kLand{0x8201FCAC, "land"};
const Constant<const char*> kTerrain{0x8201FCA0, "_terrain"};
const Constant<const char*> kMountain{0x8201FC94, "_mountain"};
const Constant<const char*> kHorizon{0x8201FC88, "_horizon"};

// Their models take the softened shadows whatever their groups say.
const Constant<int32_t> kFirstShadowedBank{0x8208C8D4, 47}, kSecondShadowedBank{0x8208C8D8, 48};

constexpr uint32_t kFirstTextureKey = 0x02000000;

// The comparison stops at the end of a shorter name, which then doesn't match.
bool StartsWith(const char* name, const char* start) { return std::strncmp(name, start, std::strlen(start)) == 0; }

/// "land", a letter or digit if there is one, and its kind.
bool IsLandscape(const char* name) {
  if (!StartsWith(name, kLand)) return false;
  name += std::strlen(kLand);
  // One character at most is skipped: "land_terrain" and "land3_terrain" match, "land12_terrain"
  // doesn't.
  if (*name && *name != '_') ++name;
  return StartsWith(name, kTerrain) || StartsWith(name, kMountain) || StartsWith(name, kHorizon);
}

bool SdclIsListedId(int bank) { return bank == kFirstShadowedBank || bank == kSecondShadowedBank; }

// A name counts only in its own banks, while the shadow flag depends on the bank alone. Flags can
// add up; 0 means nothing special.
uint32_t ListFlagsOf(int bank, const char* name) {
  uint32_t flags = 0;
  if (bank == kCloudBank && StartsWith(name, kCloudSea)) flags |= kModelListPlain;
  if (std::ranges::count(kLandBanks, bank) && IsLandscape(name)) flags |= kModelListSwitch5;
  if (SdclIsListedId(bank)) flags |= kModelListShadow2;
  return flags;
}

}  // namespace

// This also works for a bank that was given up halfway: `models_` has just those whose buffers
// were made.
BankContent::~BankContent() {
  GfxDeleteLists(firstList_, uint32_t(2 * models_.size()));
  TexPackageFree(textures_);
  for (const Model& model : models_) {
    ModelBuffersDelete(kGfxArrayBuffer, model.vertexBuffers);
    ModelBuffersDelete(kGfxElementArrayBuffer, model.indexBuffers);
  }
}

bool BankContent::MakeTexture(const TexPackage& package) {
  const uint32_t image = uint32_t(textures_.size());
  if (image == package.ImageCount()) return false;
  // Bank 21 and image 3 give 0x02150003. Keys that the package brings take precedence.
  const uint32_t ownKey = kFirstTextureKey | bank_ << 16 | image;
  TextureRecord* const texture = package.CreateOne(image, package.Keys().empty() ? ownKey : +package.Keys()[image]);
  // A texture that failed is kept as null with the id 0. So ids stay in line with image numbers,
  // and the next call goes on to the next image.
  textures_.push_back(texture);
  textureIds_.push_back(texture ? +texture->id : 0);
  return true;
}

// A bank with two models takes two calls for buffers, one to finish them and at least two for
// lists; the call after that returns false. The file isn't read any more once `data_` is set.
bool BankContent::BuildModel(BankDataHeader& file) {
  if (!data_) {
    const int next = int(models_.size());
    // A bank without models comes here with its first call.
    if (next >= file.modelCount) {
      FinishBuffers(file);
    } else {
      const BankModel& model = *file.models[next];
      models_.push_back({.vertexBuffers = ModelVertexListBuild(model), .indexBuffers = ModelIndexListBuild(model)});
    }
    return true;
  }
  if (preparedModels_ == models_.size()) return false;
  BankEntryPrepareStep();
  return true;
}

void BankContent::FinishBuffers(BankDataHeader& file) {
  rex::Log("title").debug("Bank {} is loaded: all models have {} bytes of vertices and {} of indices", bank_,
                          ModelBufferStats(kGfxArrayBuffer).bytes, ModelBufferStats(kGfxElementArrayBuffer).bytes);
  // The copy has no vertices or indices, so all buffers must have been made before.
  data_ = BankDataCompact(file);
  firstList_ = GfxGenLists(uint32_t(2 * models_.size()));
  for (size_t i = 0; i < models_.size(); ++i) {
    // These pointers lead into `data_`, which has to live as long as the models. A model whose
    // name has no id stays null and can't be found.
    if (ResourceFindNamed(data_->names[i]) != kNoResource) models_[i].model = data_->models[i];
    ModelListCache& lists = models_[i].lists;
    lists.maxInstances = 1;
    if (!firstList_) continue;  // without lists models are drawn group by group
    // With a first list of 100, model 3 has 106 for its opaque groups and 107 for the blended
    // ones.
    lists.opaqueLists[0] = firstList_ + uint32_t(2 * i);
    lists.blendedLists[0] = lists.opaqueLists[0] + 1;
  }
}

void BankContent::BankEntryPrepareStep() {
  // The bank is in the upper half, the model's place in the lower one.
  const int32_t id = bank_ << 16 | preparedModels_;
  GfxListFramebuffer(RenderPassGet(kSceneRecord)->surface.Framebuffer());
  // While the builder returns true, the same model is up again in the next step. Only false moves
  // on.
  if (!ModelBuildDisplayLists(id, ListFlagsOf(bank_, data_->names[preparedModels_]))) ++preparedModels_;
  // The framebuffer is set only for the recording of this step.
  GfxListFramebuffer(0);
}

// The whole name has to match, and the first of several equal ones wins. Before the buffers are
// finished there are no names, so the result is -1.
int BankContent::IndexOf(std::string_view name) const {
  const auto names = Names();
  const auto found = std::ranges::find_if(names, [name](const char* one) { return name == one; });
  return found == names.end() ? -1 : int(found - names.begin());
}

BankContent::Model* BankContent::Find(uint32_t index) {
  return index < models_.size() && models_[index].model ? &models_[index] : nullptr;
}

}  // namespace title
