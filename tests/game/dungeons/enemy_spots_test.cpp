// Which enemies stand in a placed block. The block's rolls choose them from its family, so they are the same at every
// visit.
#include "game/combat/health/health.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/logic/layout/block_guids.hpp"
#include "game/dungeons/spawns/dungeon_deactivate_probability.hpp"
#include "game/dungeons/spawns/dungeon_enemy_async_spawner.hpp"
#include "game/dungeons/spawns/dungeon_family_spot.hpp"
#include "tests/game/combat/combat_test.hpp"
#include "tests/game/dungeons/placed_block.hpp"

namespace {
constexpr std::string_view OtherBlock = "b10c0000-0000-4000-8000-000000000002";

Guid SpotGuid(int index) { return Guid::FromText(fmt::format("spot {}", index)); }

class EnemySpots : public DungeonTest {
 public:
  void SetUp() override {
    DungeonTest::SetUp();
    Stage->BaseEnemyGroup = Assets::Create<DungeonEnemyGroupSettings>("Family");
    Family().MeleeEnemy = {Load<DungeonEnemySetting>("DungeonEnemy-Zombie"),
                           Load<DungeonEnemySetting>("DungeonEnemy-Skeleton")};
  }
  DungeonEnemyGroupSettings& Family() const { return *Stage->BaseEnemyGroup; }

  // An inactive room with this many spots, as in the scene of a block.
  static SceneObject& Room(int spots) {
    SceneObject& room = Scenes::Active().Create("Room", nullptr, false);
    for (int i = 0; i < spots; ++i) {
      auto& spot = Clone(Load<Template>("Slot-Melee")->Root(), Place::Under(room.Tf()));
      spot.Tf().SetPosition({10.f * float(i), 0, 0});
      spot.Find<DungeonEnemyAsyncSpawner>()->SceneGuid = SpotGuid(i);
    }
    return room;
  }

  // The enemies that will come: template, level, place and spawner's GUID of each.
  static std::string CastOf(SceneObject& room) {
    std::string cast;
    for (auto spawner : room.FindAllBelow<AsyncObjectSpawner>(true)) {
      if (!spawner->Template.IsSet()) continue;
      const Vec3 at = spawner->Tf().Position();
      cast += fmt::format("{} {} at ({:.3f}, {:.3f}, {:.3f}) as {}\n", spawner->Template.Key(),
                          spawner->Overrides.Find("level")->Int, at.X, at.Y, at.Z, spawner->Guid.ToString());
    }
    return cast;
  }
  std::string CastIn(std::string_view block, int spots = 6) {
    SceneObject& room = Room(spots);
    Initialize(room, PlaceBlock(block));
    std::string cast = CastOf(room);
    room.DestroyNow();
    return cast;
  }
  static int Count(const std::string& text, std::string_view part) {
    int count = 0;
    for (size_t at = text.find(part); at != std::string::npos; at = text.find(part, at + 1)) ++count;
    return count;
  }
};
}  // namespace

TEST_F(EnemySpots, HoldTheSameEnemiesAtEveryVisitAndOthersInAnotherBlock) {
  const std::string first = CastIn(BlockGuid);
  EXPECT_EQ(Count(first, "Enemy-"), 6);
  EXPECT_EQ(CastIn(BlockGuid), first);
  EXPECT_NE(CastIn(OtherBlock), first);

  const Guid block = Guid::Parse(BlockGuid).value();
  const Guid scoped = BlockGuids::Scoped(block, SpotGuid(0));
  const bool isZombie = DungeonRolls::EnemyPick(block, SpotGuid(0).ToString(), 2) == 0;
  EXPECT_TRUE(first.starts_with(isZombie ? "Enemy-Zombie" : "Enemy-Skeleton"));
  EXPECT_EQ(Count(first, "as " + scoped.ToString()), 1) << "plans know the slot by this";
}

TEST_F(EnemySpots, ThoseThatStayEmptyAreKnownBeforeTheRoomIsLoaded) {
  Family().RoomExtra = Load<DungeonEnemySetting>("DungeonEnemy-SkeletonMage");
  Family().Commander = Load<DungeonEnemySetting>("DungeonEnemy-Captain");
  Family().MeleeLimitPerRoom = 2;
  Family().MeleeOverflow = {nullptr};
  DungeonBlock& block = PlaceBlock();
  auto scoped = [&](int spot) { return BlockGuids::Scoped(block.Guid, SpotGuid(spot)); };
  block.CommanderSlots = {scoped(2)};
  BlockMetadata metadata;
  for (int i = 0; i < 5; ++i) metadata.Spawners.push_back({.Guid = SpotGuid(i).ToString()});
  const std::vector<Guid> empty = DungeonEnemyAsyncSpawner::EmptySpots(block, metadata);
  EXPECT_EQ(empty, (std::vector{scoped(1), scoped(3), scoped(4)}));

  SceneObject& room = Room(5);
  block.Cast.Reset();
  Initialize(room, block);
  for (int i = 0; i < 5; ++i)
    EXPECT_EQ(Count(CastOf(room), scoped(i).ToString()), std::ranges::count(empty, scoped(i)) == 0) << i;
}

