#include "game/platform/ads/dummy_ads.hpp"

#include "engine/core/log.hpp"
#include "engine/core/wait.hpp"

static constexpr double StartSeconds = 1, AdSeconds = 1;

Task<> DummyAdsNetworkInitializer::Initialize() { return Wait::Seconds(StartSeconds, this, Clock::Unscaled); }

Task<> DummyRewardedAdProvider::LoadAd() {
  Log::Info("Loading Dummy rewarded AD");
  return Wait::NextFrame(this);
}

Task<AdReward> DummyRewardedAdProvider::ShowAd() {
  Opened.RaiseGuarded();
  Log::Info("Showing Dummy rewarded AD");
  co_await Wait::Seconds(AdSeconds, this, Clock::Real);
  const AdReward reward;
  Rewarded.RaiseGuarded(reward);
  Closed.RaiseGuarded();
  co_return reward;
}

Task<> DummyInterstitialAdProvider::LoadAd() {
  Log::Info("Loading Dummy interstitial AD");
  return Wait::NextFrame(this);
}

Task<> DummyInterstitialAdProvider::ShowAd() {
  Opened.RaiseGuarded();
  Log::Info("Showing Dummy interstitial AD");
  co_await Wait::Seconds(AdSeconds, this, Clock::Real);
  Closed.RaiseGuarded();
}

Task<> DummyBannerAdProvider::LoadAd() {
  Log::Info("Loading Dummy banner AD");
  return Wait::NextFrame(this);
}

void DummyBannerAdProvider::Show() { Log::Info("Show Dummy banner AD"); }
void DummyBannerAdProvider::Hide() { Log::Info("Hide Dummy banner AD"); }
