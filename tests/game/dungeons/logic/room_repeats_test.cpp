/*
 * Checks which block names count as the same room, and when the rooms of the stage before matter.
 * Dead ends drop one number at the end, while walk-throughs also drop certain endings.
 */
#include "game/dungeons/logic/layout/room_repeats.hpp"

#include <gtest/gtest.h>

TEST(RoomRepeats, KnowCopiesOfARoom) {
  // Only a dash followed by digits at the very end goes, and only once: "Hall-2-3" keeps its 2. An
  // ending is dropped after the number, so "Old-NaveAmbush-3" becomes "Old-Nave", but
  // "Block-x-2-traps" keeps its 2.
  for (auto [name, deadEnd, walkThrough] :
       std::initializer_list<std::array<const char*, 3>>{{"Hall-12", "Hall", "Hall"},
                                                         {"Hall-2-3", "Hall-2", "Hall-2"},
                                                         {"Hall-", "Hall-", "Hall-"},
                                                         {"Hall2", "Hall2", "Hall2"},
                                                         {"", "", ""},
                                                         {"Block-8-2", "Block-8", "Block-8"},
                                                         {"Block-14", "Block", "Block-6"},
                                                         {"Block-x-2-traps", "Block-x-2-traps", "Block-x-2"},
                                                         {"Old-NaveAmbush-3", "Old-NaveAmbush", "Old-Nave"},
                                                         {"OssuarySpears", "OssuarySpears", "Ossuary"}}) {
    EXPECT_EQ(DeadEndRepeats::RoomOf(name), deadEnd);
    EXPECT_EQ(WalkThroughRepeats::RoomOf(name), walkThrough);
  }
}

TEST(RoomRepeats, MatterWithinAFloor) {
  BlockMetadata hall{.Name = "Hall-3"}, cave{.Name = "Cave"};
  Layout before{
      .Stage = {2, 1},
      .Blocks = {{.Block = &hall, .Role = BlockRole::WalkThrough}, {.Block = &cave, .Role = BlockRole::DeadEnd}}};
  EXPECT_EQ(WalkThroughRepeats::RoomsBefore({2, 2}, &before), RoomNames{"Hall"});
  // Another floor gives no set at all, and so does floor 9 below, although both of its stages
  // share it: the floors end at 8.
  EXPECT_EQ(WalkThroughRepeats::RoomsBefore({3, 1}, &before), std::nullopt);
  EXPECT_EQ(WalkThroughRepeats::RoomsBefore({2, 2}, nullptr), std::nullopt);
  before.Stage = {9, 1};
  EXPECT_EQ(WalkThroughRepeats::RoomsBefore({9, 2}, &before), std::nullopt);
}
