/*
 * Tests the character animator as the code of the game uses it: a request to play a state returns
 * a transition, whose waits and subscriptions tell of its entrance, events, times and end. The
 * fixture builds one body with a small controller, and the tests measure game time against the
 * numbers written in it. They cover which requests may take a layer, what becomes of the waits of
 * a request that loses it, slowed or frozen playback, and the errors for events that a state
 * lacks.
 */
#include "game/animation/character_animator.hpp"
#include "engine/core/strict.hpp"

#include "tests/engine/animation/animation_test_support.hpp"
#include "tests/game/support/game_test.hpp"

namespace {
constexpr Name Blow = "Blow", OtherBlow = "OtherBlow", Idle = "Idle";
// A strike raises "attack" at 0.35 s and "hit" at 0.55 s of its 1.5 s. The times expected below
// follow from these numbers.
constexpr std::string_view States = R"({
  "kinds": {"strike": {"length": 1.5, "flags": ["attack"], "events": ["0.35 attack", "0.55 hit"]}},
  "states": {"Blow": "strike", "OtherBlow": "strike", "Idle": {"length": 4, "loop": true}}})";

struct AnimatorFacade : GameTest {
  void SetUp() override {
    GameTest::SetUp();
    SceneObject& body = Create("body");
    body.Add<Animator>().SetController(AssetFrom<AnimatorController>(States));
    body.Add<AnimatorEvents>();
    Plays = &body.Add<CharacterAnimator>();
  }
  // Runs the game until the task is done and returns the game time that took, checking the task's
  // result on the way.
  static double SecondsUntil(Task<bool> moment, bool outcome = true) {
    const double start = Time::Now();
    EXPECT_EQ(Finish(moment), outcome);
    return Time::Now() - start;
  }
  Ref<CharacterAnimator> Plays;
};

// Each row starts one request, may hold the animator, and then makes a second request that must or
// must not take the layer. IgnoreLocked gets past locks and holds, but only another
// uninterruptible request gets past an uninterruptible one.
TEST_F(AnimatorFacade, MarksOfALayerDecideWhichRequestGetsThrough) {
  const struct {
    const char* Why;
    AnimationData Running;
    bool IsHeld;
    AnimationData Next;
    bool Enters;
  } cases[] = {
      {"free", {.Animation = Blow}, false, {.Animation = OtherBlow}, true},
      {"plays already", {.Animation = Blow}, false, {.Animation = Blow}, false},
      {"again", {.Animation = Blow}, false, {.Animation = Blow, .TransitionToSelf = true}, true},
      {"locked", {.Animation = Blow, .LockLayer = true}, false, {.Animation = OtherBlow}, false},
      {"past a lock",
       {.Animation = Blow, .LockLayer = true},
       false,
       {.Animation = OtherBlow, .IgnoreLocked = true},
       true},
      {"held", {.Animation = Blow}, true, {.Animation = OtherBlow}, false},
      {"past a hold", {.Animation = Blow}, true, {.Animation = OtherBlow, .IgnoreLocked = true}, true},
      {"uninterruptible",
       {.Animation = Blow, .Uninterruptible = true},
       false,
       {.Animation = OtherBlow, .IgnoreLocked = true},
       false},
      {"its like",
       {.Animation = Blow, .Uninterruptible = true},
       false,
       {.Animation = OtherBlow, .Uninterruptible = true},
       true},
      {"no such layer", {.Animation = Blow}, false, {.Layer = 7, .Animation = OtherBlow}, false},
      {"no state", {.Animation = Blow}, false, {}, false},
  };
  for (auto& one : cases) {
    SCOPED_TRACE(one.Why);
    // Clears the marks of the previous row, which could otherwise refuse this row's Idle.
    Plays->Restore();
    Plays->Play({.Animation = Idle, .CrossFade = 0});
    const auto running = Plays->Play(one.Running);
    Plays->SetHeld(one.IsHeld);
    const auto next = Plays->Play(one.Next);
    EXPECT_EQ(next->EntranceSuccess(), one.Enters);
    // The running request ends exactly when the next one enters. A wait on a refused request is
    // over at once, so nobody hangs on a state that never plays.
    EXPECT_EQ(running->ExitSuccess().Done(), one.Enters);
    EXPECT_EQ(next->WaitForEvent("hit").Done(), !one.Enters);
    // A hold locks the animator as a whole without marking the layer as locked.
    if (one.IsHeld) EXPECT_TRUE(Plays->IsLocked() && !Plays->IsLayerLocked());
  }
}

TEST_F(AnimatorFacade, TellsOfEventsTimesAndTheEndAndThenUnlocks) {
  const auto blow = Plays->Play({.Animation = Blow, .LockLayer = true, .CrossFade = 0.1f, .ExitFixedTimeOffset = 0.3f});
  int heard = 0;
  blow->SubscribeForEvent("hit", Plays.Get(), [&] { ++heard; });
  Strict::IsOn = false;  // as in a player's game, where a wait for a missing event just returns false
  // Event names are case sensitive, and 5 s lies beyond the end of the state, so both of these
  // waits give false.
  const auto otherCase = blow->WaitForEvent("Hit"), tooLate = blow->WaitForTime(5),
             middle = blow->WaitForExitTime(0.8f);
  EXPECT_TRUE(Plays->Is("attack"));
  const double start = Time::Now();

  EXPECT_NEAR(SecondsUntil(blow->WaitForEvent("hit")), 0.55, 2 * Frame);
  Finish(middle);
  // 0.8 s before the end is half of the 1.6 s that the state takes with its fade. That time is reached when half of the
  // state's own 1.5 s has played.
  EXPECT_NEAR(Time::Now() - start, 0.75, 3 * Frame);
  EXPECT_TRUE(Plays->IsLocked());
  EXPECT_TRUE(Finish(blow->WaitForExit()));
  // The state takes 1.6 s with its fade, and the offset ends the request 0.3 s earlier, at 1.3.
  EXPECT_NEAR(Time::Now() - start, 1.3, 3 * Frame);

  EXPECT_FALSE(Plays->IsLocked());
  EXPECT_FALSE(otherCase.Result() || tooLate.Result() || Plays->LastTransition()->EntranceSuccess());
  // The request is over, so a "hit" raised now must not reach its subscriber again.
  Plays->Events()->Signal("hit");
  EXPECT_EQ(heard, 1);
}

