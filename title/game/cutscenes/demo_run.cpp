/*
 * Runs one demo in a task of its own. Init builds the kind that the run number picks, and its
 * constructor asks for the data; Update then polls until that is loaded, calls Start once and Step
 * for each frame after it. A demo ends when Step says so or when the count of a fade or a
 * requested end runs out. The task then kills itself, and the destructors give back what was
 * taken, even if Start was never reached. Recorded flights share a base that fixes the random seed
 * and the order of the tasks.
 */
#include "title/game/cutscenes/demo_run.h"

#include <algorithm>
#include <utility>

#include "title/engine/animation/model_manager.h"
#include "title/engine/core/frame_timing.h"
#include "title/engine/core/pause.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/effects/scene_objects.h"
#include "title/engine/input/recorded_input.h"
#include "title/engine/lighting/environment.h"
#include "title/engine/math/random.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/passes/geometry_streams.h"
#include "title/engine/screen_effects/screen_fx.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/image_bank.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/engine/sprites/sprite_banks.h"
#include "title/engine/world/played_scene.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/stage_place.h"
#include "title/engine/world/stage_points.h"
#include "title/game/cutscenes/demo_overlays.h"
#include "title/game/cutscenes/partner_sign.h"
#include "title/game/cutscenes/scene_player.h"
#include "title/game/cutscenes/sequence_task.h"
#include "title/game/display/markers.h"
#include "title/game/events/event_slots.h"
#include "title/game/menus/start_call.h"
#include "title/game/player/camera.h"
#include "title/game/player/player.h"
#include "title/game/saves/progress_record.h"
#include "title/game/scenery/model_motion.h"
#include "title/game/scenery/stage_objects.h"
#include "title/game/scores/record_board.h"
#include "title/game/scores/score.h"
#include "title/game/session/game_state.h"
#include "title/game/session/mode_record.h"
#include "title/game/session/partner_session.h"
#include "title/game/session/stage_record.h"
#include "title/game/stages/stage_banks.h"
#include "title/game/stages/stage_task.h"
#include "title/game/weapons/shots.h"
#include "title/game/weapons/weapon_slots.h"

namespace title {
namespace {

const Constant<float> kFlightTime{0x82002380, 30}, kLessonTime{0x82005960, 55};  // seconds

constexpr int32_t kFadeFrames = 16;
constexpr uint32_t kClearWhite = 0x00FFFFFF, kWhite = 0xFFFFFFFF;
constexpr int32_t kFadeLayer = 10;

constexpr int kOverlayBank = 7, kRecordsBank = 6;

const Constant<float> kSignLayer{0x82001400, 3};

constexpr int32_t kLessonEnvironment = 1, kLessonRecording = 1;
const Constant<float> kLessonCueOffset{0x82005ACC, -40}, kLessonGauge{0x82005AC8, 0.000390625f};
// kLessonGauge is one part in 2560, so frame 1280 sets the gauge to about 0.5 and the last of
// these frames to about 1.
constexpr int32_t kLessonGaugeFrames = 2560;

constexpr int32_t kRecordsEnvironment = 27, kRecordsMusic = 12;
constexpr int32_t kRecordsFrames = 2800;  ///< for each of the tables
constexpr int32_t kOneTable = 2, kBothTables = 3;
const Constant<float> kRecordsVolume{0x820019CC, 0.9f};
const Constant<float> kLongestWait{0x82000F34, 2};  ///< seconds, for a partner
constexpr int32_t kFramesToStart = 15;              ///< once both are there

/// What is shown while nobody plays. Each kind loads what it needs when it is made, and gives it back at its end.
class Demo {
 public:
  explicit Demo(DemoKind kind) : kind_(kind) {
    images_ = SpriteBankLoad(kOverlayBank);
    ImageBankLoad(images_);
  }
  virtual ~Demo();

  /// Whether it is over.
  bool Update();
  // Update's early return while loading doesn't hold this back, so it can run before Start.
  virtual void Draw() { PartnerSignDraw(partnerSign_, kind_); }
  // The count runs in Update, so a kind that never fades still ends after so many frames. A second
  // request starts the count again. While the data loads, nothing is counted and the request is
  // kept.
  void RequestEnd(int32_t frames) {
    endLength_ = frames;
    endCount_ = 0;
    endRequested_ = true;
  }

 protected:
  virtual bool IsLoaded() const = 0;
  virtual bool AwaitsPartner() { return false; }
  virtual void Start() = 0;
  /// Whether it is over.
  virtual bool Step() = 0;

