#include "sample/sample.h"

#include <fstream>
#include <stdexcept>

#include "runtime/guest/image.h"
#include "runtime/guest/release.h"
#include "runtime/guest/static.h"
#include "title/title.h"

namespace sample {

void Folder::Write(std::string_view name, std::string_view data) const {
  const std::filesystem::path file = path_ / name;
  std::filesystem::create_directories(file.parent_path());
  std::ofstream stream(file, std::ios::binary);
  stream.write(data.data(), static_cast<std::streamsize>(data.size()));
  if (!stream.flush()) throw std::runtime_error("cannot write " + file.string());
}

void* AddData(size_t size, size_t alignment) {
  static uint32_t next = title::kImageInfo.codeBase;  // nothing else in the image needs the room for its code
  const uint32_t address = (next + alignment - 1) / alignment * alignment;
  next = address + size;
  if (next > title::kImageInfo.codeBase + title::kImageInfo.codeSize) {
    throw std::length_error("the image has no more room");
  }
  guest::Commit(address, size);
  return guest::HostPointer(address);
}

guest::Ptr<const char> AddText(std::string_view text) {
  char* const place = static_cast<char*>(AddData(text.size() + 1, 1));
  text.copy(place, text.size());
  return place;
}

void RunSteps(const std::filesystem::path& path, std::initializer_list<std::string> names) {
  Folder game(path);
  for (const std::string& name : names) Step::All().at(name)(game);
}

void MakeGame(const std::filesystem::path& path) {
  std::filesystem::remove_all(path);
  Folder game(path);
  for (const auto& [name, make] : Step::All()) make(game);
  for (guest::Ptr<const char>* const text : guest::NamedTexts()) *text = AddText(text->get());
  const uint32_t version = guest::kRelease == guest::Release::World ? 0x00000102 : 0x10000000;  // 0.0.1.2 and 1.0.0.0
  game.Write("default.xex", guest::WriteImage(title::kImageInfo, SKYREND_TITLE_ID, version));
}

}  // namespace sample
