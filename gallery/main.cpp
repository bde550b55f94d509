// Draws the gallery into a folder: `draw_gallery FOLDER`.
#include <fmt/format.h>
#include <stb_image_write.h>

#include <algorithm>
#include <filesystem>

#include "gallery/effects.h"
#include "gallery/objects.h"
#include "gallery/particles.h"
#include "gallery/scene.h"
#include "gallery/takes.h"
#include "runtime/guest/release.h"
#include "runtime/guest/thread.h"

const guest::Release guest::kRelease = guest::Release::Original;

namespace {

// The device and its programs must be ready before the first picture. Returns false at the first
// picture that can't be written; the later ones are then not even drawn.
bool DrawGallery(const std::filesystem::path& folder) {
  std::filesystem::create_directories(folder);
  title::InitVideoDevice();
  title::GfxInitBuiltinPrograms();
  const auto write = [&](const char* name, const gallery::Picture& picture) {
    const std::string path = folder / fmt::format("{}.png", name);
    // Four channels match `Picture::Pixel`, and a stride of 0 means that rows follow each other
    // without gaps.
    if (!stbi_write_png(path.c_str(), gallery::kWidth, gallery::kHeight, 4, picture.pixels.data(), 0)) {
      fmt::print(stderr, "{} can't be written.\n", path);
      return false;
    }
    fmt::print("{}\n", path);
    return true;
  };
  // The type of `shown` selects the overload of `Draw`, found in its own namespace.
  const auto draw = [&](const auto& shown) { return write(shown.name, Draw(shown)); };
  return std::ranges::all_of(gallery::ParticlePictures(), draw) && write("bursts", gallery::DrawBursts()) &&
         write("objects", gallery::DrawObjects()) && std::ranges::all_of(gallery::Takes(), draw) &&
         std::ranges::all_of(gallery::Scenes(), draw) && std::ranges::all_of(gallery::Effects(), draw);
}

}  // namespace

int main(int argc, char** argv) {
  if (argc != 2) {
    fmt::print(stderr, "usage: {} FOLDER\n", argv[0]);
    return 2;
  }
  bool drawn = false;
  // `Join` must come before `drawn` is read, as the thread writes it through a reference. The exit
  // code is 1 for a failed picture and 2 for wrong arguments.
  guest::Thread([&] { drawn = DrawGallery(argv[1]); }).Join();
  return drawn ? 0 : 1;
}
