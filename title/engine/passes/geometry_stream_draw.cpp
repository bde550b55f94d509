// Draws the quads of effects: plain ones, lit smoke, and those that bend what is seen through them.
#include <cstring>

#include "title/engine/lighting/lights.h"
#include "title/engine/passes/geometry_streams.h"
#include "title/engine/passes/screen_copies.h"
#include "title/engine/passes/screen_pass.h"
#include "title/engine/passes/stream_buffers.h"
#include "title/engine/render/gfx.h"
#include "title/engine/world/view.h"

namespace title {
namespace {

// Turns batches of quads from the shared vertex streams into draw calls. GeomStreamProgramsCreate
// has to run first: it builds three pairs of programs, among which the header's flags then choose.
// GeomStreamDraw compares a batch's header with those of its neighbours, and StreamState sets
// everything up before the first batch of a run and undoes it after the last. Callers must
// therefore name the neighbours as they are really drawn, or the pushes and pops of attributes no
// longer pair.
constexpr char kLitVertexText[] = R"(
float4 lightDirection : register(c68);  // in camera space
float4 projection[4] : register(c72);

struct Vertex {
  float4 position : POSITION;
  float4 color : COLOR0;
  float2 coordinates : TEXCOORD0;
  float2 bumpCoordinates : TEXCOORD1;
  float3 normal : NORMAL;
  float3 tangent : TANGENT;
};
struct Fragment {
  float4 position : POSITION;
  float4 color : COLOR0;
  float2 coordinates : TEXCOORD0;
  float2 bumpCoordinates : TEXCOORD1;
  float3 light : TEXCOORD2;  // as the quad's surface sees it
};

Fragment main(Vertex vertex) {
  Fragment fragment;
  fragment.position = vertex.position.x * projection[0] + vertex.position.y * projection[1] +
                      vertex.position.z * projection[2] + projection[3];
  fragment.color = vertex.color;
  fragment.coordinates = vertex.coordinates;
  fragment.bumpCoordinates = vertex.bumpCoordinates;
  float3 across = cross(vertex.normal, vertex.tangent);
  fragment.light = float3(dot(lightDirection.xyz, vertex.tangent), dot(lightDirection.xyz, across),
                          dot(lightDirection.xyz, vertex.normal));
  return fragment;
}
)";
// The light comes in along tangent, across and normal, the axes that the bumps use, so a dot
// product is enough. Texels of 0 to 1 are stretched to -1 to 1. The shade is 1 where a bump faces
// the light, 0.65 where it is sideways and still 0.3 where it faces away.
constexpr char kLitFragmentText[] = R"(
sampler2D colors : register(s0);
sampler2D bumps : register(s1);
float4 lightColor : register(c16);

float4 main(float4 color : COLOR0, float2 coordinates : TEXCOORD0, float2 bumpCoordinates : TEXCOORD1,
            float3 light : TEXCOORD2) : COLOR0 {
  float3 bump = tex2D(bumps, bumpCoordinates).xyz * 2 - 1;
  float shade = 0.65 + 0.35 * dot(normalize(bump), light);  // smoke lets light through
  color *= tex2D(colors, coordinates);
  color.rgb *= shade * lightColor.rgb;
  return color;
}
)";
constexpr char kRefractingVertexText[] = R"(
float4 projection[4] : register(c72);

struct Vertex {
  float4 position : POSITION;
  float4 color : COLOR0;
  float2 coordinates : TEXCOORD0;
  float2 shift : TEXCOORD2;
};
struct Fragment {
  float4 position : POSITION;
  float4 color : COLOR0;
  float2 coordinates : TEXCOORD0;
  float2 shift : TEXCOORD1;
  float3 place : TEXCOORD2;  // in the scene
};

Fragment main(Vertex vertex) {
  Fragment fragment;
  fragment.position = vertex.position.x * projection[0] + vertex.position.y * projection[1] +
                      vertex.position.z * projection[2] + projection[3];
  fragment.color = vertex.color;
  fragment.coordinates = vertex.coordinates;
  fragment.shift = vertex.shift;
  fragment.place = fragment.position.xyw * float3(1, -1, 1);
  return fragment;
}
)";
// Dividing by w here, and not at the vertices, keeps the place right in perspective. The middle of
// the picture becomes 0 * 0.5 + 0.5 = 0.5. A wave texel of 0.5 bends nothing, one of 1 moves the
// sample by 0.05. Alpha scales this too, so a fading quad also stops bending.
constexpr char kRefractingFragmentText[] = R"(
sampler2D waves : register(s0);
sampler2D scene : register(s2);
static const float strength = 0.1;

float4 main(float4 color : COLOR0, float2 coordinates : TEXCOORD0, float2 shift : TEXCOORD1,
            float3 place : TEXCOORD2) : COLOR0 {
  float4 wave = tex2D(waves, coordinates);
  float2 offset = ((wave.xy - 0.5) * strength + shift) * color.a;
  float3 behind = tex2D(scene, place.xy / place.z * 0.5 + 0.5 + offset).rgb;
  return float4(color.rgb + behind, color.a * wave.a);
}
)";

