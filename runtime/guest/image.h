// What a program knows of the title's image, and how the image gets from `default.xex` into guest memory.
#pragma once

#include <cstdint>
#include <source_location>
#include <span>
#include <string>
#include <vector>

/// The image of one release. Its functions are found through the function table (function.h).
struct PPCImageInfo {
  uint32_t codeBase;
  uint32_t codeSize;
  uint32_t imageBase;
  uint32_t imageSize;
  void (*entry)();  ///< what the title's main thread runs
  /// Looks in the loaded image for what the program has room for: see unplaced.h.
  void (*findUnplaced)(const PPCImageInfo& info) = nullptr;
};

namespace guest {

/// Reads an XEX2 file whose image is neither encrypted nor compressed (runs of zeros may be left out) and puts the
/// image at its place. On failure guest memory is as before, and `error` says what CheckImage does.
bool LoadImage(std::span<const uint8_t> xex, const PPCImageInfo& info, std::string* error);
/// What is wrong with the file, and what its owner can do: "it is ...". Empty if LoadImage takes it.
std::string CheckImage(std::span<const uint8_t> xex, const PPCImageInfo& info);

/// What such a file says of its program. A version has four bits each for its first two numbers, sixteen for the third
/// and eight for the last. A title update raises the version, but not the base version.
struct ImageVersion {
  uint32_t titleId = 0, version = 0, baseVersion = 0;
};
/// Zeros when it says nothing.
ImageVersion ReadImageVersion(std::span<const uint8_t> xex);

/// Where the image lies that was loaded. Empty before.
std::span<const uint8_t> LoadedImage();

/// For a range of the image in which something lies that the program knows (`Static`, `Constant`): where that ends.
/// Else 0.
uint32_t KnownDataEnd(uint32_t address, size_t size);
/// The stretches of a range in which nothing of that kind lies.
std::vector<std::span<const uint8_t>> UnknownData(uint32_t begin, uint32_t end);

/// A number or text that the program declares (`Constant`). Once an image is loaded, the bytes are its own.
struct DeclaredValue {
  std::span<const uint8_t> bytes;
  std::source_location declaration;
};
/// All but the texts that the image names by their address.
std::vector<DeclaredValue> DeclaredValues();

/// Writes the image's range of guest memory as such a file: what LoadImage reads back.
std::string WriteImage(const PPCImageInfo& info, uint32_t titleId, uint32_t version);

}  // namespace guest
