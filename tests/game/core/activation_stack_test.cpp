/*
 * Checks an on/off state held by keyed activations, numbers that combine by key, and a pause that
 * drives the time scale. Handlers record what they hear in strings and counters, so the tests see
 * both the state and how often a change is told.
 */
#include "game/core/activation_stack.hpp"

#include <gtest/gtest.h>

#include "engine/core/start_up.hpp"
#include "game/core/pause_stack.hpp"

namespace {
struct Switch : Entity {
  ActivationStack Stack{this, [this](bool on) { Heard += on ? "on " : "off "; }};
  std::string Heard;
  // Taking empties the record, so each expectation sees only what was told since the last one.
  std::string Take() { return std::exchange(Heard, ""); }
};
}  // namespace

TEST(ActivationStack, StaysOnUntilTheLastActivationIsWithdrawn) {
  Switch lamp;
  ActivationStack& stack = lamp.Stack;
  EXPECT_TRUE(stack.Activate("frozen"));
  // The same text is the same key, whether a literal or a std::string, so the count stays at 1.
  EXPECT_FALSE(stack.Activate(std::string("frozen")));
  EXPECT_TRUE(stack.Contains("frozen") && stack.StackState() == 1);
  // All four calls run because each returns false, and the count goes from 1 to 5.
  EXPECT_FALSE(stack.Activate(7) || stack.Activate(&lamp) || stack.Activate() || stack.Activate());
  EXPECT_EQ(stack.StackState(), 5);
  // Only one of "7" and 7 can match, so these four calls and "frozen" take away four of the five,
  // and &lamp is left.
  EXPECT_FALSE(stack.TryDeactivate("7") || stack.TryDeactivate(7) || stack.TryDeactivate() || stack.TryDeactivate());
  EXPECT_FALSE(stack.TryDeactivate("frozen"));
  EXPECT_EQ(lamp.Take(), "on ");
  EXPECT_TRUE(stack.TryDeactivate(&lamp));
  EXPECT_EQ(lamp.Take(), "off ");
  EXPECT_FALSE(stack.TryDeactivate(&lamp) || stack.TryDeactivate() || stack.IsActive());
  EXPECT_EQ(lamp.Take(), "");
}

TEST(ActivationStack, AnAnonymousWithdrawalMayUseUpAKeyedActivation) {
  Switch lamp;
  lamp.Stack.Activate("a");
  EXPECT_TRUE(lamp.Stack.TryDeactivate());
  EXPECT_FALSE(lamp.Stack.TryDeactivate("a"));
  EXPECT_EQ(lamp.Take(), "on off ");
}

TEST(ActivationStack, AForcedRestoreForgetsAllAndAlwaysTells) {
  Switch lamp;
  lamp.Stack.Activate("a");
  lamp.Stack.Activate();
  lamp.Stack.ForceRestoreWithoutNotify();
  EXPECT_EQ(lamp.Take(), "on ");
  // The stack is already empty here, yet the handler is told again.
  lamp.Stack.ForceRestoreAndDeactivate();
  EXPECT_EQ(lamp.Take(), "off ");
  EXPECT_TRUE(lamp.Stack.Activate("a"));
}

TEST(ActivationStack, AFailingHandlerFindsTheNewState) {
  Switch lamp;
  lamp.Stack.Activated.Add(&lamp, [] { throw std::runtime_error("no light"); });
  EXPECT_THROW(lamp.Stack.Activate("a"), std::runtime_error);
  EXPECT_TRUE(lamp.Stack.IsActive());
}

TEST(ExtraValuesCollection, MultipliesAndAddsWhatIsThere) {
  ExtraValuesCollection values;
  int changes = 0;
  // The condition is true at any count, so changes grows by one per notification.
  values.ValuesChanged.Add(&values, [&](ExtraValuesCollection& all) { changes += all.Count() >= 0; });
  EXPECT_TRUE(values.Multiplier() == 1 && values.Adder() == 0 && values.Count() == 0);
  values.Set("slow", 0.5f);
  values.Set(1, 2);
  values.Set("1", 3);
  values.Set("1", 3);
  // 0.5 * 2 * 3 is 3 and 0.5 + 2 + 3 is 5.5. The number 1 and the text "1" are separate keys, and
  // setting an equal value still notifies.
  EXPECT_TRUE(values.Multiplier() == 3 && values.Adder() == 5.5f && values.Count() == 3 && changes == 4);
  EXPECT_TRUE(values.Remove("slow") && !values.Remove("slow") && !values.TryGetValue("slow"));
  EXPECT_TRUE(values.Multiplier() == 6 && changes == 5);
  values.Clear();
  values.Clear();
  EXPECT_TRUE(values.Multiplier() == 1 && changes == 7);
}

TEST(ExtraValuesCollection, FadesFromWhatIsThere) {
  ExtraValuesCollection values;
  values.CrossFade("volume", 1, 1, 3).Ease(Ease::Linear);
  FrameLoop::Step(0.5);
  EXPECT_FLOAT_EQ(*values.TryGetValue("volume"), 2);
  values.Remove("volume");
  FrameLoop::Step(0.5);  // the next step of the fade adds the value again, and it stays
  EXPECT_FLOAT_EQ(*values.TryGetValue("volume"), 1);
  // The value is now 1, so the fade starts there and not at 9.
  values.CrossFade("volume", 0, 1, 9).Ease(Ease::Linear);
  FrameLoop::Step(0.5);
  EXPECT_FLOAT_EQ(values.Multiplier(), 0.5f);
  // This ends the fade while the collection still exists.
  FrameLoop::Step(1);
}

TEST(PauseStack, StopsTimeWhileAnybodyPauses) {
  StartUp::Run(StartUpMoment::ResetStatics);
  Entity menu;
  std::string heard;
  PauseStack::PauseChanged.Add(&menu, [&](bool paused) { heard += paused ? "paused " : "goes on "; });
  PauseStack::TimeScale.Set("slow motion", 0.5f);
  EXPECT_EQ(Time::Scale(), 0.5);
  EXPECT_TRUE(PauseStack::Pause("arena-board") && !PauseStack::Pause(&menu) && !PauseStack::Pause(&menu));
  EXPECT_EQ(Time::Scale(), 0);
  EXPECT_FALSE(PauseStack::TryUnpause("arena-board") || PauseStack::TryUnpause("achievements"));
  EXPECT_EQ(Time::Scale(), 0);
  EXPECT_TRUE(PauseStack::TryUnpause(&menu));
  EXPECT_EQ(Time::Scale(), 0.5);
  EXPECT_EQ(heard, "paused goes on ");

  // Nothing is paused any more, but this still notifies, and it drops the slow motion too.
  PauseStack::ForceRestoreAndUnpause();
  EXPECT_EQ(Time::Scale(), 1);
  EXPECT_EQ(heard, "paused goes on goes on ");
}
