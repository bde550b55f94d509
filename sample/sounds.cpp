// The banks of effects. What they sound like stands in sounds/; here is which of the game's sounds each is, and how
// loud beside the others.
#include <algorithm>
#include <iterator>
#include <span>
#include <string>
#include <vector>

#include "sample/recordings.h"
#include "sample/sample.h"
#include "sample/sound_tables.h"
#include "sample/tables.h"
#include "sample/writers/data_block_writer.h"
#include "sample/writers/sound_archive_writer.h"
#include "sample/writers/sound_bank_writer.h"
#include "title/engine/sound/sound_rows.h"
#include "title/engine/sound/sounds.h"

namespace sample {
namespace {

using namespace title;

/// A sound of the game, and where its recording lies below sounds/.
struct Heard {
  // The full id. Its upper half is the slot of the bank, so a sound must stand in a list that goes
  // into that bank: kEngines for slot 0, the other two for slot 1.
  Sound sound;
  // Serves as the path below sounds/, as the name of the wave and as the name that the bank gets
  // for the sound. If there are choices, their numbers are appended for the files and waves.
  std::string recording;
  // With choices, this holds for the single recordings and not for the group around them.
  SoundEffect how{};
  // 0 means one recording without a number. With 2, "aircraft/hit" stands for "aircraft/hit1" and
  // "aircraft/hit2", and the plain name is not read.
  int choices = 0;  ///< there are so many recordings, numbered from 1: never the same twice in a row
};

// How many of a kind are heard at once.
constexpr const char* kPassing = "passing";
// A name ties the effects that carry it to a call of Limit in kSounds, where the number stands.
// Effects with the same name share that number, so a new name needs a call of its own there.
constexpr const char* kPassingHeadOn = "passing head-on";
constexpr const char* kPassingLarge = "passing, large";
constexpr const char* kImpact = "impact";
constexpr const char* kTick = "tick";
constexpr const char* kBlast = "blast";

/// Begins and ends softly.
SoundEffect Steady(float volume) { return {.volume = volume, .attack = 40, .release = 120}; }
/// Comes often, so that no two should be quite the same.
SoundEffect Often(float volume, const char* limit, float cents = 100) {
  // The limit comes from the caller, since sounds of different kinds vary in the same way. 100
  // cents are a semitone.
  return {.volume = volume, .volumeVariation = 0.2f, .pitchVariation = cents, .limit = limit};
}
/// The game asks for it as long as something is near: one is enough. Who comes head on, or is large, is heard besides.
SoundEffect Passing(float volume, const char* limit = kPassing) {
  // Its three limits are set to 1 in kSounds. A large aircraft can therefore be heard along with
  // one that comes head on, but two large ones cannot.
  return {.volume = volume, .pitchVariation = 150, .limit = limit, .sparesEqual = true};
}
/// The control that the game turns, from the slowest speed over cruise to the fastest.
constexpr const char* kSpeed = "speed";
// Builds on Steady, so an engine keeps the soft beginning and end, and adds two curves that go on
// changing the sound while it plays.
SoundEffect Engine(float volume) {
  SoundEffect engine = Steady(volume);
  // The pitch is unchanged at 0.126, which is cruise, and goes down by 500 to the slowest speed
  // and up by 500 to the fastest, at 0.255. If the range of the control changes, these points must
  // change with it.
  engine.curves = {{CurveTarget::Pitch, {{0, -500}, {0.126f, 0}, {0.255f, 500}}, kSpeed},
                   {CurveTarget::Volume, {{0, 1}, {1, 0}}, "distance"}};
  return engine;
}

// Apart from the effects because these go into a bank of their own, in slot 0.
const Heard kEngines[] = {
    {kSoundEngine, "aircraft/engine", Engine(0.8f)},
    {kSoundPartnersEngine, "aircraft/partners-engine", Engine(0.4f)},
};

// Goes into the bank of slot 1, together with kSceneSounds. Whatever an entry doesn't name keeps
// the default of SoundEffect, and a number at the end is the count of choices.
const Heard kEffects[] = {
    {kSoundCursor, "menus/cursor", {.volume = 0.8f}},
    {kSoundDecide, "menus/decide", {.volume = 0.6f}},
    {kSoundCancel, "menus/cancel", {.volume = 0.55f}},
    {kSoundAwardEarned, "menus/award", {.volume = 0.8f}},
    {kSoundJoin, "menus/join", {.volume = 0.7f}},
    {kSoundTick, "menus/tick", {.volume = 0.6f}},
    {kSoundComplete, "menus/complete", {.volume = 0.8f}},
    {kSoundOtherMusic, "menus/other-music", {.volume = 0.45f}},

    {kSoundSelectNext, "menus/next-aircraft", {.volume = 0.8f, .pitchVariation = 60}},
    {kSoundSelectVariant, "menus/colours", {.volume = 0.8f, .pitchVariation = 60}},
    {kSoundSelected, "menus/selected"},
    {kSoundContinueYes, "menus/continue-yes", {.volume = 0.6f}},
    {kSoundContinueNo, "menus/continue-no", {.volume = 0.6f}},
    {kSoundContinueRefused, "menus/refused", {.volume = 0.6f}},

    {kSoundEnterLetter, "menus/letter", {.volume = 0.9f, .pitchVariation = 40}},
    {kSoundDeleteLetter, "menus/delete", {.volume = 0.9f, .pitchVariation = 40}},
    {kSoundNameDone, "menus/name-done", {.volume = 0.6f}},
    {kSoundNameForbidden, "menus/forbidden", {.volume = 0.6f}},

    {kSoundTitleShow, "stages/title", {.volume = 0.6f}},
    {kSoundStageIntro, "stages/begins", {.volume = 0.7f}},
    {kSoundStageBanner, "stages/name", {.volume = 0.8f}},
    {kSoundStageEnding, "stages/won"},
    {kSoundSceneSkipped, "stages/skipped", {.volume = 0.7f}},
    {kSoundGameOver, "stages/game-over"},
    {kSoundGameCompleted, "stages/completed"},
    {kSoundRouteOpens, "stages/map-opens"},
    {kSoundRouteNext, "stages/other-way", {.volume = 0.6f}},
    {kSoundRouteTick, "stages/second", {.volume = 0.6f}},
    {kSoundRouteChosen, "stages/way-chosen", {.volume = 0.7f}},
    {kSoundRouteTimeOver, "stages/time-over", {.volume = 0.7f}},
    {kSoundChartTravel, "stages/travels", Steady(0.3f)},
    {kSoundChartArrives, "stages/arrives", {.volume = 0.6f}},
    {kSoundChartArrivesLast, "stages/arrives-last", {.volume = 0.7f}},

    {kSoundResult, "stages/board", {.volume = 0.8f}},
    {kSoundLastResult, "stages/last-board"},
    {kSoundResultRank, "stages/stamp", {.volume = 0.7f}},
    {kSoundResultWon, "stages/duel-won", {.volume = 0.7f}},
    {kSoundResultLost, "stages/duel-lost", {.volume = 0.7f}},
    {kSoundResultDrawn, "stages/duel-drawn", {.volume = 0.7f}},
    {kSoundRecordsOpen, "stages/page"},
    {kSoundRecordNew, "stages/new-record", {.volume = 0.7f}},
    {kSoundRecordThird, "stages/third-place", {.volume = 0.7f}},
    {kSoundRecordSecond, "stages/second-place", {.volume = 0.7f}},
    {kSoundRecordFirst, "stages/first-place", {.volume = 0.7f}},
    {kSoundRecordAll, "stages/all-places", {.volume = 0.7f}},

    {kSoundHits10, "hits/10", {.volume = 0.5f}},
    {kSoundHits20, "hits/20", {.volume = 0.5f}},
    {kSoundHits30, "hits/30", {.volume = 0.5f}},
    {kSoundHits40, "hits/40", {.volume = 0.5f}},
    {kSoundHits50, "hits/50", {.volume = 0.5f}},
    {kSoundHits60, "hits/60", {.volume = 0.55f}},
    {kSoundHits80, "hits/80", {.volume = 0.6f}},
    {kSoundHitsEnd, "hits/end", {.volume = 0.4f}},
    {kSoundIconAdded, "hits/one-more", {.volume = 0.6f}},
    {kSoundIconLastAdded, "hits/last-one", {.volume = 0.7f}},
    {kSoundIconLost, "hits/one-lost", {.volume = 0.6f}},
    {kSoundIconFirstLost, "hits/first-lost", {.volume = 0.6f}},
    {kSoundIconsLost, "hits/several-lost", {.volume = 0.6f}},

    {kSoundBoost, "aircraft/full-speed"},
    {kSoundBrake, "aircraft/full-brake"},
    {kSoundShockWave, "aircraft/sound-barrier"},
    {kSoundRoll, "aircraft/rolls", {.pitchVariation = 80}},
    {kSoundEntryFlight, "aircraft/flies-in"},
    {kSoundSpecialMode, "aircraft/special-mode"},
    {kSoundSpecialModeHeld, "aircraft/heartbeat", {.volume = 0.7f, .release = 300}},
    {kSoundSpecialModeLoop, "aircraft/glassy-air", {.volume = 0.5f, .attack = 500, .release = 400}},
    {kSoundSpecialModeReleased, "aircraft/released"},
    {kSoundSpecialModeOver, "aircraft/runs-out"},
    {kSoundSpecialModeRefused, "aircraft/not-ready", {.volume = 0.6f}},
    {kSoundRefillSmall, "aircraft/little-more", {.volume = 0.4f}},
    {kSoundRefillMedium, "aircraft/more", {.volume = 0.45f}},
    {kSoundRefillLarge, "aircraft/much-more", {.volume = 0.5f}},
    {kSoundShieldLow, "aircraft/shield-low", {.volume = 0.4f}},
    {kSoundShieldCritical, "aircraft/shield-critical", {.volume = 0.45f}},
    {kSoundPursuerNear, "aircraft/pursuer-near", {.volume = 0.6f}},
    {kSoundPursuerAims, "aircraft/pursuer-aims", {.volume = 0.6f}},
    {kSoundPlayerHit, "aircraft/hit", {.pitchVariation = 80}, 2},
    {kSoundPlayerHitByGun, "aircraft/gun-hit", {.pitchVariation = 80}, 2},
    {kSoundPlayerFalls, "aircraft/falls", {.release = 300}},
    {kSoundPlayerCrashes, "aircraft/crashes"},
    {kSoundTouchGround, "aircraft/ground", {.pitchVariation = 100}},
    {kSoundTouchMetal, "aircraft/metal", {.pitchVariation = 100}},
    {kSoundTouchRock, "aircraft/rock", {.pitchVariation = 100}},
    {kSoundTouchIce, "aircraft/ice", {.volume = 0.8f, .pitchVariation = 100}},

    {kSoundGunFires, "weapons/gun", {.volume = 0.9f, .release = 40}},
    {kSoundGunStops, "weapons/gun-stops", {.volume = 0.8f}},
    {kSoundMissileFired, "weapons/missile", {.volume = 0.8f, .pitchVariation = 60}, 2},
    {kSoundMissileBack, "weapons/missile-back", {.volume = 0.5f}},
    {kSoundNoAmmunition, "weapons/none-left", {.volume = 0.6f}},
    {kSoundSalvo, "weapons/salvo", {.volume = 0.9f}},
    {kSoundSalvoAtSeveral, "weapons/fan"},
    {kSoundLock, "weapons/mark", {.volume = 0.4f}},
    {kSoundLockOfTwo, "weapons/mark-two", {.volume = 0.4f}},
    {kSoundLockOfThree, "weapons/mark-three", {.volume = 0.4f}},
    {kSoundImpactGround, "weapons/ground", Often(0.4f, kImpact), 2},
    {kSoundImpactMetal, "weapons/metal", Often(0.4f, kImpact), 2},
    {kSoundImpactWater, "weapons/water", Often(0.4f, kImpact), 2},
    {kSoundImpactRock, "weapons/rock", Often(0.4f, kImpact), 2},
    {kSoundImpactIce, "weapons/ice", Often(0.6f, kImpact), 2},
    {kSoundImpactOfMissile, "weapons/missile-hits", Often(0.8f, kBlast)},

    {kSoundFlyBy, "enemies/passes", Passing(0.7f), 2},
    {kSoundFlyByHeadOn, "enemies/head-on", Passing(0.8f, kPassingHeadOn)},
    {kSoundFlyByLarge, "enemies/large-one", Passing(0.9f, kPassingLarge)},
    {kSoundDroneEngine, "enemies/drone", Steady(0.4f)},
    {kSoundPursuerEngine, "enemies/pursuer", Steady(0.4f)},
    {kSoundRamEngine, "enemies/ram", Steady(0.45f)},
    {kSoundEscortEngine, "enemies/escort", Steady(0.45f)},
    {kSoundAceEngine, "enemies/ace", Steady(0.45f)},
    {kSoundBomberEngine, "enemies/bomber", Steady(0.45f)},
    {kSoundTurretGun, "enemies/turret", {.volume = 0.4f}},
    {kSoundEnemyGun, "enemies/gun", {.volume = 0.4f, .release = 50}},
    {kSoundGuidedMissileStarts, "enemies/guided-missile", {.volume = 0.7f}},
    {kSoundMissileStarts, "enemies/missile", {.volume = 0.7f, .pitchVariation = 100}},
    {kSoundPlacedMineStarts, "enemies/placed-mine", {.volume = 0.5f, .pitchVariation = 100}},
    {kSoundMineStarts, "enemies/mine", {.volume = 0.5f, .pitchVariation = 100}},
    {kSoundShellStarts, "enemies/shell", {.volume = 0.6f, .pitchVariation = 100}},
    {kSoundMissilePasses, "enemies/missile-passes", Often(0.8f, kPassing, 150)},
    {kSoundMineHums, "enemies/mine-hums", Steady(0.2f)},
    {kSoundTargetHit, "enemies/gun-hits", Often(0.7f, kTick, 120), 3},
    {kSoundCarrierOpens, "enemies/hatch", {.volume = 0.6f}},

    {kSoundBlastNear, "blasts/near", Often(1, kBlast), 3},
    {kSoundBlastMiddle, "blasts/middle", Often(0.8f, kBlast), 2},
    {kSoundBlastFar, "blasts/far", Often(0.6f, kBlast), 2},
    {kSoundBlastOfTurret, "blasts/turret", Often(0.9f, kBlast), 2},
    {kSoundBlastSpreads, "blasts/spreads", {.volume = 0.9f}},

    {kSoundEventStarts, "events/starts", {.volume = 0.7f}},
    {kSoundEventWonBest, "events/won-best", {.volume = 0.8f}},
    {kSoundEventWon, "events/won", {.volume = 0.7f}},
    {kSoundEventLost, "events/lost", {.volume = 0.6f}},
    {kSoundEventCounts, "events/counts", {.volume = 0.5f}},
    {kSoundEventTick, "events/second", {.volume = 0.6f}},
    {kSoundEventTimeOver, "events/time-over", {.volume = 0.6f}},
    {kSoundBeamAlarm, "events/alarm", Steady(0.25f)},
    {kSoundMessageOpens, "events/message-opens", {.volume = 0.9f}},
    {kSoundMessageText, "events/message-text", {.volume = 0.7f}},
    {kSoundMessageCloses, "events/message-closes", {.volume = 0.9f}},
    {kSoundLessonOpens, "events/lesson-opens", {.volume = 0.9f}},
    {kSoundLessonCloses, "events/lesson-closes", {.volume = 0.9f}},
    {kSoundLessonCaption, "events/caption", {.volume = 0.5f}},
    {kSoundLessonExample, "events/example", {.volume = 0.5f}},
};

/// Scenes know them by their recordings' names only, and have more that are heard elsewhere too.
const Heard kSceneSounds[] = {
    {Sound{0x10130}, "scenes/approach"},
    {Sound{0x10131}, "scenes/fly-by"},
    {Sound{0x10132}, "scenes/spray", {.volume = 0.7f}},
    {Sound{0x10133}, "scenes/climb"},
    {Sound{0x10134}, "scenes/guns", {.volume = 0.7f}},
    {Sound{0x10135}, "scenes/deck", {.volume = 0.7f}},
    {Sound{0x10136}, "scenes/launch"},
};
// Further names for sounds that have their place in kEffects already, and one for no sound at all.
// The ids are whole here, with the slot in the upper half, unlike those that AddSounds gives to
// the bank.
const DataBlockValues kNames{
    {"rolls", kSoundRoll}, {"blast", kSoundBlastMiddle}, {"last-blast", kSoundBlastNear}, {"none", -1}};

/// Long ones lie in an archive, and are read while they play.
constexpr std::string_view kStreamed[]{"stages/title", "aircraft/heartbeat"};

// Joins the fixed names with those of the scenes' own sounds, so a new entry in kSceneSounds gets
// its name without further work.
std::string MakeSoundNames() {
  DataBlockValues names = kNames;
  for (const Heard& heard : kSceneSounds) {
    // Only what follows the first slash counts: "scenes/fly-by" becomes "fly-by". A name without a
    // slash would stay whole, because npos + 1 is 0. Nothing here looks for doubles, so a scene's
    // recording must not be called like one in kNames.
    names.emplace_back(heard.recording.substr(heard.recording.find('/') + 1), heard.sound);
  }
  // Sorts by name, since pairs compare their first part first. It has to come after the loop,
  // which appends the scenes' names at the end.
  std::ranges::sort(names);
  return MakeIndexedBlock(names, true);
}

// Reads one recording and decides where its samples go: into the bank, or into the archive with an
// entry in the bank.
void AddWave(SoundBankWriter& bank, SoundArchiveWriter& archive, const std::string& name) {
  const Recording recording = ReadRecording("sounds/" + name);
  // Compares the whole name of the wave, including the number of a choice. To stream
  // "weapons/missile", both "weapons/missile1" and "weapons/missile2" would have to stand in
  // kStreamed.
  if (std::ranges::find(kStreamed, name) == std::end(kStreamed)) return bank.AddWave(name, recording);
  // The bank and the archive get the same name for it, and must go on doing so if names change.
  bank.AddStreamedWave(name, recording);
  archive.Add(name, EncodeStreamedEffect(recording));
}

// Turns a list into waves and sounds of one bank. The archive is passed along because it is shared
// by both banks and gets only the streamed recordings.
void AddSounds(SoundBankWriter& bank, SoundArchiveWriter& archive, std::span<const Heard> sounds) {
  for (const auto& [sound, recording, how, choices] : sounds) {
    // A copy, as the lists are constant and the effect may be replaced below.
    SoundEffect effect = how;
    std::vector<SoundEffect> parts;
    // Counts from 1, like the files. For kSoundTargetHit with 3 choices it makes the parts
    // "enemies/gun-hits1" to "enemies/gun-hits3", each with the volume, variation and limit of the
    // entry.
    for (int i = 1; i <= choices; ++i) {
      parts.push_back(effect);
      parts.back().wave = recording + std::to_string(i);
    }
    // The group starts afresh and takes only its parts and the mode. If it kept the entry's values
    // too, volume and limit would stand in both the group and its parts.
    if (choices) effect = {.parts = parts, .mode = GroupMode::RandomNoRepeat};
    // Here the list only tells the next loop which wave to add. The effect stays as the entry
    // describes it, and the bank gets the recording's name beside it.
    if (!choices) parts = {{.wave = recording}};
    for (const SoundEffect& part : parts) AddWave(bank, archive, part.wave);
    // The bank knows a sound by the lower half of its id: 0x10132 becomes 0x0132. The upper half
    // is dropped, so two sounds in one list must differ in the lower one.
    bank.Add(sound & 0xFFFF, recording, effect);
  }
}

/// Each is as loud in front as behind.
void AddSpeakerGains() {
  // The first id of the bank in slot 1. The rows count up from here without gaps, whether or not a
  // sound has that id.
  uint32_t sound = 0x10000;
  // The reference matters: it writes into the title's table and not into a copy of the row.
  for (SpeakerRow& row : AddTable<SpeakerRow>(TablePlace::Sounds, kSpeakerRows)) row = {sound++, 1, 1, 0};
}

// Fills the writers first and finishes them afterwards, as a finished file can't hold what is
// added later. The archive is finished last of the three, since both banks may add to it.
const Step kSounds{"sounds", [](Folder& game) {
                     SoundBankWriter engines, effects;
                     SoundArchiveWriter archive;
                     AddSounds(engines, archive, kEngines);
                     game.Write(AddSoundBank(0, "jets"), engines.Finish());
                     // The control's name must be the one that Engine uses in its curve, hence the
                     // shared constant.
                     AddFileName(kSpeed);

                     // The number holds for all sounds with that name together: a missile that
                     // passes competes with an aircraft that flies by for this single place.
                     effects.Limit(kPassing, 1);
                     effects.Limit(kPassingHeadOn, 1);
                     effects.Limit(kPassingLarge, 1);
                     effects.Limit(kImpact, 4);
                     effects.Limit(kTick, 3);
                     // Shared by the four kinds of blasts with a limit and by the hits of
                     // missiles, so five at once in all, not five of each.
                     effects.Limit(kBlast, 5);
                     AddSounds(effects, archive, kEffects);
                     // In the same bank as the effects, because these ids have 1 in their upper
                     // half too.
                     AddSounds(effects, archive, kSceneSounds);
                     // Kept in a variable because the archive's path is made from it.
                     const std::string bank = AddSoundBank(1, "game");
                     game.Write(bank, effects.Finish());
                     // Replaces the ending: "streams/game.bank" gives
                     // "streams/game-streams.archive". If the bank is renamed, the archive
                     // follows.
                     game.Write(bank.substr(0, bank.rfind('.')) + "-streams.archive", archive.Finish());
                     game.Write(AddSoundNames(), MakeSoundNames());
                     AddSpeakerGains();
                   }};

}  // namespace
}  // namespace sample