  void FadeOutInTime();

  int32_t frame_ = 0;  ///< from 1
  int32_t length_ = 0;
  bool isStarted_ = false;

 private:
  void FadeOut(int32_t frames);

  const DemoKind kind_;
  int images_;
  PartnerSign partnerSign_{};
  bool isFading_ = false, endRequested_ = false;
  int32_t endCount_ = 0, endLength_ = 0;  ///< frames since the fade began, and those that it takes; 0: it goes on
};

// Runs after the destructor of the kind, which has killed the child tasks by then. The fade begins
// and ends at full white, where FadeOut ends too, so the layer is left alike whether or not a fade
// ran. The sound is resumed because Init may have paused it.
Demo::~Demo() {
  PlayersClearOut();
  StageObjReleasePendingBanks();  // nobody else does when it ends before it has started
  ImageBankRelease(SpriteBankRelease(kOverlayBank));
  ScreenFxFade(kWhite, kWhite, 1, kFadeLayer);
  SndPause(false);
  SndStopAll();
}

bool Demo::Update() {
  // Nothing is counted up to here, so frame_ is 1 in the first Step however long the loading took.
  if (SpriteBankIsLoading(kOverlayBank) || ImageBankGetState(images_) || !IsLoaded()) return false;
  bool isOver = false;
  if (isStarted_ || !AwaitsPartner()) {
    // The flag is set before Start runs, so Start comes once, and AwaitsPartner isn't asked again
    // after it.
    if (!std::exchange(isStarted_, true)) Start();
    ++frame_;
    isOver = Step();
  }
  PartnerSignStep(partnerSign_);
  // Outside the branch above, so a requested end also comes while the demo still waits for a
  // partner.
  if (endLength_ > 0 && ++endCount_ >= endLength_) isOver = true;
  // Cleared after Step, so one request starts at most one fade.
  endRequested_ = false;
  return isOver;
}

void Demo::FadeOut(int32_t frames) {
  ScreenFxFade(kClearWhite, kWhite, frames, kFadeLayer);
  endLength_ = frames;
  // Update raises this in the same pass, so a fade of 16 frames ends the demo in the 16th update,
  // counting the one that began it.
  endCount_ = 0;
  isFading_ = true;
  SndMusicStop(frames);
}

void Demo::FadeOutInTime() {
  if (isFading_) return;
  // With a length of 2800 the fade begins in frame 2785, and its 16th update is frame 2800. A
  // request that arrives in these last frames gets this fade too, and its own length is replaced.
  if (frame_ >= length_ - (kFadeFrames - 1)) {
    FadeOut(kFadeFrames);
  } else if (endRequested_) {
    FadeOut(endLength_);
  }
}

void StartScenery() {
  ModelManagerCreateTask(0);
  VertexBufferTaskCreate(0);
  ObjectManagerCreateTask(0);
  Task39Create(0);
  StageObjMgrCreate(0);
}

class SceneDemo : public Demo {
 public:
  // ScenePrepare comes here and the references to the banks in Start, so IsLoaded has something to
  // poll before the demo owns any of them.
  SceneDemo() : Demo(DemoKind::Scene) { ScenePrepare(kCreditsScene); }
  ~SceneDemo() override {
    Task39SetFlag200(true);
    TaskKillChildren();
    // The references are taken in Start, so a demo that ends while it loads has none to give back.
    if (!isStarted_) return;
    for (const int bank : kCreditsBanks) ResourceBankUnref(bank);
  }

 private:
  bool IsLoaded() const override { return std::ranges::none_of(kCreditsBanks, ResourceBankIsLoading); }
  void Start() override {
    GameStateSetStage(kCreditsStage);
    StartScenery();
    for (const int bank : kCreditsBanks) ResourceBankAcquire(bank);
    Task39Start(kCreditsScene);
    Task39SetFlag200(false);
  }
  // The scene's own task decides when it is over; length_ isn't used. FadeOutInTime isn't called
  // either, so a requested end comes by Update's count, without a fade.
  bool Step() override {
    Task12ActivateEntry(kCreditsSky);
    return !Task39GetTarget();
  }
};

class RecordedFlight : public Demo {
 public:
  ~RecordedFlight() override {
    Task55ClearOverride();
    PauseStateClear();
    InputFileRequest(-1);
    TaskKillChildren();
    // The seed is known only once Start has swapped it; without this check, a flight skipped while
    // it loads would leave the game with seed 0.
    if (isStarted_) RandSeed(seedOfGame_);
  }

