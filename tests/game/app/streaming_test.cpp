#include "engine/data/data_reader.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "game/app/streaming/world_streaming_trigger.hpp"
#include "game/content/content_packs.hpp"
#include "game/core/activation_stack.hpp"
#include "game/core/pause_stack.hpp"
#include "game/player/player.hpp"
#include "tests/game/support/game_test.hpp"

namespace {
const AssetReferenceScene Near("EmptyScene"), Far("Interface");  // small scenes; Volume names them, too

struct Streaming : GameTest {
  void SetUp() override {
    GameTest::SetUp();
    Scenes::Loaded.Add(Facade::Storage.Get(), [this](Scene&, bool) { ++Loads; });
  }
  static bool IsThere(const AssetReferenceScene& scene) { return bool(Scenes::Find(scene.Key())); }
  static bool IsThereAfter(double seconds, const AssetReferenceScene& scene = Near) {
    Step(seconds);
    return IsThere(scene);
  }

  static WorldStreamingTrigger& Volume() {  // 1 m wide, around the origin
    SceneObject& object = Create("volume");
    object.Add<BoxCollider>().SetTrigger(true);
    auto& trigger = object.Add<WorldStreamingTrigger>();
    JsonDocument fields(R"({"mainScene": "EmptyScene", "additionalScenes": ["Interface"], "log": "Test"})");
    DataReader reader("volume");
    reader.ReadFields(&trigger, fields.Root(), trigger.DescribedFields());
    return trigger;
  }
  static Collider& HeroCollider() { return Spawn("Hero", {50, 0, 0}).Find<Player>()->Collider(); }

  int Loads = 0;
};
}  // namespace

TEST_F(Streaming, ASceneStaysWhileAnybodyHoldsIt) {
  Finish(WorldStreamer::Release(Near));  // nobody holds it, so this changes nothing
  WorldStreamer::Acquire(Near).Detach();
  EXPECT_TRUE(WorldStreamer::IsLoading());
  EXPECT_TRUE(WorldStreamer::Acquire(Near).Done());
  Finish(WorldStreamer::WaitForLoading());
  EXPECT_EQ(WorldStreamer::FindLoaded(Scenes::Find(Near.Key())), Near);
  EXPECT_FALSE(WorldStreamer::FindLoaded(&Scenes::Active()));

  Finish(WorldStreamer::Release(Near));
  EXPECT_TRUE(IsThere(Near));
  Finish(WorldStreamer::Release(Near));
  EXPECT_FALSE(IsThere(Near));
  EXPECT_EQ(Loads, 1);
}

TEST_F(Streaming, ADelayedUnloadWaitsInGameTimeAndCanBeCalledOff) {
  Finish(WorldStreamer::Acquire(Near));
  WorldStreamer::ReleaseDelayed(Near).Detach();
  Step(4);
  EXPECT_TRUE(WorldStreamer::IsStreaming());
  Finish(WorldStreamer::Acquire(Near));
  EXPECT_TRUE(IsThereAfter(6));
  EXPECT_FALSE(WorldStreamer::IsStreaming());

  WorldStreamer::ReleaseDelayed(Near).Detach();
  WorldStreamer::Release(Near).Detach();  // doesn't shorten the delay
  PauseStack::Pause("test");
  EXPECT_TRUE(IsThereAfter(6));
  PauseStack::TryUnpause("test");
  EXPECT_TRUE(IsThereAfter(4.8));
  EXPECT_FALSE(IsThereAfter(0.4));
  EXPECT_EQ(Loads, 1);
}

TEST_F(Streaming, ALoadThatFailsIsToldAndTriedAgain) {
  const AssetReferenceScene missing("Atlantis");
  EXPECT_THROW(Finish(WorldStreamer::Acquire(missing)), std::runtime_error);
  EXPECT_THROW(Finish(WorldStreamer::Acquire(missing)), std::runtime_error);
  EXPECT_FALSE(WorldStreamer::IsStreaming());
}

