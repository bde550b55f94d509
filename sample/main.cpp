// Makes the sample game for the release that this program was built for, as files and as a package:
// `sample_original FOLDER PACKAGE`.
#include <cstdio>
#include <exception>

#include "runtime/guest/memory.h"
#include "runtime/guest/release.h"
#include "runtime/guest/thread.h"
#include "sample/sample.h"
#include "sample/writers/package_writer.h"

const guest::Release guest::kRelease = guest::Release::SKYREND_RELEASE;

int main(int argc, char** argv) {
  if (argc != 3) {
    std::fprintf(stderr, "usage: %s FOLDER PACKAGE\n", argv[0]);
    return 2;
  }
  guest::ReportFaults();
  int result = 0;
  guest::Thread([&] {
    try {
      sample::MakeGame(argv[1]);
      sample::WritePackage(argv[1], argv[2], {.titleId = SKYREND_TITLE_ID});
    } catch (const std::exception& error) {
      std::fprintf(stderr, "The sample game can't be made: %s\n", error.what());
      result = 1;
    }
  }).Join();
  return result;
}
