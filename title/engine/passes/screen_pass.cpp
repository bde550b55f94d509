/*
 * Draws sources over a whole target as one quad, with one texture unit for each source, and finds
 * out which way up a program reads its pictures. RenderPassExecute first asks PassCountsFromBelow,
 * which may draw a small test picture through the same Draw and keeps the answer by program ids;
 * then it binds the target, if there is one, and draws. Draw brings back the enable switches and
 * leaves texture unit 0 active, the units it used unbound and programs off.
 */
#include "title/engine/passes/screen_pass.h"

#include <algorithm>
#include <bit>
#include <cstdlib>
#include <map>
#include <utility>

#include "title/engine/render/context.h"
#include "title/engine/render/gfx.h"

namespace title {
namespace {

// Also the size of the array in DrawTestPicture, so more sources must not get there.
constexpr size_t kMaxSources = 16;
constexpr uint32_t kFixedUnits = 4;  ///< that the renderer's own programs draw with

void BindSource(uint32_t unit, const PassSource& source) {
  const TextureRecord& texture = *source.texture;
  GfxActiveTexture(kGfxTexture0 + unit);
  if (unit < kFixedUnits) GfxEnable(texture.target);
  GfxBindTexture(texture.target, texture.id);
  GfxTexParameter(texture.target, kGfxTextureWrapS, source.wrap);
  GfxTexParameter(texture.target, kGfxTextureWrapT, source.wrap);
  GfxTexParameter(texture.target, kGfxTextureMagFilter, kGfxLinear);
  GfxTexParameter(texture.target, kGfxTextureMinFilter, kGfxLinear);
}
void UnbindSource(uint32_t unit, const PassSource& source) {
  GfxActiveTexture(kGfxTexture0 + unit);
  if (unit < kFixedUnits) GfxDisable(source.texture->target);
  GfxBindTexture(source.texture->target, 0);
}

/// Against the texture's size, which some textures don't know.
float Moved(float offset, float size) { return offset ? offset / size : 0; }

// Each corner gets one pair of coordinates per source. With a zoom of 2, corners 0 and 1 turn into
// 0.25 and 0.75, so the middle half of the picture fills the target. An offset of 16 texels on a
// width of 64 takes off 0.25, which moves the picture to the right.
void DrawOverAll(std::span<const PassSource> sources, const Vec2& size, bool countsFromBelow) {
  const PixelProjection projection(size);
  GfxBegin(kGfxQuads);
  GfxColor4f(1, 1, 1, 1);
  for (const Vec2& corner : {Vec2{0, 0}, Vec2{0, 1}, Vec2{1, 1}, Vec2{1, 0}}) {
    for (uint32_t unit = 0; unit < sources.size(); ++unit) {
      const auto& [texture, offset, wrap, zoom, isMask] = sources[unit];
      const Vec2 place{(corner.x - 0.5f) / zoom + 0.5f, (corner.y - 0.5f) / zoom + 0.5f};
      // What was drawn to a texture lies in it with the top row first.
      const float row = place.y - Moved(offset.y, texture->height);
      GfxMultiTexCoord(kGfxTexture0 + unit, place.x - Moved(offset.x, texture->width), countsFromBelow ? row : 1 - row);
    }
    GfxVertex3f(corner.x * size.x, corner.y * size.y, 0);
  }
  GfxEnd();
}

void UseProgram(uint32_t target, uint32_t program) {
  GfxBindProgram(target, program);
  if (program) {
    GfxEnable(target);
  } else {
    GfxDisable(target);
  }
}

void Draw(std::span<const PassSource> sources, const PassPrograms& programs, const Vec2& size, bool countsFromBelow) {
  // The enable group covers neither texturing nor programs, so those are undone by hand before the
  // pop.
  GfxPushAttrib(kGfxEnableGroup);
  for (const uint32_t capability : {kGfxBlend, kGfxLighting, kGfxAlphaTest, kGfxCullFace, kGfxFog}) {
    GfxDisable(capability);
  }
  if (!programs.givesDepth) GfxDisable(kGfxDepthTest);
  for (uint32_t unit = 0; unit < sources.size(); ++unit) BindSource(unit, sources[unit]);
  PassProgramsEnable(programs);

  DrawOverAll(sources, size, countsFromBelow);

  PassProgramsDisable();
  for (uint32_t unit = 0; unit < sources.size(); ++unit) UnbindSource(unit, sources[unit]);
  GfxActiveTexture(kGfxTexture0);
  GfxPopAttrib();
}

constexpr int kTestSize = 8, kTestRow = 4 * kTestSize, kTestBytes = kTestRow * kTestSize;

/// White in its first rows, and black below.
TextureRecord CreateTestPicture(int whiteRows) {
  TextureRecord picture{.width = kTestSize, .height = kTestSize, .target = kGfxTexture2D};
  std::array<uint8_t, kTestBytes> texels{};
  // A row is 32 bytes: two white rows set the first 64 of 256 bytes to 255, alpha included.
  std::fill_n(texels.begin(), whiteRows * kTestRow, 255);
  GfxGenTextures(1, &picture.id);
  GfxBindTexture(picture.target, picture.id);
  GfxTexImage2D(picture.target, 0, kGfxRgba8, kTestSize, kTestSize, kGfxUnsignedByte, texels);
  GfxBindTexture(picture.target, 0);
  return picture;
}

/// How much more the upper half differs from the middle than the lower one does when the programs draw a picture that
/// is white at its upper edge. They may turn black and white round.
int DrawTestPicture(std::span<const PassSource> sources, const PassPrograms& programs) {
  // Masks get the white picture, so that they don't hide the edge in the others.
  const TextureRecord edge = CreateTestPicture(kTestSize / 4), white = CreateTestPicture(kTestSize);
  PassSource pictures[kMaxSources];
  std::ranges::transform(sources, pictures,
                         [&](const PassSource& source) { return PassSource{source.isMask ? &white : &edge}; });

  // Unbinding the test target doesn't lead back to what the caller drew to, so that is bound again
  // at the end.
  const uint32_t framebuffer = BoundFramebuffer();
  RenderTarget target;
  target.Create({.width = kTestSize, .height = kTestSize, .colorFormat = kGfxRgba8, .textureTarget = kGfxTexture2D});
  target.Bind();
  GfxClear(kGfxColor);
  Draw({pictures, sources.size()}, programs, target.Size(), false);
  target.Unbind();
  std::array<uint8_t, kTestBytes> texels{};
  GfxBindTexture(kGfxTexture2D, target.ColorTexture());
  GfxGetTexImage(kGfxTexture2D, 0, texels);
  GfxBindTexture(kGfxTexture2D, 0);
  target.Destroy();
  for (const u32& texture : {edge.id, white.id}) GfxDeleteTextures(1, &texture);
  GfxBindFramebuffer(framebuffer);

  int difference = 0;
  for (int i = 0; i < kTestBytes; ++i) {
    // Compares with the same column of row 4, the first of the lower half. A picture passed on as
    // it is has rows 0 and 1 white: 64 bytes * 255 = 16320. Turned over, it has rows 6 and 7
    // white, which gives -16320. One plain color gives 0.
    const int own = std::abs(texels[i] - texels[kTestBytes / 2 + i % kTestRow]);
    difference += i < kTestBytes / 2 ? own : -own;
  }
  return difference;
}

}  // namespace

// Leaves the modelview matrix selected, which the destructor relies on: its first pop is meant for
// that matrix, so the matrix mode has to be the same again by then.
PixelProjection::PixelProjection(const Vec2& size) {
  GfxMatrixMode(kGfxProjection);
  GfxPushMatrix();
  GfxLoadIdentity();
  GfxOrtho2D(0, size.x, 0, size.y);
  GfxMatrixMode(kGfxModelView);
  GfxPushMatrix();
  GfxLoadIdentity();
}
PixelProjection::~PixelProjection() {
  GfxPopMatrix();
  GfxMatrixMode(kGfxProjection);
  GfxPopMatrix();
  GfxMatrixMode(kGfxModelView);
}

PassPrograms PassProgramsCreate(const PassTexts& texts, const PassTexts& standIns) {
  PassPrograms programs;
  const auto compile = [](const char* text, uint32_t target, uint32_t& program) {
    const bool isWanted = text && *text;
    program = isWanted ? PassProgramCreate(text, target) : 0;
    return program || !isWanted;
  };
  for (const auto& [vertex, fragment] : {texts, standIns}) {
    if (compile(vertex, kGfxVertexProgram, programs.vertex) &&
        compile(fragment, kGfxFragmentProgram, programs.fragment)) {
      return programs;
    }
    programs.areStandIns = true;
  }
  return {};
}

void PassProgramsEnable(const PassPrograms& programs) {
  UseProgram(kGfxVertexProgram, programs.vertex);
  UseProgram(kGfxFragmentProgram, programs.fragment);
  for (const auto& [index, value] : programs.constants) GfxSetProgramParam4fDirect(kGfxFragmentProgram, index, value);
}
void PassProgramsDisable() { PassProgramsEnable({}); }

bool PassCountsFromBelow(std::span<const PassSource> sources, const PassPrograms& programs) {
  // Without programs, or with ones that give depth, rows count from above and no test is drawn.
  if ((!programs.vertex && !programs.fragment) || programs.givesDepth) return false;
  struct Answer {
    uint32_t draws = 0;
    int difference = 0;
  };
  static std::map<std::pair<uint32_t, uint32_t>, Answer> answers;
  // A difference other than 0 is final. Until then the test runs at calls 1, 2, 4, 8 and so on,
  // where the count has a single bit.
  Answer& answer = answers[{programs.vertex, programs.fragment}];
  // While the constants make all of the picture white or black, it is asked again, ever more rarely.
  if (!answer.difference && std::has_single_bit(++answer.draws)) answer.difference = DrawTestPicture(sources, programs);
  return answer.difference < 0;
}

void RenderPassExecute(RenderPassRecord* target, std::span<const PassSource> sources, const PassPrograms& programs) {
  sources = sources.first(std::min(sources.size(), kMaxSources));
  // Asked before the target is bound, as the test may draw to a target of its own.
  const bool countsFromBelow = PassCountsFromBelow(sources, programs);
  if (target) target->surface.Bind();
  Draw(sources, programs, target ? target->surface.Size() : RenderGetTargetSize(), countsFromBelow);
  if (target) target->surface.Unbind();
}

void RenderPassDrawProgram(RenderPassRecord* target, const TextureRecord& source, const PassPrograms& programs) {
  const PassSource sources[] = {{.texture = &source}};
  RenderPassExecute(target, sources, programs);
}
void RenderPassDrawTexture(RenderPassRecord* target, const TextureRecord& source) {
  RenderPassDrawProgram(target, source, {});
}

}  // namespace title
