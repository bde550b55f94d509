#include "title/engine/render/builtin_programs.h"

namespace title {
namespace {

constexpr const char* kVertexSource = R"(
float4 modelViewProjection[4] : register(c72);
float4 textureMatrices[8] : register(c100);  // the first two rows for each unit

struct Vertex {
  float4 position : POSITION;
  float4 color : COLOR0;
#if TEXTURE_UNITS
  float4 coordinates[TEXTURE_UNITS] : TEXCOORD0;
#endif
};

Vertex main(Vertex vertex) {
  float4 position = vertex.position;
  vertex.position = position.x * modelViewProjection[0] + position.y * modelViewProjection[1] +
                    position.z * modelViewProjection[2] + position.w * modelViewProjection[3];
#if TEXTURE_UNITS
  for (int unit = 0; unit < TEXTURE_UNITS; ++unit) {
    float4 coordinates = vertex.coordinates[unit];
    vertex.coordinates[unit].x = dot(coordinates, textureMatrices[2 * unit]);
    vertex.coordinates[unit].y = dot(coordinates, textureMatrices[2 * unit + 1]);
  }
#endif
  return vertex;
}
)";

constexpr const char* kFragmentSource = R"(
struct Fragment {
  float4 color : COLOR0;
#if TEXTURE_UNITS
  float4 coordinates[TEXTURE_UNITS] : TEXCOORD0;
#endif
};

#if TEXTURE_UNITS
sampler2D textures[TEXTURE_UNITS] : register(s0);
#endif

float4 main(Fragment fragment) : COLOR0 {
  float4 color = fragment.color;
#if TEXTURE_UNITS
  for (int unit = 0; unit < TEXTURE_UNITS; ++unit) color *= tex2D(textures[unit], fragment.coordinates[unit].xy);
#endif
  return color;
}
)";

std::string WithTextureUnits(int count, const char* source) {
  return "#define TEXTURE_UNITS " + std::to_string(count) + source;
}

}  // namespace

const Constant<const char*> kProgramEntryPoint{0x82003310, "main"};

std::string BuiltinVertexSource(int textureUnits) { return WithTextureUnits(textureUnits, kVertexSource); }
std::string BuiltinFragmentSource(int textureUnits) { return WithTextureUnits(textureUnits, kFragmentSource); }

}  // namespace title
