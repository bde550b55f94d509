// Makes the file of the animated models.
//
//   const AnimatedNode lamp{.resource = "lamp", .translation = {0, 40, 0}, .curves = {Turning(kChannelAngles + 1, 6)}};
//   const AnimatedModel lighthouse{.main = {{{.resource = "tower", .children = {lamp}}}, 0, 6}};
//   game.Write("data/models.bin", MakeAnimatedModels({lighthouse}));
#pragma once

#include <numbers>
#include <ranges>
#include <string>
#include <vector>

#include "sample/writers/file_writer.h"
#include "title/engine/animation/model_records.h"
#include "title/engine/core/containers.h"

namespace sample {

struct AnimatedCurve {
  uint32_t channel;  ///< title::ModelChannelKind
  std::vector<title::CurveKey> keys;
};

/// Straight from point to point.
struct CurvePoint {
  float time, value;
};
// A key holds time, value, the slope of the piece before it and the slope of the piece after it.
// Points (0, 0), (2, 4), (3, 4) give the keys (0, 0, 0, 2), (2, 4, 2, 0) and (3, 4, 0, 0). The
// first key has slope 0 before it, and the last one repeats its incoming slope as the outgoing
// one. Neighbouring points need different times, since the slope divides by the distance between
// them.
inline AnimatedCurve Line(uint32_t channel, const std::vector<CurvePoint>& points) {
  AnimatedCurve curve{channel, {}};
  float slope = 0;
  for (size_t i = 0; i < points.size(); ++i) {
    const float before = slope;
    if (i + 1 < points.size()) slope = (points[i + 1].value - points[i].value) / (points[i + 1].time - points[i].time);
    curve.keys.push_back({points[i].time, points[i].value, before, slope});
  }
  return curve;
}
/// Once round in so many seconds.
inline AnimatedCurve Turning(uint32_t channel, float seconds) {
  // For 6 seconds the value climbs from 0 to about 6.283 with a slope of about 1.047. `seconds`
  // must not be 0.
  return Line(channel, {{0, 0}, {seconds, 2 * std::numbers::pi_v<float>}});
}

struct AnimatedNode {
  std::string resource;  ///< the name of the model that it draws; empty: it draws nothing
  uint32_t flags = 0;    ///< title::ModelNodeFlag bits
  title::Vec3 translation{0, 0, 0}, angles{0, 0, 0}, scale{1, 1, 1};
  uint16_t frameCount = 0;
  std::vector<AnimatedCurve> curves;
  std::vector<AnimatedNode> children;
};

struct AnimatedClip {
  std::vector<AnimatedNode> nodes;
  float start = 0, end = 0;  ///< seconds
};

struct AnimatedModel {
  AnimatedClip main, before, after;  ///< see title::ModelClipNumber
  std::vector<title::ModelEvent> events;
};

/// The records of one model.
class AnimatedModelRecords {
 public:
  explicit AnimatedModelRecords(const AnimatedModel& model) : events_(model.events.begin(), model.events.end()) {
    // The order is that of the header's clips, so it has to agree with title::ModelClipNumber.
    const AnimatedClip* const clips[title::kModelClips] = {&model.main, &model.before, &model.after};
    for (int i = 0; i < title::kModelClips; ++i) {
      header_.clips[i] = {.nodes = AddNodes(clips[i]->nodes), .start = clips[i]->start, .end = clips[i]->end};
    }
    // An empty event closes the list, even if the model has none. It has to be there before data()
    // is taken, because push_back may move the events.
    events_.push_back({});
    header_.events = events_.data();
    // Counts the nodes of all three clips together, children included.
    header_.nodeCount = int32_t(nodes_.size());
  }

  // Points into this object, as the header's own pointers do, so the object must stay where it is
  // until the file is finished.
  title::ModelHeader* Header() { return &header_; }

  // The names are not added: FileWriter finds that the nodes lead to texts and puts those behind
  // the records. Nodes, channels and keys sit in lists, whose elements are not contiguous, so each
  // is added by itself.
  void AddTo(FileWriter& file) const {
    file.Add(header_);
    file.Add(events_);
    for (const title::ModelNode& node : nodes_) file.Add(node);
    for (const title::Vector<title::ModelChannel>& channels : channels_) file.Add(channels);
    for (const title::Vector<title::CurveKey>& keys : keys_) file.Add(keys);
  }

 private:
  /// Each node leads to the next one of the list.
  title::ModelNode* AddNodes(const std::vector<AnimatedNode>& list) {
    title::ModelNode* next = nullptr;
    // Going backwards, each node can point to its successor, which already exists. For a, b, c the
    // node c is made first with no next one, then b leads to c and a to b, and a is returned. An
    // empty list gives null, which also ends the recursion through the children.
    for (const AnimatedNode& source : list | std::views::reverse) {
      title::ModelNode node{.flags = source.flags,
                            .translation = source.translation,
                            .angles = source.angles,
                            .scale = source.scale,
                            .frameCount = source.frameCount,
                            .firstChild = AddNodes(source.children),
                            .next = next};
      // The name is a copy owned by names_, so the node doesn't depend on the caller's
      // description.
      if (!source.resource.empty()) node.name = names_.emplace_back(source.resource).data();
      if (!source.curves.empty()) node.channels = AddChannels(source.curves);
      next = &nodes_.emplace_back(node);
    }
    return next;
  }

  title::ModelChannel* AddChannels(const std::vector<AnimatedCurve>& curves) {
    title::Vector<title::ModelChannel>& channels = channels_.emplace_back();
    for (const AnimatedCurve& curve : curves) {
      title::Vector<title::CurveKey>& keys = keys_.emplace_back(curve.keys.begin(), curve.keys.end());
      channels.push_back({curve.channel, {int32_t(keys.size()), keys.data()}});
    }
    // The end marker takes the place of a count, so it must follow the last channel. The address
    // is taken after it, when the vector has stopped growing.
    channels.push_back({title::kChannelsEnd});
    return channels.data();
  }

  title::ModelHeader header_{};
  title::Vector<title::ModelEvent> events_;
  // Nodes, names, channels and keys are pointed to while more of them are still being added. They
  // need containers that leave their elements in place when they grow.
  title::List<title::ModelNode> nodes_;
  title::List<title::String> names_;
  title::List<title::Vector<title::ModelChannel>> channels_;
  title::List<title::Vector<title::CurveKey>> keys_;
};

inline std::string MakeAnimatedModels(const std::vector<AnimatedModel>& models) {
  // The records are built inside the list and never moved, as their headers lead to their own
  // members.
  title::List<AnimatedModelRecords> records(models.begin(), models.end());
  title::Vector<title::Ptr<title::ModelHeader>> list;
  for (AnimatedModelRecords& model : records) list.push_back(model.Header());
  // The table of headers comes first in the file and ends with a null pointer.
  list.push_back(nullptr);
  FileWriter file;
  file.Add(list);
  for (const AnimatedModelRecords& model : records) model.AddTo(file);
  return file.Finish();
}

}  // namespace sample
