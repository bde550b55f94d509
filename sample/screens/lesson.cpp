// What lies over the flight that explains the game: captions, and a controller and keys that show what the pilot does.
#include "sample/pictures.h"
#include "sample/screens/controller.h"
#include "sample/screens/keyboard.h"
#include "sample/screens/layouts.h"
#include "sample/screens/logo.h"
#include "sample/screens/screen_parts.h"
#include "sample/stages/dusk.h"

namespace sample {
namespace {

const ScreenParts kParts(kDemoBank);

Animation Write(const std::string& text, float x, float y, float scale) {
  const auto paint = [=] { return PaintSign(text, scale, kWhite, kIce); };
  // Made here for its size, which follows from the text's width. A character without a letter
  // throws at this point.
  const Painting size = paint();
  return PlacePicture(PictureOf(kDemoBank, "lesson " + text, paint), float(size.Width()), float(size.Height()), x, y);
}

/// One text, and then another one in its place.
Animation Caption(const char* name, const char* first, const char* second = nullptr) {
  constexpr float kY = 138, kSize = 0.25f;
  Animations content{Write(first, kMiddleX, kY, kSize), kParts.Show(Shape::Shade, kMiddleX, kY, 740, 52)};
  if (second) {
    Animation later = Write(second, kMiddleX, kY, kSize);
    // Keys one frame apart act as a switch. The second text stands alone from 80 to 99; at 100 the
    // first is back in full and fades until 105, and then the second comes in until 110. That is
    // the change from one to the other between in2_s and in2_e.
    content[0].opacity = {{0, 1}, {79, 1}, {80, 0}, {99, 0}, {100, 1}, {105, 0}};
    later.opacity = {{0, 0}, {79, 0}, {80, 1}, {99, 1}, {100, 0}, {105, 0}, {110, 1}};
    // The first text moves to index 1 here, so its opacity has to be set through content[0] before
    // this.
    content.insert(content.begin(), later);
  }
  Animation caption = Panel(name, content);
  // Captions with a single text get these labels too; their second loop goes on showing the same
  // text.
  for (const auto& [label, frame] : {std::pair{"in2_s", 100}, {"in2_e", 111}, {"loop2_s", 110}, {"loop2_e", 171}}) {
    caption.labels.push_back({label, float(frame)});
  }
  // Added behind the panel's own keys: at 100 the panel is switched on again, and it stays in
  // place and opaque until loop2_e at 171.
  caption.x.keys.insert(caption.x.keys.end(), {{99, 0}, {171, 0}});
  caption.opacity.keys.insert(caption.opacity.keys.end(), {{99, 0}, {100, 1}, {171, 1}});
  return caption;
}

// The controller.

constexpr float kPadX = 180, kPadY = 345, kPadScale = 0.7f;

struct Place {
  float x, y;  ///< on its picture
};
constexpr Place kStick{112, 96}, kButtonA{288, 120}, kButtonB{312, 96}, kLeftTrigger{96, 36}, kRightTrigger{304, 36},
    kLeftShoulder{100, 58}, kRightShoulder{300, 58};

/// Covers a part of it.
Animation Lit(const Place& place, float width, float height, const Light& light) {
  constexpr int kSize = 48;
  // One round spot for each light serves parts of different shapes, as the scale below stretches
  // it. The name therefore holds the light and no size.
  const int32_t picture = PictureOf(kDemoBank, fmt::format("lit {}", light.x), [=]() -> Painting {
    return {kSize, kSize, [=](float x, float y) -> Painting::Pixel {
              // Full up to a radius of 20 and gone at 23, just before the picture's border at 24.
              return {light, Ramp(23, 20, std::hypot(x - kSize / 2, y - kSize / 2))};
            }};
  });
  Animation part = PlacePicture(picture, kSize, kSize, kPadX + kPadScale * (place.x - kControllerWidth / 2),
                                kPadY + kPadScale * (place.y - kControllerHeight / 2));
  // A trigger of 70 by 34 gets 0.7 * 70 / 48 = 1.02 across and 0.7 * 34 / 48 = 0.5 down, an
  // ellipse in the scale of the controller.
  part.scaleX = kPadScale * width / kSize;
  part.scaleY = kPadScale * height / kSize;
  return part;
}

// Below it, the keys that do the same.

constexpr float kKeysY = kPadY + 128;

// Unlike the controller, the keyboard is shown unscaled, so the key's place is just taken from the
// picture's middle. Key::Up has its middle at 54, 18 and lands at 180 + 54 - 128 = 106 and 473 +
// 18 - 36 = 455.
Animation Lit(Key key) {
  const int32_t picture = PictureOf(kDemoBank, fmt::format("lit key {}", int(key)), [=] { return PaintLitKey(key); });
  const Vector3 place = PlaceOfKey(key);
  return PlacePicture(picture, kKeySize, kKeySize, kPadX + place.x - kKeyboardWidth / 2.f,
                      kKeysY + place.y - kKeyboardHeight / 2.f);
}

// The lit parts have to stand before the controller and the keyboard in the group to cover them,
// as a caption's text stands before its shade.
Animation Controller(const char* name, float end, const Track& opacity, Animations parts = {}) {
  parts.push_back(PlacePicture(PictureOf(kDemoBank, "controller", [] { return PaintController(); }), kControllerWidth,
                               kControllerHeight, kPadX, kPadY, kPadScale));
  parts.push_back(
      PlacePicture(PictureOf(kDemoBank, "keyboard", PaintKeyboard), kKeyboardWidth, kKeyboardHeight, kPadX, kKeysY));
  return {.name = name, .end = end, .group = parts, .opacity = opacity};
}
Animation Opening(const char* name) { return Controller(name, 60, {{0, 0}, {14, 1}}); }
Animation Resting(const char* name) { return Controller(name, 61, 1); }
Animation Leaving(const char* name) { return Controller(name, 16, {{0, 1}, {15, 0}}); }

/// The stick goes to one side, and back.
Animation Steering(const char* name, float x, float y, Key key) {
  // 13 units on the controller's picture, 9.1 pixels on the screen. The directions are -1, 0 or 1,
  // and -1 in y is up.
  constexpr float kWay = 13 * kPadScale;
  Animation knob = Lit(kStick, 44, 44, kCyan);
  // The first keys hold the place that Lit has worked out. They are read before the tracks are
  // replaced, so that the way is added to the resting place.
  const float middleX = knob.x.keys[0].value, middleY = knob.y.keys[0].value;
  const auto move = [](float middle, float way) -> Track {
    return {{0, middle}, {12, middle + way}, {42, middle + way}, {54, middle}};
  };
  knob.x = move(middleX, kWay * x);
  knob.y = move(middleY, kWay * y);
  Animation arrow = Lit(key);
  // The key lights up while the stick is still on its way out, and goes dark while it returns, so
  // both read as one movement.
  arrow.opacity = {{0, 0}, {6, 1}, {42, 1}, {48, 0}};
  return Controller(name, 120, 1, {knob, arrow});
}

/// Some parts are pressed, or held.
Animation Pressing(const char* name, Animations parts, bool holds = false) {
  // Pressed means two short flashes with their peaks at 26 and 56; held means full light from 20
  // to 80. Both start and end dark.
  const Track pressed{{20, 0}, {26, 1}, {50, 0}, {56, 1}, {80, 0}}, held{{14, 0}, {20, 1}, {80, 1}, {86, 0}};
  for (Animation& part : parts) part.opacity = holds ? held : pressed;
  // Only the group is used. The length and the opacity given here are dropped, and Panel sets its
  // own.
  Animation controller = Controller(name, 10000, 1, parts);
  return Panel(name, controller.group, 0);
}
/// The controller is there before and after.
Animation Staying(Animation controller) {
  // Replaces the opacity that Panel has given, so the controller neither fades in nor out; the lit
  // parts keep their own tracks.
  controller.opacity = 1;
  return controller;
}

// Dims to a fifth at frame 50 and is back in full at 80, without ever vanishing.
Animation Blinking(Animation part) {
  part.opacity = {{20, 1}, {50, 0.2f}, {80, 1}};
  return part;
}

Layout MakeLesson() {
  // The middle of the shade. The two lines lie 22 above and below it, 44 apart; at a scale of 0.26
  // each picture is 32 pixels high, which leaves 12 between them.
  constexpr float kSpeedX = 1070, kSpeedY = 400;
  return {
      .animations = {
          Panel("frame", {Write("HOW TO FLY", kMiddleX, 76, 0.42f)}, 0),
          Caption("caption_1", "STEER WITH STICK OR ARROWS"),
          Caption("caption_2", "FLICK LEFT AND RIGHT TO ROLL"),
          Caption("caption_3", "PUT THE SIGHT ON AN ENEMY", "FIRE THE GUN"),
          Caption("caption_4", "A RING LOCKS ON", "SEND MISSILES"),
          Caption("caption_5", "FASTER, AND HUNTERS FALL BACK", "BRAKE, AND THEY FLY PAST"),
          Caption("caption_6", "HITS FILL SPECIAL", "HOLD IT TO SLOW THEM ALL"),
          Opening("pad_in"),
          Opening("pad_in2"),
          Resting("stick_idle"),
          Resting("pad_wait"),
          Leaving("pad_out"),
          Leaving("pad_rest"),
          Steering("stick_1", 0, -1, Key::Up),
          Steering("stick_2", 0, 1, Key::Down),
          Steering("stick_3", -1, 0, Key::Left),
          Steering("stick_4", 1, 0, Key::Right),
          Pressing("pad_1", {Lit(kButtonA, 26, 26, kAmber), Lit(Key::Gun)}),
          Pressing("pad_2", {Lit(kButtonB, 26, 26, kAmber), Lit(Key::Missile)}),
          Staying(Pressing("pad_3", {Lit(kRightTrigger, 70, 34, kAmber), Lit(Key::Boost)}, true)),
          Staying(Pressing("pad_4", {Lit(kLeftTrigger, 70, 34, kAmber), Lit(Key::Brake)}, true)),
          Pressing("pad_5",
                   {Lit(kLeftShoulder, 90, 18, kAmber), Lit(kRightShoulder, 90, 18, kAmber), Lit(Key::Special)}, true),
          Panel("example_1", {Blinking(kParts.Show(Shape::Ring, -20, -70, 150, 150))}, 0),
          Panel("example_2",
                {Write("RT / S  FASTER", kSpeedX, kSpeedY - 22, 0.26f),
                 Write("LT / A  SLOWER", kSpeedX, kSpeedY + 22, 0.26f),
                 kParts.Show(Shape::Shade, kSpeedX, kSpeedY, 380, 104)},
                0),
          Panel("example_3",
                {Blinking(kParts.Show(Shape::Spark, 940, 606, 340, 14)),
                 Blinking(kParts.Show(Shape::Spark, 940, 704, 340, 14))},
                0),
      }};
}

// The function itself is handed over, not a finished layout.
const Layouts kLayouts{{title::kLayoutLesson, MakeLesson}};

}  // namespace
}  // namespace sample
