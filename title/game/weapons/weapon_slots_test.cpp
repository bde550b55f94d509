/*
 * Runs whole frames with simulated buttons and checks when the gun and the missiles fire, what
 * that costs and how ammunition is added. The fixture puts a flying player, the view, the objects,
 * the weapons and the shots in place, but arms nobody; each test does that with Begin. The tests
 * then reach into the missile slot through slot_ to skip the cooldown or to set what is loaded.
 */
#include "title/game/weapons/weapon_slots.h"

#include <gtest/gtest.h>

#include "title/engine/effects/scene_objects.h"
#include "title/engine/render/context.h"
#include "title/engine/world/view.h"
#include "title/game/player/player_test_util.h"
#include "title/game/session/partner_session.h"
#include "title/game/weapons/shots.h"
#include "title/game/weapons/weapon_records.h"

namespace title {
namespace {

class WeaponsTest : public PlayerTest {
 protected:
  WeaponsTest() {
    PlayerStageSetup(player_);
    player_.mode = PlayerMode::Flies;
    player_.flags = player_.flags | kPlayerControls;
    player_.position = {0, 50, 0};
    // Seen from the player this is (300, 0, -400), 500 long, so a shot aimed there has the
    // direction (0.6, 0, -0.8).
    player_.aimPoint = {300, 50, -400};
    GfxMatrixStacksInit();
    ViewTaskCreate();
    ViewSetLookAt({0, 50, 30}, player_.position, 0);  // missiles without a target end out of sight
    ObjectManagerCreateTask(0);
    Task4Create(0);
    Task22Create(0);
    RunFrames(1);
  }
  // Kept out of the constructor so that a test can hold a button before the weapons arrive. slot_
  // is null until then.
  void Begin() {
    Task4Begin(0);
    slot_ = Task4GetSlot(0, 1);
  }
  /// Frames in which the slot has fired.
  int Fire(WeaponSlotBit slot, int frames) {
    int count = 0;
    for (; frames > 0; --frames) {
      RunFrames(1);
      count += Task4IsFiring(0, slot);
    }
    return count;
  }
  // Two frames held and two released, so that the next call is a fresh press again. A shot in
  // either half counts.
  bool PressMissile() {
    Hold(SDL_CONTROLLER_BUTTON_B);
    const int count = Fire(kMissileSlot, 2);
    Hold(SDL_CONTROLLER_BUTTON_B, false);
    return count + Fire(kMissileSlot, 2) > 0;
  }

