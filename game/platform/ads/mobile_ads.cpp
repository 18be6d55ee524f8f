#include "game/platform/ads/mobile_ads.hpp"

#include "engine/core/log.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/platform/attribution.hpp"
#include "game/services/facade.hpp"

static const Setting<std::string> RewardedUnit{"rewarded-ad-unit", "rewarded", "id of the rewarded ads at the network"};

Task<> AdsNetworkInitializer_AdMob::Start() {
  Log::Info("[Ads] starting the network...");
  co_await _client->Start();
  Log::Info("[Ads] the network has started.");
}

MobileRewardedAdProvider_AdMob::MobileRewardedAdProvider_AdMob(PlatformHost& host)
    : AdId(host.Settings[RewardedUnit]), _client(host.Ads.get()) {
  _client->News->Add(this, &MobileRewardedAdProvider_AdMob::OnNews);
}

Task<> MobileRewardedAdProvider_AdMob::LoadAd() {
  if (int old = std::exchange(_rewardedAd, {}).Id) _client->Drop(old);
  _delayedAdLoadingSource.Cancel();
  _delayedAdLoadingSource = CancelSource::Linked(this);

  Log::Info("Loading the rewarded ad.");
  LoadedAd ad = co_await _client->Load(AdId);
  if (!ad.Id) {
    Log::Error("Rewarded ad failed to load an ad with error : {}", ad.Error);
    LoadAdDelayed(_delayedAdLoadingSource).Detach();
    co_return;
  }
  Log::Info("Rewarded ad loaded with response : {}", ad.ResponseId);
  _rewardedAd = ad;
  AdLoaded.RaiseGuarded();
}

Task<> MobileRewardedAdProvider_AdMob::LoadAdDelayed(CancelToken token) {
  co_await Wait::Seconds(DelayToLoadAdIfFailed, token, Clock::Real);
  co_await LoadAd();
}

Task<AdReward> MobileRewardedAdProvider_AdMob::ShowAd() {
  if (!CanShowAd()) throw std::runtime_error("Can not show ad");
  if (_completer) _completer->TryCancel();
  Task<AdReward> shown = _completer.emplace(this).Task();
  _receivedReward.reset();
  _client->Show(_rewardedAd.Id);

  AdReward reward = co_await shown;
  Rewarded.RaiseGuarded(reward);
  co_return reward;
}

void MobileRewardedAdProvider_AdMob::EndShow(const char* whyWithoutReward) {
  LoadAd().Detach();
  auto reward = std::exchange(_receivedReward, std::nullopt);
  auto completer = std::exchange(_completer, std::nullopt);
  if (!completer) return;
  if (reward)
    completer->TrySet(*reward);
  else
    completer->TryFail(std::make_exception_ptr(std::runtime_error(whyWithoutReward)));
}

void MobileRewardedAdProvider_AdMob::OnNews(const AdNews& news) {
  switch (news.What) {
    case AdNews::Paid:
      Log::Info("Rewarded ad paid {} {}", float(news.Revenue.Micros) / 1e6f, news.Revenue.Currency);
      Facade::MmpProvider().TrackAdRevenue(AdId, _rewardedAd, news.Revenue);
      return;
    case AdNews::Impression:
      Log::Info("Rewarded ad recorded an impression.");
      Facade::MmpProvider().TrackEvent("rewarded_watched");
      return;
    case AdNews::Clicked: Log::Info("Rewarded ad was clicked."); return;
    case AdNews::Opened:
      Log::Info("Rewarded ad full screen content opened.");
      _isOpen = true;
      Opened.RaiseGuarded();
      return;
    case AdNews::Rewarded:
      Log::Info("Rewarded ad rewarded the user. Type: {}, amount: {}.", news.Reward.Type, news.Reward.Amount);
      _receivedReward = news.Reward;
      return;
    case AdNews::Closed:
      Log::Info("Rewarded ad full screen content closed.");
      EndShow("closed without reward");
      _isOpen = false;
      Closed.RaiseGuarded();
      return;
    case AdNews::FailedToOpen:
      Log::Error("Rewarded ad failed to open full screen content with error : {}", news.Error);
      EndShow("failed to open");
      if (std::exchange(_isOpen, false)) Closed.RaiseGuarded();  // the game has been paused since Opened
      return;
  }
}
