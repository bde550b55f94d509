#include "title/game/cutscenes/demo_run.h"

#include <algorithm>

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
#include "title/engine/sprites/sprite_anim.h"
#include "title/engine/sprites/sprite_banks.h"
#include "title/engine/world/played_scene.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/stage_place.h"
#include "title/engine/world/stage_points.h"
#include "title/game/cutscenes/demo_overlays.h"
#include "title/game/cutscenes/partner_sign.h"
#include "title/game/cutscenes/scene_player.h"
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

constexpr uint32_t kSignLayout = 0x70000;
const Constant<float> kSignLayer{0x82001400, 3};

constexpr int32_t kScene = 9, kSceneModel = 0x18000C;
constexpr int kSceneBanks[] = {3, 20, 24, 22, 21, 31, 39, 6, 7, 8, 9};

constexpr int32_t kLessonEnvironment = 1, kLessonRecording = 1;
const Constant<float> kLessonCueOffset{0x82005ACC, -40}, kLessonGauge{0x82005AC8, 0.000390625f};
constexpr int32_t kLessonGaugeFrames = 2560;

constexpr int32_t kRecordsEnvironment = 27, kRecordsMusic = 12;
constexpr int32_t kRecordsFrames = 2800;  ///< for each of the tables
constexpr int32_t kOneTable = 2, kBothTables = 3;
const Constant<float> kRecordsVolume{0x820019CC, 0.9f};
const Constant<float> kLongestWait{0x82000F34, 2};  ///< seconds, for a partner
constexpr int32_t kFramesToStart = 15;              ///< once both are there

constexpr int32_t kFlightMode = 7;  ///< of the title, for the stage's environment

struct DemoWork {
  int32_t run;
  DemoKind kind;
  int32_t frame;  ///< from 1
  int32_t length;
  bool isStarted, isFading;
  int32_t waitedFrames, framesToStart;  ///< framesToStart: 0 while it waits for a partner
  bool endRequested;
  int32_t endCount, endLength;  ///< frames since the fade began, and those that it takes; 0: it goes on
  int overlayImages, recordsImages;
  Ptr<SpriteAnim> sign;
  DemoOverlays overlays;
  PartnerSign partnerSign;
};

void LoadFlight(const DemoFlight& flight, int32_t environment) {
  GameStateSetStage(flight.stage);
  Task55SetOverride(environment);
  GameStateSetStageSecondary(flight.stage);
  StageObjAcquireStageBanks();
  InputFileRequest(flight.recording);
}

void Load(DemoWork& work) {
  work.overlayImages = SpriteBankLoad(kOverlayBank);
  ImageBankLoad(work.overlayImages);
  if (work.kind == DemoKind::Scene) ScenePrepare(kScene);
  if (work.kind == DemoKind::Flight || work.kind == DemoKind::Lesson) {
    StageRecClear();
    PlayerLocalReset();
    GameStateSetRoute(0);
  }
  if (work.kind == DemoKind::Flight) {
    const DemoFlight& flight = demoFlights[work.run / 3 % kDemoFlightCount];
    int32_t environment = 0;
    Task55GetEntry(kFlightMode, flight.stage, &environment);
    PlayerSetAircraftChoice(kCurrentPlayer, flight.aircraft);
    PlayerSetVariantChoice(kCurrentPlayer, flight.variant);
    PlayerSetHudThreshold(1);
    work.length = FrameScale(kFlightTime);
    LoadFlight(flight, environment);
  } else if (work.kind == DemoKind::Lesson) {
    work.length = FrameScale(kLessonTime);
    LoadFlight({.stage = kLessonStage, .recording = kLessonRecording}, kLessonEnvironment);
  } else if (work.kind == DemoKind::Records) {
    work.recordsImages = SpriteBankLoad(kRecordsBank);
    ImageBankLoad(work.recordsImages);
    GameStateSetStage(0);
    Task55SetOverride(kRecordsEnvironment);
    StageObjAcquireStageBanks();
    RecordBoardPrepare();
  }
}

bool IsLoaded(const DemoWork& work) {
  if (SpriteBankIsLoading(kOverlayBank) || ImageBankGetState(work.overlayImages)) return false;
  switch (work.kind) {
    case DemoKind::Scene:
      return std::ranges::none_of(kSceneBanks, ResourceBankIsLoading);
    case DemoKind::Flight:
    case DemoKind::Lesson:
      return !StageObjPollStageBanks() && InputFileIsReady();
    case DemoKind::Records:
      return !SpriteBankIsLoading(kRecordsBank) && !ImageBankGetState(work.recordsImages) && !StageObjPollStageBanks();
  }
  return false;
}

void StartScenery() {
  ModelManagerCreateTask(0);
  VertexBufferTaskCreate(0);
  ObjectManagerCreateTask(0);
  Task39Create(0);
  StageObjMgrCreate(0);
}

