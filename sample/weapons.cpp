// What the players fire: a gun that never runs dry, and a pair of missiles that come back.
#include "sample/sample.h"
#include "title/module/weapon_records.h"

namespace sample {
namespace {

const Step kWeapons{
    "weapons", [](Folder&) {
      using namespace title;
      weaponKinds[1] = {
          .magazine = kUnlimitedAmmo, .cooldown = 0.1f, .handler = WeaponHandler::Rapid, .aim = WeaponAim::Point};
      weaponKinds[2] = {.magazine = 2,
                        .reserve = 60,
                        .switchDelay = 30,
                        .cooldown = 0.3f,
                        .handler = WeaponHandler::Lock,
                        .aim = WeaponAim::Ahead};
      weaponSounds[1] = {.fire = -1, .addAmmo = -1};
      weaponSounds[2] = {.comesBack = 1, .fire = -1, .addAmmo = -1};
    }};

}  // namespace
}  // namespace sample
