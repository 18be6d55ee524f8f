// The hewn cave's water: how high it stands, and where enemies leap out of it.
#include "engine/navigation/nav_piece.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/dungeons/water/hewn_cave_leap.hpp"
#include "game/dungeons/water/hewn_cave_rising_spot.hpp"
#include "game/dungeons/water/hewn_cave_water.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/world/triggers/kill_trigger.hpp"
#include "tests/game/dungeons/placed_block.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
class HewnWater : public DungeonTestOf<EnemyTest> {
 protected:
  static void Pool(Vec3 middle, Vec3 size, std::string_view area = "DeepWater") {
    SceneObject& pool = Create("pool");
    pool.Tf().SetPosition(middle);
    auto& box = pool.Add<BoxCollider>();
    box.SetSize(size);
    box.SetTrigger(true);
    pool.Add<KillTrigger>();
    pool.Add<NavAreaVolume>().Area = Name(area);
  }
  static MeshRenderer& Surface(Vec3 middle, float size) {
    SceneObject& object = Create("surface");
    object.Tf().SetPosition(middle);
    object.Tf().SetLocalScale({size / 10, 1, size / 10});
    auto& renderer = object.Add<MeshRenderer>();
    renderer.SetShape(Meshes::Plane());
    renderer.SetMaterial(Load<Material>("mat-hewncave-water"));
    return renderer;
  }
};
}  // namespace

TEST_F(HewnWater, IsLeftWhereItIsDeepAndNearEnough) {
  Pool({100, -2, 0}, {10, 2, 10});
  Pool({100, -2, 50}, {10, 2, 0.2f});
  Pool({100, -2, 90}, {10, 2, 10}, "Jump");
  struct {
    std::string_view What;
    Vec3 Landing;
    std::optional<Vec3> Origin;
  } const cases[]{{"past the edge", {107, 0, 0}, Vec3{104.4f, -2, 0}},
                  {"from the very edge", {105, 0, 0}, Vec3{103.5f, -2, 0}},
                  {"just in reach", {108, 0, 0}, Vec3{104.4f, -2, 0}},
                  {"too far", {108.02f, 0, 0}, std::nullopt},
                  {"narrower than the way past its edge", {100, 0, 51.1f}, Vec3{100, -2, 50.1f}},
                  {"shallow", {106, 0, 90}, std::nullopt}};
  for (auto& [what, landing, expected] : cases) {
    const auto origin = HewnCaveLeap::TryFindOrigin(landing);
    ASSERT_EQ(origin.has_value(), expected.has_value()) << what;
    if (origin) EXPECT_LT(Distance(*origin, *expected), 0.02f) << what;
  }
}

TEST_F(HewnWater, StandsAsHighAsItsHighestSurface) {
  constexpr float dry = 7;
  EXPECT_EQ(HewnCaveWater::SurfaceAt({100, 0, 0}, dry), dry);
  MeshRenderer& high = Surface({100, 2, 0}, 4);
  Surface({100, 1, 0}, 10);
  Surface({120, 1, 0}, 0.8f);
  EXPECT_EQ(HewnCaveWater::SurfaceAt({100, 0, 0}, dry), dry) << "it looks once a second at most";
  Step(1.1);
  EXPECT_NEAR(HewnCaveWater::SurfaceAt({102, 0, 0}, dry), 2, 0.001f) << "on its edge";
  EXPECT_NEAR(HewnCaveWater::SurfaceAt({104, 0, 0}, dry), 1, 0.001f);
  EXPECT_EQ(HewnCaveWater::SurfaceAt({120, 0, 0}, dry), dry) << "a puddle";
  high.Tf().SetPosition({100, 3, 0});
  EXPECT_NEAR(HewnCaveWater::SurfaceAt({100, 0, 0}, dry), 3, 0.001f) << "it may rise";
  high.SetEnabled(false);
  EXPECT_NEAR(HewnCaveWater::SurfaceAt({100, 0, 0}, dry), 1, 0.001f);
}

