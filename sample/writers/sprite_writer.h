// Makes banks of sprites.
//
//   MakeSpriteBank({{.width = 200, .height = 100, .animations = {{.name = "sun",
//                                                                 .images = {kSun},
//                                                                 .x = {{0, 20}, {60, 180}},
//                                                                 .y = 50}}}});
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "sample/writers/file_writer.h"
#include "title/engine/core/containers.h"
#include "title/engine/sprites/sprite_layout.h"

namespace sample {

/// A value that may move. Between its keys it follows a cubic curve; without slopes it rests at each of them.
struct Track {
  struct Key {
    float frame, value;
    float slope = 0;  ///< for each frame
  };
  std::vector<Key> keys;

  // Lets a plain number stand for a track that doesn't move, as in `.y = 50`.
  Track(float value) : keys{{0, value}} {}
  Track(std::initializer_list<Key> keys) : keys(keys) {}
};

/// For animations that aren't flat.
struct Depth {
  Track pivotZ = 0, z = 0;
  Track orbitX = 0, orbitY = 0, orbitZ = 0;
  Track rotationX = 0, rotationY = 0;
  Track scaleZ = 1;
};

struct Animation {
  struct Label {
    std::string name;
    float frame;
  };
  std::string name;
  float start = 0, end = 10000;
  float innerStart = 0, innerRate = 1;
  uint16_t flags = title::kSpriteAnimShown;
  std::vector<Label> labels;

  std::vector<int32_t> images;          ///< their ids
  // There must be no more of them than of `images`, since each is written into the record of the
  // id at the same place.
  std::vector<std::string> imageNames;  ///< of the first ones, which are found by them
  float imageSpeed = 0;
  std::vector<Animation> group;  ///< in place of images; the first one lies on top

  uint8_t blend = 0;
  bool isMask = false;
  Track pivotX = 0, pivotY = 0;
  Track x = 0, y = 0;
  Track rotation = 0;  ///< degrees
  Track scaleX = 1, scaleY = 1;
  Track opacity = 1;
  std::optional<Depth> depth;
  // Counts from 0 and has to lie within that list. It may point to a later animation, because a
  // list's records all exist before the first is filled.
  std::optional<size_t> link;  ///< number in the same list of the one that it moves with
};
using Animations = std::vector<Animation>;

struct Layout {
  int32_t width = 0, height = 0;
  float end = 0;  ///< for sprites that play all of it
  Animations animations;
};

// Turns layouts into records that point to each other in memory. Make adds the table of layouts,
// AddLayout flattens the nested groups into lists, and MakeRecord, MakeImageSet and AddCurves fill
// in what each animation needs. Only when everything is linked does file_ make the bytes.
class SpriteBankWriter {
 public:
  std::string Make(const std::vector<Layout>& layouts) {
    // One entry more than there are layouts; the last stays zero.
    const std::span table = Add<title::Ptr<title::SpriteLayout>>(layouts.size() + 1);
    for (size_t i = 0; i < layouts.size(); ++i) table[i] = AddLayout(layouts[i]);
    return file_.Finish();
  }

 private:
  /// Records that start as zeros and live until the file is finished.
  template <class T>
  std::span<T> Add(size_t count) {
    const auto records = std::make_shared<title::Vector<T>>(count);
    kept_.push_back(records);
    // The records are still zeros here and get their values later through the returned span, so
    // this relies on file_ not reading them before its Finish.
    file_.Add(*records);
    return *records;
  }

  /// Those of a group come before the list that it is in.
  static void CollectLists(const Animations& animations, std::vector<const Animations*>& lists) {
    for (const Animation& animation : animations) {
      if (!animation.group.empty()) CollectLists(animation.group, lists);
    }
    // A list follows all that are nested in it, so the layout's own is last. If it holds A and a
    // group of B and C, and C is a group of D, the order is D's list, that of B and C, then that
    // of A and the group.
    lists.push_back(&animations);
  }

  title::SpriteLayout* AddLayout(const Layout& layout) {
    std::vector<const Animations*> sources;
    CollectLists(layout.animations, sources);
    size_t count = 0;
    for (const Animations* source : sources) count += source->size();
    const std::span lists = Add<title::SpriteAnimList>(sources.size());
    // Each list but the layout's own belongs to an animation that has a group and so needs no
    // images. With lists of 1, 2 and 2 animations that leaves 5 - 2 = 3 sets.
    const std::span imageSets = Add<title::SpriteImageSet>(count - (lists.size() - 1));

    title::SpriteImageSet* imageSet = imageSets.data();
    for (size_t i = 0; i < lists.size(); ++i) {
      const std::span records = Add<title::SpriteAnimRecord>(sources[i]->size());
      lists[i] = {int32_t(records.size()), records.data()};
      for (size_t k = 0; k < records.size(); ++k) {
        const Animation& animation = (*sources[i])[k];
        // This overwrites the whole record, so link and content can only be set after it.
        records[k] = MakeRecord(animation);
        if (animation.link) records[k].link = &records[*animation.link];
        if (animation.group.empty()) {
          records[k].content = imageSet;
          *imageSet++ = MakeImageSet(animation);
        } else {
          // Finds the group by its address, not by its contents, so `sources` must point into the
          // caller's layout and not to copies. The same index then gives its list.
          records[k].content = &lists[std::ranges::find(sources, &animation.group) - sources.begin()];
        }
      }
    }
    title::SpriteLayout& record = Add<title::SpriteLayout>(1)[0];
    record = {.end = layout.end,
              .width = layout.width,
              .height = layout.height,
              .listCount = int32_t(lists.size()),
              .lists = lists.data(),
              .imageSetCount = int32_t(imageSets.size()),
              .imageSets = imageSets.data()};
    return &record;
  }

