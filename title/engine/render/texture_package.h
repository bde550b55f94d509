// Texture packages: files, or parts of files, with images that become textures. Textures are shared by key: an image
// whose key is in use gets the texture that is there, which ends when it was freed as often as it was created.
#pragma once

#include <cstdint>
#include <span>

#include "title/engine/core/containers.h"
#include "title/engine/files/loaded_file.h"

namespace title {

/// A texture as drawing code takes it; without an id once it was freed. The record of a render pass starts with one, so
/// that it can be drawn likewise.
struct TextureRecord {
  s32 references;
  u32 key;
  s16 width, height;
  u32 id;
  u32 target;  ///< GfxTextureTarget
};
static_assert(sizeof(TextureRecord) == 20);

/// A key that no other texture has.
constexpr uint32_t kTextureKeyNone = 0xFFFFFFFF;

/// The images of a package. Their texels lie in the file.
class TexPackage {
 public:
  /// Converts the package that starts here, or with the file. `file.Intact()` tells whether it may be used.
  TexPackage(LoadedFile& file, Ptr<const void> begin);
  explicit TexPackage(LoadedFile& file) : TexPackage(file, file.Start<void>()) {}

  uint32_t ImageCount() const { return static_cast<uint32_t>(images_.size()); }
  /// The images' keys; empty when the package names none.
  const std::vector<u32>& Keys() const { return keys_; }

  /// Null when the image holds nothing that the renderer knows, or there are too many textures.
  TextureRecord* CreateOne(uint32_t image, uint32_t key = kTextureKeyNone) const;
  /// A texture, or null, for each image. Their keys count up from `firstKey`.
  Vector<TextureRecord*> Create(uint32_t firstKey) const;

 private:
  struct Level {
    uint32_t width, height;
    std::span<const uint8_t> texels;
  };
  struct Image {
    uint32_t format;  ///< GfxTexelFormat; 0: unknown
    bool isCube;
    std::vector<Level> levels;  ///< largest first; those of a cube one face after the other
  };

  static Image ReadLevelRecords(LoadedFile& file, uint32_t begin);
  static Image ReadLevelTable(LoadedFile& file, uint32_t begin);
  static void Upload(const Image& image, TextureRecord& texture);

  std::vector<Image> images_;
  std::vector<u32> keys_;
};

/// Gives back the textures of a package, and leaves the list empty.
void TexPackageFree(Vector<TextureRecord*>& textures);

}  // namespace title
