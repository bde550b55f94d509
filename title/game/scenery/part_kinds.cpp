/*
 * Finds out what a part of a stage object is and gives it functions that create, update or draw
 * it. StageObjPartKindOf is the way in: it settles the kind's number, makes sure that the part's
 * data is there, and returns a row of kKinds. The functions in that row read their data without
 * checks of their own. Effects and most models live as display objects, made once and then given
 * the record's matrix and level by the updates. The faded model has no object and is drawn
 * straight from its data.
 */
#include "title/game/scenery/part_kinds.h"

#include <algorithm>
#include <iterator>
#include <optional>
#include <set>
#include <span>

#include "title/engine/animation/model_objects.h"
#include "title/engine/animation/models.h"
#include "title/engine/core/containers.h"
#include "title/engine/effects/effect.h"
#include "title/engine/found/guess.h"
#include "title/engine/found/title_data.h"
#include "title/engine/math/angle.h"
#include "title/engine/math/matrix.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/view.h"
#include "title/game/scenery/light_groups.h"
#include "title/game/scenery/set_kinds.h"

namespace title {
namespace {

// Compared with the record's clock while the effect is shown, and with the count of frames while
// it is run ahead.
constexpr int32_t kCloudPause = 40, kSmokePause = 10;  // frames from one particle to the next
// Divided by the pause this gives the number of times that RunAhead applies the parameters: 600 /
// 40 = 15 for the cloud, 30 / 10 = 3 for the smoke.
constexpr int32_t kCloudAge = 600, kSmokeAge = 30;     // when they are first seen
constexpr uint32_t kFadedModel = 0x15001F;

const Constant<float> kCloudHeight{0x82020924, 35};

// The entry's count and address are taken as they are. StageObjPartKindOf has checked both with
// HasData before it hands out a kind that reads data, so the span has at least one record and
// front() may be used.
template <class T>
std::span<const T> DataOf(const StageObjPart& part) {
  return {static_cast<const T*>(part.entry.data.get()), size_t(part.entry.count)};
}

// Effects. New particles come at times, by the clock of the record.

uint32_t FlagsAt(const StageObjPart& part, int32_t pause) {
  // With a pause of 40 the flags are 0 while the clock reads 80, and kEffectHolds while it reads
  // 81 to 119.
  return ToInt(part.record.partClock) % pause == 0 ? 0u : kEffectHolds;
}

// One set of parameters for each emitter, in the order of the data. Level and matrix are the same
// in all of them, so they must be built anew whenever the record has moved or faded.
Vector<EffectParams> FromAll(const StageObjPart& part, uint32_t flags) {
  Vector<EffectParams> params;
  for (const StageObjPartEmitter& emitter : DataOf<StageObjPartEmitter>(part)) {
    params.push_back({.position = emitter.position,
                      .direction = emitter.direction,
                      .strength = part.level,
                      .matrix = part.record.matrix,
                      .flags = flags});
  }
  return params;
}

void SetDrift(const StageObjPart& part, DisplayObject* effect) {
  EffectSetDrift(effect, DataOf<StageObjPartEmitter>(part).front().drift);
}

/// As if it had been there before.
void RunAhead(DisplayObject* effect, int32_t frames, int32_t pause, std::span<const EffectParams> params) {
  // Counting starts at 1, so the parameters are applied after a full pause: with 30 frames and a
  // pause of 10, after frames 10, 20 and 30. They must come without kEffectHolds.
  for (int32_t frame = 1; frame <= frames; ++frame) {
    EffectRunFrame(effect);
    if (frame % pause == 0) EffectApplyParamsMulti(effect, params);
  }
}

// Only the first emitter counts here, unlike for fires and smokes. If there is no effect to be
// had, the null pointer stays in the record and StageObjRecordPartsUpdate tries again in the next
// frame.
DisplayObject* StageObjPartFx59Create(const StageObjPart& part) {
  const StageObjPartEmitter& emitter = DataOf<StageObjPartEmitter>(part).front();
  DisplayObject* const cloud = EffectCreate(kEffectClouds, kNoObjectList,
                                            {.position = emitter.position + Vec3{0, kCloudHeight, 0},
                                             .direction = emitter.direction,
                                             .strength = part.level,
                                             .matrix = part.record.matrix});
  if (!cloud) return nullptr;
  // Before RunAhead, so that the frames run in advance already have the drift.
  SetDrift(part, cloud);
  RunAhead(cloud, kCloudAge, kCloudPause, {{EffectParams{}}});
  return cloud;
}
// The effect is never null here, since StageObjRecordPartsUpdate calls the create function instead
// as long as there is none. Position and direction are left out; the matrix is what follows the
// scenery.
void StageObjPartFxSingleUpdate(const StageObjPart& part, DisplayObject* effect) {
  EffectApplyParams(effect,
                    {.strength = part.level, .matrix = part.record.matrix, .flags = FlagsAt(part, kCloudPause)});
  SetDrift(part, effect);
}

// Starts held, without drift and without frames run ahead. The drift, and the first parameters
// that aren't held, come from StageObjPartFxListUpdate.
DisplayObject* StageObjPartFx60Create(const StageObjPart& part) {
  return EffectCreateMulti(kEffectTorch, kNoObjectList, FromAll(part, kEffectHolds));
}
DisplayObject* StageObjPartFx61Create(const StageObjPart& part) {
  // The flags are 0 because the same parameters serve RunAhead, where each application has to
  // count.
  const Vector<EffectParams> params = FromAll(part, 0);
  DisplayObject* const smoke = EffectCreateMulti(kEffectChimney, kNoObjectList, params);
  if (!smoke) return nullptr;
  SetDrift(part, smoke);
  RunAhead(smoke, kSmokeAge, kSmokePause, params);
  return smoke;
}
// Serves fires and smokes alike, so both go by the pause of the smoke.
void StageObjPartFxListUpdate(const StageObjPart& part, DisplayObject* effect) {
  EffectApplyParamsMulti(effect, FromAll(part, FlagsAt(part, kSmokePause)));
  SetDrift(part, effect);
}

// Reads nothing from the part's data, which is why the row of this kind in kKinds has no record
// size and passes without data.
EffectParams MistParams(const StageObjPart& part) {
  return {.strength = part.level, .matrix = part.record.matrix, .flags = kEffectHolds};
}
/// Only where the scenery is solid.
DisplayObject* StageObjPartFx62Create(const StageObjPart& part) {
  // In a slot that isn't solid this returns null in each frame, so the mist is created as soon as
  // the flag is set. Once it exists, the flag is not looked at again.
  return part.slot.flags & kSetSolid ? EffectCreate(kEffectMist, kNoObjectList, MistParams(part)) : nullptr;
}
void StageObjPartFx62Update(const StageObjPart& part, DisplayObject* effect) {
  EffectApplyParams(effect, MistParams(part));
}

// Models.

Matrix PlaceOf(const StageObjPart& part, const Vec3& offset) {
  Matrix place = part.record.matrix;
  // Changes a copy: the record's matrix is shared by all its parts and must stay as it is.
  MatrixApplyTranslate(place, offset);
  return place;
}

DisplayObject* CreateModel(const StageObjPart& part, uint32_t model, const Matrix& place, uint32_t flags) {
  DisplayObject* const object = ObjectCreateModel(model, place, flags);
  ObjectSetParams(object, ModelObjectParams{.level = part.level});
  return object;
}
// Matrix and level go together, as the record may have moved and its row faded since the last
// frame.
void MoveModel(const StageObjPart& part, DisplayObject* object, const Matrix& place) {
  ObjectSetParams(object, ModelObjectParams{.matrix = place, .level = part.level});
}

/// The slot knows how far away the nearest one is.
void NoteDistance(const StageObjPart& part, const Matrix& place) {
  const float distance = Length(PlayerGetPosition() - place.Translation());
  // Only ever lowered here, so the order of parts and records doesn't matter: distances of 900,
  // 400 and 700 leave 400.
  part.slot.nearestModel = std::min(+part.slot.nearestModel, distance);
}
DisplayObject* StageObjPartNearModelCreate(const StageObjPart& part) {
  const Matrix place = PlaceOf(part, DataOf<Vec3>(part).front());
  // Noted here as well, because the frame that creates an object doesn't call its update.
  NoteDistance(part, place);
  return CreateModel(part, kModelShower, place, kModelObjectByCenter);
}
void StageObjPartNearModelUpdate(const StageObjPart& part, DisplayObject* object) {
  const Matrix place = PlaceOf(part, DataOf<Vec3>(part).front());
  MoveModel(part, object, place);
  NoteDistance(part, place);
}

DisplayObject* StageObjPartModelCreate(const StageObjPart& part) {
  const StageObjPartModel& data = DataOf<StageObjPartModel>(part).front();
  return CreateModel(part, data.model, PlaceOf(part, data.offset), kModelObjectHolds);
}
// The model's number is used at creation only. Later frames take just the offset from the data.
void StageObjPartModelUpdate(const StageObjPart& part, DisplayObject* object) {
  MoveModel(part, object, PlaceOf(part, DataOf<StageObjPartModel>(part).front().offset));
}

// A model that leans forward as the camera comes near, and is seen only between two distances.

const Constant<float> kLeaningHeight{0x82540E10, 50};
// Between also takes ranges that run downwards. At a distance of 1250 it gives (1250 - 2000) /
// (500 - 2000) = 0.5, half of the greatest lean, which is 15 degrees.
const Constant<float> kLeansFrom{0x82540E0C, 2000}, kLeansFully{0x82540E08, 500}, kGreatestLean{0x82540E04, 30};
// The smaller of the two fades counts. At 2750 the far one gives 0.5, at 350 the near one does,
// and from 500 to 2500 both are 1.
const Constant<float> kFarEnd{0x82540E00, 3000}, kFarFade{0x82540DFC, 2500};
const Constant<float> kNearFade{0x82540DF8, 500}, kNearEnd{0x82540DF4, 200};

/// From 0 at `from` to 1 at `to`.
float Between(float from, float to, float value) { return std::clamp((value - from) / (to - from), 0.f, 1.f); }

// Needs no update and no object: place, lean and fade are worked out anew for each drawing. The
// height in the data is ignored in favour of kLeaningHeight.
void StageObjPartFadedModelDraw(const StageObjPart& part) {
  const Vec3& offset = DataOf<Vec3>(part).front();
  MatrixPushLoad(part.record.matrix);
  MatrixTranslate({offset.x, kLeaningHeight, offset.z});
  // What lies ahead has a negative z in the view's space, hence the sign. It is measured at the
  // model's foot, before the turn. Behind the camera the distance is negative, which makes the
  // near fade 0.
  const float distance = -ViewGetViewMatrix().TransformPoint(MatrixGetTranslation()).z;
  MatrixRotateX(kGreatestLean * kRadiansPerDegree * Between(kLeansFrom, kLeansFully, distance));
  // After the last change to the matrix, since the model is drawn with what was submitted.
  MatrixSubmit();
  RenderDrawModelByIdAlpha(kFadedModel, true,
                           std::min(Between(kFarEnd, kFarFade, distance), Between(kNearEnd, kNearFade, distance)));
  MatrixPop();
}

/// By StageObjPartNumber.
const StageObjPartKind kKinds[] = {
    {.update = StageObjPartGroupUpdate, .draw = StageObjPartGroupDraw, .recordSize = sizeof(StageObjGroupLight)},
    {StageObjPartFx59Create, StageObjPartFxSingleUpdate, nullptr, sizeof(StageObjPartEmitter)},
    {StageObjPartFx60Create, StageObjPartFxListUpdate, nullptr, sizeof(StageObjPartEmitter)},
    {StageObjPartFx61Create, StageObjPartFxListUpdate, nullptr, sizeof(StageObjPartEmitter)},
    {StageObjPartFx62Create, StageObjPartFx62Update},
    {StageObjPartNearModelCreate, StageObjPartNearModelUpdate, nullptr, sizeof(Vec3)},
    {StageObjPartModelCreate, StageObjPartModelUpdate, nullptr, sizeof(StageObjPartModel)},
    {.draw = StageObjPartFadedModelDraw, .recordSize = sizeof(Vec3)},
};

// The row that the address was taken from is counted too, so 1 means that no other row has it.
auto CountSame(u32 PartRoutines::*routine, uint32_t address) {
  return std::ranges::count_if(partRoutines, [=](const PartRoutines& row) { return row.*routine == address; });
}
/// Only one kind has a drawing of its own beside the groups.
bool IsFadedModel(const PartRoutines& row) {
  // The group is told apart by its address in the table, not by its contents. Callers must
  // therefore pass a reference into partRoutines; a copy of the group's row would be taken for
  // another kind.
  return &row != &partRoutines[kPartGroup] && row.draw && CountSame(&PartRoutines::draw, row.draw) == 1;
}
/// Faded models need no object, so what creates theirs does nothing. Kinds that nobody knows may share it.
bool CreatesNothing(uint32_t create) {
  return !create || std::ranges::any_of(partRoutines, [=](const PartRoutines& row) {
    return row.create == create && IsFadedModel(row);
  });
}

/// In the title's code the routines that create objects lie in this order. Nothing if there are more of them.
std::optional<StageObjPartNumber> KindByCreate(uint32_t create) {
  constexpr StageObjPartNumber kOrder[] = {kPartSmokes, kPartFires, kPartCloud, kPartNearModel, kPartModel, kPartMist};
  // Sorts the addresses and drops those that occur twice, so that a position in it can be compared
  // with kOrder.
  std::set<uint32_t> known;
  for (const PartRoutines& row : partRoutines) {
    if (&row != &partRoutines[kPartGroup] && !CreatesNothing(row.create)) known.insert(row.create);
  }
  // With any number but six the positions mean nothing, and KindByRoutines goes on to judge by the
  // data.
  if (known.size() != std::size(kOrder)) return {};
  const auto found = known.find(create);
  // The third lowest address, for example, is at distance 2 and gives kPartCloud. A routine that
  // creates nothing isn't in the set: the answer is then kPartUnknown, which differs from no
  // answer and ends the search.
  return found == known.end() ? kPartUnknown : kOrder[std::distance(known.begin(), found)];
}

/// The kind of a part, by the title's routines for it and its data. What they don't tell isn't shown.
StageObjPartNumber KindByRoutines(const StageObjPartEntry& part) {
  // Takes part.kind as an index unchecked; StageObjPartKindOf has already turned away numbers
  // outside the table.
  const PartRoutines& row = partRoutines[part.kind];
  if (part.kind == kPartGroup) return kPartGroup;
  if (IsFadedModel(row)) return kPartFadedModel;
  if (const auto kind = KindByCreate(row.create)) return *kind;
  // From here on the order of the routines was no help. Mist is the one kind of object that does
  // without data.
  if (!part.data) return kPartMist;
  const u32* const first = DataAt(Ptr<const u32>::At(part.data.Address()));
  // The data of kPartModel begins with the number of a model, that of the other kinds of objects
  // with a coordinate.
  if (first && *first && IsModelId(*first)) return kPartModel;
  // Fires and smokes share their update, so a shared routine points to one of these two, and
  // smokes stand for both.
  return CountSame(&PartRoutines::update, row.update) > 1 ? kPartSmokes : kPartUnknown;
}

bool HasData(const StageObjPartEntry& part, int recordSize) {
  constexpr int32_t kMostRecords = 256;
  // The count is tested first, which keeps the product small: at most 256 * 48 = 12288 bytes for
  // the largest record. A count of 0 fails too, as the functions need a first record.
  return part.count > 0 && part.count <= kMostRecords &&
         AreThere(Ptr<const uint8_t>::At(part.data.Address()), part.count * recordSize);
}

}  // namespace

const StageObjPartKind& StageObjPartKindOf(const StageObjPartEntry& part) {
  // Static because a reference to it is returned. All its functions are null, so callers that test
  // them simply pass over the part.
  static constexpr StageObjPartKind kNothing;
  if (part.kind < 0 || part.kind >= kPartKinds) return kNothing;
  const bool hasRoutines = std::ranges::any_of(partRoutines, [](const PartRoutines& row) { return row.update != 0; });
  // If no row has an update routine there is nothing to compare, and the entry's own number is
  // used as a StageObjPartNumber.
  const int32_t number =
      hasRoutines ? Guess("the kind of scenery's parts", KindByRoutines(part), part.kind) : +part.kind;
  // kKinds has eight rows, so kPartUnknown, which is 8, ends here, as do entry numbers from 8 to
  // 13.
  if (number >= int32_t(std::size(kKinds))) return kNothing;
  const StageObjPartKind& kind = kKinds[number];
  return !kind.recordSize || HasData(part, kind.recordSize) ? kind : kNothing;
}

}  // namespace title
