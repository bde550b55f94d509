/*
 * Copies pixels of the picture being drawn into the textures of pass records, and lays a record
 * over the scene by depth. Both captures go through CopyScreen; RenderPassCaptureOnce skips it
 * until the next reset. RenderPassComposite hands the colors and depths of the record and of the
 * scene to RenderPassExecute, with programs that RenderPassCompositeSetup has to make beforehand.
 */
#include "title/engine/passes/screen_copies.h"

#include <utility>

#include "title/engine/passes/screen_pass.h"
#include "title/engine/render/gfx.h"

namespace title {
namespace {

// Leaves out the z term, since passes draw at z 0, and takes w as 1.
constexpr char kCompositeVertexText[] = R"(
float4 modelViewProjection[4] : register(c72);

struct Vertex {
  float4 position : POSITION;
  float2 coordinates : TEXCOORD0;
};

Vertex main(Vertex vertex) {
  float4 position = vertex.position;
  vertex.position = position.x * modelViewProjection[0] + position.y * modelViewProjection[1] + modelViewProjection[3];
  return vertex;
}
)";
constexpr char kCompositeFragmentText[] = R"(
sampler2D colors : register(s0);
sampler2D depths : register(s1);
sampler2D sceneColors : register(s2);
sampler2D sceneDepths : register(s3);

struct Pixel {
  float4 color : COLOR0;
  float depth : DEPTH;
};

Pixel main(float2 at : TEXCOORD0) {
  Pixel pixel = {tex2D(sceneColors, at), tex2D(sceneDepths, at).r};
  float depth = tex2D(depths, at).r;
  if (depth <= pixel.depth) {
    float4 over = tex2D(colors, at);
    pixel.color.rgb = over.rgb + over.a * pixel.color.rgb;
    if (over.a < 0.5) pixel.depth = depth;  // what is dense hides what is drawn later behind it
  }
  return pixel;
}
)";
const Constant<const char*> kCompositeVertexProgram{0x82021540, kCompositeVertexText},
    kCompositeFragmentProgram{0x82021710, kCompositeFragmentText};
PassPrograms composite;

bool isCaptured = false;

void CopyScreen(const RenderPassRecord& record) {
  GfxBindTexture(record.target, record.id);
  GfxCopyTexSubImage2D(record.target, 0, 0, 0, 0, 0, record.width, record.height);
  GfxBindTexture(record.target, 0);
}

}  // namespace

void RenderPassCaptureScreen() { CopyScreen(*RenderPassGet(kSceneRecord)); }

void RenderPassCaptureOnce() {
  if (!std::exchange(isCaptured, true)) CopyScreen(*RenderPassGet(kCaptureRecord));
}
void RenderPassCaptureReset() { isCaptured = false; }

void RenderPassCompositeSetup() {
  composite = PassProgramsCreate({kCompositeVertexProgram, kCompositeFragmentProgram},
                                 {kCompositeVertexText, kCompositeFragmentText});
  // Stops Draw from switching off the depth test; with it off, no depth would be written.
  composite.givesDepth = true;
}

void RenderPassComposite(const RenderPassRecord& record) {
  TextureRecord depths = record;
  depths.id = record.surface.DepthTexture();
  // The order is that of the samplers s0 to s3.
  const PassSource sources[] = {{&record}, {&depths}, {RenderPassGet(kSceneRecord)}, {RenderPassGet(kDepthRecord)}};
  RenderPassExecute(nullptr, sources, composite);
}

}  // namespace title
