// Consent, attribution and the store's records: the game goes on whatever they answer.
#include "engine/core/application.hpp"
#include "engine/platform/services/conversion_values.hpp"
#include "engine/platform/services/local_ads.hpp"
#include "game/platform/achievements_provider.hpp"
#include "game/platform/attribution.hpp"
#include "game/platform/consent.hpp"
#include "game/platform/custom_user_id_provider.hpp"
#include "game/platform/leaderboards_provider.hpp"
#include "tests/logged.hpp"
#include "tests/support/scripted_clients.hpp"
#include "tests/support/temp_folder.hpp"

namespace {
using Lines = std::vector<std::string>;

struct ScriptedConsent : ConsentClient {
  std::string UpdateError, FormError;
  bool Breaks = false;
  int Forms = 0;
  Task<std::string> Update() override {
    if (Breaks) throw std::runtime_error("no service");
    co_return UpdateError;
  }
  Task<std::string> ShowFormIfRequired() override {
    ++Forms;
    co_return FormError;
  }
};

struct AndroidsAttribution : RecordedAttribution {
  bool MayTrack = true;
  void SetCustomer(std::string_view, bool mayTrack) override { MayTrack = mayTrack; }
};
struct ApplesAttribution : AndroidsAttribution, ConversionValues {
  bool Breaks = false;
  void SetConversionValue(int fine, std::string_view coarse) override {
    if (std::exchange(Breaks, false)) throw std::runtime_error("busy");
    Calls.push_back(fmt::format("conversion {} {}", fine, coarse));
  }
};

struct Attribution : testing::Test {
  template <class T> T& Use() {
    Host.Attribution = std::make_unique<T>();
    return static_cast<T&>(*Host.Attribution);
  }
  static PlatformSettings Settings(const TempFolder& folder) {
    PlatformSettings settings;
    settings.Set("profile", "test");
    settings.Set("data", folder.Path.string());
    return settings;
  }
  TempFolder Folder;
  PlatformHost Host{Settings(Folder)};
  CustomUserIdProvider Ids{Host.Prefs};
  TenjinMmpProvider Mmp{Host, &Ids};
};

struct StubbornStore : ScoresClient {
  Task<bool> Report(std::string, int64_t) override { co_return false; }
};
struct RefusingAchievements : AchievementsClient {
  Task<bool> Unlock(std::string) override { co_return false; }
};
}  // namespace

TEST(Consent, AlwaysEndsWell) {
  struct Case {
    std::string UpdateError, FormError;
    bool Breaks;
    int Forms;
    Lines Errors;
  };
  const Case cases[] = {
      {"", "", false, 1, {}},
      {"offline", "", false, 0, {"offline"}},
      {"", "no form", false, 1, {"no form"}},
      {"", "", true, 0, {"no service"}},
  };
  for (auto& expected : cases) {
    ScriptedConsent client;
    client.UpdateError = expected.UpdateError;
    client.FormError = expected.FormError;
    client.Breaks = expected.Breaks;
    UmpGdprProvider(&client).RequestGDPR().Result();
    EXPECT_EQ(client.Forms, expected.Forms);
    const Lines errors = TakeErrors();
    ASSERT_EQ(errors.size(), expected.Errors.size());
    if (!errors.empty()) EXPECT_NE(errors[0].find(expected.Errors[0]), std::string::npos) << errors[0];
  }
}

TEST_F(Attribution, IsOptedOutOfByWhoRefusesConsent) {
  auto& client = Use<AndroidsAttribution>();
  for (const char* answer : {"not-required", "granted", "refused", "error"}) {
    PlatformSettings settings;
    settings.Set("consent", answer);
    Host.Consent = std::make_unique<LocalConsent>(settings);
    TenjinMmpProvider(Host, &Ids).Initialize();
    EXPECT_EQ(client.MayTrack, answer == std::string("not-required") || answer == std::string("granted")) << answer;
  }
}

TEST_F(Attribution, ConnectsAgainInTheForeground) {
  auto& client = Use<AndroidsAttribution>();
  Mmp.Initialize();
  Application::PauseChanged.Raise(true);
  Mmp.TrackEvent("store_open");
  Application::PauseChanged.Raise(false);
  EXPECT_EQ(client.Calls, (Lines{"connect", "event store_open", "connect"}));
}

TEST_F(Attribution, OnApplesPhonesAPlayersWorthOnlyRises) {
  auto& client = Use<ApplesAttribution>();
  const std::pair<int, const char*> levels[] = {{0, "conversion 1 low"},      {9, "conversion 9 low"},
                                                {10, "conversion 10 medium"}, {5, ""},
                                                {40, "conversion 31 medium"}, {41, ""}};
  for (auto [level, conversion] : levels) {
    Mmp.TrackEvent("level_up", level);
    Lines expected{fmt::format("event level_up {}", level)};
    if (*conversion) expected.emplace_back(conversion);
    EXPECT_EQ(std::exchange(client.Calls, {}), expected);
  }
}

TEST_F(Attribution, AConversionThatFailedIsTriedAgain) {
  auto& client = Use<ApplesAttribution>();
  client.Breaks = true;
  for (int i = 0; i < 2; ++i) Mmp.TrackEvent("level_up", 3);
  EXPECT_EQ(client.Calls, (Lines{"event level_up 3", "event level_up 3", "conversion 3 low"}));
  EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST(StoreRecords, ARefusalIsNoFailure) {
  ScriptedSignIn signIn;
  StubbornStore scores;
  GooglePlayLeaderBoardsProvider boards(&scores, &signIn);
  EXPECT_FALSE(boards.ReportScore("arena", 7).Result());
  EXPECT_EQ(boards.LoadPlayerScore("arena").Result(), 0);
  EXPECT_THROW(boards.ShowNativeUI("arena").Detach(), std::logic_error);

  RefusingAchievements achievements;
  EXPECT_NO_THROW(GooglePlayAchievementsProvider(&achievements).Unlock("first-blood").Result());
}
