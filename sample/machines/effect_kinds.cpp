// What each kind of effect looks like, for the game.

#include "sample/sample.h"
#include "sample/tables.h"
#include "sample/writers/mesh_builder.h"
#include "title/engine/effects/effect_table.h"

namespace sample {
namespace {

using title::EffectKindParams, title::EffectKindRecord;

const EffectKindRecord* MakeKind(const EffectKindParams& kind) {
  // The record is filled in place and its address returned, so it belongs to the store of
  // AddRecord and not to the caller.
  auto& record = AddRecord<EffectKindRecord>();
  EffectKindWrite(kind, record);
  const auto* const strip = std::get_if<title::StripParams>(&kind.style);
  // Ribbons and sprites are done here and get neither a count nor lists of pictures. Strips that
  // aren't ribbons go on.
  if ((strip && strip->isRibbon) || std::holds_alternative<title::SpriteParams>(kind.style)) return &record;
  // Counts the first set alone; the second one has no count of its own here.
  record.pictureCount = kind.pictures.count;
  const title::EffectImages* const sets[] = {&kind.pictures, &kind.secondPictures};
  for (int set = 0; set < 2; ++set) {
    std::vector<guest::u32> list;
    for (int i = 0; i < sets[set]->count; ++i) list.push_back(uint32_t((*sets[set])[i]));
    // An empty set leaves its entry as the record had it.
    if (!list.empty()) record.pictureLists[set] = AddList(list);
  }
  return &record;
}

/// Addresses of the records.
template <class Kind>
void AddKinds(std::span<const Kind> kinds) {
  std::vector<guest::Ptr<const Kind>> records;
  // Each kind gets a list of one, and the table holds the addresses of these lists in the order of
  // the kinds.
  for (const Kind& kind : kinds) records.push_back(AddList(std::vector{kind}));
  AddTable(TablePlace::Bursts, std::span<const guest::Ptr<const Kind>>(records));
}

/// The routines of all kinds of effects, between others that aren't theirs.
std::vector<guest::u32> MakeRoutines() {
  // Each group from kUpdates to kSetups has five places, one for each style, so a sixth style
  // would run into the next group. Style 2 has its update at 14, its draw at 19, its sorted draw
  // at 24 and its setup at 29.
  enum { kWriters, kUpdates = 12, kDraws = 17, kSortedDraws = 22, kSetups = 27, kEmit = 32, kEmitGated };
  const auto at = [](size_t routine) -> guest::u32 { return AddressOf(CodeOf::Effects, routine); };
  std::vector<guest::u32> words;
  for (size_t writer = kWriters; writer < kUpdates; ++writer) words.push_back(at(writer));
  for (int i = 0; i < title::kEffectKinds; ++i) {
    const EffectKindParams& kind = title::EffectStandIn(i);
    const size_t style = kind.style.index();
    const guest::u32 emit = at(kind.isGated ? kEmitGated : kEmit);
    // Six words for a kind, with emit both first and last. The sorted draw comes before the plain
    // one here, although its number is higher.
    words.insert(words.end(), {emit, at(kUpdates + style), at(kSortedDraws + style), at(kDraws + style), 0, emit});
  }
  // The setups aren't among the six words; they follow after those of the last kind, one each.
  for (int i = 0; i < title::kEffectKinds; ++i) words.push_back(at(kSetups + title::EffectStandIn(i).style.index()));
  return words;
}

/// With angles in half turns, as the title's data have them.
std::vector<title::ImpactKind> MakeImpacts() {
  const std::span<const title::ImpactKind> standIns = title::ImpactStandIns();
  // A copy, because the angles are changed below while the originals are shared and constant.
  std::vector<title::ImpactKind> impacts(standIns.begin(), standIns.end());
  // A quarter of the circle becomes 0.5.
  for (title::ImpactKind& impact : impacts) impact.spreadAngle /= kCircle / 2;
  return impacts;
}

const Step kEffectKinds{"effect kinds", [](Folder&) {
                          std::vector<guest::Ptr<const EffectKindRecord>> records;
                          for (int i = 0; i < title::kEffectKinds; ++i) {
                            records.push_back(MakeKind(title::EffectStandIn(i)));
                          }
                          AddTable(TablePlace::Effects, std::span<const guest::Ptr<const EffectKindRecord>>(records));
                          // The vector is a temporary that lasts until the end of this statement,
                          // so AddTable has to be done with it by then. The same goes for the
                          // impacts below.
                          AddTable(TablePlace::Effects, std::span<const guest::u32>(MakeRoutines()));
                          AddKinds(std::span<const title::ImpactKind>(MakeImpacts()));
                          AddKinds(title::AttachStandIns());
                        }};

}  // namespace
}  // namespace sample
