// Tests which objects still exist when a process ends. Each case runs in a process of its own.
#include "tests/engine/core/core_test_support.hpp"

namespace {
struct LastWord {  // constructed before the statics that the tests fill, so destroyed after them
  ~LastWord() {
    if (expectNothing && Thing::Live + Offer::Live) _exit(9);
  }
} lastWord;
Ptr<Offer> shelf;
std::unique_ptr<Thing> service;
// gtest runs suites named *DeathTest first, before other tests start threads, which a fork wouldn't copy.
struct ExitDeathTest : Core {};
}  // namespace

TEST_F(ExitDeathTest, StaticsMayHoldObjectsBeyondMain) {
  EXPECT_TRUE(InProcess([] {
                expectNothing = true;
                static Ptr<Offer> kept = Make<Offer>();
                shelf = Make<Offer>();
                service = std::make_unique<Thing>();
                service->Hit.Add(service.get(), [o = shelf](int) {});
              }) == 0);
  EXPECT_TRUE(InProcess([] {
                expectNothing = true;
                new Thing;
              }) == 9);
}

TEST_F(ExitDeathTest, CleanUpThatWaitsAgainDoesntHoldTheEnd) {
  static std::function<void()> again;
  again = [] {
    [](this auto) -> Task<> {
      Finally f{again};
      co_await Wait::NextFrame();
    }()
                         .Detach();
  };
  EXPECT_TRUE(InProcess([] { again(); }) == 0);
}
TEST_F(ExitDeathTest, RoutinesAliveAtExitLeaveNothing) {
  EXPECT_TRUE(InProcess([] {
                expectNothing = true;
                auto* s = new Sleeper;
                s->Running = s->Deep(3);
                auto t = std::make_unique<Teller>();
                t->Tell("nobody").Detach();
                service = std::move(t);
                delete s;
              }) == 0);
}

TEST(AtExit, DISABLED_AWaiterBeforeTheFirstFrame) {
  expectNothing = true;
  auto t = std::make_unique<Teller>();
  t->Tell("nobody").Detach();
}

TEST_F(ExitDeathTest, AWaiterBeforeTheFirstFrameLeavesNothing) {
  EXPECT_TRUE(InProcess([] {
                unsetenv("GTEST_TOTAL_SHARDS");
                unsetenv("GTEST_SHARD_INDEX");
                execl("/proc/self/exe", "engine_tests", "--gtest_filter=AtExit.*", "--gtest_also_run_disabled_tests",
                      "--gtest_brief=1", nullptr);
              }) == 0);
}
