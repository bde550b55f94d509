#include <cstdio>

#include "title/tasks/sample_title_test_util.h"

namespace title {
namespace {

class Aircraft : public SampleTitle {
 protected:
  static constexpr SDL_Scancode kSpecial = SDL_SCANCODE_Q;
};

void Save(const Picture& picture, int number) {
  char name[64];
  std::snprintf(name, sizeof name, "/tmp/a3/look%02d.ppm", number);
  FILE* file = std::fopen(name, "wb");
  std::fprintf(file, "P6 %d %d 255\n", kScreenWidth, kScreenHeight);
  for (uint32_t pixel : picture.pixels) {
    const uint8_t bytes[] = {uint8_t(pixel >> 16), uint8_t(pixel >> 8), uint8_t(pixel)};
    std::fwrite(bytes, 1, 3, file);
  }
  std::fclose(file);
}

TEST_F(Aircraft, Shots) {
  ASSERT_TRUE(ReachStep(kStepPlay));
  RunFrames(60);
  Save(Look(), 0);
  PlayerSetGauge(1);
  Press(kSpecial);
  for (int i = 1; i < 8; ++i) {
    RunFrames(7);
    Save(Look(), i);
  }
  PlayerCurrent().mode = PlayerMode::FliesIn;
  for (int i = 8; i < 16; ++i) {
    RunFrames(17);
    Save(Look(), i);
  }
}

}  // namespace
}  // namespace title
