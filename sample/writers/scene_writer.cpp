/*
 * Builds a scene as linked structures in memory and turns them into a file. The adding methods
 * keep curves, nodes and descriptions in lists that own them, and put entries that point there
 * into one table. Cuts and events are only collected, since they need all cameras and the order of
 * time. Finish makes a curve and a script of them, links the tables and passes everything to a
 * FileWriter. Speed and height count for places added after they are set, and Finish comes last,
 * once, as it adds entries of its own.
 */
#include "sample/writers/scene_writer.h"

#include <bit>
#include <numbers>

#include "sample/machines/aircraft.h"
#include "sample/scenes/aircraft_parts.h"
#include "title/engine/core/task_manager.h"

namespace sample {
namespace {

using namespace title;

constexpr float kRadians = std::numbers::pi_v<float> / 180;
constexpr float kFilm = 1.417f;  // inches
constexpr float kRate = 60;      ///< frames in a second, which is what curves count in

}  // namespace

SceneWriter::SceneWriter(int32_t frames) : data_(1), header_(1) { data_[0] = {.length = frames, .rate = kRate}; }

// Descriptions hold the returned address, so a list must be complete when it is kept and must not
// grow afterwards.
template <class T>
Ptr<T> SceneWriter::Keep(List<Vector<T>>& lists, Vector<T> list) {
  return lists.emplace_back(std::move(list)).data();
}

KeyframeCurve SceneWriter::MakeCurve(const std::vector<Key>& keys) {
  Vector<CurveKey> list;
  for (size_t i = 0; i < keys.size(); ++i) {
    // The first and last keys stand in for their missing neighbour, so the slope there is that of
    // the one stretch beside them.
    const Key& before = keys[i ? i - 1 : i];
    const Key& after = keys[std::min(i + 1, keys.size() - 1)];
    // Keys at (0, 0), (60, 30) and (120, 0) get slopes of 0.5, 0 and -0.5 a frame, which is 30, 0
    // and -30 a second. A single key, or neighbours at one time, get 0 instead of a division by
    // zero.
    const float time = after.time - before.time, slope = time > 0 ? (after.value - before.value) / time : 0;
    list.push_back({keys[i].time / kRate, keys[i].value, slope * kRate, slope * kRate});
  }
  return {static_cast<int32_t>(list.size()), Keep(keys_, std::move(list))};
}

template <class Keys, class Value>
KeyframeCurve SceneWriter::MakeCurveOf(const Keys& keys, const Value& value) {
  std::vector<Key> list;
  for (const auto& key : keys) list.push_back({key.time, value(key)});
  return MakeCurve(list);
}

// Fills curves 0 to 2 with the position and 3 to 5 with the angles, so count must be at least 6.
// Further curves stay empty for the caller.
SceneWriter::Curves& SceneWriter::AddPlaceCurves(const std::vector<PlaceKey>& keys, size_t count) {
  Curves& curves = curves_.emplace_back(count);
  for (int axis = 0; axis < 3; ++axis) {
    curves[axis] = MakeCurveOf(keys, [=, this](const PlaceKey& key) { return PlaceAt(key.position, key.time, axis); });
    curves[axis + 3] = MakeCurveOf(keys, [=](const PlaceKey& key) -> float { return key.angles[axis] * kRadians; });
  }
  return curves;
}

void SceneWriter::AddCamera(const std::vector<CameraKey>& keys) {
  Curves& curves = curves_.emplace_back(kCameraCurves);
  for (int axis = 0; axis < 3; ++axis) {
    curves[axis] = MakeCurveOf(keys, [=, this](const CameraKey& key) { return PlaceAt(key.eye, key.time, axis); });
    curves[axis + 3] =
        MakeCurveOf(keys, [=, this](const CameraKey& key) { return PlaceAt(key.target, key.time, axis); });
  }
  curves[6] = MakeCurveOf(keys, [](const CameraKey& key) { return key.roll * kRadians; });
  curves[7] = MakeCurveOf(keys, [](const CameraKey& key) { return key.lens; });

  // The title cuts off the fraction, and a curve between equal keys can lie a little below them.
  const int32_t id = static_cast<int32_t>(cameras_.size()) + 1;
  // A camera at frame 100 after the first one adds 1.5 and 2.5 at that same frame, which makes a
  // step. The cameras must be added in the order of their first keys, as nobody sorts the cuts.
  if (id > 1) cuts_.push_back({keys.front().time, static_cast<float>(id) - 0.5f});
  cuts_.push_back({keys.front().time, static_cast<float>(id) + 0.5f});
  const Ptr<SceneCameraDesc> camera =
      Keep(cameras_, {{.id = id, .aperture = kFilm, .curveCount = kCameraCurves, .curves = curves.data()}});
  entries_.push_back({.kind = kSceneCamera, .data = camera.get()});
}

void SceneWriter::AddParked(const char* aircraft, const std::string& body, const std::vector<PlaceKey>& keys) {
  const char* const wing = names_.emplace_back((body + "_wing").c_str()).c_str();
  Vector<Task39NodeDesc> wings;
  // Both wings use one model: the one on the positive side is turned half around z.
  for (const float side : {-1.f, 1.f}) {
    wings.push_back({.name = wing,
                     .translation = {side * kWingJoint, 0, 0},
                     .rotation = {0, 0, side > 0 ? 180 * kRadians : 0},
                     .scale = {1, 1, 1},
                     .slot = -1});
  }
  AddActor(aircraft, body, keys, std::move(wings));
}

void SceneWriter::AddPosed(const char* aircraft, const std::vector<PlaceKey>& keys, const std::vector<PoseKey>& poses) {
  Vector<Task39NodeDesc> parts;
  const auto add = [&](AircraftPart part, int channel, const auto& value) {
    // Each part has a full set of curves, of which one is filled.
    Curves& curves = curves_.emplace_back(kNodeChannels);
    curves[channel] = MakeCurveOf(poses, value);
    parts.push_back({.flags = kNodeKeepsModel,
                     .model = -1,
                     .name = names_.emplace_back(NameOf(part).c_str()).c_str(),
                     .scale = {1, 0, 1},  // a flame with a height would be out
                     .slot = -1,
                     .curves = curves.data()});
  };
  constexpr int kTurnsY = 4, kWidth = 6;
  add(kSceneLeftWing, kTurnsY, [](const PoseKey& pose) { return pose.sweep * kRadians; });
  // The wings mirror each other, so the same sweep turns this one the other way.
  add(kSceneRightWing, kTurnsY, [](const PoseKey& pose) { return -pose.sweep * kRadians; });
  add(kSceneFlame, kWidth, [](const PoseKey& pose) { return pose.flame; });
  AddActor(aircraft, aircraft, keys, std::move(parts));

  constexpr uint32_t kSize = 5;
  // AddActor has just added the entry, so it is the last one. The script is one event of five
  // words, laid out as in AddEvent, and the end mark.
  entries_.back().script =
      Ptr<SceneEvent>::At(Keep(scripts_, {0, kEventActorTag, 0, kSize, TaskTag("ACOF"), 0xFFFFFFFF}).Address());
}

void SceneWriter::AddActor(const char* actor, const std::string& model, const std::vector<PlaceKey>& keys,
                           Vector<Task39NodeDesc> parts) {
  Task39NodeDesc root{.model = -1,
                      .name = names_.emplace_back(model.c_str()).c_str(),
                      .scale = {1, 1, 1},
                      .slot = -1,
                      .curves = AddPlaceCurves(keys, kNodeChannels).data(),
                      .childCount = int32_t(parts.size())};
  // The children are kept first, because the root is copied into its own list and needs their
  // address by then. Their number was taken above, before the move.
  if (!parts.empty()) root.children = Keep(nodes_, std::move(parts));
  const Ptr<Task39NodeDesc> node = Keep(nodes_, {root});
  entries_.push_back({.kind = kSceneActor,
                      .data = Keep(actors_, {{.root = node, .nodeCount = 1}}).get(),
                      .name = names_.emplace_back(actor).c_str()});
}

void SceneWriter::AddFigure(const char* kind, const std::vector<PlaceKey>& keys,
                            const std::vector<FigureMotion>& motions) {
  Vector<u32> script;
  for (size_t i = 0; i < motions.size(); ++i) {
    const auto& [from, motion, frames] = motions[i];
    const int32_t end = i + 1 < motions.size() ? motions[i + 1].from : +data_[0].length;
    // Repeats the motion until the next one starts or the scene ends: 40 frames from 0 on, with
    // another motion at 100, give events at 0, 40 and 80. The length must be above zero, or the
    // loop would not end, and the motions must be in order of time.
    for (int32_t frame = from; frame < end; frame += frames) {
      constexpr uint32_t kSize = 9;
      for (const int32_t word : {frame, +kEventMotion, frames, int32_t(kSize), motion, 1, frames + 1, 0}) {
        script.push_back(uint32_t(word));
      }
      // The ninth word is a float, stored by its bits because the script holds whole numbers.
      script.push_back(std::bit_cast<uint32_t>(1.f));
    }
  }
  script.push_back(0xFFFFFFFF);
  const Ptr<Task45TransformNode> place =
      Keep(figurePlaces_, {{.scale = {1, 1, 1}, .curves = AddPlaceCurves(keys, kNodeChannels).data()}});
  entries_.push_back({.kind = kSceneFigure,
                      .data = Keep(figures_, {{.kind = names_.emplace_back(kind).c_str(), .firstNode = place}}).get(),
                      .script = Ptr<SceneEvent>::At(Keep(scripts_, std::move(script)).Address())});
}

int32_t SceneWriter::AddPoint(const std::vector<PlaceKey>& keys) {
  points_.push_back({kPointMoves, kPointCurves, AddPlaceCurves(keys, kPointCurves).data()});
  return static_cast<int32_t>(points_.size()) - 1;
}

void SceneWriter::SetSpeed(const Vec3& speed) {
  speed_ = speed;
  // Both keys are at zero, and PlaceAt adds the way covered, so speed_ has to be set first. At -3
  // along z, a scene of 300 frames gets a path from 0 to -900. A height set earlier lifts the path
  // too.
  header_[0].cameraPath = AddPlaceCurves({{0, {}}, {static_cast<float>(+data_[0].length), {}}}, kPathCurves).data();
}

void SceneWriter::AddFade(Fade fade, int32_t length) {
  const bool isLast = fade == kToBlack || fade == kToWhite;
  // A fade to a colour ends with the scene: 30 frames of 300 start at 270.
  AddEvent(isLast ? data_[0].length - length : 0, kEventFade, length, {fade, 0, 0, 0, 0});
}

void SceneWriter::AddEvent(int32_t frame, SceneEventType type, int32_t length, const std::vector<uint32_t>& arguments) {
  // Four words come before the arguments, and the fourth counts them all, itself included.
  std::vector<uint32_t> words{uint32_t(frame), uint32_t(type), uint32_t(length), 4 + uint32_t(arguments.size())};
  words.insert(words.end(), arguments.begin(), arguments.end());
  // The halves change places, so 0x00020001 becomes 0x00010002. These two types need at least one
  // argument.
  if (type == kEventEmitter || type == kEventVariant) words[4] = std::rotl(words[4], 16);  // two small numbers in a row
  events_.push_back({frame, std::move(words)});
}

void SceneWriter::AddSound(int32_t frame, const char* name) {
  AddEvent(frame, kEventSound, 0, {GuestAddress(names_.emplace_back(name).c_str())});
  data_[0].flags |= kSceneHasSounds;
}

std::string SceneWriter::Finish() {
  if (cuts_.size() > 1) {
    Curves& cut = curves_.emplace_back(1);
    cut[0] = MakeCurve(cuts_);
    // MakeCurve has just kept this list as the last one. Flat slopes hold the value between two
    // cuts, where its soft ones would bend it towards another camera's number.
    for (CurveKey& key : keys_.back()) key.slopeBefore = key.slopeAfter = 0;
    entries_.push_back({.kind = kSceneCut, .data = cut.data()});
  }
  // Events of the same frame stay in the order in which they were added.
  std::ranges::stable_sort(events_, {}, &Event::frame);
  std::vector<size_t> names;  // places in the script
  for (const Event& event : events_) {
    // The name is the first argument, behind four words. Its place is taken before the insertion
    // changes the size.
    if (event.words[1] == kEventSound) names.push_back(script_.size() + 4);
    script_.insert(script_.end(), event.words.begin(), event.words.end());
  }
  script_.push_back(0xFFFFFFFF);
  // The address is taken once the script is complete, since a growing vector can move its data.
  entries_.push_back({.kind = kSceneEvents, .script = Ptr<SceneEvent>::At(GuestAddress(script_.data()))});
  Vector<SceneCurvePair> pairs{{.id = 0xFFFFFFFF}};
  entries_.back().data = pairs.data();

  header_[0].pointCount = static_cast<int32_t>(points_.size());
  header_[0].points = points_.data();
  data_[0].entryCount = static_cast<int32_t>(entries_.size());
  // No entry may be added from here on, for the same reason.
  data_[0].entries = entries_.data();
  data_[0].header = header_.data();

  FileWriter file;
  file.Add(data_);
  file.Add(header_);
  file.Add(entries_);
  file.Add(points_);
  size_t next = 0;
  // The script goes out in stretches, so that each sound's name is added as a pointer and the
  // words around it as numbers. With a sound first, words 0 to 3 are numbers, word 4 is the
  // pointer and the next stretch starts at 5.
  for (const size_t name : names) {
    file.Add(&script_[next], name - next);
    file.Add(reinterpret_cast<const Ptr<const char>*>(&script_[name]), 1);
    next = name + 1;
  }
  // This has at least the end mark in it.
  file.Add(&script_[next], script_.size() - next);
  file.Add(pairs);
  const auto addAll = [&file](const auto& lists) {
    for (const auto& list : lists) file.Add(list);
  };
  addAll(cameras_);
  addAll(actors_);
  addAll(nodes_);
  addAll(figures_);
  addAll(figurePlaces_);
  addAll(scripts_);
  addAll(curves_);
  addAll(keys_);
  return file.Finish();
}

}  // namespace sample
