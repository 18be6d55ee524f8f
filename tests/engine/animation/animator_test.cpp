#include "engine/animation/animator.hpp"

#include <gmock/gmock.h>

#include "engine/animation/animator_overrides.hpp"
#include "engine/animation/state_flag.hpp"
#include "engine/core/strict.hpp"
#include "engine/data/checker.hpp"
#include "tests/allocations.hpp"
#include "tests/engine/animation/animation_test_support.hpp"

namespace {
constexpr std::string_view fighter = R"({
  "layers": [{"name": "Base", "entry": "Entry"}, {"name": "Upper", "upperBody": true}, {"name": "Whole", "copyOf": "Upper"}],
  "kinds": {
    "idle": {"length": 2, "loop": true, "flags": ["movement"]},
    "strike": {"length": 1, "flags": ["attack"], "events": ["0.3 attack", "0.5 hit 2"]} },
  "states": {
    "Entry": "idle", "Idle": "idle", "None": {"layer": 1},
    "Bite": "strike", "Claw": {"kind": "strike", "events": ["0 start", "0.4 hit-left", "1 end"], "addFlags": ["rotate"]},
    "Walk": {"length": 0.5, "loop": true, "speedBy": "pace", "move": {"x": ["x", 2], "z": 4}, "turn": ["x", 90], "events": ["0 !StepL", "0.25 !StepR"]},
    "Finisher": {"length": 2, "events": ["0.5 hit", "0.9 hit", "1.2 kick", "1.5 hit"]},
    "Roll": {"length": 1.6, "travel": {"by": [0, 0, 3.5], "turn": 90, "during": [0.1, 0.7]}, "events": ["0.55 roll-foot"]},
    "Trot": {"length": 0.6, "loop": true, "travel": {"by": [0, 0, 1.2], "during": [-1, 2]}},
    "Draw": {"length": 1, "curves": {"draw": [[0.2, 0], [0.7, 1]]}} } })";

struct AnimatorTest : testing::Test {
  SceneObject& Body = Scenes::Active().Create("body");
  HeardEvents& Heard = Body.Add<HeardEvents>();
  Animator& Anim = Body.Add<Animator>();
  AnimatorTest() { Anim.SetController(AssetFrom<AnimatorController>(fighter)); }
  ~AnimatorTest() override { Body.DestroyNow(); }

  void Run(double seconds, double frame = 1. / 60) {
    for (int i = 0; i < RoundToInt(seconds / frame); ++i) FrameLoop::Step(frame);
  }
};

TEST_F(AnimatorTest, WhatIsAskedForIsTrueAtOnce) {
  Anim.CrossFade("Bite", 0.25f);
  EXPECT_TRUE(Anim.InTransition(0));
  EXPECT_TRUE(Anim.Next(0).Is("Bite") && Anim.Next(0).Is("Base.Bite"));
  EXPECT_TRUE(Anim.Current(0).Is("Entry"));
  EXPECT_EQ(Anim.Integer("attack"), 1);
  EXPECT_TRUE(StateFlag::AllFlagStates().at(Anim.Next(0).FullPath)->FlagName() == "attack");
  EXPECT_FLOAT_EQ(Anim.NextClips(0)[0].Clip->Length, 1);

  Anim.CrossFade("Base.Claw", 0, 0, 0.25f);
  EXPECT_FALSE(Anim.InTransition(0));
  EXPECT_TRUE(Anim.Current(0).Is("Claw"));
  EXPECT_FLOAT_EQ(Anim.Current(0).NormalizedTime, 0.25f);
  EXPECT_EQ(Anim.Integer("attack"), 1);
  EXPECT_EQ(Anim.Integer("movement"), 0);
}

TEST_F(AnimatorTest, LengthIsThatOfTheClockAndTheFadeGoesAtTheSameSpeed) {
  for (float speed : {1.f, 0.5f, 2.f}) {
    Anim.Play("Idle");
    Anim.Speed = speed;
    Anim.CrossFade("Bite", 0.25f);
    EXPECT_FLOAT_EQ(Anim.Next(0).Length * speed + 0.25f, 1.25f);
    Run(0.2 / speed, 0.01);
    EXPECT_TRUE(Anim.InTransition(0));
    Run(0.06 / speed, 0.01);
    EXPECT_TRUE(Anim.Current(0).Is("Bite"));
    Run(0.99 / speed, 0.01);
    EXPECT_NEAR(Anim.Current(0).NormalizedTime, 1.25f, 0.02f);  // it keeps its last pose, and time goes on
  }
}

