/*
 * Draws a model as a lens: its pixels come from a copy of the screen, shifted by the slope of its
 * surface. ScreenCopyProgramsCreate has to run first and compiles both programs from one source.
 * ScreenCopyDraw then sets the shift, has the screen captured, binds the copy, draws the model
 * with these programs and puts the state back.
 */
#include "title/engine/effects/screen_copy.h"

#include <algorithm>
#include <string>

#include "title/engine/models/model_draw.h"
#include "title/engine/models/model_programs.h"
#include "title/engine/passes/screen_copies.h"
#include "title/engine/render/gfx.h"

namespace title {
namespace {

// Has to agree with register c8 in the program, as the texture unit 1 in ScreenCopyDraw has to
// agree with s1.
constexpr int kBendConstant = 8;
// In parts of the height of the picture.
constexpr float kReach = 0.005f;         ///< of a strength of 1
constexpr float kFarthestReach = 0.06f;  ///< beyond it the picture would be torn

/// Rounded surfaces bend what lies behind them, least at their middle and at their edge.
constexpr const char* kProgram = R"(
struct Bent {
#if VERTEX_PROGRAM
  float4 position : POSITION;
#endif
  float3 onScreen : TEXCOORD0;
  float3 normal : TEXCOORD1;  // as the camera sees it
};

#if VERTEX_PROGRAM

#define CameraAxis(axis) normalize(float3(worldToClip[0].axis, worldToClip[1].axis, worldToClip[2].axis))

Bent main(float3 position : POSITION, float3 normal : NORMAL, float4 instance : BLENDINDICES) {
  float3 direction = normalize(Transform(instance.x, float4(normal, 0)));
  Bent bent;
  bent.position = ToClip(Transform(instance.x, float4(position, 1)));
  bent.onScreen = bent.position.xyw;
  bent.normal = float3(dot(direction, CameraAxis(x)), dot(direction, CameraAxis(y)), -dot(direction, CameraAxis(w)));
  return bent;
}

#else

float4 bend : register(c8);  // x, y: how far, in parts of the picture

sampler2D picture : register(s1);

float4 main(Bent bent) : COLOR0 {
  float3 normal = normalize(bent.normal);
  float2 aside = 2 * normal.xy * abs(normal.z) * bend.xy;
  float2 at = 0.5 + 0.5 * bent.onScreen.xy / bent.onScreen.z + aside;
  return float4(tex2D(picture, float2(at.x, 1 - at.y)).rgb, 1);
}

#endif
)";

// The definitions come first so that the #if lines below them can choose the vertex or the
// fragment half.
uint32_t Compile(const char* definitions, uint32_t target) {
  return PassProgramCreate(definitions + std::string(kProgramRegisters) + kProgram, target);
}

uint32_t vertexProgram = 0, fragmentProgram = 0;

void EnablePrograms() {
  GfxBindProgram(kGfxVertexProgram, vertexProgram);
  GfxBindProgram(kGfxFragmentProgram, fragmentProgram);
  GfxEnable(kGfxVertexProgram);
  GfxEnable(kGfxFragmentProgram);
}

}  // namespace

void ScreenCopyProgramsCreate() {
  vertexProgram = Compile("#define VERTEX_PROGRAM 1\n", kGfxVertexProgram);
  fragmentProgram = Compile("", kGfxFragmentProgram);
}

void ScreenCopyDraw(const ScreenCopyDrawRecord& record) {
  const RenderPassRecord& screen = *RenderPassGet(kCaptureRecord);
  // The limit is met at a strength of 12. Alpha is applied after it, so strong waves fade evenly
  // too: strength 20 gives 0.1, cut to 0.06, and at alpha 0.5 that leaves 0.03. The program's
  // factor of the normal is at most 1, at a slope of 45 degrees, so this is the largest shift.
  const float reach = std::min(record.strength * kReach, kFarthestReach) * record.alpha;
  // Scaled by the picture's shape so that both directions shift by equally many pixels: at 1280 x
  // 720 a reach of 0.06 becomes 0.03375 across, 43.2 pixels either way.
  GfxSetProgramParam4f(kGfxFragmentProgram, kBendConstant, {reach * screen.height / screen.width, reach, 0, 0});
  RenderPassCaptureOnce();

  // Covers only what is enabled. The front face and the bound texture are put back by hand below.
  GfxPushAttrib(kGfxEnableGroup);
  GfxDisable(kGfxLighting);
  GfxDisable(kGfxAlphaTest);
  GfxDisable(kGfxBlend);
  GfxEnable(kGfxDepthTest);
  GfxActiveTexture(kGfxTexture0 + 1);
  GfxEnable(screen.target);
  GfxBindTexture(screen.target, screen.id);
  GfxTexParameter(screen.target, kGfxTextureWrapS, kGfxClampToEdge);
  GfxTexParameter(screen.target, kGfxTextureWrapT, kGfxClampToEdge);

  const bool isClockwise = record.flags & kScreenCopyClockwise;
  if (isClockwise) GfxFrontFace(kGfxClockwise);
  EnablePrograms();
  ModelDrawSetProgramOverride("");
  ModelDrawImmediate(record.model);
  ModelDrawSetProgramOverride(nullptr);
  if (isClockwise) GfxFrontFace(kGfxCounterClockwise);

  // Selected again instead of relying on the unit that drawing the model left active.
  GfxActiveTexture(kGfxTexture0 + 1);
  GfxDisable(screen.target);
  GfxBindTexture(screen.target, 0);
  GfxActiveTexture(kGfxTexture0);
  GfxPopAttrib();
}

}  // namespace title
