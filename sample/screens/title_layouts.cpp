// A jet flies through the title's name and cuts it in two: while the game starts, and before it asks for a player.
#include <cmath>

#include "sample/machines/jet.h"
#include "sample/pictures.h"
#include "sample/screens/layouts.h"
#include "sample/screens/logo.h"
#include "sample/stages/dusk.h"
#include "title/engine/sprites/draw2d.h"

namespace sample {
namespace {

constexpr float kSlope = -0.183f;  // of the flight
constexpr float kLogoY = 206;

/// Covers what is to the left of its middle.
Painting PaintWipe() {
  constexpr int kSize = 16;
  return {kSize, kSize, [](float x, float) -> Painting::Pixel {
            return {kWhite, Ramp(kSize * 0.7f, kSize * 0.3f, x)};
          }};
}

/// Lies behind dark letters: a bright pane that leans like the dark ones of the menus.
constexpr int kLightWidth = 760, kLightHeight = 46;
Painting PaintLight() {
  return {kLightWidth, kLightHeight, [](float x, float y) -> Painting::Pixel {
            constexpr float kLean = 18, kLine = 3;
            const float left = x - kLean * (1 - y / kLightHeight), right = kLightWidth - x - kLean * y / kLightHeight;
            const bool isLine = y > kLightHeight - kLine;
            return {isLine ? Light{1.5f, 0.42f, 0.07f} : Mix(Light{5, 3.4f, 2}, Light{3, 1.5f, 0.7f}, y / kLightHeight),
                    (isLine ? 1 : 0.9f) * Ramp(0, 1.5f, std::min(left, right))};
          }};
}

/// Where the jet's engines are.
struct Flight {
  std::vector<Track::Key> x;
  Track y;

  /// Of what is that much further on than the engines.
  Track Ahead(float way) const {
    Track track = 0;
    track.keys = x;
    for (Track::Key& key : track.keys) key.value += way;
    return track;
  }
};

class TitleScene {
 public:
  TitleScene(int bank, float logoX, const Flight& flight) : bank_(bank), logoX_(logoX), flight_(flight) {}

  Animation Show(const char* name, Painting (*paint)()) const { return {.images = {PictureOf(bank_, name, paint)}}; }

  /// What is below comes out of the ground that the title shows while it loads: white, or this part of it.
  Animation Flash(float ground) const {
    constexpr int kSize = 8;
    constexpr float kLength = 20;
    const Painting::Pixel pixel{Numbers({ground, ground, ground})};
    const auto paint = [=]() -> Painting { return {kSize, kSize, [=](float, float) { return pixel; }}; };
    Animation flash{.end = kLength, .images = {PictureOf(bank_, fmt::format("ground {}", ground), paint)}};
    flash.scaleX = flash.scaleY = float(kScreenWidth) / kSize;
    flash.opacity = {{0, 1}, {kLength, 0}};
    return flash;
  }

  /// The letters shine while a gleam runs over them.
  Animation Gleam(float start, float length) const {
    constexpr float kSpeed = 10;
    Animation letters = Logo("cut logo", PaintCutLogo), gleam = Show("gleam", PaintGleam);
    letters.blend = title::kDraw2DBlendGlow;
    gleam.isMask = true;
    gleam.x = {{0, logoX_ - 724, kSpeed}, {length, logoX_ - 724 + length * kSpeed, kSpeed}};
    gleam.y = kLogoY;
    return {.start = start, .end = start + length, .group = {letters, gleam}};
  }

  /// With the jet, and its trail behind it.
  Animations CutLogo() const {
    Animation jet = Show("jet", PaintJet), trail = Show("trail", PaintTrail);
    jet.pivotX = 45;
    jet.pivotY = 140;
    jet.scaleX = jet.scaleY = 0.8f;
    trail.pivotX = 1040;
    trail.pivotY = 32;
    trail.rotation = std::atan(kSlope) * 57.29578f;
    for (Animation* animation : {&jet, &trail}) {
      animation->x = flight_.Ahead(0);
      animation->y = flight_.y;
    }
    return {jet, Logo("cut logo", PaintCutLogo), Wipe(2), Logo("logo", PaintLogo), Wipe(-2), trail};
  }

  /// Drifts from one place to another.
  Animation Mist(float start, float end, float from, float to) const {
    const float drift = (to - from) / (end - start);
    Animation left = Show("mist", PaintMist), right = left;
    left.x = -kScreenWidth;
    return {.start = start, .end = end, .group = {left, right}, .x = {{start, from, drift}, {end, to, drift}}, .y = 60};
  }

