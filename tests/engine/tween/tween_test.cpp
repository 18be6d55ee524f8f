#include "engine/tween/tweens.hpp"

#include <gtest/gtest.h>

#include "engine/core/start_up.hpp"
#include "tests/allocations.hpp"
#include "tests/logged.hpp"

namespace {
struct Lamp : Entity {
  float Light = 0;
  int Changes = 0;
  std::string Notes = "a text that is too long for a short string";
  void Set(float light) {
    Light = light;
    ++Changes;
  }
  auto Setter() {
    return [this](float light) { Set(light); };
  }
  auto Getter() {
    return [this] { return Light; };
  }
  Tween Fade(float from, float to, double seconds) {
    return Tweens::Value(this, from, to, seconds, Setter()).Ease(Ease::Linear);
  }
  Tween FadeTo(float to, double seconds) {
    return Tweens::To(this, Getter(), to, seconds, Setter()).Ease(Ease::Linear);
  }
};

struct TweenTest : testing::Test {
  std::unique_ptr<Lamp> lamp = std::make_unique<Lamp>();
  std::string calls;
  auto Note(char c) {
    return [this, c] { calls += c; };
  }
  void TearDown() override {
    Time::SetScale(1);
    lamp = nullptr;
    FrameLoop::Step();
    FrameLoop::End();
  }
  std::vector<float> Lights(int frames, double seconds) {
    std::vector<float> all;
    while (frames--) {
      FrameLoop::Step(seconds);
      all.push_back(std::round(lamp->Light * 1000) / 1000);
    }
    return all;
  }
};
using Floats = std::vector<float>;
}  // namespace

TEST_F(TweenTest, MovesAValueWithinItsTimeAndThenLeavesIt) {
  Tween fade = lamp->Fade(1, 5, 1).OnDone(lamp.get(), Note('d'));
  EXPECT_EQ(Lights(3, 0.25), Floats({2, 3, 4}));
  EXPECT_TRUE(fade.Playing() && calls.empty());
  EXPECT_EQ(Lights(1, 0.25), Floats({5}));
  EXPECT_TRUE(!fade.Playing() && calls == "d");
  lamp->Light = 7;
  EXPECT_EQ(Lights(2, 1), Floats({7, 7}));
}

TEST_F(TweenTest, CountsFromTheFrameInWhichItWasMade) {
  [](this auto, Lamp& lamp) -> Task<> {
    co_await Wait::NextFrame();
    lamp.Fade(0, 10, 1);
  }(*lamp)
                                   .Detach();
  EXPECT_EQ(Lights(3, 0.1), Floats({0, 1, 2}));
}

TEST_F(TweenTest, WaitsRepeatsAndComesBack) {
  lamp->Light = 9;
  lamp->Fade(0, 4, 0.4).Delay(0.2).Repeat(2);
  EXPECT_EQ(Lights(11, 0.1), Floats({9, 0, 1, 2, 3, 0, 1, 2, 3, 4, 4}));
  Tween pulse = lamp->Fade(0, 4, 0.4).Yoyo();
  EXPECT_EQ(Lights(11, 0.1), Floats({1, 2, 3, 4, 3, 2, 1, 0, 1, 2, 3}));
  pulse.Complete();
  EXPECT_TRUE(!pulse.Playing() && lamp->Light == 3);
}

TEST_F(TweenTest, FollowsItsClockAndPhase) {
  Lamp paused, menu, physics;
  Time::SetScale(0);
  paused.Fade(0, 1, 1);
  menu.Fade(0, 1, 1).On(Clock::Unscaled);
  FrameLoop::Step(0.5);
  int changes = paused.Changes;
  FrameLoop::Step(0.25);
  EXPECT_TRUE(paused.Light == 0 && paused.Changes == changes && menu.Light == 0.75f);
  Time::SetScale(1);
  physics.Fade(0, 1, 1).In(Phase::FixedStep);
  FrameLoop::Step(0.1);
  EXPECT_NEAR(physics.Light, 0.1f, 0.021f);
  EXPECT_GE(physics.Changes, 4);
}