void StartFlight() {
  RandSeed(1);  // the same flight each time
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

/// Two machines show the records at the same time. Each waits for the other one, though not for long.
bool AwaitsPartner(DemoWork& work) {
  if (work.isStarted || work.kind != DemoKind::Records) return false;
  const PartnerSession& partner = PartnerGetSession();
  FlowSetTask31Flags(kPartnerAwaitsRecords);
  if (!work.framesToStart) {
    constexpr int32_t kModesWithoutDemos[] = {kFlowStart, kFlowLoaded, kFlowError};
    const bool isExpected = partner.isReady && !partner.Has(kPartnerBeginsGame | kPartnerAwaitsRecords) &&
                            !std::ranges::count(kModesWithoutDemos, partner.mode);
    if (isExpected && work.waitedFrames++ < FrameScale(kLongestWait)) return true;
    work.framesToStart = kFramesToStart;
  }
  return partner.isReady && --work.framesToStart > 0;
}

void Start(DemoWork& work) {
  switch (work.kind) {
    case DemoKind::Scene:
      GameStateSetStage(kCreditsStage);
      StartScenery();
      for (const int bank : kSceneBanks) ResourceBankAcquire(bank);
      Task39Start(kScene);
      Task39SetFlag200(false);
      break;
    case DemoKind::Flight:
      SpriteAnimCreateSimple(work.sign, kSignLayout, kSignLayer);
      SpriteAnimSetLoop(work.sign, true);
      StartFlight();
      break;
    case DemoKind::Lesson:
      StartFlight();
      break;
    case DemoKind::Records:
      StartScenery();
      FlowClearTask31Flags(kPartnerAwaitsRecords);
      work.length = PartnerGetSession().isReady ? 2 * kRecordsFrames : kRecordsFrames;
      Task50Create(PartnerGetSession().isReady ? kBothTables : kOneTable);
      SndMusicSetVolume(kRecordsVolume);
      SndMusicPlay(kRecordsMusic);
      break;
  }
}

void FadeOut(DemoWork& work, int32_t frames) {
  ScreenFxFade(kClearWhite, kWhite, frames, kFadeLayer);
  work.endLength = frames;
  work.endCount = 0;
  work.isFading = true;
  SndMusicStop(frames);
}

void FadeOutInTime(DemoWork& work) {
  if (work.isFading) return;
  if (work.frame >= work.length - (kFadeFrames - 1)) {
    FadeOut(work, kFadeFrames);
  } else if (work.endRequested) {
    FadeOut(work, work.endLength);
  }
}

/// Whether it is over.
bool Step(DemoWork& work) {
  switch (work.kind) {
    case DemoKind::Scene:
      Task12ActivateEntry(kSceneModel);
      return !Task39GetTarget();
    case DemoKind::Flight:
      FadeOutInTime(work);
      SpriteAnimUpdate(work.sign);
      return work.frame > work.length;
    case DemoKind::Lesson:
      DisplayCueSetOffset({0, float{kLessonCueOffset}});
      FadeOutInTime(work);
      DemoOverlaysStep(work.overlays, work.frame);
      if (work.frame <= kLessonGaugeFrames) PlayerSetGauge(kLessonGauge * static_cast<float>(work.frame));
      return work.frame >= work.length;
    case DemoKind::Records:
      FadeOutInTime(work);
      return !Task50IsAlive();
  }
  return true;
}

void Init(DemoWork* work) {
  work->kind = demoKinds[work->run % kDemoKindCount];
  if (!ProgressGetFlagE()) SndPause(true);
  Load(*work);
}

void Update(DemoWork* work) {
  if (!IsLoaded(*work)) return;
  bool isOver = false;
  if (!AwaitsPartner(*work)) {
    if (!work->isStarted) Start(*work);
    work->isStarted = true;
    ++work->frame;
    isOver = Step(*work);
  }
  PartnerSignStep(work->partnerSign);
  if (work->endLength > 0 && ++work->endCount >= work->endLength) isOver = true;
  if (isOver) TaskKillCurrent();
  work->endRequested = false;
}

void Draw(DemoWork* work) {
  SpriteAnimDraw(work->sign);
  for (const Ptr<SpriteAnim>& sprite : work->overlays) SpriteAnimDraw(sprite);
  PartnerSignDraw(work->partnerSign, work->kind);
}

void Destroy(DemoWork* work) {
  switch (work->kind) {
    case DemoKind::Scene:
      Task39SetFlag200(true);
      TaskKillChildren();
      if (!work->isStarted) break;
      for (const int bank : kSceneBanks) ResourceBankUnref(bank);
      break;
    case DemoKind::Flight:
    case DemoKind::Lesson:
      Task55ClearOverride();
      PauseStateClear();
      InputFileRequest(-1);
      SpriteAnimDestroy(work->sign);
      for (Ptr<SpriteAnim>& sprite : work->overlays) SpriteAnimDestroy(sprite);
      TaskKillChildren();
      break;
    case DemoKind::Records:
      FlowClearTask31Flags(kPartnerAwaitsRecords);
      Task50Kill();
      SndMusicStop(0);
      SndMusicSetVolume(1);
      Task55ClearOverride();
      TaskKillChildren();
      ImageBankRelease(SpriteBankRelease(kRecordsBank));
      break;
  }
  PlayersClearOut();
  SpriteAnimDestroy(work->partnerSign.sprite);
  ImageBankRelease(SpriteBankRelease(kOverlayBank));
  ScreenFxFade(kWhite, kWhite, 1, kFadeLayer);
  SndPause(false);
  SndStopAll();
}

}  // namespace

void Task16Start(uint8_t run) {
  auto* work = TaskFindWork<DemoWork>(TaskId::DemoRun);
  if (!work) {
    TaskRecord* const task = TaskCreateById<DemoWork>(
        TaskId::DemoRun, TaskClass::Control, {.init = Init, .update = Update, .destroy = Destroy, .draw = Draw});
    TaskSetRunsInPause(task, true);
    work = TaskGetWork<DemoWork>(task);
  }
  if (work) work->run = run;
}

void Task16RequestEnd(int32_t frames) {
  auto* const work = TaskFindWork<DemoWork>(TaskId::DemoRun);
  if (!work) return;
  work->endLength = frames;
  work->endCount = 0;
  work->endRequested = true;
}

}  // namespace title
