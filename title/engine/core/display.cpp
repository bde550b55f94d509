/*
 * Keeps the current picture size, set directly or from a table of thirteen modes, and derives
 * aspect and scale from it. The size is 1280 by 720 until a setter runs.
 */
#include "title/engine/core/display.h"

#include <algorithm>
#include <array>

namespace title {
namespace {

struct DisplayMode {
  s32 width, height;
};
using DisplayModes = std::array<DisplayMode, 13>;

constexpr int32_t kReferenceMode = 1;

const Constant<DisplayModes> kModes{0x82027750, [] {
                                      DisplayModes modes;
                                      modes.fill({1280, 720});
                                      return modes;
                                    }()};

float width = 1280, height = 720;

}  // namespace

void DisplaySetup(int32_t mode) {
  // A mode outside the table takes its nearest end: -1 becomes 0 and 20 becomes 12.
  const DisplayMode& size = kModes->at(std::clamp<int32_t>(mode, 0, kModes->size() - 1));
  DisplaySetSize(size.width, size.height);
}

void DisplaySetSize(float newWidth, float newHeight) {
  width = newWidth;
  height = newHeight;
}

float DisplayGetWidth() { return width; }
float DisplayGetHeight() { return height; }
float DisplayGetAspect() { return width / height; }
Vec2 DisplayGetScale() {
  // A picture of 1920 by 1080 against a reference of 1280 by 720 gives 1.5 both ways.
  const DisplayMode& reference = kModes->at(kReferenceMode);
  return {width / reference.width, height / reference.height};
}

}  // namespace title
