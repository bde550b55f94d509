// The messages over the radio, and their window.
#include <algorithm>

#include "sample/messages.h"
#include "sample/pictures.h"
#include "sample/sample.h"
#include "sample/scenes/scenes.h"
#include "sample/screens/layouts.h"
#include "sample/screens/screen_parts.h"
#include "sample/stages/dusk.h"
#include "title/game/display/message_tables.h"

namespace sample {
namespace {

// Fills the game's message tables from kMessages and lays out the windows for them. Cue,
// importance and both texts of a message share one index across all tables, so a missing text is
// stored as an empty one instead of being left out. The layout also carries the captions of
// scenes, ahead of the two windows.
title::Ptr<const char> AddShown(const char* text) { return AddText(text ? text : ""); }

const Step kRadio{"messages", [](Folder&) {
                    using namespace title;
                    static_assert(std::size(kMessages) <= kMessageCount);
                    // Entries beyond the end of kMessages keep -1 as their cue.
                    std::ranges::fill(messageCues, -1);
                    std::vector<Ptr<const char>> german, english;
                    for (size_t i = 0; i < std::size(kMessages); ++i) {
                      messageCues[i] = kMessages[i].cue;
                      messagePriorities[i] = kMessages[i].importance;
                      // Without an English text a message is only heard, even if a German one
                      // exists.
                      messageIsHeardOnly[i] = !kMessages[i].english;
                      german.push_back(AddShown(kMessages[i].german));
                      english.push_back(AddShown(kMessages[i].english));
                    }
                    // German is list 0 and English list 1, the reverse of the order in the menu's
                    // texts.
                    messageTexts[0] = AddList(german);
                    messageTexts[1] = AddList(english);
                  }};

const Layouts kWindow{{title::kLayoutMessages, [] {
                         const ScreenParts parts(kScoreBank);
                         constexpr float kX = kScreenWidth / 2, kY = 68;
                         const auto window = [&](const char* name, float height) {
                           // The two nodes mark opposite corners, 640 apart, while the shade is
                           // 700 wide, which leaves a margin of 30 on each side. A height of 52
                           // reaches from 42 to 94.
                           Animation panel = Panel(name, {Node("n_msg_lt", kX - 320, kY - height / 2),
                                                          Node("n_msg_rb", kX + 320, kY + height / 2),
                                                          parts.Show(Shape::Shade, kX, kY, 700, height)});
                           panel.opacity = {{0, 0}, {20, 1}, {80, 1}, {83, 0}};  // it closes with its text
                           return panel;
                         };
                         Animations animations = MakeSceneCaptions();
                         animations.push_back(window("window_1", 52));
                         animations.push_back(window("window_2", 88));
                         return Layout{.animations = animations};
                       }}};

}  // namespace
}  // namespace sample
