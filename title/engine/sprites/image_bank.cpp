/*
 * Loads banks of pictures, counts their users and finds pictures and textures by id. ImageBankLoad
 * starts a request for the first user, and FillBank puts the converted file into the bank when it
 * has arrived. Until then the lookups find nothing, so callers wait for ImageBankGetState to turn
 * false. The last ImageBankRelease empties the bank again.
 */
#include "title/engine/sprites/image_bank.h"

#include "title/engine/files/data_path.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/found/title_data.h"
#include "title/engine/math/vector.h"

namespace title {
namespace {

struct ImageBank {
  int32_t users = 0;
  bool isLoading = false;
  Vector<ImageEntry> pictures;
  Vector<TextureRecord*> textures;
  FileRequest request;
};
ImageBank banks[kImageBankCount];

/// Null for numbers of the title's tables that have no bank.
ImageBank* BankOf(int number) { return number >= 0 && number < kImageBankCount ? &banks[number] : nullptr; }

LoadStep FillBank(int number, LoadedFile& file) {
  const std::optional<ImageBankContent> content = ImageBankConvert(file);
  if (!content) return LoadStep::Damaged;
  ImageBank& bank = banks[number];
  // The users may all have gone while the file was loading. Then its content is dropped, and a
  // later ImageBankLoad starts anew.
  if (bank.users > 0) {
    bank.pictures.assign(content->pictures.begin(), content->pictures.end());
    // For bank 5 this is 0x80050000, the form of the ids that name whole textures.
    bank.textures = content->textures.Create(0x80000000 | number << 16);
  }
  bank.isLoading = false;
  bank.request.Release();
  return LoadStep::Done;
}

// The mask drops the bits that mark whole textures: 0x80050001 leads to bank 5. 0x00FF0000 gives
// 255, for which there is no bank.
const ImageBank* FindBank(uint32_t id) { return BankOf(id >> 16 & 0xFF); }

}  // namespace

std::optional<ImageBankContent> ImageBankConvert(LoadedFile& file) {
  const ImageDirectory& directory = file.Header<ImageDirectory>();
  ImageBankContent content{file.Follow(directory.entries, directory.entryCount),
                           TexPackage(file, Ptr<void>::At(file.Start<void>().Address() + directory.size))};
  // Asked last, so that it covers the directory, the entries and the texture package behind them.
  if (!file.Intact()) return {};
  return content;
}

void ImageBankLoad(int number) {
  ImageBank* const bank = BankOf(number);
  // The order matters: the user is counted even if nothing has to be started. After a release
  // during a load the count is 0 again, and isLoading keeps the next user from starting a second
  // request.
  if (!bank || bank->users++ > 0 || bank->isLoading) return;
  bank->isLoading = true;
  bank->request.Load(
      DataPath(TextAt(imageBankNames[number]).data()), kHeapMainTop,
      [number](LoadedFile& loaded) { return FillBank(number, loaded); }, [bank](void*) { bank->isLoading = false; });
}

/// A load that runs goes on to its end. It serves whoever wants the bank by then.
void ImageBankRelease(int number) {
  ImageBank* const bank = BankOf(number);
  // Releasing a bank without users changes nothing, so the count can't fall below 0.
  if (!bank || bank->users == 0 || --bank->users > 0) return;
  bank->pictures.clear();
  TexPackageFree(bank->textures);
}

bool ImageBankGetState(int number) {
  const ImageBank* const bank = BankOf(number);
  return bank && bank->isLoading;
}

const ImageEntry* ImageGetEntry(uint32_t id) {
  const ImageBank* bank = FindBank(id);
  const uint32_t index = id & 0xFFFF;
  return bank && index < bank->pictures.size() ? &bank->pictures[index] : nullptr;
}

const TextureRecord* ImageGetTexture(uint32_t id) {
  const ImageBank* bank = FindBank(id);
  uint32_t index = id & 0xFFFF;
  // A picture's id leads to its texture through the entry; a whole texture's id holds the index
  // itself.
  if (!ImageIsTexture(id)) {
    const ImageEntry* entry = ImageGetEntry(id);
    if (!entry) return nullptr;
    index = entry->texture;
  }
  return bank && index < bank->textures.size() ? bank->textures[index] : nullptr;
}

int32_t ImageGetWidth(uint32_t id) {
  const ImageEntry* entry = ImageGetEntry(id);
  return entry ? ToInt(entry->width) : 0;
}

int32_t ImageGetHeight(uint32_t id) {
  const ImageEntry* entry = ImageGetEntry(id);
  return entry ? ToInt(entry->height) : 0;
}

}  // namespace title