TEST_F(TweenTest, EndsWithItsOwnerAndWithWhatItIsTiedTo) {
  auto bulb = std::make_unique<Lamp>();
  Tween tied = lamp->Fade(0, 1, 1).TieTo(bulb.get()).OnDone(lamp.get(), Note('x'));
  Tween orphan = Tweens::Value(bulb.get(), 0.f, 1.f, 1, bulb->Setter());
  Task<> waiting = tied.Done();
  bulb = nullptr;
  EXPECT_EQ(Lights(1, 0.5), Floats({0}));
  EXPECT_TRUE(!tied.Playing() && !orphan.Playing() && waiting.Done() && calls.empty());
  orphan.Complete();
}

TEST_F(TweenTest, KillLeavesTheValueAndCompleteGoesToTheEnd) {
  Tween killed = lamp->Fade(0, 8, 1).OnDone(lamp.get(), Note('k'));
  Lights(1, 0.5);
  Task<> end = killed.Done();
  killed.Kill();
  EXPECT_TRUE(end.State() == TaskState::Succeeded && lamp->Light == 4 && calls.empty());
  killed.Play();
  EXPECT_FALSE(killed.Playing());

  Tween completed = lamp->Fade(0, 8, 1).OnDone(lamp.get(), Note('c'));
  completed.Complete();
  completed.Complete();
  EXPECT_TRUE(lamp->Light == 8 && calls == "c" && completed.Done().Done());
  Tween().Kill();

  Entity target;
  lamp->Fade(0, 1, 1).Of(&target);
  lamp->Fade(0, 1, 1);
  Tweens::KillAll(&target);
  Tweens::CompleteAll(lamp.get());
  EXPECT_EQ(lamp->Light, 1);
}

TEST_F(TweenTest, AnAwaitedOneEndsEarlyForACancelledToken) {
  auto stop = CancelSource::New();
  Task<> waiting = lamp->Fade(0, 1, 9).Done(stop);
  stop.Cancel();
  FrameLoop::Step();
  EXPECT_EQ(waiting.State(), TaskState::Cancelled);
}

TEST_F(TweenTest, AKeptOneIsPlayedAgainBothWays) {  // for panels that slide in and out
  lamp->Light = 4;
  Tween slide = lamp->Fade(0, 4, 0.4).Delay(0.2).Rewind();
  EXPECT_EQ(lamp->Light, 0);
  EXPECT_EQ(Lights(1, 0.1), Floats({0}));
  for (int i = 0; i < 2; ++i) {
    slide.Rewind().Play();
    Task<> in = slide.Done();
    EXPECT_EQ(Lights(6, 0.1), Floats({0, 0, 1, 2, 3, 4}));
    EXPECT_TRUE(in.Done());
  }
  slide.PlayBackwards();  // the delay has already passed
  Task<> out = slide.Done();
  EXPECT_EQ(Lights(2, 0.1), Floats({3, 2}));
  slide.Rewind().Play();
  EXPECT_TRUE(out.Done() && lamp->Light == 0);
  slide.Complete();
  slide.PlayBackwards();  // the delay has not passed
  EXPECT_EQ(Lights(7, 0.1), Floats({4, 4, 3, 2, 1, 0, 0}));
}

TEST_F(TweenTest, AFaultEndsItAndIsLoggedOnce) {
  Tween faulty = Tweens::Value(lamp.get(), 0.f, 1.f, 1, [](float) { throw std::runtime_error("no bulb"); });
  Lights(3, 0.1);
  EXPECT_FALSE(faulty.Playing());
  EXPECT_EQ(TakeErrors(), std::vector<std::string>{"no bulb"});
}

