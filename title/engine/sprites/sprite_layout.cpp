/*
 * Checks a loaded file of layouts once, so that later code can walk its records without checks of
 * its own. The first pass follows the references of every layout; the second, only on an intact
 * file, makes sure that groups and links come to an end. The recursive Find relies on that, and
 * SpriteTrackEval on the key arrays having the sizes that were followed here.
 */
#include "title/engine/sprites/sprite_layout.h"

#include <cstring>

#include "title/engine/files/members.h"

namespace title {
namespace {

constexpr int kDeepest = 64;        ///< groups in groups, and links to links
constexpr int kMostParts = 100000;  ///< of a layout

/// The keys of all tracks in the record.
template <class Record>
void FollowKeys(LoadedFile& file, Record* record) {
  if (!record) return;
  ForEachMember(*record, [&file](auto& member) {
    if constexpr (std::is_same_v<decltype(member), SpriteTrack&>) {
      // One key is one float, while several take three each: 4 keys are 12 floats, 4 frames and 4
      // pairs. The 64-bit product can't overflow with a damaged count.
      file.Follow(member.keys, member.keyCount > 1 ? int64_t{3} * member.keyCount : +member.keyCount);
    }
  });
}

/// Whether a reference that can lead to several kinds of records leads to one of these.
template <class T>
bool LeadsTo(std::span<T> records, Ptr<void> reference) {
  // The subtraction is unsigned, so an address before the records becomes a huge offset and fails
  // the size check. For lists of 8 bytes, offset 16 is the third one and 12 is refused.
  const uint32_t offset = reference.Address() - GuestAddress(records.data());
  return !reference || (offset < records.size_bytes() && offset % sizeof(T) == 0);
}

void FollowLayout(LoadedFile& file, const SpriteLayout& layout) {
  FollowKeys(file, file.Follow(layout.scroll));
  const std::span lists = file.Follow(layout.lists, layout.listCount);
  const std::span imageSets = file.Follow(layout.imageSets, layout.imageSetCount);
  for (const SpriteImageSet& set : imageSets) file.Follow(set.images, set.count);
  // Goes through all lists instead of down the tree, so groups are followed without recursion
  // before it is known that the tree ends.
  for (const SpriteAnimList& list : lists) {
    for (const SpriteAnimRecord& record : file.Follow(list.records, list.count)) {
      file.Link(record.link);
      file.Follow(record.labels, record.labelCount);
      SpriteCurves* curves = file.Follow(record.curves);
      FollowKeys(file, curves);
      if (curves) FollowKeys(file, file.Follow(curves->depth));
      if (record.kind == kSpriteGroup) file.Require(LeadsTo(lists, record.content));
      if (record.kind == kSpriteImages) file.Require(LeadsTo(imageSets, record.content));
    }
  }
}

/// Takes the parts of the list from those that there is room for. False when there are too many: a group that holds
/// itself has no end.
bool FindRoom(const SpriteAnimList& list, int& room, int depth = 0) {
  // The root has depth 0, so 64 lists inside each other pass and one more fails.
  if (depth == kDeepest) return false;
  for (const SpriteAnimRecord& record : list.Records()) {
    int links = 0;
    for (const SpriteAnimRecord* link = record.link; link; link = link->link) {
      // Ends a chain that leads back to itself; 63 links pass.
      if (++links == kDeepest) return false;
    }
    const SpriteAnimList* group = record.Group();
    // The room is shared by the whole tree, so a list that two groups hold is counted twice, as it
    // is walked twice.
    if (--room < 0 || (group && !FindRoom(*group, room, depth + 1))) return false;
  }
  return true;
}

}  // namespace

const SpriteAnimRecord* SpriteAnimList::Find(const char* name) const {
  for (const SpriteAnimRecord& record : Records()) {
    // A group's content is searched before the group's next neighbour, so of several equal names
    // the first in this order wins.
    if (record.name && std::strcmp(record.name, name) == 0) return &record;
    const SpriteAnimList* const group = record.Group();
    if (const SpriteAnimRecord* const inside = group ? group->Find(name) : nullptr) return inside;
  }
  return nullptr;
}

std::optional<SpriteLayouts> SpriteLayoutsConvert(LoadedFile& file) {
  const std::span layouts = file.FollowList(file.Start<Ptr<SpriteLayout>>(), ListEnd::Zero);
  for (const Ptr<SpriteLayout>& layout : layouts) {
    if (file.Follow(layout)) FollowLayout(file, *layout);
  }
  // FindRoom reads through the references, so it must not run on a file where one of them failed.
  if (!file.Intact()) return {};
  for (const Ptr<SpriteLayout>& layout : layouts) {
    int room = kMostParts;
    file.Require(!layout->Root() || FindRoom(*layout->Root(), room));
  }
  if (!file.Intact()) return {};
  return layouts;
}

float SpriteTrackEval(const SpriteTrack& track, float frame) {
  const int count = track.keyCount;
  if (count <= 0) return 0;
  if (count == 1) return track.keys[0];

  struct Key {
    f32 value, slope;  ///< for each frame
  };
  const std::span<const f32> frames(track.keys.get(), static_cast<size_t>(count));
  // The pairs start right behind the frames: with 3 keys, floats 0 to 2 are frames and 3 to 8 are
  // values with slopes.
  const Key* const keys = reinterpret_cast<const Key*>(frames.data() + count);
  if (!(frame > frames.front())) return keys[0].value;
  // The frames must ascend. The frame is past the first key here, so there is a key before this
  // one, and their distance isn't zero even if two keys share a frame.
  const auto next = std::upper_bound(frames.begin(), frames.end(), frame);
  if (next == frames.end()) return keys[count - 1].value;

  const Key *const b = keys + (next - frames.begin()), *const a = b - 1;
  const float length = *next - next[-1];
  const float t = (frame - next[-1]) / length;
  const float squared = t * t, cubed = squared * t;
  const float part = 3 * squared - 2 * cubed;
  // A cubic curve through both values with both slopes. From value 0 at frame 0 to 8 at frame 10
  // without slopes, frame 5 gives 4; a slope of 1 at the first key adds 10 * 0.125, which makes
  // 5.25.
  return a->value * (1 - part) + length * (a->slope * (cubed - 2 * squared + t) + b->slope * (cubed - squared)) +
         b->value * part;
}

}  // namespace title