/// Null or empty: the renderer's own programs draw.
struct TitleTexts {
  const Constant<Ptr<const char>> vertex, fragment;
};
const TitleTexts kPlainTexts{{0x82537554, ""}, {0x82537564, ""}};
const TitleTexts kLitTexts{{0x82537558, kLitVertexText}, {0x82537568, kLitFragmentText}};
const TitleTexts kRefractingTexts{{0x8253755C, kRefractingVertexText}, {0x8253756C, kRefractingFragmentText}};

PassPrograms plainPrograms, litPrograms, refractingPrograms;
bool isLitByTitle = false;  ///< and not by the built-in programs

PassPrograms Create(const TitleTexts& texts, const PassTexts& standIns) {
  return PassProgramsCreate({texts.vertex, texts.fragment}, standIns);
}

// Normals are looked at first and win over refraction: 0x90000000 is lit, 0x40000000 refracts, but
// 0x50000000 is plain. Normals without tangents are plain too, as the lit vertex program needs
// both for its axes.
const PassPrograms& SelectPrograms(uint32_t flags) {
  if (flags & kGeomStreamNormals) return flags & kGeomStreamTangents ? litPrograms : plainPrograms;
  return flags & kGeomStreamRefracts ? refractingPrograms : plainPrograms;
}

const Constant<float> kLeastAlpha{0x820030B8, 0.003921569f};

constexpr int kEffectLight = 4;
// Has to match sampler s2 and TEXCOORD2, from which the refracting programs take the scene and the
// shift.
constexpr uint32_t kSceneUnit = 2;

/// What the batches with one header have in common.
class StreamState {
 public:
  StreamState(const GeomStreamHeader& header, const std::array<u32, kStreamCount>& buffers)
      : header_(header), buffers_(buffers) {}

  // The scene is captured before the run's own state is set. The push keeps the caller's enables
  // and blending for Reset to bring back; client arrays aren't part of it, so Reset turns them off
  // one by one.
  void Set() const {
    if (Has(kGeomStreamRefracts)) RenderPassCaptureOnce();
    GfxPushAttrib(kGfxEnableGroup | kGfxColorBufferGroup);
    SetTests();
    SetBlending();
    for (int i = 0; i < 2; ++i) {
      if (header_.textures[i]) SetTexture(i, *header_.textures[i], GeomStream(kTextureCoordinates0 + i));
    }
    if (Has(kGeomStreamRefracts)) SetTexture(kSceneUnit, *RenderPassGet(kCaptureRecord), kTextureCoordinates1);
    PassProgramsEnable(SelectPrograms(header_.flags));
    SetLight();
    SetArrays();
    // The pointers set above keep their buffers. If the last one stayed bound, the next pointer to
    // an array in memory would be taken for an offset.
    GfxBindBuffer(kGfxArrayBuffer, 0);
  }

  void Reset() const {
    GfxDisableClientState(kGfxNormalArray);
    GfxDisableVertexAttribArray(kTangentArray);
    GfxDisableClientState(kGfxVertexArray);
    GfxDisableClientState(kGfxColorArray);
    PassProgramsDisable();
    if (Has(kGeomStreamRefracts)) ResetTexture(kSceneUnit, *RenderPassGet(kCaptureRecord));
    for (int i = 1; i >= 0; --i) {
      if (header_.textures[i]) ResetTexture(i, *header_.textures[i]);
    }
    // With only a second texture, unit 1 would still be active here, and later texture calls would
    // go to it.
    GfxClientActiveTexture(kGfxTexture0);
    GfxActiveTexture(kGfxTexture0);
    GfxPopAttrib();
  }

 private:
  static constexpr uint32_t kTangentArray = 6;

  bool Has(uint32_t flag) const { return header_.flags & flag; }
  void BindStream(GeomStream stream) const { GfxBindBuffer(kGfxArrayBuffer, buffers_[stream]); }

  void SetTests() const {
    GfxDisable(kGfxLighting);
    GfxEnable(kGfxAlphaTest);
    GfxAlphaFunc(kGfxGreater, kLeastAlpha);
    GfxDisable(kGfxCullFace);
    GfxEnable(kGfxDepthTest);
    // Shifting the lowest 25 bits to the top and back spreads their sign: 0x40000005 gives 5,
    // 0x01FFFFFF gives -1. Each such number fits a float exactly. At 0 the polygon offset stays as
    // the caller had it.
    const int32_t depthOffset = int32_t(header_.flags << 7) >> 7;
    if (!depthOffset) return;
    GfxEnable(kGfxPolygonOffsetFill);
    GfxPolygonOffset(float(depthOffset), 0);
  }

