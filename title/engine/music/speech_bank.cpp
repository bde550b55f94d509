/*
 * Reads the directory at the start of a bank and turns it into a list of sector ranges, which Find
 * hands out by number. Open starts an asynchronous read of one sector, and Step polls it; if the
 * count in it asks for more, Step enlarges the buffer and reads again from the same place. The
 * buffer also serves as the loading flag, so Find gives nothing until Step has emptied it.
 */
#include "title/engine/music/speech_bank.h"

#include <algorithm>
#include <cstring>

#include "runtime/app/log.h"

namespace title {
namespace {

constexpr uint32_t kSectorBytes = StreamReader::kSectorBytes;
constexpr uint32_t kHeadBytes = 8, kLineBytes = 8;  // mark and count; place and size of a line

constexpr uint32_t SectorsOf(uint32_t bytes) { return bytes / kSectorBytes + (bytes % kSectorBytes != 0); }

}  // namespace

void SpeechBank::Open(const SpeechBank& outer, int32_t number) {
  // An unknown line becomes a range of no sectors.
  const Line line = outer.Find(number).value_or(Line{});
  Open(outer.path_, line.firstSector, line.sectors);
}

void SpeechBank::Open(const String& path, uint32_t firstSector, uint32_t sectors) {
  Close();
  path_ = path;
  firstSector_ = firstSector;
  sectors_ = sectors;
  directory_.resize(kSectorBytes);
  if (file_.Open(path)) StartRead();
}

void SpeechBank::Close() {
  file_.Close();
  directory_.clear();
  lines_.clear();
}

void SpeechBank::StartRead() {
  file_.ReadAsync(firstSector_ * kSectorBytes, static_cast<uint32_t>(directory_.size()), directory_.data());
}

void SpeechBank::Step() {
  if (!IsLoading() || file_.Poll() == File::State::Reading) return;
  // The order matters: the count lies in bytes 4 to 7, and may only be looked at once 8 bytes have
  // come.
  const bool isThere =
      file_.Poll() == File::State::Complete && file_.BytesRead() >= kHeadBytes && Number(4) <= kMaxLines;
  if (isThere && DirectoryBytes() > directory_.size()) {
    // With 942 lines the directory takes 8 + 942 * 8 = 7544 bytes, which makes 4 sectors of 2048.
    directory_.resize(SectorsOf(DirectoryBytes()) * kSectorBytes);
    return StartRead();
  }
  if (!isThere || !ReadDirectory()) {
    rex::Log("music").warn("{} is missing or damaged: nobody speaks", path_);
    lines_.clear();
  }
  file_.Close();
  directory_ = {};
}

uint32_t SpeechBank::Number(uint32_t place) const {
  uint32_t value;
  std::memcpy(&value, &directory_[place], sizeof value);
  return value;
}

uint32_t SpeechBank::DirectoryBytes() const { return kHeadBytes + Number(4) * kLineBytes; }

bool SpeechBank::ReadDirectory() {
  if (DirectoryBytes() > file_.BytesRead()) return false;
  const uint32_t end = std::min(firstSector_ + sectors_, SectorsOf(file_.GetSize().value_or(0)));
  // Only the first line's place is taken from the directory. The others follow from the sizes, as
  // each line begins on a new sector.
  uint32_t sector = firstSector_ + Number(kHeadBytes) / kSectorBytes;
  for (uint32_t place = kHeadBytes; place < DirectoryBytes(); place += kLineBytes) {
    const uint32_t bytes = Number(place + 4), sectors = SectorsOf(bytes);
    if (sector + sectors > end) break;  // those before it can be heard
    lines_.push_back({sector, sectors, bytes});
    sector += sectors;
  }
  return !lines_.empty();
}

std::optional<SpeechBank::Line> SpeechBank::Find(int32_t number) const {
  if (IsLoading() || number < 0 || static_cast<size_t>(number) >= lines_.size()) return {};
  return lines_[number];
}

}  // namespace title
