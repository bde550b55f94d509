// The sample game: small game files of our own in the title's formats.
//
// A subsystem brings what it needs in files of its own in this directory, and no file that is there already has to know
// of them. Such a file holds globals that add their parts to the game, by the numbers that the title has for them:
//
//   const Step kWeapons{"weapons", [](Folder& game) {
//                         title::weaponKinds[3] = {.range = 900, .name = AddText("lance")};
//                         game.Write("data/weapons.bin", MakeWeapons());
//                       }};
//   const Texts kTexts{{title::kTextQuit, {"Quit", "Beenden"}}};
//   const Layouts kLayouts{{title::kLayoutChart, MakeChart}};
//   const Banks kBanks{{21, {"balloons", MakeBalloons}}};
//   const Motions kMotions{{14, {.frames = 90, .bend = {0, -20, -40}, .end = {0, -30, -80}}}};
//
// A step fills the title's tables (its `Static`s), which the image is written with when all steps have run, or writes
// files. The lists are those of texts.h, layouts.h (for sprites), pictures.h, banks.h (models and their textures),
// motions.h and programs.h. Pictures that only the sample shows need no number: see `PictureOf`. What two files claim
// ends the making of the game with a message.
#pragma once

#include <algorithm>
#include <filesystem>
#include <functional>
#include <initializer_list>
#include <map>
#include <new>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include <fmt/format.h>

#include "runtime/guest/pointer.h"
#include "runtime/guest/static.h"

namespace sample {

/// A global that adds parts to a list of the game.
template <class Part, class Number = int32_t>
class Parts {
 public:
  using List = std::map<Number, Part>;

  Parts(const Number& number, const Part& part) { Add({number, part}); }
  Parts(std::initializer_list<typename List::value_type> parts) {
    for (const auto& part : parts) Add(part);
  }

  /// Those of all files.
  static const List& All() { return Mutable(); }

 private:
  static List& Mutable() {
    static List list;  // not a member: the files' globals are made in any order
    return list;
  }
  static void Add(const typename List::value_type& part) {
    if (!Mutable().insert(part).second) throw std::logic_error(fmt::format("two parts have the name {}", part.first));
  }
};

class Folder {
 public:
  explicit Folder(std::filesystem::path path) : path_(std::move(path)) {}
  void Write(std::string_view name, std::string_view data) const;

 private:
  std::filesystem::path path_;
};

using Step = Parts<std::function<void(Folder& game)>, std::string>;

/// Room in the title's data, for what the title's tables point to: the next that is free from this place on.
void* AddData(size_t size, uint32_t first = 0x82090000);
/// Equal texts are there once.
guest::Ptr<const char> AddText(std::string_view text);
/// The prefix with the numbers from 1 on.
template <size_t N>
void AddNames(const guest::Static<guest::Ptr<const char>[N]>& names, const std::string& prefix) {
  for (size_t i = 0; i < N; ++i) names[i] = AddText(prefix + std::to_string(i + 1));
}
template <class Record>
Record& AddRecord() {
  return *new (AddData(sizeof(Record))) Record{};
}
template <class Record>
guest::Ptr<const Record> AddList(const std::vector<Record>& list) {
  auto* place = static_cast<Record*>(AddData(list.size() * sizeof(Record)));
  std::ranges::copy(list, place);
  return place;
}

/// Modules whose routines the title's tables name, in the order of its code.
enum class CodeOf : uint32_t { Weapons, Scenes, Effects, Scenery };
/// An address that stands for a routine of the title: only equality and order of such addresses matter.
uint32_t AddressOf(CodeOf module, size_t routine);

/// Runs every step, by name, and writes `default.xex`.
void MakeGame(const std::filesystem::path& path);
/// Runs these steps only.
void RunSteps(const std::filesystem::path& path, std::initializer_list<std::string> names);

}  // namespace sample