 protected:
  // As the base, this runs before the constructor of the kind, so the reset comes before
  // FlightDemo sets its aircraft and variant, not after.
  RecordedFlight(DemoKind kind, float seconds) : Demo(kind) {
    StageRecClear();
    PlayerLocalReset();
    GameStateSetRoute(0);
    length_ = FrameScale(seconds);
  }
  // StageObjAcquireStageBanks takes no arguments, so the stage and the environment are set before
  // it.
  static void Load(int32_t stage, int32_t environment, int32_t recording) {
    GameStateSetStage(stage);
    Task55SetOverride(environment);
    GameStateSetStageSecondary(stage);
    StageObjAcquireStageBanks();
    InputFileRequest(recording);
  }
  void Start() override;

 private:
  bool IsLoaded() const override { return !StageObjPollStageBanks() && InputFileIsReady(); }

  uint32_t seedOfGame_ = 0;
};

/// The tasks update in this order, which isn't that of a game.
void RecordedFlight::Start() {
  // Set before the tasks are created, so that numbers drawn while they start come from this seed
  // as well. RandSeed returns the old one, which the destructor puts back.
  seedOfGame_ = RandSeed(1);  // the same flight each time
  ModelManagerCreateTask(0);
  VertexBufferTaskCreate(0);
  ObjectManagerCreateTask(0);
  StageRecTaskCreate(0);
  ScoreTaskCreate(0);
  PlayerCreateTasks(0);
  ParamTaskCreate(0);
  Task39Create(0);
  StageObjMgrCreate(0);
  StageTaskCreate(0);
  Task8Create(0);
  Task9Create(0);
  Task4Create(0);
  Task22Create(0);
  BrmvCreateTask(0, kFortressStage);
  PlayerSetKeepLife(true);
  InputPlaybackSetHold(false);
  PauseStateAllow();
}

class FlightDemo : public RecordedFlight {
 public:
  explicit FlightDemo(const DemoFlight& flight) : RecordedFlight(DemoKind::Flight, kFlightTime) {
    int32_t environment = 0;
    Task55GetEntry(kFlowPlay, flight.stage, &environment);
    PlayerSetAircraftChoice(kCurrentPlayer, flight.aircraft);
    PlayerSetVariantChoice(kCurrentPlayer, flight.variant);
    PlayerSetHudThreshold(1);
    Load(flight.stage, environment, flight.recording);
  }
  void Draw() override {
    SpriteAnimDraw(sign_);
    Demo::Draw();
  }

 private:
  void Start() override {
    SpriteAnimCreateSimple(sign_, kLayoutDemo, kSignLayer);
    SpriteAnimSetLoop(sign_, true);
    RecordedFlight::Start();
  }
  bool Step() override {
    FadeOutInTime();
    SpriteAnimUpdate(sign_);
    // The fade's count already ends the demo in frame length_; this limit lies one frame later.
    return frame_ > length_;
  }

  Sprite sign_;
};

class LessonDemo : public RecordedFlight {
 public:
  LessonDemo() : RecordedFlight(DemoKind::Lesson, kLessonTime) {
    Load(kLessonStage, kLessonEnvironment, kLessonRecording);
  }
  void Draw() override {
    for (const Sprite& sprite : overlays_) SpriteAnimDraw(sprite);
    Demo::Draw();
  }

 private:
  bool Step() override {
    DisplayCueSetOffset({0, float{kLessonCueOffset}});
    FadeOutInTime();
    DemoOverlaysStep(overlays_, frame_);
    // After the last of these frames the gauge is left to the flight itself.
    if (frame_ <= kLessonGaugeFrames) PlayerSetGauge(kLessonGauge * static_cast<float>(frame_));
    return frame_ >= length_;
  }

  DemoOverlays overlays_;
};

class RecordsDemo : public Demo {
 public:
  RecordsDemo() : Demo(DemoKind::Records) {
    recordImages_ = SpriteBankLoad(kRecordsBank);
    ImageBankLoad(recordImages_);
    GameStateSetStage(0);
    Task55SetOverride(kRecordsEnvironment);
    StageObjAcquireStageBanks();
    RecordBoardPrepare();
  }
  ~RecordsDemo() override {
    // Start clears this as well, but a demo that is ended while it waits never gets there, and the
    // partner would go on seeing the announcement.
    FlowClearTask31Flags(kPartnerAwaitsRecords);
    Task50Kill();
    SndMusicStop(0);
    SndMusicSetVolume(1);
    Task55ClearOverride();
    TaskKillChildren();
    ImageBankRelease(SpriteBankRelease(kRecordsBank));
  }