  // The kind follows from the same test of `group` by which AddLayout chooses the content, and the
  // two must agree. Link and content are left to AddLayout, which knows the neighbours.
  title::SpriteAnimRecord MakeRecord(const Animation& animation) {
    const std::span labels = Add<title::SpriteFrameLabel>(animation.labels.size());
    for (size_t i = 0; i < labels.size(); ++i) {
      labels[i] = {animation.labels[i].frame, Keep(animation.labels[i].name)};
    }
    return {.name = Keep(animation.name),
            .start = animation.start,
            .end = animation.end,
            .innerStart = animation.innerStart,
            .innerRate = animation.innerRate,
            .flags = animation.flags,
            .kind = animation.group.empty() ? title::kSpriteImages : title::kSpriteGroup,
            .labelCount = int32_t(labels.size()),
            .labels = labels.data(),
            .curves = AddCurves(animation)};
  }

  title::SpriteImageSet MakeImageSet(const Animation& animation) {
    const std::span images = Add<title::SpriteImage>(animation.images.size());
    for (size_t i = 0; i < images.size(); ++i) images[i].id = animation.images[i];
    // Images behind the last name keep only their id.
    for (size_t i = 0; i < animation.imageNames.size(); ++i) images[i].name = Keep(animation.imageNames[i]);
    return {.color = {0xFF, 0xFF, 0xFF},
            .speed = animation.imageSpeed,
            .count = int32_t(images.size()),
            .images = images.data()};
  }

  title::SpriteCurves* AddCurves(const Animation& animation) {
    // The reference stays good while MakeTrack adds more records: kept_ may move its pointers as
    // it grows, but not the records they own.
    title::SpriteCurves& curves = Add<title::SpriteCurves>(1)[0];
    curves = {.blend = animation.blend,
              .isMask = animation.isMask,
              .pivotX = MakeTrack(animation.pivotX),
              .pivotY = MakeTrack(animation.pivotY),
              .x = MakeTrack(animation.x),
              .y = MakeTrack(animation.y),
              .rotation = MakeTrack(animation.rotation),
              .scaleX = MakeTrack(animation.scaleX),
              .scaleY = MakeTrack(animation.scaleY),
              .opacity = MakeTrack(animation.opacity)};
    if (const auto& depth = animation.depth) {
      title::SpriteDepthCurves& record = Add<title::SpriteDepthCurves>(1)[0];
      record = {.pivotZ = MakeTrack(depth->pivotZ),
                .z = MakeTrack(depth->z),
                .orbitX = MakeTrack(depth->orbitX),
                .orbitY = MakeTrack(depth->orbitY),
                .orbitZ = MakeTrack(depth->orbitZ),
                .rotationX = MakeTrack(depth->rotationX),
                .rotationY = MakeTrack(depth->rotationY),
                .scaleZ = MakeTrack(depth->scaleZ)};
      // Set after the assignment above, which would clear it. A flat animation gets no such
      // record.
      curves.depth = &record;
    }
    return &curves;
  }

  // A single key is stored as its value alone, without frame and slope. Otherwise all frames come
  // first, then a value and a slope for each key: {{0, 20}, {60, 180}} becomes 0, 60, 20, 0, 180,
  // 0.
  title::SpriteTrack MakeTrack(const Track& track) {
    const size_t count = track.keys.size();
    const std::span numbers = Add<title::f32>(count > 1 ? 3 * count : count);
    for (size_t i = 0; i < count; ++i) {
      const auto& [frame, value, slope] = track.keys[i];
      if (count == 1) {
        numbers[0] = value;
      } else {
        numbers[i] = frame;
        numbers[count + 2 * i] = value;
        numbers[count + 2 * i + 1] = slope;
      }
    }
    return {int32_t(count), numbers.data()};
  }

  /// FileWriter puts texts behind the records.
  const char* Keep(const std::string& text) {
    // Copies the closing zero too, so "sun" takes four characters and an empty text still gives a
    // valid pointer.
    const auto copy = std::make_shared<title::Vector<char>>(text.c_str(), text.c_str() + text.size() + 1);
    kept_.push_back(copy);
    return copy->data();
  }

  FileWriter file_;
  // Owns records and texts of different types; each shared_ptr remembers how to delete its own,
  // even as void.
  std::vector<std::shared_ptr<void>> kept_;
};

// Takes a new writer for each bank, as file_ and kept_ are never emptied.
inline std::string MakeSpriteBank(const std::vector<Layout>& layouts) { return SpriteBankWriter().Make(layouts); }

}  // namespace sample
