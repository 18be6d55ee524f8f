#include "game/devtools/remote/known_ways.hpp"

// The hero walks 70 m, then wakes at a fountain far from all known paths while he still has the same goal.
TEST(KnownWays, HaveNoPathFromAPlaceFarFromAllOthers) {
  const Vec3 goal{70, 0, 0}, fountain{0, 0, 500};
  KnownWays ways;
  for (float x = 0; x <= goal.X; x += 7) ways.Note({x, 0, 0});
  EXPECT_NE(ways.Towards({}, goal), goal);
  ways.Note(fountain);
  ways.Mistrust(fountain);
  EXPECT_EQ(ways.Towards(fountain, goal), goal);
}
