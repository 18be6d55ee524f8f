#include "game/ui/kit/loading/loading_screen.hpp"

#include "game/core/pause_stack.hpp"
#include "game/ui/kit/loading/loading_screen_tooltip_data.hpp"
#include "game/ui/kit/loading/model_preview.hpp"
#include "tests/game/ui/kit/kit_test.hpp"

namespace {
class Loading : public KitTest {
 protected:
  void SetUp() override {
    KitTest::SetUp();
    Ear = &Create("ear");
    auto hear = [&](Event<ILoadingScreen&>& event, const char* word) {
      event.Add(Ear.Get(), [this, word](ILoadingScreen&) { Heard += word; });
    };
    hear(Screen().Begins, "begins ");
    hear(Screen().FullFaded, "covers ");
    hear(Screen().Drained, "drained ");
    hear(Screen().Completed, "completed ");
    hear(Screen().FullHided, "gone ");
  }
  static ILoadingScreen& Screen() { return *Facade::LoadingScreen; }

  Ref<SceneObject> Ear;
  std::string Heard;
};
}  // namespace

TEST_F(Loading, StaysUntilAllHasEndedAlsoInAPausedGame) {
  PauseStack::Pause("test");
  const CompletionSource<> first(Ear.Get()), second(Ear.Get());
  Screen().Observe(WhenAll({}), "done already");
  EXPECT_EQ(Heard, "");

  Screen().Observe(first.Task(), "loading");
  Screen().Queue({Ear.Get(),
                  [&] {
                    Heard += "started ";
                    return second.Task();
                  }},
                 "teleporting");
  EXPECT_FALSE(Screen().IsObserving("teleporting"));
  Step(1);
  EXPECT_EQ(Heard, "begins covers started ");

  first.TryFail(std::make_exception_ptr(std::runtime_error("lost")));
  Step(0.1);
  EXPECT_FALSE(Screen().IsObserving("loading"));
  EXPECT_EQ(Ui.Read("namesHolder/namePrefab"), "teleporting");
  second.TrySet();
  Step(1);
  EXPECT_EQ(Heard, "begins covers started drained completed gone ");
  EXPECT_EQ(TakeErrors().size(), 1u);
  EXPECT_TRUE(Screen().HasObserved("loading") && Screen().IsFullHided() && !Screen().IsInProcess());
}

TEST_F(Loading, WorkThatComesLateKeepsItUp) {
  auto moment = [] { return Task<>(Wait::Seconds(0.5)); };
  Screen().Drained.Add(Ear.Get(), [&](ILoadingScreen& screen) {
    if (!screen.HasObserved("ad")) screen.Observe(moment(), "ad");
  });
  Screen().Observe(moment(), "loading");
  ASSERT_TRUE(StepUntil([] { return !Screen().IsInProcess(); }));
  EXPECT_EQ(std::exchange(Heard, ""), "begins covers drained drained completed ");

  Step(0.1);  // the screen is fading out
  Screen().Queue([]() -> Task<> { throw std::runtime_error("no start"); }, "broken");
  Step(2);
  EXPECT_EQ(Heard, "begins covers drained drained completed gone ");
  EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(Loading, TipsChangeAndSuitTheDevice) {
  InputDeviceChangeHandler::SetCurrentDebugInputType(InputDeviceChangeHandler::DebugInputType::Gamepad);
  const CompletionSource<> work(Ear.Get());
  Screen().Observe(work.Task(), "loading");
  std::set<std::string> seen;
  for (int frame = 0; frame < 60 * 15 * 10; ++frame) {
    FrameLoop::Step(0.1);
    if (frame % 150 == 0) seen.insert(Ui.Read("words/label"));
  }
  EXPECT_GT(seen.size(), 4u);
  EXPECT_FALSE(seen.contains(LocString("Tips", "stick").Resolve()));
  EXPECT_FALSE(seen.contains(LocString("Tips", "back-keys").Resolve()));

  const auto stage = Scenes::Lasting().Roots().back()->Find<ModelPreview>();
  EXPECT_TRUE(stage->HasModel() && stage->IsVisible());
  work.TrySet();
  Step(1);
  EXPECT_FALSE(stage);
}
