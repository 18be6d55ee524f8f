// The chests of a dungeon's rooms: their guards and traps, and that opened ones stay open.
#include "game/combat/health/health.hpp"
#include "game/dungeons/chests/dungeon_champion_arena.hpp"
#include "game/dungeons/chests/dungeon_chest_spawner.hpp"
#include "game/dungeons/chests/dungeon_loot_chest.hpp"
#include "game/dungeons/chests/dungeon_loot_chest_trap.hpp"
#include "game/dungeons/chests/dungeon_loot_throw_slot.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/spawns/dungeon_enemy_async_spawner.hpp"
#include "game/dungeons/spawns/dungeon_random_prefab.hpp"
#include "game/economy/chests/loot_chest.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "tests/game/combat/combat_test.hpp"
#include "tests/game/dungeons/placed_block.hpp"

namespace {
// Puts one chest, coffin or arena into a room of its own, under a block whose guid the test can
// choose.
class DungeonChests : public DungeonTest {
 public:
  void SetUp() override {
    DungeonTest::SetUp();
    Stage->BaseEnemyGroup = Load<DungeonEnemyGroupSettings>("Crypt-Dead");
  }
  // The room is made switched off and is returned that way, so that guids and block are set before
  // anything in it wakes; a test switches it on when it wants the room to live. The guid is made
  // from the given text, so the same word means the same spot in a later room.
  SceneObject& Place(std::string_view address, std::string_view guid, std::string_view block = BlockGuid) {
    SceneObject& room = Scenes::Active().Create("Room", nullptr, false);
    SceneObject& placed = Clone(Load<Template>(address)->Root(), Place::Under(room.Tf()));
    const std::string identity = fmt::format(R"({{"guid": "{}"}})", Guid::FromText(guid).ToString());
    // The guid is written as the scene's own data would give it. Either kind of spot may be
    // missing.
    if (auto spot = placed.Find<DungeonChestSpawner>()) Configure(*spot, identity);
    if (auto slot = placed.Find<DungeonRandomPrefab>()) Configure(*slot, identity);
    for (auto slot : placed.FindAllBelow<DungeonEnemyAsyncSpawner>(true)) slot->SceneGuid = Guid::New();
    // Comes last, since what a spot does follows from its guid together with that of the block.
    Initialize(room, PlaceBlock(block));
    return room;
  }
};

bool IsLocking(const IGatesInteractionValidator& lock) { return lock.State() == GatesValidationState::Locking; }
}  // namespace

TEST_F(DungeonChests, AGuardedOneOpensWhenTheLastGuardHasFallen) {
  // Fixes the tier that would otherwise be rolled, so that there is a guarded chest in any case.
  GuardedChests::DebugForce = GuardedChestTier::Silver;
  SceneObject& room = Place("Slot-GuardedChest", "spot");
  // The room is still switched off, so the search has to include inactive objects.
  auto& spot = *room.FindBelow<DungeonChestSpawner>(true);
  ASSERT_TRUE(spot.Chest() && spot.Lock());
  // Locked before any guard is there. Otherwise the chest could be opened while they are still
  // loading.
  EXPECT_TRUE(IsLocking(spot));
  room.SetActive(true);
  // The number of guards follows from the guids of block and spot within the limits of the
  // settings, so the test can work it out for itself.
  const int count = GuardedChests::GuardCount(Guid::Parse(BlockGuid).value(), spot.SpotGuid().ToString(),
                                              spot.Settings()->MinGuards, spot.Settings()->MaxGuards);
  ASSERT_TRUE(StepUntil([&] { return spot.Lock()->Alive() == count; }));

  int updates = 0;
  spot.Updated.Add(&spot, [&] { ++updates; });
  // A copy, so that deaths can't change the list while the loop goes through it.
  const auto guards = spot.Guards();
  for (auto guard : guards) {
    EXPECT_TRUE(IsLocking(spot));
    guard->Kill();
  }
  EXPECT_FALSE(IsLocking(spot));
  // The deaths before the last one change nothing about the lock and are not announced.
  EXPECT_EQ(updates, 1);
}

TEST_F(DungeonChests, GuardsWhoDontComeLockNothing) {
  GuardedChests::DebugForce = GuardedChestTier::Wooden;
  const auto nobody = Assets::Create<DungeonEnemyGroupSettings>("nobody");
  const auto settings = Load<DungeonGuardedChestSettings>("Crypt-GuardedChests");
  // The settings are an asset that other tests load too. The group is taken out again at the end
  // of the scope, even if an ASSERT leaves the test early.
  Finally restore{[&] { settings->EnemyGroup = nullptr; }};
  settings->EnemyGroup = nobody;
  SceneObject& room = Place("Slot-GuardedChest", "spot");
  auto& spot = *room.FindBelow<DungeonChestSpawner>(true);
  EXPECT_TRUE(IsLocking(spot));
  room.SetActive(true);
  // The lock first counts on guards to come. When the group turns out to have none, it must let
  // go, or the chest would stay shut for good.
  EXPECT_TRUE(StepUntil([&] { return !IsLocking(spot); }));
}

