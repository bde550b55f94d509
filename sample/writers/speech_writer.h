// Writes the file of all speech.
#pragma once

#include <string>
#include <vector>

namespace sample {

/// Lines as music files have them, by number.
inline std::string MakeSpeechBank(const std::vector<std::string>& lines) {
  constexpr size_t kSector = 2048;
  const auto upToSector = [](size_t size) { return (size + kSector - 1) / kSector * kSector; };
  std::string file = "SPB1";
  const auto append = [&file](size_t number) {
    for (int shift = 0; shift < 32; shift += 8) file += static_cast<char>(number >> shift);
  };
  append(lines.size());
  size_t place = upToSector(8 + 8 * lines.size());
  for (const std::string& line : lines) {
    append(place);
    append(line.size());
    place += upToSector(line.size());
  }
  for (const std::string& line : lines) {
    file.resize(upToSector(file.size()));
    file += line;
  }
  return file;
}

}  // namespace sample
