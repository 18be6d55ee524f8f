// The ads network, and its rewarded ads: one is kept loaded at a time.
#pragma once
#include <optional>

#include "engine/core/completion_source.hpp"
#include "game/platform/ads/ad_providers.hpp"

struct PlatformHost;

class AdsNetworkInitializer_AdMob : public IAdsNetworkInitializer {
 public:
  explicit AdsNetworkInitializer_AdMob(Ref<AdsClient> client) : _client(client) {}
  Task<> Initialize() override { return _started ? _started : _started = Start(); }

 private:
  Task<> Start();
  Ref<AdsClient> _client;
  Task<> _started;
};

class MobileRewardedAdProvider_AdMob : public IRewardedAdProvider {
 public:
  static constexpr double DelayToLoadAdIfFailed = 60;  // seconds

  explicit MobileRewardedAdProvider_AdMob(PlatformHost& host);
  const std::string AdId;

  bool CanShowAd() const override { return _rewardedAd.Id && _client->CanShow(_rewardedAd.Id); }
  Task<> LoadAd() override;
  Task<AdReward> ShowAd() override;

 private:
  Task<> LoadAdDelayed(CancelToken token);
  void OnNews(const AdNews& news);
  void EndShow(const char* whyWithoutReward);

  Ref<AdsClient> _client;
  LoadedAd _rewardedAd;
  bool _isOpen = false;
  CancelSource _delayedAdLoadingSource;
  std::optional<AdReward> _receivedReward;  // given when the ad closes
  std::optional<CompletionSource<AdReward>> _completer;
};
