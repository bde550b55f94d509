// Runs a target without libFuzzer: damages its seeds at random. Arguments: for how many seconds (10), and the number
// that it printed, to have the same files again.
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <random>

#include "runtime/app/log.h"
#include "runtime/guest/release.h"
#include "title/engine/files/fuzz/fuzz.h"

const guest::Release guest::kRelease = guest::Release::Original;

namespace {

// Makes one to six random changes to its own copy of the file.
std::string Damaged(std::string file, std::mt19937& random) {
  // A limit of 0 gives 0, since an earlier change may have emptied the file and a remainder by 0
  // is undefined.
  const auto below = [&](size_t limit) { return limit ? random() % limit : 0; };
  const auto change = [&](size_t place, uint64_t byte) {
    if (place < file.size()) file[place] = static_cast<char>(byte);
  };
  for (size_t changes = 1 + below(6); changes > 0; --changes) {
    const size_t place = below(file.size()), length = 1 + below(16);
    switch (below(6)) {
      case 0:
        change(place, random());
        break;
      case 1:
        change(place, file[place] ^ 1 << below(8));
        break;
      case 2:
        // Gives 0xFF, 0 or 1: the subtraction wraps round for 0, and the cast keeps the low byte.
        change(place, below(3) - 1);
        break;
      case 3:
        file.erase(place, length);
        break;
      case 4:
        file.insert(place, file.substr(below(file.size()), length));
        break;
      case 5:
        // Cuts the file off in one case of eight; otherwise the size stays.
        file.resize(below(8) ? file.size() : place);
        break;
    }
  }
  return file;
}

}  // namespace

int main(int argc, char** argv) {
  const int seconds = argc > 1 ? std::atoi(argv[1]) : 10;
  // The same number gives the same sequence of files, though the time limit decides how many of
  // them are reached.
  const unsigned start = argc > 2 ? static_cast<unsigned>(std::atoll(argv[2])) : std::random_device{}();
  std::printf("%s %d %u\n", argv[0], seconds, start);
  // Written out before the first run, because a crash would lose what is still in the buffer.
  std::fflush(stdout);
  rex::Log("files").set_level(spdlog::level::off);

  const std::vector<std::string> seeds = Seeds();
  std::mt19937 random(start);
  const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(seconds);
  while (std::chrono::steady_clock::now() < end) {
    const std::string file = Damaged(seeds[random() % seeds.size()], random);
    LLVMFuzzerTestOneInput(reinterpret_cast<const uint8_t*>(file.data()), file.size());
  }
}
