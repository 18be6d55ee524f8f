#include "engine/animation/timeline_director.hpp"

#include <gtest/gtest.h>

#include "tests/engine/animation/animation_test_support.hpp"

namespace {
constexpr std::string_view opening = R"({
  "movements": [{"target": "wing", "keys": [{"at": 0, "rotation": [0, 0, 0]}, {"at": 2, "rotation": [0, 90, 0]}]}],
  "showings": [{"target": "dust", "from": 0.5, "to": 1.5}],
  "tellings": [{"events": ["0.5 creak", "2 Opened"]}] })";

struct TimelineDirectorTest : testing::Test {
  SceneObject& Gate = Scenes::Active().Create("gate");
  SceneObject& Wing = Scenes::Active().Create("wing", &Gate.Tf());
  SceneObject& Dust = Scenes::Active().Create("dust", &Gate.Tf());
  HeardEvents& Heard = Gate.Add<HeardEvents>();
  TimelineDirector& Director = Gate.Add<TimelineDirector>();
  TimelineDirectorTest() { Director.Asset = AssetFrom<Timeline>(opening); }
  ~TimelineDirectorTest() override { Gate.DestroyNow(); }

  float Angle() const { return Wing.Tf().LocalRotation().ToEuler().Y; }
  void Run(double seconds) {
    for (int i = 0; i < RoundToInt(seconds * 60); ++i) FrameLoop::Step();
  }
};

TEST_F(TimelineDirectorTest, PlaysAndStopsAtTheEnd) {
  Director.Play();
  EXPECT_FALSE(Dust.ActiveSelf());
  Run(1);
  EXPECT_NEAR(Angle(), 45, 1);
  EXPECT_TRUE(Dust.ActiveSelf());
  Run(1.5);
  EXPECT_NEAR(Angle(), 90, 0.1f);
  EXPECT_FALSE(Director.IsPlaying() || Dust.ActiveSelf());
  EXPECT_EQ(Heard.Texts, (std::vector<std::string>{"creak", "Opened"}));
}

TEST_F(TimelineDirectorTest, WhatIsShownAsOpenTellsNothing) {
  Director.StartTime = 100;  // a gate that is loaded as open
  Director.Play();
  EXPECT_NEAR(Angle(), 90, 0.1f);
  Run(0.5);
  Director.Stop();
  for (Director.Time = 2; Director.Time > 0; Director.Time -= 0.1) Director.Evaluate();  // the gate closes
  EXPECT_LT(Angle(), 2);
  EXPECT_EQ(Heard.Texts, std::vector<std::string>());
}

TEST_F(TimelineDirectorTest, HoldsItsLastFrameOrBeginsAgain) {
  auto asset = Director.Asset;
  Director.Play(asset, WrapMode::Hold);
  Run(3);
  Wing.Tf().SetLocalRotation({});
  Run(0.1);
  EXPECT_NEAR(Angle(), 90, 0.1f);
  EXPECT_EQ(Heard.Texts.size(), 2u);
  Heard.Texts.clear();
  Director.Play(asset, WrapMode::Loop);
  Run(5);
  EXPECT_NEAR(Angle(), 45, 2);
  EXPECT_EQ(Heard.Texts, (std::vector<std::string>{"creak", "Opened", "creak", "Opened", "creak"}));
}

TEST_F(TimelineDirectorTest, AsksAnimatorsForStates) {
  Wing.Add<Animator>().SetController(
      AssetFrom<AnimatorController>(R"({"states": {"Entry": {}, "Jump": {"length": 2, "events": ["1 appeared"]}}})"));
  auto& heard = Wing.Add<HeardEvents>();
  Director.Asset =
      AssetFrom<Timeline>(R"({"length": 4, "states": [{"target": "wing", "state": "Jump", "at": 1, "fade": 0}]})");
  Director.Play();
  Run(2.5);
  EXPECT_EQ(heard.Texts, (std::vector<std::string>{"appeared"}));
  Director.StartTime = 2.5;
  Director.Play();
  EXPECT_NEAR(Wing.Find<Animator>()->Current(0).NormalizedTime, 0.75f, 0.001f);
}

// A kind of track as a game may add it: puts its target at the weighted sum of its clips, along x.
struct SlideTrack : TimelineTrack {
  struct Clip : TimelineSpan {
    float To;
  };
  std::vector<Clip> Clips;
  static inline std::vector<std::string> Log;
  struct Mixer : TimelineMixer {
    const SlideTrack& Track;
    Ref<SceneObject> Target;
    Mixer(const SlideTrack& track, Ref<SceneObject> target) : Track(track), Target(target) {}
    ~Mixer() override { Log.push_back("gone"); }
    void Frame(double time) override {
      float sum = 0;
      for (auto& clip : Track.Clips) sum += clip.WeightAt(time) * clip.To;
      Target->Tf().SetLocalPosition({sum, 0, 0});
    }
    void Paused() override { Log.push_back("paused"); }
    void Stopped() override { Log.push_back("stopped"); }
  };
  std::unique_ptr<TimelineMixer> Build(TimelineDirector&, Ref<SceneObject> target) const override {
    return std::make_unique<Mixer>(*this, target);
  }
  double End() const override { return Clips.back().End(); }
};

TEST_F(TimelineDirectorTest, RunsTracksOfTheGame) {
  auto track = Assets::Create<SlideTrack>("track");
  track->Target = "wing";
  track->Clips = {{{0, 2, 0, 1}, 4}, {{1, 2, 1, 0}, 8}};
  auto slide = Assets::Create<Timeline>("slide");
  slide->Tracks = {track};
  EXPECT_EQ(slide->Duration(), 3);
  Director.Play(slide, WrapMode::None);
  Run(1.25);
  EXPECT_NEAR(Wing.Tf().LocalPosition().X, 0.75f * 4 + 0.25f * 8, 0.001f);
  Director.SetEnabled(false);
  Director.SetEnabled(true);
  Run(3);
  Director.Play(Assets::Create<Timeline>("slide"), WrapMode::None);
  EXPECT_EQ(SlideTrack::Log, (std::vector<std::string>{"paused", "stopped", "gone"}));
}
}  // namespace
