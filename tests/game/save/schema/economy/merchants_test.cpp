/*
 * Checks what merchants remember for one day: a counter of refreshes and the orders. Orders ask a
 * replaceable clock for the time, and fetching them is what clears the old ones.
 */
#include "game/save/schema/hero/progress.hpp"

namespace {
// The clock below reads this variable, so a test moves time by assigning to it.
DateTime now;
struct Merchants : testing::Test {
  Ptr<Progress> Hero = Make<Progress>("Progress");
  Merchants() {
    now = DateTime(2024, 3, 5, 23, 59);
    MerchantOrdersQuests::NowProvider = [] { return now; };
  }
  ~Merchants() { MerchantOrdersQuests::NowProvider = &DateTime::Now; }
};
}  // namespace

TEST_F(Merchants, CountByTheDay) {
  DailyCounter& refreshes = Hero->MerchantStates["merchant"].Refreshes;
  const DateTime today(2024, 3, 5, 9), tomorrow(2024, 3, 6), yesterday(2024, 3, 4);
  EXPECT_EQ(refreshes.CountFor(today), 0);
  refreshes.Increment(today);
  refreshes.Increment(today);
  EXPECT_EQ(refreshes.CountFor(today), 2);
  EXPECT_EQ(refreshes.CountFor(tomorrow), 0);
  refreshes.Increment(yesterday);  // the clock was set back
  // The earlier day adds to the later one's count, so setting the clock back gives no fresh start.
  EXPECT_EQ(refreshes.Count, 3);
  EXPECT_EQ(refreshes.Day, 20240305);
  refreshes.Increment(tomorrow);
  EXPECT_EQ(refreshes.Count, 1);
  EXPECT_EQ(refreshes.Day, 20240306);
}

TEST_F(Merchants, ForgetOrdersWhenTheirDayIsOver) {
  auto& quests = Hero->MerchantOrdersQuests();
  for (auto* order : {"merchant-0", "merchant-1"}) quests[order].LastUpdatedAd = now;
  quests.ObjectStates["spot"].State = true;
  // 23:59:59, the last second of the same day.
  now = now + TimeSpan(0, 0, 59);
  EXPECT_EQ(Hero->MerchantOrdersQuests().Count(), 2);
  EXPECT_EQ(quests.ObjectStates.Count(), 1);

  // Midnight: merchant-1 is stamped with the new day and stays, while merchant-0 and the object
  // states go.
  quests["merchant-1"].LastUpdatedAd = now = now + TimeSpan(0, 0, 1);
  EXPECT_EQ(Hero->MerchantOrdersQuests().Count(), 1);
  EXPECT_TRUE(quests.Find("merchant-1"));
  EXPECT_EQ(quests.ObjectStates.Count(), 0);
  EXPECT_EQ(quests.LastUpdatedAd, now);
}
