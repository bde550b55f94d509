// Draws pictures over all of another one, by programs that mix or change them.
#pragma once

#include <span>

#include "title/engine/passes/render_pass.h"
#include "title/engine/render/texture_parameters.h"

namespace title {

struct PassSource {
  const TextureRecord* texture;
  Vec2 offset{};  ///< how far its picture is moved, in texels
  uint32_t wrap = kGfxClampToEdge;
  float zoom = 1;       ///< how much larger its picture is, from the middle on
  bool isMask = false;  ///< it tells where others are seen
};

struct PassConstant {
  uint32_t index;  ///< as in GfxSetProgramParam4fDirect
  Vec4 value;
};

struct PassPrograms {
  uint32_t vertex = 0, fragment = 0;          ///< 0: the renderer's own
  std::span<const PassConstant> constants{};  ///< of the fragment program
  bool givesDepth = false;                    ///< the fragment program: the depth test stays as it is
  bool areStandIns = false;                   ///< for texts with errors
};

struct PassTexts {
  const char *vertex = nullptr, *fragment = nullptr;  ///< null or empty: the renderer's own
};
/// Compiles them. If one has errors, those that stand in for them take the place of both.
PassPrograms PassProgramsCreate(const PassTexts& texts, const PassTexts& standIns);

/// While it lives, places are pixels of a picture of this size, from its bottom left corner.
class PixelProjection {
 public:
  explicit PixelProjection(const Vec2& size);
  ~PixelProjection();
  PixelProjection(const PixelProjection&) = delete;
};

/// Some programs count the rows of pictures from below. They are told by what they make of a small picture, with as
/// many sources and these constants; RenderPassExecute then gives them their places likewise.
bool PassCountsFromBelow(std::span<const PassSource> sources, const PassPrograms& programs);

/// For drawing code that needs them for something else.
void PassProgramsEnable(const PassPrograms& programs);
void PassProgramsDisable();

/// Null as target: what is drawn to now. Takes up to sixteen sources, one for each texture unit. Afterwards the screen
/// is drawn to if there was a target.
void RenderPassExecute(RenderPassRecord* target, std::span<const PassSource> sources, const PassPrograms& programs);
/// Draws a single source, in the same way.
void RenderPassDrawProgram(RenderPassRecord* target, const TextureRecord& source, const PassPrograms& programs);
void RenderPassDrawTexture(RenderPassRecord* target, const TextureRecord& source);

}  // namespace title
