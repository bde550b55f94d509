/*
 * Loads banks of textures and models in the background, counts their users and answers lookups by
 * resource id. Acquired banks wait in a queue whose first one loads: ResourceBankStartLoad asks
 * for the texture file, BankPackageLoaded converts it and asks for the model file, BankDataLoaded
 * builds the models, and EndLoad records the result and lets the next bank start.
 * ResourceBankLoadNow runs the same steps beside the queue and waits for them. Lookups by id go
 * through a bank's content, which exists from the start of its load.
 */
#include "title/engine/models/resource_bank.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <optional>
#include <utility>

#include "runtime/app/log.h"
#include "title/engine/core/frame_timing.h"
#include "title/engine/files/data_block.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/loaded_file.h"
#include "title/engine/files/read_ahead.h"
#include "title/engine/found/found_file.h"
#include "title/engine/found/title_data.h"
#include "title/engine/models/bank_content.h"
#include "title/engine/models/bank_data.h"
#include "title/engine/models/program_switches.h"
#include "title/engine/render/context.h"
#include "title/engine/render/gfx.h"

namespace title {
namespace {

const Constant<Format> kModelFile{0x8201FC0C, "bank/%s.mdl"};
const Constant<Format> kTextureFile{0x8201FC20, "bank/%s.tex"};

/// Most names have a model of a bank, and not only of the first two.
bool HoldsModelNames(LoadedFile& file) {
  if (!DataBlockFixUp(file)) return false;
  size_t names = 0, models = 0, later = 0;
  for (const DataBlockEntry& entry : DataBlockEntries(*file.Start<DataBlock>())) {
    if (!entry.name) continue;
    const uint32_t bank = entry.value >> 16;
    ++names;
    models += bank < kResourceBankCount;
    later += bank > 1 && bank < kResourceBankCount;
  }
  // At least two thirds have to fit: of 9 names, 6 with a bank below 49 are enough, 5 are not. A
  // list without names fails too, since `later` stays 0.
  return later > 0 && 3 * models >= 2 * names;
}
const FoundFile kNamesFile{"the names of models", HoldsModelNames, "bank/names.bin"};

constexpr uint32_t kPassTime = 3000;  ///< microseconds of a frame that a bank may take for its models

enum class BankState { Free, Loading, Ready, Failed };

struct Bank {
  int users = 0;
  BankState state = BankState::Free;
  bool isWaitedFor = false;
  struct Files {
    FileRequest textures, models;
  };
  // Stays in place after a load, because ResourceBankLoadNow still waits on both requests then.
  std::optional<Files> files;
  bool isFileNew = false;  ///< what was loaded last isn't converted yet
  std::optional<TexPackage> package;
  std::optional<BankContent> content;
};
auto& banks = *new std::array<Bank, kResourceBankCount>;  // never destroyed: at exit the renderer may be gone

Vector<int> queue;  ///< the first bank is being loaded, the others wait for it
bool loadAtOnce = false;
DataFile names;
uint32_t namesVersion = 0;

Bank* FindBank(int number) { return number >= 0 && number < kResourceBankCount ? &banks[number] : nullptr; }

void ResourceBankStartLoad(int number);

// Starts the next bank only if the leaving one was in front. With 0, 1, 2 in the queue, 1 just
// drops out, while 0 makes way for 1. A bank that isn't queued, as with ResourceBankLoadNow,
// changes nothing.
void LeaveQueue(int number) {
  const bool wasFirst = !queue.empty() && queue.front() == number;
  std::erase(queue, number);
  if (wasFirst && !queue.empty()) ResourceBankStartLoad(queue.front());
}

// Ends a load in either state. Leaving the queue comes last, since it may start the next bank's
// load, and by then this one's files are released.
LoadStep EndLoad(int number, BankState state) {
  Bank& bank = banks[number];
  bank.state = state;
  // Without a list the names come from the banks themselves, so a finished load may bring new
  // ones.
  if (kNamesFile.Path().empty()) ++namesVersion;
  bank.package.reset();
  // Drops what was already made, such as the textures of a bank whose model file is damaged.
  if (state == BankState::Failed) bank.content.reset();
  bank.files->textures.Release();
  bank.files->models.Release();
  LeaveQueue(number);
  return LoadStep::Done;
}

std::string FileName(int number, const char* format) {
  const char* const bankName = TextAt(resourceBankNames[number]).data();
  char name[128];
  std::snprintf(name, sizeof name, format, bankName ? bankName : "");
  return name;
}

// Hands the loaded file to `use`, which is called again after it returns LoadStep::Again. When the
// file is missing, the bank has already failed on return, and the next one in the queue may have
// started.
void LoadFile(int number, FileRequest& request, const char* format, LoadStep (*use)(int number, LoadedFile& file)) {
  const std::string name = FileName(number, format);
  if (FileResolvePath(name).empty()) {  // the loader would stop for good
    rex::Log("files").error("{} is missing", name);
    EndLoad(number, BankState::Failed);
    return;
  }
  // Tells the first call of `use` for this file from those that go on with it.
  banks[number].isFileNew = true;
  request.Load(name, kHeapMainTop, [number, use](LoadedFile& file) {
    const DeviceSection section;  // in shared mode the device would change hands with every call
    return use(number, file);
  });
}

LoadStep BankDataLoaded(int number, LoadedFile& file) {
  Bank& bank = banks[number];
  const uint32_t start = FrameClockNow();
  if (std::exchange(bank.isFileNew, false)) {
    if (!file.StartsWith(kModelBank)) return EndLoad(number, BankState::Ready);  // it has only textures
    if (!ResourceBankBuild(file)) return EndLoad(number, BankState::Failed);
  }
  // The clock is looked at only after a model is built, so even a slow one gets the load further.
  // If each takes 1000 microseconds, the third reaches 3000 and the rest wait for another call.
  while (bank.content->BuildModel(*file.Start<BankDataHeader>())) {
    const bool hasTime = loadAtOnce || bank.isWaitedFor || FrameClockSince(start) < kPassTime;
    if (!hasTime) return LoadStep::Again;
  }
  return EndLoad(number, BankState::Ready);
}

LoadStep BankPackageLoaded(int number, LoadedFile& file) {
  Bank& bank = banks[number];
  if (std::exchange(bank.isFileNew, false)) {
    bank.package.emplace(file);
    if (!file.Intact()) return EndLoad(number, BankState::Failed);
  }
  while (bank.content->MakeTexture(*bank.package)) {
    if (!loadAtOnce && !bank.isWaitedFor) return LoadStep::Again;
  }
  // The package and its file go before the model file is asked for, so that both files aren't held
  // together.
  bank.package.reset();
  bank.files->textures.Release();
  LoadFile(number, bank.files->models, kModelFile, BankDataLoaded);
  return LoadStep::Done;
}

void ResourceBankStartLoad(int number) {
  Bank& bank = banks[number];
  bank.files.emplace();
  bank.content.emplace(number);
  LoadFile(number, bank.files->textures, kTextureFile, BankPackageLoaded);
}

/// Gives up its load if there is one.
void Unload(int number) {
  Bank& bank = banks[number];
  bank.files.reset();
  bank.package.reset();
  bank.content.reset();
  bank.state = BankState::Free;
  LeaveQueue(number);
}

std::span<const Ptr<char>> NamesIn(int number) {
  const Bank* const bank = FindBank(number);
  return bank && bank->content ? bank->content->Names() : std::span<const Ptr<char>>();
}

BankContent::Model* FindModel(int32_t id) {
  // The shift keeps the sign, so kNoResource gives bank -1 and is refused. 0x10005 is model 5 of
  // bank 1.
  Bank* const bank = FindBank(id >> 16);
  return bank && bank->content ? bank->content->Find(id & 0xFFFF) : nullptr;
}

}  // namespace

void ResourceBanksInit() {
  // Banks are left over from a title that ended while it loaded.
  queue.clear();
  // With the queue already empty, Unload can't start the load of another bank.
  for (int number = 0; number < kResourceBankCount; ++number) {
    banks[number].users = 0;
    Unload(number);
  }
  if (!kNamesFile.Path().empty()) names.Load(kNamesFile.Path());
  GfxSlotsReset();
  loadAtOnce = false;
}

void ResourceBankAcquire(int number) {
  Bank* const bank = FindBank(number);
  if (!bank || bank->users++ > 0) return;
  // State and queue are set before the start, because a missing file ends the load within that
  // call.
  bank->state = BankState::Loading;
  queue.push_back(number);
  if (queue.size() == 1) ResourceBankStartLoad(number);
}

void ResourceBankUnref(int number) {
  Bank* const bank = FindBank(number);
  if (bank && bank->users > 0 && --bank->users == 0) Unload(number);
}

// Later users get true at once, even if the bank is still loading or has failed. A first user
// whose load fails is taken off again, which leaves the bank Free and not Failed.
bool ResourceBankLoadNow(int number) {
  Bank* const bank = FindBank(number);
  if (!bank) return false;
  if (bank->users++ > 0) return true;
  bank->state = BankState::Loading;
  bank->isWaitedFor = true;
  GfxSharedModeBegin();
  ResourceBankStartLoad(number);
  // In this order, because the models are asked for only when the textures are done.
  bank->files->textures.Wait();
  bank->files->models.Wait();
  GfxSharedModeEnd();
  bank->isWaitedFor = false;
  if (bank->state == BankState::Ready) return true;
  ResourceBankUnref(number);
  return false;
}

void ResourceBankSetLoadAtOnce(bool on) { loadAtOnce = on; }

void ResourceBankReadAhead(int number) {
  if (!FindBank(number) || ResourceBankInUse(number)) return;
  for (const char* const format : {kTextureFile, kModelFile}) FileReadAhead(FileName(number, format));
}

bool ResourceBankInUse(int number) {
  const Bank* const bank = FindBank(number);
  return bank && bank->users > 0;
}

bool ResourceBankNotReady(int number) {
  const Bank* const bank = FindBank(number);
  // A failed bank isn't counted, so that nobody waits forever for this to become false.
  return bank && (bank->state == BankState::Free || bank->state == BankState::Loading);
}

bool ResourceBankHasFailed(int number) {
  const Bank* const bank = FindBank(number);
  return bank && bank->state == BankState::Failed;
}

bool ResourceBankIsLoading(int number) {
  const auto isLoading = [](const Bank& bank) { return bank.state == BankState::Loading; };
  // Asked before FindBank, which refuses -1. Banks that still wait in the queue count as loading,
  // too.
  if (number == kAnyBank) return std::ranges::any_of(banks, isLoading);
  const Bank* const bank = FindBank(number);
  return bank && isLoading(*bank);
}

bool ResourceNamesIsLoading() { return names.IsLoading(); }
void ResourceNamesFree() { names.Free(); }
uint32_t ResourceNamesVersion() { return namesVersion; }
int32_t ResourceFindNamed(const char* name) {
  if (!kNamesFile.Path().empty()) return DataBlockFind(names.GetBlock(), name);
  // If banks share a name, the one with the lowest number wins. Model 3 of bank 2 gives 0x20003.
  for (int bank = 0; bank < kResourceBankCount; ++bank) {
    const int model = banks[bank].content ? banks[bank].content->IndexOf(name) : -1;
    if (model >= 0) return bank << 16 | model;
  }
  return kNoResource;
}

std::span<const u32> ResourceBankGetTable(int number) {
  const Bank* const bank = FindBank(number);
  return bank && bank->content ? bank->content->Textures() : std::span<const u32>();
}

int ResourceBankGetCount(int number) { return int(NamesIn(number).size()); }
const char* ResourceGetName(int32_t id) {
  const auto names = NamesIn(id >> 16);
  const size_t index = id & 0xFFFF;
  return index < names.size() ? names[index].get() : nullptr;
}

const BankModel* ResourceLookup(int32_t id) {
  const BankContent::Model* const model = FindModel(id);
  return model ? model->model : nullptr;
}

const Sphere* ResourceGetParams(int32_t id) {
  const BankModel* const model = ResourceLookup(id);
  return model ? &model->sphere : nullptr;
}

const Material* ResourceGetMaterial(int32_t id, uint32_t material) {
  const BankModel* const model = ResourceLookup(id);
  return model && int64_t{material} < model->materialCount ? &model->materials[material] : nullptr;
}

ModelListCache* ResourceGetEntry(int32_t id) {
  BankContent::Model* const model = FindModel(id);
  return model ? &model->lists : nullptr;
}

std::span<const u32> ResourceGetListItemA(int32_t id) {
  const BankContent::Model* const model = FindModel(id);
  return model ? model->vertexBuffers : std::span<const u32>();
}

std::span<const u32> ResourceGetListItemB(int32_t id) {
  const BankContent::Model* const model = FindModel(id);
  return model ? model->indexBuffers : std::span<const u32>();
}

}  // namespace title