 private:
  Animation Logo(const char* name, Painting (*paint)()) const {
    Animation logo = Show(name, paint);
    logo.x = logoX_;
    logo.y = kLogoY;
    return logo;
  }
  /// Leaves the logo before it on one side of the jet only.
  Animation Wipe(float scale) const {
    Animation wipe = Show("wipe", PaintWipe);
    wipe.isMask = true;
    wipe.pivotX = 8;
    wipe.x = flight_.Ahead(60);
    wipe.scaleX = scale;
    wipe.scaleY = 45;
    return wipe;
  }

  int bank_;
  float logoX_;
  Flight flight_;
};

void Append(Animations& animations, const Animations& others) {
  animations.insert(animations.end(), others.begin(), others.end());
}

Layout MakeTitleLayout() {
  // The jet gets ever slower on its way, and stays.
  constexpr float kLast = 120, kArrival = 90, kX = 985, kY = 221.5f, kWay = 1150, kSpeed = 2 * kWay / kArrival;
  const Flight flight{{{0, kX - kWay, kSpeed}, {kArrival, kX}},
                      {{0, kY - kWay * kSlope, kSpeed * kSlope}, {kArrival, kY}, {kArrival + 15, kY - 2}, {kLast, kY}}};
  const TitleScene scene(kTitleBank, 24, flight);

  constexpr float kTextLeft = 300, kTextRight = 980, kTextY = 664;
  Animation textPanel = scene.Show("light", PaintLight);
  textPanel.pivotX = kLightWidth / 2;
  textPanel.pivotY = kLightHeight / 2;
  textPanel.x = kScreenWidth / 2;
  textPanel.y = kTextY;
  textPanel.opacity = {{30, 0}, {60, 1}};
  const Track textOpacity{{30, 0}, {60, 1}};
  Animations animations{scene.Flash(1),
                        {.name = "n_text_left", .x = kTextLeft, .y = kTextY, .opacity = textOpacity},
                        {.name = "n_text_right", .x = kTextRight, .y = kTextY, .opacity = textOpacity},
                        textPanel,
                        scene.Gleam(0, kLast + 1)};
  Append(animations, scene.CutLogo());
  Append(animations, {scene.Mist(0, kLast + 1, 0, 42), scene.Show("dusk", PaintDusk)});
  return {.animations = {
              {.name = "start_up", .labels = {{"start", 0}, {"start_2", 0}, {"end", kLast + 1}}, .group = animations}}};
}

Layout MakeShowLayout() {
  // The jet comes when the picture bends, and the theme with it; the screen stays until that is over. The clouds drift
  // around it once in each turn.
  constexpr float kPass = 225, kPassed = 345, kLast = 1700, kTurn = 3600, kFrom = -420, kTo = 2300, kLogoX = 144;
  constexpr float kSpeed = (kTo - kFrom) / (kPassed - kPass), kMiddle = kScreenWidth / 2, kMiddleY = 293;
  const auto height = [&](float x) { return kMiddleY + (x - kMiddle) * kSlope; };
  const TitleScene scene(kShowBank, kLogoX,
                         {{{kPass, kFrom, kSpeed}, {kPassed, kTo, kSpeed}},
                          {{kPass, height(kFrom), kSpeed * kSlope}, {kPassed, height(kTo), kSpeed * kSlope}}});
  Animations animations{scene.Flash(0xF1 / 255.f)};
  for (float start = kPassed + 60; start < kLast + kTurn; start += 600) animations.push_back(scene.Gleam(start, 200));
  Append(animations, scene.CutLogo());
  Append(animations, {scene.Mist(0, kLast + 1, kScreenWidth * (1 - kLast / kTurn), kScreenWidth),
                      scene.Mist(kLast + 1, kLast + 1 + kTurn, 0, kScreenWidth), scene.Show("dusk", PaintDusk)});
  return {.animations = {
              {.name = "show",
               .labels = {{"in_s", 0}, {"in_e", kLast + 2}, {"loop_s", kLast + 1}, {"loop_e", kLast + 1 + kTurn}},
               .group = animations}}};
}

const Layouts kLayouts{
    {title::kLayoutTitlePicture, MakeTitleLayout}, {title::kLayoutTitlePictureAbroad, MakeTitleLayout},
    {title::kLayoutTitleShow1, MakeShowLayout},    {title::kLayoutTitleShow2, MakeShowLayout},
    {title::kLayoutTitleShow3, MakeShowLayout},    {title::kLayoutTitleShow4, MakeShowLayout},
};

}  // namespace
}  // namespace sample
