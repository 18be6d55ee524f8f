/*
 * Checks how modifiers are drawn for a floor from a pool of positive and negative ones. One pool
 * serves the tests, and its entries are chosen so that each can be ruled out for a different
 * reason: floor, group, number of trap devices, weight or missing ID. The draw must depend on the
 * seed and the pool's content, not on the order of its lists.
 */
#include "game/dungeons/logic/plan/floor_modifiers.hpp"

#include <gtest/gtest.h>

static FloorModifierPool Pool() {
  using enum DungeonElement;
  return {
      .Positive = {{.Id = "weak", .Weight = 2, .Value = {0.1, 0.2}, .Elements = {Fire, Cold, Air}},
                   {.Id = "gold"},
                   {.Id = "haste", .MinFloor = 4}},
      .Negative = {{.Id = "plague", .Group = "ill"},
                   {.Id = "frail", .Group = "ill", .Weight = 3},
                   {.Id = "savage"},
                   {.Id = "traps", .Weight = 5, .RequiresTrapDevices = 2},
                   {.Id = "never", .Weight = 0},
                   {.Id = ""}},
      .CountPerFloor = {3},
  };
}

static std::vector<std::string> Ids(const std::vector<PickedModifier>& picks) {
  std::vector<std::string> ids;
  for (const PickedModifier& pick : picks) ids.push_back(pick.Id);
  return ids;
}

// The expected picks were drawn by another program, written from the rules alone.
TEST(ModifierPicker, PicksTheSameForEveryPlayer) {
  using enum DungeonElement;
  // Each row has one positive pick followed by two negative ones. On the first floor there is one
  // trap device, so "traps" is out, and "plague" and "frail" share a group. That leaves "savage"
  // and one of those two, in either order.
  struct {
    uint64_t Seed;
    std::vector<std::string> FirstFloor;
    DungeonElement Element;
    std::vector<std::string> FifthFloorWithTraps;
  } cases[] = {
      {1, {"weak", "savage", "frail"}, Cold, {"weak", "traps", "frail"}},
      {3, {"gold", "frail", "savage"}, None, {"haste", "frail", "traps"}},
      {4, {"gold", "frail", "savage"}, None, {"gold", "plague", "traps"}},
      {6, {"weak", "savage", "frail"}, Air, {"weak", "traps", "frail"}},
      {11, {"gold", "plague", "savage"}, None, {"gold", "traps", "savage"}},
  };
  FloorModifierPool pool = Pool(), reversed = pool;
  std::ranges::reverse(reversed.Positive);
  std::ranges::reverse(reversed.Negative);
  for (auto& [seed, first, element, fifth] : cases) {
    auto picks = ModifierPicker::PickFloor(1, seed, 1, pool);
    EXPECT_EQ(Ids(picks), first) << seed;
    EXPECT_EQ(picks[0].Element, element) << seed;
    EXPECT_EQ(Ids(ModifierPicker::PickFloor(5, seed, 2, pool)), fifth) << seed;
    // Whole picks are compared here, so values and elements must survive the reversed lists as
    // well as the IDs.
    EXPECT_EQ(ModifierPicker::PickFloor(1, seed, 1, reversed), picks) << seed;
  }
}

TEST(ModifierPicker, NumbersOfTheLastFloorHoldForDeeperOnes) {
  FloorModifierPool pool = Pool();
  pool.CountPerFloor = {0, 1, 2};
  // Floors count from 1: floor 2 reads the second number, floor 8 falls back to the last one, and
  // floor -1 gets nothing.
  for (auto [floor, count] : {std::pair{-1, 0}, {1, 0}, {2, 1}, {3, 2}, {8, 2}})
    EXPECT_EQ(ModifierPicker::PickFloor(floor, 1, 0, pool).size(), size_t(count)) << floor;
  EXPECT_EQ(ModifierPicker::PickFloor(2, 1, 0, pool)[0].Value, 0.2);
  EXPECT_EQ(ModifierPicker::ValueFor({}, 1), 0);

  // Floor 3 asks for two picks, but the missing negative one isn't replaced by a second positive
  // one.
  pool.Negative.clear();
  EXPECT_EQ(ModifierPicker::PickFloor(3, 1, 0, pool).size(), 1u);
  EXPECT_TRUE(ModifierPicker::PickFloor(3, 1, 0, {}).empty());
}
