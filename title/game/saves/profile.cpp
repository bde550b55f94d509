/*
 * Keeps the profiles of up to two players and applies the first one's settings to sound and pads.
 * Loads and saves are requested from the save content, and a load ends in FirstLoaded or
 * SecondLoaded, where the record is checked before it is used. The getters and setters work on the
 * records in memory, so a change lasts only once ProfileSaveAll has stored it. ProfileInit comes
 * first, and ProfileUpdate then keeps the first slot with the active controller.
 */
#include "title/game/saves/profile.h"

#include <algorithm>
#include <cstring>
#include <iterator>

#include "title/engine/console/save_content.h"
#include "title/engine/core/sys_state.h"
#include "title/engine/core/system.h"
#include "title/engine/input/active_controller.h"
#include "title/engine/input/pad.h"
#include "title/engine/input/pad_tables.h"
#include "title/engine/sound/sound.h"
#include "title/game/awards/award_writer.h"
#include "title/game/player/player_tables.h"
#include "title/game/saves/save_block.h"
#include "title/game/session/game_kind.h"

namespace title {
namespace {

constexpr int kNoController = -1, kControllers = 4;
// Volumes are saved as 0 to 20, and 20 steps of this make full volume.
constexpr float kVolumeStep = 0.05f;
constexpr int32_t kLoudest = 20;

/// The first player's record is that of the active controller. The second one's only passes through.
struct Slot {
  ProfileRecord record;
  // In the second slot, kNoController means that the slot is free.
  int controller = kNoController;
  bool earnsAwards = false;
};
Slot slots[2];
bool hearsOwnMusic = false;

void Reset(ProfileRecord& record) {
  // Taken out before the record is cleared, as it is the one value that a reset keeps.
  const uint8_t kept = record.options.kept;
  record = {};
  record.options.kept = kept;
  std::ranges::copy(PadGetConfigRow(0), record.controls.buttons);
}

/// What was loaded may come from anywhere. None of its numbers may lead out of a table.
void MakeSound(ProfileRecord& record) {
  const auto limit = [](auto& field, int32_t least, int32_t most) {
    // Read as signed, so a huge unsigned number counts as negative and becomes the least value:
    // 0xFFFFFFFF is -1 and ends as 0.
    field = std::clamp(int32_t(uint32_t(field)), least, most);
  };
  limit(record.playLevel, 0, 4);
  for (s32* volume : {&record.sound.effects, &record.sound.music, &record.sound.speech}) limit(*volume, 0, kLoudest);

  ControlSettings& controls = record.controls;
  // Has to be limited before it picks a row of buttons below.
  limit(controls.layout, 0, kPadIsFlightStick);
  limit(controls.sensitivity, 0, 2);
  for (u32* flag :
       {&record.sound.isPlain, &record.savesByItself, &controls.hasVibration, &controls.flipsY, &controls.flipsX}) {
    *flag = *flag != 0;
  }
  // Gathers each bit that the layout or the table of meanings uses. Other bits are taken out of
  // the saved buttons.
  uint32_t known = 0;
  for (const uint32_t buttons : PadGetConfigRow(int32_t(controls.layout))) known |= buttons;
  for (const uint32_t meaning : padMeanings) known |= meaning;
  for (u32& buttons : controls.buttons) buttons = buttons & known;

  // The greatest value of each option. One that lies above it goes back to 0, not to the greatest:
  // a 5 in the first option becomes 0.
  constexpr uint8_t kOptions[] = {4, 3, 3, 2, 1, 2, 1, 3, 3, 5, 4, 2, 2, 1};
  for (size_t i = 0; i < std::size(kOptions); ++i) {
    if (record.options.options[i] > kOptions[i]) record.options.options[i] = 0;
  }

  PlayRecord& play = record.play;
  constexpr int32_t kGrades = 6, kBranches = 2;
  limit(play.aircraft, 0, kAircraftCount - 1);
  limit(play.variant, 0, kVariantCount - 1);
  limit(play.frames, 0, INT32_MAX);
  // -1 is let through here and for the branches below, so code that reads them must not use them
  // as an index unchecked.
  for (s32& grade : play.grades) limit(grade, -1, kGrades - 1);
  for (PlayRecord::Stage& stage : play.stages) limit(stage.branch, -1, kBranches - 1);
  // Keeps one bit for each stage and clears those above.
  for (u32& stages : record.stages) stages = stages & ((1u << std::size(play.stages)) - 1);
}

void ApplySound() {
  const SoundChoices& sound = slots[0].record.sound;
  SndSetEffectsVolume(float(sound.effects) * kVolumeStep);
  // The player's own music silences the title's. The chosen volume stays in the record and comes
  // back afterwards.
  SndSetMusicMasterVolume(hearsOwnMusic ? 0 : float(sound.music) * kVolumeStep);
  SndSetCodedStreamVolume(float(sound.speech) * kVolumeStep);
  SndSetSpeechInCenter(ProfileSoundSettingOff());
}

void GrantAwards(Slot& slot, bool isOwn) {
  slot.earnsAwards = isOwn;
  // Hands over the awards that the loaded record already has. If the profile isn't the player's
  // own, nothing is queued, and later awards are refused too.
  if (isOwn) AwardQueueMask(slot.controller, slot.record.awards);
}

// Runs after a failed load as well, so pads and sound are set up either way. The record has to be
// checked first, as the later steps use its numbers.
void FirstLoaded(bool isLoaded, bool isOwn) {
  Slot& slot = slots[0];
  if (isLoaded) MakeSound(slot.record);
  const bool isSafe = SaveLoad();
  for (int pad = 0; pad < kPadCount; ++pad) PadSlotConfigure(pad, slot.record.controls);
  ApplySound();
  if (isLoaded) GrantAwards(slot, isOwn);
  // Turns off unasked saving if either the profile or the save block didn't load, so that
  // ProfileSaveAll(true) doesn't write this record over the stored one.
  if (!isLoaded || !isSafe) slot.record.savesByItself = 0;
}

void SecondLoaded(bool isLoaded, bool isOwn) {
  if (isLoaded) {
    MakeSound(slots[1].record);
    GrantAwards(slots[1], isOwn);
  } else {
    // A failed load frees the slot, and player 1 uses the first record again.
    slots[1].controller = kNoController;
  }
}

// The result may still be negative if no controller is active, so callers have to check it.
int OrActive(int controller) { return controller < 0 ? PadGetActiveIndex() : controller; }

// Only player 1 can get the second record, and only while that slot has a controller. Everyone
// else gets the first.
Slot& SlotOf(int player) { return slots[player == 1 && slots[1].controller >= 0]; }

}  // namespace

void ProfileInit() {
  AwardNamesTell();
  for (Slot& slot : slots) {
    Reset(slot.record);
    slot.controller = kNoController;
  }
  slots[0].earnsAwards = true;
  slots[1].earnsAwards = false;
  hearsOwnMusic = false;
  ApplySound();
}

void ProfileUpdate() {
  slots[0].controller = PadGetActiveIndex();
  AwardQueueFlush();
  // The volumes are set again only when the player's own music starts or stops, not with each
  // update.
  if (sysState.playsOwnMusic == hearsOwnMusic) return;
  hearsOwnMusic = sysState.playsOwnMusic;
  ApplySound();
}

void ProfileResetFromSystem() {
  if (PadGetActiveIndex() < 0) return;
  slots[0].controller = PadGetActiveIndex();
  ProfileRecord& record = slots[0].record;
  Reset(record);
  const SysState::Preferences& preferences = sysState.preferences;
  using enum SysState::Preferences::Difficulty;
  // Easy is 0, hard is 4, and anything else is 2.
  record.playLevel = preferences.difficulty == Easy ? 0 : preferences.difficulty == Hard ? 4 : 2;
  record.controls.sensitivity = uint32_t(preferences.sensitivity);
  record.controls.hasVibration = preferences.hasVibration;
  // Goes on as if this record had been loaded, so it takes the same path to pads, sound and
  // awards.
  FirstLoaded(true, true);
}

void ProfileLoad(bool offersNew, bool isUnasked, int controller) {
  controller = OrActive(controller);
  if (!ProfileIsSignedIn(controller)) return;
  const bool isFirst = controller == slots[0].controller;
  Slot& slot = slots[!isFirst];
  // The second slot may still hold another player's record, so it is reset before the load. The
  // first one keeps its values until the load changes them.
  if (!isFirst) {
    slot.controller = controller;
    Reset(slot.record);
  }
  // The slots are static, so the record is still in its place when the load ends. Only the first
  // player is offered a new save.
  SaveContentRequestLoad(controller, &slot.record, sizeof slot.record, isFirst ? FirstLoaded : SecondLoaded,
                         offersNew && isFirst, isUnasked);
}

void ProfileSaveAll(bool isUnasked, int controller) {
  controller = OrActive(controller);
  if (!ProfileIsSignedIn(controller)) return;
  if (controller == slots[0].controller) {
    // An unasked save needs the first player's consent. One that was asked for goes through
    // without it.
    if (isUnasked && !slots[0].record.savesByItself) return;
    SaveContentRequestSave(controller, &slots[0].record, sizeof slots[0].record, isUnasked);
  } else if (controller == slots[1].controller) {
    SaveContentRequestSave(controller, &slots[1].record, sizeof slots[1].record, isUnasked);
    // The slot is given up with its save, and from here on player 1 uses the first record.
    slots[1].controller = kNoController;
  }
}

void ProfileRequestDevice() {
  if (PadGetActiveIndex() >= 0) SaveContentRequestDevice(PadGetActiveIndex(), sizeof(ProfileRecord));
}
bool ProfileSaveIdle() { return SaveContentIsIdle(); }

SaveBlock ProfileReadSaveImage() {
  SaveBlock block;
  std::memcpy(&block, slots[0].record.saveBlock, sizeof block);
  return block;
}
// Changes only the image inside the first record. Storing it takes a save of the profile.
void ProfileWriteSaveImage(const SaveBlock& block) { std::memcpy(slots[0].record.saveBlock, &block, sizeof block); }

const ControlSettings& ProfileGetPlayerBlock(int player) { return SlotOf(player).record.controls; }

bool ProfileSetControls(int player, const ControlSettings& settings) {
  if (player < 0 || player >= kPadCount) return false;
  ControlSettings& controls = SlotOf(player).record.controls;
  ControlSettings changed = settings;
  const auto layout = PadGetConfigRow(int32_t(settings.layout));
  if (settings.layout == kTriggersAreThrottle) {
    // If the layout stays, these two buttons keep what is stored. If it is newly chosen, they take
    // the layout's own. What the caller passed for them is dropped in both cases.
    for (const size_t i : {4, 5}) {  // there the player can't change them
      changed.buttons[i] = settings.layout == controls.layout ? +controls.buttons[i] : layout[i];
    }
  }
  // Compared before the new settings are stored, as afterwards the two would be equal.
  const bool hasChanged = std::memcmp(&changed, &controls, sizeof changed) != 0;
  controls = changed;
  PadSlotConfigure(player, controls);
  return hasChanged;
}

SoundChoices ProfileGetSoundSettings() { return slots[0].record.sound; }
void ProfileSetSoundSettings(const SoundChoices& settings) {
  slots[0].record.sound = settings;
  ApplySound();
}
bool ProfileSoundSettingOff() { return SysGetInitFlag() && !slots[0].record.sound.isPlain; }

uint32_t ProfileGetPlayLevelWord() { return slots[0].record.playLevel; }
void ProfileSetPlayLevel(uint32_t level) { slots[0].record.playLevel = level; }
// Score attack is played at level 2 whatever the profile says.
int32_t OptGetPlayLevel() { return ModeScreenGetKind() == kScoreAttack ? 2 : int32_t(slots[0].record.playLevel); }

bool ProfileGetSaveEnable() { return slots[0].record.savesByItself; }
void ProfileSetSaveEnable(bool savesByItself) { slots[0].record.savesByItself = savesByItself; }

const OptionsRecord& OptGetRecord() { return slots[0].record.options; }
void OptSetRecord(const OptionsRecord& record) { slots[0].record.options = record; }

const PlayRecord& OptGetBlock308() { return slots[0].record.play; }
void OptSetBlock308(const PlayRecord& record) { slots[0].record.play = record; }

StageMasks ProfileGetStageUnlocks() { return {{slots[0].record.stages[0], slots[0].record.stages[1]}}; }
void ProfileSetStageUnlocks(const StageMasks& masks) { std::ranges::copy(masks.routes, slots[0].record.stages); }

void ProfileSetAwardBit(ConsoleAward award, int controller) {
  controller = OrActive(controller);
  // Also stops the -1 of a missing controller, which would otherwise match a free slot.
  if (controller < 0 || controller >= kControllers) return;
  const uint32_t bit = 1u << int(award);
  for (Slot& slot : slots) {
    if (slot.controller != controller) continue;
    // An award that the record already has isn't queued again. A new one is queued with the whole
    // mask.
    if (slot.earnsAwards && !(slot.record.awards & bit)) {
      slot.record.awards = slot.record.awards | bit;
      AwardQueueMask(controller, slot.record.awards);
    }
    return;
  }
}

}  // namespace title
