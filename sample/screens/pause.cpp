// What a paused game shows.
#include "sample/screens/panels.h"
#include "sample/texts.h"

namespace sample {
namespace {

const Panels kPanels{{12, [] {
                        // The rows start at 250, and the text box ends at 470. The pane reaches
                        // from 220 to 500, so 30 stay free above and below. The heading at 92
                        // stands outside it, on the dimmed screen.
                        Animations panel{Node("n_text_lt", 640, 250),  Node("n_text_rb", 640, 470),
                                         Node("n_row_left", 640, 250), ScreenParts(2).Write("PAUSE", 640, 92, 1.1f),
                                         Pane(640, 360, 560, 280),     Dimmer()};
                        return panel;
                      }}};

// The rows of the menu are plain texts. The two questions begin with \2 in both languages, like
// the help texts of the options.
const Texts kTexts{
    {title::kTextRankings, {"Rankings", "Ranglisten"}},
    {title::kTextAchievements, {"Achievements", "Erfolge"}},
    {title::kTextOptions, {"Options", "Optionen"}},
    {title::kTextResume, {"Continue", "Weiter"}},
    {title::kTextLeaveGame, {"Leave the game", "Spiel verlassen"}},
    {title::kTextStartAnew, {"Start over", "Von vorn beginnen"}},
    {title::kTextWantsToLeave, {"\2Do you want to leave the game?", "\2Willst du das Spiel verlassen?"}},
    {title::kTextWantsToStartAnew, {"\2Do you want to start over?", "\2Willst du von vorn beginnen?"}},
};

}  // namespace
}  // namespace sample
