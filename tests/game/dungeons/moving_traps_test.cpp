// Spears, blades and walls that move, and the paths round pits that open.
#include "engine/navigation/nav.hpp"
#include "engine/physics/joints.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "game/combat/health/health.hpp"
#include "game/dungeons/hooks/dungeon_trap_blockable.hpp"
#include "game/dungeons/traps/dungeon_trap.hpp"
#include "game/dungeons/traps/moving/dungeon_trap_spear_spikes.hpp"
#include "game/dungeons/traps/moving/dungeon_trap_wall_pit.hpp"
#include "game/props/pressure_plate.hpp"
#include "tests/game/dungeons/placed_block.hpp"

namespace {
// Puts crypt traps into the fixture's run and works their plates in two ways: HoldDown leans on
// the plate's body through the physics, while Press only raises the plate's event.
struct MovingTraps : DungeonTest {
  // Health starts at 100 of 100, so the expected values below read as percent. The layer is what
  // makes a victim count as hero or enemy here.
  static Health& Victim(Vec3 position, std::string_view layer) {
    auto& victim = Scenes::Active().Create("victim").Add<Health>();
    victim.SetMaxValue(100);
    victim.SetValue(100);
    victim.Object().SetLayer(Layers::Index(layer));
    victim.Object().Add<SphereCollider>();
    victim.Tf().SetPosition(position);
    return victim;
  }
  // Goes round the physics, so a trap is told of a press even when its plate couldn't sink.
  static void Press(const SceneObject& trap) { trap.FindBelow<PressurePlate>(true)->Activated.Raise(); }
  void HoldDown(const SceneObject& trap, double seconds) {
    const auto plate = trap.FindBelow<PressurePlate>();
    // The plate is pressed anew before each short step, so it never has a longer time without
    // weight than one step.
    for (double left = seconds; left > 0; left -= 0.1) {
      PressurePlate::Press(*plate->Joint()->Find<RigidBody>());
      Step(0.1);
    }
  }
};
}  // namespace

TEST_F(MovingTraps, SpearsStrikeAllWhoStandRoundTheirPlateAndWaitUntilItIsFree) {
  SceneObject& placed = Spawn("Crypt-Spears");
  auto& spears = *placed.FindBelow<DungeonTrapSpearSpikes>();
  spears.SetActive(true);
  Step(0.1);
  // Two stand within one unit of the plate on opposite sides and on different layers, so the
  // strike must spare neither kind. The third, 2.2 away, is out of reach.
  const Health &hero = Victim({0.5f, 1, 0}, "player-controller"), &dead = Victim({-0.9f, 1, 0}, "enemy-controller"),
               &distant = Victim({2.2f, 1, 0}, "player-controller");
  HoldDown(placed, 0.4);
  EXPECT_EQ(hero.Value(), 100) << "they can be heard first";
  // One strike has landed by now and took 34 from each: 100 - 34 = 66.
  HoldDown(placed, 0.6);
  EXPECT_EQ(hero.Value(), 66);
  EXPECT_EQ(dead.Value(), 66);
  EXPECT_EQ(distant.Value(), 100);

  // Health stays at 66 through the long hold, so one press means one strike. The trap can strike
  // again only after the plate has been free for a while: 66 - 34 = 32.
  HoldDown(placed, 8);
  EXPECT_TRUE(spears.IsTriggered());
  EXPECT_EQ(hero.Value(), 66);
  Step(1.5);
  EXPECT_FALSE(spears.IsTriggered());
  Press(placed);
  Step(1);
  EXPECT_EQ(hero.Value(), 32);

  // The long wait rules out that the trap is merely still busy when the next press does nothing.
  Step(8);
  spears.SetActive(false);
  Press(placed);
  Step(1);
  EXPECT_EQ(hero.Value(), 32) << "rusted";
}

TEST_F(MovingTraps, ABladeTellsWhichWayItCame) {
  Spawn("Crypt-SwingBlade");
  std::vector<Vec3> travels;
  Health& victim = Victim({0, 1, 0}, "player-controller");
  victim.DamageTaken.Add(&victim, [&](const DamageTakenEventArgs& hit) {
    travels.push_back(hit.CustomData().Get<DungeonTrapBlockable>()->Travel);
  });
  Step(3);
  ASSERT_EQ(travels.size(), 2u) << "there and back";
  EXPECT_GT(std::abs(travels[0].X), 0.02f);
  // The product is negative only if the two hits moved in opposite directions along X, such as 0.1
  // and -0.1.
  EXPECT_LT(travels[0].X * travels[1].X, 0);
  EXPECT_NEAR(travels[0].Z, 0, 0.001f);
}

TEST_F(MovingTraps, AWallThatIsSwitchedOffHasAStuckPlate) {
  SceneObject &used = Spawn("Crypt-WallPit"), &unused = Spawn("Crypt-WallPit", {20, 0, 0});
  Step(0.1);
  unused.Find<DungeonTrapWallPit>()->SetActive(false);
  HoldDown(used, 0.4);
  HoldDown(unused, 0.4);
  EXPECT_TRUE(used.Find<DungeonTrapWallPit>()->IsTriggered());
  EXPECT_FALSE(unused.FindBelow<PressurePlate>()->IsTriggered());
  // The event is raised by hand, so this shows that the trap itself refuses too, not only its
  // plate.
  Press(unused);
  EXPECT_FALSE(unused.Find<DungeonTrapWallPit>()->IsTriggered());
}

TEST_F(MovingTraps, WaysLeadOverAShutPitAndRoundAnOpenOne) {
  DungeonBlock& room = PlaceRoom("Crypt-BladeHall", {});
  room.WakeUpScene();
  // IsLoading speaks for all blocks, so the room's own scene is asked for as well before its roots
  // are read.
  ASSERT_TRUE(StepUntil([&] { return !DungeonBlock::IsLoading() && room.LoadedScene(); }));
  Step(0.5);
  Ref<DungeonTrapWallPit> trap;
  for (auto root : room.LoadedScene()->Roots())
    if (auto found = root->FindBelow<DungeonTrapWallPit>()) trap = found;
  // Both ends are given in the trap's own space, 3.8 apart across the pit, and moved to the
  // nearest walkable point. A length under 4 therefore means an almost straight way over the lid;
  // one unit more means a detour.
  auto length = [&] {
    constexpr float reach = 0.6f;
    const auto from = Nav::Nearest(trap->Tf().ToWorld({-1.9f, 0, 2.5f}), reach);
    const auto to = Nav::Nearest(trap->Tf().ToWorld({1.9f, 0, 2.5f}), reach);
    NavPath path;
    EXPECT_TRUE(from && to && Nav::FindPath(*from, *to, NavAreas::All, path) == PathStatus::Complete);
    return path.Length();
  };
  const float before = length();
  EXPECT_LT(before, 4);
  trap->TriggerTrap();
  Step(0.5);
  EXPECT_GT(length(), before + 1);
}
