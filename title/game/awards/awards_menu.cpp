/*
 * Runs a screen that goes back and forth between a grid of awards and the list of bonus options.
 * Deciding on an award opens the options at its row, and once they close the grid opens again.
 * Leaving the grid without a decision marks the awards as seen, saves if the visit changed
 * something, and waits until the profile is idle.
 */
#include "title/game/awards/awards_menu.h"

#include <algorithm>

#include "title/game/awards/award_grid.h"
#include "title/game/awards/award_tables.h"
#include "title/game/awards/awards.h"
#include "title/game/awards/bonus_options.h"
#include "title/game/menus/presence.h"
#include "title/game/saves/profile.h"

namespace title {
namespace {

/// An award leads to the option that it unlocks.
class AwardsMenu : public Screen {
  enum class State { OpensGrid, Grid, Options, Saves };

  bool StepOpening() override {
    hasChanged_ = false;
    grid_.BeginVisit();
    state_ = State::OpensGrid;
    LiveUpdatePresence(-1);
    return true;
  }

  bool StepRunning() override {
    switch (state_) {
      // Open is tried again on each step until it succeeds.
      case State::OpensGrid:
        if (grid_.Open()) state_ = State::Grid;
        break;
      case State::Grid:
        if (grid_.IsRunning()) break;
        if (grid_.HasDecided()) {
          // The row has to be set before Open, which keeps the cursor. The cap holds it on the
          // last row if the table names a greater number.
          options_.rows.cursor = std::min<int32_t>(awardOptions[grid_.ChosenAward()], kBonusOptionCount - 1);
          options_.Open();
          state_ = State::Options;
        } else {
          MarkSeen();
          if (hasChanged_) ProfileSaveAll(true);
          state_ = State::Saves;
        }
        break;
      case State::Options:
        if (options_.IsRunning()) break;
        // The options reset their own flag at each opening, so the changes of several openings are
        // gathered here.
        hasChanged_ |= options_.HasChanged();
        state_ = State::OpensGrid;
        break;
      case State::Saves:
        return ProfileSaveIdle();
    }
    return false;
  }

  bool StepClosing() override {
    grid_.Close();
    options_.Close();
    return true;
  }

  void MarkSeen() {
    // Leaving early keeps hasChanged_ as it is, so a visit without news or changes saves nothing.
    if (!AwardIsUnseen()) return;
    OptionsRecord record = OptGetRecord();
    std::ranges::copy(record.awards, record.seenAwards);
    OptSetRecord(record);
    hasChanged_ = true;
  }

  State state_ = State::OpensGrid;
  bool hasChanged_ = false;
  AwardGrid grid_;
  BonusOptions options_;
};

AwardsMenu awardsMenu;

}  // namespace

bool AwardsMenuScreenOpen() { return awardsMenu.Open(); }
void AwardsMenuScreenClose() { awardsMenu.Close(); }
bool AwardsMenuScreenIsRunning() { return awardsMenu.IsRunning(); }

}  // namespace title
