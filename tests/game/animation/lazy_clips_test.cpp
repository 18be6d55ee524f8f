/*
 * Tests a controller whose states start with placeholder clips and get the real ones on demand.
 * The fixture puts itself in place of the loader: every load, by key or by label, becomes an entry
 * in Requests that stays open until the test delivers it or answers it with nothing. So a test can
 * look at the time between asking and arriving. The later tests put the choice of labels, the
 * preloader and the watcher for nearby objects on top of the same queue.
 */
#include "game/app/gameplay/hero_animation_loader.hpp"
#include "game/player/animation/hero_animations_nearby.hpp"
#include "game/player/interaction/needs_hero_animations_nearby.hpp"

#include "engine/physics/simple_colliders.hpp"
#include "tests/game/support/game_test.hpp"

namespace {
using Lazy = LazyAnimatorOverrideController;
constexpr Name LadderUp = "Climb-Ladder-Up", LadderLabel = HeroAnimationPreload::Nearby::Ladder;

// The hero's table of clips, with loads that finish when the test says so.
struct LazyClips : GameTest {
  struct Request {
    std::vector<std::string> Keys;
    CompletionSource<Lazy::ClipAssets> Answer{nullptr};
  };
  void SetUp() override {
    GameTest::SetUp();
    References = Load<LooseAnimatorReferences>("Hero-Clips");
    Use(References);
  }
  // Builds a new controller over the given table, always with the original animator of the hero's
  // own clips. Both loaders lead to Ask, so a load by label shows up as a request with that label
  // as its only key.
  void Use(Ptr<LooseAnimatorReferences> table) {
    Clips = Make<Lazy>(References->OriginAnimatorController, table);
    Clips->LoadKeyAssets = {Clips.Get(), [this](std::vector<std::string> keys) { return Ask(keys); }};
    Clips->LoadLabelAssets = {Clips.Get(), [this](Name label) { return Ask({std::string(label.Text())}); }};
  }
  Task<Lazy::ClipAssets> Ask(std::vector<std::string> keys) { return Requests.emplace_back(keys).Answer.Task(); }
  void Deliver(size_t request) {
    // Answering may add the next request at once, as the preloader does after its core load, so
    // the entry is copied first.
    const Request asked = Requests.at(request);
    asked.Answer.TrySet(Assets::LoadAny<AnimationClipAsset>(asked.Keys).Result());
  }
  void UseOnly(std::vector<LooseAnimatorReference> references) {
    const auto table = Assets::Create<LooseAnimatorReferences>("table");
    table->References = std::move(references);
    Use(table);
  }
  // The clip is looked up below "Hero-Clips", so Slot("B", "Parry") gives state B the asset
  // "Hero-Clips/Parry".
  static LooseAnimatorReference Slot(Name state, Name clip, std::vector<Name> labels = {}, int layer = 0) {
    return {layer, state, clip, AssetRef<AnimationClipAsset>(fmt::format("Hero-Clips/{}", clip.Text())), labels};
  }
  CharacterAnimator& Body() {
    SceneObject& body = Create("body");
    body.Add<Animator>().SetController(Clips);
    return body.Add<CharacterAnimator>();
  }

