// Runs the tests on a stack in guest memory, like the title's own threads, so that records can point to locals.
#include <gtest/gtest.h>

#include <algorithm>
#include <string>
#include <vector>

#include "runtime/app/cvar.h"
#include "runtime/guest/image.h"
#include "runtime/guest/memory.h"
#include "runtime/guest/release.h"
#include "runtime/guest/thread.h"

const guest::Release guest::kRelease = guest::Release::SKYREND_RELEASE;

// Reports from inside the graphics driver and the window library, by library.
extern "C" const char* __lsan_default_suppressions() { return "leak:libSDL2\nleak:swrast_dri.so\n"; }
extern "C" const char* __tsan_default_suppressions() {
  return "race:swrast_dri.so\nrace:libEGL_mesa.so\nrace:libgallium\nmutex:swrast_dri.so\ndeadlock:swrast_dri.so\n";
}
// A test that looks at two games at once forks.
extern "C" const char* __tsan_default_options() { return "die_after_fork=0"; }

#ifdef __SANITIZE_ADDRESS__
/// Libraries stay loaded: at the end the report has to find their names.
extern "C" int dlclose(void*) { return 0; }
#endif

/// What a test loads as the title's image, or changes there, is gone when it is over.
class ImageKeeper : public testing::EmptyTestEventListener {
 public:
  ImageKeeper() {
    guest::Commit(kBase, kSize);
    data_.assign(Image(), kSize);
  }

 private:
  static constexpr uint32_t kBase = 0x82000000, kSize = 0x600000;  // behind it the image holds zeros

  static char* Image() { return static_cast<char*>(guest::HostPointer(kBase)); }

  void OnTestEnd(const testing::TestInfo&) override {
    std::string error;
    guest::LoadImage(nothing_, {.imageBase = kBase}, &error);
    std::ranges::copy(data_, Image());
  }

  const std::vector<uint8_t> nothing_ = [] {
    const std::string file = guest::WriteImage({.imageBase = kBase}, 0, 0);
    return std::vector<uint8_t>(file.begin(), file.end());
  }();
  std::string data_;
};

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  testing::FLAGS_gtest_death_test_style = "threadsafe";
  guest::ReportFaults();
  rex::cvar::SetFlagByName("message_boxes", "false");  // nobody would answer
  // Those of the World release play whole games, which always load it.
  if (guest::kRelease == guest::Release::Original) {
    testing::UnitTest::GetInstance()->listeners().Append(new ImageKeeper);
  }
  int result = 1;
  guest::Thread([&] { result = RUN_ALL_TESTS(); }, 8 << 20).Join();
  return result;
}
