/*
 * Builds scenes in memory whose one camera has its last key at a known frame, in each of the four
 * units in turn, and expects SceneFindTimePerFrame to name that unit again.
 */
#include <gtest/gtest.h>

#include "title/game/cutscenes/scene_steps.h"

namespace title {
namespace {

/// Some scenes end before their last keys, or stand still at the end.
TEST(SceneTimeTest, IsTheSameForAllScenes) {
  struct Case {
    int32_t length;
    float lastKey;  ///< in frames
  };
  // The first two fit exactly and 238 of 240 nearly; 1450 lies far behind the end at 300, and 90
  // long before the one at 400.
  constexpr Case kCases[] = {{100, 100}, {660, 660}, {240, 238}, {300, 1450}, {400, 90}, {180, 330}};
  for (const float timePerFrame : {1.f, 1 / 2.f, 1 / 30.f, 1 / 60.f}) {
    SCOPED_TRACE(timePerFrame);
    // The scenes point into these containers, so they must live until the search is done.
    List<Vector<CurveKey>> keys;
    List<Vector<KeyframeCurve>> curves;
    List<Vector<SceneCameraDesc>> cameras;
    List<Vector<Task39EntryDef>> objects;
    List<SceneData> scenes;
    Vector<SceneRow> rows(1);
    rows[0].file = "";
    for (const Case& scene : kCases) {
      auto& ofCamera = keys.emplace_back(Vector<CurveKey>{{0, 5, 0, 0}, {scene.lastKey * timePerFrame, 9, 0, 0}});
      auto& ofScene = curves.emplace_back(Vector<KeyframeCurve>(kCameraCurves, {2, ofCamera.data()}));
      auto& camera =
          cameras.emplace_back(Vector<SceneCameraDesc>{{.curveCount = kCameraCurves, .curves = ofScene.data()}});
      auto& object = objects.emplace_back(Vector<Task39EntryDef>{{kSceneCamera, camera.data()}});
      rows.push_back(
          {.data = &scenes.emplace_back(SceneData{.length = scene.length, .entryCount = 1, .entries = object.data()})});
    }
    EXPECT_EQ(SceneFindTimePerFrame(rows), timePerFrame);
  }
}

}  // namespace
}  // namespace title