  Ptr<LooseAnimatorReferences> References;
  Ptr<Lazy> Clips;
  std::deque<Request> Requests;
};

TEST_F(LazyClips, ARequestWaitsForTheLoadThatIsUnderWayAndThenPlaysTheRealClip) {
  CharacterAnimator& body = Body();
  const Task<> label = Clips->LoadLabelAsync(LadderLabel);
  // The label under way already covers this state, so the second load joins it and the count of
  // requests stays at one.
  const Task<> states = Clips->LoadStatesAsync({LadderUp}), quiet = Clips->WhenNoLoadingOperations();
  const auto climb = body.Play({.Animation = LadderUp, .CrossFade = 0});
  Step(0.1);
  EXPECT_EQ(Requests.size(), 1u);
  EXPECT_FALSE(states.Done() || quiet.Done() || Clips->IsLabelLoaded(LadderLabel) || body.Is("ladder"));

  Deliver(0);
  EXPECT_TRUE(label.Done() && states.Done() && quiet.Done() && Clips->IsLabelLoaded(LadderLabel));
  EXPECT_EQ(Requests.size(), 1u);
  EXPECT_EQ(Clips->AppliesCount(), 1);
  EXPECT_TRUE(Finish(climb->WaitForExit()));
  // The real clip carries the body upwards, so the height proves that the placeholder was not what
  // played.
  EXPECT_GT(body.Tf().Position().Y, 0.8f);
}

TEST_F(LazyClips, PlayingAPlaceholderIsAnErrorAlsoMirroredOrOnAnotherLayer) {
  Animator& animator = *Body().Find<Animator>();
  animator.Play("Relax-Drink1");
  animator.Play("Hero-Punch 0");
  EXPECT_EQ(TakeErrors().size(), 2u);

  const Task<> load = Clips->LoadStatesAsync({"Relax-Drink1", "Hero-Punch 0"});
  Deliver(0);
  // Only layer 2 is played again. Layer 0 still has the punch from before the load, so the checks
  // on it show that the clip is exchanged under a running state.
  animator.Play("Relax-Drink1", 2);
  EXPECT_FALSE(animator.CurrentClips(2)[0].Clip->Events.empty());
  EXPECT_TRUE(animator.CurrentClips(0)[0].Clip->IsMirrored);
  EXPECT_FALSE(animator.CurrentClips(0)[0].Clip->Events.empty());
}

TEST_F(LazyClips, AStateCountsAsLoadedOnlyWithTheClipsOfAllItsLayers) {
  // One state with a clip on each of two layers, of which only the first carries the label.
  // Loading the label finishes at once and asks for nothing, which is why the next load is request
  // 0.
  UseOnly({Slot("Both", "Parry", {"first"}, 0), Slot("Both", "Summon", {}, 1)});
  EXPECT_TRUE(Clips->LoadLabelAsync("first").Done()) << "the label doesn't cover the state";

  const Task<> base = Clips->LoadState("Both", 0);
  Deliver(0);
  EXPECT_TRUE(base.Done());
  EXPECT_FALSE(Clips->IsLoaded("Both"));
  const Task<> upper = Clips->LoadState("Both", 1);
  Deliver(1);
  EXPECT_TRUE(Clips->IsLoaded("Both"));
  EXPECT_FALSE(Clips->IsPlaceholder("Summon"));
}

TEST_F(LazyClips, WhatABatchLacksIsTriedSinglyAndARequestThatStillFailsLeavesNoLock) {
  // The asset behind Summon is no animation clip, so it fails also when it is tried alone, while
  // Parry can be had singly.
  UseOnly({Slot("Parry", "Parry"), {0, "Summon", "Summon", AssetRef<AnimationClipAsset>("Hero")}});
  CharacterAnimator& body = Body();
  body.Play({.Animation = "Parry", .CrossFade = 0});
  // An empty answer stands for a batch that brought nothing.
  Requests.at(0).Answer.TrySet({});
  EXPECT_EQ(body.Animator().Current(0).ShortName.Text(), "Parry");

  const auto summon = body.PlayLocked("Summon");
  const Task<bool> shot = summon->WaitForEvent("Shoot");
  Requests.at(1).Answer.TrySet({});
  EXPECT_FALSE(Finish(shot));
  EXPECT_FALSE(Finish(summon->WaitForExit()));
  // The failed request was a locked one. If its lock stayed, the layer would take no ordinary
  // request any more.
  EXPECT_FALSE(body.IsLocked() || Clips->IsLoaded("Summon"));
  EXPECT_NE(TakeErrors().back().find("No animation clip behind 'Summon'"), std::string::npos);
}

TEST_F(LazyClips, StatesWithOneLabelChooseFirstAndTheOthersTakeTheSmallest) {
  UseOnly({Slot("B", "Parry", {"y", "x"}), Slot("A", "Summon", {"x"}), Slot("C", "Stun", {"y", "z"}), Slot("D", "Fall"),
           Slot("E", "Run", {"v", "u"})});
  // A has only x, so x is taken first and covers B too. For C, z carries one state and y two, so z
  // wins. E takes u, though v carries just as many. D has no label and adds none, and the repeated
  // A changes nothing.
  EXPECT_EQ(Clips->LabelsCovering({"B", "C", "A", "D", "E", "A"}), (Lazy::Names{"x", "z", "u"}));
}

TEST_F(LazyClips, ThePreloaderWaitsForTheSceneAndTheWorldAndTakesTheCoreAlone) {
  const CompletionSource<> startLoads(nullptr);
  bool isStreaming = true;
  const Callback<bool()> busy{Clips.Get(), [&] { return isStreaming; }};
  const auto preload = std::make_unique<HeroAnimationPreload>(Clips, startLoads.Task(), busy);
  preload->Collect({.WarfareMastery = true}, {});
  Step(0.1);
  // The start signal alone isn't enough: as long as streaming is reported, no request may go out.
  startLoads.TrySet();
  Step(0.1);
  EXPECT_TRUE(Requests.empty());

  isStreaming = false;
  Step(0.1);
  ASSERT_EQ(Requests.size(), 1u);
  EXPECT_EQ(Requests[0].Keys, std::vector<std::string>{"hero-core"});
  // The core goes out by itself, and only its arrival releases the other labels, together in one
  // request.
  Deliver(0);
  EXPECT_EQ(Requests.at(1).Keys, (std::vector<std::string>{"interactions", "basic-movement", "hero-warfare"}));
  EXPECT_FALSE(preload->IsIdle());
  Deliver(1);
  EXPECT_TRUE(preload->IsIdle());
}

struct Rung : Component, INeedsHeroAnimationsNearby {
  std::string_view HeroAnimationLabel() const override { return LadderLabel.Text(); }
};

TEST_F(LazyClips, ALabelNearbyIsAskedForOnceNeverWhileBusyAndAgainAfterAFailure) {
  // Two rungs ask for the same label, which must still lead to one request.
  for (int i = 0; i < 2; ++i) Create("rung").Add<Rung>().Object().Add<BoxCollider>();
  bool isBusy = true;
  const auto nearby =
      Make<HeroAnimationsNearby>(Clips, std::array{LadderLabel}, Callback<bool()>{Clips.Get(), [&] { return isBusy; }});
  const Task<> watch = nearby->WatchAsync(&Create("hero").Tf(), Wait::NextFrame());
  Step(1.5);
  EXPECT_TRUE(Requests.empty());

  isBusy = false;
  Step(1);
  Requests.at(0).Answer.TrySet({});
  // One second before the pause is over there must be no second request. The next step ends 1.1 s
  // after it, and by then the label has been asked for again.
  Step(HeroAnimationsNearby::RetryAfter - 1);
  EXPECT_EQ(Requests.size(), 1u);
  Step(2.1);
  Deliver(1);
  // The watch ends by itself once its only label is loaded.
  Finish(watch, 2);
}
}  // namespace
