/*
 * Draws flat elements into a small picture and compares its pixels with colors that are worked out
 * here by separate arithmetic. A test queues elements, then DrawFrame clears the picture, draws
 * both stages and empties the layers, so elements have to be queued anew for the next frame. The
 * fixture sets up a projection with one unit to a pixel and y downwards. It keeps two textures:
 * one whose color tells the place in it, and a white one that shows an element's own color.
 * PlaceInPicture leads from a pixel back into the element's picture, so one formula checks
 * positions, scales, turns and shears.
 */
#include "title/engine/sprites/draw2d.h"

#include <cmath>
#include <cstring>

#include "sample/writers/image_bank_writer.h"
#include "title/engine/files/damage_test_util.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/render/render_test_util.h"
#include "title/engine/sprites/draw2d_layers.h"
#include "title/engine/sprites/image_bank.h"

namespace title {
namespace {

constexpr int kSize = 64;                // of the picture, in pixels
constexpr int kWidth = 16, kHeight = 8;  // of the texture
// The same color as the one that DrawFrame clears to, where it is written as fractions of 255. If
// one changes, the other must too.
constexpr uint32_t kBackground = 0xFF204060;

struct Point {
  double x, y;
};

/// The place in the picture that an element shows here on the screen, by plain geometry: back from its position, turned
/// and scaled back, upright again.
Point PlaceInPicture(const Draw2DAttr& attr, const Point& anchor, const Point& size, Point at) {
  at = {at.x - attr.position.x, at.y - attr.position.y};
  const double sine = std::sin(attr.rotation.z), cosine = std::cos(attr.rotation.z);
  // A turn by the negative angle, which undoes the element's own. The steps run in the reverse of
  // the order in which drawing applies them, so they can't be swapped.
  at = {cosine * at.x + sine * at.y, cosine * at.y - sine * at.x};
  at = {at.x / attr.scale.x + anchor.x, at.y / attr.scale.y + anchor.y};
  // The middle of the picture stays where it is.
  const double x = at.x - size.x / 2, y = at.y - size.y / 2;
  // Drawing moves x by leanX * y and y by leanY * x, both counted from the middle. The return
  // below is the inverse of that 2x2 matrix, and `area` is its determinant. For a shear of {0.5,
  // 0}, leanX is about -0.546 and the area 1, so a point 2 below the middle goes back by about
  // 1.09 to the right.
  const double leanX = -std::tan(attr.shear.x), leanY = std::tan(attr.shear.y);
  const double area = 1 - leanX * leanY;
  return {(x - leanX * y) / area + size.x / 2, (y - leanY * x) / area + size.y / 2};
}

class Draw2DTest : public RenderTest {
 protected:
  void SetUp() override {
    RenderTest::SetUp();
    GfxViewport(0, 0, kSize, kSize);
    GfxMatrixMode(kGfxProjection);
    GfxOrtho2D(0, kSize, kSize, 0);
    GfxMatrixMode(kGfxModelView);
    GfxEnable(kGfxBlend);
    // The layers don't belong to the fixture, and a test may end with elements still in them.
    Draw2DLayersReset();
    texture_ = MakeTexture([](int x, int y) { return ColorOf({x + 0.5, y + 0.5}); });
    white_ = MakeTexture([](int, int) { return 0xFFFFFFFF; });
  }

  /// A color for each place of the texture, without steps between the texels.
  static uint32_t ColorOf(Point texel) {
    // Red grows by 15 for each texel across and green by 30 for each one down, so both reach 240
    // at the far edge and stay within their byte. The texel at {0.5, 0.5} gets 0xFF080F80. As the
    // change is linear, filtering between texel centers gives the same color as this formula.
    return 0xFF000080 | uint32_t(std::lround(texel.x * 15)) << 16 | uint32_t(std::lround(texel.y * 30)) << 8;
  }

  /// `color(x, y)` is 0xAARRGGBB.
  template <class Color>
  static const TextureRecord* MakeTexture(Color color) {
    std::string texels;
    for (int y = kHeight - 1; y >= 0; --y) {  // the lowest row first
      for (int x = 0; x < kWidth; ++x) {
        // The shifts put the bytes in the order red, green, blue, alpha: 0x80C08040 becomes C0 80
        // 40 80.
        for (int shift : {16, 8, 0, 24}) texels.push_back(static_cast<char>(color(x, y) >> shift));
      }
    }
    const LoadedBytes bytes(sample::MakeTexturePackage({{{{kWidth, kHeight, texels}}}}));
    LoadedFile file("texture", bytes.Data(), bytes.Size());
    return TexPackage(file).CreateOne(0);
  }

