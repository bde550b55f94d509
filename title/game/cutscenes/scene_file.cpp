// The files of the scenes.
#include <fmt/format.h>

#include "runtime/app/log.h"
#include "title/engine/files/loaded_file.h"
#include "title/engine/files/read_ahead.h"
#include "title/engine/found/found_file.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/render/frame.h"
#include "title/game/cutscenes/scene_player.h"
#include "title/game/cutscenes/scene_steps.h"
#include "title/game/scenery/stage_sets.h"

namespace title {
namespace {

// Finds, checks and loads the files of scenes. SceneFile follows the pointers of the scene data,
// by the kind of each entry, and the file counts as intact if no check fails on the way.
// ScenePrepare does this on a temporary copy to learn which resource banks to read ahead.
// Task39LoadSequenceFile does it on the file the scene then plays from, and hands out its data
// just when it is intact.
constexpr int kDeepestNode = 100;  // each one takes room on the matrix stack

class SceneFile {
 public:
  // Keeps references to the file and its data, so the file must outlive this object.
  explicit SceneFile(LoadedFile& file) : file_(file), data_(file.Header<SceneData>()) {}

  bool Convert() {
    for (const Task39EntryDef& entry : file_.Follow(data_.entries, data_.entryCount)) {
      FollowScript(entry.script);
      FollowObject(entry);
    }
    const SceneHeader* const header = file_.Follow(data_.header);
    file_.Require(header);
    if (header) FollowHeader(*header);
    // Failed checks are gathered in the file and asked for once here, so the walk goes on after
    // one.
    return file_.Intact();
  }

 private:
  void FollowCurves(Ptr<KeyframeCurve> first, int32_t count) {
    for (KeyframeCurve& curve : file_.Follow(first, count)) FollowKeys(curve);
  }
  void FollowKeys(KeyframeCurve& curve) {
    // Written into the loaded data itself: a curve without keys becomes an empty one, whatever
    // count the file gives, and the line below then follows nothing.
    if (!curve.keys) curve.count = 0;
    file_.Follow(curve.keys, curve.count);
  }
  void FollowSpeeds(SceneSpeedDesc* speeds) {
    file_.Require(speeds);
    if (!speeds) return;
    FollowKeys(speeds->speed);
    FollowKeys(speeds->rate);
  }
  // Missing curves are allowed here. If there are any, their number is fixed and not stored with
  // the node.
  void FollowChannels(Ptr<KeyframeCurve> curves) {
    if (curves) FollowCurves(curves, kNodeChannels);
  }

  void FollowNodes(Ptr<Task39NodeDesc> first, int32_t count, int depth) {
    file_.Require(depth <= kDeepestNode);
    for (const Task39NodeDesc& node : file_.Follow(first, count)) {
      FollowChannels(node.curves);
      // The root has depth 0, so depth 100 is the last one allowed. Nodes at 101 make the file
      // fail and their children are not followed, which also ends the descent if children point
      // back to a parent.
      if (depth <= kDeepestNode) FollowNodes(node.children, node.childCount, depth + 1);
    }
  }
  void FollowPlaces(Ptr<Task45TransformNode> first) {
    for (const Task45TransformNode* node = file_.Follow(first); node; node = file_.Follow(node->next)) {
      FollowChannels(node->curves);
    }
  }

  // An entry without data makes the file fail. The null still reaches the caller, which has to
  // test for it.
  template <class T>
  T* FollowData(const Task39EntryDef& entry) {
    T* const data = file_.Follow(LoadedFile::As<T>(entry.data));
    file_.Require(data);
    return data;
  }
  void FollowObject(const Task39EntryDef& entry) {
    switch (entry.kind) {
      case kSceneCamera:
        if (auto* const camera = FollowData<SceneCameraDesc>(entry)) FollowCurves(camera->curves, camera->curveCount);
        break;
      case kSceneActor:
        // An actor may lack a root; one that has it starts with a single node at depth 0.
        if (auto* const actor = FollowData<SceneActorDesc>(entry); actor && actor->root) FollowNodes(actor->root, 1, 0);
        break;
      case kSceneFigure:
        if (auto* const figure = FollowData<Task39Task45Desc>(entry)) FollowPlaces(figure->firstNode);
        break;
      case kSceneSpeed:
        FollowSpeeds(FollowData<SceneSpeedDesc>(entry));
        break;
      case kSceneEvents:
        for (const SceneCurvePair& pair :
             file_.FollowList(LoadedFile::As<SceneCurvePair>(entry.data), ListEnd::MinusOne)) {
          FollowSpeeds(file_.Follow(pair.curves));
        }
        break;
      case kSceneCut:
        if (auto* const curve = FollowData<KeyframeCurve>(entry)) FollowKeys(*curve);
        break;
      case kSceneSprite:
        if (auto* const sprite = FollowData<SceneSpriteDesc>(entry)) FollowPlaces(sprite->place);
        break;
      default:
        break;
    }
  }

