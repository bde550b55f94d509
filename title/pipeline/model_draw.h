// Draws models, at once or into the command lists that draw them later.
#pragma once

#include <cstdint>

#include "title/resources/resource_bank.h"

namespace title {

/// Draws a model now, placed by the modelview matrix.
void ModelDrawImmediate(int32_t id);
/// From now on models are drawn by these programs, not by those that their materials name. Null: by those again.
void ModelDrawSetProgramOverride(const char* name);

/// Records the lists that draw a model, for one more instance with each call. False when they are complete. `flags` are
/// ModelListFlag bits.
bool ModelBuildDisplayLists(int32_t id, uint32_t flags);
/// Lists that are built now have kModelListSwitch5.
void RenderSetListBuildFlag(bool on);

}  // namespace title
