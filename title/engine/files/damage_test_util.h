// For the tests of file formats: a converter has to live with any file.
#pragma once

#include <gtest/gtest.h>

#include <cstring>
#include <functional>
#include <string>

#include "runtime/app/log.h"
#include "runtime/guest/poison.h"
#include "title/engine/files/loaded_file.h"

namespace title {

/// A file's bytes in guest memory, as the loader leaves them. What lies behind them can't be read.
class LoadedBytes {
 public:
  explicit LoadedBytes(std::string_view bytes)
      : size_(static_cast<uint32_t>(bytes.size())), room_((size_ + kPageSize) & ~(kPageSize - 1)) {
    block_ = static_cast<char*>(PhysicalMemory().Allocate(room_));
    data_ = block_ + ((room_ - size_) & ~uint32_t{31});
    std::memcpy(data_, bytes.data(), size_);
    Poison(data_ + size_, block_ + room_ - (data_ + size_));
  }
  ~LoadedBytes() {
    Unpoison(block_, room_);
    PhysicalMemory().Free(block_);
  }
  LoadedBytes(const LoadedBytes&) = delete;

  void* Data() const { return data_; }
  uint32_t Size() const { return size_; }

 private:
  const uint32_t size_, room_;
  char* block_;
  char* data_;
};

/// Cuts the file at every length and puts wrong numbers into every word. The converter has to refuse such a file, or
/// make records that `use` can read like those of a sound one.
inline void ExpectSurvivesDamage(const std::string& file, const std::function<bool(LoadedFile&)>& convert,
                                 const std::function<void(void* data)>& use) {
  bool isBigEndian = false;
  const auto survives = [&](std::string_view bytes) {
    const LoadedBytes loaded(bytes);
    LoadedFile damaged("damaged", loaded.Data(), loaded.Size());
    const bool intact = convert(damaged);
    isBigEndian = damaged.IsBigEndian();
    if (intact) use(loaded.Data());
    return intact;
  };
  EXPECT_TRUE(survives(file)) << "refuses the sound file";

  const auto level = rex::Log("files").level();
  rex::Log("files").set_level(spdlog::level::off);
  for (size_t length = 0; length < file.size(); ++length) survives(std::string_view(file).substr(0, length));
  for (size_t place = 0; place + 4 <= file.size(); place += 4) {
    uint32_t word;
    std::memcpy(&word, &file[place], 4);
    if (isBigEndian) word = SwapBytes(word);
    const uint32_t size = static_cast<uint32_t>(file.size());
    for (uint32_t wrong :
         {0u, 1u, 0x7FFFFFFFu, 0xFFFFFFFFu, size, size - 4, word + 1, word + 4, word - 4, word ^ 0x80000000u}) {
      std::string bytes = file;
      if (isBigEndian) wrong = SwapBytes(wrong);
      std::memcpy(&bytes[place], &wrong, 4);
      survives(bytes);
    }
  }
  rex::Log("files").set_level(level);
}

}  // namespace title
