/*
 * Draws chains of quads that are strung along a random walk. Chains live in a pool, and a display
 * object holds the number of its chain, which ChainOf looks up for drawing, release and the later
 * changes. PointChainPoolAlloc and PointChainKindsInit must both have run before PointChainCreate
 * can succeed, as it needs a free chain and the pictures of the kind. Create places the points
 * once; Draw turns them into quads facing the camera, and Release puts the chain back to its
 * defaults, which frees it.
 */
#include "title/engine/effects/point_chains.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "title/engine/core/containers.h"
#include "title/engine/core/pause.h"
#include "title/engine/effects/chain_kinds.h"
#include "title/engine/effects/effect_records.h"
#include "title/engine/effects/quads.h"
#include "title/engine/found/data_check.h"
#include "title/engine/math/matrix.h"
#include "title/engine/math/random.h"
#include "title/engine/passes/render_queue.h"
#include "title/engine/world/view.h"

namespace title {
namespace {

constexpr size_t kMostChains = 800, kMostPoints = 32;
constexpr int32_t kMostPictures = 64;

struct ChainPoint {
  Vec3 position;
  Vec2 size;
  float angle;
  size_t picture;
};

struct Chain {
  bool isUsed = false, isEnabled = true;
  int32_t kind = 0;
  int32_t objectList = kNoObjectList;
  float level = 1;
  Matrix matrix = Matrix::Identity();
  ChainPoint points[kMostPoints];
  size_t count = 0;
};
Vector<Chain> chains;

Vector<QuadPicture> pictures[kPointChainKindCount];

const DataCheck kCheck{[] {
  for (const Ptr<const PointChainKind>& kind : pointChainKinds) {
    if (!KeepRecords(kind)) continue;
    KeepRecords(kind->firstImages, kind->pictures);
    KeepRecords(kind->secondImages, kind->pictures);
  }
}};

struct ChainObject : DisplayObject {
  static constexpr ObjectType kType = kObjectPointChain;

