#include <gmock/gmock.h>

#include "engine/core/application.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/core/observable_tree_serializer.hpp"
#include "game/core/pause_stack.hpp"
#include "game/platform/achievements_provider.hpp"
#include "game/save/schema/storage.hpp"
#include "game/save/slots/storage_facade.hpp"
#include "game/services/online/remote_config_provider.hpp"
#include "game/services/services_initializer_interface.hpp"
#include "tests/game/support/whole_game_test.hpp"
#include "tests/support/scripted_clients.hpp"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {
constexpr double Never = 1e9;

// The base of clients that answer after this many seconds.
struct Slow {
  double Seconds;
  Task<> Answer() const { return Wait::Seconds(Seconds, {}, Clock::Unscaled); }
};
struct SlowSignIn : SignInClient, Slow {
  explicit SlowSignIn(double seconds) : Slow{seconds} {}
  Task<SignInStatus> SignIn(bool) override {
    co_await Answer();
    _isSignedIn = true;
    co_return SignInStatus::Success;
  }
};
struct SlowAnalytics : RecordedAnalytics, Slow {
  explicit SlowAnalytics(double seconds) : Slow{seconds} {}
  Task<std::string> Start() override {
    co_await Answer();
    co_return "";
  }
};
struct SlowRemoteConfig : RemoteConfigClient, Slow {
  explicit SlowRemoteConfig(double seconds) : Slow{seconds} {}
  std::string Fetched = R"({"Enabled":true,"WindowHours":48})", Now;
  Task<> FetchAndActivate() override {
    co_await Answer();
    Now = Fetched;
  }
  Bytes Active(std::string_view) const override { return Now; }
};
struct SlowOnlineServices : OnlineServicesClient, Slow {
  explicit SlowOnlineServices(double seconds) : Slow{seconds} {}
  Task<> Start() override { return Answer(); }
};
struct SlowAds : AdsClient, Slow {
  explicit SlowAds(double seconds) : Slow{seconds} {}
  Task<> Start() override { return Answer(); }
  Task<LoadedAd> Load(std::string) override {
    co_await Answer();
    co_return {.Id = 1};
  }
};
struct SlowStore : StorePromptsClient, Slow {
  explicit SlowStore(double seconds) : Slow{seconds} {}
  Task<std::optional<std::string>> FindUpdate() override {
    co_await Answer();
    co_return std::nullopt;
  }
};

struct Network {
  const char* Name;
  Reachability Kind;
  double AnswersAfter, MenuWithin;
  bool ReadsRemoteValues;
};

struct StartUpOver : WholeGameTest, testing::WithParamInterface<Network> {
  void PrepareHost(PlatformHost& host) override {
    const double seconds = GetParam().AnswersAfter;
    host.Network.Pretend(GetParam().Kind);
    host.SignIn = std::make_unique<SlowSignIn>(seconds);
    host.SavedGames = std::make_unique<LocalSavedGames>(DataFolder() / "cloud", DataFolder() / "cached", host.Network);
    host.Analytics = std::make_unique<SlowAnalytics>(seconds == Never ? Never : 0);
    host.RemoteConfig = std::make_unique<SlowRemoteConfig>(seconds);
    host.OnlineServices = std::make_unique<SlowOnlineServices>(seconds);
    host.Ads = std::make_unique<SlowAds>(seconds);
    host.StorePrompts = std::make_unique<SlowStore>(seconds);
  }
};

std::vector<std::string> Milestones() {
  auto lines = TakeInfos();
  std::erase_if(lines, [](auto& line) { return !line.contains("scene") && !line.contains("---- gate"); });
  return lines;
}
}  // namespace

TEST_P(StartUpOver, OpensTheGatesInOrderAndReachesTheMenu) {
  Boot();
  AwaitMenu(GetParam().MenuWithin);
  Finish(Facade::ServicesInitializer->WhenInitialized(), 26);

  EXPECT_THAT(Milestones(),
              ElementsAre("--- Boot scene Start...", "--- loading Logo scene...", "--- Logo scene Start...",
                          HasSubstr("gate 1"), HasSubstr("gate 2"), HasSubstr("gate 3")));
  EXPECT_EQ(Facade::RemoteConfigProvider->OfferRerun.WindowHours, GetParam().ReadsRemoteValues ? 48 : 72);
  EXPECT_TRUE(Facade::ServicesInitializer->InitializeAsync().Done());
  if (GetParam().AnswersAfter == Never) EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("dependencies: no answer")));
}

INSTANTIATE_TEST_SUITE_P(, StartUpOver,
                         testing::Values(Network{"AGoodNetwork", Reachability::LocalNetwork, 0.2, 7, true},
                                         Network{"NoNetwork", Reachability::None, Never, 60, false},
                                         Network{"ADeadNetwork", Reachability::LocalNetwork, Never, 65, false},
                                         Network{"ALateNetwork", Reachability::LocalNetwork, 12, 40, false}),
                         [](auto& info) { return info.param.Name; });

