/*
 * Checks the ferry's stops and when it comes back for a hero. Stop 0 is the near side, the islets
 * follow from 1, and the last stop is the far side. The ride remembers the furthest stop reached
 * apart from where it is now, and both tests rely on that difference.
 */
#include <gtest/gtest.h>

#include "game/dungeons/logic/rooms/hewn/hewn_cave_ferry_ride.hpp"

using Ride = HewnCaveFerryRide;

TEST(HewnCaveFerryRide, WaitsAtEachIsletUntilItsRopeIsFree) {
  for (auto [floor, islets, boarders] : {std::tuple{4, 1, 1}, {5, 2, 2}}) {
    EXPECT_EQ(Ride::BoardersPerLeg(floor), boarders);
    Ride ride(floor);
    EXPECT_EQ(ride.Last(), islets + 1);
    EXPECT_EQ(ride.IndexOf(Ride::Islet1) < 0, islets == 1);
    for (int stop = 1; stop <= islets; ++stop) {
      EXPECT_TRUE(ride.CanDepart());
      EXPECT_FALSE(ride.Free(stop)) << "it hasn't been there";
      ride.Arrive(stop);
      EXPECT_FALSE(ride.CanDepart());
      // Going back is allowed though the islet's rope still holds, and it doesn't lower the
      // furthest stop reached.
      ride.Arrive(stop - 1);
      EXPECT_TRUE(ride.CanDepart()) << "back where it came from";
      EXPECT_EQ(ride.Reached(), stop);
      ride.Arrive(stop);
      EXPECT_TRUE(ride.Free(stop));
      EXPECT_FALSE(ride.Free(stop));
    }
    // A stop beyond the last is ignored, so it can't finish the ride.
    ride.Arrive(ride.Last() + 1);
    EXPECT_FALSE(ride.IsDone());
    ride.Arrive(ride.Last());
    EXPECT_TRUE(ride.IsDone());
    EXPECT_FALSE(ride.CanDepart());
    ride.Arrive(0);
    EXPECT_TRUE(ride.IsDone() && ride.CanDepart()) << "for one who was revived on the near side";
  }
}

TEST(HewnCaveFerryRide, ComesOnlyForAHeroWhoIsLeftWhereItHasBeen) {
  Ride ride(1);
  ride.Arrive(1);
  struct {
    int HeroStop;
    bool Moored, Aboard, Moving;
    int Boarders;
    // The ferry has reached stop 1, so it comes to 0 and 1 but not to -1 or 2. The last four rows
    // each add a single obstacle to a case that would otherwise bring it.
    bool Comes;
  } const cases[]{{0, false, false, false, 0, true},   {1, false, false, false, 0, true},
                  {-1, false, false, false, 0, false}, {2, false, false, false, 0, false},
                  {1, true, false, false, 0, false},   {0, false, true, false, 0, false},
                  {0, false, false, true, 0, false},   {0, false, false, false, 1, false}};
  for (auto& [stop, moored, aboard, moving, boarders, comes] : cases)
    EXPECT_EQ(ride.ShouldFetch(stop, moored, aboard, moving, boarders), comes) << stop << boarders;
}
