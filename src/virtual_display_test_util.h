// A display without a monitor, and programs that show something on it.
#pragma once

#include <SDL_endian.h>
#include <fcntl.h>
#include <fmt/format.h>
#include <signal.h>
#include <spawn.h>
#include <stdlib.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <span>
#include <stdexcept>
#include <string>
#include <vector>

// Runs an X server without a monitor and copies what it shows into a Picture that tests can
// compare. The constructor of VirtualDisplay starts the server, waits for its number, puts that
// into the environment and maps its screen file, so programs have to be started after the display
// exists. Look can then be called repeatedly, until the destructor ends the server and drops the
// mapping.
extern char** environ;

namespace shell {

// The pointers lead into this function's own copy of the arguments, which outlives the spawn. The
// caller has to wait for the process.
inline pid_t StartProgram(std::vector<std::string> arguments) {
  std::vector<char*> argv;
  for (std::string& argument : arguments) argv.push_back(argument.data());
  argv.push_back(nullptr);
  pid_t process = 0;
  if (posix_spawnp(&process, argv[0], nullptr, nullptr, argv.data(), environ) != 0) {
    throw std::runtime_error(arguments[0] + " doesn't start");
  }
  return process;
}

struct Picture {
  static constexpr int kWidth = 1280, kHeight = 720;
  std::vector<uint32_t> pixels;  ///< 0xRRGGBB

  uint32_t At(int x, int y) const { return pixels[y * kWidth + x]; }
  bool operator==(const Picture&) const = default;
};

/// An X server whose picture lies in a file that is mapped into this process. Programs find it by their environment.
class VirtualDisplay {
 public:
  VirtualDisplay() {
    std::string folder = std::filesystem::temp_directory_path() / "display.XXXXXX";
    folder_ = mkdtemp(folder.data());
    int ends[2];
    if (pipe(ends) != 0) throw std::runtime_error("there are no pipes left");
    server_ = StartProgram({"Xvfb", "-displayfd", std::to_string(ends[1]), "-screen", "0",
                            fmt::format("{}x{}x24", Picture::kWidth, Picture::kHeight), "-fbdir", folder_.string(),
                            "-nocursor", "-nolisten", "tcp", "-noreset", "-r"});
    // The child has inherited its own copy. If this one stayed open, read would wait forever for a
    // server that died without writing a number.
    close(ends[1]);
    char number[16] = {};
    const bool runs = read(ends[0], number, sizeof number - 1) > 0;
    close(ends[0]);
    if (!runs) throw std::runtime_error("Xvfb doesn't start");
    setenv("DISPLAY", fmt::format(":{}", atoi(number)).c_str(), true);
    unsetenv("WAYLAND_DISPLAY");
    MapPicture();
  }
  ~VirtualDisplay() {
    // The server has to be gone before its folder is removed.
    kill(server_, SIGTERM);
    waitpid(server_, nullptr, 0);
    munmap(file_, fileSize_);
    std::filesystem::remove_all(folder_);
  }
  VirtualDisplay(const VirtualDisplay&) = delete;

  Picture Look() const {
    Picture picture{{pixels_.begin(), pixels_.end()}};
    // Drops the byte above the color, or equal colors could compare as different.
    for (uint32_t& pixel : picture.pixels) pixel &= 0xFFFFFF;
    return picture;
  }

 private:
  /// The file is a window dump: its head, the colors of its palette, and the pixels.
  void MapPicture() {
    constexpr int kHeadSize = 0, kColorCount = 19, kColorSize = 12;
    const std::filesystem::path path = folder_ / "Xvfb_screen0";
    fileSize_ = std::filesystem::file_size(path);
    const int file = open(path.c_str(), O_RDONLY);
    file_ = mmap(nullptr, fileSize_, PROT_READ, MAP_SHARED, file, 0);
    close(file);
    if (file_ == MAP_FAILED) throw std::runtime_error("the display's picture can't be read");
    const auto* const head = static_cast<const uint32_t*>(file_);
    // The two indexes count 32-bit words, while start counts bytes. A head of 160 bytes and 256
    // colors would put the pixels at 160 + 256 * 12 = 3232, which is word 808.
    const uint32_t start = SDL_SwapBE32(head[kHeadSize]) + SDL_SwapBE32(head[kColorCount]) * kColorSize;
    pixels_ = {head + start / sizeof *head, Picture::kWidth * Picture::kHeight};
  }

  std::filesystem::path folder_;
  pid_t server_;
  void* file_;
  size_t fileSize_;
  std::span<const uint32_t> pixels_;
};

}  // namespace shell
