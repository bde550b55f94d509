// Runs the tests on a stack in guest memory, like the title's own threads, so that records can point to locals.
#include <gtest/gtest.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <memory>
#include <string>
#include <system_error>
#include <vector>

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

/// Tests write below it. Whatever they leave goes with it, also from a process that a test has seen die.
class TemporaryFolder {
 public:
  TemporaryFolder() {
    if (!mkdtemp(name_.data())) return;
    std::filesystem::permissions(name_, std::filesystem::perms(0755));  // a test is another user for a while
    setenv("TMPDIR", name_.c_str(), 1);
  }
  ~TemporaryFolder() {
    std::error_code ignored;
    if (getpid() == process_) std::filesystem::remove_all(name_, ignored);
  }

 private:
  std::string name_ = std::filesystem::temp_directory_path() / "skyrend_test.XXXXXX";
  const pid_t process_ = getpid();
};

/// The title starts once in a process, and remembers what it has found in its game. So several tests run as CTest runs
/// them: each in a process of its own.
class ProcessForEach : public testing::EmptyTestEventListener {
 public:
  ProcessForEach(int argc, char** argv) : arguments_(argv, argv + argc) {}

 private:
  void OnTestIterationStart(const testing::UnitTest& tests, int) override {
    if (tests.test_to_run_count() < 2) return;
    std::string failed;
    for (int i = 0; i < tests.total_test_suite_count(); ++i) {
      const testing::TestSuite& suite = *tests.GetTestSuite(i);
      for (int number = 0; number < suite.total_test_count(); ++number) {
        const testing::TestInfo& test = *suite.GetTestInfo(number);
        const std::string name = std::string(suite.name()) + "." + test.name();
        if (test.should_run() && !Passes(name)) failed += "  " + name + "\n";
      }
    }
    std::printf(failed.empty() ? "All %d tests have passed.\n%s" : "Of %d tests these have failed:\n%s",
                tests.test_to_run_count(), failed.c_str());
    std::exit(failed.empty() ? 0 : 1);
  }

  bool Passes(const std::string& test) const {
    std::string program = std::filesystem::read_symlink("/proc/self/exe"), filter = "--gtest_filter=" + test;
    std::vector<char*> arguments = arguments_;
    arguments.insert(arguments.end(), {filter.data(), nullptr});
    std::fflush(stdout);
    pid_t process;
    int status;
    return posix_spawn(&process, program.c_str(), nullptr, nullptr, arguments.data(), environ) == 0 &&
           waitpid(process, &status, 0) == process && status == 0;
  }

  const std::vector<char*> arguments_;
};

/// What the usual printer says of the tests themselves.
class TestPrinter : public testing::EmptyTestEventListener {
 public:
  explicit TestPrinter(testing::TestEventListener* usual) : usual_(usual) {}

 private:
  void OnTestStart(const testing::TestInfo& test) override { usual_->OnTestStart(test); }
  void OnTestPartResult(const testing::TestPartResult& result) override { usual_->OnTestPartResult(result); }
  void OnTestEnd(const testing::TestInfo& test) override { usual_->OnTestEnd(test); }

  const std::unique_ptr<testing::TestEventListener> usual_;
};

int main(int argc, char** argv) {
  static const TemporaryFolder temporaryFolder;
  auto* const processForEach = new ProcessForEach(argc, argv);  // before GoogleTest takes its arguments away
  testing::InitGoogleTest(&argc, argv);
  testing::FLAGS_gtest_death_test_style = "threadsafe";
  guest::ReportFaults();
  rex::cvar::SetFlagByName("message_boxes", "false");  // nobody would answer
  testing::TestEventListeners& listeners = testing::UnitTest::GetInstance()->listeners();
  listeners.Append(new TestPrinter(listeners.Release(listeners.default_result_printer())));
  listeners.Append(processForEach);
  int result = 1;
  guest::Thread([&] { result = RUN_ALL_TESTS(); }, 8 << 20).Join();
  return result;
}
