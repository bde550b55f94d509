/*
 * Supplies the source text of the built-in shaders in two ways. One looks up the program texts
 * that the title itself carries, through a table whose rows are recognised by their contents. The
 * other puts the number of texture units in front of a source kept here, so that one text serves
 * for zero to four units.
 */
#include "title/engine/render/builtin_programs.h"

#include <cstring>

#include "title/engine/found/found_table.h"

namespace title {
namespace {

// The four matrix registers are columns, each weighted by one number of the position. Each unit
// takes two registers of textureMatrices, so unit 3 reads c106 and c107, the last of the eight.
// The coordinates are copied first, because y has to be computed from the x that came in. Without
// units the array is left out, as HLSL has no arrays of length zero.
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

// The colour is multiplied by the texture of each unit in turn; without units it stays that of the
// vertex.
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
  // The source has to begin with a line break, as both raw strings do: it ends the #define.
  // Without it, the first line of the program would become part of the macro.
  return "#define TEXTURE_UNITS " + std::to_string(count) + source;
}

using Source = Ptr<const char>;

/// Programs for the copying of pictures. They look like those that are sought, but aren't.
const Static<Source[2]> kCopySources{0x825152F4};

std::string_view TextOf(const Source& source) {
  const std::span<const uint8_t> image = guest::LoadedImage();
  const char* const text = DataAt(source);
  if (!text) return {};
  // The search for the terminator stops at the end of the loaded image, so text that runs up to
  // there without one is cut off instead of being read past.
  const size_t room = size_t(reinterpret_cast<const char*>(image.data() + image.size()) - text);
  return {text, strnlen(text, room)};
}
// A null pointer gives empty text and so doesn't count as a source.
bool IsSource(const Source& source) {
  const std::string_view text = TextOf(source);
  return text.find(kProgramEntryPoint) != text.npos && text.find('{') != text.npos;
}
/// Only vertex programs tell a position.
bool AreOfTwoKinds(const Source& source, const Source& neighbour) {
  const auto isVertex = [](const Source& program) {
    return TextOf(program).find("POSITION") != std::string_view::npos;
  };
  return isVertex(source) != isVertex(neighbour);
}
const FoundTable<Source> kSources{
    {.name = "basic programs", .rows = 2 * kBuiltinPrograms, .fits = IsSource, .suits = AreOfTwoKinds}};

}  // namespace

const Constant<const char*> kProgramEntryPoint{0x82003310, "main"};

// Numbers run from 0 to 9, two for each of the five pairs, and aren't checked here. The view
// points into the title's image, without a copy.
std::string_view BuiltinSourceOfTitle(int number) {
  const std::span<const Source> sources = kSources.Rows();
  return sources.empty() ? std::string_view() : TextOf(sources[size_t(number)]);
}

std::string BuiltinVertexSource(int textureUnits) { return WithTextureUnits(textureUnits, kVertexSource); }
std::string BuiltinFragmentSource(int textureUnits) { return WithTextureUnits(textureUnits, kFragmentSource); }

}  // namespace title
