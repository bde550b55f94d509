// In which unit the keys of the scenes count.
#include <algorithm>
#include <array>
#include <cmath>

#include "title/engine/files/loaded_file.h"
#include "title/engine/found/found_file.h"
#include "title/engine/found/guess.h"
#include "title/engine/found/title_data.h"
#include "title/game/cutscenes/scene_steps.h"

namespace title {
namespace {

constexpr float kUnits[] = {1, 1 / 2.f, 1 / 30.f, 1 / 60.f};
constexpr float kClearLead = 8;  ///< of the best unit: about ten scenes agree, and nobody reads the others

/// When the last key of a scene comes. 0: it has none, or nothing moves.
class LastKey {
 public:
  /// `isChecked`: everything lies where it says. In the title's data it may lead anywhere.
  LastKey(const SceneData& data, bool isChecked) : isChecked_(isChecked) {
    const std::span objects = Read(data.entries, data.entryCount);
    for (const Task39EntryDef& object : objects) {
      if (object.kind == kSceneCut) Look(LoadedFile::As<KeyframeCurve>(object.data), 1);
      if (object.kind != kSceneCamera) continue;
      for (const SceneCameraDesc& camera : Read(LoadedFile::As<SceneCameraDesc>(object.data), 1)) {
        if (camera.curveCount == kCameraCurves) Look(camera.curves, kCameraCurves);
      }
    }
    if (time_ > 0) return;  // else all cameras stand still
    for (const Task39EntryDef& object : objects) {
      if (object.kind != kSceneActor) continue;
      for (const SceneActorDesc& actor : Read(LoadedFile::As<SceneActorDesc>(object.data), 1)) {
        for (const Task39NodeDesc& root : Read(actor.root, 1)) Look(root.curves, kNodeChannels);
      }
    }
  }
  float Time() const { return time_; }

 private:
  template <class T>
  std::span<const T> Read(Ptr<T> first, int32_t count) const {
    const bool isThere = first && count > 0 && (isChecked_ || AreThere(first, count));
    return isThere ? std::span<const T>(first.get(), size_t(count)) : std::span<const T>();
  }
  void Look(Ptr<KeyframeCurve> curves, int32_t count) {
    for (const KeyframeCurve& curve : Read(curves, count)) {
      const std::span keys = Read(curve.keys, curve.count);
      if (!keys.empty() && IsSensible(keys.back().time)) time_ = std::max(time_, +keys.back().time);
    }
  }

  const bool isChecked_;
  float time_ = 0;
};

}  // namespace

float SceneFindTimePerFrame(std::span<const SceneRow> rows) {
  std::array<float, std::size(kUnits)> misfits{};
  const auto compare = [&misfits](const SceneData& data, bool isChecked) {
    const float last = LastKey(data, isChecked).Time(), found = last / float(data.length);
    if (last <= 0 || data.length <= 0) return;
    // Many scenes that fit exactly count more than a few that are far off: keys may end early, or go on behind the end.
    for (size_t i = 0; i < std::size(kUnits); ++i) misfits[i] += std::sqrt(std::abs(std::log(found / kUnits[i])));
  };
  const auto isClear = [](std::array<float, std::size(kUnits)> sorted) {
    std::ranges::sort(sorted);
    return sorted[1] - sorted[0] > kClearLead;
  };
  for (const SceneRow& row : rows) {
    if (isClear(misfits)) break;
    if (row.data) {
      compare(*row.data, false);
    } else if (const String name = SceneFileName(row); !name.empty()) {
      FileTry(name, [&](LoadedFile& file) {
        const bool isIntact = SceneConvert(file);
        if (isIntact) compare(*file.Start<SceneData>(), true);
        return isIntact;
      });
    }
  }
  return Guess("the time of a frame in the keys of scenes",
               kUnits[std::ranges::min_element(misfits) - misfits.begin()]);
}

}  // namespace title