  // Of the two mode bits, only 0x02000000 alone adds; 0x06000000 mixes. Both multiply the target's
  // alpha by one minus the quad's: 1 becomes 0.75 under a quad of alpha 0.25.
  void SetBlending() const {
    const bool adds = (header_.flags & kGeomStreamBlendMode) == kGeomStreamAdds;
    GfxEnable(kGfxBlend);
    GfxBlendFuncSeparate(kGfxSourceAlpha, adds ? kGfxOne : kGfxInverseSourceAlpha, kGfxZero, kGfxInverseSourceAlpha);
  }

  void SetTexture(uint32_t unit, const TextureRecord& texture, GeomStream coordinates) const {
    GfxActiveTexture(kGfxTexture0 + unit);
    GfxEnable(texture.target);
    GfxBindTexture(texture.target, texture.id);
    GfxTexParameter(texture.target, kGfxTextureWrapS, kGfxClampToEdge);
    GfxTexParameter(texture.target, kGfxTextureWrapT, kGfxClampToEdge);
    GfxClientActiveTexture(kGfxTexture0 + unit);
    GfxEnableClientState(kGfxTexCoordArray);
    BindStream(coordinates);
    GfxTexCoordPointer(2, kGfxFloat, 0, BufferOffset(0));
  }
  static void ResetTexture(uint32_t unit, const TextureRecord& texture) {
    GfxClientActiveTexture(kGfxTexture0 + unit);
    GfxDisableClientState(kGfxTexCoordArray);
    GfxActiveTexture(kGfxTexture0 + unit);
    GfxDisable(texture.target);
    GfxBindTexture(texture.target, 0);
  }

  // Quads are written in camera space, so the light has to be there too. Its length must be 1:
  // with 2, the shade could reach 0.65 + 0.35 * 2 = 1.35.
  static void SetLight() {
    const LightParams& light = LightGetParams(kEffectLight);
    const Vec3 direction = Vec3Normalize(ViewGetViewMatrix().TransformVector(light.direction));
    GfxSetProgramParam4fDirect(kGfxVertexProgram, 0, {direction.x, direction.y, direction.z, 0});
    GfxSetProgramParam4fDirect(kGfxFragmentProgram, 0, light.diffuse);
  }

  // Each pointer call takes the buffer that is bound at that moment, so BindStream has to come
  // before it.
  void SetArrays() const {
    GfxEnableClientState(kGfxVertexArray);
    BindStream(kPositions);
    GfxVertexPointer(3, kGfxFloat, 0, BufferOffset(0));
    GfxEnableClientState(kGfxColorArray);
    BindStream(kColors);
    GfxColorPointer(4, kGfxFloat, 0, BufferOffset(0));
    if (!Has(kGeomStreamNormals)) return;
    GfxEnableClientState(kGfxNormalArray);
    BindStream(kNormals);
    GfxNormalPointer(kGfxFloat, 0, BufferOffset(0));
    if (!Has(kGeomStreamTangents)) return;
    GfxEnableVertexAttribArray(kTangentArray);
    BindStream(kTangents);
    GfxVertexAttribPointer(kTangentArray, 3, kGfxFloat, 0, BufferOffset(0));
  }

  const GeomStreamHeader& header_;
  const std::array<u32, kStreamCount>& buffers_;
};

}  // namespace

void GeomStreamProgramsCreate() {
  plainPrograms = Create(kPlainTexts, {});
  litPrograms = Create(kLitTexts, {kLitVertexText, kLitFragmentText});
  refractingPrograms = Create(kRefractingTexts, {kRefractingVertexText, kRefractingFragmentText});
  isLitByTitle =
      litPrograms.fragment && !litPrograms.areStandIns && std::strcmp(kLitTexts.fragment, kLitFragmentText) != 0;
}

Vec3 GeomStreamLitColor() { return isLitByTitle ? Vec3{} : Vec3{1, 1, 1}; }

void GeomStreamDraw(const GeomStreamBatch& batch, const GeomStreamBatch* previous, const GeomStreamBatch* next) {
  const auto* const buffers = StreamBuffers();
  if (!buffers || !batch.header) return;
  const StreamState state(*batch.header, *buffers);
  // Headers are compared by address, so two with equal contents still end a run.
  if (!previous || previous->header != batch.header) state.Set();
  // The vertices are in camera space already; a model's matrix left here would move them again.
  GfxLoadIdentity();
  GfxPrepareDraw();
  if (batch.indices) {
    // Indices count from the start of the streams, not from firstVertex, and with 16 bits reach
    // vertex 65535 at most. The other branch has no such limit.
    GfxDrawElements(kGfxQuads, batch.count, kGfxUnsignedShort, batch.indices);
  } else {
    GfxDrawVertices(kGfxQuads, batch.firstVertex, batch.count);
  }
  if (!next || next->header != batch.header) state.Reset();
}

}  // namespace title
