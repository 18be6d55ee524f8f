// What ads and windows do to the game around them.
#include "engine/camera/camera.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_driver.hpp"
#include "game/app/gameplay/gameplay.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/platform/ads/dummy_ads.hpp"
#include "game/ui/kit/loading/i_loading_screen.hpp"
#include "game/ui/kit/windows/window_base.hpp"
#include "game/ui/kit/windows/window_handlers.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "tests/game/support/game_test.hpp"

class Window_ReceivedItem;

using Ads = GameTest;

TEST_F(Ads, ARewardedOnePausesAndSilencesTheGameAndIsReplaced) {
  IRewardedAdProvider& ads = *Facade::RewardedAdProvider;
  // Nothing is loaded yet, so the task fails instead of waiting for an ad.
  EXPECT_THROW(ads.ShowAd().Result(), std::runtime_error);
  Finish(ads.LoadAd());
  const auto shown = ads.ShowAd();
  Step(0.3);
  EXPECT_EQ(Time::Scale(), 0);
  EXPECT_TRUE(SoundManager::Instance->ChannelMaster.Muter.IsActive());

  EXPECT_EQ(Finish(shown).Amount, 1);
  EXPECT_EQ(Time::Scale(), 1);
  EXPECT_FALSE(SoundManager::Instance->ChannelMaster.Muter.IsActive());
  // LoadAd isn't called again here: the provider has to fetch the next ad by itself after one was
  // shown.
  EXPECT_TRUE(StepUntil([&] { return ads.CanShowAd(); }));
}

TEST_F(Ads, AnInterstitialComesOnlyBehindALoadingScreenOfPlayAndSeldom) {
  Facade::InterstitialAdProvider.As<DummyInterstitialAdProvider>()->HasAd = true;
  // Covers a one-second wait with a loading screen of the given name, and tells whether an ad was
  // observed on that screen within six seconds.
  auto showsOne = [](std::string name) {
    ILoadingScreen& screen = *Facade::LoadingScreen;
    screen.Observe(Wait::Seconds(1, {}, Clock::Unscaled), name);
    Step(6);
    return screen.HasObserved("ad");
  };
  auto passTwoMinutes = [] { FrameLoop::Step(120); };

  Gameplay::GameplayStartedThisSession = true;
  // The name is right and play has started, but too little time has passed; the same call succeeds
  // further down.
  EXPECT_FALSE(showsOne("loading"));
  passTwoMinutes();
  // Now the time would do, but neither of these two names stands for a way into play. Both come
  // before the successful call, which starts the waiting time anew.
  EXPECT_FALSE(showsOne("exit to menu"));
  EXPECT_FALSE(showsOne("preparing shaders"));
  EXPECT_TRUE(showsOne("loading"));
  EXPECT_FALSE(showsOne("loading"));
  passTwoMinutes();
  // Time and name are right again, so the refusal below can only come from this flag.
  Gameplay::GameplayStartedThisSession = false;
  EXPECT_FALSE(showsOne("loading"));
}

using WindowsInTheGame = GameTest;

TEST_F(WindowsInTheGame, AFullOneHidesWhatIsBelowAndBackClosesTheTopmost) {
  Camera& camera = Create("camera").Add<Camera>();
  camera.IsMain = true;
  // A mask of two layers rather than all, so that the last check can tell a restored mask from a
  // default one.
  const LayerMask world = camera.CullingMask = Layers::Mask({"Default", "enemy"});
  auto open = [](IWindowHandler handler) {
    const auto window = WindowManager::OpenWindow(TWindowHandlerWrapper(handler));
    Step(1);
    return window;
  };

  // The declarators are evaluated from left to right, so `lower` is opened first and lies beneath
  // `upper`.
  const auto lower = open(WindowOf<Window_ReceivedItem>), upper = open(WindowOf<Window_ReceivedItem>);
  EXPECT_EQ(camera.CullingMask, Layers::Mask({"UI"}));
  EXPECT_FALSE(lower->Canvas().Enabled());
  EXPECT_EQ(SoundManager::Instance->CurrentSnapshot(), SoundManager::Instance->PauseSnapshot);
  // This one is a popup: unlike a full window it leaves the canvas beneath it enabled.
  open(WindowHandlers::ExitToMenuConfirmation);
  EXPECT_TRUE(upper->Canvas().Enabled());

  UiDriver ui;
  const auto above = open(WindowOf<Window_ReceivedItem>);
  EXPECT_FALSE(upper->Canvas().Enabled());
  ui.Press(Key::Escape);
  Step(1);
  // The handle turns false once its window is gone.
  EXPECT_FALSE(above);
  EXPECT_TRUE(upper->Canvas().Enabled());  // visible behind the popup, as before
  EXPECT_FALSE(lower->Canvas().Enabled());

  // Closes the popup. The two windows left are then closed by other means of going back, Select on
  // the gamepad and Tab.
  ui.Press(Key::Escape);
  Step(1);
  ui.Press(PadControl::Select);
  Step(1);
  EXPECT_FALSE(upper);
  EXPECT_TRUE(lower->Canvas().Enabled());
  ui.Press(Key::Tab);
  Step(1);
  EXPECT_EQ(camera.CullingMask, world);
  EXPECT_EQ(SoundManager::Instance->CurrentSnapshot(), SoundManager::Instance->DefaultSnapshot);
}
