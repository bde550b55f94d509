/*
 * Draws the scene's depth as lights see it and hands the results to programs as textures with
 * matrices. Casters are drawn into one shared target, between SdclBeginShadowMap and
 * SdclEndShadowMap, and the result is copied to the map's own texture. One map may also be turned
 * into a soft mask by a mask pass and blur passes. In a frame, SdclPrepareFrame comes first
 * because it assigns textures and sizes; binding uses the matrices made while drawing, and
 * SdclUnbindShadows ends it by clearing the requests.
 */
#include "title/engine/lighting/shadow_maps.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <utility>

#include "title/engine/lighting/environment.h"
#include "title/engine/lighting/lights.h"
#include "title/engine/lighting/shadows.h"
#include "title/engine/passes/screen_pass.h"
#include "title/engine/render/gfx.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/view.h"

namespace title {
namespace {

const Constant<float> kHalf{0x820250B8, 0.5f};
const Constant<float> kExtent{0x8208C7F0, 65};     // metres that a map shows
const Constant<float> kDistance{0x82001BA8, 100};  // of the light from what it looks at
const Constant<float> kOffsetFactor{0x82019FF8, 1.3f}, kOffsetUnits{0x8208C7F4, 0.002f};
// The start of the search in ChooseLargest, below the depth of the maps it compares.
const Constant<float> kFarthest{0x8201A8A4, -3.4028235e+38f};
const Constant<float> kGroundHeight{0x820090F8, -50};
const Constant<float> kLevelGround{0x82008960, 0.0001f};
const Constant<float> kBlurReach{0x8208C8D0, 0.008f};  // in parts of the picture

constexpr char kMaskVertexText[] = R"(
float4 toClip[4] : register(c72);

void main(float3 position : POSITION, float2 place : TEXCOORD0,
          out float4 clip : POSITION, out float2 seen : TEXCOORD0) {
  clip = position.x * toClip[0] + position.y * toClip[1] + position.z * toClip[2] + toClip[3];
  seen = place;
}
)";
// A place is dark where the map holds something nearer to the light than the ground. The height is
// turned round because `place` counts from the top and the ground's depth from the bottom.
constexpr char kMaskFragmentText[] = R"(
sampler2D depths : register(s0);
float4 ground : register(c17);  // its depth: x * to the right + y * upwards + w

float4 main(float2 place : TEXCOORD0) : COLOR0 {
  float groundDepth = ground.x * place.x + ground.y * (1 - place.y) + ground.w;
  float light = tex2D(depths, place).r < groundDepth ? 0 : 1;
  return float4(light, light, light, light);
}
)";
constexpr char kBlurVertexText[] = R"(
float4 toClip[4] : register(c72);

struct Samples {
  float4 clip : POSITION;
  float2 places[5] : TEXCOORD0;
};

Samples main(float3 position : POSITION, float2 a : TEXCOORD0, float2 b : TEXCOORD1, float2 c : TEXCOORD2,
             float2 d : TEXCOORD3, float2 e : TEXCOORD4) {
  Samples samples;
  samples.clip = position.x * toClip[0] + position.y * toClip[1] + position.z * toClip[2] + toClip[3];
  samples.places[0] = a;
  samples.places[1] = b;
  samples.places[2] = c;
  samples.places[3] = d;
  samples.places[4] = e;
  return samples;
}
)";
constexpr char kBlurFragmentText[] = R"(
sampler2D picture : register(s0);

float4 main(float2 places[5] : TEXCOORD0) : COLOR0 {
  float4 sum = 0;
  for (int i = 0; i < 5; ++i) sum += tex2D(picture, places[i]);
  return sum / 5;
}
)";

const Constant<const char*> kMaskVertexProgram{0x8208B958, kMaskVertexText},
    kMaskFragmentProgram{0x8208BBB8, kMaskFragmentText};
const Constant<const char*> kBlurVertexProgram{0x8208BEE0, kBlurVertexText},
    kBlurFragmentProgram{0x8208C350, kBlurFragmentText};

