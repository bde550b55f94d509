// The render state that callers set, in the groups that the attribute stack saves and restores. Codes are those that
// the callers pass.
#pragma once

#include <array>

#include "title/vector.h"

namespace title {

constexpr int kTextureUnits = 16;

/// The groups, for GfxPushAttrib and for AttribState::changedGroups.
enum AttribGroup : uint32_t {
  kPointGroup = 0x00002,
  kLineGroup = 0x00004,
  kPolygonGroup = 0x00008,
  kLightingGroup = 0x00040,
  kFogGroup = 0x00080,
  kDepthGroup = 0x00100,
  kStencilGroup = 0x00400,
  kViewportGroup = 0x00800,
  kTransformGroup = 0x01000,
  kEnableGroup = 0x02000,
  kColorBufferGroup = 0x04000,
  kTextureGroup = 0x40000,
  kScissorGroup = 0x80000,
  kAllGroups = 0xFFFFFFFF,
};

struct PointState {
  float size;
  float attenuation[3];  ///< constant, linear, quadratic
  float minimumSize, maximumSize;
  float fadeThreshold;
  bool sprite;
  std::array<bool, kTextureUnits> replaceCoordinates;
  uint32_t spriteRMode;
  uint32_t spriteOrigin;
};

struct LineState {
  float width;
};

struct PolygonState {
  uint32_t frontFace;
  uint32_t frontMode, backMode;
  bool cull;
  uint32_t cullFace;
  bool offsetFill;
  float offsetFactor, offsetUnits;
};

struct GfxLightRecord {
  bool enabled;
  Vec4 ambient, diffuse, specular;
  Vec4 position;  ///< in eye space
  float constantAttenuation, linearAttenuation, quadraticAttenuation;
  float spotExponent;
  Vec3 spotDirection;  ///< in eye space
  float spotCutoff;    ///< its cosine
};

/// Shaders read it as it is, in five registers.
struct Material {
  Vec4 ambient, diffuse, specular, emission;
  Vec4 shininess;  ///< the same number four times
};

struct LightingState {
  bool enabled;
  std::array<GfxLightRecord, 8> lights;
  Vec4 ambient;
  Material front, back;
  uint32_t shadeModel;
  bool colorMaterial;
  uint32_t colorMaterialFace, colorMaterialMode;
};

struct FogState {
  bool enabled;
  Vec4 color;
  float density, start, end;
  float scale;  ///< 1 / (end - start)
  float index;
  uint32_t mode;
};

struct DepthState {
  uint32_t function;
  float clearDepth;
  bool test, write;
};

struct StencilState {
  uint32_t clearValue;
};

struct ViewportState {
  int32_t x, y, width, height;
  float nearDepth, farDepth;
};

struct TransformState {
  uint32_t matrixMode;
  bool normalize;
};

struct BlendFactors {
  uint32_t source, equation, destination;
};

struct ColorBufferState {
  Vec4 clearColor;
  uint32_t packedClearColor;  ///< 0xAARRGGBB
  std::array<bool, 4> write;  ///< red, green, blue, alpha
  uint32_t writeMask;         ///< the same as graphics::ColorWrite bits
  bool alphaTest;
  uint32_t alphaFunction;
  float alphaReference;
  uint32_t logicOperationMode;
  bool logicOperation;
  bool dither;
  bool blend;
  Vec4 blendColor;
  BlendFactors blendRgb, blendAlpha;
  uint32_t blendControl;  ///< the device's word for the two
};

struct TextureState {
  std::array<bool, kTextureUnits> enabled;
};

struct ScissorState {
  bool test;
  int32_t x, y, width, height;
};

struct AttribState {
  uint32_t changedGroups;  ///< since the last GfxPushAttrib
  PointState point;
  LineState line;
  PolygonState polygon;
  LightingState lighting;
  FogState fog;
  DepthState depth;
  StencilState stencil;
  ViewportState viewport;
  TransformState transform;
  ColorBufferState colorBuffer;
  TextureState texture;
  ScissorState scissor;
};

}  // namespace title
