// Names of the animations and pictures of the score display, the name entry and the select screen.
#include <numeric>

#include "sample/pictures.h"
#include "sample/players.h"
#include "sample/sample.h"
#include "title/tasks/name_entry.h"
#include "title/tasks/score_tables.h"
#include "title/tasks/select_tables.h"
#include "title/tasks/stats_exchange.h"

namespace sample {
namespace {

using guest::Ptr;

// The size comes from the table itself, so each entry gets a name. Names count from 1 while
// entries count from 0: the first icon is icon_1.
template <size_t N>
void AddNames(const guest::Static<Ptr<const char>[N]>& names, const std::string& prefix) {
  for (size_t i = 0; i < N; ++i) names[i] = AddText(prefix + std::to_string(i + 1));
}

const Step kScores{"scores", [](Folder&) {
                     using namespace title;
                     for (int digit = 0; digit < 10; ++digit) {
                       // The text is written into the entry itself, cut to its size if need be,
                       // while the line below stores the number of a picture. The names must match
                       // the panels chain_0 to chain_9 of the layout.
                       std::snprintf(chainDigits[digit].text, sizeof chainDigits[digit].text, "chain_%d", digit);
                       scoreDigits[digit] = CharacterPicture(kScoreBank, char('0' + digit));
                     }
                     AddNames(iconAnimations, "icon_");
                     AddNames(popupAnimations, "pop_");
                     for (StageIcons& icons : stageIcons) icons = {{-1, -1, -1}};
                     // Counts up from 1, so entry 0 holds 1, entry 1 holds 2, and so on to the end
                     // of the table.
                     std::iota(counterQuestions.begin(), counterQuestions.end(), 1);
                   }};

const Step kNameEntry{"name entry", [](Folder&) {
                        using namespace title;
                        AddNames(rankAnimations, "rank_");
                        for (int place = 0; place < kWheelSize; ++place) {
                          char character = NameWheelGetCharacter(place);
                          // Two places of the wheel stand for actions instead of letters, and are
                          // drawn as arrows. The replacement touches only the picture, so what the
                          // wheel itself returns stays the same.
                          if (character == kWheelDelete) character = '<';
                          if (character == kWheelEnd) character = '>';
                          wheelImages[place] = CharacterPicture(kNameEntryBank, character);
                        }
                        const char* const forbidden[] = {"CPU", "WTF", "XXX"};
                        // Fills the first three entries and leaves the others as they are. The
                        // table must have room for as many names as the list has.
                        std::ranges::transform(forbidden, forbiddenNames.begin(), AddText);
                      }};

// The aircraft come in from the left, and leave to the right.
constexpr title::Vec3 kFarLeft{-14, 2, -24}, kInPlace{-1.4f, -0.7f, -14}, kFarRight{14, 2, -24}, kAhead{0, 6, -90};

const Step kSelect{"select screen", [](Folder&) {
                     using namespace title;
                     for (int i = 0; i < kSelectEntries; ++i) {
                       // All aircraft take the same way past the camera, at the same angles. Only
                       // the number and the kind of actor differ.
                       selectEntries[i] = {.aircraft = i,
                                           .actorKind = kPlayerAircraft[i].actorKind,
                                           .start = kFarLeft,
                                           .place = kInPlace,
                                           .exit = kFarRight,
                                           .takeOff = kAhead,
                                           .angles = {6, 145, -4}};
                       // Builds the two labels that bound a part of an animation. The number goes
                       // behind the ending, so in with number 0 becomes in_s0 and in_e0. The cards
                       // of the select screen put their labels together in the same way, and both
                       // must agree.
                       const auto segment = [](const std::string& name,
                                               const std::string& number = {}) -> SegmentNames {
                         return {AddText(name + "_s" + number), AddText(name + "_e" + number)};
                       };
                       const SegmentNames opening = segment("in"), idle = segment("loop");
                       // The main panel looks alike for each aircraft, so its labels carry no
                       // number. The opening and the loop are entered twice because those fields
                       // hold two segments each, and both are the same here.
                       mainPanelSegments[i] = {{opening, opening}, {idle, idle}, segment("out")};
                       const std::string number = std::to_string(i);
                       const SegmentNames name = segment("in", number);
                       // The side panel has a card for each aircraft in its own stretch of frames,
                       // which is why these labels need the number.
                       sidePanelSegments[i] = {{name, name}, segment("loop", number), segment("out", number)};
                     }
                     // Each variant stands for itself, without any reordering.
                     for (int i = 0; i < kSelectVariants; ++i) selectVariants[i] = i;
                     // The parts variant_1 to variant_4 in the select layout go by these names.
                     AddNames(variantParts, "variant_");
                   }};

}  // namespace
}  // namespace sample
