// Shows a full-screen ad only where it interrupts nothing: during a loading screen, once play has begun, and some time
// after the last ad.
#pragma once
#include <string_view>

#include "engine/core/task.hpp"

class IInterstitialAdProvider;
class ILoadingScreen;
class IRewardedAdProvider;

class InterstitialAdObserver : public Entity {
 public:
  static constexpr double ShowTimeoutSeconds = 90, AdCooldownSeconds = 120;

  InterstitialAdObserver(ILoadingScreen& loadingScreen, IRewardedAdProvider& rewarded,
                         Ref<IInterstitialAdProvider> interstitial);

  double CooldownSeconds = AdCooldownSeconds;
  void StartCooldown();
  void ResetCooldown() { _noAdsUntil = 0; }

 private:
  bool CanShowNow() const;
  void OnLoadingScreenBegins(ILoadingScreen&);
  void OnLoadingScreenDrained(ILoadingScreen& screen);
  Task<> ShowAsync();

  Ref<ILoadingScreen> _loadingScreen;
  Ref<IInterstitialAdProvider> _interstitialAd;
  double _noAdsUntil = 0;
  bool _gameplayStartedBeforeCycle = false, _shownThisCycle = false;
};
