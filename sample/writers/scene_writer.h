// Makes the files of scenes. Places are in metres, with y up and z backwards; times are frames.
//
//   SceneWriter scene(300);
//   scene.AddActor("player_1", {{0, {0, 20, 0}}, {300, {0, 40, -900}, {0, 0, 30}}});
//   scene.AddCamera({{0, {-12, 21, -60}, {0, 20, 0}}, {300, {-12, 25, -600}, {0, 40, -900}}});
//   game.Write("data/scene28.bin", scene.Finish());
#pragma once

#include <string>
#include <vector>

#include "sample/writers/file_writer.h"
#include "title/engine/core/containers.h"
#include "title/game/cutscenes/scene_data.h"

namespace sample {

class SceneWriter {
 public:
  explicit SceneWriter(int32_t frames);

  struct CameraKey {
    float time;
    title::Vec3 eye, target;
    float lens = 35;  ///< its focal length, in millimetres
    float roll = 0;   ///< degrees
  };
  /// The camera films from its first key on, until the next one does.
  void AddCamera(const std::vector<CameraKey>& keys);

  struct PlaceKey {
    float time;
    title::Vec3 position, angles{};  ///< pitch, heading and bank, in degrees
  };
  /// An aircraft, or a model by its name.
  void AddActor(const char* name, const std::vector<PlaceKey>& keys) { AddActor(name, name, keys, {}); }
  struct PoseKey {
    float time;
    float sweep;  ///< of the wings, in degrees
    float flame;  ///< its size
  };
  /// An aircraft whose wings and engines don't follow its speed.
  void AddPosed(const char* aircraft, const std::vector<PlaceKey>& keys, const std::vector<PoseKey>& poses);
  /// An aircraft whose engines are off: its body, by the model's name, and its wings.
  void AddParked(const char* name, const std::string& body, const std::vector<PlaceKey>& keys);
  struct FigureMotion {
    int32_t from;
    int32_t motion;
    int32_t frames;  ///< after which it starts again, until the next one does
  };
  /// Somebody of the crew.
  void AddFigure(const char* kind, const std::vector<PlaceKey>& keys, const std::vector<FigureMotion>& motions);
  /// A point for events to happen at. Returns its number.
  int32_t AddPoint(const std::vector<PlaceKey>& keys);
  /// The way that the whole scene covers in each frame. All places that are added later move along.
  void SetSpeed(const title::Vec3& speed);
  /// The scenery stays around the scene.
  void StayInPlace() { SetSpeed({}); }
  /// Of all places that are added later.
  void SetHeight(float height) { height_ = height; }

  enum Fade : uint32_t { kFromBlack = 5, kToBlack, kFromWhite, kToWhite };
  /// From a colour at the scene's start, or to one at its end.
  void AddFade(Fade fade, int32_t length);
  void AddEvent(int32_t frame, title::SceneEventType type, int32_t length, const std::vector<uint32_t>& arguments);
  /// By the name that sounds.cpp has for it.
  void AddSound(int32_t frame, const char* name);

  std::string Finish();

 private:
  struct Key {
    float time, value;
  };
  using Curves = title::Vector<title::KeyframeCurve>;

  void AddActor(const char* name, const std::string& model, const std::vector<PlaceKey>& keys,
                title::Vector<title::Task39NodeDesc> parts);
  /// Where something is after so many frames, along one of the axes.
  float PlaceAt(const title::Vec3& position, float time, int axis) const {
    return position[axis] + speed_[axis] * time + (axis == 1 ? height_ : 0);
  }
  /// Goes softly through all keys.
  title::KeyframeCurve MakeCurve(const std::vector<Key>& keys);
  template <class Keys, class Value>
  title::KeyframeCurve MakeCurveOf(const Keys& keys, const Value& value);
  /// Position and angles.
  Curves& AddPlaceCurves(const std::vector<PlaceKey>& keys, size_t count);
  template <class T>
  title::Ptr<T> Keep(title::List<title::Vector<T>>& lists, title::Vector<T> list);

  title::Vec3 speed_{};
  float height_ = 0;
  title::Vector<title::SceneData> data_;
  title::Vector<title::SceneHeader> header_;
  title::Vector<title::Task39EntryDef> entries_;
  title::Vector<title::Task39Point> points_;
  title::List<title::Vector<title::CurveKey>> keys_;
  title::List<Curves> curves_;
  title::List<title::Vector<title::SceneCameraDesc>> cameras_;
  title::List<title::Vector<title::SceneActorDesc>> actors_;
  title::List<title::Vector<title::Task39NodeDesc>> nodes_;
  title::List<title::String> names_;
  title::List<title::Vector<title::Task39Task45Desc>> figures_;
  title::List<title::Vector<title::Task45TransformNode>> figurePlaces_;
  title::List<title::Vector<title::u32>> scripts_;
  std::vector<Key> cuts_;
  struct Event {
    int32_t frame;
    std::vector<uint32_t> words;
  };
  std::vector<Event> events_;
  title::Vector<title::u32> script_;
};

}  // namespace sample
