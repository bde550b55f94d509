#include "title/engine/mixer/control.h"

#include <algorithm>
#include <cmath>

namespace title {

void Controls::Set(std::string_view name, float value) {
  auto control = controls_.find(name);
  if (control == controls_.end()) control = controls_.emplace(name, Control{}).first;
  control->second = {value, true};
}

float Controls::Value(std::string_view name) const {
  const auto control = controls_.find(name);
  return control == controls_.end() ? 0 : control->second.value;
}

bool Controls::HasChanged(std::string_view name) const {
  const auto control = controls_.find(name);
  return control != controls_.end() && control->second.hasChanged;
}

void Controls::Settle() {
  for (auto& [name, control] : controls_) control.hasChanged = false;
}

void Controls::Clear() { controls_.clear(); }

float SpreadControl(float value, float spread, float chance) {
  if (!(spread > 0)) return value;
  const float low = std::max(value - spread, 0.f), high = std::min(value + spread, 1.f);
  return std::fma(high - low, chance, low);
}

}  // namespace title
