// 2D drawing as a whole: what it keeps loaded, its frames, and the factor that fades what the game draws.
#pragma once

#include <cstdint>

namespace title {

struct RenderPassRecord;

void Draw2DStartUp();
void Draw2DShutdown();
/// Whether the pictures that all of the game uses are loaded.
bool Draw2DIsReady();

/// Forgets what was drawn, and ends the fading unless the game is paused.
void Draw2DFrameBegin();

/// The id of a picture by its name; -1 when there is none.
int32_t Draw2DDataFind(const char* name);
/// What elements with target 1 or 2 are drawn to. Other numbers count as the nearer one.
RenderPassRecord* Draw2DGetTargetRecord(int target);

float Draw2DGetGlobalFactor();
void Draw2DMulGlobalFactor(float factor);
/// A color 0xAARRGGBB with its alpha times the factor.
uint32_t Draw2DScaleByte(uint32_t color);

/// Half the height that the letterbox leaves free.
float Draw2DGetDerivedExtent();

}  // namespace title
