// What a player's sounds can be bent with: values by name, which the curves of a bank refer to.
#pragma once

#include <string_view>

#include "title/engine/core/containers.h"

namespace title {

class Controls {
 public:
  void Set(std::string_view name, float value);
  /// Curves are read at a random distance from the value: up to `offset`, and `factor` times their own spread.
  void SetSpread(std::string_view name, float offset, float factor);

  float Value(std::string_view name) const;  ///< zero until it is set
  /// Where a curve with this spread is read. `chance`, from 0 to 1, tells how far from the value.
  float Read(std::string_view name, float spread, float chance) const;
  Vector<std::string_view> List() const;  ///< those that were set

  /// Whether the value was set since the sounds heard of it last.
  bool HasChanged(std::string_view name) const;
  /// The sounds have heard of all: to be called after each start and each update.
  void Settle();
  /// Forgets all but those that `stays` is true for.
  template <class Filter>
  void Clear(const Filter& stays) {
    std::erase_if(controls_, [&](const auto& control) { return !stays(control.first); });
  }

 private:
  struct Control {
    float value = 0;
    bool hasChanged = false;
    float spreadOffset = 0, spreadFactor = 1;
  };
  Control& Find(std::string_view name);

  Map<String, Control> controls_;
};

}  // namespace title
