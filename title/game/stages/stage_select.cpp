/*
 * Lets the player pick a stage on a map of the route and then the number of icons to start with.
 * One selection shared by the whole file holds the choice, and its mode leads from the map to the
 * icons and on to Confirmed or Cancelled. The screen changes the mode on input, then opens or
 * closes its sprites to match. StageSelectReset has to come before StageSelectOpen, as opening
 * leaves the old choice and its mode in place. The getters read the same selection, so the choice
 * outlives the screen until the next reset.
 */
#include "title/game/stages/stage_select.h"

#include <fmt/format.h>

#include "title/engine/core/task_manager.h"
#include "title/engine/input/pad.h"
#include "title/engine/math/color.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/draw2d.h"
#include "title/engine/sprites/id_remap.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/sprites/pictures.h"
#include "title/engine/text/screen_captions.h"
#include "title/engine/text/texts.h"
#include "title/engine/widgets/labels.h"
#include "title/engine/widgets/sprite_group.h"
#include "title/game/awards/stage_unlocks.h"
#include "title/game/menus/pre_stage_screen.h"
#include "title/game/scores/result_displays.h"
#include "title/game/session/game_state.h"
#include "title/game/session/stage_table.h"
#include "title/game/stages/stage_sequence.h"

namespace title {
namespace {

// The limits and the lock are worked out from step and branch on each call, so they follow the
// cursor without being stored.
struct Selection {
  // Cancelled and Confirmed are final: the screen reads no more keys once one of them is set, and
  // only a reset leads out of them.
  enum class Mode { Stage, Icons, Cancelled, Confirmed };
  Mode mode = Mode::Stage;
  int32_t step = 0, branch = 0;
  int32_t icons = 0;
  StageMasks unlocks{};

  int32_t LeastIcons() const { return StageSelectMinValue(step, branch); }
  int32_t MostIcons() const { return StageSelectMaxValue(step, branch); }
  bool IsLocked() const { return StageSelectIsLocked(unlocks, step, branch); }
};
Selection selection;

constexpr int kLayer = 7, kMarkLayer = 8;
constexpr float kArrowsWidth = 60;
constexpr SpriteSegment kReturn{"back_s", "back_e"};

// For layouts whose parts aren't found: the chosen stage, its lock, and the number of icons.
constexpr Vec3 kNamePlace{300, 400, 0};
constexpr SpriteNode kLockPlace{{300, 480, 0}, "n_lock", {}, 1}, kIconsPlace{{300, 530, 0}, "n_icons", {}, 1};

class StageSelect : public Screen {
  using Mode = Selection::Mode;

  bool StepOpening() override {
    SpriteAnimCreateWithAnim(backdrop_, kLayoutChart, "choice_back", kLayer);
    SpriteAnimSetLoop(backdrop_, true);
    SpriteAnimOpen(map_, IdRemap(kLayoutStageChoice), "stage_map", kLayer);
    SpriteAnimCreateWithAnim(count_, IdRemap(kLayoutStageChoice), "icon_count", kMarkLayer);
    SpriteAnimSetLoop(count_, true);
    // The count is created here but stays hidden until ShowIcons has a number for it. The panel
    // isn't opened yet either; LeaveMap does that.
    SpriteAnimSetPartHidden(count_, nullptr, true);
    SpriteAnimOpen(cursor_, kLayoutChart, "chart_cursor", kMarkLayer);
    arrows_.Create();
    help_.content = {.text = kTextIconsHelp};
    return true;
  }

  bool StepRunning() override {
    for (SpriteAnim* sprite : {backdrop_.get(), map_.get(), panel_.get(), count_.get(), cursor_.get()})
      SpriteAnimUpdate(sprite);
    arrows_.Update();
    switch (selection.mode) {
      case Mode::Stage:
        if (help_.IsOpen()) break;
        ChooseStage();
        // ChooseStage changes nothing but the selection, so what is on screen has to follow the
        // new mode here.
        if (selection.mode != Mode::Stage) LeaveMap();
        break;
      case Mode::Icons: {
        // The difference to the old number gives the direction: from 2 to 3 SetPressed gets 1,
        // from 3 to 2 it gets -1. If left and right cancel out in one update, nothing is shown
        // anew.
        const int32_t old = selection.icons;
        ChooseIcons();
        if (selection.mode != Mode::Icons) {
          LeaveIcons();
        } else if (selection.icons != old) {
          arrows_.SetPressed(selection.icons - old);
          ShowIcons();
        }
        break;
      }
      case Mode::Cancelled:
      case Mode::Confirmed:
        // Keeps the screen running until the closing animations are over. After a choice of icons
        // the map was closed long before, by LeaveMap, and the panel just now.
        return SpriteAnimIsFinished(map_) && SpriteAnimIsFinished(panel_);
    }
    return false;
  }

