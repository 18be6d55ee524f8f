// What the hero does most, in one run and by gamepad: from running and fighting to dying and resting.
#include "engine/tween/transform_tweens.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/combat/weapons/weapon_data.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"
#include "game/player/attack/player_attack_start.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/defence/player_blocker.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/props/moving_platform.hpp"
#include "game/ui/kit/windows/window_base.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "tests/game/support/hero_test.hpp"

// A declaration is enough, since the type serves just as the argument of WindowOf.
class Window_Defeat;

namespace {
// The course runs north: up a slope and three steps to a height of 1.6 m, over a gap, and by a ferry down to the
// ground, where a wall ends it.
struct HeroCourse : HeroTest {
  static constexpr float Top = 1.6f, GapBegins = 12, GapEnds = 13.6f, FerryAt = 19.5f, WallAt = 36;

  // Centres the box at half its height so that it stands on the ground: from 6 to 8 at height 1
  // gives a centre at Y 0.5, Z 7.
  static void Pier(float from, float to, float height) {
    Box({0, height / 2, (from + to) / 2}, {4, height, to - from});
  }
  // Leaves the stick pushed, so the hero keeps going after the return. Callers either use that
  // run, as for a dodge, or call Halt.
  void WalkTo(float z) {
    Push({0, 1});
    ASSERT_TRUE(StepUntil([&] { return Position().Z >= z; })) << "stuck at " << Position().Z;
  }
  void Halt() {
    Push({});
    Step(0.6);
  }
  static void CatchBreath() {
    // Both conditions must hold in the same frame: stamina may fill up while another animation
    // still plays, and the next attack should start from the plain stance.
    ASSERT_TRUE(StepUntil([] { return Playing() == "Movement-Armed" && Hero().Stamina().NormalizedValue() == 1; }));
    Step(0.3);
  }

  void CrossTheObstacles() {
    // Tilted by 14 degrees, a length of 4.13 covers about 4 m of ground and rises about 1 m, so
    // its top runs from the ground at Z 2 to the first pier at Z 6.
    Box({0, 0.4f, 4}, {4, 0.2f, 4.13f}, Quat::Euler(-14, 0, 0));
    Pier(6, 8, 1);
    Pier(8, 8.4f, 1.2f);
    Pier(8.4f, 8.8f, 1.4f);
    Pier(8.8f, GapBegins, Top);
    Pier(GapEnds, 18, Top);
    Box({0, 1.5f, WallAt + 0.5f}, {20, 3, 1});
    // The centre lies 0.1 below Top and the box is 0.2 thick, so its deck is level with the pier.
    // It begins at 18.05, just past the pier's end at 18.
    SceneObject& ferry = Box({0, Top - 0.1f, FerryAt}, {3, 0.2f, 2.9f});
    ferry.Add<MovingPlatform>();

    WalkTo(GapBegins - 0.6f);
    EXPECT_NEAR(Position().Y, Top, 0.03f);
    Tap(Dodge);
    WalkTo(FerryAt - 0.3f);
    Halt();
    EXPECT_NEAR(Position().Y, Top, 0.03f);

    // Y changes by 0.2 - 1.6 = -1.4, which brings the deck down to 0.2 above the ground. The hero,
    // with the stick at rest, must be carried by the same amount.
    const Vec3 aboard = Position(), passage{0, 0.2f - Top, 5};
    Finish(Tweens::Move(ferry.Tf(), ferry.Tf().Position() + passage, 2).Ease(Ease::InOutSine).Done());
    Step();
    EXPECT_LT(Distance(Position(), aboard + passage), 0.03f);

    Push({0, 1});
    Step(4);
    EXPECT_NEAR(Position().Z, WallAt - 0.33f, 0.02f);
    Halt();
    EXPECT_EQ(Hero().Health()->NormalizedValue(), 1);
  }

  void PickUp(std::string_view item) {
    Spawn("PickUp", Position() + Vec3{0.6f, 0.2f, 0}).Find<InteractablePickUp>()->Initialize(Load<ItemData>(item));
    // The press has to wait until the item is the selected interaction, or it would reach nothing.
    ASSERT_TRUE(StepUntil([] { return bool(Hero().Interactor().CurrentSelectedInteraction()); }));
    Tap(Interact);
    Step(1.5);
  }

