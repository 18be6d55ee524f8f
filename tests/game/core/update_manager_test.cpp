/*
 * Steps the frame loop by 0.05 s at a time and counts how often UpdateManager calls a few workers.
 * A worker tells its own rate and runs a hook, by which a test can make a call throw or change the
 * list. The random generator gets a fixed seed, so the random first moments repeat in each run.
 */
#include "game/core/update_manager.hpp"

#include <gtest/gtest.h>

#include "engine/core/random.hpp"
#include "engine/core/start_up.hpp"
#include "engine/scene/scene.hpp"
#include "tests/logged.hpp"

namespace {
struct Worker : Entity, IUpdate {
  float Rate = 1;
  int Calls = 0;
  std::function<void()> Act = [] {};
  float TickRate() const override { return Rate; }
  void OnUpdate() override {
    // Counted before Act, so that a call which throws counts too; the last test compares this
    // number with the errors.
    ++Calls;
    Act();
  }
};
struct UpdateManagerTest : testing::Test {
  Worker a, b, c;
  UpdateManagerTest() {
    StartUp::Run(StartUpMoment::ResetStatics);
    Random::Seed(1);
    Scenes::Create("Test", true);
  }
  ~UpdateManagerTest() override {
    StartUp::Run(StartUpMoment::ResetStatics);
    for (auto scene : Scenes::All()) Scenes::Unload(*scene);
    FrameLoop::Step();
    FrameLoop::End();
  }
  static void Run(double seconds) {
    // Adding 0.5 rounds to the nearest whole frame, where the cast alone would cut 11.99 to 11.
    for (int i = 0; i < int(seconds * 20 + 0.5); ++i) FrameLoop::Step(0.05);
  }
};
}  // namespace

TEST_F(UpdateManagerTest, CallsEachAtItsRateFromARandomMomentOn) {
  std::vector<std::unique_ptr<Worker>> crowd;
  for (int i = 0; i < 100; ++i) UpdateManager::Register(crowd.emplace_back(std::make_unique<Worker>()).get());
  auto called = [&] { return std::ranges::count_if(crowd, [](auto& worker) { return worker->Calls > 0; }); };
  Run(0.1);
  EXPECT_LE(called(), 5);
  Run(0.5);
  EXPECT_NEAR(double(called()), 50, 20);
  Run(0.6);
  EXPECT_EQ(called(), 100);
  Run(10);
  for (auto& worker : crowd) EXPECT_NEAR(worker->Calls, 11, 1);
  crowd.clear();  // without unregistering
  Run(1);
}

TEST_F(UpdateManagerTest, OutlivesSceneLoadsAndStandsStillWithTime) {
  UpdateManager::Register(&a);
  UpdateManager::Register(&a);
  Scenes::Create("Next", true);
  Run(2.2);
  int calls = a.Calls;
  EXPECT_GE(calls, 3);
  Time::SetScale(0);
  Run(5);
  // Time must run again before the last Run, or the check after Unregister would prove nothing.
  Time::SetScale(1);
  EXPECT_EQ(a.Calls, calls);
  // One Unregister must end the calls, although the worker was registered twice.
  UpdateManager::Unregister(&a);
  Run(2);
  EXPECT_EQ(a.Calls, calls);
}

TEST_F(UpdateManagerTest, TheListMayChangeDuringACall) {
  // A rate of 0 means a call in each frame, so the 10 frames of Run(0.5) give b 10 calls.
  a.Rate = b.Rate = c.Rate = 0;
  UpdateManager::Register(&a);
  UpdateManager::Register(&b);
  UpdateManager::Register(&c);
  Run(0.2);
  int before = b.Calls;
  a.Act = [&] { UpdateManager::Unregister(&a); };
  FrameLoop::Step(0.05);
  a.Rate = 100;
  int left = a.Calls;
  Run(0.5);
  EXPECT_EQ(a.Calls, left);
  EXPECT_NEAR(b.Calls, before + 10, 1);
  EXPECT_EQ(c.Calls, b.Calls + 1);  // b moved into the place of a and was skipped once, but c wasn't
}

TEST_F(UpdateManagerTest, AFaultKeepsNobodyElseFromWorking) {
  a.Act = [] { throw std::runtime_error("a broken worker"); };
  UpdateManager::Register(&a);
  UpdateManager::Register(&b);
  Run(3);
  EXPECT_GE(b.Calls, 2);
  EXPECT_GT(a.Calls, 20);  // the broken worker is called again in every frame
  EXPECT_EQ(int(TakeErrors().size()), a.Calls);
}
