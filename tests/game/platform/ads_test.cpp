// Whatever an ads network does, only a watched ad brings a reward, and the game runs on afterwards. Without a network,
// the reward comes without an ad.
#include <gmock/gmock.h>

#include "game/platform/ads/dummy_ads.hpp"
#include "tests/game/support/game_test.hpp"
#include "tests/support/scripted_clients.hpp"

namespace {
struct RewardedAds : GameTest {
  void PrepareHost(PlatformHost& host) override {
    auto network = std::make_unique<ScriptedAds>();
    Network = network.get();
    host.Ads = std::move(network);
  }
  void Load(LoadedAd answer) {
    Network->Loads.Answer(std::move(answer));
    Step();
  }
  ScriptedAds* Network = nullptr;
};

struct NoAdsNetwork : GameTest {
  void PrepareHost(PlatformHost& host) override { host.Settings.Set("ads-network", "none"); }
};
}  // namespace

TEST_F(RewardedAds, RewardOnlyWhoWatchedThemAndNeverLeaveTheGamePaused) {
  using enum AdNews::Kind;
  const std::tuple<const char*, std::vector<AdNews::Kind>, bool> fates[] = {
      {"watched", {Opened, Impression, Rewarded, Closed}, true},
      {"closed early", {Opened, Impression, Closed}, false},
      {"never opened", {FailedToOpen}, false},
      {"failed while open", {Opened, FailedToOpen}, false},
  };
  IRewardedAdProvider& ads = *Facade::RewardedAdProvider;
  ads.LoadAd().Detach();
  for (auto& [name, news, isWatched] : fates) {
    Load({.Id = 1});
    const auto shown = ads.ShowAd();
    for (auto what : news) {
      Network->News.Post({1, what, {"coins", 5}});
      Step();
      EXPECT_EQ(Time::Scale(), what == Closed || what == FailedToOpen ? 1 : 0) << name;
    }
    if (isWatched)
      EXPECT_EQ(shown.Result().Amount, 5) << name;
    else
      EXPECT_THROW(shown.Result(), std::runtime_error) << name;
    EXPECT_EQ(Network->Loads.Count(), 1u) << name << ": the next one is asked for";
  }
  EXPECT_EQ(TakeErrors().size(), 2u);
}

TEST_F(RewardedAds, AreAskedForOnceAMinuteWhileThereAreNone) {
  IRewardedAdProvider& ads = *Facade::RewardedAdProvider;
  ads.LoadAd().Detach();
  Load({.Error = "no fill"});
  Step(59);
  EXPECT_EQ(Network->Loads.Count(), 0u);
  ads.LoadAd().Detach();  // replaces the load that was to come after a minute
  Step(2);
  EXPECT_EQ(Network->Loads.Count(), 1u);
  Load({.Error = "no fill"});
  EXPECT_FALSE(ads.CanShowAd());
  EXPECT_THROW(ads.ShowAd().Result(), std::runtime_error);
  Step(61);
  Load({.Id = 1});
  EXPECT_TRUE(ads.CanShowAd());
  EXPECT_EQ(TakeErrors().size(), 2u);
}

TEST_F(NoAdsNetwork, GivesTheRewardAfterAMoment) {
  StartServices();
  IRewardedAdProvider& ads = *Facade::RewardedAdProvider;
  ASSERT_TRUE(ads.CanShowAd());
  const auto shown = ads.ShowAd();
  Step(0.9);
  EXPECT_FALSE(shown.Done());
  EXPECT_EQ(Time::Scale(), 0);
  Step(0.2);
  EXPECT_EQ(shown.Result().Amount, 0);
  EXPECT_EQ(Time::Scale(), 1);

  TakeInfos();
  DummyBannerAdProvider banner;
  Finish(banner.LoadAd());
  banner.Show();
  banner.Hide();
  EXPECT_THAT(TakeInfos(),
              testing::ElementsAre("Loading Dummy banner AD", "Show Dummy banner AD", "Hide Dummy banner AD"));
}
