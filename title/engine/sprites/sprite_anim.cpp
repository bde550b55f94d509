/*
 * Plays the animations of sprite layouts: it binds a sprite to a layout, chooses an animation and
 * a segment of its time by name, and moves the frame on. SpriteAnimBind comes first, as it sets
 * the data, the parts and the active flag that the later calls rely on. Then SpriteAnimSetAnim and
 * the SpriteAnimPlaySegment functions change what plays, and through Restart each turns labels
 * into a range of frames. SpriteAnimUpdate advances the frame within that range and ends or
 * repeats it. Sprites point into their layout's data, so that must stay in memory while they use
 * it.
 */
#include "title/engine/sprites/sprite_anim.h"

#include <algorithm>
#include <cstring>
#include <set>
#include <utility>

#include "runtime/app/log.h"
#include "runtime/guest/image.h"
#include "title/engine/sprites/sprite_banks.h"
#include "title/engine/sprites/sprite_names.h"
#include "title/engine/sprites/sprite_object.h"

namespace title {
namespace {

constexpr size_t kUsualNodes = 64;

// Asks for this one flag, while SpriteAnimIsActive is content with any.
bool IsActive(const SpriteAnim* sprite) { return sprite && sprite->flags & kSpriteActive; }

bool HasName(const char* own, const char* name) { return own && name && std::strcmp(own, name) == 0; }

const SpriteAnimRecord* FindAnimation(const SpriteAnim& sprite, const char* name) {
  if (!sprite.data || !name) return nullptr;
  // The name as given comes first. Only if the layout lacks it is it looked up in SpriteNames,
  // which may know what this layout calls the same part.
  if (const SpriteAnimRecord* const animation = sprite.data->Root()->Find(name)) return animation;
  for (const SpriteNames::Kind kind : {SpriteNames::InCode, SpriteNames::Labelled}) {
    const char* const nameInLayout = SpriteNames::Find(sprite.layout, kind, name);
    if (nameInLayout) return sprite.data->Root()->Find(nameInLayout);
  }
  return nullptr;
}

/// Whether the program has the name, not the title's data. Layouts of a player's game may lack such parts.
bool IsBuiltIn(const char* name) {
  const std::span<const uint8_t> data = guest::LoadedImage();
  const auto* const place = reinterpret_cast<const uint8_t*>(name);
  // Decided by the address, not by the text: a name outside the loaded image belongs to the
  // program. Without an image the answer is false.
  return name && !data.empty() && (place < data.data() || place >= data.data() + data.size());
}

/// Once for each layout.
void ReportUnknownNames(uint32_t layout) {
  static std::set<uint32_t> reported;
  if (reported.insert(layout).second) rex::Log("title").warn("The parts of layout 0x{:X} have other names", layout);
}

const SpriteFrameLabel* FindLabel(std::span<const SpriteFrameLabel> labels, const char* name) {
  const auto label =
      std::ranges::find_if(labels, [name](const auto& candidate) { return HasName(candidate.name, name); });
  return label == labels.end() ? nullptr : &*label;
}
/// An animation's own labels come before those in its group.
const SpriteFrameLabel* FindLabel(const SpriteAnimList* list, const char* name) {
  if (!list) return nullptr;
  // Goes depth first: a record's labels and its whole group come before the next record, so of
  // several labels with one name the first on this path is found.
  for (const SpriteAnimRecord& record : list->Records()) {
    if (const SpriteFrameLabel* label = FindLabel(record.Labels(), name)) return label;
    if (const SpriteFrameLabel* label = FindLabel(record.Group(), name)) return label;
  }
  return nullptr;
}
/// For the animation that plays, those in its group come first.
const SpriteFrameLabel* FindLabel(const SpriteAnim& sprite, const char* name) {
  if (!sprite.data) return nullptr;
  // Without a chosen animation the whole layout is searched.
  if (!sprite.animation) return FindLabel(sprite.data->Root(), name);
  const SpriteFrameLabel* label = FindLabel(sprite.animation->Group(), name);
  return label ? label : FindLabel(sprite.animation->Labels(), name);
}

/// To the start of the segment.
void Restart(SpriteAnim& sprite) {
  float start = 0, end = 0;
  if (sprite.animation) {
    start = sprite.animation->start;
    end = sprite.animation->end;
  } else if (sprite.data) {
    start = sprite.data->start;
    end = sprite.data->end;
  }
  // A label comes before the animation's own range, and that before the layout's.
  sprite.segmentStart = sprite.start ? +sprite.start->frame : start;
  // The end is the first frame that no longer belongs to the segment. Labels at 10 and 30 play the
  // frames from 10 to 29.
  sprite.segmentEnd = (sprite.end ? +sprite.end->frame : end) - 1;
  sprite.frame = sprite.segmentStart;
}

/// Names that are left out leave their labels as they are.
void SetLabels(const SpriteAnim& sprite, const SpriteSegment& segment, const SpriteFrameLabel*& start,
               const SpriteFrameLabel*& end) {
  const auto find = [&sprite](const char* name) {
    const SpriteFrameLabel* const label = FindLabel(sprite, name);
    const char* const nameInLayout =
        label ? nullptr : SpriteNames::Find(sprite.layout, SpriteNames::LabelsInTime, name);
    return nameInLayout ? FindLabel(sprite, nameInLayout) : label;
  };
  // A name that is given but not found makes the label null, and Restart then falls back to the
  // range of the animation or layout.
  if (segment.start) start = find(segment.start);
  if (segment.end) end = find(segment.end);
}

bool SetFlag(SpriteAnim* sprite, SpriteFlag flag, bool on) {
  if (sprite) sprite->flags = on ? sprite->flags | flag : sprite->flags & ~flag;
  return sprite;
}

/// For each animation one, from the lowest to the topmost.
void AddParts(const SpriteAnimList& list, Vector<SpritePart>& parts) {
  const std::span records = list.Records();
  // Backwards, because the records have the topmost first.
  for (auto record = records.rbegin(); record != records.rend(); ++record) {
    // An index, not a reference: the parts that the recursion adds can move the vector's elements.
    const size_t place = parts.size();
    parts.push_back({&*record});
    if (const SpriteAnimList* group = record->Group()) AddParts(*group, parts);
    // Counts the parts at all depths below this one. An animation whose group has two simple ones
    // is followed by both and gets 2, so FindParts returns a span of 3.
    parts[place].inside = parts.size() - place - 1;
  }
}

/// The part with this name and all parts in it; without a name all of the sprite's.
std::span<SpritePart> FindParts(SpriteAnim* sprite, const char* name) {
  if (!sprite) return {};
  if (!name) return sprite->parts;
  // An unknown name gives a null record. No part has that, so the span is empty and the callers'
  // loops do nothing.
  SpritePart* part = SpritePartFindByAnim(*sprite, FindAnimation(*sprite, name));
  return {part, part ? part->inside + 1 : 0};
}

}  // namespace

// The pointer leads into sprite.parts, so it holds until the sprite is bound again or cleared.
SpritePart* SpritePartFindByAnim(SpriteAnim& sprite, const SpriteAnimRecord* record) {
  const auto part = std::ranges::find(sprite.parts, record, &SpritePart::record);
  return part == sprite.parts.end() ? nullptr : &*part;
}

void SpriteAnimCreate(Ptr<SpriteAnim>& sprite) {
  // A sprite that exists is used again, so a setup can be repeated on the same pointer.
  if (sprite) return;
  sprite = MemNew<SpriteAnim>();
  sprite->nodes.reserve(kUsualNodes);
}

void SpriteAnimBind(SpriteAnim& sprite, const SpriteDesc& description, const SpriteLayout* layout) {
  const SpriteAnimList* root = layout ? layout->Root() : nullptr;
  sprite.data = root ? layout : nullptr;
  // Without a usable layout just its number is kept. The sprite still becomes active, but has no
  // data and no parts.
  static_cast<SpriteDesc&>(sprite) = root ? description : SpriteDesc{.layout = description.layout};
  // The state flags of the description don't count: a newly bound sprite starts active and with no
  // other state.
  sprite.flags = (sprite.flags & ~kSpriteStateFlags) | kSpriteActive;
  sprite.nextStart = sprite.nextEnd = nullptr;
  sprite.isUnseen = false;
  sprite.nodes.clear();
  sprite.parts.clear();
  if (root) AddParts(*root, sprite.parts);
  // Comes last, as it reads the data, the animation and the labels that were set above.
  Restart(sprite);
}

void SpriteAnimSetup(Ptr<SpriteAnim>& sprite, const SpriteDesc& description) {
  SpriteAnimCreate(sprite);
  SpriteAnimBind(*sprite, description, SpriteBankGetLayout(description.layout));
}

void SpriteAnimCreateSimple(Ptr<SpriteAnim>& sprite, uint32_t layout, float layer) {
  SpriteAnimSetup(sprite, {.layout = layout, .layer = layer});
}
bool SpriteAnimCreateWithAnim(Ptr<SpriteAnim>& sprite, uint32_t layout, const char* animation, float layer) {
  SpriteAnimCreateSimple(sprite, layout, layer);
  return SpriteAnimSetAnim(sprite, animation);
}

void SpriteAnimDestroy(Ptr<SpriteAnim>& sprite) {
  MemDelete(sprite.get());
  sprite = nullptr;
}

// Keeps the object for another binding, unlike SpriteAnimDestroy. With its flags at 0 it is no
// longer updated, and choosing animations or segments fails.
void SpriteAnimClear(SpriteAnim* sprite) {
  if (!sprite) return;
  sprite->parts.clear();
  sprite->flags = 0;
}
bool SpriteAnimIsActive(const SpriteAnim* sprite) { return sprite && sprite->flags; }
bool SpriteAnimIsUnseen(const SpriteAnim* sprite) { return SpriteAnimIsActive(sprite) && sprite->isUnseen; }

// True means that the sprite is active, not that the name was found. An unknown name leaves no
// animation chosen, so the range of the whole layout plays. Labels from an earlier segment stay in
// force.
bool SpriteAnimSetAnim(SpriteAnim* sprite, const char* animation) {
  if (!IsActive(sprite)) return false;
  sprite->animation = FindAnimation(*sprite, animation);
  // Several animations at once are worse than none.
  sprite->isUnseen =
      !sprite->animation && IsBuiltIn(animation) && sprite->data && sprite->data->Root()->Records().size() > 1;
  if (sprite->isUnseen) ReportUnknownNames(sprite->layout);
  Restart(*sprite);
  return true;
}

bool SpriteAnimPlaySegment(SpriteAnim* sprite, const SpriteSegment& segment) {
  if (!IsActive(sprite)) return false;
  // Labels are searched in the animation that is chosen now, so SpriteAnimSetAnim has to come
  // before this.
  SetLabels(*sprite, segment, sprite->start, sprite->end);
  sprite->nextStart = sprite->nextEnd = nullptr;
  Restart(*sprite);
  return true;
}

bool SpriteAnimPlaySegmentThen(SpriteAnim* sprite, const SpriteSegment& segment, const SpriteSegment& next) {
  if (!IsActive(sprite)) return false;
  SetLabels(*sprite, segment, sprite->start, sprite->end);
  // The next labels wait until SpriteAnimUpdate reaches the end of the segment, and are taken up
  // there only if the sprite loops. Without that flag it finishes on the first segment.
  SetLabels(*sprite, next, sprite->nextStart, sprite->nextEnd);
  Restart(*sprite);
  return true;
}

bool SpriteAnimSetLoop(SpriteAnim* sprite, bool loops) { return SetFlag(sprite, kSpriteLoops, loops); }
bool SpriteAnimPause(SpriteAnim* sprite) { return SetFlag(sprite, kSpritePaused, true); }
bool SpriteAnimResume(SpriteAnim* sprite) { return SetFlag(sprite, kSpritePaused, false); }
// A missing sprite counts as finished, so waiting for it ends.
bool SpriteAnimIsFinished(const SpriteAnim* sprite) { return !sprite || sprite->flags & kSpriteFinished; }

float SpriteAnimGetFrame(const SpriteAnim* sprite) { return sprite ? sprite->frame : 0; }
bool SpriteAnimSetFrame(SpriteAnim* sprite, float frame) {
  // Not std::clamp, which demands ordered limits: labels on the same frame, such as 10 and 10,
  // give a segment from 10 to 9. The result is then its end, 9.
  if (sprite) sprite->frame = std::min(std::max(sprite->segmentStart, frame), sprite->segmentEnd);
  return sprite;
}
float SpriteAnimGetAlpha(const SpriteAnim* sprite) { return sprite ? sprite->opacity : 0; }
bool SpriteAnimSetAlpha(SpriteAnim* sprite, float alpha) {
  if (sprite) sprite->opacity = std::clamp(alpha, 0.f, 1.f);
  return sprite;
}
bool SpriteAnimSetLayer(SpriteAnim* sprite, float layer) {
  if (sprite) sprite->layer = layer;
  return sprite;
}
bool SpriteAnimSetPosition(SpriteAnim* sprite, const Vec3& position) {
  if (sprite) sprite->position = position;
  return sprite;
}

SpriteState SpriteAnimSaveState(const SpriteAnim* sprite) {
  return sprite ? static_cast<const SpriteState&>(*sprite) : SpriteState{};
}
bool SpriteAnimLoadState(SpriteAnim* sprite, const SpriteState& state) {
  if (!sprite) return false;
  // Copied before the state overwrites it. The layout, animation, labels and state flags stay the
  // sprite's own, as the saved ones may belong to other data.
  const SpriteDesc old = *sprite;
  static_cast<SpriteState&>(*sprite) = state;
  sprite->flags = (state.flags & ~kSpriteStateFlags) | (old.flags & kSpriteStateFlags);
  sprite->layout = old.layout;
  sprite->animation = old.animation;
  sprite->start = old.start;
  sprite->end = old.end;
  return true;
}

void SpriteAnimSetPartHidden(SpriteAnim* sprite, const char* name, bool hidden) {
  for (SpritePart& part : FindParts(sprite, name)) {
    part.isHidden = hidden;
    // The named part comes first in the span, and those inside it are left alone. Without a name
    // the loop runs through all parts.
    if (name) break;
  }
}
void SpriteAnimSetPartTreeHidden(SpriteAnim* sprite, const char* name, bool hidden) {
  for (SpritePart& part : FindParts(sprite, name)) part.isHidden = hidden;
}
void SpriteAnimSetPartFrame(SpriteAnim* sprite, const char* name, std::optional<float> frame) {
  for (SpritePart& part : FindParts(sprite, name)) {
    part.frame = frame;
    if (name) break;
  }
}

void SpriteAnimUpdate(SpriteAnim* sprite) {
  if (!IsActive(sprite)) return;
  // Set again below if the end is met once more, so the flag tells about the latest update.
  sprite->flags &= ~kSpriteFinished;
  // The flag doesn't turn the rate round. It decides which end of the segment counts as its end;
  // at the other one the frame is just held.
  const bool isBackwards = sprite->flags & kSpriteBackwards;
  if (!(sprite->flags & kSpritePaused)) sprite->frame += sprite->rate;
  // The end has to be passed: with a last frame of 29 and a rate of 1, 29 is still shown, and the
  // step to 30 is set back to 29 and ends the segment. Backwards, reaching the start is enough.
  if (sprite->frame > sprite->segmentEnd) {
    sprite->frame = sprite->segmentEnd;
    if (isBackwards) return;
  } else if (!(sprite->frame > sprite->segmentStart)) {
    sprite->frame = sprite->segmentStart;
    if (!isBackwards) return;
  } else {
    return;
  }

  if (!(sprite->flags & kSpriteLoops)) {
    sprite->flags |= kSpriteFinished;
    return;
  }
  // The exchange empties the waiting label, so it is taken up once and the new segment then
  // repeats. A label that isn't waiting leaves the current one in place.
  if (sprite->nextStart) sprite->start = std::exchange(sprite->nextStart, nullptr);
  if (sprite->nextEnd) sprite->end = std::exchange(sprite->nextEnd, nullptr);
  Restart(*sprite);
  // Restart has put the frame at the start, which is where a backward run ends.
  if (isBackwards) sprite->frame = sprite->segmentEnd;
}

}  // namespace title
