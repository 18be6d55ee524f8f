/*
 * Checks that the daily object states are emptied by the first visit on a later calendar day and
 * are kept otherwise.
 */
#include "game/save/schema/world/object_states.hpp"

TEST(DailyObjectStates, AreForgottenWithANewDay) {
  auto states = Make<DailyObjectStates>("DailyObjectStates");
  const Guid chest = Guid::FromText("chest");
  struct {
    DateTime Now;
    bool IsReset;
  } visits[] = {{DateTime(2024, 3, 5, 23, 59), true},  // the first one ever
                {DateTime(2024, 3, 6, 0, 1), true},
                {DateTime(2024, 3, 6, 23, 59), false},
                {DateTime(2024, 3, 5), false}};  // a clock that was set back
  // Two minutes across midnight are enough for a reset, while almost a whole day within March 6
  // isn't.
  for (auto& [now, isReset] : visits) {
    (*states)[chest].State = true;
    const DateTime before = states->LastUpdatedAt;
    states->ResetIfExpired(now);
    EXPECT_EQ(states->Count(), isReset ? 0 : 1) << now.Day() << '.' << now.Hour();
    EXPECT_EQ(states->LastUpdatedAt, isReset ? now : before);
  }
}
