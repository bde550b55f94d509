// Follows rays into the archipelago, and compares what they meet with the title's picture.
#define GLM_ENABLE_EXPERIMENTAL
#include <gmock/gmock.h>

#include <algorithm>
#include <glm/gtx/intersect.hpp>
#include <limits>
#include <map>
#include <numeric>

#include "gallery/effects.h"
#include "gallery/gallery_test_util.h"
#include "sample/machines/aircraft.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/lighting/environment.h"
#include "title/engine/math/glm_test_util.h"
#include "title/engine/models/resource_bank.h"
#include "title/game/scenery/model_motion.h"
#include "title/game/scenery/motion_tables.h"

namespace gallery {
namespace {

using glm::vec3;

// Keeps the sign: a caller that also cares about darker colors passes absolute values.
float Greatest(const vec3& v) { return std::max({v.x, v.y, v.z}); }

// In the world's space, after the model has been placed.
struct Corner {
  vec3 position, normal;
};
using Triangle = std::array<Corner, 3>;

struct Hit {
  int model = -1;  ///< -1: sea or sky
  // Points into the World that cast the ray, so it may only be read while that World lives.
  const Triangle* triangle = nullptr;
  float distance = std::numeric_limits<float>::max();
  int models = 0;  ///< on the ray, also behind this one
};

/// A pixel, and what is seen around its center: the same model everywhere.
struct Spot {
  int x, y;
  // The center comes first, then its four diagonal neighbours.
  std::array<Hit, 5> hits;

  int Model() const { return hits[0].model; }
};

// A second way to find out what a pixel shows, without the renderer: it builds the triangles of
// the same scene and casts rays at them. The solids keep the order of the scene's models, so
// Hit::model is an index into both.
class World {
 public:
  explicit World(const Archipelago& scene) {
    std::map<std::string, sample::Model> models;
    const auto add = [&models](const sample::Bank& bank) {
      for (const sample::Model& model : bank.models) models.emplace(model.name, model);
    };
    add(sample::MakeScenery());
    for (const auto aircraft : {sample::kSwallow, sample::kTern, sample::kRaven, sample::kHornet}) {
      add(sample::MakeAircraft(aircraft));
    }
    // A name that is in none of these banks makes at() throw, so the scene may hold only models
    // that are added above.
    for (const PlacedModel& placed : scene.models) solids_.emplace_back(models.at(placed.name), ToGlm(placed.place));
  }

  /// At so many pixels from each other.
  std::vector<Spot> Look(int step = 12) const {
    std::vector<Spot> spots;
    // Starting half a step in (6, 18, 30 and so on) leaves room for the offsets of one pixel on
    // the near sides.
    for (int y = step / 2; y < kHeight; y += step) {
      for (int x = step / 2; x < kWidth; x += step) {
        Spot spot{x, y};
        std::ranges::transform(std::array<glm::vec2, 5>{{{0, 0}, {-1, -1}, {1, -1}, {-1, 1}, {1, 1}}},
                               spot.hits.begin(),
                               [&](const glm::vec2& offset) { return Cast(RayThrough(glm::vec2(x, y) + offset)); });
        // Spots on an outline are dropped, since the picture may mix colors there or round to the
        // other side. Sea and sky both count as -1, so spots on the horizon stay.
        if (std::ranges::all_of(spot.hits, [&](const Hit& hit) { return hit.model == spot.Model(); })) {
          spots.push_back(spot);
        }
      }
    }
    return spots;
  }

  static vec3 RayThrough(const glm::vec2& pixel) {
    static const glm::mat4 fromScreen =
        glm::inverse(glm::perspective(kFieldOfView, float(kWidth) / kHeight, kNearest, kFarthest) *
                     glm::lookAt(ToGlm(kEye), ToGlm(kFocus), vec3(0, 1, 0)));
    // From pixel centers to -1 to 1. Rows count downwards, so the height is negative: the top left
    // corner becomes (-1, 1) and the middle of the picture (0, 0).
    const glm::vec2 place = (pixel + 0.5f) / glm::vec2(kWidth, -kHeight) * 2.f + glm::vec2(-1, 1);
    // Any depth would do, because only the direction from the eye is used.
    const glm::vec4 point = fromScreen * glm::vec4(place, 0.5f, 1);
    return glm::normalize(vec3(point) / point.w - ToGlm(kEye));
  }

