// What reaches out of the canyon's walls: guns, beams from side to side, and an alarm.
#include "sample/machines/machines.h"
#include "title/game/enemies/entry_kinds.h"

namespace sample {
namespace {

/// Ends in the rock.
Ship MakeArm() {
  Ship arm;
  arm.AddBox({-6, -4, -6}, {6, -1, 8}, kDeckGrey, 1);
  arm.AddBox({-6.1f, -2.4f, -6.1f}, {6.1f, -1.7f, 8}, kStripe);
  arm.AddBox({-4, -8, 4}, {4, -3, 140}, kGrey);
  arm.AddBox({-2, -20, 12}, {2, -8, 140}, kGrey);
  arm.AddBox({-5, -3, 14}, {5, 5, 26}, kPale);
  arm.AddBox({-4, 1, 13.9f}, {4, 3, 14}, kGlow);
  return arm;
}
Model MakeWallGun() { return Paint("wall_gun", MakeArm()); }

/// Its beam begins or ends in the middle of the lens.
Model MakePost() {
  Ship post = MakeArm();
  post.AddBody({{-5, 0, 1.2f, 1.2f}, {-4, 0, 2.6f, 2.6f}, {4, 0, 2.6f, 2.6f}, {6, 0, 1.6f, 1.6f}}, kPale, 0, 14);
  post.AddBody({{-5.2f, 0, 1.1f, 1.1f}, {-5, 0, 1.1f, 1.1f}}, kGlow, 0, 14);
  for (const float z : {-2.f, 1.f}) post.AddBody({{z, 0, 2.8f, 2.8f}, {z + 1, 0, 2.8f, 2.8f}}, kStripe, 0, 14);
  return Paint("beam_post", post);
}

/// Its light turns on top of the mast.
Model MakeAlarm() {
  Ship alarm = MakeArm();
  alarm.AddMast(0, 0, -1, 7.2f, 0.5f, kPale);
  alarm.AddBox({-1.4f, 6.6f, -1.4f}, {1.4f, 7.2f, 1.4f}, kStripe);
  alarm.AddBox({-1.4f, 9, -1.4f}, {1.4f, 9.3f, 1.4f}, kDark);
  return Paint("alarm", alarm);
}

const Machine kPost{.actorKind = 27, .make = MakePost, .durability = 1, .score = 0, .flags = title::kKindIsHalf};

const Machines kMachines{
    {kCliffGun,
     {.actorKind = 23,
      .make = MakeWallGun,
      .mount = &kHeavyGun,
      .mountPlace = {0, 1, 0},
      .durability = 40,
      .score = 300,
      .marks = {{0, 1, 0}},
      .markRadius = 8,
      .isLarge = true}},
    {kBarrier, kPost},
    {kStrongBarrier, kPost},
    {kChannelLight, kPost},
    {kAlarmLamp, {.actorKind = 33, .make = MakeAlarm, .durability = 1, .score = 0}},
};

}  // namespace
}  // namespace sample
