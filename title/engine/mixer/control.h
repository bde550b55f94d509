// What a player's sounds can be bent with: values by name, which the curves of a bank refer to.
#pragma once

#include <string_view>

#include "title/engine/core/containers.h"

namespace title {

class Controls {
 public:
  void Set(std::string_view name, float value);
  float Value(std::string_view name) const;  ///< zero until it is set

  /// Whether the value was set since the sounds heard of it last.
  bool HasChanged(std::string_view name) const;
  /// The sounds have heard of all: to be called after each start and each update.
  void Settle();
  /// For the next sound.
  void Clear();

 private:
  struct Control {
    float value;
    bool hasChanged;
  };
  Map<String, Control> controls_;
};

/// The value of a control that is read up to `spread` off. `chance`, from 0 to 1, tells where.
float SpreadControl(float value, float spread, float chance);

}  // namespace title
