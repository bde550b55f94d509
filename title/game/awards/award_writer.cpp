#include "title/game/awards/award_writer.h"

#include <algorithm>
#include <iterator>
#include <vector>

#include "runtime/console/achievements.h"
#include "title/engine/input/active_controller.h"
#include "title/engine/widgets/screen.h"

namespace title {
namespace {

using console::Achievement;
using Kind = console::Achievement::Kind;

struct {
  Kind kind;
  uint32_t id;
} constexpr kAwards[] = {
    {Kind::Achievement, 1}, {Kind::Achievement, 2},  {Kind::Achievement, 3},  {Kind::Achievement, 4},
    {Kind::Achievement, 5}, {Kind::Achievement, 6},  {Kind::Achievement, 7},  {Kind::Achievement, 8},
    {Kind::Achievement, 9}, {Kind::Achievement, 10}, {Kind::Achievement, 11}, {Kind::Achievement, 12},
    {Kind::Picture, 17},    {Kind::Extra, 1},        {Kind::Extra, 3},
};

constexpr int kControllers = 4;
/// The awards that a player has, not only the new ones; 0: nothing to tell.
struct Masks {
  uint32_t awards[kControllers];
};
Masks queued{};

class AwardWriter : public Screen {
 public:
  Masks masks{};

 private:
  bool StepOpening() override {
    std::vector<Achievement> earned;
    for (uint32_t user = 0; user < kControllers; ++user) {
      if (!ProfileIsSignedIn(int(user))) continue;
      for (size_t i = 0; i < std::size(kAwards); ++i) {
        if (masks.awards[user] >> i & 1) earned.push_back({user, kAwards[i].id, kAwards[i].kind});
      }
    }
    if (!earned.empty()) console::XamWriteAchievements(earned, &request_);
    return true;
  }
  bool StepRunning() override { return console::HasOverlappedIoCompleted(request_); }

  console::Overlapped request_;
};
AwardWriter writer;

}  // namespace

void AwardQueueMask(int controller, uint32_t awards) {
  if (ProfileIsSignedIn(controller)) queued.awards[controller] = awards;
}

void AwardQueueFlush() {
  if (std::ranges::count(queued.awards, 0u) == kControllers || writer.IsOpen()) return;
  writer.masks = queued;
  if (writer.OpenChild(nullptr)) queued = {};
}

}  // namespace title
