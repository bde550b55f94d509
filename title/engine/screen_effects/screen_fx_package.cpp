#include <cstdio>

#include "title/engine/files/file_loader.h"
#include "title/engine/screen_effects/screen_fx_kinds.h"

namespace title {
namespace {

const Constant<const char*> kFileName{0x82008A84, "data/%s.bin"}, kName{0x8201E078, "screenfx"};
constexpr uint32_t kFirstKey = 0x90000000;
constexpr size_t kImage = 13;

FileRequest request;
Vector<TextureRecord*> textures;

}  // namespace

void ScreenFxPackageLoadStart() {
  char name[512];
  std::snprintf(name, sizeof name, kFileName, +kName);
  request.Load(name, kHeapMainTop, [](LoadedFile& file) {
    const TexPackage package(file);
    if (!file.Intact()) return LoadStep::Damaged;
    textures = package.Create(kFirstKey);
    request.Release();
    return LoadStep::Done;
  });
}

bool ScreenFxPackagePoll() { return !request.IsBusy(); }

void ScreenFxPackageRelease() {
  TexPackageFree(textures);
  request.Release();
}

const TextureRecord* ScreenFxImage() { return kImage < textures.size() ? textures[kImage] : nullptr; }

}  // namespace title