  s32 number;
};

// Null also after PointChainPoolFree, so that an object that outlives the pool does nothing.
Chain* ChainOf(const DisplayObject* object) {
  if (!object || object->type != kObjectPointChain || chains.empty()) return nullptr;
  return &chains[static_cast<const ChainObject*>(object)->number];
}

Vec3 RandomDirection() {
  const float x = RandFloat() - 0.5f, y = RandFloat() - 0.5f;
  const Vec3 way{x, y, RandFloat() - 0.5f};
  return way == Vec3{} ? Vec3{1, 0, 0} : Vec3Normalize(way);
}

/// Each point lies a step away from the last one.
void PlacePoints(Chain& chain, const PointChainKind& kind, Vec3 place) {
  const ObjectList* const list = ObjectGetList(chain.objectList);
  chain.count = std::min(size_t(std::max(+kind.points, 0)), kMostPoints);
  Vec3 places[kMostPoints];
  for (size_t i = 0; i < chain.count; ++i) {
    // The height is limited before the next step, which starts from here, so the walk can't run
    // off beyond the limits. If lowest were above highest, highest would win.
    place.y = std::min(std::max(+place.y, +kind.lowest), +kind.highest);
    // The walk itself isn't in the space of the list. The inverse takes the point there, and the
    // list's matrix in Draw brings it back.
    places[i] = list ? list->inverse.TransformPoint(place) : place;
    place += RandomDirection() * kind.step;
  }
  // A second loop, so that the random numbers for the places come before those for the looks. A
  // fixed seed gives the same chain as long as this order stays.
  for (size_t i = 0; i < chain.count; ++i) {
    ChainPoint& point = chain.points[i];
    point.position = places[i];
    point.size.x = std::lerp(kind.smallest.x, kind.largest.x, RandFloat());
    point.size.y = std::lerp(kind.smallest.y, kind.largest.y, RandFloat());
    point.angle = RandFloat() * 2 * std::numbers::pi_v<float>;
    // PointChainKindsInit builds at most 64 pictures, so the number must stay below that: a kind
    // with 100 gives 0 to 63.
    point.picture = size_t(RandIntRange(0, std::clamp(kind.pictures - 1, 0, kMostPictures - 1)));
  }
}

void Draw(const DisplayObject* object) {
  const Chain* const chain = ChainOf(object);
  if (!chain || !chain->isEnabled) return;
  const PointChainKind& kind = *pointChainKinds[chain->kind];
  const float level = chain->level * kind.level / EffectGetFullAlpha();
  if (level <= 0) return;
  Matrix toView = MatrixProduct(ViewGetMain().viewMatrix, chain->matrix);
  if (const ObjectList* const list = ObjectGetList(chain->objectList)) toView = MatrixProduct(toView, list->matrix);

  const Vec3 color = GeomStreamLitColor();
  const float roll = ViewGetRotation().z;
  for (const auto& [position, size, angle, number] : std::span(chain->points, chain->count)) {
    const Vec3 center = toView.TransformPoint(position);
    // What is in front of the camera has a negative z. Half the diagonal covers the quad at any
    // angle: 2.5 for a size of 3 by 4.
    if (center.z >= 0 || !ViewSphereVisibleSized(center, std::hypot(size.x, size.y) / 2)) continue;
    const std::optional<StreamRecord> vertices = GeomStreamReserve(4);
    if (!vertices) return;
    // With a nearFade of 10, a point 4 in front of the camera has 0.4 of its alpha. A nearFade of
    // 0 turns the fading off and must not reach the division.
    const float fade = kind.nearFade > 0 ? std::min(-center.z / kind.nearFade, 1.f) : 1;
    const auto& [header, coordinates] = pictures[chain->kind][number];
    const Vec3 normal = FacingQuadBuild(
        *vertices,
        {.center = center, .size = size, .angle = roll + angle, .color = {color.x, color.y, color.z, fade * level}});
    if (header && header->flags & kGeomStreamNormals) QuadSetNormals(*vertices, normal);
    QuadSetTexCoords(*vertices, coordinates);
    RenderQueueDrawObject({.header = header, .firstVertex = vertices->first, .depth = center.z, .count = 4},
                          kDefaultDrawLayer);
  }
}

void Release(DisplayObject* object) {
  if (Chain* const chain = ChainOf(object)) *chain = {};
}

}  // namespace

void PointChainPoolAlloc() { chains.resize(kMostChains); }
void PointChainPoolFree() { chains = {}; }

void PointChainKindsInit() {
  std::ranges::fill(chains, Chain{});
  for (size_t number = 0; number < pointChainKinds.size(); ++number) {
    pictures[number].clear();
    const PointChainKind* const kind = pointChainKinds[number];
    // A number without a kind keeps an empty list, by which PointChainCreate refuses it.
    for (int32_t i = 0; kind && i < std::min(+kind->pictures, kMostPictures); ++i) {
      const int32_t first = kind->firstImages ? +kind->firstImages[i] : kNoImage;
      const int32_t second = kind->secondImages ? +kind->secondImages[i] : kNoImage;
      pictures[number].push_back(QuadPictureMake(kind->drawFlags, first, second));
    }
  }
}

DisplayObject* PointChainCreate(int32_t kind, int32_t objectList, const PointChainParams& params) {
  if (kind < 0 || kind >= kPointChainKindCount || pictures[kind].empty()) return nullptr;
  if (objectList < kNoObjectList || objectList >= kObjectListCount || PauseIsActive()) return nullptr;
  const auto chain = std::ranges::find(chains, false, &Chain::isUsed);
  // The object comes before the chain is marked as used, so a failure here leaves the pool as it
  // was.
  auto* const object = chain != chains.end() ? ObjectAlloc<ChainObject>() : nullptr;
  if (!object) return nullptr;
  object->number = int32_t(chain - chains.begin());
  object->draw = Draw;
  object->release = Release;

  chain->isUsed = true;
  chain->kind = kind;
  chain->objectList = objectList;
  chain->level = params.level.value_or(1);
  const PointChainKind& look = *pointChainKinds[kind];
  // Drawn before a fixed seed is set, and used as the seed afterwards. Otherwise the random
  // numbers that follow such a chain would be the same each time.
  const uint32_t next = uint32_t(RandInt()) << 15 | uint32_t(RandInt());
  if (!look.isRandom) RandSeed(uint32_t(ToInt(look.seed)));
  PlacePoints(*chain, look, params.position.value_or(Vec3{}));
  RandSeed(next);
  return object;
}

void PointChainDestroy(Ptr<DisplayObject>& chain) {
  PointChainSetEnabled(chain, false);
  ObjectRelease(chain);
}

void PointChainMove(DisplayObject* object, const PointChainParams& params) {
  Chain* const chain = ChainOf(object);
  if (!chain) return;
  if (params.position) {
    // The first point lands on the new position and the others keep their places relative to it,
    // without a new walk or new limits to their heights.
    const Vec3 way = *params.position - chain->points[0].position;
    for (ChainPoint& point : std::span(chain->points, chain->count)) point.position += way;
  }
  chain->level = params.level.value_or(chain->level);
}
void PointChainSetMatrix(DisplayObject* object, const Matrix& matrix) {
  if (Chain* const chain = ChainOf(object)) chain->matrix = matrix;
}
void PointChainSetEnabled(DisplayObject* object, bool on) {
  if (Chain* const chain = ChainOf(object)) chain->isEnabled = on;
}
void PointChainClampCount(DisplayObject* object, int32_t count) {
  // Can shorten a chain but not lengthen it again; a negative count gives 0.
  if (Chain* const chain = ChainOf(object)) chain->count = std::min(chain->count, size_t(std::max(count, 0)));
}

}  // namespace title
