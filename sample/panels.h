// What the layouts of the game's screens are made of: parts that come in, stay, and leave.
#pragma once

#include "sample/sprite_writer.h"

namespace sample {

constexpr float kComes = 20, kStays = 80, kGone = 100;  // frames

/// Slides in from `fromX` pixels beside its place, and goes on to the other side. Not before the frame `start`.
Animation Part(const std::string& name, float fromX, std::vector<Animation> content, float start = 0);

/// Is there from the start, until it is told to go.
Animation StillPart(const std::string& name, std::vector<Animation> content);

/// Around a point of the screen.
Animation Glass(float x, float y, float width, float height);
Animation Word(const char* word, float x, float y, float height);
Animation Sky();
/// Where the game writes or draws something.
inline Animation Point(const std::string& name, float x, float y) { return {.name = name, .x = x, .y = y}; }

Layout Screen(std::vector<Animation> parts);

}  // namespace sample
