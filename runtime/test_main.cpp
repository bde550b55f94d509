// Runs the tests on a stack in guest memory, like the title's own threads, so that records can point to locals.
#include <gtest/gtest.h>

#include "runtime/app/cvar.h"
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

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  testing::FLAGS_gtest_death_test_style = "threadsafe";
  guest::ReportFaults();
  rex::cvar::SetFlagByName("message_boxes", "false");  // nobody would answer
  int result = 1;
  guest::Thread([&] { result = RUN_ALL_TESTS(); }, 8 << 20).Join();
  return result;
}
