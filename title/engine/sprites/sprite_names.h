// Names that the title gives to parts of its layouts, where nobody knows them. Its code uses them one after the other,
// and such texts lie in the image in the opposite order; labels follow each other in time.
//
//   const SpriteNames kNames{kLayoutAim, SpriteNames::InCode, {"aim", "aim_2", "aim_1"}};
//
// From then on sprites of this layout also go by our names.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <vector>

#include "title/engine/files/image_search.h"

namespace title {

class SpriteNames {
 public:
  enum Kind {
    InCode,       ///< animations, as a routine uses them
    NodesInCode,  ///< named points, as a routine uses them
    LabelsInTime,
  };

  /// All of these names lie in this part of the image, or none is known. `others` are names that a table of the title
  /// has for parts of the same layout: they may lie among these.
  SpriteNames(uint32_t layout, Kind kind, std::initializer_list<const char*> ours, AddressRange place = kImageData[0],
              std::span<const Ptr<const char>> others = {});
  SpriteNames(const SpriteNames&) = delete;

  /// What the layout calls the part that has this name with us. Null: that isn't known.
  static const char* Find(uint32_t layout, Kind kind, const char* name);

 private:
  std::vector<std::string> TitlesOwn() const;

  const uint32_t layout_;
  const Kind kind_;
  const std::vector<std::string> ours_;
  const AddressRange place_;
  const std::span<const Ptr<const char>> others_;
  std::vector<std::string> titlesOwn_;  ///< empty: not known
  bool isSought_ = false;
};

}  // namespace title
