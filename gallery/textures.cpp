// Scenes made of textures.
#include <stb_dxt.h>

#include <algorithm>
#include <cmath>

#include "gallery/scenes.h"
#include "gallery/shapes.h"

using namespace title;

namespace gallery {
namespace {

// The filter belongs to the texture that is bound, so this has to follow BindNewTexture.
void SetFilter(uint32_t filter) {
  GfxTexParameter(kGfxTexture2D, kGfxTextureMinFilter, filter);
  GfxTexParameter(kGfxTexture2D, kGfxTextureMagFilter, filter);
}

// A small picture, enlarged with both filters and repeated in every way.

constexpr int kBoatSize = 12;
// Rows run from top to bottom and each needs exactly kBoatSize letters, as BoatTexel looks them up
// by row, then column.
constexpr const char* kBoat[kBoatSize] = {
    "bbbbbbbbbbbb",  //
    "bbbbbwbbbybb",  //
    "bbbbwwbbyyyb",  //
    "bbbbwwrbbybb",  //
    "bbbwwwrrbbbb",  //
    "bbbwwwrrbbbb",  //
    "bbwwwwrrrbbb",  //
    "bbwwwwrrrrbb",  //
    "bbbbbnbbbbbb",  //
    "bnnnnnnnnnnb",  //
    "ssnnnnnnnnss",  //
    "ssssssssssss",
};

// Both places must lie between 0 and kBoatSize - 1; WrappedTexel brings them there first.
Vec4 BoatTexel(int x, int y) {
  switch (kBoat[y][x]) {
    case 'b':
      return {0.60f, 0.80f, 0.92f, 1};
    case 'w':
      return {0.98f, 0.96f, 0.90f, 1};
    case 'r':
      return {0.88f, 0.32f, 0.28f, 1};
    case 'y':
      return {1.00f, 0.82f, 0.36f, 1};
    case 'n':
      return {0.45f, 0.28f, 0.20f, 1};
    default:
      return {0.16f, 0.42f, 0.60f, 1};
  }
}

/// One for each field of the picture, three in a row.
constexpr struct {
  uint32_t filter, wrap;
  float first, last;  ///< texture coordinates at the field's edges
} kFields[] = {{kGfxNearest, kGfxClampToEdge, 0, 1},       {kGfxLinear, kGfxClampToEdge, 0, 1},
               {kGfxNearest, kGfxRepeat, -1, 2},           {kGfxNearest, kGfxMirroredRepeat, -1, 2},
               {kGfxLinear, kGfxClampToEdge, -0.5f, 1.5f}, {kGfxLinear, kGfxClampToBorder, -0.5f, 1.5f}};

// Three fields and four gaps make 3 * 400 + 4 * 20 = 1280 across. Field 4 is in column 1 of row 1,
// at left 440 and top 370.
Box FieldBox(int field) {
  constexpr float kFieldWidth = 400, kFieldHeight = 330, kGap = 20;
  return {kGap + field % 3 * (kFieldWidth + kGap), kGap + field / 3 * (kFieldHeight + kGap), kFieldWidth, kFieldHeight};
}

// All six fields share one texture. Its filter and wrapping are changed before each box, and the
// texture matrix stretches the box's coordinates to the field's range.
void DrawFilters() {
  std::vector<uint8_t> texels;
  for (int i = 0; i < kBoatSize * kBoatSize; ++i) {
    const Picture::Pixel pixel = ToPixel(BoatTexel(i % kBoatSize, i / kBoatSize));
    texels.insert(texels.end(), pixel.begin(), pixel.end());
  }
  BindNewTexture();
  GfxTexImage2D(kGfxTexture2D, 0, kGfxRgba8, kBoatSize, kBoatSize, kGfxUnsignedByte, texels);
  // The same white as WrappedTexel returns outside the picture.
  GfxTexParameterv(kGfxTexture2D, kGfxTextureBorderColor, {1, 1, 1, 1});
  GfxMatrixMode(kGfxTexture);
  for (size_t i = 0; i < std::size(kFields); ++i) {
    const auto& [filter, wrap, first, last] = kFields[i];
    SetFilter(filter);
    GfxTexParameter(kGfxTexture2D, kGfxTextureWrapS, wrap);
    GfxTexParameter(kGfxTexture2D, kGfxTextureWrapT, wrap);
    GfxLoadIdentity();
    // Scaling is applied to a coordinate first and then the shift, which gives first + u * (last -
    // first): in a field from -1 to 2 the middle, u = 0.5, lands on 0.5.
    GfxTranslate({first, first, 0});
    GfxScale({last - first, last - first, 1});
    DrawBox(FieldBox(int(i)), {1, 1, 1, 1});
  }
  // Without this the last field's range would go on stretching the coordinates of later textures.
  GfxLoadIdentity();
}

Vec4 WrappedTexel(int x, int y, uint32_t wrap) {
  const auto isOutside = [](int i) { return i < 0 || i >= kBoatSize; };
  if (wrap == kGfxClampToBorder && (isOutside(x) || isOutside(y))) return {1, 1, 1, 1};
  const auto wrapped = [wrap](int i) {
    // The added 48 keeps the remainder from being negative, down to i = -48. Texel -1 becomes 47 %
    // 24 = 23, which repeats as 11 and is mirrored to min(23, 0) = 0; texel 12 becomes 12, which
    // repeats as 0 and is mirrored to 11.
    const int repeated = (i + 4 * kBoatSize) % (2 * kBoatSize);
    if (wrap == kGfxRepeat) return repeated % kBoatSize;
    if (wrap == kGfxMirroredRepeat) return std::min(repeated, 2 * kBoatSize - 1 - repeated);
    return std::clamp(i, 0, kBoatSize - 1);
  };
  return BoatTexel(wrapped(x), wrapped(y));
}

// Repeats in numbers what DrawFilters leaves to the renderer: it finds the field, turns the pixel
// into a place in texels and reads one texel or mixes four.
Vec4 LookAtFilters(float x, float y) {
  for (size_t i = 0; i < std::size(kFields); ++i) {
    const Box box = FieldBox(int(i));
    if (!box.Contains(x, y)) continue;
    const auto& [filter, wrap, first, last] = kFields[i];
    const float s = kBoatSize * (first + (last - first) * (x - box.left) / box.width);
    const float t = kBoatSize * (first + (last - first) * (y - box.top) / box.height);
    if (filter == kGfxNearest) return WrappedTexel(int(std::floor(s)), int(std::floor(t)), wrap);
    // Texel centers lie at halves, so the left one of the two neighbors is found after taking half
    // a texel off. For s = 3.2 that is column 2, and texel 3 gets a weight of 0.7.
    const int column = int(std::floor(s - 0.5f)), row = int(std::floor(t - 0.5f));
    const auto along = [&](int texelRow) {
      return Mix(WrappedTexel(column, texelRow, wrap), WrappedTexel(column + 1, texelRow, wrap), s - 0.5f - column);
    };
    return Mix(along(row), along(row + 1), t - 0.5f - row);
  }
  return {0, 0, 0, 1};
}

// A planet in three compressed formats: without alpha, with 16 steps of it, and with a smooth one.

constexpr int kPlanetSize = 384;

Vec4 Planet(float x, float y) {
  const float u = 2 * x / kPlanetSize - 1, v = 2 * y / kPlanetSize - 1, distance = std::hypot(u, v);
  // Beyond the planet's edge there is only a haze, whose alpha falls from 1 at distance 0.8
  // through 0.5 at 0.9 to 0 at 1 and stays there in the corners.
  if (distance > 0.8f) return {0.35f, 0.6f, 0.95f, std::max(1 - (distance - 0.8f) * 5, 0.f)};
  // The height of the sphere above the picture, 1 in the middle and 0 at the edge; the check above
  // keeps the root from getting a negative number.
  const float depth = std::sqrt(0.64f - distance * distance) / 0.8f;
  // Light comes from the upper left, as u and v are smallest there, and the lower limit keeps the
  // dark side visible.
  const float light = std::clamp(0.35f * depth - 0.7f * u - 0.6f * v + 0.3f, 0.05f, 1.f);
  const float clouds = 0.5f + 0.5f * std::sin(9 * v + 3 * std::sin(3 * u + v));
  // The light scales alpha too, so 1 - light is added back and the planet stays opaque.
  return Mix({0.12f, 0.35f, 0.7f, 1}, {0.95f, 0.93f, 0.88f, 1}, clouds * clouds) * light + Vec4{0, 0, 0, 1 - light};
}

enum class Compression { Dxt1, Dxt3, Dxt5 };
constexpr Compression kCompressions[] = {Compression::Dxt1, Compression::Dxt3, Compression::Dxt5};
// In the order of Compression, whose values serve as the index.
constexpr uint32_t kCompressedFormats[] = {kGfxDxt1, kGfxDxt3, kGfxDxt5};

std::vector<uint8_t> Compress(Compression compression) {
  std::vector<uint8_t> blocks;
  for (int block = 0; block < kPlanetSize * kPlanetSize / 16; ++block) {
    constexpr int kColumns = kPlanetSize / 4;
    Picture::Pixel pixels[16];
    for (int i = 0; i < 16; ++i) {
      // Blocks go row by row, 96 to a row, and so do the 16 pixels in each. Block 97 is the second
      // of the second row and covers pixels 4 to 7 both ways. The added half takes the color at
      // the pixel's center.
      pixels[i] = ToPixel(Planet(block % kColumns * 4 + i % 4 + 0.5f, block / kColumns * 4 + i / 4 + 0.5f));
    }
    uint8_t compressed[16];
    // With alpha the encoder writes 16 bytes, eight for alpha and then eight for color; without it
    // only the eight for color.
    stb_compress_dxt_block(compressed, pixels[0].data(), compression != Compression::Dxt1, STB_DXT_HIGHQUAL);
    if (compression == Compression::Dxt3) {
      // The smooth alpha is replaced by four bits for each pixel, the even one in the low half of
      // the byte: alphas 0x80 and 0xFF make 0xF8.
      for (int i = 0; i < 8; ++i) compressed[i] = uint8_t(pixels[2 * i][3] >> 4 | (pixels[2 * i + 1][3] & 0xF0));
    }
    blocks.insert(blocks.end(), compressed, compressed + (compression == Compression::Dxt1 ? 8 : 16));
  }
  return blocks;
}

// A color block begins with two colors of 5, 6 and 5 bits, low byte first. Then comes a byte for
// each row with two bits per texel: texel 6 is in byte 5, bits 4 and 5.
Vec4 DecodeColor(const uint8_t* block, int texel) {
  const auto color = [block](int index) {
    const int bits = block[2 * index] | block[2 * index + 1] << 8;
    return Vec4{(bits >> 11) / 31.f, (bits >> 5 & 63) / 63.f, (bits & 31) / 31.f, 1};
  };
  const Vec4 first = color(0), second = color(1);
  switch (block[4 + texel / 4] >> texel % 4 * 2 & 3) {
    case 0:
      return first;
    case 1:
      return second;
    case 2:
      // Codes 2 and 3 lie between the two colors, a third and two thirds of the way to the second.
      return Mix(first, second, 1 / 3.f);
    default:
      return Mix(first, second, 2 / 3.f);
  }
}

float DecodeAlpha(const uint8_t* block, int texel, Compression compression) {
  if (compression == Compression::Dxt3) return (block[texel / 2] >> texel % 2 * 4 & 15) / 15.f;
  uint64_t bits = 0;
  // The bytes are put together with the first one lowest, so that a three-bit code can be taken
  // out even where it crosses from one byte to the next.
  for (int i = 7; i >= 0; --i) bits = bits << 8 | block[i];
  const int code = int(bits >> (16 + 3 * texel) & 7), first = block[0], second = block[1];
  if (code < 2) return block[code] / 255.f;
  // If the first alpha is the larger one, codes 2 to 7 are six steps between the two. With 255 and
  // 0, code 2 is 6 * 255 / 7 = 218 in whole numbers.
  if (first > second) return ((8 - code) * first + (code - 1) * second) / 7 / 255.f;
  // Otherwise there are four steps between them, and codes 6 and 7 stand for 0 and 1.
  return code == 6 ? 0 : code == 7 ? 1 : ((6 - code) * first + (code - 1) * second) / 5 / 255.f;
}

const Vec4 kSpace{0.05f, 0.05f, 0.12f, 1}, kGlow{0.30f, 0.16f, 0.32f, 1};

// The boxes are as large as the textures, one texel to a pixel. They begin at 32, 448 and 864,
// which leaves 32 pixels free on each side and between them.
Box PlanetBox(Compression compression) { return {32 + 416.f * int(compression), 168, kPlanetSize, kPlanetSize}; }

void DrawCompression() {
  // The background has to be there before the planets are blended over it.
  DrawGradient(kSpace, kGlow);
  GfxEnable(kGfxBlend);
  GfxBlendFunc(kGfxSourceAlpha, kGfxInverseSourceAlpha);
  for (Compression compression : kCompressions) {
    BindNewTexture();
    SetFilter(kGfxNearest);
    GfxCompressedTexImage2D(kGfxTexture2D, 0, kCompressedFormats[int(compression)], kPlanetSize, kPlanetSize,
                            Compress(compression));
    DrawBox(PlanetBox(compression), {1, 1, 1, 1});
  }
}

Vec4 LookAtCompression(float x, float y) {
  const Vec4 background = Mix(kSpace, kGlow, y / kHeight);
  for (Compression compression : kCompressions) {
    const Box box = PlanetBox(compression);
    if (!box.Contains(x, y)) continue;
    // Compressed once, at the first look at a planet, and kept, since this function is called for
    // single pixels.
    static const std::vector<uint8_t> pictures[] = {Compress(Compression::Dxt1), Compress(Compression::Dxt3),
                                                    Compress(Compression::Dxt5)};
    const int column = int(x - box.left), row = int(y - box.top);
    // Column 5 and row 9 are in block 2 * 96 + 1 = 193, as texel 1 * 4 + 1 = 5.
    const int block = row / 4 * (kPlanetSize / 4) + column / 4, texel = row % 4 * 4 + column % 4;
    const uint8_t* const blocks = pictures[int(compression)].data();
    // These blocks are half as long and hold no alpha, so the background doesn't show through.
    if (compression == Compression::Dxt1) return DecodeColor(blocks + 8 * block, texel);
    return Mix(background, DecodeColor(blocks + 16 * block + 8, texel),
               DecodeAlpha(blocks + 16 * block, texel, compression));
  }
  return background;
}

// A map: one texture holds the height of the land, and each layer is drawn where the land is high enough.

struct Layer {
  int height;  ///< from 0 to 255
  Vec4 color;
};
// Heights must rise from one layer to the next, because each is painted over those before it and
// LookAtAlphaTest searches from the end. The first height is 0, so that search finds a layer for
// every height.
const Layer kLayers[] = {
    {0, {0.10f, 0.27f, 0.45f, 1}},   {40, {0.14f, 0.36f, 0.55f, 1}},  {70, {0.22f, 0.47f, 0.64f, 1}},
    {95, {0.38f, 0.62f, 0.72f, 1}},  {112, {0.93f, 0.87f, 0.68f, 1}}, {120, {0.60f, 0.72f, 0.42f, 1}},
    {140, {0.45f, 0.62f, 0.35f, 1}}, {160, {0.36f, 0.52f, 0.32f, 1}}, {180, {0.55f, 0.49f, 0.36f, 1}},
    {200, {0.48f, 0.40f, 0.34f, 1}}, {220, {0.70f, 0.68f, 0.66f, 1}}, {236, {0.97f, 0.97f, 0.98f, 1}}};

// Its alpha is 1, so that Multiply doesn't change the alpha of the layer's color.
const Vec4 kShore{0.78f, 0.78f, 0.78f, 1};  // how dark a layer is where it begins

uint8_t LandHeight(float x, float y) {
  const auto hill = [x, y](float left, float top, float size, float height) {
    const float distance = std::hypot(x - left, y - top) / size;
    return height * std::exp(-distance * distance);
  };
  const float land = hill(430, 330, 210, 0.75f) + hill(620, 420, 170, 0.55f) + hill(860, 300, 190, 0.7f) +
                     hill(1000, 480, 120, 0.45f) + hill(220, 560, 90, 0.42f) + hill(1110, 150, 80, 0.4f);
  const float ripples = 0.025f * (std::sin(x / 37 + std::sin(y / 53) * 2) + std::sin(y / 29 + std::sin(x / 61) * 2));
  // Going through a pixel's alpha rounds the height in the same way as the other colors of the
  // gallery, and the texture and LookAtAlphaTest get the same whole number.
  return ToPixel({0, 0, 0, 0.12f + land + ripples})[3];
}

void DrawAlphaTest() {
  std::vector<uint8_t> texels;
  for (int y = 0; y < kHeight; ++y) {
    for (int x = 0; x < kWidth; ++x) texels.insert(texels.end(), {255, 255, 255, LandHeight(x + 0.5f, y + 0.5f)});
  }
  BindNewTexture();
  GfxTexImage2D(kGfxTexture2D, 0, kGfxRgba8, kWidth, kHeight, kGfxUnsignedByte, texels);
  SetFilter(kGfxNearest);
  GfxEnable(kGfxAlphaTest);
  for (const auto& [height, color] : kLayers) {
    GfxAlphaFunc(kGfxGreaterEqual, (height + 0.5f) / 255);
    // The layer is painted dark first and then, with the stricter comparison, in its full color on
    // top, which leaves the dark shade as a line along its lower edge.
    DrawBox(kWholePicture, Multiply(color, kShore));
    GfxAlphaFunc(kGfxGreater, (height + 0.5f) / 255);
    DrawBox(kWholePicture, color);
  }
}

Vec4 LookAtAlphaTest(float x, float y) {
  // The height is taken at the pixel's center, as it was for the texels.
  const uint8_t height = LandHeight(std::floor(x) + 0.5f, std::floor(y) + 0.5f);
  // From the end, the first layer that isn't too high is the topmost one drawn there: height 100
  // finds the layer that begins at 95.
  const auto layer =
      std::find_if(std::rbegin(kLayers), std::rend(kLayers), [=](const Layer& it) { return it.height <= height; });
  return layer->height == height ? Multiply(layer->color, kShore) : layer->color;
}

}  // namespace

const Scene kFilters{"texture_filters", DrawFilters, LookAtFilters};
const Scene kCompression{"texture_compression", DrawCompression, LookAtCompression};
const Scene kAlphaTest{"alpha_test", DrawAlphaTest, LookAtAlphaTest};

}  // namespace gallery
