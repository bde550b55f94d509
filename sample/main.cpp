// Makes the sample game for the release that this program was built for: `sample_original FOLDER`.
#include <cstdio>
#include <exception>

#include "runtime/guest/memory.h"
#include "runtime/guest/release.h"
#include "runtime/guest/thread.h"
#include "sample/sample.h"

const guest::Release guest::kRelease = guest::Release::SKYREND_RELEASE;

int main(int argc, char** argv) {
  if (argc != 2) {
    std::fprintf(stderr, "usage: %s FOLDER\n", argv[0]);
    return 2;
  }
  guest::ReportFaults();
  int result = 0;
  guest::Thread([&] {
    try {
      sample::MakeGame(argv[1]);
    } catch (const std::exception& error) {
      std::fprintf(stderr, "The sample game can't be made: %s\n", error.what());
      result = 1;
    }
  }).Join();
  return result;
}
