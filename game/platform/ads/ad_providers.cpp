#include "game/platform/ads/ad_providers.hpp"

#include "engine/core/log.hpp"
#include "engine/core/wait.hpp"

Task<> DummyInterstitialAdProvider::LoadAd() {
  Log::Info("Loading Dummy interstitial AD");
  co_await Wait::NextFrame(this);
}

Task<> DummyInterstitialAdProvider::ShowAd() {
  Opened.RaiseGuarded();
  Log::Info("Showing Dummy interstitial AD");
  co_await Wait::Seconds(1, this, Clock::Real);
  Closed.RaiseGuarded();
}
