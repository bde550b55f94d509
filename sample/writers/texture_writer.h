// Makes texture packages.
#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

namespace sample {

/// How the file numbers the formats of texels.
enum class TexelFormat : uint32_t { Alpha, Rgb, Rgba, Rgb565, Rgb5A1, Rgba4, Dxt1, Dxt1Alpha, Dxt3, Dxt5 };

struct TextureLevel {
  uint32_t width, height;
  std::string texels;  ///< top row first
  TexelFormat format = TexelFormat::Rgba;
};

struct TextureImage {
  std::vector<TextureLevel> levels;  ///< largest first; those of a cube one face after the other
  bool isCube = false;
};

/// Leaves out the alpha of a texture that is opaque everywhere: nobody sees a difference.
inline TextureImage WithoutNeedlessAlpha(TextureImage image) {
  const auto isOpaque = [](const TextureLevel& level) {
    for (size_t i = 3; i < level.texels.size(); i += 4) {
      if (level.texels[i] != '\xFF') return false;
    }
    return level.format == TexelFormat::Rgba;
  };
  if (!std::ranges::all_of(image.levels, isOpaque)) return image;
  for (TextureLevel& level : image.levels) {
    std::string colors;
    for (size_t i = 0; i < level.texels.size(); i += 4) colors.append(level.texels, i, 3);
    level.texels = std::move(colors);
    level.format = TexelFormat::Rgb;
  }
  return image;
}

inline std::string Words(const std::vector<uint32_t>& words) {
  return {reinterpret_cast<const char*>(words.data()), 4 * words.size()};
}

/// The header, where each part begins, and the parts.
inline std::string WithOffsets(const std::vector<uint32_t>& header, const std::vector<std::string>& parts) {
  std::string file = Words(header), content;
  for (const std::string& part : parts) {
    file += Words({static_cast<uint32_t>(4 * (header.size() + parts.size()) + content.size())});
    content += part;
  }
  return file + content;
}

inline std::string MakeTexturePackage(const std::vector<TextureImage>& images) {
  std::vector<std::string> imageParts;
  for (const TextureImage& image : images) {
    std::vector<std::string> levelParts;
    for (const auto& [width, height, texels, format] : image.levels) {
      const uint32_t size = static_cast<uint32_t>(texels.size());
      levelParts.push_back(Words({0, width, height, static_cast<uint32_t>(format), 0, size}) + texels);
    }
    const uint32_t magic = image.isCube ? 0x05505854 : 0x04505854;
    imageParts.push_back(WithOffsets({magic, static_cast<uint32_t>(levelParts.size()), 0}, levelParts));
  }
  return WithOffsets({0x03505854, static_cast<uint32_t>(images.size()), 0}, imageParts);
}

/// The other form of packages, in which an image has a table of its levels. It has no cubes.
inline std::string MakePackageOfTables(const std::vector<TextureImage>& images) {
  constexpr size_t kHeaderBytes = 8, kRecordBytes = 16, kImageBytes = 20, kLevelBytes = 8;
  std::string file = Words({0x00505854, static_cast<uint32_t>(images.size())}), content;
  for (const TextureImage& image : images) {
    const size_t place = kHeaderBytes + kRecordBytes * images.size() + content.size();
    file += Words({static_cast<uint32_t>(place), 0, 0, 0});
    const TextureLevel& first = image.levels.at(0);
    const auto format = static_cast<uint32_t>(first.format);  // those of 16 bits are left out
    content += Words({0, first.format < TexelFormat::Rgb565 ? format : format - 3, first.width, first.height,
                      static_cast<uint32_t>(image.levels.size())});
    size_t texels = kImageBytes + kLevelBytes * image.levels.size();
    for (const TextureLevel& level : image.levels) {
      content += Words({static_cast<uint32_t>(texels), static_cast<uint32_t>(level.texels.size())});
      texels += level.texels.size();
    }
    for (const TextureLevel& level : image.levels) content += level.texels;
  }
  return file + content;
}

}  // namespace sample