  // `attack` presses the buttons. The hero starts `distance` metres south of the foe. Returns the foe's lost health.
  template <class F> int Fight(Health& foe, float distance, PlayerAttackKind kind, F attack) {
    Halt();
    CatchBreath();
    // Places him after he has rested, so the distance to the foe is exact when the attack begins.
    Hero().Mover().Warp(foe.Tf().Position() - Vec3::Forward * distance);
    Hero().Tf().SetRotation({});
    Step(0.1);
    std::vector<PlayerAttackKind> played;
    // Ends with this function, so one fight's list doesn't collect the attacks of the next.
    const Subscription watch =
        Hero().Attacker().AttackPlayed.Subscribe(&foe, [&](PlayerAttackStart& start) { played.push_back(start.Kind); });
    const int before = foe.Value();
    attack();
    EXPECT_TRUE(StepUntil([&] { return foe.Value() < before; }, 2)) << EnumName(kind);
    // Compares the whole list: one attack of the right kind must have done the damage, with no
    // other swing before it.
    EXPECT_EQ(played, std::vector{kind});
    return before - foe.Value();
  }
};

TEST_F(HeroCourse, FromTheFirstStepToTheFountain) {
  ASSERT_NO_FATAL_FAILURE(CrossTheObstacles());

  PickUp("Item-Xiphos");
  PickUp("Item-HealPotion");
  ASSERT_EQ(Hero().Equipment().ActiveHands().Right, Load<WeaponData>("Item-Xiphos"));

  Health& foe = Dummy({10, 0, 30});
  const int light = Fight(foe, 1.6f, PlayerAttackKind::Combo, [&] { Tap(LightAttack); });
  const int heavy = Fight(foe, 1.8f, PlayerAttackKind::Heavy, [&] { Tap(HeavyAttack); });
  EXPECT_GT(heavy, light);
  Fight(foe, 5.5f, PlayerAttackKind::Roll, [&] {
    Push({0, 1});
    Tap(Dodge);
    Step(0.3);
    Tap(LightAttack);
  });
  // Starts at Z 30 - 9 = 21, sprints from 22 and strikes at 26.8, still 3.2 m short of the foe,
  // which the sprint attack has to cover.
  Fight(foe, 9, PlayerAttackKind::Sprint, [&] {
    WalkTo(22);
    Tap(Sprint);
    WalkTo(26.8f);
    Tap(LightAttack);
  });

  Halt();
  CatchBreath();
  Health& life = *Hero().Health();
  auto strike = [&](int damage) { life.TakeDamage(damage, {&foe.Object(), &foe.Object()}, {DamageType::Slash}); };
  Hold(Block);
  Step(0.4);
  strike(40);
  const int lostBehindGuard = life.MaxValue() - life.Value();
  EXPECT_LT(lostBehindGuard, 40);
  EXPECT_LT(Hero().Stamina().NormalizedValue(), 1);
  Release(Block);

  // Swings until the pool is empty; the limit of eight blows ends the loop if that never happens.
  for (int i = 0; i < 8 && !Hero().Exhaustion().IsExhausted(); ++i) {
    Tap(HeavyAttack);
    Step(0.9);
  }
  EXPECT_TRUE(Hero().Exhaustion().IsExhausted());
  CatchBreath();
  EXPECT_FALSE(Hero().Exhaustion().IsExhausted());

  // Unguarded this time, so that there is a wound for the potion to heal.
  strike(40);
  const int wounded = life.Value();
  Step(1);
  Tap(Drink);
  Step(2);
  EXPECT_GT(life.Value(), wounded);

  strike(9999);
  ASSERT_TRUE(StepUntil([] { return bool(WindowManager::FindOpen(WindowOf<Window_Defeat>)); }));
  Step(1);
  WindowManager::FindOpen(WindowOf<Window_Defeat>)->Object().DestroyNow();  // closing it normally would load the world
  const Vec3 fountain{-5, 0, -5};  // other tests cover the reload that brings the hero there
  SpawnHero(fountain);
  Hero().RespawnOnFountain();
  Step(0.5);
  EXPECT_EQ(Playing(), "Relax-Sit-Idle");
  WalkTo(fountain.Z + 1);
  EXPECT_EQ(Playing(), "Movement-Armed");
  // Read from the save, so the death of the earlier hero counts although a new one has been
  // spawned since.
  EXPECT_EQ(HeroSave().Progress.Player.TotalDeathsCount, 1);
}
}  // namespace
