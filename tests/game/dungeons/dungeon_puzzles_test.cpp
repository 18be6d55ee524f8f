// Puzzles, locks and traps of dungeons: on deeper floors, in other runs, and when their room is loaded again.
#include "engine/navigation/nav_piece.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "game/dungeons/blocks/dungeon_state.hpp"
#include "game/dungeons/keys/dungeon_fragments.hpp"
#include "game/dungeons/keys/dungeon_key_lock.hpp"
#include "game/dungeons/keys/dungeon_key_pickup.hpp"
#include "game/dungeons/keys/dungeon_keys.hpp"
#include "game/dungeons/puzzles/dungeon_brazier_puzzle.hpp"
#include "game/dungeons/puzzles/dungeon_crate_puzzle.hpp"
#include "game/dungeons/puzzles/dungeon_fragment_altar.hpp"
#include "game/dungeons/puzzles/dungeon_plate_puzzle.hpp"
#include "game/dungeons/traps/dungeon_harpy_plate.hpp"
#include "game/world/mechanisms/env_torch.hpp"
#include "game/world/pulling/y_rotation_storage.hpp"
#include "tests/game/dungeons/placed_block.hpp"
#include "tests/game/dungeons/played_stage.hpp"

namespace {
// Enters a stage and places one block, in which the tests then put single pieces. The stage comes
// first, because pieces read its floor, keys and shards when they are initialized.
struct DungeonPuzzlesTest : DungeonTest {
  void SetUp() override {
    DungeonTest::SetUp();
    Spawn("PopupOverlay");
    Played.Enter();
    Block = &PlaceBlock();
  }

  // Creates the piece as when the block's room is loaded.
  template <class T> T& Place(std::string_view piece, DungeonBlock& block) {
    SceneObject& made = Clone(Load<Template>(piece)->Root(), {}, [&](SceneObject& copy) {
      // The guids are made from the block's guid, the piece's name and a running number. The same
      // piece placed twice in one block therefore gets the same guids and finds the state its
      // forerunner left, while in another block it starts with a state of its own.
      for (int i = 0; auto one : copy.FindAllBelow<IBlockScopedGuid>(true))
        one->UseScopedGuid(Guid::FromText(std::string(block.Guid.ToString()) + copy.Name + std::to_string(i++)));
      Initialize(copy, block);
    });
    Step(0.2);
    return *made.FindBelow<T>();
  }
  template <class T> T& Place(std::string_view piece) { return Place<T>(piece, *Block); }

  // Takes the result without letting a frame pass, so a lock has to answer at once. Trying a key
  // lock is more than a question, as it uses up a held key.
  GatesValidationState Try(IGatesInteractionValidator& lock) { return lock.Validate(nullptr).Result(); }

  PlayedStage Played;
  Ref<DungeonBlock> Block;
};
}  // namespace

TEST_F(DungeonPuzzlesTest, FireThatRunsAlongAChannelCountsAtOnceAndIsSeenLater) {
  Played.Enter({.Key = {5, 1}});
  auto& puzzle = Place<DungeonBrazierPuzzle>("Trial-Braziers");
  // Rolls the rules a second time from the same values as the puzzle, to learn which brazier is
  // linked to which.
  const BrazierPuzzle rules = BrazierPuzzle::Roll(Block->Guid, Guid().ToDigits(), true);
  const auto torches = puzzle.FindAllBelow<EnvTorch>();
  int channels = 0;
  for (int from = 0; from < 6; ++from) {
    const int to = rules.LinkTarget(from);
    // A negative target means that no channel starts here. Once the puzzle is solved it takes no
    // more touches, so the remaining braziers are skipped.
    if (to < 0 || !puzzle.HasTask()) continue;
    ++channels;
    const bool wasLit = puzzle.IsLit(to);
    puzzle.Touch(from);
    EXPECT_NE(puzzle.IsLit(to), wasLit);
    // The puzzle's own state has already flipped, while the torch still shows the old one until
    // the fire has run along the channel.
    EXPECT_EQ(torches[size_t(to)]->Flag(), wasLit);
    Step(0.5);
    EXPECT_NE(torches[size_t(to)]->Flag(), wasLit);
  }
  // Without this, the test would pass even if no channel had been tried.
  EXPECT_GE(channels, 1);
}

