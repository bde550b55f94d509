#include "title/engine/passes/screen_pass.h"

#include <algorithm>

#include "title/engine/render/gfx.h"

namespace title {
namespace {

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

void DrawOverAll(std::span<const PassSource> sources, const Vec2& size) {
  const PixelProjection projection(size);
  GfxBegin(kGfxQuads);
  GfxColor4f(1, 1, 1, 1);
  for (const Vec2& corner : {Vec2{0, 0}, Vec2{0, 1}, Vec2{1, 1}, Vec2{1, 0}}) {
    for (uint32_t unit = 0; unit < sources.size(); ++unit) {
      const auto& [texture, offset, wrap, zoom] = sources[unit];
      const Vec2 place{(corner.x - 0.5f) / zoom + 0.5f, (corner.y - 0.5f) / zoom + 0.5f};
      // What was drawn to a texture lies in it with the top row first.
      GfxMultiTexCoord(kGfxTexture0 + unit, place.x - Moved(offset.x, texture->width),
                       1 - place.y + Moved(offset.y, texture->height));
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

}  // namespace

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

void RenderPassExecute(RenderPassRecord* target, std::span<const PassSource> sources, const PassPrograms& programs) {
  sources = sources.first(std::min(sources.size(), kMaxSources));
  if (target) target->surface.Bind();
  GfxPushAttrib(kGfxEnableGroup);
  for (const uint32_t capability : {kGfxBlend, kGfxLighting, kGfxAlphaTest, kGfxCullFace, kGfxFog}) {
    GfxDisable(capability);
  }
  if (!programs.givesDepth) GfxDisable(kGfxDepthTest);
  for (uint32_t unit = 0; unit < sources.size(); ++unit) BindSource(unit, sources[unit]);
  PassProgramsEnable(programs);

  DrawOverAll(sources, target ? target->surface.Size() : RenderGetTargetSize());

  PassProgramsDisable();
  for (uint32_t unit = 0; unit < sources.size(); ++unit) UnbindSource(unit, sources[unit]);
  GfxActiveTexture(kGfxTexture0);
  GfxPopAttrib();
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
