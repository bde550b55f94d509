// What is written over the picture between the stages: their names, and the start and the end of a game.
#include <cstring>

#include "sample/pictures.h"
#include "sample/sample.h"
#include "sample/screens/layouts.h"
#include "sample/screens/screen_parts.h"
#include "sample/stages/dusk.h"
#include "sample/stages/stages.h"
#include "sample/tables.h"
#include "title/game/stages/stage_sequence.h"

namespace sample {
namespace {

constexpr float kY = 300;  // of the words

struct StageName {
  int stage;
  const char *part, *number, *name;
};
// The number in the name of a part is not the one on the screen: stage_6 shows STAGE 1. Two stages
// of a fork share their number but need parts of their own.
constexpr StageName kNames[] = {
    {kArchipelagoStage, "stage_6", "STAGE 1", "ISLANDS"},  // then the two of each fork
    {kStormStage, "stage_8", "STAGE 2", "STORM"},          {kCanyonStage, "stage_9", "STAGE 2", "CANYON"},
    {kMoonlightStage, "stage_10", "STAGE 3", "MOONLIGHT"}, {kHarborStage, "stage_30", "STAGE 3", "HARBOR"},
    {kFleetStage, "stage_15", "STAGE 4", "FLEET"},         {kGorgeStage, "stage_3", "STAGE 4", "GORGE"},
    {kAscentStage, "stage_21", "STAGE 5", "ASCENT"},       {kSunsetStage, "stage_25", "STAGE 5", "SUNSET"},
    {kFortressStage, "stage_19", "STAGE 6", "FORTRESS"}};

/// Comes in from one side, drifts on, and leaves.
Animation Pass(Animation part, float from, float last) {
  // Starts from the place that Write has set, which is therefore read before the keys replace it.
  const float x = part.x.keys[0].value, side = from < 0 ? -1.f : 1.f;
  // With 500 the part starts 500 to the right, is 14 to the right at frame 24, drifts to 14 on the
  // left until 24 frames before the end, and leaves to the left. With -300 all of this is
  // mirrored, so name and number pass each other. The time must be longer than 48 frames for the
  // keys to stay in order.
  part.x = {
      {0, x + from}, {24, x + side * 14, -side * 0.4f}, {last - 24, x - side * 14, -side * 0.4f}, {last, x - from}};
  part.opacity = {{0, 0}, {16, 1}, {last - 16, 1}, {last, 0}};
  return part;
}
// Needs more than 40 frames, as both fades take 20.
Animation Fade(Animation part, float last, float level = 1) {
  part.opacity = {{0, 0}, {20, level}, {last - 20, level}, {last, 0}};
  return part;
}

Layout MakeNames() {
  constexpr float kLast = 190;
  const ScreenParts parts(kScoreBank);
  Animations animations;
  for (const StageName& each : kNames) {
    // All names lie in one layout, each in a part of its own, so that the title can pick the one
    // for the stage.
    animations.push_back({.name = each.part,
                          .group = {Pass(parts.Write(each.name, kMiddleX, kY, 1.1f), 500, kLast),
                                    Pass(parts.Write(each.number, kMiddleX, kY - 84, 0.45f), -300, kLast)}});
  }
  // The line and the plate serve every stage and are therefore kept apart from the names.
  animations.push_back({.name = "line", .group = {Fade(parts.Show(Shape::Spark, kMiddleX, kY + 62, 900, 18), kLast)}});
  animations.push_back(
      {.name = "plate", .group = {Fade(parts.Show(Shape::Shade, kMiddleX, kY - 18, 1500, 210), 80, 0.6f)}});
  return {.end = kLast, .animations = animations};
}

/// Words that follow each other.
Layout MakeWords(std::initializer_list<const char*> words, float each, float size = 1.3f, float y = kY) {
  const ScreenParts parts(kScoreBank);
  Layout layout{.end = each * float(words.size())};
  float start = 0;
  for (const char* const word : words) {
    Animation animation = parts.Write(word, kMiddleX, y, size);
    // In a time of 75 frames the first word is full from 8 to 61 and gone at 74, one frame before
    // the second begins.
    animation.opacity = {{start, 0}, {start + 8, 1}, {start + each - 14, 1}, {start + each - 1, 0}};
    // Replaces the scale that Write has set. The two agree only for sizes above 0.42, where words
    // are painted in full, so smaller sizes must not be given here. A word needs more than 26
    // frames for these keys to stay in order.
    animation.scaleX = animation.scaleY = {
        {start, 1.7f * size}, {start + 12, size}, {start + each - 14, 0.96f * size}, {start + each - 1, 0.7f * size}};
    animation.start = start;
    animation.end = start + each;
    layout.animations.push_back(animation);
    start += each;
  }
  return layout;
}

const Layouts kSigns{
    {title::kLayoutStageClear,
     [] { return MakeWords({"STAGE CLEAR"}, 150, 0.86f, 240); }},  // above the event, beside the hits
    {title::kLayoutStageStart,
     [] {
       return MakeWords({"READY", "ENGAGE"}, 75);
     }},
    {title::kLayoutWayHome, [] { return MakeWords({"HOME"}, 240); }},
    {title::kLayoutStageName, MakeNames},
};
/// Where the names of all parts lie, whether code or a table uses them.
constexpr uint32_t kPlaceOfNames = 0x8201FCB4;
// These names must equal those that MakeNames gives its two common parts.
const Step kPlateNames{"parts of stage names", [](Folder&) { AddNamesInCode(kPlaceOfNames, {"line", "plate"}); }};
const Step kStageNames{"stage names", [](Folder&) {
                         for (const StageName& each : kNames) {
                           // Counts the closing zero, which is copied along.
                           const size_t size = std::strlen(each.part) + 1;
                           void* const text = AddData(size, guest::DataAddress(kPlaceOfNames));
                           // The copy returns the place it wrote to, so the table points to the
                           // new text and not to the constant in kNames. Stages that kNames lacks
                           // keep their entry.
                           title::stageBannerParts[each.stage] =
                               static_cast<const char*>(std::memcpy(text, each.part, size));
                         }
                       }};

}  // namespace
}  // namespace sample