TEST_F(DungeonPuzzlesTest, ARoomRemembersItsPuzzleUntilAnotherRunBegins) {
  auto& plates = Place<DungeonPlatePuzzle>("Trial-Plates");
  const int first = plates.NextPlate();
  EXPECT_TRUE(plates.DebugPress(first));
  EXPECT_NE(plates.NextPlate(), first);
  EXPECT_NE(Place<DungeonPlatePuzzle>("Trial-Plates").NextPlate(), first);  // the room is loaded again

  Played.Enter();
  // The new run forgets the progress, but the same guids give the same puzzle, so its first plate
  // is the same again.
  EXPECT_EQ(Place<DungeonPlatePuzzle>("Trial-Plates").NextPlate(), first);
  EXPECT_NE(plates.NextPlate(), first);  // a room that is still loaded goes on with its own puzzle

  const std::pair<int, int> cases[] = {{3, 3}, {4, 4}, {7, 5}};  // floor, plates to step on
  for (auto [floor, steps] : cases) {
    Played.Enter({.Key = {floor, 1}});
    auto& deeper = Place<DungeonPlatePuzzle>("Trial-Plates");
    int taken = 0;
    // Each press is the right one, so the count is the length of the sequence.
    for (; deeper.HasTask(); ++taken) deeper.DebugPress(deeper.NextPlate());
    EXPECT_EQ(taken, steps);
  }
}

TEST_F(DungeonPuzzlesTest, APuzzleThatStartsSolvedHoldsNothingAndTellsNobody) {
  int told = 0;
  Clone(Load<Template>("Trial-Crates")->Root(), {}, [&](SceneObject& copy) {
    auto puzzle = copy.FindBelow<DungeonCratePuzzle>(true);
    // The listener is added before StartSolved and Initialize, so that a report during the setup
    // would be counted as well.
    puzzle->Updated.Add(puzzle.Get(), [&] { ++told; });
    puzzle->StartSolved();
    Initialize(copy, *Block);
    EXPECT_EQ(Try(*puzzle), GatesValidationState::Unlocked);
    // Tries all 6 * 5 = 30 pairs of crate and slot, and each push must be refused.
    for (int crate = 0; crate < 6; ++crate)
      for (int slot = 0; slot < 5; ++slot) EXPECT_FALSE(puzzle->DebugPush(crate, slot));
  });
  Step(0.5);
  EXPECT_EQ(told, 0);
}

TEST_F(DungeonPuzzlesTest, EachLockTakesOneKeyAndThoseBeyondTheKeysAreOpen) {
  auto& plan = Played.Enter();
  // Two keys for three locks: the first two locks take one each, and the third has no key to wait
  // for and is open from the start.
  plan.Keys = {{.SpotKey = "a"}, {.SpotKey = "b"}};
  const auto locks = Place<DungeonKeyLock>("Trial-Keys").Tf().Parent()->Object().FindAllBelow<DungeonKeyLock>();
  ASSERT_EQ(locks.size(), 3u);
  EXPECT_EQ(locks[2]->State(), GatesValidationState::Unlocked);

  EXPECT_TRUE(DungeonKeys::Take(plan.Keys[0]));
  // A key's spot gives its key once, so the hero holds one key and not two.
  EXPECT_FALSE(DungeonKeys::Take(plan.Keys[0]));
  EXPECT_EQ(Try(*locks[0]), GatesValidationState::Unlocked);
  // The first lock has used up the single key, so nothing is left for this one.
  EXPECT_EQ(Try(*locks[1]), GatesValidationState::Locking);
  EXPECT_EQ(Try(*locks[0]), GatesValidationState::Unlocked);  // the open lock takes no second key
  EXPECT_EQ(DungeonKeys::Held(), 0);
  EXPECT_TRUE(DungeonKeys::Take(plan.Keys[1]));
  EXPECT_EQ(Try(*locks[1]), GatesValidationState::Unlocked);
}

TEST_F(DungeonPuzzlesTest, AKeyLiesOnTheGroundOfItsRoomWhichStillSleepsWhenItIsLaid) {
  constexpr float EdgeOfFloor = 3;
  Played.Enter().Keys = {{.BlockGuid = Block->Guid, .SpotKey = "spot"}};
  // The room is created inactive, so its floor cannot be found yet when the key is laid. The key
  // has to look for the ground after the room wakes.
  SceneObject& room = Scenes::Active().Create("Room", nullptr, false);
  room.Add<NavSurface>();
  room.Add<BoxCollider>().SetSize({2 * EdgeOfFloor, 0.2f, 2 * EdgeOfFloor});
  SceneObject& spot = Scenes::Active().Create("Spot", &room.Tf());
  // The spot is at Z = 3 - 1 = 2. A key laid more than 1 m in front of it would pass the edge at Z
  // = 3 and have no floor beneath it.
  spot.Tf().SetLocalPosition({0, 0.1f, EdgeOfFloor - 1});  // the spot faces the edge, which is 1 m away
  DungeonKeys::SpawnAt(spot.Tf(), Block->Guid, "spot");
  Step(0.2);
  room.SetActive(true);
  Step(0.5);
  const auto key = room.FindBelow<DungeonKeyPickup>();
  ASSERT_TRUE(key);
  EXPECT_LT(key->Tf().Position().Z, EdgeOfFloor);
}