TEST_F(AnimatorTest, FlagsStandForAsLongAsAnyStateThatRaisesThem) {
  auto count = [&] { return Anim.Integer("attack"); };
  Anim.CrossFade("Bite", 0.2f);
  Run(0.3);
  Anim.CrossFade("Claw", 0.2f);
  EXPECT_EQ(count(), 2);
  EXPECT_EQ(Anim.Integer("rotate"), 1);
  Run(0.3);
  EXPECT_EQ(count(), 1);
  for (Name next : {Name("Bite"), Name("Claw"), Name("Bite")}) {  // the second and third cut a fade short
    Anim.CrossFade(next, 0.3f);
    Run(0.05);
    EXPECT_EQ(count(), 2);
  }
  Anim.CrossFade("Idle", 0.1f);
  EXPECT_EQ(count(), 1);
  Run(0.2);
  EXPECT_EQ(count(), 0);
  EXPECT_EQ(Anim.Integer("rotate"), 0);
  EXPECT_EQ(Anim.Integer("movement"), 1);
}

TEST_F(AnimatorTest, EventsComeOnceHoweverLongTheFrames) {
  for (double frame : {1. / 120, 1. / 30, 0.7}) {
    Anim.Play("Idle");
    Heard.Texts.clear();
    Heard.All.clear();
    Anim.CrossFade("Bite", 0.2f);
    Run(1.4, frame);
    EXPECT_EQ(Heard.Texts, (std::vector<std::string>{"attack", "hit 2"})) << frame;
    EXPECT_EQ(Heard.All.back().Clip, Anim.CurrentClips(0)[0].Clip);
    EXPECT_EQ(Heard.All.back().Weight, 1);
    EXPECT_EQ(Heard.All.back().Source, &Anim);
  }
}

TEST_F(AnimatorTest, EventsAtBothEndsAreHeard) {
  Anim.CrossFade("Claw", 0.2f);
  EXPECT_TRUE(Heard.Texts.empty()) << "who asked for the state must be able to listen";
  Run(1.5);
  EXPECT_EQ(Heard.Texts, (std::vector<std::string>{"start", "hit-left", "end"}));

  Heard.Texts.clear();
  Anim.Play("Finisher");
  Anim.Step(3);
  EXPECT_EQ(Heard.Texts, (std::vector<std::string>{"hit", "hit", "kick", "hit"}));

  Heard.Texts.clear();
  Anim.Play("Walk");
  for (int i = 0; i < 8; ++i) Anim.Step(0.125f);
  EXPECT_EQ(Heard.Texts, (std::vector<std::string>{"StepL", "StepR", "StepL", "StepR"}));
  EXPECT_EQ(Heard.All.back().Weight, 0) << "nobody walks without a way";
  Anim.SetFloat("x", -0.4f);
  Anim.Step(0.3f);
  EXPECT_FLOAT_EQ(Heard.All.back().Weight, 0.4f);
}

TEST_F(AnimatorTest, AStandstillMovesAllThatFollows) {
  Anim.CrossFade("Bite", 0.1f);
  Run(0.45);
  Anim.Speed = 0;
  Run(0.1);
  EXPECT_EQ(Heard.Texts, (std::vector<std::string>{"attack"}));
  Anim.Speed = 1;
  Run(0.03);
  EXPECT_EQ(Heard.Texts.size(), 1u);
  Run(0.05);
  EXPECT_EQ(Heard.Texts.size(), 2u);
}