 private:
  // The triangles in the world, and a sphere around them that lets Cast skip most of the work for
  // a ray that misses.
  struct Solid {
    std::vector<Triangle> triangles;
    vec3 center{0};
    float radius = 0;

    Solid(const sample::Model& model, const glm::mat4& place) {
      for (const sample::Mesh& mesh : model.meshes) {
        for (size_t i = 0; i < mesh.indices.size(); i += 3) {
          Triangle& triangle = triangles.emplace_back();
          for (int k = 0; k < 3; ++k) {
            const sample::MeshVertex& vertex = mesh.vertices[mesh.indices[i + k]];
            // Normals can go through the same matrix because the models are scaled alike on all
            // axes; normalizing takes the scale out again.
            triangle[k] = {vec3(place * glm::vec4(ToGlm(vertex.position), 1)),
                           glm::normalize(glm::mat3(place) * ToGlm(vertex.normal))};
          }
        }
      }
      // The model's origin, which need not be its middle; the radius grows until it takes in every
      // corner.
      center = vec3(place[3]);
      for (const Triangle& triangle : triangles) {
        for (const Corner& corner : triangle) radius = std::max(radius, glm::distance(center, corner.position));
      }
    }
  };

  // The direction must have length 1, since the results are compared as distances.
  Hit Cast(const vec3& direction) const {
    const vec3 eye = ToGlm(kEye);
    Hit nearest;
    // The sea lies at height 0 and hides what is below it. From 170 up, a ray with y = -0.1 meets
    // it after 1700. A ray that rises has no such limit.
    if (direction.y < 0) nearest.distance = -eye.y / direction.y;
    for (size_t i = 0; i < solids_.size(); ++i) {
      const Solid& solid = solids_[i];
      // The length of the cross product is how far the center is from the ray's line. That line
      // also runs on behind the eye, which the check against kNearest sorts out below.
      if (glm::length(glm::cross(solid.center - eye, direction)) > solid.radius) continue;
      bool isMet = false;
      for (const Triangle& triangle : solid.triangles) {
        glm::vec2 at;
        float distance;
        const auto& [a, b, c] = triangle;
        if (!glm::intersectRayTriangle(eye, direction, a.position, b.position, c.position, at, distance)) continue;
        // Points to the side from which the corners run counterclockwise; if it goes along with
        // the ray, the face is turned away.
        const vec3 front = glm::cross(b.position - a.position, c.position - a.position);
        if (distance < kNearest || glm::dot(front, direction) > 0) continue;  // nobody sees a face's back
        // Noted before distances are compared, so that covered models count as well, each once
        // however many of its triangles are met.
        isMet = true;
        if (distance >= nearest.distance) continue;
        nearest.model = int(i);
        nearest.triangle = &triangle;
        nearest.distance = distance;
      }
      nearest.models += isMet;
    }
    return nearest;
  }

  std::vector<Solid> solids_;
};

class ArchipelagoTest : public PictureTest {
 protected:
  ArchipelagoTest() {
    // The flames are then missing from the picture and from the World alike, and without tints the
    // models show their own colors.
    std::erase_if(scene_.models,
                  [](const PlacedModel& model) { return model.name.find("_flame") != std::string::npos; });
    for (PlacedModel& model : scene_.models) model.tint.reset();
  }

  static vec3 ColorAt(Picture& picture, const Spot& spot) {
    const Picture::Pixel& pixel = picture.At(spot.x, spot.y);
    return {pixel[0], pixel[1], pixel[2]};
  }

