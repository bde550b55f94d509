/*
 * This checks a loaded bank, turns its references into usable ones in place, and can then copy it
 * without its geometry. Building goes from the header through names and models down to parts,
 * groups and streams, and trims counts that nothing stands behind. Damage is collected in the file
 * object and asked for once at the end. Only an intact bank has its matrix numbers brought to one
 * form. Compacting follows the references directly, so it needs a bank that was built
 * successfully.
 */
#include "title/engine/models/bank_data.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstring>
#include <vector>

#include "title/engine/render/vertex_format.h"

namespace title {
namespace {

/// Files may count records that they don't have.
template <class T>
std::span<T> FollowArray(LoadedFile& file, const Ptr<T>& records, s32& count) {
  // The count is changed in the record itself, so later loops over it find nothing to read.
  if (!records) count = 0;
  return file.Follow(records, count);
}

void ConvertPart(LoadedFile& file, ModelPart& part, int64_t materialCount) {
  // What can't be drawn is left out.
  const std::span<ModelGroup> all = FollowArray(file, part.groups, part.groupCount);
  // Kept groups move to the front in their order, and the count shrinks to them. The material is
  // compared without a sign: with two materials, 0 and 1 stay, while 2 and -1 go.
  const auto lost = std::ranges::remove_if(
      all, [=](uint32_t material) { return material >= materialCount; },
      [](const ModelGroup& group) { return uint32_t(group.material); });
  const std::span<ModelGroup> groups = all.first(all.size() - lost.size());
  part.groupCount = int32_t(groups.size());
  for (ModelGroup& group : groups) {
    // Such a group stays, but draws nothing.
    if (!group.indices) group.indexCount = 0;
    if (group.indexType == kModelIndex16) file.Follow(file.As<u16>(group.indices), group.indexCount);
    if (group.indexType == kModelIndex32) file.Follow(file.As<u32>(group.indices), group.indexCount);
  }
  for (size_t i = 0; i < std::size(part.streams); ++i) {
    const uint32_t component = 1u << i;
    // Files may have leftovers in places whose component the format doesn't name. They must not be
    // followed.
    if (!(part.vertexFormat & component)) part.streams[i] = nullptr;
    if (!part.streams[i]) continue;
    // A component of 12 bytes has three floats, so 100 vertices need 300. The product is taken in
    // 64 bits, as a damaged count could overflow 32.
    file.Follow(part.streams[i], int64_t{part.vertexCount} * (VertexFormatSize(component) / sizeof(f32)));
  }
}

void ConvertModel(LoadedFile& file, Ptr<BankModel> reference) {
  file.Require(reference);
  file.OffsetsFrom(reference);
  BankModel* const model = file.Follow(reference);
  // Nothing is reported here: the caller asks the file whether it is intact after all models.
  if (!model) return;
  // This may set the number of materials to 0, so it has to come before the parts, whose groups
  // are checked against it.
  FollowArray(file, model->materials, model->materialCount);
  FollowArray(file, model->matrices, model->matrixCount);
  for (ModelPart& part : FollowArray(file, model->parts, model->partCount)) {
    ConvertPart(file, part, model->materialCount);
  }
}

/// Vertices name the matrices that move them. Programs want the first row of each, but files may count the matrices.
void NameMatricesByRows(std::span<const Ptr<BankModel>> models) {
  // The place of a stream is the number of its component's bit in the format.
  constexpr int kPlace = std::countr_zero(uint32_t{kVertexBlendIndices}), kRows = 3;
  std::vector<std::span<f32>> streams;
  for (const BankModel* const model : models) {
    for (const ModelPart& part : std::span(model->parts.get(), size_t(std::max(+model->partCount, 0)))) {
      if (part.streams[kPlace]) streams.emplace_back(part.streams[kPlace].get(), size_t{4} * part.vertexCount);
    }
  }
  const auto isNoRow = [](float number) { return std::fmod(number, float(kRows)) != 0; };
  // One number that 3 doesn't divide is enough for the whole bank: 0 and 1 count matrices and
  // become 0 and 3. If 3 divides them all, they are taken as rows and keep their values.
  const bool areCounted =
      std::ranges::any_of(streams, [&](std::span<const f32> stream) { return std::ranges::any_of(stream, isNoRow); });
  // The first row of the last matrix that there is room for.
  constexpr float kLast = kRows * (kMaxInstances - 1);
  for (const std::span<f32> stream : streams) {
    // The order of the arguments matters: `std::max(0.f, x)` gives 0 when x is not a number. So
    // every result lies between 0 and the last row.
    for (f32& number : stream) number = std::min(std::max(0.f, number * (areCounted ? kRows : 1)), kLast);
  }
}

/// Calls `take` with all arrays but those of vertices and indices. It may change the reference that it is given.
template <class Take>
void ForEachArray(Ptr<BankDataHeader>& bank, const Take& take) {
  // Each reference is handed over before anything behind it is read. If `take` points it to a
  // copy, the walk goes on in the copy, and the source keeps its references.
  take(bank, 1);
  take(bank->models, bank->modelCount);
  take(bank->names, bank->modelCount);
  for (int i = 0; i < bank->modelCount; ++i) {
    // With the zero at its end.
    take(bank->names[i], int64_t(std::strlen(bank->names[i])) + 1);
    take(bank->models[i], 1);
    BankModel& model = *bank->models[i];
    take(model.materials, model.materialCount);
    take(model.matrices, model.matrixCount);
    take(model.parts, model.partCount);
    for (int j = 0; j < model.partCount; ++j) take(model.parts[j].groups, model.parts[j].groupCount);
  }
}

void ForgetGeometry(const BankModel& model) {
  for (int i = 0; i < model.partCount; ++i) {
    ModelPart& part = model.parts[i];
    std::ranges::fill(part.streams, nullptr);
    // The copy must not keep references into the file's block, which may be gone by the time it is
    // used.
    for (int j = 0; j < part.groupCount; ++j) part.groups[j].indices = part.groups[j].unused36 = nullptr;
  }
}

}  // namespace

bool ResourceBankBuild(LoadedFile& file) {
  const BankDataHeader& bank = file.Header<BankDataHeader>();
  const std::span<Ptr<BankModel>> models = file.Follow(bank.models, bank.modelCount);
  for (const Ptr<char>& name : file.Follow(bank.names, bank.modelCount)) file.Require(name);
  for (const Ptr<BankModel>& model : models) ConvertModel(file, model);
  // This has to come first: the next step reads the streams without any checks.
  if (!file.Intact()) return false;
  NameMatricesByRows(models);
  return true;
}

UniquePtr<BankDataHeader> BankDataCompact(BankDataHeader& bank) {
  const auto sizeOf = []<class T>(const Ptr<T>&, int64_t count) {
    // Sizes are rounded up to 4 bytes, so that what follows a name is aligned: "empty" has 6 bytes
    // with its end and takes 8. Negative counts take nothing.
    return (size_t(std::max<int64_t>(count, 0)) * sizeof(T) + 3) & ~size_t{3};
  };
  Ptr<BankDataHeader> copy = &bank;
  size_t size = 0;
  // The first walk only adds up sizes, the second one copies. Both use the same order and
  // rounding, so the block is filled exactly.
  ForEachArray(copy, [&](const auto& records, int64_t count) { size += sizeOf(records, count); });
  auto* next = static_cast<std::byte*>(MemNew(size));
  ForEachArray(copy, [&]<class T>(Ptr<T>& records, int64_t count) {
    if (count <= 0) return;
    std::memcpy(next, records, size_t(count) * sizeof(T));
    records = reinterpret_cast<T*>(next);
    next += sizeOf(records, count);
  });
  for (int i = 0; i < copy->modelCount; ++i) ForgetGeometry(*copy->models[i]);
  // The header was copied first and lies at the start of the block, so who owns it owns all the
  // arrays.
  return UniquePtr<BankDataHeader>(copy);
}

}  // namespace title
