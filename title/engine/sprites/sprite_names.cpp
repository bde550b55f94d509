/*
 * Pairs the names that the code uses with those of a loaded layout, purely by position. Each
 * SpriteNames enters itself in one shared list when it is made. Find picks the entry for the
 * layout and kind, and its first request starts FindAll, which collects candidates from the layout
 * and puts them in order by address, by place in the layout or by frame. The pairing only counts
 * if there are exactly as many candidates as names.
 */
#include "title/engine/sprites/sprite_names.h"

#include <algorithm>
#include <map>
#include <set>
#include <string_view>

#include "title/engine/found/guess.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/engine/sprites/sprite_banks.h"
#include "title/engine/sprites/sprite_layout.h"

namespace title {
namespace {

constexpr uint32_t kFarthest = 1024;  // from the first text of a routine to its last one

std::vector<SpriteNames*>& Lists() {
  // Made at the first call, so that global SpriteNames in other files can enter themselves
  // whatever the order of initialization.
  static std::vector<SpriteNames*> lists;
  return lists;
}

template <class Use>
void ForEachRecord(const SpriteAnimList* list, const Use& use) {
  if (!list) return;
  for (const SpriteAnimRecord& record : list->Records()) {
    // A group comes before its content, and a record that isn't a group ends the recursion with a
    // null list.
    use(record);
    ForEachRecord(record.Group(), use);
  }
}

std::set<std::string_view> NamesOf(const SpriteLayout& layout, bool areNodes) {
  // The views point into the layout's own texts, so they are only good while its bank is loaded. A
  // name that several records share counts once.
  std::set<std::string_view> names;
  ForEachRecord(layout.Root(), [&](const SpriteAnimRecord& record) {
    const bool isNode = record.Images() && record.Images()->count == 0;
    if (record.name && *record.name && isNode == areNodes) names.insert(record.name.get());
  });
  return names;
}

/// Those of the names that the title's data have there, the last one first. Texts whose place is known belong to other
/// code.
std::vector<std::string> InOrderOfUse(const std::set<std::string_view>& names, AddressRange place) {
  std::map<std::string_view, uint32_t> places;
  ForEachText({DataAddress(place.first), DataAddress(place.last)}, [&](std::string_view text) {
    // Only whole texts match. If one occurs several times, the first one met gives the address.
    if (names.contains(text) && !IsKnown(text.data())) places.emplace(text, GuestAddress(text.data()));
  });
  std::vector<std::pair<uint32_t, std::string>> sorted;
  for (const auto& [name, address] : places) sorted.emplace_back(address, name);
  // Highest address first: of texts at 0x40 and 0x80, the one at 0x80 is taken as the first used.
  std::ranges::sort(sorted, std::greater());
  // Names spread wider than one routine would have them are a chance match, so none are returned.
  // A distance of exactly 1024 still passes.
  if (sorted.empty() || sorted.front().first - sorted.back().first > kFarthest) return {};
  std::vector<std::string> found;
  for (auto& [address, name] : sorted) found.push_back(std::move(name));
  return found;
}

/// Whether every layout has such a label.
bool IsCommon(std::string_view label) {
  return std::ranges::any_of(
      std::initializer_list<SpriteSegment>{kSpriteOpening, kSpriteIdle, kSpriteClosing},
      [=](const SpriteSegment& segment) { return label == segment.start || label == segment.end; });
}

/// Those in its group are an animation's own, too.
bool HasOwnLabels(const SpriteAnimRecord& record) {
  const auto isOwn = [](const SpriteFrameLabel& label) { return label.name && !IsCommon(label.name.get()); };
  const SpriteAnimList* const group = record.Group();
  return std::ranges::any_of(record.Labels(), isOwn) || (group && std::ranges::any_of(group->Records(), HasOwnLabels));
}

std::vector<std::string> LabelledAnimations(const SpriteLayout& layout) {
  std::vector<std::string> names;
  // Needs a layout with a root, which FindAll checks first. Only the outermost animations are
  // named; a label deeper inside counts for the one that holds it.
  for (const SpriteAnimRecord& record : layout.Root()->Records()) {
    if (record.name && HasOwnLabels(record)) names.emplace_back(record.name);
  }
  return names;
}

std::vector<std::string> LabelsInOrder(const SpriteLayout& layout) {
  std::map<std::string, float> frames;
  ForEachRecord(layout.Root(), [&](const SpriteAnimRecord& record) {
    for (const SpriteFrameLabel& label : record.Labels()) {
      // A label that several animations have keeps the frame of the first one met.
      if (label.name && !IsCommon(label.name.get())) frames.emplace(label.name.get(), label.frame);
    }
  });
  std::vector<std::string> labels;
  for (const auto& [name, frame] : frames) labels.push_back(name);
  // The names come from the map in alphabetical order, and the stable sort leaves them so where
  // frames are equal.
  std::ranges::stable_sort(labels, {}, [&](const std::string& name) { return frames[name]; });
  return labels;
}

}  // namespace

SpriteNames::SpriteNames(uint32_t layout, Kind kind, std::initializer_list<const char*> names, AddressRange place,
                         std::span<const Ptr<const char>> others)
    : layout_(layout), kind_(kind), names_(names.begin(), names.end()), place_(place), others_(others) {
  Lists().push_back(this);
}

std::vector<std::string> SpriteNames::FindAll() const {
  const SpriteLayout* const layout = SpriteBankGetLayout(layout_);
  if (!layout || !layout->Root()) return {};
  std::set<std::string_view> parts = NamesOf(*layout, kind_ == NodesInCode);
  // Names that a table refers to would otherwise be counted as names used by the routine.
  for (const char* const other : others_) {
    if (other) parts.erase(other);
  }
  std::vector<std::string> names = kind_ == LabelsInTime ? LabelsInOrder(*layout)
                                   : kind_ == Labelled   ? LabelledAnimations(*layout)
                                                         : InOrderOfUse(parts, place_);
  const std::string what = fmt::format("names of layout 0x{:X}", layout_);
  // With one name too many or too few, nothing tells which one is off, and every later pair could
  // be wrong. So three sought and two there give none at all.
  if (names.size() == names_.size()) {
    LogFound(what, fmt::format("{}", fmt::join(names, ", ")));
    return names;
  }
  LogMissing(what, fmt::format("{} are sought, and {} there", names_.size(), names.size()));
  return {};
}

const char* SpriteNames::Find(uint32_t layout, Kind kind, const char* name) {
  for (SpriteNames* const list : Lists()) {
    if (list->layout_ != layout || list->kind_ != kind) continue;
    const auto place = size_t(std::ranges::find(list->names_, name) - list->names_.begin());
    // Several lists may exist for the same layout and kind, so a name that this one lacks may be
    // in a later one.
    if (place == list->names_.size()) continue;
    // The search runs once for each list and its result stays, even an empty one. So the bank has
    // to be loaded by the first request.
    if (!std::exchange(list->isSought_, true)) list->namesInLayout_ = list->FindAll();
    // The place is in range, as a result that isn't empty has as many names as names_. The text
    // belongs to the list and lives as long as it does.
    if (!list->namesInLayout_.empty()) return list->namesInLayout_[place].c_str();
  }
  return nullptr;
}

}  // namespace title
