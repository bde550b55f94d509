/*
 * Finds a console format's storage and upload parameters in a constant table and works out from
 * such an entry how many bytes a texture level takes. LayOutLevel needs the entry, so callers look
 * the format up first and deal with null there. The swizzle doesn't use the table: it comes from
 * the component selectors inside the format code.
 */
#include "runtime/graphics/texture_formats.h"

#include <epoxy/gl.h>

#include <algorithm>

namespace graphics {
namespace {

// Depth moves without its stencil, whose words some drivers don't turn round.
constexpr TextureFormat kFormats[] = {
    {Format::R8, 1, 1, GL_R8, GL_RED, GL_UNSIGNED_BYTE},
    {Format::Rgb5A1, 1, 2, GL_RGB5_A1, GL_RGBA, GL_UNSIGNED_SHORT_1_5_5_5_REV},
    {Format::Rgba8, 1, 4, GL_RGBA8, GL_RGBA, GL_UNSIGNED_INT_8_8_8_8_REV},
    {Format::Rg8, 1, 2, GL_RG8, GL_RG, GL_UNSIGNED_BYTE},
    {Format::Rgba4, 1, 2, GL_RGBA4, GL_RGBA, GL_UNSIGNED_SHORT_4_4_4_4_REV},
    {Format::Dxt1, 4, 8, GL_COMPRESSED_RGBA_S3TC_DXT1_EXT, GL_COMPRESSED_RGBA_S3TC_DXT1_EXT, 0},
    {Format::Dxt3, 4, 16, GL_COMPRESSED_RGBA_S3TC_DXT3_EXT, GL_COMPRESSED_RGBA_S3TC_DXT3_EXT, 0},
    {Format::Dxt5, 4, 16, GL_COMPRESSED_RGBA_S3TC_DXT5_EXT, GL_COMPRESSED_RGBA_S3TC_DXT5_EXT, 0},
    {Format::Depth24Stencil8, 1, 4, GL_DEPTH24_STENCIL8, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT},
    {Format::Depth16, 1, 2, GL_DEPTH_COMPONENT16, GL_DEPTH_COMPONENT, GL_UNSIGNED_SHORT},
    {Format::Rg16FloatExpand, 1, 4, GL_RG16F, GL_RG, GL_HALF_FLOAT},
    {Format::Rgba16FloatExpand, 1, 8, GL_RGBA16F, GL_RGBA, GL_HALF_FLOAT},
    {Format::Rgba16Float, 1, 8, GL_RGBA16F, GL_RGBA, GL_HALF_FLOAT},
    {Format::R32Float, 1, 4, GL_R32F, GL_RED, GL_FLOAT},
    {Format::Rgba32Float, 1, 16, GL_RGBA32F, GL_RGBA, GL_FLOAT},
};

}  // namespace

// The result points into the constant table, so it stays valid for the whole run and nobody frees
// it.
const TextureFormat* FindTextureFormat(Format number) {
  const auto found = std::ranges::find(kFormats, number, &TextureFormat::number);
  return found == std::end(kFormats) ? nullptr : found;
}

std::array<int32_t, 4> TextureSwizzle(FormatCode format) {
  // Indexed by a component's code: 0 to 3 pick the texel's own channels, 5 gives one, and 4, 6 and
  // 7 give zero.
  constexpr int32_t kSources[] = {GL_RED, GL_GREEN, GL_BLUE, GL_ALPHA, GL_ZERO, GL_ONE, GL_ZERO, GL_ZERO};
  const auto [x, y, z, w] = format.Components();
  return {kSources[int(x)], kSources[int(y)], kSources[int(z)], kSources[int(w)]};
}

LevelLayout LayOutLevel(const TextureFormat& format, uint32_t width, uint32_t height) {
  const auto blocks = [&format](uint32_t texels) {
    // Partial blocks count as whole ones: 10 x 3 texels of Dxt1 are 3 x 1 blocks, a pitch of 24
    // bytes and one row. A side of 0 texels still takes one block.
    return std::max((texels + format.blockSide - 1) / format.blockSide, 1u);
  };
  return {blocks(width) * format.blockBytes, blocks(height)};
}

}  // namespace graphics