constexpr uint32_t kMapUnit = kGfxTexture0 + 7, kSoftUnit = kGfxTexture0 + 9;
constexpr uint32_t kMapMatrix = kGfxProgramMatrix0 + 2, kSoftMatrix = kGfxProgramMatrix0 + 4;
constexpr int kLargestSize = 1024, kSoftSize = 512;

RenderTarget target;
struct ShadowTexture {
  u32 id;
  uint32_t size;
};
// The entries stay in place; SdclPrepareFrame swaps the indices in `views` instead, so a map can
// have another texture in the next frame.
ShadowTexture maps[kShadowMapCount] = {{0, kLargestSize}, {0, 512}, {0, 512}};
u32 colors, softened;  ///< of the map that is softened: what was drawn, and what becomes of it
PassPrograms mask, blur;

/// How a map is drawn in this frame.
struct ShadowView {
  int texture;  ///< in `maps`
  uint32_t size;
  Vec3 focus, eye;
  Matrix matrix = Matrix::Identity();  ///< from the world to the texture
};
ShadowView views[kShadowMapCount];

// Spares SdclBindShadowEntry a second binding of the same map.
int boundMap = kNoShadowMap;

bool IsMap(int map) { return map >= 0 && map < kShadowMapCount; }
bool IsSoftened(int map) { return shadowRequests.softens && shadowRequests.softened == map; }

u32 CreateTexture(uint32_t format, uint32_t size) {
  u32 texture;
  GfxGenTextures(1, &texture);
  GfxBindTexture(kGfxTexture2D, texture);
  GfxTexImage2D(kGfxTexture2D, 0, format, size, size, kGfxUnsignedByte, {});
  // Beyond the edge, a lookup gives the largest depth, or white in the mask, so nothing there is
  // in shadow.
  GfxTexParameterv(kGfxTexture2D, kGfxTextureBorderColor, {1, 1, 1, 1});
  for (const auto wrap : {kGfxTextureWrapS, kGfxTextureWrapT}) GfxTexParameter(kGfxTexture2D, wrap, kGfxClampToBorder);
  for (const auto filter : {kGfxTextureMinFilter, kGfxTextureMagFilter}) {
    GfxTexParameter(kGfxTexture2D, filter, kGfxLinear);
  }
  GfxBindTexture(kGfxTexture2D, 0);
  return texture;
}

/// From now on the bottom left corner of the target is drawn to.
void DrawToCorner(uint32_t size) { GfxViewport(0, kLargestSize - size, size, size); }
// The target's rows count from the top here, so a corner of 512 begins at row 1024 - 512 = 512.
void CopyCorner(uint32_t texture, uint32_t size) {
  GfxBindTexture(kGfxTexture2D, texture);
  GfxCopyTexSubImage2D(kGfxTexture2D, 0, 0, 0, 0, kLargestSize - size, size, size);
  GfxBindTexture(kGfxTexture2D, 0);
}

/// The map that gets the largest texture: the softened one, or the nearest that the picture shows. -1: none.
int ChooseLargest() {
  if (shadowRequests.softens) return shadowRequests.softened;
  int nearest = -1;
  float depth = kFarthest;
  for (int i = 0; i < kShadowMapCount; ++i) {
    if (!shadowRequests.maps[i].isUsed) continue;
    // If no focus was requested for this frame, the one that the map was last drawn with serves.
    const Vec3 focus = RenderGetFrameViewMatrix().TransformPoint(shadowRequests.maps[i].focus.value_or(views[i].focus));
    // The camera looks along -z, so the greater z is the nearer. A map counts as seen if a sphere
    // of radius 32.5 around its focus is; of two equally near, the first stays.
    if (focus.z <= depth || !ViewSphereVisibleSized(focus, kHalf * kExtent)) continue;
    nearest = i;
    depth = focus.z;
  }
  return nearest;
}

