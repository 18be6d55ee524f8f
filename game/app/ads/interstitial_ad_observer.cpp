#include "game/app/ads/interstitial_ad_observer.hpp"

#include "engine/core/application.hpp"
#include "engine/core/log.hpp"
#include "engine/core/task_groups.hpp"
#include "game/app/gameplay/game_exit.hpp"
#include "game/app/gameplay/gameplay.hpp"
#include "game/app/shaders/shader_warmup.hpp"
#include "game/platform/ads/ad_providers.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/loading/i_loading_screen.hpp"

InterstitialAdObserver::InterstitialAdObserver(ILoadingScreen& loadingScreen, IRewardedAdProvider& rewarded,
                                               Ref<IInterstitialAdProvider> interstitial)
    : _loadingScreen(&loadingScreen), _interstitialAd(interstitial) {
  StartCooldown();
  rewarded.Opened.Add(this, &InterstitialAdObserver::StartCooldown);
  rewarded.Closed.Add(this, &InterstitialAdObserver::StartCooldown);
  rewarded.Rewarded.Add(this, [this](const AdReward&) { StartCooldown(); });
  if (!interstitial) return;
  loadingScreen.Begins.Add(this, &InterstitialAdObserver::OnLoadingScreenBegins);
  loadingScreen.Drained.Add(this, &InterstitialAdObserver::OnLoadingScreenDrained);
}

void InterstitialAdObserver::StartCooldown() { _noAdsUntil = Time::Now(Clock::Unscaled) + CooldownSeconds; }

bool InterstitialAdObserver::CanShowNow() const {
  return !Application::Quits && _gameplayStartedBeforeCycle && Facade::Storage &&
         Time::Now(Clock::Unscaled) >= _noAdsUntil && !_loadingScreen->HasObserved(GameExit::ExitToMenuLoadingName) &&
         !_loadingScreen->HasObserved(ShaderWarmup::LoadingName) && _interstitialAd->CanShowAd();
}

void InterstitialAdObserver::OnLoadingScreenBegins(ILoadingScreen&) {
  _shownThisCycle = false;
  _gameplayStartedBeforeCycle = Gameplay::GameplayStartedThisSession;
  if (CanShowNow()) _interstitialAd->LoadAd().Detach();
}

void InterstitialAdObserver::OnLoadingScreenDrained(ILoadingScreen& screen) {
  if (_shownThisCycle || !CanShowNow()) return;
  _shownThisCycle = true;
  screen.Observe(ShowAsync(), "ad");
}

Task<> InterstitialAdObserver::ShowAsync() {  // the loading screen logs its errors
  if (!co_await AnsweredWithin(_interstitialAd->ShowAd(), ShowTimeoutSeconds, Clock::Unscaled))
    Log::Error("[interstitial] show timed out, releasing the loading screen");
  StartCooldown();
}