TEST_F(AnimatorTest, HandlersMayDoAnything) {
  Anim.Play("Finisher");
  Heard.OnEvent = [&](const AnimationEvent&) { Anim.CrossFade("Bite", 0.1f); };
  Anim.Step(0.6f);
  EXPECT_TRUE(Anim.Next(0).Is("Bite"));
  EXPECT_EQ(Anim.Integer("attack"), 1);

  Anim.Play("Finisher");
  Heard.Texts.clear();
  Heard.OnEvent = [&](const AnimationEvent&) { Anim.SetEnabled(false); };
  Anim.Step(3);
  EXPECT_EQ(Heard.Texts.size(), 1u) << "who is switched off tells nothing more";

  Anim.SetEnabled(true);
  Anim.Play("Finisher");
  Heard.OnEvent = [&](const AnimationEvent&) {
    Anim.Destroy();
    Anim.Object().SetActive(false);
  };
  Run(1);
  Body.SetActive(true);
}

TEST_F(AnimatorTest, SwitchedOffItKeepsItsPlace) {
  Anim.SetFloat("x", 0.5f);
  Anim.CrossFade("Bite", 0.1f);
  Run(0.2);
  Anim.SetEnabled(false);
  Run(0.5);
  Body.SetActive(false);
  Body.SetActive(true);
  EXPECT_NEAR(Anim.Current(0).NormalizedTime, 0.2f, 0.02f);
  EXPECT_EQ(Anim.Integer("attack"), 1);
  EXPECT_EQ(Anim.Float("x"), 0.5f);
  Anim.SetEnabled(true);
  Run(0.5);
  EXPECT_EQ(Heard.Texts.back(), "hit 2");
}

TEST_F(AnimatorTest, LayersPlaySideBySide) {
  EXPECT_EQ(Anim.LayerCount(), 3);
  EXPECT_TRUE(Anim.Current(1).Is("None"));
  EXPECT_TRUE(Anim.HasState(1, "None"));
  EXPECT_FALSE(Anim.HasState(0, "None"));
  Anim.CrossFade("Bite", 0.1f, 1);
  Run(0.2);
  EXPECT_TRUE(Anim.Current(0).Is("Entry"));
  EXPECT_TRUE(Anim.Current(1).Is("Upper.Bite"));
  EXPECT_TRUE(Anim.Current(2).Is("Upper.Bite")) << "a copy tells what it copies";
  Anim.SetLayerWeight(2, 0.25f);
  EXPECT_EQ(Anim.LayerWeight(2), 0.25f);
  EXPECT_EQ(Anim.LayerWeight(1), 1);
  EXPECT_THROW(Anim.CrossFade("Bite", 0.1f, 3), std::out_of_range);
  EXPECT_FALSE(Anim.HasState(7, "Bite"));
}

TEST_F(AnimatorTest, ParametersSpringIntoBeing) {
  EXPECT_EQ(Anim.Integer("nobody"), 0);
  EXPECT_TRUE(std::ranges::none_of(Anim.Parameters(), [](auto& one) { return one.Id == "nobody"; }));
  for (int i = 0; i < 100; ++i) Anim.SetInteger(Name(fmt::format("flag-{}", i)), i);
  for (int i = 0; i < 100; ++i) EXPECT_EQ(Anim.Integer(Name(fmt::format("flag-{}", i))), i);
  for (int i = 0; i < 60; ++i) Anim.SetFloat("x", 1, 0.1f, 1 / 60.f);
  EXPECT_NEAR(Anim.Float("x"), 1, 0.001f);

  Anim.Play("Draw");
  Anim.Step(0.45f);
  EXPECT_NEAR(Anim.Float("draw"), 0.5f, 0.001f);
  auto draw = std::ranges::find(Anim.Parameters(), Name("draw"), &ParameterInfo::Id);
  EXPECT_TRUE(draw->IsDrivenByCurve && draw->Kind == ParameterKind::Float);
  Anim.Play("Idle");
  Anim.Step(0.1f);
  EXPECT_EQ(Anim.Float("draw"), 0);
}

