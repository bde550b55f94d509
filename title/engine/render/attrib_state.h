// The render state that callers set, in the groups that the attribute stack saves and restores. Codes are those that
// the callers pass.
#pragma once

#include <array>

#include "title/engine/math/vector.h"

namespace title {

constexpr int kTextureUnits = 16;

struct PointState {
  bool operator==(const PointState&) const = default;

  bool sprite;
  float size, minimumSize, maximumSize;
  std::array<bool, kTextureUnits> replaceCoordinates;
};

struct PolygonState {
  bool operator==(const PolygonState&) const = default;

  uint32_t frontFace;
  uint32_t mode;  ///< of both faces
  bool cull;
  uint32_t cullFace;
  bool offset;
  float offsetFactor, offsetUnits;
};

struct GfxLightRecord {
  bool operator==(const GfxLightRecord&) const = default;

  bool enabled;
  Vec4 ambient, diffuse, specular;
  Vec4 position;  ///< in eye space
  float constantAttenuation, linearAttenuation, quadraticAttenuation;
  float spotExponent;
  Vec3 spotDirection;  ///< in eye space
  float spotCutoff;    ///< its cosine; -1: the light shines all around
};

/// Shaders read it as it is, in five registers.
struct MaterialState {
  bool operator==(const MaterialState&) const = default;

  Vec4 ambient, diffuse, specular, emission;
  Vec4 shininess;  ///< the same number four times
};

struct LightingState {
  bool operator==(const LightingState&) const = default;

  bool enabled;
  std::array<GfxLightRecord, 8> lights;
  MaterialState front, back;
  bool colorMaterial;
  uint32_t shadeModel;
};

struct FogState {
  bool operator==(const FogState&) const = default;

  bool enabled;
  uint32_t mode;
  float density, start, end;
  float scale;  ///< 1 / (end - start)
  float index;
};

struct DepthState {
  bool operator==(const DepthState&) const = default;

  bool test, write;
  uint32_t function;
  float clearDepth;
};

struct ViewportState {
  bool operator==(const ViewportState&) const = default;

  int32_t x, y, width, height;
  float nearDepth, farDepth;
};

struct BlendFactors {
  bool operator==(const BlendFactors&) const = default;

  uint32_t source, destination;
};

struct ColorBufferState {
  bool operator==(const ColorBufferState&) const = default;

  Vec4 clearColor;
  uint32_t packedClearColor;  ///< 0xAARRGGBB
  uint32_t writeMask;         ///< graphics::ColorWrite bits
  bool alphaTest;
  uint32_t alphaFunction;
  float alphaReference;
  bool logicOperation, dither;
  bool blend;
  BlendFactors colorFactors, alphaFactors;
  uint32_t blendEquation;
  Vec4 blendColor;
};

struct ScissorState {
  bool operator==(const ScissorState&) const = default;

  bool test;
  int32_t x, y, width, height;
};

struct AttribState {
  PointState point;
  float lineWidth;
  PolygonState polygon;
  LightingState lighting;
  FogState fog;
  DepthState depth;
  uint32_t clearStencil;
  ViewportState viewport;
  bool normalize;
  ColorBufferState colorBuffer;
  ScissorState scissor;

  // The attribute stack leaves these as they are.
  std::array<bool, kTextureUnits> texturing;
  bool vertexProgram, fragmentProgram;
};

}  // namespace title