  Archipelago scene_ = MakeArchipelago();
};

TEST_F(ArchipelagoTest, NearModelsCoverFarOnes) {
  Picture plain = Draw(kPlainScene, scene_);
  // Each model loses one or two of the three colors.
  const auto tintOf = [](int model) {
    // From 1 to 6, so never none and never all three bits: model 4 gets 5, which keeps red and
    // blue. Models next to each other in the list always get different tints.
    const int colors = 1 + model % 6;
    return model < 0 ? vec3(1) : vec3(colors & 1, colors >> 1 & 1, colors >> 2);
  };
  for (int i = 0; i < std::ssize(scene_.models); ++i) {
    const vec3 tint = tintOf(i);
    scene_.models[i].tint = {tint.x, tint.y, tint.z, 1};
  }
  Picture tinted = Draw(kPlainScene, scene_);

  int covering = 0, wrong = 0;
  for (const Spot& spot : World(scene_).Look()) {
    // Counts the spots where a model hides another one; without enough of them the test would say
    // little about the order.
    covering += spot.Model() >= 0 && spot.hits[0].models > 1;
    // The tint multiplies the color, so the plain picture foretells the tinted one. Up to two
    // steps of 255 are left for rounding.
    const vec3 difference = ColorAt(tinted, spot) - ColorAt(plain, spot) * tintOf(spot.Model());
    wrong += Greatest(glm::abs(difference)) > 2;
  }
  EXPECT_GT(covering, 200);
  EXPECT_EQ(wrong, 0);
}

TEST_F(ArchipelagoTest, FarModelsFadeIntoTheFog) {
  const std::vector<PlacedModel> models = scene_.models;
  constexpr float kBand = 2000;
  float contrast = 1;
  // Four bands, which begin at 2000, 4000, 6000 and 8000.
  for (float nearest = kBand; nearest < 5 * kBand; nearest += kBand) {
    // Only one band is drawn at a time, so that nearer models cannot hide it.
    scene_.models.clear();
    std::ranges::copy_if(models, std::back_inserter(scene_.models), [nearest](const PlacedModel& model) {
      const float distance = title::Length(model.place.Translation() - kEye);
      return distance > nearest && distance < nearest + kBand;
    });
    Picture picture = Draw(kPlainScene, scene_);
    // Read after the picture has been drawn, with the title running.
    const title::Environment& environment = title::Task55StateGetBlock();
    const auto& [red, green, blue, alpha] = environment.fogColor;
    const vec3 sun = glm::normalize(ToGlm(environment.lights[0].params.direction));
    std::vector<float> contrasts;
    // A finer grid than usual, as far models cover few pixels.
    for (const Spot& spot : World(scene_).Look(4)) {
      // 0.8 is the cosine of about 37 degrees.
      const bool isNearSun = glm::dot(World::RayThrough({spot.x, spot.y}), sun) > 0.8f;  // there the fog glows
      if (spot.Model() < 0 || isNearSun) continue;
      contrasts.push_back(glm::distance(ColorAt(picture, spot) / 255.f, vec3(red, green, blue)));
    }
    // Ends the test here if there are too few spots, before the mean is divided by their number.
    ASSERT_GT(contrasts.size(), 10u);
    // Stores this band's mean and hands back that of the band before; the first band is compared
    // with 1.
    const float previous = std::exchange(contrast, std::reduce(contrasts.begin(), contrasts.end()) / contrasts.size());
    EXPECT_LT(contrast, previous) << "from " << nearest << " metres on";
  }
  EXPECT_LT(contrast, 0.05f);
}

TEST_F(ArchipelagoTest, LampsLightWhatFacesThemWithinTheirReach) {
  // Takes the lamps out of the scene, so the dark picture has none, and the loop then adds them
  // one at a time.
  const std::vector<title::LightParams> lamps = std::exchange(scene_.lamps, {});
  Picture dark = Draw(kPlainScene, scene_);
  // Kept in a variable, because the spots point to its triangles until the end of the test.
  const World world(scene_);
  const std::vector<Spot> spots = world.Look();
  for (const title::LightParams& lamp : lamps) {
    scene_.lamps = {lamp};
    Picture lit = Draw(kPlainScene, scene_);
    // Whether so much of the light arrives at the corners of all triangles around.
    const auto arrives = [&](const Spot& spot, auto&& fits) {
      return std::ranges::all_of(spot.hits, [&](const Hit& hit) {
        // Sea and sky have no triangle and so meet any condition. As darkness is asked about
        // first, they count among the spots that must not change.
        return !hit.triangle || std::ranges::all_of(*hit.triangle, [&](const Corner& corner) {
          const vec3 toLamp = ToGlm(lamp.position) - corner.position;
          const float distance = glm::length(toLamp);
          // The light falls evenly to nothing at the lamp's reach, times the cosine of the angle
          // at which it arrives. With a reach of 150, a corner 75 away that faces the lamp gets
          // 0.5; one turned away, or beyond 150, gets 0.
          return fits(std::max(1 - distance / lamp.attenuationEnd, 0.f) *
                      std::max(glm::dot(corner.normal, toLamp / distance), 0.f));
        });
      });
    };
    int brighter = 0, same = 0, wrong = 0;
    for (const Spot& spot : spots) {
      const vec3 change = ColorAt(lit, spot) - ColorAt(dark, spot);
      // Spots between the two cases, with corners partly lit or lit by 0.1 or less, are left out:
      // what to expect there is not clear enough.
      if (arrives(spot, [](float light) { return light == 0; })) {
        ++same;
        wrong += Greatest(glm::abs(change)) > 1;
      } else if (arrives(spot, [](float light) { return light > 0.1f; })) {
        ++brighter;
        // Here the sign matters: at least one color must rise by two steps, and getting darker
        // does not count.
        wrong += Greatest(change) < 2;
      }
    }
    // Both kinds must occur for this lamp, or no wrong spots would prove nothing.
    EXPECT_GT(brighter, 20);
    EXPECT_GT(same, 20);
    EXPECT_EQ(wrong, 0);
  }
}

/// On average, in steps of the colors.
float Difference(const Picture& a, const Picture& b) {
  float sum = 0;
  // Only the first color of each pixel is compared, and both pictures must have the same size.
  for (size_t i = 0; i < a.pixels.size(); ++i) sum += float(std::abs(a.pixels[i][0] - b.pixels[i][0]));
  return sum / float(a.pixels.size());
}

TEST_F(ArchipelagoTest, CloudsMoveOverThePlayer) {
  // The scene asks for no draws of its own, so what changes between pictures comes from the
  // title's tasks.
  const auto drawSky = [] { return Draw(kPlainScene, [](int) {}); };
  drawSky();  // starts the title
  title::modelMotions[0] = {.model = -1, .flags = title::kMotionFollowsPlayer};
  title::TimeScaleCreateTask();
  title::Task12Create(0);
  title::Task12ActivateEntry(title::ResourceFindNamed("sky6"));
  const auto filmSky = [&](float way) {  // in the frames between two pictures
    constexpr float kFrames = 8;
    // Eight frames pass between pictures. A way of 1 moves the texture by 1/8 a frame, so each
    // picture finds it where it began. A way of 0.5 shifts it by half, and only every second
    // picture is alike.
    title::modelMotions[0].textures[0].straight = {way / kFrames, 0};
    // This picture is thrown away: the frames before it may still have run at the old speed.
    drawSky();
    // The braces fix the order, so the array holds the pictures in the order of time.
    return std::array{drawSky(), drawSky(), drawSky()};
  };
  const auto whole = filmSky(1), half = filmSky(0.5f);
  EXPECT_LT(Difference(whole[0], whole[1]), 0.1f) << "the picture of the clouds repeats";
  EXPECT_GT(Difference(half[0], half[1]), 10);
  EXPECT_LT(Difference(half[0], half[2]), 0.1f);
  // The clouds belong to this test alone, so their task does not outlive it.
  title::TaskKill(title::TaskFindById(title::TaskId::ModelEntries));
}

}  // namespace
}  // namespace gallery
