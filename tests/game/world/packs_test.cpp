// Whether the hero may go to a place whose files aren't on the device yet.
#include "engine/data/data_reader.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "engine/platform/platform_host.hpp"
#include "engine/ui/ui_driver.hpp"
#include "game/app/streaming/content_pack_gates.hpp"
#include "game/app/streaming/world_streaming_trigger.hpp"
#include "game/content/android_asset_packs_loader.hpp"
#include "game/content/content_packs.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/ui/kit/overlays/popup_overlay.hpp"
#include "game/world/travel/debug_teleport_point.hpp"
#include "tests/game/support/game_test.hpp"

namespace {
using Names = std::vector<std::string>;

const Guid Fountain = Guid::FromText("fountain");

struct TownPacks : DummyContentPacks {
  Names Asked;
  bool Agrees = false;
  std::optional<std::string> PackOf(std::string_view key) const override {
    if (key == "Interface" || key == "Menu") return "town";
    return key == "Duel" ? std::optional<std::string>("duel") : std::nullopt;
  }
  ContentPackStatus GetStatus(const std::string& id) const override { return {id, ContentPackState::Missing, 5}; }
  std::optional<std::string> SceneOfFountain(Guid fountain) const override {
    return fountain == Fountain ? std::optional<std::string>("Duel") : std::nullopt;
  }
  Task<bool> EnsureReadyAsync(std::string packId, ContentPackPlace) override {
    Asked.push_back(packId);
    co_return Agrees;
  }
};

class PackGates : public GameTest {
 protected:
  void SetUp() override {
    GameTest::SetUp();
    Facade::ContentPacks = &Packs;
    SceneObject& volume = Create("volume");
    volume.Add<BoxCollider>().SetTrigger(true);
    Fill(volume.Add<WorldStreamingTrigger>(), R"({"mainScene": "EmptyScene", "additionalScenes": ["Interface"]})");
  }
  template <class T> static void Fill(T& component, const char* fields) {
    const JsonDocument document(fields);
    DataReader reader("test");
    reader.ReadFields(&component, document.Root(), component.DescribedFields());
  }
  Names AskedFor(Task<bool> gate, bool isOpen) {
    EXPECT_EQ(Finish(gate), isOpen);
    return std::exchange(Packs.Asked, {});
  }
  TownPacks Packs;
};

TEST_F(PackGates, APlaceNeedsItsOwnScenesOrThoseAroundIt) {
  const Vec3 here, away{100, 0, 0};
  Packs.Agrees = true;
  EXPECT_EQ(AskedFor(ContentPackGates::TeleportAsync(here), true), Names{"town"});
  EXPECT_EQ(AskedFor(ContentPackGates::TeleportAsync(away), true), Names{});
  EXPECT_EQ(AskedFor(ContentPackGates::TeleportToFountainAsync(Fountain, here), true), Names{"duel"});
  EXPECT_EQ(AskedFor(ContentPackGates::TeleportToFountainAsync({}, here), true), Names{"town"});
  EXPECT_EQ(AskedFor(ContentPackGates::StartAsync(Fountain, away), false), Names{});  // the player isn't asked

  Fill(Create("point").Add<DebugTeleportPoint>(), R"({"scenes": ["Duel"]})");
  EXPECT_EQ(AskedFor(ContentPackGates::TeleportAsync(here), true), Names{"duel"});
}

TEST_F(PackGates, OnePackIsAskedForOnceAndARefusalIsTheLastWord) {
  const Names keys{"Interface", "Menu", "EmptyScene", "Duel"};
  EXPECT_EQ(AskedFor(ContentPackGates::EnsureReadyAsync(keys, ContentPackPlace::Door), false), Names{"town"});
  Packs.Agrees = true;
  EXPECT_EQ(AskedFor(ContentPackGates::EnsureReadyAsync(keys, ContentPackPlace::Door), true), (Names{"town", "duel"}));
}

struct SlowStore : AssetDeliveryClient {
  bool HasScenes = false;
  int Requests = 0, Allowances = 0;
  bool IsInstalled(std::string_view) const override { return HasScenes; }
  void Download(const Names&) override { ++Requests; }
  void AllowMobileData() override { ++Allowances; }
};

class StorePacks : public GameTest {
 protected:
  void PrepareHost(PlatformHost& host) override {
    auto store = std::make_unique<SlowStore>();
    Store = store.get();
    host.AssetDelivery = std::move(store);
  }
  void Tell(AssetPackState::Kind state) {
    Store->Changed.Post({"Scenes", state, 1, 2});
    Step();
  }
  Ref<SlowStore> Store;
  AndroidAssetPacksLoader Loader;
};

TEST_F(StorePacks, AreFetchedWithWordOfTheirProgressAndMayFail) {
  using enum AssetPackState::Kind;
  std::vector<AssetPacksProgressReport::State> stages;
  auto note = [&](const AssetPacksProgressReport& report) { stages.push_back(report.Status); };
  for (const auto& [last, isThere] :
       {std::pair(Completed, true), std::pair(Failed, false), std::pair(Canceled, false)}) {
    stages.clear();
    const Task<bool> download = Loader.DownloadAllAsync({&Loader, note});
    for (auto state : {Pending, WaitingForWifi, Downloading, Transferring}) Tell(state);
    EXPECT_FALSE(download.Done());
    Tell(last);
    EXPECT_EQ(Finish(download), isThere);
    EXPECT_EQ(stages.size(), 3);
  }
  EXPECT_EQ(Store->Allowances, 3);
  Store->HasScenes = true;
  EXPECT_TRUE(Loader.IsAllLoaded() && Finish(Loader.DownloadAllAsync(nullptr)));
  EXPECT_EQ(Store->Requests, 3);
}

TEST_F(StorePacks, AHeroIsWarnedWhereOneIsMissing) {
  Facade::AssetPackLoader = &Loader;
  Spawn("PopupOverlay");
  SceneObject& locker = Spawn("AssetPack-Locker", {50, 0, 0});
  auto trigger = locker.Find<GenericPlayerTrigger>();
  trigger->Activator.Activate();
  Step(0.5);
  EXPECT_TRUE(UiDriver().Has("~What lies beyond is still being downloaded"));
  trigger->Activator.TryDeactivate();
  Store->HasScenes = true;
  trigger->Activator.Activate();
  EXPECT_FALSE(locker.ActiveSelf());
}
}  // namespace
