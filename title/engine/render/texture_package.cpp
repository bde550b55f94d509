#include "title/engine/render/texture_package.h"

#include <algorithm>
#include <span>

#include "title/engine/render/gfx.h"

namespace title {
namespace {

const Constant<float> kAnisotropy{0x82000F34, 2};

/// The faces of a cube, in the order in which images hold them.
struct CubeFaces {
  u32 targets[6];
};
const Constant<CubeFaces> kCubeFaces{0x8208CC84,
                                     {{kGfxTextureCubeFace0, kGfxTextureCubeFace0 + 1, kGfxTextureCubeFace0 + 2,
                                       kGfxTextureCubeFace0 + 3, kGfxTextureCubeFace0 + 4, kGfxTextureCubeFace0 + 5}}};

Static<TextureRecord[2000]> textures;
uint32_t nextFreeKey = 0;

// What packages and images start with. Numbers are as the file has them; offsets in an image count from its start.

enum PackageMagic : uint32_t {
  kPackageOfLevelRecords = 0x03505854,       // "TXP", 3
  kPackageOfLevelRecordsKeyed = 0x13505854,  // "TXP", 0x13
  kCubeImage = 0x05505854,                   // "TXP", 5
};

struct PackageHeader {
  u32 magic;
  u32 imageCount;
};

/// One for each image in the packages of level tables.
struct DirectoryRecord {
  u32 offset;
  u32 unused4[3];
};

/// The offsets of the levels follow.
struct LevelRecordImage {
  u32 magic;
  u32 levelCount;
  u32 unused8;
};

/// The texels follow.
struct LevelRecord {
  u32 unused0;
  u32 width, height;
  u32 format;
  u32 unused16;
  u32 unused20;  ///< the texels' size, which their format tells
};

/// The level table follows.
struct LevelTableImage {
  u32 unused0;
  u32 format;
  u32 width, height;
  u32 levelCount;
};

struct LevelTableEntry {
  u32 offset;
  u32 unused4;  ///< the size, too
};

template <class T = void>
Ptr<T> At(uint32_t address) {
  return Ptr<T>::At(address);
}

constexpr uint32_t kRgb565 = 0x1907;  // the renderer doesn't know it: such a texture stays empty
constexpr uint32_t kRecordFormats[] = {kGfxAlpha8, kGfxRgb8, kGfxRgba8,     kRgb565,  kGfxRgb5A1,
                                       kGfxRgba4,  kGfxDxt1, kGfxDxt1Alpha, kGfxDxt3, kGfxDxt5};
constexpr uint32_t kTableFormats[] = {kGfxAlpha8, kGfxRgb8, kGfxRgba8, kGfxDxt1, kGfxDxt1Alpha, kGfxDxt3, kGfxDxt5};

uint32_t FormatOf(std::span<const uint32_t> formats, uint32_t code) {
  return code < formats.size() ? formats[code] : 0;
}

uint32_t TakeFreeKey() {
  const uint32_t key = 0x01000000 + nextFreeKey;
  nextFreeKey = (nextFreeKey + 1) & 0xFFFFFF;
  return key;
}

/// The record of the texture with this key. Draws keep its address beyond the texture's life, so a key gets the record
/// that it had before, unless all others were taken meanwhile. Null: there are too many textures.
TextureRecord* FindRecord(uint32_t key) {
  const uint32_t home = key * (key + 509) * 10111 % textures.size();
  TextureRecord* released = nullptr;
  for (uint32_t i = 0; i < textures.size(); ++i) {
    TextureRecord& texture = textures[(home + i) % textures.size()];
    if (texture.key == key) return &texture;
    if (texture.references > 0) continue;
    if (!texture.key) return &texture;
    if (!released) released = &texture;
  }
  return released;
}

/// One more reference to the texture with this key, which is new if it is the first.
TextureRecord* Acquire(uint32_t key) {
  TextureRecord* const texture = FindRecord(key);
  if (!texture) return nullptr;
  texture->key = key;
  ++texture->references;
  return texture;
}

void Release(TextureRecord& texture) {
  if (--texture.references > 0) return;
  GfxDeleteTextures(1, &texture.id);
  texture.id = 0;
}

}  // namespace

TexPackage::TexPackage(LoadedFile& file, Ptr<const void> begin) {
  const uint32_t start = begin.Address();
  const auto header = file.Copy<PackageHeader>(begin);
  const uint32_t behindHeader = start + sizeof header;
  const bool isKeyed = header.magic == kPackageOfLevelRecordsKeyed;
  if (!isKeyed && header.magic != kPackageOfLevelRecords) {
    for (const DirectoryRecord& record : file.Copy<DirectoryRecord>(At(behindHeader), header.imageCount)) {
      images_.push_back(ReadLevelTable(file, start + record.offset));
    }
    return;
  }
  const uint32_t keys = file.Copy<u32>(At(behindHeader));
  if (isKeyed) keys_ = file.Copy<u32>(At(start + keys), header.imageCount);
  for (uint32_t offset : file.Copy<u32>(At(behindHeader + sizeof keys), header.imageCount)) {
    images_.push_back(ReadLevelRecords(file, start + offset));
  }
}

TexPackage::Image TexPackage::ReadLevelRecords(LoadedFile& file, uint32_t begin) {
  const auto header = file.Copy<LevelRecordImage>(At(begin));
  Image image{.format = 0, .isCube = header.magic == kCubeImage};
  for (uint32_t offset : file.Copy<u32>(At(begin + sizeof header), header.levelCount)) {
    const auto level = file.Copy<LevelRecord>(At(begin + offset));
    if (image.levels.empty()) image.format = FormatOf(kRecordFormats, level.format);
    image.levels.push_back({level.width, level.height, file.BytesFrom(At(begin + offset + sizeof level))});
  }
  return image;
}

TexPackage::Image TexPackage::ReadLevelTable(LoadedFile& file, uint32_t begin) {
  const auto header = file.Copy<LevelTableImage>(At(begin));
  Image image{.format = FormatOf(kTableFormats, header.format), .isCube = false};
  uint32_t width = header.width, height = header.height;
  for (const LevelTableEntry& level : file.Copy<LevelTableEntry>(At(begin + sizeof header), header.levelCount)) {
    image.levels.push_back({width, height, file.BytesFrom(At(begin + level.offset))});
    width = std::max(width / 2, 1u);
    height = std::max(height / 2, 1u);
  }
  return image;
}

TextureRecord* TexPackage::CreateOne(uint32_t index, uint32_t key) const {
  if (index >= images_.size()) return nullptr;
  const Image& image = images_[index];
  if (!image.format || image.levels.empty()) return nullptr;
  TextureRecord* texture = Acquire(key == kTextureKeyNone ? TakeFreeKey() : key);
  if (texture && texture->references == 1) Upload(image, *texture);
  return texture;
}

Vector<TextureRecord*> TexPackage::Create(uint32_t firstKey) const {
  Vector<TextureRecord*> created;
  for (uint32_t i = 0; i < ImageCount(); ++i) created.push_back(CreateOne(i, firstKey + i));
  return created;
}

void TexPackage::Upload(const Image& image, TextureRecord& texture) {
  const uint32_t target = image.isCube ? kGfxTextureCube : kGfxTexture2D;
  const uint32_t faceCount = image.isCube ? 6 : 1;
  const uint32_t levelCount = static_cast<uint32_t>(image.levels.size()) / faceCount;
  texture.width = static_cast<int16_t>(image.levels[0].width);
  texture.height = static_cast<int16_t>(image.levels[0].height);
  texture.target = target;
  GfxGenTextures(1, &texture.id);
  GfxBindTexture(target, texture.id);
  for (uint32_t wrap : {kGfxTextureWrapS, kGfxTextureWrapT, kGfxTextureWrapR}) {
    GfxTexParameter(target, wrap, kGfxClampToEdge);
  }
  GfxTexParameter(target, kGfxTextureMagFilter, kGfxLinear);
  GfxTexParameter(target, kGfxTextureMinFilter, levelCount == 1 ? kGfxLinear : kGfxLinearMipmapLinear);
  GfxTexParameter(target, kGfxTextureBaseLevel, 0);
  GfxTexParameter(target, kGfxTextureMaxLevel, static_cast<int32_t>(levelCount) - 1);
  if (!image.isCube) GfxTexParameterf(target, kGfxTextureMaxAnisotropy, kAnisotropy);

  for (uint32_t i = 0; i < faceCount * levelCount; ++i) {
    const Level& level = image.levels[i];
    const uint32_t place = image.isCube ? +kCubeFaces->targets[i / levelCount] : target;
    if (image.format >= kGfxDxt1 && image.format <= kGfxDxt5) {
      GfxCompressedTexImage2D(place, i % levelCount, image.format, level.width, level.height, level.texels);
    } else {
      GfxTexImage2D(place, i % levelCount, image.format, level.width, level.height, kGfxUnsignedByte, level.texels);
    }
  }
  GfxBindTexture(target, 0);
}

void TexPackageFree(Vector<TextureRecord*>& list) {
  for (TextureRecord* texture : list) {
    if (texture) Release(*texture);
  }
  list.clear();
}

}  // namespace title