namespace {
struct RecordedAchievements : AchievementsClient {
  std::vector<std::string> Calls;
  Task<bool> Unlock(std::string id) override {
    Calls.push_back("unlock " + id);
    co_return true;
  }
  Task<bool> SetStepsAtLeast(std::string id, int steps) override {
    Calls.push_back(fmt::format("{} at {}", id, steps));
    co_return true;
  }
};

struct ServicesStart : GameTest {
  void PrepareHost(PlatformHost& host) override { host.Achievements = std::make_unique<RecordedAchievements>(); }
  static auto& StoreCalls() { return dynamic_cast<RecordedAchievements&>(*Facade::Host->Achievements).Calls; }
  void Restart() {
    EndGame();
    StartGame();
    StartServices();
  }
};
}  // namespace

TEST_F(ServicesStart, QuittingKeepsWhatHasJustChanged) {
  StartServices();
  Facade::Storage->CharacterStorage[2]->Wallet[CurrencyType::Gold].Amount = 77;
  Restart();
  EXPECT_EQ(Facade::Storage->CharacterStorage[2]->Wallet[CurrencyType::Gold].Amount.Value(), 77);
}

TEST_F(ServicesStart, LosingTheFocusWritesAtOnce) {
  StartServices();
  Step(20);
  const auto file = DataFolder() / "character-saves-character-3.json";
  std::filesystem::remove(file);
  Facade::Storage->CharacterStorage[3]->Wallet[CurrencyType::Gold].Amount = 5;
  Application::FocusChanged.Raise(false);
  EXPECT_TRUE(exists(file));
}

TEST_F(ServicesStart, TheWorldWaitsForAPlayerWhoLeftTheGame) {
  Application::FocusChanged.Raise(false);
  const double left = Time::Now();
  Step(1);
  PauseStack::ForceRestoreAndUnpause();  // as when a load ends while the player is away
  Step(1);
  EXPECT_EQ(Time::Now(), left);
  Application::FocusChanged.Raise(true);
  Step(1);
  EXPECT_NEAR(Time::Now(), left + 1, 0.02);
}

TEST_F(ServicesStart, ASceneOpenedByHandLeavesTheSavesAlone) {
  HeroSave().Wallet[CurrencyType::Gold].Amount = 77;
  Step(20);
  Restart();
  EXPECT_EQ(HeroSave().Wallet[CurrencyType::Gold].Amount.Value(), 0);
}

TEST_F(ServicesStart, ASaveMadeWithoutTrustedTimeStillLearnsOfTheFirstOpening) {
  const FirstGameOpenCache& firstOpen = SharedSave().PlayerCache.FirstGameOpenCache;
  Step();
  EXPECT_TRUE(firstOpen.Initialized);

  ObservableTreeSerializer serializer;
  serializer.FromJsonOverride(serializer.ToJson(*Make<SharedStorage>(SharedStorage::Id)), SharedSave());
  EXPECT_FALSE(firstOpen.Initialized);
  Step();
  EXPECT_TRUE(firstOpen.Initialized);
  EXPECT_LT(firstOpen.FirstOpenAt.Value(), DateTime::Max());
}

TEST_F(ServicesStart, ASlotThatIsOffHereIsOffInTheCloud) {
  Facade::StorageFacade->CharacterStorage[1].LocalAutoSaver->IsEnabled = false;
  StartServices();
  EXPECT_FALSE(Facade::StorageFacade->CharacterStorage[1].CloudAutoSaver->IsEnabled());
  EXPECT_TRUE(Facade::StorageFacade->CharacterStorage[0].CloudAutoSaver->IsEnabled());
}

TEST_F(ServicesStart, AchievementsAreNotedAndToldAgainAtTheNextStart) {
  StartServices();
  auto& achievements = *Facade::AchievementsProvider;
  Finish(achievements.Increment("achievement-rolls", 30));
  Finish(achievements.SetStepsAtLeast("achievement-rolls", 20));
  Finish(achievements.Increment("achievement-falls", std::numeric_limits<int>::max()));
  Finish(achievements.Unlock("unknown"));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("the id \"unknown\"")));
  EXPECT_EQ(SharedSave().Achievements["achievement-falls"].CompletedSteps, 10);
  EXPECT_THAT(StoreCalls(), Contains("unlock unknown"));

  Restart();
  EXPECT_THAT(StoreCalls(), ElementsAre("achievement-rolls at 30", "unlock achievement-falls"));
}

TEST(RemoteConfig, TakesOnlyWhatIsValid) {
  struct Case {
    const char* Json;
    OfferRerunSettings Read;
    size_t Errors;
  };
  const Case cases[] = {{"", {}, 0},
                        {R"({"Enabled":true,"Other":1})", {.Enabled = true}, 0},
                        {R"({"WindowHours":24})", {.WindowHours = 24}, 0},
                        {R"({"Enabled":true,"WindowHours":0})", {}, 0},
                        {R"({"Enabled":true,"PauseMaxDays":4})", {}, 0},
                        {R"({"Enabled":true,"WindowHours":"48"})", {}, 1},
                        {R"({"WindowHours":4294967344})", {}, 1},
                        {"no JSON", {}, 1}};
  for (auto& [json, read, errors] : cases) {
    SlowRemoteConfig client(0);
    client.Now = json;
    FirebaseRemoteConfigProvider provider(&client);
    provider.Initialize();
    EXPECT_EQ(provider.OfferRerun, read) << json;
    EXPECT_EQ(TakeErrors().size(), errors) << json;
  }
}
