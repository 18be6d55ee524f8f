/*
 * Checks two things that stand in rooms: an urn, which enemies can't break but damage without a
 * source can, and light beams, which wake only if the stage wants them.
 */
#include "game/combat/health/health.hpp"
#include "game/dungeons/blocks/pieces/dungeon_light_beam.hpp"
#include "tests/game/dungeons/placed_block.hpp"

namespace {
struct BlockPiecesTest : DungeonTest {};

TEST_F(BlockPiecesTest, TheDeadLeaveTheHerosUrnsAlone) {
  const auto urn = Spawn("Urn").Find<Health>();
  SceneObject& skeleton = Spawn("Enemy-Skeleton", {5, 0, 0});
  Step();
  urn->TakeDamage(1000, {&skeleton, &skeleton});
  EXPECT_TRUE(urn->IsAlive());
  urn->TakeDamage(1000);  // as if something fell on it
  EXPECT_FALSE(urn->IsAlive());
}

TEST_F(BlockPiecesTest, TheDayFallsOnlyIntoStagesNearTheSurface) {
  for (const bool isNear : {true, false}) {
    Stage->FakeBeams = isNear;
    DungeonBlock& room = PlaceRoom("Crypt-Start", {});
    room.WakeUpScene();
    Finish(DungeonBlock::WaitForLoading());
    EXPECT_EQ(Scenes::FindAll<DungeonLightBeam>().size(), isNear ? 1u : 0u) << "a root that was switched off woke";
    // Beams are counted over all scenes, so this room and its scene must be gone before the next
    // round.
    room.Object().DestroyNow();
    Step(0.1);
  }
}
}  // namespace
