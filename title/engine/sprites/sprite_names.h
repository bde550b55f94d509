// Parts of layouts have other names in a player's game than in the sample. The title's code uses them in a certain
// order, and its data hold them in the opposite one; labels follow each other in time.
//
//   const SpriteNames kNames{kLayoutAim, SpriteNames::InCode, {"aim", "aim_2", "aim_1"}};
//
// From then on the parts of this layout are also found by the names given here.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <vector>

#include "title/engine/found/title_data.h"

namespace title {

class SpriteNames {
 public:
  enum Kind {
    InCode,       ///< animations, as a routine uses them
    Labelled,     ///< animations with labels of their own, from the topmost to the lowest; no code names them
    NodesInCode,  ///< named points, as a routine uses them
    LabelsInTime,
  };

  /// The layout's own names are only known if all of them lie in this part of the title's data. `others`: the names of
  /// parts that a table of the title has.
  SpriteNames(uint32_t layout, Kind kind, std::initializer_list<const char*> names,
              AddressRange place = kDataSections[0], std::span<const Ptr<const char>> others = {});
  SpriteNames(const SpriteNames&) = delete;

  /// What the layout itself calls the part with this name. Null: that isn't known.
  static const char* Find(uint32_t layout, Kind kind, const char* name);

 private:
  std::vector<std::string> FindAll() const;

  const uint32_t layout_;
  const Kind kind_;
  const std::vector<std::string> names_;
  const AddressRange place_;
  const std::span<const Ptr<const char>> others_;
  std::vector<std::string> namesInLayout_;  ///< empty: not known
  bool isSought_ = false;
};

}  // namespace title