  WeaponSlot* slot_ = nullptr;
};

TEST_F(WeaponsTest, TheGunFiresWhileItsButtonIsHeldAfterAFreshPress) {
  Hold(SDL_CONTROLLER_BUTTON_A);
  RunFrames(5);
  Begin();
  EXPECT_EQ(Fire(kGunSlot, 20), 0) << "held since before he had the gun";
  Hold(SDL_CONTROLLER_BUTTON_A, false);
  RunFrames(2);
  Hold(SDL_CONTROLLER_BUTTON_A);
  EXPECT_NEAR(Fire(kGunSlot, 60), 10, 1) << "one shot in a tenth of a second";
  const Task22Record* const shot = Task22FindRootByMask(kBulletShot);
  ASSERT_TRUE(shot);
  EXPECT_NEAR(shot->direction.x, 0.6f, 1e-3f) << "to where he aims";
  EXPECT_NEAR(shot->direction.z, -0.8f, 1e-3f);

  // SlotUpdate now lowers the gun's cooldown by the player's time scale, so fewer shots fit into
  // the same 60 frames.
  player_.flags |= kPlayerSpecialMode;
  EXPECT_NEAR(Fire(kGunSlot, 60), 8, 1) << "slower in the special mode";
  player_.flags &= ~(kPlayerControls | kPlayerSpecialMode);
  EXPECT_EQ(Fire(kGunSlot, 20), 0) << "he doesn't steer";
}

TEST_F(WeaponsTest, MissilesLeaveFromBothSidesInTurnUntilNoneIsLeftAndComeBack) {
  Begin();
  EXPECT_TRUE(PressMissile());
  const Task22Record* const first = Task22FindRootByMask(kMissileShot);
  ASSERT_TRUE(first);
  EXPECT_EQ(first->side, -1);
  EXPECT_EQ(slot_->Current().ammo, 1);
  // Clears the wait between shots, so that the ammunition alone decides whether the next press
  // fires.
  slot_->cooldown = 0;
  EXPECT_TRUE(PressMissile());
  EXPECT_EQ(Task22FindRootByMask(kMissileShot)->side, 1);
  slot_->cooldown = 0;
  EXPECT_FALSE(PressMissile());
  // Missiles come back one at a time, 24 frames apart; two full waits are 48 frames, which fit
  // into 60.
  RunFrames(60);
  EXPECT_EQ(slot_->Current().ammo, 2);
  Task4SetSalvo(0);
  EXPECT_EQ(Fire(kMissileSlot, 5), 0) << "a salvo wants targets";
  EXPECT_FALSE(slot_->salvo);
}

TEST_F(WeaponsTest, MissilesCostNothingInTheSpecialMode) {
  Begin();
  const int32_t ammo = slot_->Current().ammo;
  player_.flags |= kPlayerSpecialMode;
  // Twice as many shots as are loaded: the magazine would run dry if they cost anything.
  for (int i = 0; i < 2 * ammo; ++i) {
    slot_->cooldown = 0;
    EXPECT_TRUE(PressMissile()) << i;
  }
  EXPECT_EQ(slot_->Current().ammo, ammo);
}

TEST_F(WeaponsTest, InAGameForTwoMissilesGlowInTheirPlayersColor) {
  Begin();
  // Alone comes first, because the partner stays until GameStateReset at the end.
  for (const bool isForTwo : {false, true}) {
    if (isForTwo) PartnerJoin();
    slot_->cooldown = 0;
    ASSERT_TRUE(PressMissile());
    EXPECT_EQ((Task22FindRootByMask(kMissileShot)->flags & kShotGlowsByPlayer) != 0, isForTwo);
  }
  GameStateReset();
}

TEST_F(WeaponsTest, AmmunitionIsAddedAsFarAsThereIsRoomAndReserve) {
  Begin();
  // The table is shared by all tests, so the changed entry is put back below.
  const WeaponKind before = weaponKinds[2];
  weaponKinds[2].magazine = 10;
  weaponKinds[2].reloadDelay = 5;
  struct Case {
    int32_t ammo, reserve, added;
    bool result;
    int32_t ammoAfter, reserveAfter;
  };
  // In turn: filling up without limit, a reserve smaller than the room, a count that fits, a count
  // larger than the room, a full magazine and an empty reserve.
  for (const Case& test :
       {Case{2, kUnlimitedAmmo, -1, true, 10, kUnlimitedAmmo}, Case{2, 3, -1, true, 5, 0}, Case{2, 60, 4, true, 6, 56},
        Case{8, 60, 4, true, 10, 58}, Case{10, 60, 1, false, 10, 60}, Case{2, 0, 1, false, 2, 0}}) {
    // A successful case starts a reload of 5 frames, which would make the next one fail.
    slot_->reloadDelay = 0;
    slot_->Current().ammo = test.ammo;
    slot_->Current().reserve = test.reserve;
    EXPECT_EQ(Task4PlayerNotify(0, test.added), test.result);
    EXPECT_EQ(slot_->Current().ammo, test.ammoAfter);
    EXPECT_EQ(slot_->Current().reserve, test.reserveAfter);
  }
  slot_->Current() = {.kind = 2, .ammo = 1, .reserve = 9, .side = 1};
  EXPECT_TRUE(Task4PlayerNotify(0, 1));
  // No frame has run since the last call, so the reload delay hasn't moved.
  EXPECT_FALSE(Task4PlayerNotify(0, 1)) << "still loading";
  weaponKinds[2] = before;
  // Player 1 is a valid number but was never armed; 2 is out of range.
  EXPECT_FALSE(Task4PlayerNotify(1, 1)) << "has no weapons";
  EXPECT_FALSE(Task4PlayerNotify(2, 1));
}

}  // namespace
}  // namespace title
