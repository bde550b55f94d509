// The players' profiles and options. The first one is that of the active controller.
#pragma once

#include "title/engine/input/pad.h"
#include "title/game/saves/options_record.h"

namespace title {

void ProfileInit();
/// Writes changes back. Once a frame.
void ProfileUpdate();

struct SoundChoices {
  u32 isPlain;                               ///< 0: sounds come from where they belong
  s32 effects = 5, music = 15, speech = 15;  ///< steps of their volumes
};

/// The games in which only points count.
struct PlayRecord {
  s32 aircraft, variant;
  u32 score, kills, longestChain;
  s32 frames;
  s32 grades[3] = {-1, -1, -1};  ///< -1: none
  struct Stage {
    s32 branch = -1;  ///< -1: not played
    u32 score, kills;
  };
  Stage stages[15];  ///< by the step of the route
  u32 bestScores[21];
  u32 items, seenItems;  ///< of the gallery, a bit for each
};
static_assert(sizeof(PlayRecord) == 308);

/// What the player earns from the console, beside the game's own awards.
enum class ConsoleAward {
  Roll,
  SpecialMode,
  LongChain,
  Halfway,
  LastStages,
  FirstAircraft,  ///< flown to an ending, as the next two
  SecondAircraft,
  ThirdAircraft,
  Event,
  Ranking,
  BestGrade,
  BestEnding,
  Credits,
  AllAwards,
  Gallery,
};

/// All that is saved for a player.
struct ProfileRecord {
  u32 awards;  ///< a bit for each ConsoleAward
  u32 reserved;
  u32 playLevel = 2;  ///< 0 to 4
  u32 reserved2;
  SoundChoices sound;
  u32 savesByItself = 1;
  ControlSettings controls;
  OptionsRecord options;
  PlayRecord play;
  u32 stages[2] = {1, 0};  ///< that may be chosen, a bit for each step of the route
  u8 saveBlock[0x4000];
};
static_assert(sizeof(ProfileRecord) == 16868);

constexpr int kActiveController = -1;

/// Sets the active player's record to what his console's profile says.
void ProfileResetFromSystem();
// `isUnasked`: the title does it by itself. Such saves are left out when the player has turned them off.
void ProfileLoad(bool offersNew, bool isUnasked, int controller = kActiveController);
void ProfileSaveAll(bool isUnasked, int controller = kActiveController);
/// Lets the player choose where his record is kept.
void ProfileRequestDevice();
/// Whether nothing is loaded or saved.
bool ProfileSaveIdle();

struct SaveBlock;
/// What the active player's record carries for the rest of the title.
SaveBlock ProfileReadSaveImage();
void ProfileWriteSaveImage(const SaveBlock& block);

const ControlSettings& ProfileGetPlayerBlock(int player);
/// True when that changed something.
bool ProfileSetControls(int player, const ControlSettings& settings);

SoundChoices ProfileGetSoundSettings();
void ProfileSetSoundSettings(const SoundChoices& settings);
/// Whether sounds come from where they belong.
bool ProfileSoundSettingOff();

uint32_t ProfileGetPlayLevelWord();
void ProfileSetPlayLevel(uint32_t level);
bool ProfileGetSaveEnable();
void ProfileSetSaveEnable(bool savesByItself);

const PlayRecord& OptGetBlock308();
void OptSetBlock308(const PlayRecord& record);

struct StageMasks {
  uint32_t routes[2];
};
StageMasks ProfileGetStageUnlocks();
void ProfileSetStageUnlocks(const StageMasks& masks);

/// Grants a controller's player an award.
void ProfileSetAwardBit(ConsoleAward award, int controller = kActiveController);

}  // namespace title
