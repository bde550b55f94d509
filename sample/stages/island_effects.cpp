// What moves on the islands: smoke over the stations, mist, clouds, and lights on the towers.
#include "sample/sample.h"
#include "title/game/scenery/part_kinds.h"
#include "title/game/scenery/set_tables.h"

namespace sample {
namespace {

using namespace title;

/// Only the first number is the title's own. What the others are is told by their routines.
enum PartKind : int32_t { kLamps, kMistBank = 3, kMist = 5, kCloud, kSmoke = 9, kFire, kNearModel = 12, kModel };

/// Which routines make, move and draw each kind. Some kinds share theirs.
void SetRoutines() {
  // Numbers of routines within the scenery's code, counted on from 40. The second list continues
  // the first, from kMoveModel = 48 to kDrawMistBank = 54, so a name put in between would shift
  // those after it and bind the kinds to other routines.
  enum { kMakeSmoke = 40, kMoveList, kMakeFire, kMakeCloud, kMoveOne, kMakeNearModel, kMoveNearModel, kMakeModel };
  enum { kMoveModel = kMakeModel + 1, kMakeMist, kMoveMist, kMakeLamps, kMoveLamps, kDrawLamps, kDrawMistBank };
  const auto at = [](size_t routine) -> u32 { return AddressOf(CodeOf::Scenery, routine); };
  partRoutines[kLamps] = {at(kMakeLamps), at(kMoveLamps), at(kDrawLamps)};
  // Has nothing to make or move. Roles that aren't named here keep their default, as the drawing
  // of mist, clouds, smoke and fire does below.
  partRoutines[kMistBank] = {.draw = at(kDrawMistBank)};
  partRoutines[kMist] = {at(kMakeMist), at(kMoveMist)};
  partRoutines[kCloud] = {at(kMakeCloud), at(kMoveOne)};
  partRoutines[kSmoke] = {at(kMakeSmoke), at(kMoveList)};
  partRoutines[kFire] = {at(kMakeFire), at(kMoveList)};
  partRoutines[kNearModel] = {at(kMakeNearModel), at(kMoveNearModel)};
  partRoutines[kModel] = {at(kMakeModel), at(kMoveModel)};
}

// The entry holds a kind, a count and the list, but not the type of its elements. T therefore has
// to be what the routines of this kind read: emitters for smoke, fire and clouds, lights for
// lamps, bare places for mist banks.
template <class T>
StageObjPartEntry Part(PartKind kind, const std::vector<T>& data) {
  return {.kind = kind, .count = int32_t(data.size()), .data = AddList(data)};
}
StageObjPartList List(const std::vector<StageObjPartEntry>& parts) { return {int32_t(parts.size()), AddList(parts)}; }

// Shared by smoke and fires, so that both drift the same way. Smoke rises at 0.45, fires at 0.3; a
// cloud has no wind and moves by its own 0.3 along x.
constexpr Vec3 kWind{0.25f, 0, 0.05f};

StageObjPartEntry Smoke(const std::vector<Vec3>& places) {
  std::vector<StageObjPartEmitter> emitters;
  for (const Vec3& place : places) emitters.push_back({place, {0, 0.45f, 0}, kWind});
  return Part(kSmoke, emitters);
}
StageObjPartEntry Fires(const std::vector<Vec3>& places) {
  std::vector<StageObjPartEmitter> emitters;
  for (const Vec3& place : places) emitters.push_back({place, {0, 0.3f, 0}, kWind});
  return Part(kFire, emitters);
}
StageObjPartEntry Cloud(const Vec3& place) {
  return Part(kCloud, std::vector<StageObjPartEmitter>{{place, {0.3f, 0, 0}, {}}});
}
/// Lights that warn aircraft.
StageObjPartEntry Lamps(const std::vector<Vec3>& places) {
  std::vector<StageObjGroupLight> lamps;
  for (const Vec3& place : places) {
    // The size is taken before the lamp is added, so four lamps start at 0, 17, 34 and 51 and
    // don't pulse together.
    lamps.push_back({.mode = kGroupPulses, .position = place, .size = {14, 14}, .start = 17 * float(lamps.size())});
  }
  return Part(kLamps, lamps);
}
StageObjPartEntry MistBank(const Vec3& place) { return Part(kMistBank, std::vector{place}); }

const Step kParts{
    "parts of the islands", [](Folder&) {
      // The lists below name kinds by number, and this is what gives those kinds their routines.
      SetRoutines();
      for (size_t i = 0; i < groupPictures.size(); ++i) groupPictures[i] = uint32_t(i);
      familyModelParts[0] = List({Smoke({{-150, 90, 260}}), Fires({{-190, 150, 330}})});
      familyModelParts[2] = List({MistBank({-150, 0, 200})});
      familyModelParts[3] = List({Smoke({{190, 100, -80}, {350, 70, -210}}), Fires({{140, 172, 0}})});
      familyModelParts[4] = List({Lamps({{330, 350, 560}, {350, 278, 210}, {-340, 398, -380}, {-360, 214, 330}})});
      familyModelParts[6] = List({MistBank({100, 0, 80})});
      familyModelParts[8] = List({Cloud({500, 260, -120})});
    }};

}  // namespace
}  // namespace sample
