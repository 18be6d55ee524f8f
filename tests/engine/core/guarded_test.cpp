#include "tests/engine/core/core_test_support.hpp"

TEST_F(Core, ADeadReferenceIsAnOrdinaryError) {  // Guarded logs it, and the next step runs
  Ref<Thing> r;
  int steps = 0;
  try {
    r->Hp = 1;
  } catch (const std::exception& e) { steps += std::string(e.what()) == "no living Thing"; }
  Guarded([&] { r->Hp = 1; });
  EXPECT_TRUE(!Guarded([&] { throw 5; }) && Guarded([&] { ++steps; }));
  EXPECT_TRUE(steps == 2 && logged.size() == 2 && logged[1] == "unknown exception");
  logged.clear();
}
TEST_F(Core, CancellationIsNoError) {
  bool passed = false;
  try {
    try {
      throw Cancelled{};
    } catch (const std::exception&) {}
  } catch (...) { passed = true; }
  EXPECT_TRUE(passed && !Guarded([] { throw Cancelled{}; }) && logged.empty());
}
TEST_F(Core, GuardedIsSilentAmongTheDead) {
  auto* t = new Thing;
  Ref<Thing> r = t;
  EXPECT_TRUE(!Guarded(t, [&] {
    delete t;
    r->Hp = 1;
  }) && logged.empty());
  EXPECT_TRUE(!Guarded(t, [&] { throw std::runtime_error("still an error"); }) && logged.size() == 1);
  logged.clear();
}
TEST_F(Core, ErrorsAreLoggedWithTheObject) {  // also those of its parts and subscriptions
  const Entity* loggedAt = nullptr;
  LogListener listener([&](const LogMessage& message) { loggedAt = message.Object; });
  auto* t = new Enemy;
  auto s = t->Hit.Subscribe(t, [](int) { throw 1; });
  t->Hit.RaiseGuarded(1);
  EXPECT_TRUE(loggedAt == t);
  [](this auto, Thing&) -> Task<> {
    throw 1;
    co_return;
  }(t->Factors)
                               .Detach();
  EXPECT_TRUE(std::exchange(loggedAt, nullptr) == t &&
              !Guarded(t,
                       [&] {
                         delete t;
                         throw 1;
                       }) &&
              !loggedAt);
  logged.clear();
}
TEST_F(Core, CleanUpRunsOnEveryPathAndNeverThrows) {
  int runs = 0;
  Ref<Thing> gone;
  {
    Finally f{[&] {
      ++runs;
      gone->Hp = 1;
    }};
  }
  EXPECT_TRUE(Throws<int>([&] {
    Finally f{[&] {
      ++runs;
      throw std::runtime_error("in clean-up");
    }};
    throw 1;
  }));
  EXPECT_TRUE(runs == 2 && logged.size() == 1);
  logged.clear();
}
