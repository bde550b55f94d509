// The environments of the title's data, and which of them belongs to which stage.
#pragma once

#include "title/engine/lighting/environment.h"

namespace title {

struct EnvironmentPreset {
  s32 id;
  u32 flags;  ///< its class in the two lowest bits
  Environment environment;
  u32 unused3324;
};
static_assert(sizeof(EnvironmentPreset) == 0xD00);

constexpr int32_t kAnyStage = -1, kAnyMode = -1;

struct StageEnvironment {
  s32 stage;  ///< kAnyStage ends the list
  Ptr<const EnvironmentPreset> preset;
};

enum EnvironmentRuleKind : int32_t {
  kOneEnvironment = 0,      ///< `data` is an EnvironmentPreset
  kEnvironmentByStage = 1,  ///< `data` is a list of StageEnvironments
  kEnvironmentBySet = 2,    ///< the same, and the first preset while there are no stage objects
};
struct EnvironmentRule {
  s32 mode;
  s32 kind;
  Ptr<const void> data;
};

extern const Static<EnvironmentPreset[28]> environmentPresets;
extern const Static<Ptr<const EnvironmentPreset>[29]> environmentOverrides;
/// The first that fits holds.
extern const Static<EnvironmentRule[6]> environmentRules;

}  // namespace title