TEST_F(DungeonChests, RememberThatTheyWereOpenedInTheirBlockAlone) {
  GuardedChests::DebugForce = GuardedChestTier::Wooden;
  int opened = 0;
  DungeonHooks::ChestOpened.Add(&Scenes::Active(), [&](DungeonLootChest&, Guid) { ++opened; });
  SceneObject& room = Place("Slot-GuardedChest", "spot");
  room.SetActive(true);
  const auto chest = room.FindBelow<LootChest>();
  chest->Open();
  // The event comes once more by hand, yet the opening may be told only once.
  chest->Opened.Raise();
  EXPECT_EQ(opened, 1);
  // With the object gone, only what was noted outside the room can tell that the chest was opened.
  room.DestroyNow();

  const auto& again = *Place("Slot-GuardedChest", "spot").FindBelow<DungeonChestSpawner>(true);
  EXPECT_TRUE(again.Chest()->IsOpened());
  EXPECT_FALSE(again.Lock()) << "and nobody guards an empty chest";
  // The same spot in another block is another chest, so an opening has to be noted under both
  // guids.
  const auto& elsewhere =
      *Place("Slot-GuardedChest", "spot", "b10c0000-0000-4000-8000-000000000002").FindBelow<DungeonChestSpawner>(true);
  EXPECT_FALSE(elsewhere.Chest()->IsOpened());
}

TEST_F(DungeonChests, TrappedCoffinsBurstInsteadOfGivingLoot) {
  int trapped = 0;
  // Whether a coffin has a trap follows from its guid, so twelve names give the same twelve
  // results in every run. The check at the end makes sure that at least one was trapped.
  for (int i = 0; i < 12; ++i) {
    const std::string slot = fmt::format("slot {}", i);
    SceneObject& room = Place("Slot-Coffin", slot);
    const auto trap = room.FindBelow<DungeonLootChestTrap>(true);
    if (!trap) continue;
    const Guid block = Guid::Parse(BlockGuid).value(),
               id = DungeonRolls::ChestGuid(block, Guid::FromText(slot).ToString());
    // The test makes the same roll from the same guid, so it knows the answer for each coffin
    // without forcing it.
    EXPECT_EQ(trap->IsTrapped(), DungeonRolls::CoffinTrapped(id, trap->Probability()));
    const auto chest = room.FindBelow<LootChest>(true);
    EXPECT_EQ(chest->Guid(), id);
    // All trapped coffins are counted, but only the first is played through. The count goes up
    // only if the left side is true.
    if (trap->IsTrapped() && trapped++ == 0) {
      room.SetActive(true);
      auto& victim = Create("victim").Add<Health>();
      victim.SetMaxValue(100);
      victim.SetValue(100);
      victim.Object().Add<SphereCollider>();
      // Asking for the loot is what sets off the trap. The answer is no, and the burst follows
      // between one and two seconds later and takes 30 of the 100.
      EXPECT_FALSE(chest->DropItemsValidation());
      Step(1);
      EXPECT_EQ(victim.Value(), 100) << "it hisses first";
      Step(1);
      EXPECT_EQ(victim.Value(), 70);
    }
  }
  EXPECT_GT(trapped, 0);
}

TEST_F(DungeonChests, ChampionsOfTheFloorHoldTheirChest) {
  auto present = [&](int floor) {
    Floor->Level = floor;
    SceneObject& room = Place("Crypt-Champions", "arena");
    int count = 0;
    // The arena holds spawners for more champions than a low floor gets, and the spare ones are
    // switched off. ActiveSelf is asked because the room itself is off, which makes everything in
    // it inactive in the tree.
    for (auto champion : room.FindAllBelow<AsyncObjectSpawner>(true)) count += champion->Object().ActiveSelf();
    room.DestroyNow();
    return count;
  };
  EXPECT_EQ(present(1), 1);
  EXPECT_EQ(present(3), 2);
  EXPECT_EQ(present(8), 3);

  Floor->Level = 3;
  SceneObject& room = Place("Crypt-Champions", "arena");
  const auto& arena = *room.FindBelow<DungeonChampionArena>(true);
  // As with guards, the lock holds from the start and not only from the moment the champions
  // appear.
  EXPECT_TRUE(IsLocking(arena)) << "they are still to come";
  room.SetActive(true);
  std::vector<Ref<SceneObject>> champions;
  // The list is built anew in each step, since the champions may arrive at different times.
  // Spawners that are switched off are not searched here, which leaves the two of floor 3.
  ASSERT_TRUE(StepUntil([&] {
    champions.clear();
    for (auto spawner : room.FindAllBelow<AsyncObjectSpawner>())
      if (spawner->SpawnedInstance) champions.push_back(spawner->SpawnedInstance);
    return champions.size() == 2;
  }));
  champions[0]->Find<Health>()->Kill();
  // One champion is still alive, and that is enough to keep the chest shut.
  EXPECT_TRUE(IsLocking(arena));
  champions[1]->Find<Health>()->Kill();
  EXPECT_FALSE(IsLocking(arena));
}
