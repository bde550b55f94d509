#include "title/engine/music/speech_bank.h"

#include <cstring>
#include <utility>

#include "runtime/app/log.h"
#include "title/engine/music/stream_reader.h"

namespace title {
namespace {

constexpr uint32_t kSectorBytes = StreamReader::kSectorBytes;
constexpr uint32_t kHeadBytes = 8, kLineBytes = 8;  // mark and count; place and size of a line
constexpr uint32_t kDirectorySectors = (kHeadBytes + SpeechBank::kMaxLines * kLineBytes - 1) / kSectorBytes + 1;
constexpr uint32_t kMaxSectors = 0xFFFF;  // of a line

}  // namespace

void SpeechBank::Open(const String& path) {
  Close();
  path_ = path;
  directory_.resize(kDirectorySectors * kSectorBytes);
  if (file_.Open(path)) file_.ReadAsync(0, kDirectorySectors * kSectorBytes, directory_.data());
}

void SpeechBank::Close() {
  file_.Close();
  directory_.clear();
  lines_.clear();
}

void SpeechBank::Step() {
  if (!IsLoading() || file_.Poll() == File::State::Reading) return;
  if (file_.Poll() != File::State::Complete || !ReadDirectory()) {
    rex::Log("music").warn("{} is missing or damaged: nobody speaks", path_);
    lines_.clear();
  }
  file_.Close();
  directory_ = {};
}

bool SpeechBank::ReadDirectory() {
  const auto number = [this](uint32_t place) {
    uint32_t value;
    std::memcpy(&value, &directory_[place], sizeof value);
    return value;
  };
  const uint32_t count = number(4);
  if (count == 0 || count > kMaxLines || kHeadBytes + count * kLineBytes > file_.BytesRead()) return false;
  const uint64_t fileSectors = (uint64_t{file_.GetSize().value_or(0)} + kSectorBytes - 1) / kSectorBytes;
  uint64_t sector = number(kHeadBytes) / kSectorBytes;
  for (uint32_t i = 0; i < count; ++i) {
    const uint64_t sectors = (uint64_t{number(kHeadBytes + i * kLineBytes + 4)} + kSectorBytes - 1) / kSectorBytes;
    if (sectors > kMaxSectors || sector + sectors > fileSectors) break;  // those before it can be heard
    lines_.push_back({static_cast<uint32_t>(sector), static_cast<uint32_t>(sectors)});
    sector += sectors;
  }
  return !lines_.empty();
}

std::optional<SpeechBank::Line> SpeechBank::Find(int32_t number) const {
  if (IsLoading() || number < 0 || static_cast<size_t>(number) >= lines_.size()) return {};
  return lines_[number];
}

}  // namespace title