TEST_F(TweenTest, ASequencePlaysItsPartsInTheirTurn) {
  Lamp other;
  auto sequence = [&] {
    return Sequence(lamp.get())
        .Append(lamp->FadeTo(4, 0.4))  // each FadeTo begins where the one before left the light
        .Join(other.Fade(0, 2, 0.2).OnDone(lamp.get(), Note('j')))
        .Call(Note('a'))
        .Pause(0.1)
        .Append(lamp->FadeTo(0, 0.2))
        .At(0.1, Tweens::After(lamp.get(), 0, Note('i')))
        .OnDone(lamp.get(), Note('d'));
  };
  sequence();
  EXPECT_EQ(Lights(8, 0.1), Floats({1, 2, 3, 4, 4, 2, 0, 0}));
  EXPECT_TRUE(other.Light == 2 && calls == "ijad");

  calls.clear();
  Tween twice = sequence().Repeat(2);
  Lights(1, 0.75);
  EXPECT_EQ(calls, "ija");
  twice.Complete();
  EXPECT_TRUE(lamp->Light == 0 && calls == "ijaijad");

  calls.clear();
  Tween back = sequence().Yoyo(2);
  EXPECT_EQ(Lights(14, 0.1), Floats({1, 2, 3, 4, 4, 2, 0, 2, 4, 4, 3, 2, 1, 0}));
  EXPECT_EQ(calls, "ijad");
  EXPECT_THROW(Sequence(lamp.get()).Append(lamp->Fade(0, 1, 1).Repeat()), std::invalid_argument);
}

TEST_F(TweenTest, PlayingAllocatesNothing) {
  lamp->Fade(0, 1, 1).Yoyo();
  Sequence(lamp.get()).Append(lamp->FadeTo(1, 0.3)).Append(lamp->FadeTo(0, 0.3)).Repeat();
  Tweens::Shake(lamp.get(), lamp->Getter(), 1.f, 9, lamp->Setter());
  FrameLoop::Step(0.1);
  long before = Allocations();
  for (int i = 0; i < 50; ++i) FrameLoop::Step(0.1);
  EXPECT_EQ(Allocations(), before);
  StartUp::Run(StartUpMoment::ResetStatics);
  int changes = lamp->Changes;
  FrameLoop::Step(0.1);
  EXPECT_EQ(lamp->Changes, changes);
}

TEST(Ease, GoesFromStartToEnd) {
  for (int i = 0; i <= int(Ease::InOutBounce); ++i) {
    EXPECT_NEAR(Eased(Ease(i), 0), 0, 1e-3) << i;
    EXPECT_NEAR(Eased(Ease(i), 1), 1, 1e-3) << i;
    for (float t = 0; t < 1; t += 0.01f) EXPECT_NEAR(Eased(Ease(i), t), Eased(Ease(i), t + 0.01f), 0.16f) << i;
  }
  struct {
    ::Ease Ease;
    float T, Value;
  } const known[] = {{Ease::InQuad, 0.5f, 0.25f},        {Ease::OutQuad, 0.5f, 0.75f},
                     {Ease::InOutCubic, 0.25f, 0.0625f}, {Ease::InSine, 0.5f, 0.29289f},
                     {Ease::OutCirc, 0.5f, 0.86603f},    {Ease::InBack, 0.5f, -0.0877f},
                     {Ease::OutBack, 0.5f, 1.0877f},     {Ease::OutBounce, 0.5f, 0.76563f},
                     {Ease::OutElastic, 0.5f, 1.01563f}, {Ease::InOutBack, 0.25f, -0.09968f}};
  for (auto& e : known) EXPECT_NEAR(Eased(e.Ease, e.T), e.Value, 1e-4) << int(e.Ease);
}

TEST(Curves, PunchesSwingLessEachTimeAndTremorsStayWithinTheirStrength) {
  EXPECT_NEAR(Punched(0.5f, 1, 0), 1, 1e-5);
  EXPECT_NEAR(Punched(0.125f, 4, 0.5f), 1, 1e-5);
  EXPECT_NEAR(Punched(0.375f, 4, 0.5f), -0.375f, 1e-5);
  Tremor even{.Swings = 5, .Randomness = 0, .FadesOut = false}, wild;
  EXPECT_NEAR(even.At(1 / 6.f, 4.f), 4, 1e-3);
  EXPECT_NEAR(even.At(2 / 6.f, 4.f), -4, 1e-3);
  float most = 0;
  for (float t = 0; t <= 1; t += 0.01f) {
    Vec3 at = wild.At(t, Vec3{1, 0, 2});
    EXPECT_TRUE(std::abs(at.X) <= 1 && at.Y == 0 && std::abs(at.Z) <= 2);
    most = std::max(most, Length(at));
  }
  EXPECT_GT(most, 0.3f);
  EXPECT_EQ(wild.At(1, Vec3::One), Vec3::Zero);
}
