// These stand in for an ads network that isn't there. Most log what they would do, and none ever fails.
#pragma once
#include "game/platform/ads/ad_providers.hpp"

class DummyAdsNetworkInitializer : public IAdsNetworkInitializer {
 public:
  Task<> Initialize() override;
};

// Gives the reward without showing an ad, so that no player loses it.
class DummyRewardedAdProvider : public IRewardedAdProvider {
 public:
  bool HasAd = true;
  bool CanShowAd() const override { return HasAd; }
  Task<> LoadAd() override;
  Task<AdReward> ShowAd() override;
};

// This edition shows no interstitials: there are none unless a test sets HasAd.
class DummyInterstitialAdProvider : public IInterstitialAdProvider {
 public:
  bool HasAd = false;
  bool CanShowAd() const override { return HasAd; }
  Task<> LoadAd() override;
  Task<> ShowAd() override;
};

class DummyBannerAdProvider : public IBannerAdProvider {
 public:
  bool CanShowAd() const override { return true; }
  Task<> LoadAd() override;
  void Show() override;
  void Hide() override;
  Vec2Int BannerSize() const override { return {320, 50}; }
};

class DummyAppOpenAdProvider : public IAppOpenAdProvider {
 public:
  bool CanShowAd() const override { return true; }
  Task<> LoadAd() override { co_return; }
  Task<> ShowAd() override { co_return; }
};
