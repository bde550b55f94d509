// Finds the kinds of effects in the title's data, where neither their address nor their styles are known.
#include <algorithm>
#include <array>
#include <map>
#include <numeric>
#include <set>

#include "title/engine/effects/effect_table.h"
#include "title/engine/found/found_table.h"
#include "title/engine/found/guess.h"

namespace title {
namespace {

constexpr size_t kStyles = std::variant_size_v<decltype(EffectKindParams::style)>;

// A row needs code for create, update and feed, while the two draw routines may be 0.
bool IsRoutines(const EffectRoutines& row) {
  const auto isCodeOrNone = [](uint32_t address) { return !address || IsCode(address); };
  return IsCode(row.create) && IsCode(row.update) && IsCode(row.feed) && isCodeOrNone(row.drawSorted) &&
         isCodeOrNone(row.draw);
}
/// Null when it can't be read.
const EffectKindRecord* RecordAt(const Ptr<const EffectKindRecord>& row) {
  constexpr int kMostPictures = 256;
  const EffectKindRecord* const kind = EffectRecordAt(row);
  return kind && kind->pictureCount <= kMostPictures ? kind : nullptr;
}
bool IsKind(const Ptr<const EffectKindRecord>& row) {
  const EffectKindRecord* const kind = RecordAt(row);
  // The negated comparison also refuses a lifetime that is NaN.
  if (!kind || !(kind->lifetime > 0) || !IsSensible(kind->lifetime) || !IsSensible(kind->spread[0]) ||
      !IsSensible(kind->spread[1]) || !IsSensible(kind->emissionTime) || kind->pictureCount < 0) {
    return false;
  }
  // A list without an address is fine. Any other must be readable for pictureCount entries, each
  // of them a picture or kNoImage.
  return std::ranges::all_of(kind->pictureLists, [&](const Ptr<const u32>& list) {
    const u32* const pictures = list.Address() ? DataAt(list, kind->pictureCount) : nullptr;
    const auto isPicture = [](uint32_t id) { return id == uint32_t(kNoImage) || IsPictureId(id); };
    return !list.Address() || (pictures && std::all_of(pictures, pictures + kind->pictureCount, isPicture));
  });
}
/// Tells the table from routines beside it: each style has its update, and few routines make or feed all effects.
int OddnessOf(std::span<const EffectRoutines> rows) {
  std::set<uint32_t> updates, emissions;
  for (const EffectRoutines& row : rows) {
    updates.insert(row.update);
    emissions.insert({row.create, row.feed});
  }
  constexpr int kMostEmissions = 2 * kEffectKinds;
  // A row adds at most two emission addresses, so their number can't exceed kMostEmissions. One
  // update too many or too few thus weighs at least as much as all emissions together, which
  // mainly decide between tables with equally fitting updates.
  return kMostEmissions * std::abs(int(updates.size()) - int(kStyles)) + int(emissions.size());
}
const FoundTable<EffectRoutines> kRoutines{{.name = "effects' routines",
                                            .rows = kEffectKinds,
                                            .fits = IsRoutines,
                                            .near = kEffectTables,
                                            .oddness = OddnessOf}};

/// How many numbers are such as a record of this style has.
int Likeness(const EffectKindRecord& record, size_t style) {
  const EffectKindParams kind = EffectKindRead(record, style);
  const ParticleGrowth& growth = kind.growth;
  int likeness = 0;
  likeness += growth.size > 0 && growth.size < 1e5f;
  likeness += growth.alpha >= 0 && growth.alpha <= 512;
  likeness += 2 * (growth.ends[0] >= 0 && growth.ends[0] <= growth.ends[1] && growth.ends[1] <= growth.ends[2] &&
                   growth.ends[2] < 1e5f);
  for (int i = 0; i < 3; ++i) {
    likeness += IsSensible(growth.sizeRates[i]) && std::abs(growth.sizeRates[i]) < 1e4f;
    likeness += IsSensible(growth.alphaRates[i]) && std::abs(growth.alphaRates[i]) <= 512;
  }
  likeness += IsSensible(kind.nearFade) && kind.nearFade >= 0;
  likeness += 2 * (kind.limit > 0 && kind.limit <= 4096);
  return likeness;
}

/// The routines don't tell which style they belong to. Of all ways to name them, the likeliest.
struct Styles {
  std::map<uint32_t, size_t> names;  ///< by their updates
  int likeness = -1;
};
// Adds up the likeness of the records that share an update routine, for each style, then tries
// every assignment of different styles to the routines. Both spans are read with the same index,
// so they must be in the same order of kinds and routines must be no shorter than records.
Styles NameStyles(std::span<const Ptr<const EffectKindRecord>> records, std::span<const EffectRoutines> routines) {
  std::map<uint32_t, std::array<int, kStyles>> likeness;
  for (size_t i = 0; i < records.size(); ++i) {
    if (!IsKind(records[i]) || !IsCode(routines[i].update)) continue;
    auto& sums = likeness[routines[i].update];
    for (size_t style = 0; style < kStyles; ++style) sums[style] += Likeness(*records[i], style);
  }
  Styles best;
  // With more routines than styles, no assignment could give each its own. The likeness stays -1,
  // below that of any real assignment.
  if (likeness.size() > kStyles) return best;
  std::array<size_t, kStyles> styles;
  // next_permutation reaches all orders only when it starts from the sorted one.
  std::iota(styles.begin(), styles.end(), 0);
  do {
    int sum = 0;
    size_t next = 0;
    std::map<uint32_t, size_t> names;
    for (const auto& [update, sums] : likeness) {
      sum += sums[styles[next]];
      names[update] = styles[next++];
    }
    // Among equal sums the first one found stays. As best starts at -1, even a sum of 0 is taken.
    if (sum > best.likeness) best = {std::move(names), sum};
  } while (std::ranges::next_permutation(styles).found);
  return best;
}

/// Tells the table from other records' addresses right before it: then most kinds have another one's routines.
int UnlikenessOf(std::span<const Ptr<const EffectKindRecord>> records) {
  const std::span<const EffectRoutines> routines = kRoutines.Rows();
  // The sign is turned because a higher likeness means a less odd table. Without routines there is
  // nothing to compare, and every candidate gets 0.
  return routines.empty() ? 0 : -NameStyles(records, routines).likeness;
}
const FoundTable<Ptr<const EffectKindRecord>> kRecords{
    {.name = "effects", .rows = kEffectKinds, .fits = IsKind, .near = kEffectTables, .oddness = UnlikenessOf}};

struct Kinds {
  std::array<EffectKindParams, kEffectKinds> rows;
  float fullAlpha = kOpaque;
};

/// The opaque alpha isn't stored anywhere: several kinds start with it, and none starts above it.
float FindFullAlpha(const Kinds& kinds) {
  constexpr float kPercent = 100;
  const auto isAbove = [](const EffectKindParams& kind) { return kind.growth.alpha > kPercent; };
  const auto isFull = [](const EffectKindParams& kind) { return kind.growth.alpha == kPercent; };
  // One kind at exactly 100 could be chance, so at least two are needed, and a single alpha above
  // 100 rules percent out.
  const bool isPercent = std::ranges::none_of(kinds.rows, isAbove) && std::ranges::count_if(kinds.rows, isFull) > 1;
  return Guess("the opaque alpha of effects", isPercent ? kPercent : kOpaque);
}
// The rates and the smoke's lowest alpha are in the same unit as the alpha. Scaled together they
// keep their timing: 100 falling by 10 and 200 falling by 20 both reach 0 after 10 steps.
void ScaleAlpha(EffectKindParams& kind, float factor) {
  kind.growth.alpha *= factor;
  for (float& rate : kind.growth.alphaRates) rate *= factor;
  if (auto* const smoke = std::get_if<SmokeParams>(&kind.style)) {
    smoke->fadeRate *= factor;
    smoke->lowestAlpha *= factor;
  }
}

// Joins both tables into kinds with known styles. A kind whose record or style can't be had keeps
// the row that shows nothing, so callers always get a full set.
Kinds ReadKinds() {
  constexpr int32_t kMostQuads = 10 * kEffectParticles;
  Kinds kinds;
  kinds.rows.fill({.lifetime = 1, .growth = {.alpha = 0}, .limit = 0});  // shows nothing
  const auto records = kRecords.Rows();
  const auto routines = kRoutines.Rows();
  if (records.empty() || routines.empty()) return kinds;
  const std::map<uint32_t, size_t> styles = NameStyles(records, routines).names;
  const uint32_t gated = routines[kEffectTorch].feed;  // the owner of a torch tells it when to pause
  for (size_t i = 0; i < kinds.rows.size(); ++i) {
    const auto style = styles.find(routines[i].update);
    const EffectKindRecord* const record = RecordAt(records[i]);
    if (style == styles.end() || !record) continue;
    EffectKindParams& kind = kinds.rows[i];
    kind = EffectKindRead(*record, style->second);
    kind.limit = std::min(kind.limit, kMostQuads);
    kind.isGated = routines[i].feed == gated;
    // Such a kind shares the torch's feed but is created by another routine than that feed.
    kind.startsAnyway = kind.isGated && routines[i].create != gated;
  }
  kinds.fullAlpha = FindFullAlpha(kinds);
  // Runs after FindFullAlpha, which must see the alphas as they are stored. Afterwards kOpaque is
  // opaque for all kinds.
  for (EffectKindParams& kind : kinds.rows) ScaleAlpha(kind, kOpaque / kinds.fullAlpha);
  return kinds;
}
const Kinds& FoundKinds() {
  // Read once, at the first call, so later changes to the data have no effect and references to
  // the rows stay valid.
  static const Kinds kinds = ReadKinds();
  return kinds;
}

}  // namespace

// The kind isn't checked against the table's size, so it must be from 0 to kEffectKinds - 1.
// FoundKinds is only reached with a game loaded, as it keeps what it reads first.
const EffectKindParams& EffectGetKind(int32_t kind) {
  return IsGameLoaded() ? FoundKinds().rows[size_t(kind)] : EffectStandIn(kind);
}
float EffectGetFullAlpha() { return IsGameLoaded() ? FoundKinds().fullAlpha : kOpaque; }

}  // namespace title
