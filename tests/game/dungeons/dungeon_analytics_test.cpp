/*
 * Checks what is sent to analytics about a dungeon run. Events raised on the run's bus are only
 * counted, and the counts go out with the single event at the run's end. While a run lasts, other
 * events get its stage added. A run is already under way when each test begins, so the tests raise
 * or send something, end the run and look at what was sent.
 */
#include <gmock/gmock.h>

#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/dungeons/analytics/dungeon_run_analytics.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_meta.hpp"
#include "game/dungeons/run/dungeon_run_events.hpp"
#include "tests/game/dungeons/placed_block.hpp"
#include "tests/support/scripted_clients.hpp"

using testing::ElementsAre;
using testing::IsSupersetOf;

namespace {
struct DungeonAnalyticsTest : DungeonTest {
  // Keeps the order of sending and leaves out whatever else was sent meanwhile.
  std::vector<std::string> Names() {
    std::vector<std::string> names;
    for (const Recorded& event : SentEvents())
      if (event.Name.starts_with("Dungeon_")) names.push_back(event.Name);
    return names;
  }
  // Looks at the newest event only and needs at least one, so it has to be called right after the
  // event in question.
  NamedValues Last() { return SentEvents().back().Values; }
};

TEST_F(DungeonAnalyticsTest, ARunIsToldOnceAtItsStartAndWithAllItsCountsAtItsEnd) {
  auto& bus = DungeonRunEvents::Bus();
  bus.Raise(EnemyKilled{});
  bus.Raise(EnemyKilled{});
  bus.Raise(TrapTriggered{.ByPlayer = true});
  // A trap that somebody else set off. It is not counted, so "traps" is 1 below, not 2.
  bus.Raise(TrapTriggered{});
  bus.Raise(PotionUsed{});
  Step(2);
  EndRun(RunEndReason::Failed);

  EXPECT_THAT(Names(), ElementsAre("Dungeon_Enter", "Dungeon_Fail"));
  // Further values may be sent too. The whole numbers are written as int64_t because the values
  // are compared with their type.
  EXPECT_THAT(Last(), IsSupersetOf(NamedValues{{"dungeon", "Dungeon-Test"},
                                               {"floor", int64_t(1)},
                                               {"kills", int64_t(2)},
                                               {"traps", int64_t(1)},
                                               {"potions", int64_t(1)},
                                               {"cause", "other"},  // no event has told what the hero died of
                                               {"block", int64_t(-1)}}));
  // A second run must begin at zero and not go on from the two kills of the first.
  StartRun();
  EndRun(RunEndReason::Abandoned);
  EXPECT_THAT(Last(), IsSupersetOf(NamedValues{{"kills", int64_t(0)}, {"cause", "menu"}}));
}

TEST_F(DungeonAnalyticsTest, OtherEventsSayInWhichStageTheyHappened) {
  // The event brings its own floor, 7, which must not be overwritten by the floor of the run, 1.
  // Only what is missing is added.
  FirebaseAnalyticsProvider::Send("Revive_Ad", {{"floor", 7}});
  EXPECT_THAT(Last(),
              IsSupersetOf(NamedValues{
                  {"floor", int64_t(7)}, {"stage", int64_t(1)}, {"endless", int64_t(0)}, {"deathCause", "other"}}));
  // Without a run there is no stage to tell of, so an event sent without values stays without any.
  EndRun();
  FirebaseAnalyticsProvider::Send("Merchant_Open_Kleia");
  EXPECT_TRUE(Last().empty());
}

TEST_F(DungeonAnalyticsTest, TheWindowTellsWhatTheWeekHasBrought) {
  const auto crypt = Load<DungeonSettings>("Dungeon-Crypt");
  auto progress = DungeonServices::Meta->For(crypt);
  // All gives three stars and Trial one, which makes the 4 below. Only the first stage is also
  // marked as completed, so "cleared" is 1: stars alone don't clear a stage.
  progress->Store().SetStars({1, 1}, StarMask::All);
  progress->Store().SetStars({2, 3}, StarMask::Trial);
  progress->MarkCompleted({1, 1});
  EndRun();
  DungeonRunAnalytics::WindowOpened(crypt);
  EXPECT_THAT(
      Last(),
      IsSupersetOf(NamedValues{
          {"dungeon", "Dungeon-Crypt"}, {"stars", int64_t(4)}, {"cleared", int64_t(1)}, {"bounty", int64_t(0)}}));
}
}  // namespace