TEST_F(AnimatorTest, StatesMoveTheBody) {
  Anim.Play("Roll");
  Run(1.6);
  EXPECT_NEAR(Length(Flat(Body.Tf().Position())), 3.5f, 0.6f);  // along a quarter of a circle
  EXPECT_NEAR(Body.Tf().Rotation().ToEuler().Y, 90, 0.1f);
  EXPECT_EQ(Heard.Texts, (std::vector<std::string>{"roll-foot"}));

  Body.Tf().SetPose({}, {});
  Anim.Play("Walk");
  Anim.SetFloat("pace", 0.5f);
  Run(1);
  EXPECT_NEAR(Body.Tf().Position().Z, 2, 0.001f);
  EXPECT_NEAR(Anim.DeltaPosition().Z, 2 / 60.f, 0.0001f);

  Anim.Play("Trot");
  for (int i = 0; i < 90; ++i) {
    Run(1 / 60.);
    EXPECT_NEAR(Anim.DeltaPosition().Z, 2 / 60.f, 0.004f) << "a round joins on to the next one";
  }
  Body.Tf().SetPose({0, 0, 2}, {});
  Anim.Play("Walk");

  struct Mover : Component, RootMotionHandler {
    Vec3 Way;
    void OnAnimatorMove(Animator& animator) override { Way += animator.DeltaPosition(); }
  };
  auto& mover = Body.Add<Mover>();
  Run(1);
  EXPECT_NEAR(mover.Way.Z, 2, 0.001f);
  mover.SetEnabled(false);
  Run(1);
  EXPECT_NEAR(mover.Way.Z, 2, 0.001f);
  EXPECT_NEAR(Body.Tf().Position().Z, 2, 0.001f) << "a mover that is switched off keeps the body still";
}

TEST_F(AnimatorTest, OverridesChangeClipsAndNothingElse) {
  auto slow = Make<AnimationClip>(Name("Bite"));
  slow->Length = 4;
  slow->Events = {{.Text = "late", .Time = 3}};
  slow->SortEvents();
  auto overrides = Make<AnimatorOverrides>(Anim.Controller());
  Anim.SetInteger("carry", 1);
  Anim.CrossFade("Bite", 0.1f);
  Run(0.2);
  Anim.SetController(overrides);
  EXPECT_EQ(Anim.Integer("attack"), 1);
  EXPECT_NEAR(Anim.Current(0).NormalizedTime, 0.2f, 0.02f);

  overrides->Set("Bite", slow);
  EXPECT_EQ(Anim.Current(0).Length, 4);
  std::vector<ClipPair> all;
  overrides->ListPairs(all);
  auto bite = std::ranges::find_if(all, [](auto& pair) { return pair.Base->Id == "Bite"; });
  EXPECT_EQ(bite->Override, slow);
  Run(3);
  EXPECT_EQ(Heard.Texts, (std::vector<std::string>{"late"}));
  bite->Override = nullptr;
  overrides->Apply(all);
  EXPECT_EQ(Anim.Current(0).Length, 1);

  Anim.SetController(
      AssetFrom<AnimatorController>(R"({"states": {"Entry": {"flags": ["idle"]}}})"));  // this one starts at its entry
  EXPECT_EQ(Anim.Integer("attack"), 0);
  EXPECT_EQ(Anim.Integer("idle"), 1);
  EXPECT_EQ(Anim.Integer("carry"), 1);
}

TEST_F(AnimatorTest, AControllerMayGoItsOwnWays) {
  Anim.SetController(AssetFrom<AnimatorController>(R"({
    "layers": [{"name": "Base Layer", "entry": "Idle"}],
    "next": [{"to": "Dead", "when": ["die"]}],
    "states": {
      "Idle": {"loop": true, "next": [{"to": "Hop", "when": ["hop=-2", "!flying"], "fade": 0.1}]},
      "Hop": {"length": 0.5, "next": [{"to": "Idle", "after": 1, "fade": 0}]}, "Dead": {} } })"));
  Anim.SetInteger("hop", 2);
  Run(0.1);
  EXPECT_FALSE(Anim.InTransition(0));
  Anim.SetInteger("hop", -2);
  Run(0.2);
  EXPECT_TRUE(Anim.Current(0).Is("Hop"));
  Anim.SetInteger("hop", 0);
  Run(0.5);
  EXPECT_TRUE(Anim.Current(0).Is("Base Layer.Idle"));
  Anim.SetTrigger("die");
  Run(0.5);
  EXPECT_TRUE(Anim.Current(0).Is("Dead"));
  EXPECT_FALSE(Anim.Bool("die"));
}

