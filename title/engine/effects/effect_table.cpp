/*
 * Converts kinds of effects between the title's records, with numbers at fixed byte offsets, and
 * EffectKindParams. CopyAll and the CopyStyle overloads pair each offset with a field, and the
 * functor they are given, FromRecord or ToRecord, decides which way the value goes. The caller
 * names the style when reading, and it has to be set before anything is copied, because one offset
 * means different things in different styles. What a plain copy can't express, such as a flag that
 * switches a number off, EffectKindRead and EffectKindWrite settle afterwards.
 */
#include "title/engine/effects/effect_table.h"

#include <algorithm>
#include <utility>

#include "title/engine/found/title_data.h"

namespace title {
namespace {

constexpr size_t kStyles = std::variant_size_v<decltype(EffectKindParams::style)>;
enum Flag : uint32_t {
  kFalls = 0x1,
  kHasDrag = 0x2,
  kInViewSpace = 0x4,
  kJitters = 0x8,
  kRandomSize = 0x10,
  kRandomAngle = 0x20,  ///< and spin
  kQuads = 0x40,
  kSorted = 0x100,
  kTrailFlies = 0x80000000,
};
constexpr int kShapeShift = 9;
// The spacing of trails. Records have a later one too, and the age from which on it would hold, but ages stay 0.
constexpr int kSpacing = 156, kLaterSpacing = 108, kLaterSpacingFrom = 152;
constexpr uint32_t kIsSet = 0x80000000;  ///< in a word of its own

/// Copies the numbers of a record, by their offsets.
struct FromRecord {
  const EffectKindRecord& record;

  template <class T>
  const Big<T>& At(int offset) const {
    return *reinterpret_cast<const Big<T>*>(reinterpret_cast<const char*>(&record) + offset);
  }
  // The type of the field picks the overload, so changing a field between float and int32_t also
  // changes how its four bytes are read.
  void operator()(int offset, float& value) const { value = At<float>(offset); }
  void operator()(int offset, int32_t& value) const { value = At<int32_t>(offset); }
  void Bit(int offset, uint32_t bit, bool& value) const { value = At<uint32_t>(offset) & bit; }
};
struct ToRecord {
  EffectKindRecord& record;

