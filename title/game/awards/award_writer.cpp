/*
 * Collects the awards of each controller in `queued` and hands them to the console in one write at
 * a time. AwardQueueFlush copies the queue to `writer`, a screen that starts the write when it
 * opens and runs until the request is done. What is queued in the meantime waits for the next
 * flush after that.
 */
#include "title/game/awards/award_writer.h"

#include <algorithm>
#include <iterator>
#include <vector>

#include "runtime/console/achievements.h"
#include "title/engine/input/active_controller.h"
#include "title/engine/widgets/screen.h"
#include "title/game/saves/profile.h"

namespace title {
namespace {

using console::Achievement;
using Kind = console::Achievement::Kind;

/// By ConsoleAward. The last one is for all who sign in.
constexpr console::AchievementName kAwards[] = {
    {Kind::Achievement, 1, "Flew a roll"},
    {Kind::Achievement, 2, "Used the special mode"},
    {Kind::Achievement, 3, "50 hits in a row"},
    {Kind::Achievement, 4, "Came halfway"},
    {Kind::Achievement, 5, "Reached the last stages"},
    {Kind::Achievement, 6, "Flew the first aircraft to an ending"},
    {Kind::Achievement, 7, "Flew the second aircraft to an ending"},
    {Kind::Achievement, 8, "Flew the third aircraft to an ending"},
    {Kind::Achievement, 9, "Won a mission"},
    {Kind::Achievement, 10, "Entered the rankings"},
    {Kind::Achievement, 11, "Earned the best grade at an ending"},
    {Kind::Achievement, 12, "Reached the best ending"},
    {Kind::Picture, 17, "Watched the credits to their end"},
    {Kind::Extra, 1, "Earned all awards"},
    {Kind::Extra, 3, "Filled the gallery"},
    {Kind::Picture, 13, "Came aboard"},
};
constexpr size_t kConsoleAwards = size_t(ConsoleAward::Gallery) + 1;
// The position in kAwards is the bit in a mask, so the order must follow ConsoleAward. The extra
// entry has no bit: AwardNamesTell passes it on, but the writer's loop stops before it.
static_assert(std::size(kAwards) == kConsoleAwards + 1);

constexpr int kControllers = 4;
/// The awards that a player has, not only the new ones; 0: nothing to tell.
struct Masks {
  uint32_t awards[kControllers];
};
Masks queued{};

class AwardWriter : public Screen {
 public:
  // A copy of its own, so that the queue can be filled again during a write.
  Masks masks{};

 private:
  bool StepOpening() override {
    std::vector<Achievement> earned;
    for (uint32_t user = 0; user < kControllers; ++user) {
      // Asked again here because a player may have signed out since his mask was queued.
      if (!ProfileIsSignedIn(int(user))) continue;
      for (size_t i = 0; i < kConsoleAwards; ++i) {
        // Bit i stands for kAwards[i]: a mask of 5 has bits 0 and 2, which are achievements 1 and
        // 3.
        if (masks.awards[user] >> i & 1) earned.push_back({kAwards[i].id, kAwards[i].kind});
      }
    }
    if (!earned.empty()) console::XamWriteAchievements(earned, &request_);
    return true;
  }
  bool StepRunning() override { return console::HasOverlappedIoCompleted(request_); }

  // Must outlive the write that uses it, which it does as a member of the static writer.
  console::Overlapped request_;
};
AwardWriter writer;

}  // namespace

void AwardNamesTell() { console::NameAchievements(kAwards); }

// Replaces the mask that is waiting instead of adding to it, so callers pass the full set. The
// controller must be 0 to 3.
void AwardQueueMask(int controller, uint32_t awards) {
  if (ProfileIsSignedIn(controller)) queued.awards[controller] = awards;
}

void AwardQueueFlush() {
  if (std::ranges::count(queued.awards, 0u) == kControllers || writer.IsOpen()) return;
  writer.masks = queued;
  // The queue is emptied only if the screen did open; otherwise the masks stay for another try in
  // the next frame.
  if (writer.OpenChild(nullptr)) queued = {};
}

}  // namespace title