TEST_F(EnemySpots, ExtraCommanderAndCompanionsComeAsTheRoomAllows) {
  Family().MeleeEnemy = {Load<DungeonEnemySetting>("DungeonEnemy-Hound")};
  Family().MeleeOverflow = {Load<DungeonEnemySetting>("DungeonEnemy-Spider")};
  Family().MeleeLimitPerRoom = 2;
  Family().RoomExtra = Load<DungeonEnemySetting>("DungeonEnemy-SkeletonMage");
  Family().Commander = Load<DungeonEnemySetting>("DungeonEnemy-Captain");
  Family().PackExtrasPerRoom = 1;
  Configure(Family(), R"({"meleePack": 3})");

  DungeonBlock& block = PlaceBlock();
  block.CommanderSlots = {BlockGuids::Scoped(block.Guid, SpotGuid(1))};
  SceneObject& room = Room(4);
  Initialize(room, block);
  const std::string cast = CastOf(room);
  EXPECT_EQ(Count(cast, "Enemy-SkeletonMage"), 1) << "takes one of two places\n" << cast;
  EXPECT_EQ(Count(cast, "Enemy-Hound"), 2) << "one with the other place, and his only companion\n" << cast;
  EXPECT_EQ(Count(cast, "Enemy-Skeleton "), 1) << "the commander\n" << cast;
  EXPECT_EQ(Count(cast, "Enemy-Spider"), 2) << "the others\n" << cast;
}

TEST_F(EnemySpots, WhatIsNotKeptTakesNothingFromTheRoom) {
  Family().RoomExtra = Load<DungeonEnemySetting>("DungeonEnemy-SkeletonMage");
  DungeonBlock& block = PlaceBlock();
  SceneObject& room = Room(8);
  int kept = 0;
  for (auto spot : room.FindAllBelow<DungeonEnemyAsyncSpawner>(true)) {
    auto& roll = spot->Object().Add<DungeonDeactivateProbability>();
    Configure(roll, fmt::format(R"({{"guid": "{}", "probability": 0.5}})",
                                Guid::FromText(spot->SceneGuid.ToString()).ToString()));
    kept += DungeonRolls::Keep(block.Guid, roll.Link());
  }
  Initialize(room, block);
  ASSERT_GT(kept, 0);
  ASSERT_LT(kept, 8);
  EXPECT_EQ(Count(CastOf(room), "Enemy-"), kept + 1);
  int active = 0;
  for (Transform* spot : room.Tf().Children()) active += spot->Object().ActiveSelf();
  EXPECT_EQ(active, kept);
}

TEST_F(EnemySpots, ComeAliveWithTheirRoomAndStayDeadInThatBlockAlone) {
  SceneObject& room = Room(1);
  Initialize(room, PlaceBlock());
  const auto spawner = room.FindBelow<AsyncObjectSpawner>(true);
  Step(0.5);
  EXPECT_FALSE(spawner->SpawnedInstance) << "the room sleeps";
  room.SetActive(true);
  ASSERT_TRUE(StepUntil([&] { return bool(spawner->SpawnedInstance); }));
  spawner->SpawnedInstance->Find<Health>()->Kill();
  room.DestroyNow();

  auto comesAgain = [&](std::string_view guid) {
    SceneObject& again = Room(1);
    Initialize(again, PlaceBlock(guid));
    again.SetActive(true);
    Step(0.5);
    return bool(again.FindBelow<AsyncObjectSpawner>(true)->SpawnedInstance);
  };
  EXPECT_FALSE(comesAgain(BlockGuid));
  EXPECT_TRUE(comesAgain(OtherBlock));
}

TEST_F(EnemySpots, OfAFamilyAreEmptyForOthers) {
  auto comers = [&](DungeonFamilySpotKind spots, Guid instance = {}) {
    Family().Spots = spots;
    SceneObject& room = Scenes::Active().Create("Room", nullptr, false);
    Clone(Load<Template>("Slot-Nest")->Root(), Place::Under(room.Tf()));
    Initialize(room, PlaceBlock(), instance);
    return CastOf(room);
  };
  using enum DungeonFamilySpotKind;
  EXPECT_EQ(comers(Roost), "");
  const std::string nest = comers(Nest | Roost);
  EXPECT_EQ(Count(nest, "Enemy-Spiderling"), 2);
  EXPECT_NE(comers(Nest, Guid::FromText("slot")), nest) << "in a slot it is another nest";
}
