#include "engine/platform/services/local_ads.hpp"

#include "engine/core/wait.hpp"

namespace {
const Setting<std::string> Ads{"ads", "watched", "what becomes of the local ads",
                               "watched|closed-early|no-fill|fails-to-open"};
const Setting<std::string> Consent{"consent", "not-required", "the player's consent to ads and tracking",
                                   "not-required|granted|refused|error"};
}  // namespace

LocalAds::LocalAds(const PlatformSettings& settings) : _fate(settings[Ads]) {}

Task<> LocalAds::Start() { co_await Wait::Seconds(1, this, Clock::Unscaled); }

Task<LoadedAd> LocalAds::Load(std::string) {
  co_await Wait::Seconds(0.5, this, Clock::Unscaled);
  if (_fate == "no-fill") co_return {.Error = "no fill"};
  _loaded = ++_count;
  co_return {.Id = _loaded, .ResponseId = "local", .Adapter = "local"};
}

void LocalAds::Show(int ad) {
  if (CanShow(ad)) Play(ad).Detach();
}

void LocalAds::Drop(int ad) {
  if (CanShow(ad)) _loaded = 0;
}

Task<> LocalAds::Play(int ad) {
  _loaded = 0;
  if (_fate == "fails-to-open") {
    News.Post({ad, AdNews::FailedToOpen, {}, {}, "the local ad doesn't open"});
    co_return;
  }
  News.Post({ad, AdNews::Opened});
  News.Post({ad, AdNews::Impression});
  News.Post({ad, AdNews::Paid, {}, {1000, "USD", "Estimated"}});
  co_await Wait::Seconds(1, this, Clock::Unscaled);
  if (_fate == "watched") News.Post({ad, AdNews::Rewarded, {"local", 1}});
  News.Post({ad, AdNews::Closed});
}

LocalConsent::LocalConsent(const PlatformSettings& settings) : _answer(settings[Consent]) {}

Task<std::string> LocalConsent::Update() { co_return _answer == "error" ? "the local consent service fails" : ""; }
