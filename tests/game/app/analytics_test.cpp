/*
 * Sends events through the analytics provider and compares what the recording client received, in
 * order. The cases cover context that is added to each event, names that are shortened, a client
 * that throws, and texts that are cut to length.
 */
#include <gmock/gmock.h>

#include "game/analytics/firebase_analytics_provider.hpp"
#include "tests/game/support/game_test.hpp"
#include "tests/support/scripted_clients.hpp"

using Analytics = FirebaseAnalyticsProvider;
using AnalyticsEvents = GameTest;

TEST_F(AnalyticsEvents, WaitForTheServiceWithTheContextOfTheirMoment) {
  int floor = 1;
  // Captures `floor` by reference, yet the event must carry 1: the context is read during Send,
  // not when the event goes out. An event's own "endless" wins over the context's, and true is
  // sent as the integer 1.
  Analytics::Context.Add(Facade::Storage.Get(), [&](std::string_view, const Analytics::Parameters&) {
    return Analytics::Parameters{{"floor", floor}, {"endless", false}};
  });
  Analytics::Send("first", {{"endless", true}});
  floor = 2;
  Analytics::Context.Clear();
  Analytics::WorldTrigger("Grove");
  // The repeated trigger leaves no second event.
  Analytics::WorldTrigger("Grove");
  Analytics::Offer_ManualOpen("Offer__Big_");

  EXPECT_THAT(SentEvents(), testing::ElementsAre(Recorded{"first", {{"endless", int64_t(1)}, {"floor", int64_t(1)}}},
                                                 Recorded{"WT_Grove"}, Recorded{"Offer_ManualOpen_Big"}));
}

namespace {
struct PickyAnalytics : RecordedAnalytics {
  void Log(std::string_view event, const NamedValues& values) override {
    if (event == "bad") throw std::runtime_error("not this one");
    RecordedAnalytics::Log(event, values);
  }
};
struct PickyService : GameTest {
  void PrepareHost(PlatformHost& host) override { host.Analytics = std::make_unique<PickyAnalytics>(); }
};
}  // namespace

TEST_F(PickyService, LosesOnlyTheEventThatItRefuses) {
  // The client throws at "bad"; that costs one reported error, and "last" still arrives.
  for (const char* event : {"first", "bad", "last"}) Analytics::Send(event);
  EXPECT_THAT(SentEvents(), testing::ElementsAre(Recorded{"first"}, Recorded{"last"}));
  EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST(AnalyticsTexts, AreCutBetweenCharacters) {
  const std::string start(99, 'a');
  // In UTF-8 these 99 letters and Ω are 100 characters but 101 bytes, so the limit counts
  // characters, and x is the 101st.
  EXPECT_EQ(Analytics::Clip(start + "Ωx"), start + "Ω");
  EXPECT_EQ(StringExtension::LastUnderscore("___"), "");
  EXPECT_EQ(StringExtension::LastSlash("a/b\\c/"), "c");
}
