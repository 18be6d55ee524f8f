// Ads as the game sees them: full-screen ads and banners.
#pragma once
#include "engine/core/event.hpp"
#include "engine/math/vector.hpp"
#include "engine/platform/services/ads.hpp"

class IAdsNetworkInitializer : public Entity {
 public:
  virtual Task<> Initialize() = 0;  // starts the network once; the task may never end
};

class IAdProvider : public Entity {
 public:
  virtual bool CanShowAd() const = 0;
  virtual Task<> LoadAd() = 0;  // doesn't fail if there is no ad to load

  Event<> AdLoaded, Opened, Closed;
};

class IRewardedAdProvider : public IAdProvider {
 public:
  virtual Task<AdReward> ShowAd() = 0;  // fails unless it was watched to its end
  Event<const AdReward&> Rewarded;
};

class IInterstitialAdProvider : public IAdProvider {
 public:
  virtual Task<> ShowAd() = 0;  // until it is closed
};

class IBannerAdProvider : public IAdProvider {
 public:
  virtual void Show() = 0;
  virtual void Hide() = 0;
  virtual Vec2Int BannerSize() const = 0;
};

class IAppOpenAdProvider : public IAdProvider {
 public:
  virtual Task<> ShowAd() = 0;
  Event<> AppBringsToForegroundAndAdAvailable;
};
