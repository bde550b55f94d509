// Makes image banks: pictures for 2D drawing and the textures that they are cut from.
#pragma once

#include <string>
#include <vector>

#include "sample/writers/file_writer.h"
#include "sample/writers/texture_writer.h"
#include "title/engine/sprites/image_bank.h"

namespace sample {

/// A part of a texture, in texels from its top left corner.
struct Picture {
  uint32_t texture;
  float left, top, width, height;
};

/// The rows of texels go from the lowest to the highest.
inline std::string MakeImageBank(const std::vector<TextureImage>& textures, const std::vector<Picture>& pictures) {
  title::Vector<title::ImageEntry> entries;
  for (const auto& [texture, left, top, width, height] : pictures) {
    const TextureLevel& level = textures[texture].levels[0];
    const float textureWidth = float(level.width), textureHeight = float(level.height);
    entries.push_back({.texture = texture,
                       .coordinates = {left / textureWidth, top / textureHeight, (left + width) / textureWidth,
                                       (top + height) / textureHeight},
                       .left = left,
                       .top = top,
                       .width = width,
                       .height = height});
  }
  FileWriter file;
  title::ImageDirectory directory{
      .textureCount = uint32_t(textures.size()), .entryCount = uint32_t(entries.size()), .entries = entries.data()};
  file.Add(directory);
  file.Add(entries);
  directory.size = file.Size();
  return file.Finish() + MakeTexturePackage(textures);
}

}  // namespace sample