  bool StepClosing() override {
    for (Sprite* const sprite : {&backdrop_, &map_, &panel_, &count_, &cursor_, &name_}) SpriteAnimDestroy(*sprite);
    arrows_.Destroy();
    help_.Close();
    return true;
  }

  static void MoveTo(int32_t step) {
    const bool goesBack = step < selection.step;
    // This looks at the step being left, so it has to come before the step changes. Going back
    // from branch 1 of a step by icons to a step with two stages gives branch 0, while a move
    // between two steps with two stages each keeps the branch.
    if (goesBack && RouteStepGet(selection.step).branches == RouteStep::kByIcons) selection.branch = 0;
    selection.step = step;
    if (RouteStepGet(step).branches != RouteStep::kTwo) selection.branch = 0;
    SndPlayWhilePaused(kSoundCursor);
  }

  static void ChooseStage() {
    if (PadFindButton(kPadLeft, PadPress::Repeats) >= 0 && selection.step > 0) MoveTo(selection.step - 1);
    if (PadFindButton(kPadRight, PadPress::Repeats) >= 0 && selection.step < RouteStepLast())
      MoveTo(selection.step + 1);

    // Read after the moves above, so that up and down work on the step where the cursor is now.
    const RouteStep::Branches branches = RouteStepGet(selection.step).branches;
    // At a step by icons the keys are turned round: down leads to branch 0 and up to branch 1.
    // Elsewhere up leads to 0 and down to 1.
    const bool isTurned = branches == RouteStep::kByIcons;
    const int32_t last = branches != RouteStep::kOne;
    const auto branchTo = [](int32_t branch) {
      selection.branch = branch;
      SndPlayWhilePaused(kSoundCursor);
    };
    if (PadFindButton(isTurned ? kPadDown : kPadUp) >= 0 && selection.branch > 0) branchTo(0);
    if (PadFindButton(isTurned ? kPadUp : kPadDown) >= 0 && selection.branch < last) branchTo(1);

    if (PadFindDecide() >= 0) {
      // A locked stage is refused with the mode still at Stage, so the cursor can go on.
      if (selection.IsLocked()) {
        SndPlayWhilePaused(kSoundCancel);
        return;
      }
      SndPlayWhilePaused(kSoundDecide);
      selection.icons = selection.LeastIcons();
      // Without a range there is nothing to ask: if least and most are both 4, the choice is
      // confirmed at once with 4 icons and the panel is never opened.
      selection.mode = selection.icons == selection.MostIcons() ? Mode::Confirmed : Mode::Icons;
    } else if (PadFindCancel() >= 0) {
      selection.mode = Mode::Cancelled;
    }
  }

  // Step and branch stand still in this mode, so the limits do too. Turning back keeps the number,
  // but the next decision on the map sets it to the least again.
  static void ChooseIcons() {
    const auto change = [](int32_t by) {
      selection.icons += by;
      SndPlayWhilePaused(kSoundCursor);
    };
    if (PadFindButton(kPadLeft, PadPress::Repeats) >= 0 && selection.icons > selection.LeastIcons()) change(-1);
    if (PadFindButton(kPadRight, PadPress::Repeats) >= 0 && selection.icons < selection.MostIcons()) change(1);
    if (PadFindDecide() >= 0) {
      SndPlayWhilePaused(kSoundDecide);
      selection.mode = Mode::Confirmed;
    } else if (PadFindCancel() >= 0) {
      SndPlayWhilePaused(kSoundCancel);
      selection.mode = Mode::Stage;
    }
  }

  void LeaveMap() {
    SpriteAnimClose(map_);
    if (selection.mode != Mode::Icons) return;
    SpriteAnimOpen(panel_, IdRemap(kLayoutStageChoice), "icon_panel", kLayer);
    ShowIcons();
    help_.Open();
  }

  void LeaveIcons() {
    SpriteAnimClose(panel_);
    SpriteAnimSetPartHidden(count_, nullptr, true);
    arrows_.Clear();
    help_.Close();
    if (selection.mode != Mode::Stage) return;
    // LeaveMap has closed the map without destroying it, so a segment brings it back instead of a
    // new opening.
    SpriteAnimPlaySegmentThen(map_, kReturn, kSpriteIdle);
    SpriteAnimSetLoop(map_, true);
  }