  /// Whether its first argument is a text.
  bool HasName(const SceneEvent& event) const {
    // Must agree with the events' code, which reads a motion as a text under this same flag and as
    // a number otherwise.
    if (event.type == kEventMotion) return data_.flags & kSceneNamesMotions;
    return (event.type == kEventSound || event.type == kEventVoice) && (data_.flags & kSceneHasSounds);
  }
  void FollowScript(Ptr<SceneEvent> script) {
    file_.FollowMixedList(script, ListEnd::MinusOne, [this](const SceneEvent& event) -> uint64_t {
      constexpr uint32_t kHead = sizeof(SceneEvent) / 4;
      const uint32_t address = GuestAddress(&event + 1);
      const bool isAsStored = event.type == kEventMotion && !HasName(event);
      // Signed and wide, so that a size smaller than the head gives a negative count and not a
      // huge one.
      const int64_t count = isAsStored ? 0 : int64_t{event.size} - kHead;
      const bool hasFirst = count > 0;
      // The first argument has three forms: a pointer to a text, two halves of 16 bits, or one
      // word. The arguments after it are treated as words.
      if (hasFirst && HasName(event)) {
        file_.Follow(Ptr<Ptr<const char>>::At(address), 1);
      } else if (hasFirst && (event.type == kEventVariant || event.type == kEventEmitter)) {
        file_.Follow(Ptr<u16>::At(address), 2);
      } else {
        file_.Follow(Ptr<u32>::At(address), hasFirst);
      }
      file_.Follow(Ptr<u32>::At(address + 4), count - 1);
      // Tells the list where the next event begins: a size of 7 words moves it on by 28 bytes.
      return uint64_t{event.size} * 4;
    });
  }

  void FollowHeader(const SceneHeader& header) {
    file_.Follow(header.named, header.namedCount);
    for (const Task39Point& point : file_.Follow(header.points, header.pointCount)) {
      if (point.kind == kPointMoves) {
        // Three channels are the least that can give x, y and z. What `data` points to depends on
        // the kind: curves here, a plain vector for a point that stands.
        file_.Require(point.channels >= 3);
        FollowCurves(LoadedFile::As<KeyframeCurve>(point.data), point.channels);
      } else if (point.kind == kPointStands) {
        file_.Copy<Vec3>(point.data);  // stays as it lies in the file
      }
    }
    if (header.cameraPath) FollowCurves(header.cameraPath, kPathCurves);
  }

  LoadedFile& file_;
  const SceneData& data_;
};

void PrepareBanks(int32_t scene, const SceneRow& row, const SceneData& data) {
  std::ranges::for_each(SceneBanks(scene, row, data), ResourceBankReadAhead);
}

}  // namespace

bool SceneConvert(LoadedFile& file) { return SceneFile(file).Convert(); }

String SceneFileName(const SceneRow& row) {
  // A row without a file name is named by its index, 7 giving "scene07". The row must therefore be
  // an element of sceneRows itself, not a copy.
  const std::string name = row.file ? row.file : fmt::format("scene{:02}", &row - sceneRows);
  return name.empty() ? String() : FileNamed(name, SceneConvert);
}

void ScenePrepare(int32_t scene) {
  const int32_t scenery = SceneGetScenery(scene);
  if (scenery != kStagesScenery) std::ranges::for_each(stageObjSets[scenery].banks, ResourceBankReadAhead);
  const SceneRow* const own = &sceneRows[scene];
  // A scene with a placement borrows the row of another scene, and so its data or file, but its
  // banks are still looked up under its own number.
  const SceneRow& row = own->placement ? sceneRows[own->placement->scene] : *own;
  if (row.data) return PrepareBanks(scene, row, *row.data);
  const String name = SceneFileName(row);
  if (name.empty()) return;
  // The row is captured by reference, which works because it lies in the table and outlasts this
  // call; the name is copied into the callback.
  FileReadAhead(name, [scene, &row, name](std::span<const uint8_t> bytes) {
    // The conversion writes into the data and these bytes are read-only, so it gets a copy. The
    // copy lasts just long enough to find the banks.
    Vector<uint8_t> copy(bytes.begin(), bytes.end());
    LoadedFile file(name, copy.data(), static_cast<uint32_t>(copy.size()));
    if (SceneConvert(file)) PrepareBanks(scene, row, *file.Start<SceneData>());
  });
}

bool Task39LoadSequenceFile(Task39Work& work) {
  const String name = SceneFileName(*work.sourceRow);
  if (name.empty()) {
    const char* const wanted = work.sourceRow->file;
    rex::Log("scenes").info("there is no scene {} ({})", work.sourceRow - sceneRows, wanted ? wanted : "");
    return false;
  }
  bool isIntact = false;
  // The step reports Done for a damaged file too; the outcome travels through isIntact. It is
  // captured by reference, so this function must wait for the load before reading it or returning.
  work.file.Load(name, kHeapMain, [&isIntact](LoadedFile& file) {
    isIntact = SceneConvert(file);
    return LoadStep::Done;
  });
  GfxSharedModeBegin();
  work.file.Wait();
  GfxSharedModeEnd();
  if (isIntact) {
    // Points into the file's memory, so the file must stay loaded for as long as the scene uses
    // its data.
    work.data = static_cast<const SceneData*>(work.file.GetData());
  } else {
    work.file.Release();
  }
  return isIntact;
}

}  // namespace title
