// Moves the textures of single models, such as water that flows, and draws those that follow the player. Up to 35
// models have an entry; what is asked for any other model does nothing.
#pragma once

#include <cstdint>

#include "title/engine/math/vector.h"

namespace title {

/// Task 12, which has its entries at once.
void Task12Create(uint32_t runMode);

void Task12ActivateEntry(int32_t model);
void Task12ReleaseEntry(int32_t model);
void Task12ReleaseAllEntries();

// How the model is drawn.
void Task12SetEntryScale(int32_t model, const Vec3& scale);
void Task12SetEntryAlpha(int32_t model, float alpha);
void Task12SetEntryOffset(int32_t model, const Vec3& offset);

/// Draws the model at the place that was last submitted, its textures moved.
void Task12DrawEntryModel(int32_t model, float alpha);

}  // namespace title
