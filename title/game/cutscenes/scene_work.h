// The scene that is played: for the code that plays it. Everybody else asks scene_player.h.
#pragma once

#include "title/engine/animation/figures.h"
#include "title/engine/core/containers.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/engine/world/display_object.h"
#include "title/engine/world/played_scene.h"
#include "title/game/actors/actor.h"
#include "title/game/cutscenes/scene_data.h"

namespace title {

struct Task39Work;

/// A node as it is now. Those of a tree lie in one array; its children follow each other.
struct Task39NodeState {
  Task39NodeDesc* node;
  bool followsCamera;
  float level = 1;
  Task39NodeState* firstChild = nullptr;
  std::optional<Matrix> place;  ///< in the world, in place of its own
};

struct Task39ActorEntry {
  Vector<Task39NodeState> nodes;       ///< the root first
  Actor* actor = nullptr;              ///< null: its nodes are drawn
  int32_t drawLevel = kActorOwnLevel;  ///< see ActorDraw
  int32_t number = 0;                  ///< from 1 on, among those whose names have one; 0: none

  bool isLitAlone = false;  ///< by light 1
  bool isHeld = false;      ///< it throws its shadow into a map of its own
  int32_t shadowMap = 0;
  bool hasPartList = false, hasTrails = true;
};
struct Task39Task45Entry {
  const Task39Task45Desc* desc;
  Task45Element* element;  ///< null when there was no room for it
  int32_t kind;
  bool isShown = true;  ///< by its curves
};
struct Task39SpriteItem {
  Sprite sprite;
  bool starts, isRunning;
  float timeLeft;
};

struct Task39Object {
  const Task39EntryDef* source;
  int32_t index;
  bool isActive = true;
  bool runsFrozen = false;  ///< while the scene stands still
  const SceneEvent* next;   ///< of its script; null: it has none

  // What an object of its kind has; null for the other kinds.
  UniquePtr<Task39ActorEntry> actor;
  UniquePtr<Task39Task45Entry> figure;
  UniquePtr<Task39SpriteItem> sprite;
};

/// Shots from one point to another.
struct SegmentEmitter {
  bool isActive;
  int32_t kind;  ///< 0: between its own points, 1 and 2: between those of the scene
  int32_t pointIndexA, pointIndexB;
  float time, endTime;
  Vec3 pointA, pointB;
};

/// Something that burns, glows or bursts at a point of the scene.
struct Task39EffectSlot {
  bool inUse;
  int32_t kind;
  int32_t point;
  float time, endTime;
  HeldObject object;
  Ptr<DisplayObject> effects[3];
};

/// Covers the picture.
struct Task39Fade {
  bool isActive;
  int32_t kind;  ///< 1, 3: white, black; 5, 6: from and to black; 7, 8: from and to white
  float time, endTime;
};

struct SceneShot {
  bool isFirst, isCut;  ///< in this frame
  const SceneCameraDesc* camera;
  const SceneCameraDesc* cameras[16];
  int32_t cameraCount;
  const KeyframeCurve* cutCurve;  ///< the id of the camera; null: there is one only

  Matrix view, rolledView;  ///< rolledView: as the second camera is turned
  Matrix viewInverse;
  Vec3 eye, target;
  float fov, roll;
  Vec3 previousEye, previousTarget;
  float previousRoll;

  int32_t secondary = -1;
  int32_t request = 0, secondaryRequest = -1;  ///< cameras that events ask for
  float nearClip, farClip, nearClipAlt, farClipAlt;
  bool usesMainCenter;  ///< of the picture
  Vec2 mainCenter;
};

struct SceneCameraPath {
  const KeyframeCurve* curves;  ///< null: there is none
  Vec3 position, angles;
  Vec3 previousPosition, velocity;
};

/// What a scene does by code of its own: see scene_code.h. It is made when the scene starts, and anew when it repeats.
class SceneCode {
 public:
  virtual ~SceneCode() = default;
  virtual void Update(Task39Work&) {}
  virtual void Draw() {}
  /// When an event of a script has happened.
  virtual void Event(Task39Object&, const SceneEvent&) {}
};

/// A scene starts with others of these than the last one ended with.
struct SceneFlags {
  bool isFrozen;
  bool isFirstFrame, hasEnded;
  bool holdsAtEnd, chains;
  bool isSkippable, skipsToEnd;
  bool isSkipping;    ///< to its end
  bool wasSkipped;    ///< no sounds any more, and the game's time doesn't change
  bool isLastUpdate;  ///< brings everything to where it is at the end of the scene
  bool hasLetterbox, isLetterboxClosing, letterboxSnaps;
  bool isOverlayPaused;
};

struct Task39Work : PlayedScene, SceneFlags {
  int32_t nextScene = 0, skipScene = 0;  ///< 0: none
  const SceneRow* row;                   ///< of the scene
  const SceneRow* sourceRow;             ///< the same, or that of the scene that it plays elsewhere
  const SceneData* data;
  FileRequest file;

  int32_t repeatCount;   ///< below 0: for ever
  float letterboxLevel;  ///< 0 to 1

  int32_t sharedNumber = 0;    ///< what two players' machines call the scene; 0: each has his own
  int32_t framesToSkip = 0;    ///< both leave the scene then; 0: nobody has skipped it
  bool isPartnerHere = false;  ///< he has played the same scene

  float curveTime;              ///< at which all curves are taken
  float curveTimePerFrame = 1;  ///< in the unit of their keys

  // In frames.
  float step;                         ///< of this frame
  float speed;                        ///< the step of the next one
  int32_t frame;                      ///< the position, whole
  int32_t voiceFrames;                ///< that a message still takes
  const SceneSpeedDesc* speedCurves;  ///< null: it has none
  float speedFactor = 1, rateFactor = 1, baseSpeed = 1;

  Matrix baseMatrix;  ///< where it stands in the world
  SceneShot shot;
  SceneCameraPath cameraPath;

  Vector<Task39Object> objects;
  Vector<Matrix> matrixSlots;
  uint32_t hiddenLayers;  ///< of figures
  Vector<int> banks;      ///< that it uses
  Task39EffectSlot effectSlots[64];
  SegmentEmitter emitters[32];
  Task39Fade fades[8];

  const SceneFocus* focus;  ///< null: the picture is sharp everywhere
  Sprite overlaySprite;     ///< says that the scene can be skipped

  UniquePtr<SceneCode> code;  ///< null: it has none
};

}  // namespace title
