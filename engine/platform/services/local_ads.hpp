// A stand-in for an ad network that shows nothing: a setting decides how each ad ends.
#pragma once
#include "engine/platform/platform_settings.hpp"
#include "engine/platform/services/ads.hpp"

// The setting "ads": watched, closed-early, no-fill or fails-to-open.
class LocalAds : public AdsClient {
 public:
  explicit LocalAds(const PlatformSettings& settings);
  Task<> Start() override;
  Task<LoadedAd> Load(std::string unit) override;
  bool CanShow(int ad) const override { return ad && ad == _loaded; }
  void Show(int ad) override;
  void Drop(int ad) override;

 private:
  Task<> Play(int ad);

  std::string _fate;
  int _loaded = 0, _count = 0;
};

// The setting "consent": not-required, granted, refused or error.
class LocalConsent : public ConsentClient {
 public:
  explicit LocalConsent(const PlatformSettings& settings);
  Task<std::string> Update() override;
  bool MayTrack() const override { return _answer == "not-required" || _answer == "granted"; }

 private:
  std::string _answer;
};
