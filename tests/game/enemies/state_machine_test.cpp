/*
 * Drives a bare state machine with states that log each entry and exit, so that one string shows
 * which changes took place and in what order. The cases cover changes by Update and GoTo, pinning,
 * lookup by class and replacement, and delayed calls. No enemy or scene is needed; frames are
 * stepped just to give the delayed calls a frame time.
 */
#include "game/enemies/framework/states/state_machine.hpp"

#include <gtest/gtest.h>

#include "engine/core/frame_loop.hpp"

namespace {
struct Noting : StateBase {
  Noting(std::string name, std::string& notes) : Called(std::move(name)), Notes(notes) {}
  void Enter(StateBase*) override { Notes += "+" + Called; }
  void Exit(StateBase*) override { Notes += "-" + Called; }
  StateBase* Update() override { return Next; }

  std::string Called;
  std::string& Notes;
  // Returning itself from Update means staying, so a state stays until a test points this
  // elsewhere.
  StateBase* Next = this;
};
struct Resting : Noting {
  using Noting::Noting;
};
struct Sleeping : Resting {
  using Resting::Resting;
};
struct Running : Noting {
  using Noting::Noting;
};

struct StateMachineTest : testing::Test {
  // Declared before the machine and so destroyed after it, since the states hold a reference to
  // this string.
  std::string Notes;
  std::unique_ptr<StateMachine> Machine = std::make_unique<StateMachine>();
};
}  // namespace

TEST_F(StateMachineTest, ChangesStateOnlyWhenAnotherIsReturnedAndNotWhilePinned) {
  auto& resting = Machine->AddState<Resting>("a", Notes);
  auto& running = Machine->AddState<Running>("b", Notes);
  Machine->GoTo<Resting>();
  Machine->Update();
  Machine->GoTo<Resting>();
  EXPECT_EQ(std::exchange(Notes, ""), "+a-a+a");

  resting.Next = &running;
  Machine->Pin(&resting);
  Machine->Update();
  Machine->GoTo<Running>();
  EXPECT_EQ(Notes, "");

  Machine->Unpin();
  Machine->Update();
  Machine->GoTo<Sleeping>();  // the machine has no such state
  EXPECT_EQ(Notes, "-a+b-b");
  EXPECT_EQ(Machine->CurrentState(), nullptr);
}

TEST_F(StateMachineTest, FindsStatesByExactClassByBaseAndThroughReplacements) {
  auto& sleeping = Machine->AddState<Sleeping>("a", Notes);
  EXPECT_EQ(Machine->GetState<Resting>(), nullptr);
  EXPECT_EQ(Machine->FindState<Resting>(), &sleeping);

  auto& running = Machine->ReplaceState<Running, Resting>("b", Notes);
  // The lookup by type id finds the replacement under the old class. The typed one can't return a
  // Running as a Resting and gives null.
  EXPECT_EQ(Machine->GetState(typeid(Resting)), &running);
  EXPECT_EQ(Machine->GetState<Resting>(), nullptr);  // the state that replaces it isn't a Resting
  EXPECT_EQ(Machine->FindState<Resting>(), &sleeping);
  EXPECT_EQ(sleeping.SetTransition<Resting>("woken").GetTransition("woken"), &running);
  EXPECT_EQ(sleeping.GetTransition("bored"), nullptr);
}

TEST_F(StateMachineTest, DelayedCallsCountOnlySteppedTimeAndRunOnce) {
  Machine->DelayedCall(0.25f, {Machine.get(), [&] {
                                 Notes += "first ";
                                 // Added while calls are being run, and with no delay, it still
                                 // runs in the same Update.
                                 Machine->DelayedCall(0, {Machine.get(), [&] { Notes += "added"; }});
                               }});
  FrameLoop::Step(0.1);
  FrameLoop::Step(0.1);
  FrameLoop::Step(0.1);
  // The three frames alone count for nothing. Each Update adds the last frame's 0.1, so the sum is
  // 0.2 after two and passes 0.25 with the third.
  Machine->Update();
  Machine->Update();
  EXPECT_EQ(Notes, "");
  Machine->Update();
  EXPECT_EQ(Notes, "first added");

  Machine->DelayedCall(0, [] { throw std::runtime_error("once"); });
  EXPECT_THROW(Machine->Update(), std::runtime_error);
  EXPECT_NO_THROW(Machine->Update());
}
