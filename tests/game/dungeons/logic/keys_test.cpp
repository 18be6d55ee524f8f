/*
 * Checks where keys and fragments are placed in a stage and how doors spend keys. Placement reads
 * chests through the templates the layout points to, so the first test can change the end block's
 * challenge between calls. The doors remember what was opened and spent, and their test is one
 * sequence in which each call depends on those before it.
 */
#include "game/dungeons/logic/plan/key_doors.hpp"
#include "game/dungeons/logic/plan/key_placement.hpp"
#include "tests/game/dungeons/logic/hand_made_stage.hpp"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {
ChestMeta Guarded(const char* guid, std::vector<KeepLink> chain = {}) {
  return {.Guid = guid, .Kind = ChestKind::Guarded, .KeepChain = std::move(chain)};
}

std::vector<int> BlocksOf(std::span<const KeySpot> spots) {
  std::vector<int> blocks;
  for (const KeySpot& spot : spots) blocks.push_back(spot.BlockIndex);
  return blocks;
}
}  // namespace

TEST(KeyPlacement, PutsKeysIntoSideRoomsFirst) {
  HandMadeStage stage;
  stage.Add(BlockRole::Start).Chests = {Guarded("start")};
  stage.Add(BlockRole::WalkThrough, 0).Chests = {
      {.Guid = "open"}, Guarded(""), Guarded("gone", Goes), Guarded("path", Stays), Guarded("second")};
  stage.Add(BlockRole::DeadEnd, 1, false).Chests = {Guarded("side")};
  stage.Add(BlockRole::Secret, 1, false).Chests = {Guarded("secret")};
  stage.Add(BlockRole::Vault, 1, false).Chests = {Guarded("vault")};
  BlockMetadata& cap = stage.Add(BlockRole::DeadEnd, 1, false);
  cap.Chests = {Guarded("cap")};
  cap.IsCap = true;
  BlockMetadata& end = stage.Add(BlockRole::End, 1);
  end.Chests = {Guarded("end")};

  EXPECT_THAT(KeyPlacement::Place(*stage.Layout, 3, 1), IsEmpty()) << "the end block asks for nothing";
  end.EndChallenge = "Keys";
  for (uint64_t seed = 0; seed < 20; ++seed) {
    std::vector<KeySpot> keys = KeyPlacement::Place(*stage.Layout, 7, seed);
    // The side room and the vault come first, in either order, and the main path fills up the
    // rest. Seven keys were asked for, but a block takes just one, and the start, secret, cap and
    // end blocks take none. The assertion also makes sure that the third key exists before it is
    // read.
    ASSERT_THAT(BlocksOf(keys), UnorderedElementsAre(1, 2, 4));
    EXPECT_EQ(keys[2], (KeySpot{1, stage[1].Guid, "path"}));
  }
  // Even a negative number places one key.
  EXPECT_EQ(KeyPlacement::Place(*stage.Layout, -4, 1).size(), 1u);
  EXPECT_THAT(FragmentPlacement::Place(*stage.Layout, 9, 1), IsEmpty());
  end.EndChallenge = "Fragments";
  EXPECT_EQ(FragmentPlacement::Place(*stage.Layout, 9, 1).size(), 3u);
}

TEST(KeyPlacement, NamesSpotsAndSockets) {
  KeySpot spot{3, *Guid::Parse("6F0C1D5E-03AB-4C21-9B7D-0123456789EF"), "chest-A"};
  // The GUID loses its hyphens and capitals, but the chest's own name keeps its case.
  EXPECT_EQ(spot.Id(), "6f0c1d5e03ab4c219b7d0123456789ef:chest-A");
  EXPECT_THAT(FragmentPlacement::Sockets(-1), IsEmpty());
  EXPECT_THAT(FragmentPlacement::Sockets(3), ElementsAre(0, 2, 3));
  EXPECT_THAT(FragmentPlacement::Sockets(9), ElementsAre(0, 1, 2, 3, 4));
}

TEST(KeyDoors, TakeAKeyOnce) {
  KeyDoors doors;
  EXPECT_EQ(doors.TryPass("free", 2, 2, 0), KeyDoorAnswer::Open);
  EXPECT_EQ(doors.TryPass("first", 0, 2, 0), KeyDoorAnswer::NeedKey);
  EXPECT_EQ(doors.TryPass("first", 0, 2, 1), KeyDoorAnswer::SpendKey);
  EXPECT_EQ(doors.TryPass("first", 0, 2, 1), KeyDoorAnswer::Open);
  // The last argument counts the keys found so far, not those still in hand. The one key went to
  // the first door, so the second is refused.
  EXPECT_EQ(doors.TryPass("second", 1, 2, 1), KeyDoorAnswer::NeedKey);
  EXPECT_EQ(doors.Held(1), 0);

  EXPECT_TRUE(doors.MarkOpened("second"));
  EXPECT_FALSE(doors.MarkOpened("second"));
  EXPECT_FALSE(doors.NeedsKey("second", 1, 2));
  // Clearing forgets both the opened doors and the spent keys, which is why one key is held again.
  doors.Clear();
  EXPECT_TRUE(doors.NeedsKey("first", 0, 2));
  EXPECT_EQ(doors.Held(1), 1);
}