/// For the renderer's own program, and for those that models bring along.
void SdclSetCasterProjection(ShadowView& view) {
  const float half = kHalf * kExtent;
  Matrix projection, camera;
  GfxMatrixMode(kGfxProjection);
  GfxLoadIdentity();
  // The map shows 32.5 to each side of the focus, and depths from 67.5 to 132.5 with the light 100
  // away.
  GfxOrtho(-half, half, -half, half, kDistance - half, kDistance + half);
  GfxGetFloats(kGfxProjectionMatrix, projection[0]);
  GfxMatrixMode(kGfxModelView);
  GfxLoadIdentity();
  // The up vector is slanted so that lights straight along an axis, such as from above, still give
  // a valid camera.
  GfxLookAt(view.eye, view.focus, {1, 1, 1});
  GfxGetFloats(kGfxModelViewMatrix, camera[0]);
  GfxMatrixMode(kGfxProgramMatrix0 + 1);
  GfxLoadMatrix(camera);
  GfxMatrixMode(kGfxProgramMatrix0);
  // Program matrix 0 becomes projection times camera, while matrix 1 holds the camera alone.
  GfxLoadMatrix(projection);
  GfxMultMatrix(camera);
  GfxMatrixMode(kGfxModelView);
  GfxSetProgramParam4f(kGfxVertexProgram, 0, {view.eye.x, view.eye.y, view.eye.z, 0});

  // A picture that is smaller than the texture lies in its bottom left corner.
  const float part = static_cast<float>(view.size) / static_cast<float>(maps[view.texture].size);
  // The camera has to remain in the model view matrix for the casters, so the texture matrix is
  // worked out on a pushed copy.
  GfxPushMatrix();
  GfxLoadIdentity();
  // Takes -1 to 1 to the range 0 to `part`: for a picture of 512 in a texture of 1024, adding 1
  // and scaling by 0.25 gives 0 to 0.5. Depth isn't scaled here.
  GfxScale({kHalf * part, kHalf * part, 1});
  GfxTranslate({1, 1, 0});
  GfxMultMatrix(projection);
  GfxMultMatrix(camera);
  GfxGetFloats(kGfxModelViewMatrix, view.matrix[0]);
  GfxPopMatrix();
}

TextureRecord SoftSource(uint32_t texture) {
  return {.width = kSoftSize, .height = kSoftSize, .id = texture, .target = kGfxTexture2D};
}

/// The depth of level ground, wherever the map shows it: x * to the right + y * upwards + w.
Vec4 GroundDepth(const ShadowView& view) {
  // The matrix was read back in the renderer's order, columns first, and has to be transposed for
  // TransformPoint.
  const Matrix toMap = MatrixTranspose(view.matrix);
  const Vec3 ground = toMap.TransformPoint({view.focus.x, shadowRequests.groundHeight, view.focus.z});
  const Vec3 up = toMap.TransformVector({0, 1, 0});
  // When the light comes in almost level, up.z is close to 0 and the divisions below would
  // overflow. A depth of 1 everywhere then makes whatever was drawn count as shadow.
  if (std::abs(up.z) < kLevelGround) return {0, 0, 0, 1};
  return {-up.x / up.z, -up.y / up.z, 0, Dot(up, ground) / up.z};
}

/// Leaves the shadow of what stands above the ground.
void SdclMaskPass(const ShadowView& view) {
  const TextureRecord depthSource = SoftSource(maps[view.texture].id), colorSource = SoftSource(colors);
  const PassSource sources[] = {{.texture = &depthSource, .wrap = kGfxClampToBorder},
                                {.texture = &colorSource, .wrap = kGfxClampToBorder}};
  const PassConstant levelGround[] = {{1, {0, 0, 0, 0.5f}}}, constants[] = {{1, GroundDepth(view)}};
  // A copy, so that the shared `mask` doesn't keep constants that belong to this call.
  PassPrograms programs = mask;
  // Asked here, it knows the answer later on. Under a low sun the ground slopes in the map, and would pass for a picture
  // that stands on its head.
  programs.constants = levelGround;
  PassCountsFromBelow(sources, programs);
  programs.constants = constants;
  RenderPassExecute(nullptr, sources, programs);
  CopyCorner(softened, kSoftSize);
}