 private:
  bool IsLoaded() const override {
    return !SpriteBankIsLoading(kRecordsBank) && !ImageBankGetState(recordImages_) && !StageObjPollStageBanks();
  }
  bool AwaitsPartner() override;
  void Start() override;
  bool Step() override {
    FadeOutInTime();
    return !Task50IsAlive();
  }

  int recordImages_;
  int32_t waitedFrames_ = 0, framesToStart_ = 0;  ///< framesToStart_: 0 while it waits for a partner
};

/// Two machines show the records at the same time. Each waits for the other one, though not for long.
bool RecordsDemo::AwaitsPartner() {
  const PartnerSession& partner = PartnerGetSession();
  FlowSetTask31Flags(kPartnerAwaitsRecords);
  if (!framesToStart_) {
    constexpr int32_t kModesWithoutDemos[] = {kFlowStart, kFlowLoaded, kFlowError};
    // A partner who already awaits the records isn't waited for: the countdown begins at once, and
    // so both machines start close together.
    const bool isExpected = partner.isReady && !partner.Has(kPartnerBeginsGame | kPartnerAwaitsRecords) &&
                            !std::ranges::count(kModesWithoutDemos, partner.mode);
    if (isExpected && waitedFrames_++ < FrameScale(kLongestWait)) return true;
    framesToStart_ = kFramesToStart;
  }
  // If he leaves during the countdown, the demo starts without the rest of it.
  return partner.isReady && --framesToStart_ > 0;
}

void RecordsDemo::Start() {
  StartScenery();
  FlowClearTask31Flags(kPartnerAwaitsRecords);
  // Asked only now, since a partner can come or go while the demo loads and waits. With one, both
  // tables are shown and the length doubles to 5600 frames.
  const bool hasPartner = PartnerGetSession().isReady;
  length_ = hasPartner ? 2 * kRecordsFrames : kRecordsFrames;
  Task50Create(hasPartner ? kBothTables : kOneTable);
  SndMusicSetVolume(kRecordsVolume);
  SndMusicPlay(kRecordsMusic);
}

// The remainder picks the kind, and each full round of three moves on to the next flight: run 7
// takes kind 1 and flight 2. Flights in the same round are the same one, and after 18 runs all
// repeats.
Demo* MakeDemo(int32_t run) {
  switch (demoKinds[run % kDemoKindCount]) {
    case DemoKind::Flight:
      return MemNew<FlightDemo>(demoFlights[run / 3 % kDemoFlightCount]);
    case DemoKind::Lesson:
      return MemNew<LessonDemo>();
    case DemoKind::Records:
      return MemNew<RecordsDemo>();
    default:
      return MemNew<SceneDemo>();
  }
}

struct DemoWork {
  int32_t run;
  Ptr<Demo> demo;  ///< made in the first update
};

void Init(DemoWork* work) {
  if (!ProgressGetFlagE()) SndPause(true);
  work->demo = MakeDemo(work->run);
}
void Update(DemoWork* work) {
  // Killing the task leads to Destroy, which deletes the demo.
  if (work->demo->Update()) TaskKillCurrent();
}
void Draw(DemoWork* work) { work->demo->Draw(); }
void Destroy(DemoWork* work) { MemDelete(work->demo.get()); }

}  // namespace

void Task16Start(uint8_t run) {
  auto* work = TaskFindWork<DemoWork>(TaskId::DemoRun);
  if (!work) {
    TaskRecord* const task = TaskCreateById<DemoWork>(
        TaskId::DemoRun, TaskClass::Control, {.init = Init, .update = Update, .destroy = Destroy, .draw = Draw});
    // Otherwise a pause would stop frame_ and the count to the end.
    TaskSetRunsInPause(task, true);
    work = TaskGetWork<DemoWork>(task);
  }
  // Init reads this in the first update, so setting it after the creation is early enough. If a
  // demo has been made already, it goes on and only the number changes.
  if (work) work->run = run;
}

void Task16RequestEnd(int32_t frames) {
  const auto* const work = TaskFindWork<DemoWork>(TaskId::DemoRun);
  // Before the first update there is no demo yet, and the request is dropped.
  if (work && work->demo) work->demo->RequestEnd(frames);
}

}  // namespace title
