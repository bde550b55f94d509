/*
 * Keeps a value, a changed mark and a spread for each name. Set marks a control until Settle
 * clears the marks, and Read picks a place around the value for a curve.
 */
#include "title/engine/mixer/control.h"

#include <algorithm>
#include <cmath>

namespace title {

// A new name gets the defaults, so SetSpread alone makes a control of value zero, which List shows
// too.
Controls::Control& Controls::Find(std::string_view name) {
  auto control = controls_.find(name);
  if (control == controls_.end()) control = controls_.emplace(name, Control{}).first;
  return control->second;
}

void Controls::Set(std::string_view name, float value) {
  Control& control = Find(name);
  control.value = value;
  control.hasChanged = true;
}

void Controls::SetSpread(std::string_view name, float offset, float factor) {
  Control& control = Find(name);
  control.spreadOffset = offset;
  control.spreadFactor = factor;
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

float Controls::Read(std::string_view name, float spread, float chance) const {
  const auto found = controls_.find(name);
  const Control control = found == controls_.end() ? Control{} : found->second;
  spread = std::fma(control.spreadFactor, spread, control.spreadOffset);
  // A spread of NaN ends here as well. The value isn't held between 0 and 1 on this way out.
  if (!(spread > 0)) return control.value;
  // Value 0.9 with spread 0.3 gives 0.6 to 1, so a chance of 0.5 reads at 0.8.
  const float low = std::max(control.value - spread, 0.f), high = std::min(control.value + spread, 1.f);
  return std::fma(high - low, chance, low);
}

Vector<std::string_view> Controls::List() const {
  // The views point into the map's keys and last only as long as their entries.
  Vector<std::string_view> names;
  for (const auto& [name, control] : controls_) names.push_back(name);
  return names;
}

}  // namespace title
