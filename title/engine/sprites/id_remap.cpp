#include "title/engine/sprites/id_remap.h"

#include <algorithm>
#include <array>

#include "title/engine/core/guest.h"

namespace title {
namespace {

struct IdPair {
  u32 id, otherId;
};

const Constant<std::array<IdPair, 3>> kOtherIds{0x8201ED28,
                                                {{{0x70002, 0x70002}, {0x40002, 0x40002}, {0x20022, 0x20022}}}};

int32_t variant = 0;

}  // namespace

int32_t GameRecordGetVariant() { return variant; }
void GameRecordSetVariant(int32_t newVariant) { variant = newVariant; }

uint32_t IdRemap(uint32_t id) {
  if (variant == 0) return id;
  const auto pair =
      std::find_if(kOtherIds->begin(), kOtherIds->end(), [=](const IdPair& candidate) { return candidate.id == id; });
  return pair == kOtherIds->end() ? id : +pair->otherId;
}

}  // namespace title
