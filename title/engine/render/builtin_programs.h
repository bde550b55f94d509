// The HLSL of the renderer's own programs: what draws when the caller brings no program.
#pragma once

#include <string>
#include <string_view>

#include "title/engine/core/guest.h"

namespace title {

extern const Constant<const char*> kProgramEntryPoint;

/// There is a pair of programs for each number of texture units in use, from none to four.
constexpr int kBuiltinPrograms = 5;
/// The title's own sources, in turn for the vertex and the fragment program. Empty where it has none.
std::string_view BuiltinSourceOfTitle(int number);
// Those that serve where the title has none.
std::string BuiltinVertexSource(int textureUnits);
std::string BuiltinFragmentSource(int textureUnits);

}  // namespace title