/// Each pass takes its samples from farther away.
void SdclBlurPasses(int passes, float strength) {
  const TextureRecord source = SoftSource(softened);
  // In texels of the soft picture: 512 * 0.008 is about 4.1 at a strength of 1.
  const float reach = kSoftSize * kBlurReach * strength;
  for (int pass = 1; pass <= passes; ++pass) {
    // With 3 passes the samples lie at 1/3, 2/3 and the whole of the reach. With 0 passes the loop
    // doesn't run and the mask stays sharp.
    const float step = reach * static_cast<float>(pass) / static_cast<float>(passes);
    // Four diagonal neighbours and the place itself, which the blur program averages.
    const PassSource sources[] = {{&source, {step, step}},
                                  {&source, {-step, step}},
                                  {&source, {-step, -step}},
                                  {&source, {step, -step}},
                                  {&source}};
    RenderPassExecute(nullptr, sources, blur);
    // The pass drew into the target, so its result must go back to `softened` for the next pass to
    // build on it.
    CopyCorner(softened, kSoftSize);
  }
}

/// Without a texture all places lie in a corner of it, where programs see no shadows.
void BindTo(uint32_t unit, uint32_t matrixMode, uint32_t texture = 0, const Matrix& matrix = {}) {
  GfxActiveTexture(unit);
  GfxBindTexture(kGfxTexture2D, texture);
  // The model view matrix and texture unit 0 are selected again below, as the other functions here
  // leave them.
  GfxMatrixMode(matrixMode);
  GfxLoadMatrix(texture ? matrix : Matrix{});
  GfxMatrixMode(kGfxModelView);
  GfxActiveTexture(kGfxTexture0);
}

}  // namespace

void SdclRecordCreate() {
  // Frees what an earlier call made, so calling this again doesn't leave textures behind.
  SdclDestroy();
  shadowRequests = {.groundHeight = kGroundHeight};
  const RenderTargetFormat format{.width = kLargestSize,
                                  .height = kLargestSize,
                                  .colorFormat = kGfxLuminance8,
                                  .depthBits = 24,
                                  .textureTarget = kGfxTexture2D};
  // On failure no texture is made, and the ids stay 0.
  if (!target.Create(format)) return;
  for (ShadowTexture& map : maps) map.id = CreateTexture(kGfxDepth24Texels, map.size);
  colors = CreateTexture(kGfxLuminance8, kLargestSize);
  softened = CreateTexture(kGfxRgb5, kSoftSize);
  mask = PassProgramsCreate({kMaskVertexProgram, kMaskFragmentProgram}, {kMaskVertexText, kMaskFragmentText});
  blur = PassProgramsCreate({kBlurVertexProgram, kBlurFragmentProgram}, {kBlurVertexText, kBlurFragmentText});
  // Gives both units a matrix of zeros, so that programs see no shadows before the first map is
  // bound.
  SdclUnbindShadows();
}

void SdclDestroy() {
  if (!target.Framebuffer()) return;
  target.Destroy();
  // The maps are listed one by one, so a further map has to be added here too.
  for (u32* const texture : {&maps[0].id, &maps[1].id, &maps[2].id, &colors, &softened}) {
    GfxDeleteTextures(1, texture);
    *texture = 0;
  }
}

void SdclPrepareFrame() {
  // Undoes the swap of the frame before; without this, swaps would pile up.
  for (int i = 0; i < kShadowMapCount; ++i) views[i].texture = i;
  const int largest = ChooseLargest();
  // Map 0 has the largest texture already. If map 2 is chosen, it gets the texture of 1024 and map
  // 0 that of 512.
  if (largest > 0) std::swap(views[0].texture, views[largest].texture);
  for (int i = 0; i < kShadowMapCount; ++i) {
    const uint32_t size = maps[views[i].texture].size;
    // A request for 1024 on a texture of 512 is cut to 512, and the softened map fills its texture
    // whatever was requested.
    views[i].size = IsSoftened(i) ? size : std::min(shadowRequests.maps[i].size, size);
  }
}

