// Enemies that are put together from steel, in one style. A file that brings some lists them with what the title has to
// know of them:
//
//   const Machines kMachines{{kPatrolBoat, {.actorKind = 20, .make = MakeBoat, .durability = 40, .score = 200}}};
#pragma once

#include <vector>

#include "sample/machines/ship.h"
#include "sample/stages/encounters.h"
#include "sample/writers/model_bank_writer.h"

namespace sample {

constexpr Vec4 kGrey{0.34f, 0.37f, 0.41f, 1}, kDeckGrey{0.22f, 0.24f, 0.27f, 1}, kDark{0.07f, 0.08f, 0.09f, 1},
    kStripe{0.95f, 0.3f, 0.05f, 1}, kWindow{0.04f, 0.12f, 0.16f, 1}, kPale{0.62f, 0.66f, 0.7f, 1},
    kGlow{3.2f, 0.7f, 0.25f, 1}, kBlueGlow{0.6f, 1.8f, 3.2f, 1};

Model Paint(const char* name, const Ship& ship);

using ModelMaker = Model (*)();

/// A gun or a launcher. Missiles leave it along its y, shots along its -z, by turns from its muzzles.
struct Mount {
  ModelMaker make;
  std::vector<Vec3> muzzles;
  float flash = 1;
};
extern const Mount kLightGun, kHeavyGun;

struct Machine {
  int actorKind;
  ModelMaker make;
  const Mount* mount = nullptr;
  Vec3 mountPlace{0, 0, 0};
  float mountPitch = 0;         ///< degrees
  std::vector<Vec3> guns{};     ///< that don't turn; empty: it fires with the mount only
  std::vector<Vec3> engines{};  ///< the nozzles of at most three
  float engineRadius = 0.5f;
  uint32_t durability, score;
  uint32_t flags = 0;                  ///< StageKindFlag bits
  std::vector<Vec3> marks{{0, 0, 0}};  ///< what the player can aim at
  float markRadius = 4;
  bool isLarge = false;  ///< can be hit where its first mesh is, not only in the middle. There is room for 12
};
/// The same one for another kind of enemy.
inline Machine Stronger(Machine machine, uint32_t durability, uint32_t score) {
  machine.durability = durability;
  machine.score = score;
  return machine;
}
/// By kinds of enemies.
using Machines = Parts<Machine>;

/// What can be hit of the large ones.
std::vector<Model> MakeMachineMeshes();

}  // namespace sample