TEST_F(AnimatorFacade, TheEventsOfTheStateThatFadesOutAreNotTheNewOnes) {
  Plays->Play(Blow);
  // Blow is now 0.05 s short of its own "hit". If that event counted for the new request, the wait
  // would end after 0.05 s instead of 0.55.
  Step(0.5);
  EXPECT_NEAR(SecondsUntil(Plays->Play(OtherBlow)->WaitForEvent("hit")), 0.55, 2 * Frame);
}

TEST_F(AnimatorFacade, NoWaitIsLeftPendingHoweverARequestEnds) {
  // Destroying the object comes last, since the other endings still need it.
  const std::function<void()> ends[] = {[&] { Plays->Play({.Animation = Idle, .IgnoreLocked = true}); },
                                        [&] { Plays->Interrupt(0); }, [&] { Plays->SetEnabled(false); },
                                        [&] { Plays->Object().DestroyNow(); }};
  for (auto& end : ends) {
    Plays->SetEnabled(true);
    Plays->Restore();
    // TransitionToSelf lets Blow start even if the layer still plays it from the round before.
    const auto blow = Plays->Play({.Animation = Blow, .LockLayer = true, .CrossFade = 0, .TransitionToSelf = true});
    const Task<bool> waits[] = {blow->WaitForEvent("hit"), blow->WaitForTime(1), blow->WaitForExit()};
    Step(0.1);
    end();
    // The wait for the exit must be settled as soon as the request ends. The other two are checked
    // after one more frame.
    EXPECT_FALSE(waits[2].Result());
    if (Plays) Plays->Events()->Signal("hit");  // the state that fades out may still raise it in this frame
    Step();
    for (auto& wait : waits) EXPECT_FALSE(wait.Result());
  }
}

TEST_F(AnimatorFacade, AFrozenCharacterStartsOnlyTheLastRequestOnceHeThaws) {
  // At speed 0 nothing starts. The second request replaces the first, so later only Blow plays and
  // a single "hit" is heard.
  Plays->SpeedScaler.Set("frost", 0);
  Plays->Play(OtherBlow);
  const auto blow = Plays->Play(Blow);
  int hits = 0;
  Plays->EventFired.Add(Plays.Get(), [&](const AnimationEvent& event) { hits += event.Text == "hit"; });
  Step(0.5);
  EXPECT_TRUE(Plays->IsNot("attack"));

  Plays->SpeedScaler.Set("frost", 0.5f);
  // At half speed the event at 0.55 s comes after 1.1 s. From there the scalers are ignored and
  // the rest runs at full speed.
  EXPECT_NEAR(SecondsUntil(blow->WaitForEvent("hit")), 1.1, 3 * Frame);
  Plays->IgnoreSpeedScalers.Activate();
  EXPECT_NEAR(SecondsUntil(blow->WaitForExit()), 1.15, 3 * Frame);
  EXPECT_EQ(hits, 1);
}

TEST_F(AnimatorFacade, WaitingForAnEventThatTheStateLacksIsAnError) {
  using Lines = std::vector<std::string>;
  Plays->Play(Blow)->WaitForEvent("hti").Detach();
  EXPECT_EQ(TakeErrors(), Lines{R"(Test/body: the state "Blow" has no event "hti", which is waited for)"});

  // The state does have "hit", so the subscription to the other spelling passes without an error.
  const auto eitherSpelling = Plays->Play(OtherBlow);
  eitherSpelling->SubscribeForEvent("Hit", Plays.Get(), [] {});
  eitherSpelling->SubscribeForEvent("hit", Plays.Get(), [] {});
  Step(2);
  EXPECT_EQ(TakeErrors(), Lines{});

  Plays->Play(Blow)->SubscribeForEvent("Shoot", Plays.Get(), [] {});
  Step(2);
  EXPECT_EQ(TakeErrors(), Lines{R"(Test/body: the state "Blow" has no event "Shoot", which is waited for)"});
}

TEST_F(AnimatorFacade, ARequestMadeByWhoLosesTheLayerDoesNotOutliveTheWinner) {
  Ptr<ITransitionResult> fallback;
  Plays->Play(Blow);
  struct Loser {
    // A static function with parameters keeps the callback in the coroutine's own frame. A
    // lambda's captures would be gone once the lambda is destroyed, while the wait goes on.
    static Task<> Wait(CharacterAnimator& animator, Callback<void()> lost) {
      co_await animator.LastTransition()->WaitForExit();
      lost();
    }
  };
  Loser::Wait(*Plays, {Plays.Get(), [&] { fallback = Plays->Play({.Animation = Idle, .ExitFixedTimeOffset = 4}); }})
      .Detach();
  // Displacing Blow wakes the waiter, which asks for Idle while OtherBlow is taking the layer. The
  // locked request must win, and the one for Idle must end as failed instead of staying pending.
  Plays->PlayLocked(OtherBlow);
  Step(0.5);
  EXPECT_FALSE(fallback->ExitSuccess().Result());
  EXPECT_TRUE(Plays->IsLocked());
  EXPECT_EQ(Plays->Animator().Current(0).ShortName, OtherBlow);
}
}  // namespace
