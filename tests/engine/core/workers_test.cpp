/*
 * Checks work that leaves the main thread and comes back: functions run by workers, sources ended
 * elsewhere, posted actions, and the combinations of several tasks. What other threads produce is
 * handed over on the main thread, so a test runs frames, or Workers::Finish, before it looks at
 * results.
 */
#include "engine/core/workers.hpp"

#include <thread>

#include "engine/core/task_groups.hpp"
#include "tests/engine/core/core_test_support.hpp"

namespace {
struct Asker : Thing {
  std::vector<int> Answers;
  Task<> Ask(int n) {
    int answer = co_await Workers::Run([n] {
      // Odd numbers take longer, so later even ones can be ready first; Answers must still follow
      // the order of asking. The -1 and -2 give away a step on the wrong thread.
      if (n % 2) std::this_thread::sleep_for(std::chrono::milliseconds(3));
      return OnMainThread() ? -1 : n;
    });
    Answers.push_back(OnMainThread() ? answer : -2);
  }
};
}  // namespace

TEST_F(Core, WorkersAnswerOnTheMainThreadInTheOrderTheyWereAsked) {
  auto* asker = new Asker;
  std::vector<int> expected;
  for (int n = 0; n < 20; ++n) {
    asker->Ask(n).Detach();
    expected.push_back(n);
  }
  EXPECT_TRUE(asker->Answers.empty());
  Frames();
  EXPECT_EQ(asker->Answers, expected);
  delete asker;
}

TEST_F(Core, WhatAWorkerThrowsReachesWhoWaits) {
  auto task = Workers::Run([]() -> int { throw std::runtime_error("no such file"); });
  Workers::Finish();
  EXPECT_THROW(task.Result(), std::runtime_error);
}

TEST_F(Core, ASourceCanBeEndedOnAnyThread) {
  Thing owner;
  CompletionSource<std::string> answer(&owner);
  auto task = answer.Task();
  std::thread([source = std::move(answer)] {
    // The captured source is const here, so a copy is ended instead; copies share one task, and
    // the first TrySet decides.
    CompletionSource copy = source;
    copy.TrySet("late");
    copy.TrySet("later");
  }).join();
  EXPECT_FALSE(task.Done());
  Frames();
  EXPECT_EQ(task.Result(), "late");
}

TEST_F(Core, PostedActionsRunOnceInOrderWithWhatTheyPost) {
  std::string order;
  MainThreadQueue::Post([&] {
    order += 'a';
    // Posted while the queue is being run, so it comes after b, and b's exception doesn't hold it
    // up.
    MainThreadQueue::Post([&] { order += 'c'; });
  });
  MainThreadQueue::Post([&] {
    order += 'b';
    throw std::runtime_error("posted");
  });
  Frames(2);
  EXPECT_EQ(order, "abc");
  EXPECT_EQ(std::exchange(logged, {}), std::vector<std::string>({"posted"}));
}

TEST_F(Core, TheFirstWinsAndATaskThatHasEndedWinsAtOnce) {
  Thing t;
  // Both Rest(0) have ended already; the lower index wins, without a frame.
  EXPECT_EQ(WhenAny({t.Rest(3), t.Rest(0), t.Rest(0)}).Result(), 1u);
  auto race = WhenAny({t.Rest(3), t.Rest(1)});
  Frames();
  EXPECT_EQ(race.Result(), 1u);
  Frames(3);
}

TEST_F(Core, AllMeansAllAlsoIfOneFails) {
  Thing t;
  auto fails = [](this auto) -> Task<> {
    co_await Wait::NextFrame();
    throw std::runtime_error("one of them");
  };
  auto all = WhenAll({fails(), t.Rest(3)});
  Frames(2);
  // The failure came in the first frame, but Rest(3) still runs.
  EXPECT_FALSE(all.Done());
  Frames(2);
  EXPECT_THROW(all.Result(), std::runtime_error);
}

TEST_F(Core, ATimeLimitEndsTheWaitingOnly) {
  Thing t;
  EXPECT_TRUE(AnsweredWithin(t.Rest(0), 0).Result());
  auto slow = t.Count(5);
  auto inTime = AnsweredWithin(slow, 0.25);
  Frames(4);
  // 0.25 s have passed, yet slow itself isn't stopped and still counts to 5.
  EXPECT_FALSE(inTime.Result());
  Frames(2);
  EXPECT_EQ(slow.Result(), 5);
  auto fails = [](this auto) -> Task<> {
    co_await Wait::Seconds(0.3);
    throw std::runtime_error("too late to matter");
  };
  auto late = AnsweredWithin(fails(), 0.1);
  Frames(5);
  EXPECT_FALSE(late.Result());
}
