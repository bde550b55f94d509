/*
 * Creates the images of bound textures, fills their levels, copies drawn pixels into them and
 * reads them back. The three upload calls meet in GfxTexImage2D, which finds the format, makes an
 * image if one is needed, checks that the level has room and then writes it row by row. One image
 * holds all levels and faces, so later calls fill in the rest. Requests that can't be met return
 * silently.
 */
#include "title/engine/render/texture_images.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstring>

#include "runtime/graphics/texture_formats.h"
#include "title/engine/render/buffers.h"
#include "title/engine/render/codes.h"
#include "title/engine/render/texture_objects.h"

namespace title {

using graphics::FormatCode;
using graphics::Texture;

namespace {

struct TexelFormat {
  uint32_t texels;  ///< GfxTexelFormat
  FormatCode image;
};
constexpr TexelFormat kFormats[] = {
    {kGfxDepthTexels, {0x2DA00196}},   {kGfxDepth24Texels, {0x2DA00196}},
    {kGfxDepth16Texels, {0x1A220158}}, {kGfxAlpha8, {0x04900002}},
    {kGfxLuminance8, {0x28000002}},    {kGfxRgb5, {0x2A200003}},
    {kGfxRgb8, {0x2A200006}},          {kGfxRgba4, {0x1A20000F}},
    {kGfxRgb5A1, {0x1A200003}},        {kGfxRgba8, {0x1A200006}},
    {kGfxTwoChannels8, {0x2D04000A}},  {kGfxArgb8, {0x18280086}},
    {kGfxDxt1, {0x2A200012}},          {kGfxDxt1Alpha, {0x1A200012}},
    {kGfxDxt3, {0x1A200013}},          {kGfxDxt5, {0x1A200014}},
    {kGfxRgba32Float, {0x1A22ABA6}},   {kGfxLuminance32Float, {0x2DA2ABA4}},
    {kGfxRgba16Float, {0x1A22AB5D}},   {kGfxLuminanceAlpha16Float, {0x0802AA9C}},
};

/// Null: there is no such format.
const FormatCode* FindImageFormat(uint32_t texels) {
  const auto found =
      std::find_if(std::begin(kFormats), std::end(kFormats), [=](auto& format) { return format.texels == texels; });
  // Points into the constant table, so it stays valid and nobody has to free it.
  return found == std::end(kFormats) ? nullptr : &found->image;
}

/// Rows of texels or blocks, as callers give and get them.
graphics::LevelLayout LayOutTexels(FormatCode format, uint32_t width, uint32_t height) {
  // The result of the lookup is used unchecked, so the format must be one that FindTextureFormat
  // knows.
  return graphics::LayOutLevel(*graphics::FindTextureFormat(format.Number()), width, height);
}

/// Truncates. What is too large, or not a number, is the largest.
uint16_t FloatToHalf(float value) {
  const uint32_t bits = std::bit_cast<uint32_t>(value);
  // The sign moves from bit 31 to bit 15, and the mantissa keeps the upper 10 of its 23 bits.
  const uint32_t sign = bits >> 16 & 0x8000, exponent = bits >> 23 & 0xFF, mantissa = bits >> 13 & 0x3FF;
  // Written as a negation because comparisons with a value that is not a number are false. 0x7BFF
  // is 65504, the largest finite half.
  if (!(std::abs(value) <= 65504)) return uint16_t(sign | 0x7BFF);
  // 112 is the difference between the exponent biases, 127 and 15. For 1.0 the exponent is 127,
  // which becomes 15 and gives 0x3C00.
  if (exponent > 112) return uint16_t(sign | (exponent - 112) << 10 | mantissa);
  // Too small for a normal half, so the implied leading bit is written out and shifted down. 2^-15
  // has exponent 112 and gives 0x400 >> 1 = 0x200; exponent 103 still gives 1. Anything smaller
  // becomes zero without a sign.
  return exponent > 102 ? uint16_t(sign | (mantissa | 0x400) >> (113 - exponent)) : 0;
}

// Three bytes become four, the last one 0xFF, because the image has no format with three bytes to
// a texel.
void ConvertRgbRow(const uint8_t* from, uint8_t* to, uint32_t width) {
  for (; width > 0; --width, from += 3, to += 4) {
    std::copy_n(from, 3, to);
    to[3] = 0xFF;
  }
}

void ConvertFloatRow(const uint8_t* from, uint8_t* to, uint32_t width) {
  const auto* const floats = reinterpret_cast<const f32*>(from);
  // Two channels to a texel, hence twice the width.
  std::transform(floats, floats + 2 * width, reinterpret_cast<u16*>(to), FloatToHalf);
}

// Compares rows and their length, not width and height, so in block formats a 1 x 1 level needs as
// much room as a 4 x 4 one. A smaller picture than the level is accepted. The level is checked
// first because the sizes below are asked for it.
bool HasRoom(const Texture& image, uint32_t level, FormatCode format, uint32_t width, uint32_t height) {
  if (level >= image.Description().levels || format.Number() != image.Description().format.Number()) return false;
  const auto given = LayOutTexels(format, width, height),
             room = LayOutTexels(format, image.Width(level), image.Height(level));
  return given.pitch <= room.pitch && given.rows <= room.rows;
}

// Only views the caller's bytes, which must outlive the upload.
struct Texels {
  uint32_t format, type, width, height;
  std::span<const uint8_t> data;
};

// The caller holds the DeviceSection and has checked with HasRoom that the rows fit.
void WriteLevel(Texture& image, uint32_t level, uint32_t face, const Texels& texels) {
  const auto [rowSize, rows] = LayOutTexels(image.Description().format, texels.width, texels.height);
  const bool isRgb = texels.format == kGfxRgb8;
  const bool areFloats = texels.format == kGfxLuminanceAlpha16Float && texels.type == kGfxFloat;
  // What callers give can differ in length from a row of the image. At a width of 16, RGB comes as
  // 48 bytes for 64 in the image, and pairs of floats as 128 bytes for 64.
  const uint32_t givenRowSize = isRgb ? 3 * texels.width : areFloats ? 2 * rowSize : rowSize;
  // Checked before the lock, so data that is too short leaves the level as it was.
  if (texels.data.size() < size_t{givenRowSize} * rows) return;

  const Texture::Level place = image.Lock(level, face);
  if (!place.texels) return;
  const uint8_t* from = texels.data.data();
  auto* to = static_cast<uint8_t*>(place.texels);
  // The two sides advance by different steps, since rows in the image may be padded up to its
  // pitch.
  for (uint32_t row = 0; row < rows; ++row, from += givenRowSize, to += place.pitch) {
    if (isRgb) {
      ConvertRgbRow(from, to, texels.width);
    } else if (areFloats) {
      ConvertFloatRow(from, to, texels.width);
    } else {
      std::memcpy(to, from, rowSize);
    }
  }
  image.Unlock(level, face);
}

/// The image for a texture whose first level has this size. It has no more levels than the size allows.
graphics::TextureDescription DescribeImage(uint32_t levels, uint32_t target, uint32_t level, FormatCode format,
                                           uint32_t width, uint32_t height) {
  using graphics::TextureKind;
  // Counts the levels down to a single texel. A level 2 of 64 x 32 gives 2 + 7 = 9, which fits a
  // first level of 256 x 128.
  levels = std::min(levels, level + uint32_t(std::bit_width(std::max(width, height))));
  if (target == kGfxTexture1D) return {width << level, 1, levels, format, TextureKind::Line};
  // Faces are square, so the height that was given is not used.
  if (IsCubeFace(target)) return {width << level, width << level, levels, format, TextureKind::Cube};
  return {width << level, height << level, levels, format, TextureKind::Plane};
}

/// With a single level, from `offset` on. Null: the buffer is too small.
Texture* CreateInBuffer(graphics::Buffer& buffer, size_t offset, graphics::TextureDescription description) {
  description.levels = 1;
  const size_t size =
      LayOutTexels(description.format, description.width, description.height).Size() * description.Faces();
  // The offset is compared first so that the subtraction can't wrap, and subtracting instead of
  // adding keeps a huge offset from overflowing into a small sum.
  if (offset > buffer.Size() || size > buffer.Size() - offset) return nullptr;
  return Texture::Create(description, static_cast<uint8_t*>(buffer.Lock()) + offset);
}

/// Null: the texture that is bound has no such level.
Texture* FindLevel(uint32_t target, uint32_t level) {
  const TextureObject* const texture = FindBoundTexture(target);
  if (!texture || !texture->image || level >= texture->image->Description().levels) return nullptr;
  return texture->image;
}

}  // namespace

void GfxTexImage2D(uint32_t target, uint32_t level, uint32_t format, uint32_t width, uint32_t height, uint32_t type,
                   std::span<const uint8_t> texels) {
  TextureObject* const texture = FindBoundTexture(target);
  const FormatCode* const imageFormat = FindImageFormat(format);
  // The cube as a whole is refused because an upload must name one face. The check on the level
  // protects the array of sizes.
  if (!texture || !imageFormat || level >= texture->levels.size() || target == kGfxTextureCube) return;
  if (target == kGfxTexture3D) {  // there are no volumes, but they have a size
    texture->levels[level] = {width, height};
    return;
  }

  const DeviceSection section;
  graphics::Buffer* const buffer = BoundPixels();
  // With a pixel buffer bound, the image is made anew at each call, on top of the buffer's memory.
  // Otherwise it is made once and kept, and a later level that doesn't fit it is dropped below.
  if (buffer || !texture->image) {
    // The number of levels comes from this setting when the image is made. If it is still 0, there
    // is one level and an upload to level 1 finds no room. Being a reference, the line below
    // changes the texture's own state.
    uint32_t& lastLevel = texture->State(graphics::SamplerState::MinMipLevel);
    if (target == kGfxTextureSingle) lastLevel = 0;
    const auto description = DescribeImage(lastLevel + 1, target, level, *imageFormat, width, height);
    // With a buffer bound, the span's pointer is not an address but an offset into that buffer.
    const auto offset = reinterpret_cast<uintptr_t>(texels.data());
    texture->image =
        graphics::Adopt(buffer ? CreateInBuffer(*buffer, offset, description) : Texture::Create(description));
    // Null when the image has memory of its own, which also clears a buffer from an earlier call.
    texture->buffer = buffer;
    ShowTexture(*texture);
  }
  // The image is null here if the buffer was too small.
  if (!texture->image || !HasRoom(*texture->image, level, *imageFormat, width, height)) return;
  texture->levels[level] = {width, height};
  // Texels in a buffer are already in place. An empty span only sets up the level and its size.
  if (!buffer && !texels.empty()) {
    WriteLevel(*texture->image, level, CubeFace(target), {format, type, width, height, texels});
  }
}

void GfxTexImage1D(uint32_t target, uint32_t level, uint32_t format, uint32_t width, uint32_t type,
                   std::span<const uint8_t> texels) {
  // A line is a picture of height 1.
  GfxTexImage2D(target, level, format, width, 1, type, texels);
}

void GfxCompressedTexImage2D(uint32_t target, uint32_t level, uint32_t format, uint32_t width, uint32_t height,
                             std::span<const uint8_t> texels) {
  GfxTexImage2D(target, level, format, width, height, kGfxUnsignedByte, texels);
}

void GfxCopyTexSubImage2D(uint32_t target, uint32_t level, int xOffset, int yOffset, int x, int y, int width,
                          int height) {
  Texture* const image = FindLevel(target, level);
  if (!image) return;
  const DeviceSection section;
  const graphics::Format format = image->Description().format.Number();
  // Decides by the format of the destination whether depth or color is copied.
  const bool isDepth = format == graphics::Format::Depth24Stencil8 || format == graphics::Format::Depth16;
  // The offset in the texture counts from the bottom, while the device wants the top row: in a
  // level 64 high, offset 0 and height 16 start at row 48. The source rectangle is passed as
  // given.
  device->Resolve(isDepth ? graphics::kResolveDepthStencil : graphics::kResolveTarget0,
                  graphics::Rectangle{x, y, x + width, y + height}, image,
                  {xOffset, int(image->Height(level)) - yOffset - height, level, CubeFace(target)});
}

// Returns the texels in the image's own format, without converting back what an upload converted.
void GfxGetTexImage(uint32_t target, uint32_t level, std::span<uint8_t> texels) {
  Texture* const image = FindLevel(target, level);
  if (!image) return;
  const auto [rowSize, rows] = LayOutTexels(image->Description().format, image->Width(level), image->Height(level));
  // A span that is too small gets nothing, not a part.
  if (texels.size() < size_t{rowSize} * rows) return;
  const DeviceSection section;
  const Texture::Level place = image->Lock(level, CubeFace(target));
  if (!place.texels) return;
  for (uint32_t row = 0; row < rows; ++row) {
    // Leaves out the padding between rows, so the caller receives them tightly packed.
    std::memcpy(&texels[row * rowSize], static_cast<const uint8_t*>(place.texels) + row * place.pitch, rowSize);
  }
  image->Unlock(level, CubeFace(target), false);
}

}  // namespace title
