/*
 * Exchanges an id for its partner in a small table while a variant other than 0 is set, and
 * otherwise gives it back unchanged.
 */
#include "title/engine/sprites/id_remap.h"

#include <algorithm>
#include <array>

#include "title/engine/core/guest.h"
#include "title/engine/sprites/layouts.h"

namespace title {
namespace {

struct IdPair {
  u32 id, otherId;
};

const Constant<std::array<IdPair, 3>> kOtherIds{
    0x8201ED28,
    {{{kLayoutLesson, kLayoutLesson}, {kLayoutSelectPanels, kLayoutSelectPanels}, {kLayoutResults, kLayoutResults}}}};

int32_t variant = 0;

}  // namespace

int32_t GameRecordGetVariant() { return variant; }
void GameRecordSetVariant(int32_t newVariant) { variant = newVariant; }

uint32_t IdRemap(uint32_t id) {
  if (variant == 0) return id;
  const auto pair =
      std::find_if(kOtherIds->begin(), kOtherIds->end(), [=](const IdPair& candidate) { return candidate.id == id; });
  // Ids that the table lacks stay as they are. The plus makes a plain number of the stored u32, so
  // both branches have one type.
  return pair == kOtherIds->end() ? id : +pair->otherId;
}

}  // namespace title
