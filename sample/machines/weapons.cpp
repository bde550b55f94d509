// What the players fire: a gun that never runs dry, and a pair of missiles that come back. With it, what all shots are
// like.
#include <algorithm>
#include <cmath>

#include "sample/pictures.h"
#include "sample/screens/layouts.h"
#include "sample/screens/screen_parts.h"
#include "sample/tables.h"
#include "title/game/weapons/shot_kinds.h"
#include "title/game/weapons/weapon_records.h"

namespace sample {
namespace {

// Fills the records of two weapons and draws how they appear on the screen. The numbers here are
// indices: the weapon picks its row in weaponKinds, weaponSounds and weaponDisplays, and the
// handler is stored in that row. The missile's picture and the sign for unlimited ammunition are
// registered separately, and the display finds the picture by its number.
enum : int { kGun = 1, kMissiles };
enum : int { kRapidHandler, kLockHandler };

constexpr int32_t kMissilePicture = 0x20270;
constexpr int kWidth = 26, kHeight = 72;
constexpr float kLeft = 1130, kBottom = 690, kStep = 34;

/// Stands upright, with a glowing tail.
Painting PaintMissile() {
  return {kWidth, kHeight, [](float left, float top) -> Painting::Pixel {
            const float side = std::abs(left - kWidth / 2.f);
            // How far a point lies inside the shape, negative outside: min cuts shapes with each
            // other, max joins them. The nose widens from 0 at row 4 to 4.5 at row 18; at 7.5 it
            // is 2.25 to each side.
            const float body = std::min({4.5f * std::sqrt(std::clamp((top - 4) / 14, 0.f, 1.f)) - side, 62 - top});
            const float fins = std::min({top - 46 - side, 62 - top, 11 - side});
            const float depth = std::max(body, fins);
            // Begins at row 61, 3.5 wide to each side, and narrows to a point at row 70.
            const float flame = std::min(top - 61, 3.5f * (70 - top) / 9 - side);
            const Light metal = Mix(Light{3, 3.4f, 4}, Light{40, 44, 50}, Ramp(5, -2, side));
            const Light shade = top < 18 ? Light{46, 9, 4} : metal;
            if (flame > depth) return {{48, 20, 3}, Ramp(-1, 1, flame)};
            // Opacity is full before the color starts to rise from black, which leaves a dark
            // outline around the missile.
            return {Mix(Light{}, shade, Ramp(0, 1.2f, depth)), Ramp(-2, -0.5f, depth)};
          }};
}

constexpr float kPulse = 40;
/// Beside the single missile that stands for any number.
Layout MakeUnlimitedLayout() {
  const ScreenParts parts(kScoreBank);
  constexpr float kX = kLeft + 66, kY = kBottom - 34;
  // Centers 26 apart with rings 34 wide: they overlap by 8 and read as the sign for infinity.
  Animation left = parts.Show(Shape::Ring, kX - 13, kY, 34, 34), right = parts.Show(Shape::Ring, kX + 13, kY, 34, 34);
  // Ends at the value it starts with, so the pulse repeats smoothly.
  left.opacity = right.opacity = {{0, 0.6f}, {kPulse / 2, 1}, {kPulse, 0.6f}};
  return {.end = kPulse, .animations = {left, right}};
}

const Pictures kPictures{{kMissilePicture, {PaintMissile}}};
const Layouts kLayouts{{title::kLayoutUnlimited, MakeUnlimitedLayout}};

const Step kWeapons{
    "weapons", [](Folder&) {
      using namespace title;
      weaponKinds[kGun] = {
          .magazine = kUnlimitedAmmo, .cooldown = 0.1f, .handler = kRapidHandler, .aim = WeaponAim::Point};
      weaponKinds[kMissiles] = {.magazine = 2,
                                .reserve = 60,
                                .switchDelay = 30,
                                .cooldown = 0.3f,
                                .handler = kLockHandler,
                                .aim = WeaponAim::Ahead};
      weaponSounds[kGun] = {.fire = kSoundGunFires, .addAmmo = kNoSound};
      weaponSounds[kMissiles] = {.comesBack = 1, .fire = kSoundMissileFired, .addAmmo = kSoundMissileBack};
      weaponDisplays[kMissiles] = {
          .unitStep = kStep, .x = kLeft, .y = kBottom, .unitImage = kMissilePicture, .tenImage = -1, .shotEffect = -1};
      // Covers the whole table, not just the kinds that these two weapons fire.
      for (int i = 0; i < kShotKindCount; ++i) shotKindTable[i] = ShotKindStandIn(i);
      AddTable(TablePlace::ShotModels, ShotModelStandIns());
    }};

}  // namespace
}  // namespace sample