TEST_F(Streaming, HandlersGiveBackOnceAndNothingAfterAReset) {
  using Handler = WorldStreamer::SceneHandler;
  const auto one = Finish(WorldStreamer::AcquireHandler(Near)), two = Finish(WorldStreamer::AcquireHandler(Near));
  EXPECT_EQ(Handler::Combine({nullptr, one}), one);
  Finish(WorldStreamer::Acquire(Near));
  const auto all = Handler::Combine({Handler::Combine({one, two}), one});
  Finish(all->Release());
  Finish(one->Release());
  EXPECT_TRUE(IsThere(Near));
  EXPECT_FALSE(Handler::Combine({all, one, two}));
  Finish(WorldStreamer::Release(Near));
  EXPECT_FALSE(IsThere(Near));

  const auto stale = Finish(WorldStreamer::AcquireHandler(Near));
  Finish(WorldStreamer::WaitForCompletionAndClearAsync());
  Scenes::Create("Again", true);
  Finish(WorldStreamer::Acquire(Near));
  Finish(stale->Release());
  EXPECT_TRUE(IsThereAfter(0.1));
}

TEST_F(Streaming, WhatWentWithTheOldWorldIsLoadedAgain) {
  Finish(WorldStreamer::WaitForCompletionAndClearAsync());
  Finish(WorldStreamer::Acquire(Near));  // the hero crosses a border while the next scene is being read
  Scenes::Create("next", true);
  ASSERT_FALSE(IsThere(Near));
  Finish(WorldStreamer::Acquire(Near));
  EXPECT_TRUE(IsThere(Near));
}

TEST_F(Streaming, TheStacksHoldASceneOnceAndTouchNoOtherHold) {
  WorldStreamer::GetActivator(Near).Activate();
  EXPECT_TRUE(IsThereAfter(0.2));
  WorldStreamer::GetHider(Near).Activate();
  EXPECT_FALSE(IsThereAfter(0.2));

  Finish(WorldStreamer::Acquire(Near));  // the hero stands in this scene
  WorldStreamer::GetActivator(Near).TryDeactivate();
  WorldStreamer::GetHider(Near).TryDeactivate();
  EXPECT_TRUE(IsThereAfter(0.2));
}

TEST_F(Streaming, ASceneWhosePackComesLaterIsLoadedIfItIsStillWanted) {
  struct LatePacks : DummyContentPacks {
    bool HasArrived = false;
    bool CanLoad(std::string_view) const override { return HasArrived; }
  } packs;
  Facade::ContentPacks = &packs;
  EXPECT_TRUE(WorldStreamer::Acquire(Near).Done());
  Finish(WorldStreamer::Acquire(Far));
  Finish(WorldStreamer::Release(Far));
  EXPECT_FALSE(IsThereAfter(0.2));

  packs.HasArrived = true;
  packs.StatusChanged.Raise({"far"});
  EXPECT_TRUE(IsThereAfter(0.2));
  EXPECT_FALSE(IsThere(Far));
}

TEST_F(Streaming, TriggersAnswerForPlaces) {
  Volume();
  EXPECT_FALSE(Finish(WorldStreamingTrigger::AcquireHandlers(Vec3{0, -50, 0})));
  EXPECT_FALSE(Finish(WorldStreamingTrigger::AcquireHandlers(Bounds::Around({3, 0, 0}, Vec3::One * 4))));
  for (auto acquisition : {WorldStreamingTrigger::AcquireHandlers(Vec3{0.4f, 0, 0}),
                           WorldStreamingTrigger::AcquireHandlers(Vec3{0, -50, 0}, true),
                           WorldStreamingTrigger::AcquireHandlers(Bounds::Around({2, 0, 0}, Vec3::One * 4))}) {
    const auto handler = Finish(acquisition);
    ASSERT_TRUE(handler);
    EXPECT_TRUE(IsThere(Near) && IsThere(Far));
    Finish(handler->Release());
  }
  EXPECT_FALSE(IsThere(Near) || IsThere(Far));
}

TEST_F(Streaming, AHeroWhoTurnsRoundLeavesNothingHeldAndLosesNothing) {
  WorldStreamingTrigger& trigger = Volume();
  Collider& hero = HeroCollider();
  for (int frames : {0, 1, 3, 60, 6 * 60}) {  // at different moments of loading and unloading
    trigger.OnTriggerEnter(hero);
    Step(frames * Frame);
    trigger.OnTriggerExit(hero);
    Step(frames * Frame);
  }
  trigger.OnTriggerEnter(hero);
  trigger.OnTriggerEnter(hero);  // the hero's second collider
  EXPECT_TRUE(IsThereAfter(12) && IsThere(Far));
  trigger.OnTriggerExit(hero);
  EXPECT_FALSE(IsThereAfter(6, Far));
  EXPECT_TRUE(IsThere(Near));  // the main scene is released last, since the others stand on its ground
  EXPECT_FALSE(IsThereAfter(5));
}