  template <class T>
  Big<T>& At(int offset) const {
    return *reinterpret_cast<Big<T>*>(reinterpret_cast<char*>(&record) + offset);
  }
  void operator()(int offset, float value) const { At<float>(offset) = value; }
  void operator()(int offset, int32_t value) const { At<int32_t>(offset) = value; }
  // Only sets bits and never clears one, so the record has to be zero before the copy.
  void Bit(int offset, uint32_t bit, bool value) const {
    if (value) At<uint32_t>(offset) |= bit;
  }
};

// Where each style has its numbers. The same lists serve both directions.

template <class Copy>
void CopyThree(const Copy& copy, int offset, float (&values)[3]) {
  for (int i = 0; i < 3; ++i) copy(offset + 4 * i, values[i]);
}
template <class Copy>
void CopyColor(const Copy& copy, int offset, Vec3& color) {
  float parts[3] = {color.x, color.y, color.z};
  CopyThree(copy, offset, parts);
  color = {parts[0], parts[1], parts[2]};
}
template <class Copy>
void CopyColors(const Copy& copy, int first, int second, int third, ParticleColors& colors) {
  CopyColor(copy, first, colors.colors[0]);
  CopyColor(copy, second, colors.colors[1]);
  CopyColor(copy, third, colors.colors[2]);
  // A time follows directly behind the 12 bytes of its color: for smoke, the color at 208 has its
  // time at 220.
  copy(first + 12, colors.times[0]);
  copy(second + 12, colors.times[1]);
}
/// Two colors, and a tint that is added to both.
template <class Copy>
void CopyTinted(const Copy& copy, int first, int tint, Vec3 (&colors)[2]) {
  // When reading, the tint ends up in both colors. When writing, it is still zero here, so the
  // record gets a zero tint beside colors that already contain it, and reading them again adds
  // nothing twice.
  Vec3 added{};
  CopyColor(copy, tint, added);
  for (int i = 0; i < 2; ++i) {
    CopyColor(copy, first + 16 * i, colors[i]);
    colors[i] += added;
  }
}
template <class Copy>
void CopyGrowth(const Copy& copy, int size, int alpha, int ends, int alphaRates, ParticleGrowth& growth) {
  copy(size, growth.size);
  copy(alpha, growth.alpha);
  CopyThree(copy, ends, growth.ends);
  // The size rates follow the ends directly, but the alpha rates need an offset of their own:
  // shapes have size rates from 128, then height rates from 140, and alpha rates only from 152.
  CopyThree(copy, ends + 12, growth.sizeRates);
  CopyThree(copy, alphaRates, growth.alphaRates);
}

template <class Copy>
void CopyStyle(const Copy& copy, EffectKindParams& kind, SmokeParams& style) {
  CopyGrowth(copy, 200, 204, 244, 268, kind.growth);
  copy(304, kind.nearFade);
  copy(112, kind.limit);
  CopyColors(copy, 208, 224, 324, style.colors);
  copy(280, style.lowestFactor);
  copy(284, style.highestFactor);
  copy(164, style.fadeRate);
  copy(104, style.thinning);
  copy(kSpacing, style.spacing);
  copy(288, style.turnBetween);
  copy(292, style.lowestAlpha);
}

template <class Copy>
void CopyStyle(const Copy& copy, EffectKindParams& kind, StripParams& style) {
  CopyGrowth(copy, 104, 108, 160, 184, kind.growth);
  copy(196, kind.nearFade);
  copy(204, kind.limit);
  CopyTinted(copy, 112, 144, style.colors);
  copy(200, style.textureStart);
}

template <class Copy>
void CopyStyle(const Copy& copy, EffectKindParams& kind, SpriteParams& style) {
  CopyGrowth(copy, 108, 112, 116, 140, kind.growth);
  copy(152, kind.nearFade);
  copy(164, kind.limit);
  copy.Bit(104, kIsSet, style.isWave);
  copy(160, style.waveSpeed);
  copy(156, style.cornerReach);
}

template <class Copy>
void CopyStyle(const Copy& copy, EffectKindParams& kind, SparkParams& style) {
  CopyGrowth(copy, 104, 108, 112, 136, kind.growth);
  copy(212, kind.nearFade);
  copy(216, kind.limit);
  CopyTinted(copy, 164, 148, style.colors);
  copy(220, style.longestDelay);
  copy.Bit(0, kFalls, style.falls);
  copy(244, style.bounce);
  copy(232, style.trailSpeed);
  copy(236, style.segmentLength);
}

template <class Copy>
void CopyStyle(const Copy& copy, EffectKindParams& kind, ShapeParams& style) {
  CopyGrowth(copy, 104, 112, 116, 152, kind.growth);
  copy(228, kind.nearFade);
  copy(232, kind.limit);
  copy(108, style.height);
  CopyThree(copy, 140, style.heightRates);
  CopyColor(copy, 164, style.birthColor);
  CopyColors(copy, 180, 196, 212, style.colors);
  copy(236, style.spin);
  copy.Bit(0, kFalls, style.falls);
  copy(36, style.drag);
  copy(80, style.pictureRate);
}

template <class Copy>
void CopyAll(const Copy& copy, EffectKindParams& kind) {
  copy(32, kind.lifetime);
  copy.Bit(0, kInViewSpace, kind.isInViewSpace);
  copy.Bit(0, kRandomSize, kind.hasRandomSize);
  copy.Bit(0, kRandomAngle, kind.hasRandomAngle);
  copy.Bit(0, kSorted, kind.isSorted);
  // Picks the overload by the alternative that the kind holds at this point.
  std::visit([&](auto& style) { CopyStyle(copy, kind, style); }, kind.style);
}

// Turns a style that is known only at run time into the alternative with that index. An index out
// of range emplaces nothing, and the kind keeps the first alternative, SmokeParams.
template <size_t... i>
void SetStyle(EffectKindParams& kind, size_t style, std::index_sequence<i...>) {
  ((i == style ? void(kind.style.emplace<i>()) : void()), ...);
}

EffectImages PicturesOf(const EffectKindRecord& record, int set, bool areListed) {
  if (areListed) {
    const u32* const list = DataAt(record.pictureLists[set], record.pictureCount);
    return list ? EffectImages{kNoImage, record.pictureCount, list} : EffectImages{};
  }
  const auto picture = static_cast<int32_t>(+record.pictures[set]);
  return picture > 0 ? EffectImages{picture, 1} : EffectImages{};
}

/// How a kind makes new particles, and whether they start over.
void ReadEmission(EffectKindParams& kind, const EffectKindRecord& record) {
  const float time = record.emissionTime;
  // Sparks and shapes have no entry, so theirs is 0 and the flag has no effect on them.
  constexpr float kJitterOfStyles[kStyles] = {0.5f, 1, 1};
  kind.jitter = record.flags & kJitters ? kJitterOfStyles[kind.style.index()] : 0;
  if (std::holds_alternative<StripParams>(kind.style)) {
    // For strips a time of 0 is endless too, while for sprites 0 means starting over and only a
    // negative time is endless.
    kind.emissionTime = time <= 0 ? kForever : time;
  } else if (std::holds_alternative<SpriteParams>(kind.style)) {
    kind.emissionTime = time < 0 ? kForever : time;
    kind.startsOver = time == 0;
  } else {
    // Sparks and shapes start over at 0 or below; smoke never does. For all three emissionTime
    // keeps its default of 0.
    kind.startsOver = !std::holds_alternative<SmokeParams>(kind.style) && time <= 0;
  }
}
void WriteEmission(const EffectKindParams& kind, EffectKindRecord& record) {
  if (kind.jitter > 0) record.flags |= kJitters;
  if (kind.emissionTime == kForever) {
    record.emissionTime = -1;
  } else if (!kind.startsOver) {
    // At least 1, because 0 would read back as something else: a shape that doesn't start over has
    // emissionTime 0, and the 1 written here keeps it that way. A kind that starts over leaves the
    // record's 0 alone.
    record.emissionTime = std::max(kind.emissionTime, 1.f);
  }
}

}  // namespace

EffectKindParams EffectKindRead(const EffectKindRecord& record, size_t style) {
  EffectKindParams kind;
  SetStyle(kind, style, std::make_index_sequence<kStyles>());
  CopyAll(FromRecord{record}, kind);
  kind.spread = {record.spread[0], record.spread[1]};
  kind.drawFlags = record.drawFlags;
  kind.layer = int32_t(record.layer & 0xFF);
  // Sprites take the single picture numbers even if the record has a count.
  const bool areListed = record.pictureCount > 0 && !std::holds_alternative<SpriteParams>(kind.style);
  kind.pictures = PicturesOf(record, 0, areListed);
  kind.secondPictures = PicturesOf(record, 1, areListed);
  if (auto* const shape = std::get_if<ShapeParams>(&kind.style)) {
    // Two bits from bit 9 on: flags of 0x400 give 2, which is kUpright.
    shape->shape = static_cast<ShapeParams::Shape>(record.flags >> kShapeShift & 3);
    const uint32_t order = record.pictureOrder & 3;
    // The two bits can also hold 3, which Pictures has no name for; it counts as kRandom, like 1.
    shape->pictures = order == 3 ? ShapeParams::kRandom : static_cast<ShapeParams::Pictures>(order);
    // CopyStyle has taken drag and spin whatever the flags say, so they are dropped here when
    // their flag is missing.
    if (!(record.flags & kHasDrag)) shape->drag = 0;
    if (!(record.flags & kRandomAngle)) shape->spin = 0;
  }
  if (auto* const smoke = std::get_if<SmokeParams>(&kind.style)) {
    const FromRecord copy{record};
    // CopyStyle has read the spacing at 156. It stands only if the number at 152 is above 0;
    // otherwise the one at 108 replaces it.
    if (!(copy.At<float>(kLaterSpacingFrom) > 0)) copy(kLaterSpacing, smoke->spacing);
  }
  if (auto* const sparks = std::get_if<SparkParams>(&kind.style)) {
    // In SparkParams a zero switches a feature off, so the record's separate switches become zeros
    // here. EffectKindWrite derives the switches from the zeros again.
    if (!(FromRecord{record}.At<uint32_t>(240) & kIsSet)) sparks->bounce = 0;
    if (!(record.flags & kTrailFlies)) sparks->trailSpeed = 0;
    if (record.flags & kQuads) sparks->segmentLength = 0;
  }
  // Only ribbons have no list of pictures.
  if (auto* const strip = std::get_if<StripParams>(&kind.style)) strip->isRibbon = record.pictureCount <= 0;
  ReadEmission(kind, record);
  return kind;
}

void EffectKindWrite(const EffectKindParams& source, EffectKindRecord& record) {
  // The lists take the kind by non-const reference, even when they only write the record, so they
  // work on a copy.
  EffectKindParams kind = source;
  record = {};
  CopyAll(ToRecord{record}, kind);
  record.spread[0] = kind.spread.x;
  record.spread[1] = kind.spread.y;
  record.drawFlags = kind.drawFlags;
  record.layer = uint32_t(kind.layer);
  record.pictures[0] = uint32_t(kind.pictures.first);
  record.pictures[1] = uint32_t(kind.secondPictures.first);
  WriteEmission(kind, record);
  if (const auto* const shape = std::get_if<ShapeParams>(&kind.style)) {
    // Added to the bits that CopyAll has set, not assigned: kAcrossVelocity, 3, becomes 0x600 and
    // leaves kSorted, 0x100, as it is.
    record.flags |= uint32_t(shape->shape) << kShapeShift | (shape->drag != 0 ? +kHasDrag : 0u);
    record.pictureOrder = uint32_t(shape->pictures);
  }
  // A number above 0 here makes EffectKindRead keep the spacing at 156, where CopyStyle has just
  // written it. A lifetime of 60 does that.
  if (std::holds_alternative<SmokeParams>(kind.style)) ToRecord{record}.At<float>(kLaterSpacingFrom) = kind.lifetime;
  if (const auto* const sparks = std::get_if<SparkParams>(&kind.style)) {
    if (sparks->bounce != 0) ToRecord{record}.At<uint32_t>(240) = kIsSet;
    if (sparks->trailSpeed != 0) record.flags |= kTrailFlies;
    if (sparks->segmentLength == 0) record.flags |= kQuads;
  }
}

}  // namespace title