TEST_F(HewnWater, GivesUpItsOwnInTurn) {
  Pool({100, -2, 0}, {10, 2, 10});
  Stage->BaseEnemyGroup = Assets::Create<DungeonEnemyGroupSettings>("Family");
  auto comers = [&](DungeonFamilySpotKind kinds, bool solved = false) {
    Stage->BaseEnemyGroup->Spots = kinds;
    auto& spot = *Clone(Load<Template>("Hewn-Rise")->Root(), Place::At({106, 0, 0})).Find<HewnCaveRisingSpot>();
    if (solved) spot.StartSolved();
    Initialize(spot.Object(), PlaceBlock());
    for (int call = 0; call < 2; ++call) {
      spot.RiseNow(3);
      Step(1.2);
    }
    std::string places;
    for (auto spawner : spot.FindAllBelow<AsyncObjectSpawner>(true))
      places += fmt::format("{} {}\n", spawner->Tf().Parent()->Object().Name, spawner->Object().Name);
    spot.Object().DestroyNow();
    return places;
  };
  using enum DungeonFamilySpotKind;
  EXPECT_EQ(comers(Nest), "");
  EXPECT_EQ(comers(WaterSpawn, true), "");
  EXPECT_EQ(comers(WaterSpawn),
            "left [WaterSpawn rise 1000]\nleft [WaterSpawn rise 1002]\nleft [WaterSpawn rise 1011]\n"
            "right [WaterSpawn rise 1001]\nright [WaterSpawn rise 1010]\nright [WaterSpawn rise 1012]\n");
}

TEST_F(HewnWater, IsLeftWithASwing) {
  for (std::string_view weapon : {"Item-FishSpear", "Item-Xiphos"}) {
    AI& enemy = Enemy("Enemy-Fishman", {3, 0, 3});
    auto& arm = enemy.Equipment()->RightArm();
    arm.Equip(Load<WeaponData>(weapon));
    enemy.SetEnabled(false);
    HewnCaveLeap::OutOfWater(enemy.Tf(), {3, -2, 3}, {3, 0, 3}, {5, 0, 3}, {5, 0, 3}).Detach();
    Step(HewnCaveLeap::RiseSeconds);
    EXPECT_FALSE(arm.Model<MeleeWeapon>()->IsSwinging()) << weapon;
    Step(HewnCaveLeap::JumpSeconds * 2 / 3);
    EXPECT_TRUE(arm.Model<MeleeWeapon>()->IsSwinging()) << weapon;
    enemy.Object().DestroyNow();
  }
}

TEST_F(HewnWater, AnswersEveryCallWhoeverWasKilledBefore) {
  Pool({100, -2, 0}, {10, 2, 10});
  Stage->BaseEnemyGroup = Load<DungeonEnemyGroupSettings>("Hewn-Fishmen");
  auto& block = PlaceBlock();
  for (const std::string_view visit : {"first", "when its room is loaded again"}) {
    auto& spot = *Clone(Load<Template>("Hewn-Rise")->Root(), Place::At({106, 0, 0})).Find<HewnCaveRisingSpot>();
    Initialize(spot.Object(), block);
    spot.RiseNow(1);
    Step(1);
    const auto enemy = spot.FindBelow<AI>();
    ASSERT_TRUE(enemy) << visit;
    enemy->Health()->Kill();
    spot.Object().DestroyNow();
  }
}

TEST_F(HewnWater, ForgetsWhoGoesInTheMiddleOfALeap) {
  AI& enemy = Enemy("Enemy-Fishman", {3, 0, 3});
  const Task<> leap = HewnCaveLeap::OutOfWater(enemy.Tf(), {3, -2, 3}, {3, 0, 3}, {5, 0, 3}, {5, 0, 3});
  Step(0.5);
  EXPECT_FALSE(leap.Done());
  enemy.Object().DestroyNow();
  Step();
  EXPECT_TRUE(leap.Done());
}
