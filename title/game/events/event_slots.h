// The events of a stage: what the player can win beside it. Up to eight take place at once. Each kind derives a class,
// which holds what the event needs, and is a row of the table in event_slots.cpp:
//
//   struct TargetEvent : Task8Slot {
//     void Update() override;
//     int32_t target = -1;
//   };
#pragma once

#include "title/engine/core/containers.h"
#include "title/engine/math/vector.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/game/session/stage_record.h"

namespace title {

/// Task 8.
void Task8Create(uint32_t runMode);

/// Messages that are said one after the other. End -1 ends the list.
struct Task8CueEntry {
  s32 end;
  s32 cue;
};
static_assert(sizeof(Task8CueEntry) == 8);

enum EventKind : int32_t {
  kPursuitEvent = 1,  ///< a target to pursue, in two waves
  kFleeingEvent,      ///< one that flees
  kPassingEvent,      ///< one that passes by
  kEscortEvent,       ///< three to pursue, in two waves
  kOtherPassingEvent,
  kCountEvent,        ///< many to be counted
  kHazardEvent,       ///< beams that must not touch the player
  kSortedCountEvent,  ///< some to be counted, before they destroy others
};

enum class EventRun { Pending, Active, Finished };

/// The phase of an event. Kinds have others between these.
enum EventState : int32_t {
  kEventEnds = -1,
  kEventNew = 0,
  kEventWaits = 1,
  kEventStarts = 10,  ///< from here on it is shown, and from the next one on its time runs
  kEventRuns = 20,
  kEventResult = 50,
};

enum class EventGrade : int32_t { None, Lost, Won, WonBest };

/// What the machines of two players tell each other of their events.
struct EventStatus {
  int32_t kind = 0;  ///< EventKind; 0: no event takes place
  bool isShown = false;
  EventGrade grade = EventGrade::None;
  bool isMissed = false;  ///< kPursuitEvent: the target has escaped; kHazardEvent: a beam has touched the player
  int32_t count = 0;      ///< where targets are counted: what the player has destroyed, up to 127
  int32_t clock = 0;      ///< frames
};
/// For the console's network: what the partner's machine tells.
void EventTakePartners(const EventStatus& partners);
/// What it is to know.
EventStatus EventGetStatus();

class Task8Slot {
 public:
  virtual ~Task8Slot() = default;

  virtual void Init() {}      ///< once, in the first update
  virtual void Update() = 0;  ///< while it is active
  virtual void Draw() {}

  /// False when its first message was refused.
  bool PlayCueList(const Task8CueEntry* list);
  bool CuePlaying() const { return cue >= 0; }
  /// Ends the event with a grade, and gives the player what he has won.
  void SetResult(EventGrade result);
  /// Whether it has been shown, and nothing is said any more.
  bool IsResultTold() const { return !CuePlaying() && SpriteAnimIsFinished(banner); }

  // What a partner on another machine does.

  /// What the partner tells of his event of the same kind. Nothing without a partner.
  EventStatus GetPartners() const;
  /// In a game for two one machine judges for both. Whether that is the partner's.
  bool IsJudgedByPartner() const;
  /// Whether his event has begun. This one is then as old.
  bool JoinPartner();
  /// Brings a target to where the partner sees it.
  void BringUp(int32_t target);

  int32_t id;                        ///< the kind in the upper half, the rest is the kind's own
  int32_t step = kNoStep;            ///< of the route, once it has begun; others may begin before it ends
  float start = 0;                   ///< mostly how far the player has to come first
  EventRun run = EventRun::Pending;  ///< it is taken away when it has finished
  int32_t state = kEventNew;         ///< EventState
  float clock = 0, rate = 0;         ///< in frames
  int32_t updateCount = 0;
  EventGrade grade = EventGrade::None;

  enum class BannerPhase { Closed, Open, Graded } bannerPhase = BannerPhase::Closed;
  Sprite banner;
  bool hidesBanner = false, usesSecondBanner = false, showsSecondBanner = false;

  int32_t cue = -1;
  const Task8CueEntry* cues = nullptr;

  // For the partner: see EventStatus.
  bool isMissed = false;
  int32_t count = 0;
  bool hasJoined = false;  ///< the target has yet to follow
};

/// Does nothing while the event takes place already.
void Task8StartEvent(int32_t id, float start);
/// Whether an event takes place.
bool Task8AnySlotActive();
/// Whether one is shown.
bool Task8AnySlotStateOver9();

constexpr int32_t kThisStage = -1;
/// The StageStepFlag bits of a stage; 0 when the player hasn't been there.
uint32_t StageFlagsOf(int32_t stage);
/// Whether the event of a stage is over.
bool Task8StageEventFlag(int32_t stage = kThisStage);
/// Whether events take place whatever the player has done before.
bool Task8ProgressGateOpen();

// Numbers beside the banner. `fade` is the event's own.

/// The time that is left.
void Task8Set6TimerDraw(const Task8Slot& event, float& fade, float seconds);
void EventCountDraw(const Task8Slot& event, float& fade, int32_t count, int32_t goal);

// The events, in the order of EventKind.
UniquePtr<Task8Slot> Task8Set1Register();
UniquePtr<Task8Slot> Task8Set2Register();
UniquePtr<Task8Slot> Task8Set3Register();
UniquePtr<Task8Slot> Task8Set6Register();
UniquePtr<Task8Slot> Task8Set4Register();
UniquePtr<Task8Slot> Task8Set7Register();
UniquePtr<Task8Slot> Task8Set5Register();
UniquePtr<Task8Slot> Task8Set8Register();

}  // namespace title
