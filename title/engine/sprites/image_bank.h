// Pictures that are drawn flat. They lie in 13 banks, files with several pictures each, which are counted by their
// users.
//
// An image id names the bank in bits 16 to 23 and the picture in it in bits 0 to 15. If one of the bits 28 to 31 is
// set, it names a whole texture of the bank instead.
#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "title/engine/math/rect.h"
#include "title/engine/render/texture_package.h"

namespace title {

constexpr int kImageBankCount = 13;

/// A picture: a part of a texture.
struct ImageEntry {
  u32 texture;  ///< its number in the bank
  u32 unused4;
  Rect coordinates;              ///< in the texture, from 0 to 1, from its top left corner
  f32 left, top, width, height;  ///< in texels
};
static_assert(sizeof(ImageEntry) == 40);

/// What a bank's file starts with. A texture package follows.
struct ImageDirectory {
  u32 unused0;
  u32 size;  ///< with all that it leads to
  u32 textureCount;
  u32 entryCount;
  Ptr<ImageEntry> entries;
  u32 unused20[3];  ///< where tables lie that only tools read
};
static_assert(sizeof(ImageDirectory) == 32);

struct ImageBankContent {
  std::span<const ImageEntry> pictures;
  TexPackage textures;
};
/// Nothing if the file is damaged.
std::optional<ImageBankContent> ImageBankConvert(LoadedFile& file);

/// The names of the banks' files.
inline const Static<Ptr<const char>[kImageBankCount]> imageBankNames { 0x82565070 };

/// The first user's call starts to load the bank.
void ImageBankLoad(int bank);
/// The last user's call frees it.
void ImageBankRelease(int bank);
/// Whether it is being loaded.
bool ImageBankGetState(int bank);

/// Whether the id names a whole texture.
constexpr bool ImageIsTexture(uint32_t id) { return id >> 28 != 0; }

// Null and 0 for pictures that aren't there.
const ImageEntry* ImageGetEntry(uint32_t id);
const TextureRecord* ImageGetTexture(uint32_t id);
int32_t ImageGetWidth(uint32_t id);
int32_t ImageGetHeight(uint32_t id);

}  // namespace title