  void ShowIcons() {
    // Both strings need names of their own, as the segment gets only their pointers. For 3 icons
    // it runs from icons_3_s to icons_3_e.
    const std::string start = fmt::format("icons_{}_s", selection.icons),
                      end = fmt::format("icons_{}_e", selection.icons);
    SpriteAnimSetPartHidden(count_, nullptr, false);
    SpriteAnimPlaySegment(count_, {start.c_str(), end.c_str()});
    arrows_.SetArrows(selection.icons > selection.LeastIcons(), selection.icons < selection.MostIcons());
  }

  void Draw() override {
    if (!GswtIsAlive()) return;
    for (SpriteAnim* sprite : {backdrop_.get(), map_.get(), panel_.get()}) SpriteAnimDraw(sprite);
    const bool choosesIcons = selection.mode == Mode::Icons;
    if (SpriteAnimIsUnseen(map_)) DrawName();
    // The mark moves from the map to the panel with the mode and is left out in the two final
    // modes. ChooseStage lets no locked stage through, so on the panel it shows the open picture.
    if (const SpriteNode* place = SpriteAnimFindPlace(choosesIcons ? panel_ : map_, kLockPlace);
        place && (choosesIcons || selection.mode == Mode::Stage)) {
      DrawMark(selection.IsLocked() ? kPictureLockedStage : kPictureOpenStage, *place);
    }
    if (const SpriteNode* place = SpriteAnimFindPlace(panel_, kIconsPlace); place && choosesIcons) {
      SpriteAnimSetPosition(count_, *place);
      SpriteAnimSetAlpha(count_, place->alpha);
      if (SpriteAnimIsUnseen(count_)) DrawPlainNumber(selection.icons, {place->x, place->y}, kMarkLayer);
      arrows_.PlaceArrows(SpriteGroup::kIsCentered, kMarkLayer, place->x, place->y, kArrowsWidth);
    }
    arrows_.Draw();
    // Has to come before the cursor is drawn, since it also moves the cursor to the chosen stage.
    DrawStages();
    SpriteAnimDraw(count_);
    SpriteAnimDraw(cursor_);
  }

  void DrawName() {
    ShowStageName(name_, StageTableGet(selection.step, selection.branch), kNamePlace);
    SpriteAnimSetLayer(name_, kMarkLayer);
    SpriteAnimDraw(name_);
  }

  static void DrawMark(uint32_t image, const SpriteNode& place) {
    Draw2D({.image = image,
            .color = WhiteWithAlpha(place.alpha),
            .position = place,
            .flags = kDraw2DAnchorCenter,
            .layer = kMarkLayer});
  }

  void DrawStages() const {
    for (int32_t step = 0; step <= RouteStepLast(); ++step) {
      for (int32_t branch = 0; branch < 2; ++branch) {
        // Cells count from 0 and the nodes of the map from 1, so cell 0 is found as n_stage_1. A
        // branch without a cell or a node gets neither mark nor cursor.
        const int32_t cell = RouteCellOf(step, branch);
        if (cell == kNoCell) continue;
        const SpriteNode* place = SpriteAnimFindNodePos(map_, fmt::format("n_stage_{}", cell + 1).c_str());
        if (!place) continue;
        if (!StageSelectIsLocked(selection.unlocks, step, branch)) DrawMark(kPictureReachedStage, *place);
        if (step == selection.step && branch == selection.branch) SpriteAnimSetPosition(cursor_, *place);
      }
    }
  }

  Sprite backdrop_, map_, panel_, count_, cursor_, name_;
  SpriteGroup arrows_;
  HelpLabel help_;
};

StageSelect stageSelect;

}  // namespace

int32_t StageSelectGetValue() { return selection.icons; }
int32_t StageSelectGetStage() { return selection.step; }
int32_t StageSelectGetRoute() { return selection.branch; }

// What isn't named here goes back to its default: mode Stage, and 0 for step, branch and icons.
void StageSelectReset() { selection = {.unlocks = ProfileGetStageUnlocks()}; }
void StageSelectOpen() { stageSelect.Open(0); }
void StageSelectClose() { stageSelect.Close(); }
// A cancelled choice stays busy for good, so whoever waits for this also has to call
// StageSelectCheckCancel to get out.
bool StageSelectBusy() { return selection.mode != Selection::Mode::Confirmed || stageSelect.IsRunning(); }

void StageSelectCheckCancel() {
  if (selection.mode != Selection::Mode::Cancelled || stageSelect.IsRunning()) return;
  TaskKillCurrent();
  GameStateRequestStep(kStepSelect);
  Task47KindStop(kPreStageElement);
}

}  // namespace title
