// A texture that moves over the scene, as the shadows of clouds do. Programs find it on texture unit 8.
#pragma once

#include <cstdint>

namespace title {

/// The task that moves it.
void SdclCreate(uint32_t runMode);

void SdclProjectorBind();
void SdclProjectorUnbind();

}  // namespace title
