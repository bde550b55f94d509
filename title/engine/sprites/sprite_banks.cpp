/*
 * Loads banks of sprite layouts on request and finds layouts in them by id. Each bank counts its
 * users: the first one starts the load, and the last one to leave frees the file unless it is
 * still loading. A finished load is converted, gets its picture numbers and is then open to
 * lookups, which give null until that point. All of this state is in one static table.
 */
#include "title/engine/sprites/sprite_banks.h"

#include <algorithm>
#include <array>

#include "title/engine/files/data_path.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/found/title_data.h"
#include "title/engine/sprites/draw2d_system.h"
#include "title/engine/sprites/sprite_layout.h"

namespace title {
namespace {

// Indexed by the sprite bank's number; loading or releasing bank 3 returns 4.
const Constant<std::array<u32, kSpriteBankCount>> kImageBanks{0x82008A44, {0, 1, 2, 4, 5, 6, 8, 9, 10, 11, 12}};
constexpr int kSharedBank = 2;

// The layouts are empty unless the bank is loaded and has users. They point into the request's
// file, so they have to be cleared before it is released.
struct SpriteBank {
  int users = 0;
  bool isLoading = false;
  SpriteLayouts layouts;  ///< in the file, which the request keeps
  FileRequest request;
};
SpriteBank banks[kSpriteBankCount];

bool IsBank(int bank) { return bank >= 0 && bank < kSpriteBankCount; }

/// The file knows pictures by their names too, and by the numbers that they had when it was made.
void FindImages(const SpriteLayout& layout) {
  for (int i = 0; i < layout.imageSetCount; ++i) {
    const SpriteImageSet& set = layout.imageSets[i];
    for (int k = 0; k < set.count; ++k) {
      const int32_t id = Draw2DDataFind(set.images[k].name);
      // A name that isn't found keeps the number from the file.
      if (id != -1) set.images[k].id = id;
    }
  }
}

LoadStep FillBank(SpriteBank& bank, LoadedFile& file) {
  const std::optional<SpriteLayouts> layouts = SpriteLayoutsConvert(file);
  if (!layouts) return LoadStep::Damaged;
  bank.isLoading = false;
  // The last user may have left during the load. The release left the file alone then, so it is
  // freed here.
  if (bank.users > 0) {
    for (const SpriteLayout* layout : *layouts) FindImages(*layout);
    bank.layouts = *layouts;
  } else {
    bank.request.Release();
  }
  return LoadStep::Done;
}

}  // namespace

void SpriteBanksInit() { SpriteBankLoad(kSharedBank); }
void SpriteBanksShutdown() {
  for (int bank = 0; bank < kSpriteBankCount; ++bank) {
    while (banks[bank].users > 0) SpriteBankRelease(bank);  // also those of screens that the title's end cut short
  }
}
bool SpriteBank2IsLoading() { return SpriteBankIsLoading(kSharedBank); }

int SpriteBankLoad(int number) {
  if (!IsBank(number)) return -1;
  SpriteBank& bank = banks[number];
  // A bank that was released and is wanted again during its load needs no second request: the
  // running one finds a user when it ends.
  if (bank.users++ == 0 && !bank.isLoading) {
    bank.isLoading = true;
    bank.request.Load(
        DataPath(TextAt(spriteBankNames[number]).data()), kHeapMain,
        [&bank](LoadedFile& loaded) { return FillBank(bank, loaded); }, [&bank](void*) { bank.isLoading = false; });
  }
  return static_cast<int>(kImageBanks->at(number));
}

/// A load that runs goes on to its end. It serves whoever wants the bank by then.
int SpriteBankRelease(int number) {
  if (!IsBank(number)) return -1;
  SpriteBank& bank = banks[number];
  if (bank.users > 0 && --bank.users == 0 && !bank.isLoading) {
    bank.layouts = {};
    bank.request.Release();
  }
  return static_cast<int>(kImageBanks->at(number));
}

bool SpriteBankIsLoading(int bank) { return IsBank(bank) && banks[bank].isLoading; }

const SpriteLayout* SpriteBankGetLayout(uint32_t id) {
  // Id 0x20003 is layout 3 of bank 2.
  const uint32_t bank = id >> 16, index = id & 0xFFFF;
  if (bank >= kSpriteBankCount || index >= banks[bank].layouts.size()) return nullptr;
  return banks[bank].layouts[index];
}

bool SpriteBankHasAnimations(uint32_t id, std::span<const char* const> names) {
  const SpriteLayout* const layout = SpriteBankGetLayout(id);
  const SpriteAnimList* const root = layout ? layout->Root() : nullptr;
  // With no names this is true for any layout that has a root.
  return root && std::ranges::all_of(names, [=](const char* name) { return root->Find(name); });
}

uint32_t SpriteBankFindLayout(uint32_t usual, std::span<const char* const> animations) {
  const uint32_t bank = usual >> 16;
  if (bank >= kSpriteBankCount || SpriteBankHasAnimations(usual, animations)) return usual;
  // Tries the bank's layouts from number 0 until one is missing. If none fits, the caller gets the
  // usual id back, which may lack the animations.
  for (uint32_t layout = bank << 16; SpriteBankGetLayout(layout); ++layout) {
    if (SpriteBankHasAnimations(layout, animations)) return layout;
  }
  return usual;
}

}  // namespace title