TEST_F(AnimatorTest, PlayingAllocatesNothing) {
  Anim.Play("Walk");
  Heard.SetEnabled(false);
  Heard.Destroy();
  Run(1);
  Anim.CrossFade("Bite", 0.1f);
  Run(0.3);
  Anim.CrossFade("Walk", 0.1f);
  Run(0.3);
  const long before = Allocations();
  for (int i = 0; i < 100; ++i) {
    Anim.CrossFade(i % 2 ? Name("Bite") : Name("Walk"), 0.1f);
    for (int frame = 0; frame < 10; ++frame) Anim.Step(1 / 30.f);
  }
  EXPECT_EQ(Allocations(), before);
}

TEST(AnimatorController, FindsAndMirrorsListedStates) {
  auto controller = AssetFrom<AnimatorController>(fighter);
  EXPECT_FALSE(controller->HasState(0, "Grabbed"));
  EXPECT_TRUE(controller->HasState(0, "Base.Bite"));

  auto& mirrored = *controller->State(0, "Walk 0").Clip;
  EXPECT_TRUE(mirrored.IsMirrored);
  EXPECT_EQ(mirrored.Turn.Value, -90);
  EXPECT_EQ(mirrored.Move[0].Value, -2);
  EXPECT_EQ(mirrored.Move[2].Value, 4);

  controller = AssetFrom<AnimatorController>(
      R"({"kinds": {"throw": {"length": 2}}, "states": {"Throw-R": "throw", "Throw-L": "throw 0"}})");
  const auto isMirrored = [&](Name state) { return controller->State(0, state).Clip->IsMirrored; };
  EXPECT_FALSE(isMirrored("Throw-R"));
  EXPECT_TRUE(isMirrored("Throw-L"));
  EXPECT_FALSE(isMirrored("Throw-L 0"));
  EXPECT_EQ(controller->State(0, "Throw-L").Clip->Length, 2);
}

TEST_F(AnimatorTest, AnUnknownStateIsReportedOnceWithWhoAskedForIt) {
  Anim.CrossFade("Btie", 0.1f);
  Anim.CrossFade("Btie", 0.1f);
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(AllOf(testing::HasSubstr("body"), testing::HasSubstr("\"Btie\""))));

  Strict::IsOn = false;
  Anim.Play("Grabbed");
  EXPECT_EQ(Anim.Current(0).Length, 1);
  EXPECT_EQ(TakeWarnings().size(), 1u);

  Anim.SetController(AssetFrom<AnimatorController>(R"({"refusesUnknown": true})"));
  Anim.CrossFade("Grabbed", 0.2f);
  EXPECT_FALSE(Anim.InTransition(0));
  EXPECT_EQ(TakeWarnings().size(), 1u);
}

TEST(AnimatorController, NamesWhatIsWrongInItsText) {
  std::vector<std::string> problems;
  AssetFrom<AnimatorController>(R"({"kinds": {"strike": {"events": ["hit 0.5"], "lenght": 2}},
    "states": {"Walk": {"move": {"z": "y"}}}})",
                                &problems);
  EXPECT_EQ(problems,
            (std::vector<std::string>{R"(text: kinds.strike.events[0] should be like "0.55 hit 2" or "0.1 !StepL")",
                                      R"(text: kinds.strike has no field "lenght")",
                                      "text: states.Walk.move.z should be a number, or a parameter and its factor"}));
}

TEST(AnimatorController, KnowsItsOwnGaps) {
  auto controller = AssetFrom<AnimatorController>(R"({"kinds": {"run": "walk"},
    "states": {"Bite": {"pose": "bite", "events": ["0.5 hit", "1.5 end"]}, "Claw": "strike"}})");
  Checker check;
  controller->Validate(check);
  EXPECT_EQ(check.Problems,
            (std::vector<std::string>{R"( has no kind "walk", which "run" is of)", R"( has no pose "bite" for "Bite")",
                                      R"( has an event of "Bite" after its end, at 1.5 s)",
                                      R"( has no kind "strike", which "Claw" is of)"}));
}
}  // namespace
