// Command lists that draw a model with one call.
#pragma once

#include "title/engine/models/model_draw.h"

namespace title {

/// Records a model's lists, for one more instance with each call. False when they are complete. `flags` are
/// ModelListFlag bits.
bool ModelBuildDisplayLists(int32_t id, uint32_t flags);
/// Models whose lists are built from now on have kModelListSwitch5.
void RenderSetListBuildFlag(bool on);

/// Draws the model with the lists that it has for the current framebuffer, and the rest group by group.
void ModelDrawLists(const ModelListCache& lists, uint32_t passes, const ModelDrawDesc& desc, int instances);

}  // namespace title
