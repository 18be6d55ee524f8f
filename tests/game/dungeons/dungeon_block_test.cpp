/*
 * Checks how the scenes of rooms come and go. WakeUpScene queues a block's scene or, if it is
 * already there, keeps it for some time longer, and a scene that nobody wakes is unloaded. The
 * tests wake blocks, let time pass and look for the scenes by name or through the block. The last
 * two add what depends on that: a doorway that is barred until its room is loaded, and an enemy
 * whose fight keeps its room.
 */
#include "engine/scene/scene.hpp"
#include "game/dungeons/blocks/connector.hpp"
#include "game/dungeons/blocks/doorway_bar.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_scene.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "tests/game/dungeons/placed_block.hpp"

namespace {
struct DungeonBlockTest : DungeonTest {
  static bool IsThere(std::string_view scene) { return bool(Scenes::Find(scene)); }
  static void AwaitLoads() { Finish(DungeonBlock::WaitForLoading()); }
};

TEST_F(DungeonBlockTest, ScenesComeOneByOneAndStayWhileTheyAreWanted) {
  constexpr Vec3 Far{100, 0, 40};
  DungeonBlock &cell = PlaceRoom("Crypt-Niche", Far), &nave = PlaceRoom("Crypt-Nave", {});
  // Waking a block again while it waits must do no harm, since this is also how a loaded one is
  // kept.
  for (int i = 0; i < 2; ++i) {
    cell.WakeUpScene();
    nave.WakeUpScene();
  }
  EXPECT_TRUE(StepUntil([&] { return IsThere("Scene-Crypt-Niche"); }));
  EXPECT_FALSE(IsThere("Scene-Crypt-Nave")) << "two at a time";
  AwaitLoads();
  ASSERT_TRUE(nave.LoadedScene());
  const auto roots = cell.LoadedScene()->Roots();
  // The scene's roots are moved to where the block stands.
  EXPECT_EQ(roots.front()->Tf().Position(), Far);
  EXPECT_TRUE(roots.front()->ActiveInTree());

  Step(10);
  // This renews the cell's time: at the end it has gone 10 s without a call and stays, while the
  // nave has gone 20 s and is unloaded.
  cell.WakeUpScene();
  Step(10);
  EXPECT_TRUE(cell.LoadedScene());
  EXPECT_FALSE(nave.LoadedScene()) << "nobody has woken it for 20 s";
  EXPECT_FALSE(IsThere("Scene-Crypt-Nave"));
  nave.WakeUpScene();
  AwaitLoads();
  EXPECT_TRUE(nave.LoadedScene()) << "it can't come back";
}

TEST_F(DungeonBlockTest, ABlockThatGoesTakesItsSceneAlongAtAnyMoment) {
  // Queued means that no step has run since the calls. Loading means that the first scene is on
  // its way while the second still waits. Loaded means that both are there.
  for (const std::string_view moment : {"queued", "loading", "loaded"}) {
    DungeonBlock &first = PlaceRoom("Crypt-Niche", {}), &second = PlaceRoom("Crypt-Nave", {20, 0, 0});
    first.WakeUpScene();
    second.WakeUpScene();
    if (moment == "loading") StepUntil([&] { return IsThere("Scene-Crypt-Niche"); });
    if (moment == "loaded") AwaitLoads();
    second.Object().DestroyNow();
    first.Object().DestroyNow();
    // A load that had begun may still have to finish before its scene can be removed, so the check
    // comes only after that and a short step.
    AwaitLoads();
    Step(0.1);
    EXPECT_FALSE(IsThere("Scene-Crypt-Niche")) << moment;
    EXPECT_FALSE(IsThere("Scene-Crypt-Nave")) << moment;
    EXPECT_TRUE(DungeonBlock::Instances().empty()) << moment;
  }
}

TEST_F(DungeonBlockTest, AStrayCopyIsToldOnceAndDoesNothing) {
  DungeonBlock& stray = PlaceRoom("Crypt-Niche", {}, nullptr);
  stray.WakeUpScene();
  stray.WakeUpScene();
  EXPECT_FALSE(DungeonBlock::IsLoading());
  const auto errors = TakeErrors();
  ASSERT_EQ(errors.size(), 1u);
  EXPECT_TRUE(errors[0].contains("[DungeonBlock] Crypt-Niche in scene")) << errors[0];
}

TEST_F(DungeonHeroTest, ADoorwayIsShutUntilTheRoomBehindItIsThere) {
  DungeonBlock &here = PlaceRoom("Crypt-Niche", {0, 0, 2.5f}), &beyond = PlaceRoom("Crypt-Niche-3", {0, 0, -2.5f});
  DoorwayBar::Put(*beyond.Connectors().front(), &beyond, &here);
  here.WakeUpScene();
  Finish(DungeonBlock::WaitForLoading());
  Hero().Mover().Warp({0, 0, 1.5f});
  // The push stays on during all later steps, so the hero walks on by himself as soon as the bar
  // is gone.
  Push({0, -1});
  Step(2);
  // The rooms meet at z = 0, and two seconds of walking have not taken him across.
  EXPECT_GT(Position().Z, 0);
  beyond.WakeUpScene();
  Finish(DungeonBlock::WaitForLoading());
  Step(1);
  EXPECT_LT(Position().Z, -1);
}

TEST_F(DungeonHeroTest, ARoomStaysWhileAnEnemyThatTheHeroHasDrawnAwayFights) {
  DungeonBlock& room = PlaceRoom("Crypt-Niche", {100, 0, 0});
  room.WakeUpScene();
  Finish(DungeonBlock::WaitForLoading());
  Hero().Invulnerability.Activate("test");
  AI& boar = *Spawn("Enemy-Boar", Position() + Vec3{0, 0, 5}).Find<AI>();
  // The boar stands beside the hero, about 100 m from its room, but belongs to the room's scene
  // and would vanish with it.
  boar.Object().MoveTo(*room.LoadedScene());
  boar.TargetFinder()->ForceTarget(&Hero().Object());
  // Nobody wakes the room in these 20 s, which is long enough to unload it, so only the fight can
  // be what keeps it.
  Step(20);
  EXPECT_TRUE(room.LoadedScene());
  boar.TargetFinder()->Blindness.Activate("sand");
  Step(5);
  EXPECT_TRUE(room.LoadedScene()) << "it vanishes when the hero blinds it";
  boar.Health()->Kill();
  Step(16);
  EXPECT_FALSE(room.LoadedScene());
}
}  // namespace
