// The animated models of the game, named for what the player sees.
#pragma once

#include <cstdint>

namespace title {

/// The bank in the highest byte, and the model's number in the file in the next one. The lowest byte names a part.
enum AnimatedModel : uint32_t {
  // Of aircraft.
  kModelEngineGlow = 0x02000000,
  kModelEngineTrail = 0x02010000,
  kModelEnginePlume = 0x02020000,
  kModelEngineCore = 0x02030000,
  kModelSimpleFlame = 0x02130000,
  kModelFarEngine = 0x02070000,
  kModelShockWave = 0x020B0000,
  kModelGroundShadow = 0x02040000,

  // Of the special mode.
  kModelSpecialModeAura = 0x02140000,
  kModelSpecialModeStreaks = 0x02150000,
  kModelSpecialModeVeil = 0x02160000,
  kModelPartnersAura = 0x021F0000,  ///< also of an aircraft that takes off, like his wake
  kModelPartnersWake = 0x02200000,

  // Of weapons.
  kModelMuzzleFlash1 = 0x02080000,
  kModelMuzzleFlash2 = 0x02090000,
  kModelMuzzleFlash3 = 0x020A0000,
  kModelGlowOfFirstPlayer = 0x02250000,  ///< of his missiles
  kModelGlowOfSecondPlayer = 0x02260000,
  kModelGlowOfShots = 0x022D0000,
  kModelFireball = 0x02060000,
  kModelHatchOpen = 0x02270000,
  kModelHatchClosed = 0x02280000,
  kModelHatchBare = 0x02290000,

  // What flies past, or stands in the land.
  kModelStreaks = 0x020E0000,
  kModelDropsOverLand = 0x021C0000,
  kModelDropsInShowers = 0x021D0000,
  kModelDropsOverCity = 0x021E0000,
  kModelDropsOverIslands = 0x022A0000,
  kModelShower = 0x02180000,
  kModelBirdsOverCanyon = 0x020F0000,
  kModelBirdsOverIslands = 0x02100000,
  kModelBackdrop = 0x020D0000,
  kModelLighthouse = 0x01300000,
  kModelRadar = 0x01310000,
  kModelWindWheel = 0x01320000,
  kModelOtherWindWheel = 0x01330000,

  // In scenes.
  kModelWreck = 0x02110000,
  kModelWreckAtNight = 0x022C0000,
  kModelBalloons = 0x02340000,
};

}  // namespace title
