/*
 * Shows particle effects at three ages each, driven by tables instead of code for each kind.
 * `Draw` turns a table's rows into `Shown` entries for `DrawMoments`, which calls `Begin` when an
 * instance's time has come. `Begin` creates the effect with its first particles and returns a life
 * that plays the owner: it moves along and feeds new particles while the row says so. The lives
 * refer to the rows, which must therefore outlast the picture.
 */
#include "gallery/particles.h"

#include <vector>

#include "gallery/moments.h"
#include "title/engine/effects/effect_records.h"
#include "title/engine/math/matrix.h"
#include "title/engine/math/random.h"
#include "title/engine/world/view.h"

using namespace title;

namespace gallery {

// With the defaults, one particle starts at the beginning and nothing follows. Rows name the
// fields they set, and C++ wants those names in the order of this declaration, so moving a field
// breaks the tables.
struct Particles {
  EffectKind kind;
  float size;        ///< metres that the cell is high
  int frames;        ///< up to the last picture
  // Feeding stops when the age reaches this number. The particles of age 0 come from the creation
  // and don't depend on it.
  int fed = 0;       ///< frames in which its owner makes new particles
  Vec3 direction{};  ///< of these
  Vec3 way{};        ///< of the owner, by frame
  int count = 1;     ///< particles that start together, by chance up to `scatter` to each side
  // Added to each part of `direction`, not to the position: the particles start at one point and
  // fly apart.
  float scatter = 0;
  int pause = 1;  ///< frames from one new particle to the next
};

namespace {

// More than the `frames` of any row, of which the longest has 2500, so feeding goes on up to the
// picture.
constexpr int kAlways = 9999;
constexpr Vec3 kFlight{0.9f, 0.15f, 0}, kFall{0.6f, -0.2f, 0}, kRise{0, 0.6f, 0};

// These 24 rows fill the grid, as many as `kMostShown` allows; one more would lie below the
// picture's edge. Rows take the cells from left to right, so their order is the layout. Trails
// have a `way` and leave particles behind a moving owner, while the lights stay in place and are
// renewed in each frame.
const Particles kAircraft[] = {
    {.kind = kEffectExhaust, .size = 7, .frames = 30, .fed = kAlways, .direction = {-1, 0, 0}},
    {.kind = kEffectSceneExhaust, .size = 7, .frames = 30, .fed = kAlways, .direction = {-1, 0, 0}},
    {.kind = kEffectWingTrail, .size = 16, .frames = 36, .fed = kAlways, .way = kFlight},
    {.kind = kEffectMuzzleFire, .size = 6, .frames = 2},
    {.kind = kEffectRedLightInView, .size = 3, .frames = 10, .fed = kAlways},
    {.kind = kEffectWhiteLightInView, .size = 3, .frames = 10, .fed = kAlways},
    {.kind = kEffectGreenLightInView, .size = 3, .frames = 10, .fed = kAlways},
    {.kind = kEffectRedLight, .size = 3, .frames = 10, .fed = kAlways},
    {.kind = kEffectWhiteLight, .size = 3, .frames = 10, .fed = kAlways},
    {.kind = kEffectGreenLight, .size = 3, .frames = 10, .fed = kAlways},
    {.kind = kEffectRedNightLight, .size = 6, .frames = 10, .fed = kAlways},
    {.kind = kEffectWhiteNightLight, .size = 6, .frames = 10, .fed = kAlways},
    {.kind = kEffectGreenNightLight, .size = 6, .frames = 10, .fed = kAlways},
    // Over the sea, where one sees them.
    {.kind = kEffectHaze, .size = 10, .frames = 20, .fed = kAlways, .direction = {0.8f, 0, 0}},
    {.kind = kEffectWingMist, .size = 2, .frames = 12, .fed = kAlways, .way = {0.03f, 0, 0}},
    {.kind = kEffectMissileSmoke, .size = 30, .frames = 50, .fed = kAlways, .way = kFlight},
    {.kind = kEffectMissileSmokeInStage, .size = 30, .frames = 50, .fed = kAlways, .way = kFlight},
    {.kind = kEffectCarriedTrail, .size = 30, .frames = 50, .fed = kAlways, .way = kFlight},
    {.kind = kEffectSceneHatch, .size = 30, .frames = 50, .fed = kAlways, .way = kFlight},
    {.kind = kEffectSceneFire, .size = 36, .frames = 50, .fed = kAlways, .way = kFlight},
    {.kind = kEffectSceneSpray,
     .size = 30,
     .frames = 40,
     .fed = kAlways,
     .direction = {-1, 0.6f, 0},
     .way = {0.5f, 0, 0}},
    {.kind = kEffectPieceTrail, .size = 30, .frames = 45, .fed = kAlways, .way = kFall},
    {.kind = kEffectBurningTrail, .size = 36, .frames = 50, .fed = kAlways, .way = kFall},
    {.kind = kEffectWreckFire, .size = 30, .frames = 50, .fed = kAlways, .way = kFall},
};

// Most of these happen once: `count` particles start together, spread by `scatter`, and no more
// are made. The few rows with `fed` are trails, which need a moving owner to be seen.
const Particles kBlasts[] = {
    {.kind = kEffectBlastFlash, .size = 60, .frames = 10},
    {.kind = kEffectBlastFire, .size = 40, .frames = 45, .count = 5, .scatter = 0.2f},
    {.kind = kEffectBlastRing, .size = 90, .frames = 20},
    {.kind = kEffectLargeBlastFire, .size = 80, .frames = 65, .count = 5, .scatter = 0.3f},
    {.kind = kEffectSceneBlast, .size = 60, .frames = 55, .count = 5, .scatter = 0.25f},
    {.kind = kEffectSmallBlastFire, .size = 24, .frames = 30, .count = 5, .scatter = 0.15f},
    {.kind = kEffectBlastPieces, .size = 40, .frames = 45, .count = 9, .scatter = 0.5f},
    {.kind = kEffectGroundPieces, .size = 30, .frames = 32, .count = 9, .scatter = 0.5f},
    {.kind = kEffectBlastSparks, .size = 24, .frames = 40, .count = 40, .scatter = 0.3f},
    {.kind = kEffectBlastStreaks, .size = 36, .frames = 22, .count = 16, .scatter = 1},
    {.kind = kEffectGroundStreaks, .size = 24, .frames = 28, .count = 30, .scatter = 0.4f},
    {.kind = kEffectGroundSparks, .size = 30, .frames = 15, .count = 16, .scatter = 1},
    {.kind = kEffectPieceFire, .size = 24, .frames = 40, .fed = kAlways, .way = kFall},
    {.kind = kEffectPieceSmoke, .size = 16, .frames = 55, .count = 5, .scatter = 0.1f},
    {.kind = kEffectGroundSmoke, .size = 24, .frames = 45, .count = 5, .scatter = 0.15f},
    {.kind = kEffectPlasmaFlash, .size = 60, .frames = 10},
    {.kind = kEffectPlasmaSparks, .size = 24, .frames = 36, .count = 40, .scatter = 0.3f},
    {.kind = kEffectPlasmaPieces, .size = 40, .frames = 36, .count = 9, .scatter = 0.5f},
    {.kind = kEffectPlasmaTrail, .size = 30, .frames = 45, .fed = kAlways, .way = {0.6f, 0.2f, 0}},
    {.kind = kEffectPlasmaRing, .size = 90, .frames = 20},
};

// None of these is fed, so all that is seen comes from the first frame. The drops add their
// scatter to `kRise`: with 0.6 upwards and 0.25 to each side, they rise at 0.35 to 0.85 and never
// start downwards.
const Particles kHits[] = {
    {.kind = kEffectHitSparks, .size = 8, .frames = 14, .count = 16, .scatter = 0.2f},
    {.kind = kEffectHitPlasma, .size = 8, .frames = 14, .count = 16, .scatter = 0.2f},
    {.kind = kEffectSpreadSparks, .size = 8, .frames = 14, .count = 16, .scatter = 0.2f},
    {.kind = kEffectHitFlash, .size = 9, .frames = 4},
    {.kind = kEffectHitPlasmaFlash, .size = 9, .frames = 4},
    {.kind = kEffectHitDust, .size = 20, .frames = 32, .count = 3, .scatter = 0.1f},
    {.kind = kEffectHitSmoke, .size = 24, .frames = 45, .count = 3, .scatter = 0.1f},
    {.kind = kEffectWaterColumn, .size = 70, .frames = 58, .count = 5},
    {.kind = kEffectWaterDrops, .size = 50, .frames = 48, .direction = kRise, .count = 14, .scatter = 0.25f},
    {.kind = kEffectWaterFoam, .size = 90, .frames = 55},
    {.kind = kEffectMineGlow, .size = 90, .frames = 50},
    {.kind = kEffectMineRing, .size = 90, .frames = 50},
    {.kind = kEffectMineCore, .size = 40, .frames = 14},
    {.kind = kEffectMineSparks, .size = 40, .frames = 10},
};

// A `pause` spaces out particles that live long. The clouds' last picture is at age 392, so with a
// pause of 40 they have been fed nine times after the first, at 40, 80 and so on up to 360. The
// longest row sets the length of the whole run; shorter ones simply begin later.
const Particles kScenery[] = {
    {.kind = kEffectDistantClouds, .size = 1200, .frames = 2500},
    {.kind = kEffectClouds, .size = 320, .frames = 460, .fed = kAlways, .direction = {0.1f, 0.02f, 0}, .pause = 40},
    {.kind = kEffectMist, .size = 80, .frames = 43, .fed = kAlways},
    {.kind = kEffectTorch, .size = 50, .frames = 80, .fed = kAlways, .direction = {0, 0.3f, 0}, .pause = 10},
    {.kind = kEffectChimney, .size = 200, .frames = 280, .fed = kAlways, .direction = {0.15f, 0.4f, 0}, .pause = 10},
    {.kind = kEffectSmallClouds, .size = 300, .frames = 80, .fed = kAlways, .way = {4, 0, 0}},
    {.kind = kEffectSmallCloudsAtNight, .size = 300, .frames = 80, .fed = kAlways, .way = {4, 0, 0}},
    {.kind = kEffectLargeClouds, .size = 600, .frames = 100, .fed = kAlways, .way = {7, 0, 0}},
    {.kind = kEffectLargeCloudsAtNight, .size = 600, .frames = 100, .fed = kAlways, .way = {7, 0, 0}},
};

// The three numbers are drawn in the order x, y, z, so that one seed gives one result. Each lies
// between `-most` and `most` by itself, which fills a cube, not a ball.
Vec3 Scatter(float most) {
  const auto side = [most] { return RandFloatRange(-most, most); };
  const float x = side(), y = side();
  return {x, y, side()};
}

Life Begin(const Particles& particles, Matrix place) {
  // The place comes in world space. Kinds that live in view space need it seen from the camera, or
  // the camera's matrix would count twice.
  if (EffectGetKind(particles.kind).isInViewSpace) place = MatrixProduct(ViewGetViewMatrix(), place);
  const auto at = [&particles, place](int age) -> EffectParams {
    // At half of `frames` the owner is in the middle of its cell. With `kFlight` and 50 frames it
    // starts at x = -25 * 0.9 = -22.5 and passes 0 at age 25. The matrix stays the same; only the
    // position moves.
    return {.position = particles.way * (float(age) - float(particles.frames) / 2),  // leads through the middle
            .direction = particles.direction,
            .matrix = place,
            .flags = kEffectFixedStep};
  };
  // All begin as copies of the same parameters and differ by their scatter alone. Without scatter
  // no random number is drawn, so such a row doesn't shift the numbers that others get.
  std::vector<EffectParams> params(particles.count, at(0));
  for (EffectParams& one : params) {
    if (particles.scatter) *one.direction += Scatter(particles.scatter);
  }
  DisplayObject* const effect = EffectCreateMulti(particles.kind, kNoObjectList, params);
  return [&particles, at, effect](int age) {
    // Age 0 is left out because the creation has already made those particles. Later ones come one
    // at a time and without scatter.
    if (age > 0 && age < particles.fed && age % particles.pause == 0) EffectApplyParams(effect, at(age));
  };
}

}  // namespace

// The names become file names, so they must differ from those of the other pictures. The spans
// point to tables that last as long as the program.
std::span<const ParticlePicture> ParticlePictures() {
  static const ParticlePicture pictures[] = {{"particles_aircraft", kAircraft},
                                             {"particles_blasts", kBlasts},
                                             {"particles_hits", kHits},
                                             {"particles_scenery", kScenery}};
  return pictures;
}

Picture Draw(const ParticlePicture& picture) {
  std::vector<Shown> shown;
  for (const Particles& one : picture.kinds) {
    // `one` refers to the row in the table, not to a copy in the loop, so capturing it by
    // reference stays valid after the loop has moved on.
    shown.push_back({one.size, one.frames, [&one](const Matrix& place) { return Begin(one, place); }});
  }
  return DrawMoments(shown);
}

}  // namespace gallery
