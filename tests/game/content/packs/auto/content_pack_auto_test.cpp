// The download in the background: when it may run, in what order, and that it gets out of the player's way.
#include "game/content/packs/auto/content_pack_auto.hpp"

#include "game/content/packs/content_pack_service.hpp"
#include "game/content/packs/files/content_pack_simulation.hpp"
#include "tests/game/support/game_test.hpp"

namespace {
using State = ContentPackAutoState;
using Network = ContentPackNetworkKind;

TEST(ContentPackAuto, TheFirstObstacleCounts) {
  // The rows are in the order of precedence, and most still contain obstacles from further down.
  // The fourth, for example, has neither network nor space, yet the cancel is what gets reported.
  // An unknown cancel, the empty optional, counts as off.
  constexpr int64_t plenty = 8ll << 30, missing = 600 * Megabyte;
  const struct {
    ContentPackAuto::Situation Now;
    State Expected;
  } cases[] = {
      {{0, missing, false, Network::Wifi, plenty}, State::Off},
      {{3, missing, std::nullopt, Network::Wifi, plenty}, State::Off},
      {{3, 0, true, Network::None, 0}, State::Done},
      {{3, missing, true, Network::None, 0}, State::Cancelled},
      {{3, missing, false, Network::Cellular, 1536 * Megabyte}, State::NoSpace},
      {{3, missing, false, Network::Cellular, 1700 * Megabyte}, State::NoWifi},
      {{3, missing, false, Network::None, plenty}, State::NoWifi},
      {{3, missing, false, Network::Metered, plenty}, State::Metered},
      {{3, missing, false, Network::Wifi, plenty, true, true}, State::Yielding},
      {{3, missing, false, Network::Wifi, plenty, false, true}, State::NoConnection},
      {{3, missing, false, Network::Wifi, 1700 * Megabyte}, State::Downloading},
  };
  for (const auto& [now, expected] : cases) EXPECT_EQ(ContentPackAuto::Decide(now), expected);
  // A download needs its own size and 1024 MB to spare: 600 + 1024 = 1624, and 1624 - 1536 = 88.
  // That is why 1700 MB were enough in the table and 1536 were not.
  EXPECT_EQ(ContentPackAuto::SpaceToFree(missing, 1536 * Megabyte), 88 * Megabyte);
}

TEST(ContentPackAuto, WhereTheHeroRestsComesFirst) {
  const std::vector<ContentPackManifestEntry> packs{{.Id = "cave", .KindNumber = 1, .Order = 1},
                                                    {.Id = "crypt", .KindNumber = 1, .Order = 2},
                                                    {.Id = "city", .Order = 9},
                                                    {.Id = "alps", .Order = 9}};
  const std::vector<std::string> first{"crypt"};
  // The pack named first leads. Then the kind outweighs the order, so the cave with order 1 comes
  // after the city with 9, and equal orders are settled by the id.
  EXPECT_EQ(ContentPackAuto::Order(packs, first), (std::vector<std::string>{"crypt", "alps", "city", "cave"}));
}

class ContentPackAutoTest : public GameTest {
 protected:
  void SetUp() override {
    GameTest::SetUp();
    ContentPackSimulation::Network = Network::Wifi;
    // Both settings must be in place before a test starts the services, since the automatic
    // download decides by them.
    ContentPackSimulation::SetMissing(true);
  }
  static State Now() { return Facade::ContentPacks->Auto().State; }
  static bool Becomes(State state, double limit = 10) {
    return StepUntil([&] { return Now() == state; }, limit);
  }
  static std::string Running() {
    // The interface doesn't offer the running pack, so this needs the service itself.
    return static_cast<ContentPackService&>(*Facade::ContentPacks).AutoPack().value_or("none");
  }
  static Task<bool> Fetch(std::string id) {
    return Facade::ContentPacks->DownloadAsync({std::move(id)}, ContentPackPlace::Debug);
  }
};

TEST_F(ContentPackAutoTest, ItFetchesAllInTheirOrderAndMakesWayForThePlayer) {
  Step(2);
  EXPECT_EQ(Running(), "none");  // waits for the save, since the player may have cancelled the download
  StartServices();
  ASSERT_TRUE(Becomes(State::Downloading));
  EXPECT_NE(Running(), "Echoes");  // the pack Echoes comes last

  const Task<bool> own = Fetch("Echoes");
  ASSERT_TRUE(Becomes(State::Yielding));
  // Yielding means that the automatic download has let go of its pack. It takes up the rest by
  // itself once the player's download is through.
  EXPECT_EQ(Running(), "none");
  EXPECT_TRUE(Finish(own, 60));
  ASSERT_TRUE(Becomes(State::Done, 60));
  EXPECT_TRUE(Facade::ContentPacks->Auto().FinishedThisLaunch);
}

TEST_F(ContentPackAutoTest, AfterFailuresItWaitsLongerUntilTheNetworkIsAnother) {
  ContentPackSimulation::Error = ContentPackError::NoInternet;
  StartServices();
  ASSERT_TRUE(Becomes(State::NoConnection, 20));  // after three tries
  // The first pause is longer than 20 seconds but ends within the next 20. After the second round
  // of failures even 50 seconds bring no new try, so the pause has grown.
  Step(20);
  EXPECT_EQ(Now(), State::NoConnection);
  ASSERT_TRUE(StepUntil([] { return Running() != "none"; }, 20));
  ASSERT_TRUE(Becomes(State::NoConnection, 20));
  Step(50);
  EXPECT_EQ(Running(), "none");

  ContentPackSimulation::Error = ContentPackError::None;
  ContentPackSimulation::Network = Network::Cellular;
  // Another kind of network is noticed during the pause. Back on Wi-Fi the download starts within
  // 3 seconds instead of sitting out the long wait.
  ASSERT_TRUE(Becomes(State::NoWifi));
  ContentPackSimulation::Network = Network::Wifi;
  EXPECT_TRUE(Becomes(State::Downloading, 3));
}

TEST_F(ContentPackAutoTest, ACancelHoldsForThisVersionUntilThePlayerWantsAllPacks) {
  StartServices();
  ASSERT_TRUE(Becomes(State::Downloading));
  Facade::ContentPacks->CancelAll(ContentPackPlace::MenuPanel);
  ASSERT_TRUE(Becomes(State::Cancelled));
  // The cancel has noted the current version in the save, so the offer no longer takes it for a
  // new one. Asking for all packs below clears that note.
  EXPECT_FALSE(SharedSave().PlayerCache.ContentPackOffer.IsNewAppVersion());

  Facade::ContentPacks->DownloadAllAsync(ContentPackPlace::MenuPanel).Detach();
  ASSERT_TRUE(Becomes(State::Yielding));
  EXPECT_TRUE(SharedSave().PlayerCache.ContentPackOffer.IsNewAppVersion());
}
}  // namespace
