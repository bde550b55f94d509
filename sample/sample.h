// The sample game: small game files of our own in the title's formats. Each subsystem adds a step that makes what it
// needs:
//
//   const Step kFonts{"fonts", [](Folder& game) { game.Write("font/latin.bin", MakeFont()); }};
//
// A step may also fill the title's tables (its `Static`s); when all steps have run, the image is written with them.
#pragma once

#include <algorithm>
#include <filesystem>
#include <functional>
#include <initializer_list>
#include <new>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/guest/pointer.h"

namespace sample {

class Folder {
 public:
  explicit Folder(std::filesystem::path path) : path_(std::move(path)) {}
  void Write(std::string_view name, std::string_view data) const;

 private:
  std::filesystem::path path_;
};

class Step {
 public:
  Step(std::string name, std::function<void(Folder& game)> make);
};

/// Room in the image, for what the title's tables point to.
void* AddData(size_t size, size_t alignment);
guest::Ptr<const char> AddText(std::string_view text);
template <class Record>
Record& AddRecord() {
  return *new (AddData(sizeof(Record), alignof(Record))) Record{};
}
template <class Record>
guest::Ptr<const Record> AddList(const std::vector<Record>& list) {
  auto* place = static_cast<Record*>(AddData(list.size() * sizeof(Record), alignof(Record)));
  std::ranges::copy(list, place);
  return place;
}

/// Runs every step, by name, and writes `default.xex`.
void MakeGame(const std::filesystem::path& path);
/// Runs these steps only.
void RunSteps(const std::filesystem::path& path, std::initializer_list<std::string> names);

}  // namespace sample
