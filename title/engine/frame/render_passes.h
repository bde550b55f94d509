// The passes that draw a frame, after all tasks have said what it shows. They come in the order of their numbers.
#pragma once

namespace title {

enum FramePass : int {
  kShadowPass = 0,
  kMirrorPass = 1,    ///< the scene as water shows it
  kClearPass = 2,     ///< from here on the scene's record is drawn to
  kBackdropPass = 3,  ///< 2D elements behind the scene
  kScenePass = 4,
  kExposurePass = 6,  ///< measures the scene's brightness; from here on the screen is drawn to
  kScreenFxPass = 7,  ///< brings the scene to the screen
  kElementsPass = 8,  ///< 2D elements over the scene
  kFramePassCount = 10,
};

void BrmvPassesReset();
void BrmvPassesShutdown();
void BrmvSetFlag(int pass, bool on);

void BrmvDrawPasses();

}  // namespace title