TEST_F(DungeonPuzzlesTest, ASealHasASocketForEachShardAndIsWholeAgainInTheNextRun) {
  const std::vector<KeySpot> shards{{.SpotKey = "a"}, {.SpotKey = "b"}};
  Played.Enter().Fragments = shards;
  auto& altar = Place<DungeonFragmentAltar>("Trial-Fragments");
  // Counts the sockets that still wait for a shard.
  auto open = [&] {
    const auto sockets = altar.FindAllBelow<DungeonFragmentSocket>();
    return std::ranges::count_if(sockets, [](auto socket) { return socket->CanInteract(); });
  };
  EXPECT_EQ(open(), 2);
  altar.Place(1);  // the hero has no shard
  EXPECT_EQ(open(), 2);
  for (auto& shard : shards) DungeonFragments::Take(shard);
  altar.Place(1);
  EXPECT_EQ(open(), 1);
  EXPECT_TRUE(altar.HasTask());
  // Sockets 1 and 4 complete an altar of two shards, so the number names a place on the altar and
  // is not an index into the shards.
  altar.Place(4);
  EXPECT_FALSE(altar.HasTask());

  EndRun();
  Played.Enter().Fragments = shards;
  // The altar stays loaded the whole time and has to empty itself when the run starts, with the
  // shards already in the new plan.
  StartRun();
  EXPECT_EQ(open(), 2);
}

TEST_F(DungeonPuzzlesTest, AHarpyPlateFiresOnceInARunAndInEachBlockByItself) {
  auto& plate = Place<DungeonHarpyPlate>("Harpy-Plate");
  EXPECT_NE(plate.Element(), DungeonElement::None);
  plate.Fire();
  // This is a second copy that was not fired itself. It has the guid of the first and so finds the
  // plate's state in the block.
  EXPECT_TRUE(Place<DungeonHarpyPlate>("Harpy-Plate").IsFired());
  EXPECT_FALSE(Place<DungeonHarpyPlate>("Harpy-Plate", PlaceBlock("b10c0000-0000-4000-8000-000000000002")).IsFired());
  Played.Enter();
  EXPECT_FALSE(Place<DungeonHarpyPlate>("Harpy-Plate").IsFired());
}

TEST_F(DungeonPuzzlesTest, EachBlockKeepsTheStateOfItsOwnThings) {
  // One statue is moved from block to block here, so whatever differs between the blocks comes
  // from the guid and not from the object.
  SceneObject& statue = Clone(Load<Template>("Gallery-Statue")->Root());
  auto& flag = *statue.Find<YRotationStorage>();
  auto& state = *statue.Find<DungeonState>();
  const Guid own = Guid::New();
  flag.SetGuid(own);
  flag.UseScopedGuid(Guid::New());  // as the block's scene does before it initializes its pieces
  // Initializes the statue for a block and returns the guid its flag has afterwards. This guid is
  // derived from the statue's own one, the block's and, if given, that of the instance.
  auto guidIn = [&](DungeonBlock& block, Guid instance = {}) {
    state.Initialize({.Block = &block, .BlockGuid = block.Guid, .InstanceGuid = instance});
    return flag.Guid();
  };
  const Guid here = guidIn(*Block);
  flag.Flag() = true;
  // Writing the flag goes straight through to the block's cache under the derived guid, so the
  // state stays there when the statue is initialized elsewhere.
  EXPECT_TRUE(Block->Cache().RuntimeObjectStates[here].State);
  auto& other = PlaceBlock("b10c0000-0000-4000-8000-000000000002");
  const Guid there = guidIn(other);
  EXPECT_FALSE(flag.Flag());
  // Four different guids: the statue's own, one for each of the two blocks, and one for another
  // instance within the first block.
  EXPECT_EQ(std::set({own, here, there, guidIn(*Block, Guid::New())}).size(), 4u);
  // The guid is worked out from the statue's own one each time. Deriving it from the last result
  // would give another value on coming back to the block.
  EXPECT_EQ(guidIn(*Block), here);
  EXPECT_EQ(state.SceneGuid, own) << "by which plans know it";
}
