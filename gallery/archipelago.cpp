/*
 * Scatters scenery over a sea, sets flights of aircraft and lamps before the camera, and asks for
 * the draws of all this. MakeArchipelago does the placing once, on the matrix stack, and stores a
 * finished world matrix for each model. Draw only reads these and shifts them by the way flown
 * since, so any frame can be drawn without those before it. Each push on the stack has its pop,
 * which leaves the caller's matrices as they were.
 */
#include "gallery/archipelago.h"

#include <cmath>

#include "title/engine/models/resource_bank.h"
#include "title/engine/passes/render_queue.h"
#include "title/engine/render/global_color.h"
#include "title/engine/world/matrix_stack.h"

using namespace title;

namespace gallery {
namespace {

constexpr float kCircle = 2 * std::numbers::pi_v<float>;

/// Many of one kind, spread over the part of the sea that is seen.
struct Group {
  const char* name;
  int count;
  // Measured straight ahead; what stands to the side is farther off.
  float nearest, farthest;
  float smallest, largest;
};
constexpr Group kGroups[] = {
    {"island", 26, 1700, 9500, 0.7f, 1.8f}, {"rock", 42, 700, 6000, 0.4f, 1.1f},    {"arch", 8, 900, 4000, 0.8f, 1.6f},
    {"tower", 14, 1300, 5500, 0.7f, 1.5f},  {"station", 10, 600, 3500, 0.7f, 1.3f},
};

/// Aircraft that fly behind and beside their leader.
struct Flight {
  const char* name;
  int count;
  Vec3 leader, next;  ///< from one to the next, to the right and to the left in turn
  float heading, roll;
  float size;
  Vec4 tint;  ///< of those that follow
};
// Aircraft fly along their own -z. The hornets' heading of 2.8 is almost half a turn, so they come
// towards the camera, and their followers lie at a smaller z, behind the leader.
const Flight kFlights[] = {
    {"swallow", 5, {1, -13, -56}, {12.5f, 1.5f, 5}, 0.1f, 0.25f, 1, {1.3f, 1.2f, 1.1f, 1}},
    {"tern", 5, {-36, 8, -95}, {14, 2, 11}, -0.1f, -0.3f, 1.2f, {1, 1, 1.2f, 1}},
    {"raven", 5, {40, 2, -110}, {16, -2, 12}, 0.15f, 0.4f, 1.3f, {1.5f, 1.5f, 1.5f, 1}},
    {"hornet", 5, {8, 22, -190}, {24, 3, -14}, 2.8f, -0.2f, 1.5f, {1.2f, 1, 0.8f, 1}},
};

float Fraction(float value) { return value - std::floor(value); }

void AddGroup(std::vector<PlacedModel>& models, const Group& group) {
  for (int i = 0; i < group.count; ++i) {
    // Multiples of these numbers leave neither gaps nor clusters.
    const float across = Fraction(0.7549f * (i + 1) + 0.11f * group.count), size = Fraction(0.5698f * (i + 1));
    // Each distance is the one before times a fixed factor, so models stand closer together near
    // the camera. The 26 islands go from about 1757 to 9191; the half keeps them off both ends.
    const float distance = group.nearest * std::pow(group.farthest / group.nearest, (i + 0.5f) / group.count);
    MatrixPush();
    // The strip is as wide as twice the distance, so x lies between -distance and distance.
    MatrixTranslate({(across - 0.5f) * 2 * distance, 0, -distance});
    MatrixRotateY(kCircle * Fraction(0.618f * i));
    const float scale = std::lerp(group.smallest, group.largest, size);
    MatrixScale({scale, scale, scale});
    models.push_back({group.name, MatrixStore()});
    MatrixPop();
  }
}

// Puts an aircraft together from five models. They share the step and the tint of the body, so the
// parts stay together in flight.
void AddAircraft(std::vector<PlacedModel>& models, const std::string& name, const PlacedModel& body) {
  const auto add = [&](const char* part, const Vec3& joint, float roll, float sweep) {
    // The joints are in the aircraft's own space, so its size and attitude apply to them too.
    MatrixPushLoad(body.place);
    MatrixTranslate(joint);
    MatrixRotateZ(roll);
    MatrixRotateY(sweep);
    models.push_back({name + part, MatrixStore(), body.step, body.tint});
    MatrixPop();
  };
  constexpr float kSweep = 0.3f;
  add("", {0, 0, 0}, 0, 0);
  add("_wing", {-2, 0, 0}, 0, kSweep);
  // The half turn about z negates x and y but keeps z: the same model serves as the other wing and
  // is swept the same way.
  add("_wing", {2, 0, 0}, kCircle / 2, kSweep);
  add("_gun", {0, 1, 0}, 0, 0);
  // Each aircraft adds five models, so the count is odd and even in turn, and neighbours get
  // different flames.
  add(models.size() % 2 ? "_flame0" : "_flame1", {0, 0, 4}, 0, 0);
}

void AddFlight(std::vector<PlacedModel>& models, const Flight& flight) {
  for (int i = 0; i < flight.count; ++i) {
    // Gives 0, 1, 1, 2, 2: the leader, then a pair in each row. The fourth swallow is in row 2, at
    // (1 + 2 * 12.5, -13 + 2 * 1.5, -56 + 2 * 5) = (26, -10, -46).
    const int row = (i + 1) / 2;
    MatrixPush();
    MatrixTranslate(flight.leader + Vec3{(i % 2 ? 1 : -1) * flight.next.x, flight.next.y, flight.next.z} * row);
    MatrixRotateY(flight.heading);
    MatrixRotateZ(flight.roll + 0.08f * i);
    MatrixScale({flight.size, flight.size, flight.size});
    PlacedModel body{.place = MatrixStore()};
    MatrixPop();
    // The column has the aircraft's scale in it, so it is normalized: large and small ones all fly
    // 0.7 a frame, towards their own -z.
    body.step = Vec3Normalize(body.place.Column(2)) * -0.7f;
    if (row > 0) body.tint = flight.tint;
    AddAircraft(models, flight.name, body);
  }
}

Matrix At(const Vec3& position) {
  Matrix place = Matrix::Identity();
  for (int axis = 0; axis < 3; ++axis) place[axis][3] = position[axis];
  return place;
}

}  // namespace

void DrawModel(const char* name, const Matrix& place) {
  GfxMatrixMode(kGfxModelView);
  // The translation is in the last column of the rows, as At shows, hence the transposing call.
  GfxLoadTransposeMatrix(place);
  RenderDrawModelById(ResourceFindNamed(name));
}

Archipelago MakeArchipelago() {
  Archipelago scene;
  MatrixPushIdentity();  // here -z is the way that the camera looks
  // For this eye and focus the angle is atan2(-50, 87), about -30 degrees, which turns -z towards
  // (50, -87).
  MatrixRotateY(std::atan2(kEye.x - kFocus.x, kEye.z - kFocus.z));
  for (const Group& group : kGroups) AddGroup(scene.models, group);
  // Only now, so that the groups stand on the sea at height 0, while flights and lamps are placed
  // from the eye.
  MatrixTranslate(kEye);
  for (const Flight& flight : kFlights) AddFlight(scene.models, flight);
  const auto addLamp = [&scene](const Vec3& position, const Vec4& color, float reach) {
    scene.lamps.push_back(
        {.type = kPointLight, .position = position, .diffuse = color, .specular = color, .attenuationEnd = reach});
  };
  addLamp(MatrixTransformPoint({10, -20, -60}), {2.4f, 1.1f, 0.4f, 1}, 150);
  addLamp(MatrixTransformPoint({-300, 0, -1100}), {0.5f, 1.4f, 2, 1}, 900);
  MatrixPop();
  return scene;
}

void Archipelago::Draw(int frame) const {
  RenderSetPassMask(1 << kSceneSky);
  // Centered on the camera in x and z, but kept at the height of the sea.
  DrawModel("sky6", At({kEye.x, 0, kEye.z}));
  RenderSetPassMask(1 << kSceneMain);
  // The lamps are selected before the sea and the models are asked for, so that they apply to
  // those draws.
  for (const LightParams& lamp : lamps) {
    const int light = LightAlloc(0);
    LightSetTarget(light, lamp, 0);
    LightSetActive(light, true);
    LightSelectAdd(light);
  }
  DrawModel("sea", Matrix::Identity());
  for (const PlacedModel& model : models) {
    if (model.tint) {
      // The callback keeps a reference to the model, so the scene must live until the draws are
      // carried out. The color to put back is read now and kept by value.
      RenderSetPreDrawCallback([&model] { RenderApplyColorMul(*model.tint); });
      RenderSetPostDrawCallback([color = RenderGetGlobalColor()] { GfxSetGlobalColor(color); });
    }
    // The shift stands on the left, so it goes along the world's axes and is not turned or scaled
    // by the model's place.
    DrawModel(model.name.c_str(), MatrixProduct(At(model.step * frame), model.place));
  }
}

}  // namespace gallery
