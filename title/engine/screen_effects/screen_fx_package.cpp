// Loads the images that screen effects draw with.
#include "title/engine/files/data_path.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/screen_effects/screen_fx_kinds.h"

namespace title {
namespace {

const Constant<const char*> kName{0x8201E078, "screenfx"};
constexpr uint32_t kFirstKey = 0x90000000;
constexpr size_t kImage = 13;

FileRequest request;
Vector<TextureRecord*> textures;

}  // namespace

void ScreenFxPackageLoadStart() {
  request.Load(DataPath(kName), kHeapMainTop, [](LoadedFile& file) {
    const TexPackage package(file);
    // Asked before anything is created, so a damaged file leaves the textures as they were.
    if (!file.Intact()) return LoadStep::Damaged;
    textures = package.Create(kFirstKey);
    // The file is let go as soon as the textures exist. ScreenFxPackageRelease releases the
    // request too, for a load that has not come this far.
    request.Release();
    return LoadStep::Done;
  });
}

bool ScreenFxPackagePoll() { return !request.IsBusy(); }

void ScreenFxPackageRelease() {
  TexPackageFree(textures);
  request.Release();
}

// The bounds check answers with null while the list is empty, and also for a package with fewer
// than 14 textures.
const TextureRecord* ScreenFxImage() { return kImage < textures.size() ? textures[kImage] : nullptr; }

}  // namespace title
