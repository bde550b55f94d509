/*
 * Puts the sample game together: its folder of files and the executable with the title's data.
 * MakeGame empties the folder and runs the registered steps, which write files through Folder and
 * place data with AddData and AddText. After each step it compares the title's declared values
 * with a copy taken before the first. Texts and unplaced data follow, and the image is written
 * last, because it has to contain all of them. RunSteps runs chosen steps alone, without clearing,
 * checks or image.
 */
#include "sample/sample.h"

#include <algorithm>
#include <cstring>
#include <fstream>
#include <iterator>
#include <stdexcept>
#include <vector>

#include "runtime/guest/image.h"
#include "runtime/guest/release.h"
#include "runtime/guest/static.h"
#include "runtime/guest/unplaced.h"
#include "sample/title_id.h"
#include "title/engine/found/world_places.h"
#include "title/title.h"

namespace sample {

void Folder::Write(std::string_view name, std::string_view data) const {
  const std::filesystem::path file = path_ / name;
  std::filesystem::create_directories(file.parent_path());
  std::ofstream stream(file, std::ios::binary);
  stream.write(data.data(), static_cast<std::streamsize>(data.size()));
  // Flushing here brings up errors that the destructor would swallow.
  if (!stream.flush()) throw std::runtime_error("cannot write " + file.string());
}

// Looks for the first free room from the given address on. Each time known data is in the way, it
// goes on behind that, rounded up to four bytes: an end at 0x1005 leads to 0x1008.
void* AddData(size_t size, uint32_t first) {
  uint32_t address = first;
  while (const uint32_t end = guest::KnownDataEnd(address, size)) address = (end + 3) & ~3u;
  return guest::TitleData(address, size);
}

guest::Ptr<const char> AddText(std::string_view text) {
  // Kept for the whole run, so equal texts share one address.
  static std::map<std::string, guest::Ptr<const char>, std::less<>> texts;
  const auto [place, isNew] = texts.try_emplace(std::string(text));
  if (isNew) {
    char* const characters = static_cast<char*>(AddData(text.size() + 1));
    text.copy(characters, text.size());
    place->second = characters;
  }
  return place->second;
}

// The first block of kModuleSize stays free of modules; PlaceUnplacedData writes its instructions
// there. Routine 2 of module 0 lies at codeBase + 0x40280. A block has room for 819 routines.
uint32_t AddressOf(CodeOf module, size_t routine) {
  constexpr uint32_t kModuleSize = 0x40000, kRoutineSize = 0x140;
  return title::kImageInfo.codeBase + kModuleSize * (1 + uint32_t(module)) + kRoutineSize * uint32_t(routine);
}

namespace {

/// In the World release they lie a little beside the original's places. As in the title, code names them: an
/// instruction with the upper half of the address, and one that adds the lower half.
void PlaceUnplacedData() {
  int shift = 12;
  auto* code = static_cast<guest::u32*>(guest::TitleData(title::kImageInfo.codeBase, title::kImageInfo.codeSize));
  for (const auto& [original, piece] : guest::UnplacedData()) {
    const title::WorldGap gap = title::WorldGapAt(original);
    // In order of preference: the known gaps around the place, then the shift that worked for the
    // previous piece, then small fixed ones.
    const int tried[] = {gap.before, gap.after, shift, 12, -28, 8, 4, -4, -8, -12, -16, -20, -24, -32};
    const auto found =
        std::ranges::find_if(tried, [&](int by) { return !guest::KnownDataEnd(original + uint32_t(by), piece.size); });
    if (found == std::end(tried)) throw std::length_error(fmt::format("no room for the data at {:#X}", original));
    shift = *found;
    const uint32_t place = original + uint32_t(shift);
    std::memcpy(guest::TitleData(place, piece.size), guest::HostPointer(guest::RoomFor(original)), piece.size);
    // The lower half is added as a signed number, so the upper one is rounded up to make good for
    // it: 0x82019000 becomes 0x8202 and 0x9000, and 0x82020000 - 0x7000 is the place again.
    constexpr uint32_t kLoadUpperHalf = 0x3D600000, kAddLowerHalf = 0x396B0000;
    *code++ = kLoadUpperHalf | (place + 0x8000) >> 16;
    *code++ = kAddLowerHalf | (place & 0xFFFF);
  }
}

/// The title's numbers and texts. Steps fill its tables, which lie among them.
class TitleValues {
 public:
  TitleValues() {
    for (const guest::DeclaredValue& value : values_) before_.emplace_back(value.bytes.begin(), value.bytes.end());
  }

  void CheckAfter(const std::string& step) const {
    for (size_t i = 0; i < values_.size(); ++i) {
      const auto& [bytes, declaration] = values_[i];
      // The bytes are those in use now, and before_ has their copies under the same index.
      if (std::ranges::equal(bytes, before_[i])) continue;
      throw std::length_error(fmt::format(
          "the step \"{}\" has written over the value of {}:{}. Does a table have more rows than there is room for?",
          step, declaration.file_name(), declaration.line()));
    }
  }

 private:
  const std::vector<guest::DeclaredValue> values_ = guest::DeclaredValues();
  std::vector<std::vector<uint8_t>> before_;
};

}  // namespace

void RunSteps(const std::filesystem::path& path, std::initializer_list<std::string> names) {
  Folder game(path);
  // An unknown name throws instead of being passed over.
  for (const std::string& name : names) Step::All().at(name)(game);
}

void MakeGame(const std::filesystem::path& path) {
  // Whatever the folder held before is gone, so the path mustn't hold anything else.
  std::filesystem::remove_all(path);
  Folder game(path);
  // Has to exist before the first step runs, as its constructor takes the copies.
  const TitleValues values;
  for (const auto& [name, make] : Step::All()) {
    make(game);
    values.CheckAfter(name);
  }
  // Points each named text at the shared copy that AddText keeps.
  for (guest::Ptr<const char>* const text : guest::NamedTexts()) *text = AddText(text->get());
  PlaceUnplacedData();
  const uint32_t version = guest::kRelease == guest::Release::World ? 0x00000102 : 0x10000000;  // 0.0.1.2 and 1.0.0.0
  game.Write("default.xex", guest::WriteImage(title::kImageInfo, kTitleId, version));
}

}  // namespace sample
