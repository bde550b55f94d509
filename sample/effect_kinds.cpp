// What each kind of effect looks like, for the game.
#include <map>

#include "sample/sample.h"
#include "sample/tables.h"
#include "title/engine/effects/effect_table.h"
#include "title/title.h"

namespace sample {
namespace {

using title::EffectKindParams, title::EffectKindRecord, title::EffectRoutines;

// The lists of pictures are set after EffectKindWrite has filled the record, so that nothing
// written there replaces them.
const EffectKindRecord* MakeKind(const EffectKindParams& kind) {
  auto& record = AddRecord<EffectKindRecord>();
  EffectKindWrite(kind, record);
  // With one picture or none the record stays as EffectKindWrite left it, and secondPictures isn't
  // looked at.
  if (kind.pictures.count <= 1) return &record;
  record.pictureCount = kind.pictures.count;
  const title::EffectImages* const sets[] = {&kind.pictures, &kind.secondPictures};
  for (int set = 0; set < 2; ++set) {
    std::vector<guest::u32> list;
    for (int i = 0; i < sets[set]->count; ++i) list.push_back(uint32_t((*sets[set])[i]));
    // An empty second set adds no list and leaves its pointer as it was.
    if (!list.empty()) record.pictureLists[set] = AddList(list);
  }
  return &record;
}

/// Addresses of the records.
template <class Kind>
void AddKinds(std::span<const Kind> kinds) {
  std::vector<guest::Ptr<const Kind>> records;
  // Each kind becomes a list of one, because the table holds addresses and not the kinds
  // themselves.
  for (const Kind& kind : kinds) records.push_back(AddList(std::vector{kind}));
  AddTable(std::span<const guest::Ptr<const Kind>>(records));
}

const Step kEffectKinds{"effect kinds", [](Folder&) {
                          std::vector<guest::Ptr<const EffectKindRecord>> records;
                          std::vector<EffectRoutines> routines;
                          // Any place in the code does: the title only asks which kinds have the same.
                          const uint32_t code = title::kImageInfo.codeBase;
                          for (int i = 0; i < title::kEffectKinds; ++i) {
                            const EffectKindParams& kind = title::EffectStandIn(i);
                            records.push_back(MakeKind(kind));
                            // Kinds whose style is the same alternative get the same second
                            // address: code itself for index 0, code + 32 for index 2. Entry i
                            // belongs to entry i of records, so both lists have to grow together.
                            routines.push_back({code, code + 16 * uint32_t(kind.style.index()), code, code, 0, code});
                          }
                          AddTable(std::span<const guest::Ptr<const EffectKindRecord>>(records));
                          AddTable(std::span<const EffectRoutines>(routines));
                          AddKinds(title::ImpactStandIns());
                          AddKinds(title::AttachStandIns());
                        }};

}  // namespace
}  // namespace sample