  void DrawFrame() {
    GfxClearColor(0x20 / 255.f, 0x40 / 255.f, 0x60 / 255.f, 1);
    GfxClear(kGfxColor);
    Draw2DDrawLayers(Draw2DStage::BehindScene);
    Draw2DDrawLayers(Draw2DStage::OverScene);
    Draw2DLayersReset();
  }

  const TextureRecord *texture_, *white_;
};

TEST_F(Draw2DTest, PlacesPictures) {
  const struct {
    const char* name;
    Draw2DAttr attr;
    // The point of the unscaled picture that comes to lie at attr.position. For a part it counts
    // from the part's own corner: {3, 2, 13, 8} is 10 wide and 6 high, so its bottom right is {10,
    // 6}.
    Point anchor;
  } cases[] = {
      {"top left", {.position = {10, 20}, .scale = {2, 3}, .flags = kDraw2DAnchorTopLeft}, {0, 0}},
      {"top", {.position = {30, 20}, .scale = {2, 3}, .flags = kDraw2DAnchorTop}, {8, 0}},
      {"top right", {.position = {60, 20}, .scale = {2, 3}, .flags = kDraw2DAnchorTopRight}, {16, 0}},
      {"left", {.position = {10, 30}, .scale = {2, 3}, .flags = kDraw2DAnchorLeft}, {0, 4}},
      {"center", {.position = {32, 32}, .scale = {2, 3}, .flags = kDraw2DAnchorCenter}, {8, 4}},
      {"right", {.position = {60, 30}, .scale = {2, 3}, .flags = kDraw2DAnchorRight}, {16, 4}},
      {"bottom left", {.position = {10, 60}, .scale = {2, 3}, .flags = kDraw2DAnchorBottomLeft}, {0, 8}},
      {"bottom", {.position = {30, 60}, .scale = {2, 3}, .flags = kDraw2DAnchorBottom}, {8, 8}},
      {"bottom right", {.position = {60, 60}, .scale = {2, 3}, .flags = kDraw2DAnchorBottomRight}, {16, 8}},
      {"of one's own", {.anchor = {5, 2}, .position = {20, 20}, .scale = {2, 3}}, {5, 2}},
      {"turned",
       {.position = {32, 32}, .scale = {3, 4}, .rotation = {0, 0, 0.7f}, .flags = kDraw2DAnchorCenter},
       {8, 4}},
      {"turned at a corner", {.position = {8, 30}, .scale = {2, 2}, .rotation = {0, 0, -0.4f}}, {0, 0}},
      {"leaning", {.position = {32, 32}, .scale = {2, 5}, .flags = kDraw2DAnchorCenter, .shear = {0.5f, 0}}, {8, 4}},
      {"sloping", {.position = {32, 32}, .scale = {2, 3}, .flags = kDraw2DAnchorCenter, .shear = {0, 0.3f}}, {8, 4}},
      {"beyond the edges", {.position = {-20, 40}, .scale = {6, 5}}, {0, 0}},
      {"a part",
       {.position = {50, 50}, .scale = {4, 5}, .source = {3, 2, 13, 8}, .flags = kDraw2DAnchorBottomRight},
       {10, 6}},
      {"mirrored",
       {.position = {9, 5}, .scale = {4, 5}, .source = {3, 2, 13, 8}, .flags = kDraw2DMirrorX | kDraw2DMirrorY},
       {0, 0}},
  };
  for (auto [name, attr, anchor] : cases) {
    SCOPED_TRACE(name);
    attr.texture = texture_;
    Draw2D(attr);
    DrawFrame();
    const std::vector<uint32_t> pixels = Pixels(0, 0, kSize, kSize);
    // An empty source stands for the whole texture.
    const Rect source = attr.source == Rect{} ? Rect{0, 0, kWidth, kHeight} : attr.source;
    const Point size{source.Width(), source.Height()};
    int compared = 0;
    // The first pixel that differs ends the comparison. HasFailure speaks for the whole test, so
    // the first trace in a report is the one to read.
    for (int i = 0; i < kSize * kSize && !HasFailure(); ++i) {
      const Point at = PlaceInPicture(attr, anchor, size, {i % kSize + 0.5, i / kSize + 0.5});
      // The distance to the nearest edge in texels, negative outside.
      const double inside = std::min({at.x, at.y, size.x - at.x, size.y - at.y});  // of its edges
      // Close to an edge, filtering and the rounding of coverage decide the color, so this band is
      // left out. At 0.3 a pixel is skipped, at 1.2 it must show the texture, and at -0.7 the
      // background.
      if (inside > -0.5 && inside < 1) continue;
      ++compared;
      // A mirrored picture is read from its far side: for the part from 3 to 13, a place 2 from
      // the left shows texel 11 instead of 5.
      const Point texel{attr.flags & kDraw2DMirrorX ? source.right - at.x : source.left + at.x,
                        attr.flags & kDraw2DMirrorY ? source.bottom - at.y : source.top + at.y};
      const uint32_t expected = inside > 0 ? ColorOf(texel) : kBackground;
      // Alpha is not compared. The tolerance of 5 is a third of a texel's step in red and a sixth
      // in green, so a shift by one texel is noticed.
      for (int shift : {0, 8, 16}) {
        EXPECT_NEAR(pixels[i] >> shift & 0xFF, expected >> shift & 0xFF, 5) << i % kSize << ", " << i / kSize;
      }
    }
    // Keeps a case from passing because nearly all of its pixels fell into the skipped band.
    EXPECT_GT(compared, kSize * kSize / 2);
  }
}

TEST_F(Draw2DTest, Blends) {
  const TextureRecord* plain = MakeTexture([](int, int) { return 0x80C08040; });
  // The element covers 160 by 80 pixels from the top left corner and has one color throughout, so
  // neither edges nor filtering touch the pixel that is read.
  const auto drawn = [&](Draw2DAttr attr) {
    attr.texture = plain;
    attr.scale = {10, 10};
    Draw2D(attr);
    DrawFrame();
    return Pixel(5, 5);
  };
  const struct {
    uint32_t blend;
    // Works on one channel, with values from 0 to 1. `source` is the texel already multiplied by
    // the element's color.
    double (*mix)(double source, double alpha, double destination);
  } cases[] = {
      {kDraw2DBlendNormal, [](double s, double a, double d) { return s * a + d * (1 - a); }},
      {kDraw2DBlendAdd, [](double s, double a, double d) { return s * a + d; }},
      {kDraw2DBlendMultiply, [](double s, double, double d) { return s * d; }},
      {kDraw2DBlendCopy, [](double s, double, double) { return s; }},
  };
  for (const auto& [blend, mix] : cases) {
    const uint32_t color = drawn({.color = 0xC0FF80FF, .blend = blend});
    // The alphas of texel and element multiply, here to about 0.378. For the normal blend, red is
    // then 192 * 0.378 + 32 * 0.622, about 92; for adding it is 72.6 + 32, about 105.
    const double alpha = 0x80 / 255. * 0xC0 / 255;
    const auto expected = [&](double texel, double tint, double below) {
      return 255 * std::min(mix(texel / 255 * tint / 255, alpha, below / 255), 1.);
    };
    EXPECT_NEAR(color >> 16 & 0xFF, expected(0xC0, 0xFF, 0x20), 2) << blend;
    EXPECT_NEAR(color >> 8 & 0xFF, expected(0x80, 0x80, 0x40), 2) << blend;
    EXPECT_NEAR(color & 0xFF, expected(0x40, 0xFF, 0x60), 2) << blend;
  }
  EXPECT_EQ(drawn({.color = 0x00FFFFFF, .blend = kDraw2DBlendCopy}), kBackground) << "without alpha nothing is drawn";
}

TEST_F(Draw2DTest, DrawsLayersInTheirOrder) {
  const auto draw = [this](uint32_t color, float layer) {
    Draw2DInLayer({.color = color, .scale = {4, 4}, .texture = white_}, layer);
  };
  // Queued first and yet seen at the end, because the layer counts before the order of the calls.
  draw(kRed, 25);  // as 18
  draw(kGreen, 4.9f);
  draw(kBlue, 5);
  DrawFrame();
  EXPECT_EQ(Pixel(5, 5), kRed);
  draw(kGreen, 4.9f);
  draw(kBlue, 4);
  DrawFrame();
  EXPECT_EQ(Pixel(5, 5), kBlue) << "the later of the two in layer 4";

  draw(kGreen, 1);
  draw(kBlue, -3);  // as 0
  // The stages run in the reverse of DrawFrame's order, without clearing between them. So each one
  // shows what it draws: layer 1 belongs to the stage over the scene, layer 0 to the one behind
  // it.
  Draw2DDrawLayers(Draw2DStage::OverScene);
  EXPECT_EQ(Pixel(5, 5), kGreen);
  Draw2DDrawLayers(Draw2DStage::BehindScene);
  EXPECT_EQ(Pixel(5, 5), kBlue);
}

TEST_F(Draw2DTest, HasRoomFor1024Elements) {
  // These leave one place free. The green element takes it, its chained texture finds no more
  // room, and the blue one after it is dropped.
  for (int i = 0; i < 1023; ++i) Draw2D({.color = kRed, .texture = white_});
  Draw2DAttr next{.texture = texture_};
  Draw2D({.color = kGreen, .scale = {4, 4}, .texture = white_, .chain = &next});  // without the second texture
  Draw2D({.color = kBlue, .scale = {4, 4}, .texture = white_});
  DrawFrame();
  EXPECT_EQ(Pixel(5, 5), kGreen);
  // DrawFrame has emptied the layers, so the same element that was dropped before is drawn now.
  Draw2D({.color = kBlue, .scale = {4, 4}, .texture = white_});
  DrawFrame();
  EXPECT_EQ(Pixel(5, 5), kBlue);
}

TEST_F(Draw2DTest, ChainsTextures) {
  // The second one has its right half red and lies in a place of its own.
  Draw2DAttr placed{.position = {-10, 0}, .scale = {3, 8}, .blend = kDraw2DLayerPlaced};
  placed.texture = MakeTexture([](int x, int) { return x < 8 ? 0xFFFFFFFF : 0xFFFF0000; });
  // It has no texture. The chain takes it all the same, and drawing passes over it to the next
  // one.
  Draw2DAttr missing;
  Draw2DAttr head{.position = {2, 2}, .scale = {2, 2}, .texture = white_};
  EXPECT_TRUE(Draw2DAttrChainAppend(head, missing));
  EXPECT_TRUE(Draw2DAttrChainAppend(head, placed));
  Draw2D(head);
  DrawFrame();
  EXPECT_EQ(Pixel(11, 5), 0xFFFFFFFF) << "the second texture turns red at -10 + 3 * 8 = 14";
  EXPECT_EQ(Pixel(17, 5), kRed);
  EXPECT_EQ(Pixel(40, 5), kBackground);

  // The head can lead to three more elements: `missing`, `placed` and `third` fill the chain.
  Draw2DAttr third, fourth;
  EXPECT_TRUE(Draw2DAttrChainAppend(head, third));
  EXPECT_FALSE(Draw2DAttrChainAppend(head, fourth));
}

TEST_F(Draw2DTest, DrawsRectanglesAndFrames) {
  const GameFiles files;
  // The texels are all 0, so an element that took this picture by mistake would not show its
  // color.
  files.Write("data/pictures.bin", sample::MakeImageBank({{{{4, 4, std::string(64, 0)}}}}, {{0, 0, 0, 4, 4}}));
  const Static<char[9]> name;
  imageBankNames[0] = std::strcpy(name, "pictures");
  ImageBankLoad(0);  // its first picture has the number that these elements have
  while (ImageBankGetState(0)) FileLoaderTick();
  // The position is the middle of the left edge, and the scale gives length and thickness: x from
  // 10 to 40, y from 16 to 24.
  Draw2DQueue(3, {.color = kRed, .position = {10, 20}, .scale = {30, 8}}, Draw2DKind::Rectangle);
  // The halves put the lines through the centers of pixels: the edges run at 2.5 and 2.5 + 50 =
  // 52.5, which are pixels 2 and 52. The inside stays empty.
  Draw2DQueue(3, {.color = kGreen, .position = {2.5f, 2.5f}, .scale = {1}, .source = {0, 0, 50, 50}},
              Draw2DKind::Frame);
  DrawFrame();
  EXPECT_EQ(Pixel(11, 17), kRed);
  EXPECT_EQ(Pixel(38, 23), kRed);
  EXPECT_EQ(Pixel(11, 25), kBackground);
  EXPECT_EQ(Pixel(30, 2), kGreen);
  EXPECT_EQ(Pixel(52, 30), kGreen);
  EXPECT_EQ(Pixel(30, 40), kBackground);
  ImageBankRelease(0);
}

}  // namespace
}  // namespace title