bool SdclBeginShadowMap(int map) {
  if (!IsMap(map) || !shadowRequests.maps[map].isUsed) return false;
  ShadowRequest& request = shadowRequests.maps[map];
  ShadowView& view = views[map];
  target.Bind();
  // SdclEndShadowMap pops this, so a call that returned true needs its counterpart, with the
  // request still marked as used.
  GfxPushAttrib(kGfxEnableGroup);
  GfxEnable(kGfxDepthTest);
  // White stands for light and the casters are drawn in black, which gives the mask pass its color
  // picture.
  GfxClearColor(1, 1, 1, 0);
  GfxClear(kGfxColor | kGfxDepth | kGfxStencil);
  DrawToCorner(view.size);
  GfxColor4f(0, 0, 0, 1);
  GfxEnable(kGfxCullFace);
  // Pushes the stored depths a little away from the light, so that surfaces don't shade
  // themselves.
  GfxPolygonOffset(kOffsetFactor, kOffsetUnits);
  GfxEnable(kGfxPolygonOffsetFill);

  view.focus = request.focus ? *request.focus : PlayerGetPosition();
  // The light's direction points towards the light, so the eye stands 100 along it from the focus.
  view.eye = view.focus + Vec3Normalize(LightGetParams(request.light).direction) * kDistance;
  // A requested focus holds for one drawing. After that the player's position is used, unless
  // another is set.
  request.focus.reset();
  SdclSetCasterProjection(view);
  return true;
}

void SdclEndShadowMap(int map) {
  if (!IsMap(map) || !shadowRequests.maps[map].isUsed) return;
  const ShadowView& view = views[map];
  GfxDisable(kGfxPolygonOffsetFill);
  CopyCorner(maps[view.texture].id, maps[view.texture].size);  // with the empty part, where an older picture may be
  if (IsSoftened(map)) {
    const Environment& environment = Task55StateGetBlock();
    // This copy must come before the mask pass, which draws over the same target.
    CopyCorner(colors, kLargestSize);
    // The passes work at 512, whatever size the map was drawn with.
    DrawToCorner(kSoftSize);
    SdclMaskPass(view);
    SdclBlurPasses(environment.shadowBlurPasses, environment.shadowBlur);
  }
  GfxPopAttrib();
  target.Unbind();
}

void SdclBindShadowsForScene() {
  const int map = shadowRequests.softened;
  if (shadowRequests.maps[map].isUsed) {
    // The soft unit gets the blurred mask if softening is on, and otherwise the map's plain
    // depths. The matrix is the same for both.
    const u32 texture = shadowRequests.softens ? softened : maps[views[map].texture].id;
    BindTo(kSoftUnit, kSoftMatrix, texture, views[map].matrix);
  }
  SdclBindShadowEntry(0);
}

void SdclBindShadowEntry(uint8_t map) {
  // A number that is no map returns before the exchange, so `boundMap` stays true to what is
  // bound.
  if (!IsMap(map) || std::exchange(boundMap, map) == map) return;
  if (shadowRequests.maps[map].isUsed) {
    BindTo(kMapUnit, kMapMatrix, maps[views[map].texture].id, views[map].matrix);
  } else {
    BindTo(kMapUnit, kMapMatrix);
  }
}

void SdclUnbindShadows() {
  BindTo(kMapUnit, kMapMatrix);
  BindTo(kSoftUnit, kSoftMatrix);
  // Requests last for one frame: a map that isn't asked for again is neither drawn nor bound in
  // the next.
  for (ShadowRequest& map : shadowRequests.maps) map.isUsed = false;
  // Otherwise the next SdclBindShadowEntry for the same map would take it as still bound and leave
  // the unit empty.
  boundMap = kNoShadowMap;
}

}  // namespace title
