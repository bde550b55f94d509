// The programs that draw the scenes, in sets that materials choose by name. Each set is one source in programs/,
// compiled for every combination of the switches that it knows.
#pragma once

#include <vector>

#include "sample/sample.h"
#include "title/engine/models/program_switches.h"

namespace sample {

/// What the source calls a switch, and the highest value that makes a difference.
struct Option {
  const char* name;
  int32_t number;
  int32_t vertexLimit, fragmentLimit;
};
struct Variant {
  int32_t id;
  const char* definitions = "";
};
struct ProgramSet {
  const char* source = nullptr;  ///< null: that of the title's own model programs
  std::vector<Option> options;
  std::vector<Variant> variants{{0}};
  bool hasHandler = false;
};
using ProgramSets = Parts<ProgramSet, std::string>;

constexpr Option kVertexColors{"VERTEX_COLORS", title::kSwitchVertexColors, 1, 0},
    kHaze{"HAZE", title::kSwitchFog, 0, 1}, kLit{"LIT", title::kSwitchLight, 0, 1},
    kShadow{"SHADOW", title::kSwitchShadow, 0, 2}, kBlending{"BLENDING", title::kSwitchBlending, 2, 0};

}  // namespace sample
