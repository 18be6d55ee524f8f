/*
 * Checks whom a raised event reaches, in which order, and what happens when a sink changes the bus
 * or throws while it is told. The listeners write their names into one log of the fixture, which
 * HeardBy empties before it raises an event, so what it returns belongs to that event alone.
 */
#include "game/dungeons/logic/run/run_event_bus.hpp"

#include <gtest/gtest.h>

namespace {
struct Listener : IDungeonRunEventSink {
  std::vector<std::string>& Log;
  std::string Name;
  std::function<void()> Then;

  Listener(std::vector<std::string>& log, std::string name, std::function<void()> then = {})
      : Log(log), Name(std::move(name)), Then(std::move(then)) {}
  void OnPotionUsed(const PotionUsed&) override {
    // Logged before Then runs, so a listener that throws or changes the bus still shows up.
    Log.push_back(Name);
    if (Then) Then();
  }
  void OnShrineActivated(const ShrineActivated&) override { Log.push_back(Name + " shrine"); }
};

struct DungeonRunEventBusTest : testing::Test {
  using Names = std::vector<std::string>;
  DungeonRunEventBus Bus;
  Names Log;

  std::shared_ptr<Listener> Add(std::string name, std::function<void()> then = {}) {
    auto listener = std::make_shared<Listener>(Log, std::move(name), std::move(then));
    // The bus shares ownership, so a test may drop the returned pointer and the listener still
    // hears events.
    Bus.Subscribe(listener);
    return listener;
  }
  Names HeardBy(auto event) {
    Log.clear();
    Bus.Raise(event);
    return Log;
  }
};
}  // namespace

TEST_F(DungeonRunEventBusTest, TellsEachSinkOnceInTheirOrder) {
  EXPECT_EQ(HeardBy(PotionUsed{}), Names());
  auto first = Add("first");
  Add("second");
  // A sink that is already subscribed and a null one add nothing.
  Bus.Subscribe(first);
  Bus.Subscribe(nullptr);
  EXPECT_EQ(HeardBy(PotionUsed{}), (Names{"first", "second"}));
  EXPECT_EQ(HeardBy(ShrineActivated{}), (Names{"first shrine", "second shrine"}));
  EXPECT_EQ(HeardBy(PlayerBlocked{}), Names());
  Bus.Unsubscribe(first.get());
  Bus.Unsubscribe(first.get());
  EXPECT_EQ(HeardBy(PotionUsed{}), Names{"second"});
}

TEST_F(DungeonRunEventBusTest, AnEventGoesToThoseWhoListenedWhenItWasRaised) {
  const Listener* leaver = nullptr;
  Add("changer", [&] {
    // The bus is changed during the first event; at the second, leaver is null already.
    if (!leaver) return;
    Bus.Unsubscribe(std::exchange(leaver, nullptr));  // only the bus owned it, so it is destroyed after this event
    Add("late");
  });
  leaver = Add("leaver").get();
  EXPECT_EQ(HeardBy(PotionUsed{}), (Names{"changer", "leaver"}));
  EXPECT_EQ(HeardBy(PotionUsed{}), (Names{"changer", "late"}));
}

TEST_F(DungeonRunEventBusTest, AnErrorOfOneSinkDoesNotKeepTheEventFromOthers) {
  Add("broken", [] { throw std::runtime_error("oh"); });
  Add("next");
  EXPECT_EQ(HeardBy(PotionUsed{}), (Names{"broken", "next"}));
  Names errors;
  Bus.ExceptionHandler = [&](const std::exception& error) { errors.push_back(error.what()); };
  // broken throws on both events, but errors holds one text, as the handler was set after the
  // first.
  EXPECT_EQ(HeardBy(PotionUsed{}), (Names{"broken", "next"}));
  EXPECT_EQ(errors, Names{"oh"});
}
