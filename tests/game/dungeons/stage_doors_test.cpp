#include "game/dungeons/launcher/dungeon_entrance_door.hpp"
#include "game/dungeons/launcher/passing_gates.hpp"
#include "game/player/movement/player_mover.hpp"
#include "tests/game/combat/combat_test.hpp"
#include "tests/game/dungeons/placed_block.hpp"

namespace {
struct StageDoors : HeroTest {
  static DungeonEntranceDoor& Entrance(float arrival, Quat rotation = {}) {
    return Clone(*Load<Template>("Crypt-EntranceDoor")->Get<DungeonEntranceDoor>(), Place::At({0, 0, 10}, rotation),
                 [&](DungeonEntranceDoor& door) { Configure(door, fmt::format(R"({{"arrival": {}}})", arrival)); });
  }
  static bool CanBeUsed(const DungeonEntranceDoor& door) { return door.Find<Gates>()->CanInteract(); }
};

// The hero pushes the entrance's gates open from inside the room, which lies behind them (-z).
TEST_F(StageDoors, TheEntranceLeadsIntoTheRoomHoweverItIsTurned) {
  for (const auto& [rotation, in] :
       {std::pair(Quat(), -Vec3::Forward), std::pair(Quat::Euler(0, 90, 0), -Vec3::Right)}) {
    DungeonEntranceDoor& door = Entrance(2, rotation);
    EXPECT_LT(Distance(door.IntoTheRoom(), in), 1e-4f);
    EXPECT_LT(Distance(door.Arrival().Position, door.Tf().Position() + in * 2), 1e-4f);
    EXPECT_LT(Distance(door.Arrival().Rotation * Vec3::Forward, in), 1e-4f);
    Step(0.5);
    EXPECT_TRUE(CanBeUsed(door)) << "he can leave at once";
    door.Object().DestroyNow();
  }
}

TEST_F(StageDoors, WhoComesFromOutsideFindsTheGatesOpenAndTheyShutBehindHim) {
  DungeonEntranceDoor& door = Entrance(-1);
  Hero().Mover().Warp(door.Arrival().Position);
  Step(1);
  EXPECT_FALSE(CanBeUsed(door));
  Hero().Mover().Warp(door.Tf().Position() + door.IntoTheRoom() * 1.2f);
  Step(3);
  EXPECT_FALSE(CanBeUsed(door)) << "he stands in their way";
  Hero().Mover().Warp(door.Tf().Position() + door.IntoTheRoom() * 1.8f);
  EXPECT_TRUE(StepUntil([&] { return CanBeUsed(door); }));
}

TEST_F(DungeonHeroTest, NobodyPassesAStagesGatesDead) {
  const Task<bool> wayOut = PassingGates::PassDuringRun();
  Hero().Health()->Kill();
  Step(2.5);
  EXPECT_FALSE(wayOut.Done()) << "he may be revived";
  EndRun(RunEndReason::Failed);
  Step(0.1);
  ASSERT_TRUE(wayOut.Done());
  EXPECT_FALSE(wayOut.Result());
}
}  // namespace
