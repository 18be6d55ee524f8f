// What the scenarios of the settings can't reach: the cost model, the report, links, packs, and the families of
// gamepads.
#include "engine/input/input_device.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/content/content_packs.hpp"
#include "game/save/slots/storage_facade.hpp"
#include "game/ui/kit/devices/gamepad_icon.hpp"
#include "game/ui/windows/progression/window_credits.hpp"
#include "game/ui/windows/settings/window_settings.hpp"
#include "tests/game/ui/kit/kit_test.hpp"
#include "tests/support/failing_disk.hpp"
#include "tests/support/scripted_clients.hpp"

namespace {
TEST(GraphicsChoice, PresetsCostWhatTheirTableSaysAndAMixFindsItsNeighbours) {
  // The first number of a pair is the load and the second the memory. Both are relative to the
  // highest preset, which is 100 in each.
  constexpr std::pair<float, float> Costs[]{
      {32.62f, 30.15f}, {35.775f, 44.375f}, {41.6f, 68.8f}, {61.66f, 79.75f}, {100, 100}};
  for (int i = 0; i < 5; ++i) {
    const GraphicsChoice choice = GraphicsChoice::Of(GraphicsPreset(i));
    EXPECT_NEAR(choice.Load(), Costs[i].first, 0.01);
    EXPECT_NEAR(choice.Memory(), Costs[i].second, 0.01);
    // -1 means that there is no preset in that direction: preset 0 gives (-1, 1) and preset 4
    // gives (3, -1).
    EXPECT_EQ(std::pair(choice.Neighbour(-1), choice.Neighbour(+1)), std::pair(i - 1, i < 4 ? i + 1 : -1));
  }
  // Textures don't add to the load, so this mix has the same load as its preset. Its neighbours in both directions skip
  // this preset.
  const GraphicsChoice mix = GraphicsChoice::Of(GraphicsPreset::Balance).With(GraphicsTile::Textures, -3);
  EXPECT_FALSE(mix.Preset());
  EXPECT_EQ(std::pair(mix.Neighbour(-1), mix.Neighbour(+1)), std::pair(1, 3));
}

TEST(GamepadIcon, TheFamilyIsKnownByNameOrByVendor) {
  // 1356 is 0x054C, so the vendor is recognised in decimal and in hexadecimal of either case.
  // 13560 begins with the same digits and must fail, so the whole number has to be compared. A
  // bare pair of ids counts at the start of the name, but not after another word.
  const std::pair<DeviceDescription, bool> pads[]{{{.Product = "DualSense Wireless"}, true},
                                                  {{.Capabilities = R"({"vendorId": 1356})"}, true},
                                                  {{.Capabilities = R"({"vendorId": 13560})"}, false},
                                                  {{.Product = "Pad (Vendor: 054C Product: 09cc)"}, true},
                                                  {{.Product = "054c-09cc-Pad"}, true},
                                                  {{.Product = "Pad 054c-09cc"}, false}};
  for (auto& [pad, hasShapes] : pads)
    EXPECT_EQ(GamepadIcon::Detect(pad) == GamepadIconStyle::PlayStation, hasShapes) << pad.Product << pad.Capabilities;
}

// Keeps the addresses in the order of the clicks instead of leaving the game. They are copied into
// strings because a string_view doesn't own its text.
struct OpenedLinks : LinksClient {
  void Open(std::string_view url) override { Urls.emplace_back(url); }
  std::vector<std::string> Urls;
};

struct CountedRestarts : RestartClient {
  void Restart() override { ++Count; }
  int Count = 0;
};

struct SettingsPages : KitTest {
  // The tests cast the host's clients back to these two types with static_cast, which checks
  // nothing at run time. Whoever installs other clients here must change those casts too.
  void PrepareHost(PlatformHost& host) override {
    host.Links = std::make_unique<OpenedLinks>();
    host.Restart = std::make_unique<CountedRestarts>();
  }
  // The step lets the transition that the click began run out, so the next path is looked up in a
  // settled window. Call Ui.Click directly where the time between two clicks matters.
  void Click(std::string_view path) {
    Ui.Click(path);
    Step(Animation);
  }
};

TEST_F(SettingsPages, ClosingReportsTheGraphicsOnceIfTheyHaveChanged) {
  auto reports = [&] { return std::ranges::count(SentEvents(), "Graphics_Changed", &Recorded::Name); };
  StartServices();
  Open(WindowOf<Window_Settings>);
  Click("graphicsLighter");
  Click("Settings/closeButton");
  // The second visit changes nothing, so closing it must leave the count at the one report of the
  // first visit.
  Open(WindowOf<Window_Settings>);
  Click("Settings/closeButton");
  EXPECT_EQ(reports(), 1);
}

TEST_F(SettingsPages, EachLinkOpensAnAddressOfItsOwnAndADoubleTapOnlyOne) {
  const auto& urls = static_cast<OpenedLinks&>(*Facade::Host->Links).Urls;
  Open(WindowOf<Window_Settings>);
  Ui.Click("otherGames");
  // No step has passed since the click, so this second submit arrives before the window could
  // react to the first one by animation.
  Ui.Find("otherGames").Find<UiButton>()->OnSubmit();
  Step(Animation);
  Click("rate");
  EXPECT_TRUE(SharedSave().PlayerCache.RateGameCache.ClickedInSettings);
  Click("accountTab");
  Click("versionsRow");
  // bugMail has to stay the last one, because urls.back() is read below as the address of the
  // mail.
  for (auto link : {"appleAppStore", "vantrell", "devWebSite", "helpRow", "community", "bugChannel", "bugMail"})
    Click(link);
  // One address from otherGames and one from each of the seven links make 8. A second one from the
  // double tap would raise the first number to 9, and two links with the same address would lower
  // the second.
  EXPECT_EQ(std::pair(urls.size(), std::set(urls.begin(), urls.end()).size()), std::pair(size_t(8), size_t(8)));
  EXPECT_THAT(urls.back(), testing::HasSubstr("?subject=Korvane%20-%20Bug%20Report&body=I%20found%20a%20bug"));
}

TEST_F(SettingsPages, OnlyTheNamesOfTheCreditsAreLinks) {
  const auto& urls = static_cast<OpenedLinks&>(*Facade::Host->Links).Urls;
  Open(WindowOf<Window_Credits>);
  const Rect text = Ui.Find("Credits/text").Find<UiText>()->Area().ScreenRect();
  int clicks = 0;
  // Sweeps down the middle of the text in steps of 8, starting 1 inside its edge, and counts the
  // clicks whether they hit a link or not.
  for (float y = text.Min.Y + 1; y < text.Max.Y; y += 8, ++clicks) Ui.Click(Vec2{text.Center().X, y});
  EXPECT_EQ(std::set(urls.begin(), urls.end()).size(), 3);
  // If the whole text were a link, every click would open an address and both numbers would be
  // about equal in size to the sweep. With 41 clicks, at most 19 may open one.
  EXPECT_LT(urls.size(), clicks / 2);
}

TEST_F(SettingsPages, WhenOneSaveCantBeDeletedTheOthersGoAndTheGameRestarts) {
  StartServices();
  HeroSave().Progress.Player.Stats.FreePoints = 7;
  // The 7 points must be on the disk before the deletion. Otherwise the 0 after the restart would
  // prove nothing.
  for (auto saver : Facade::StorageFacade->LocalAutoSavers) Finish(saver->ForceSave());
  Open(WindowOf<Window_Settings>);
  for (auto button : {"manageProgress", "delete", "DeleteProgress1/yes", "DeleteProgress2/yes"}) Click(button);
  {
    // The failing disk lives just for this block, which includes the wait for the restart, since
    // the deletion may take several steps. The game that is started below has a working disk
    // again.
    const FailingDisk disk(0, FailingDisk::Fails);
    Click("DeleteProgress3/yes");
    EXPECT_TRUE(StepUntil([] { return static_cast<CountedRestarts&>(*Facade::Host->Restart).Count == 1; }));
  }
  EXPECT_EQ(TakeErrors().size(), 1);

  // CountedRestarts only counts, so the test restarts the game itself. The points are then read
  // from what the deletion has left on the disk.
  EndGame();
  StartGame();
  StartServices();
  EXPECT_EQ(HeroSave().Progress.Player.Stats.FreePoints.Value(), 0);
}

TEST_F(SettingsPages, TheRowOfGamePartsCountsWhatIsOnTheDevice) {
  struct TwoPacks : DummyContentPacks {
    std::vector<std::string> PackIds() const override { return Ids; }
    int64_t PackBytes(const std::string&) const override { return 10 * Megabyte; }
    ContentPackStatus GetStatus(const std::string& id) const override {
      // The status of crypt has nothing but its id. The row counts such a pack as present, which
      // gives 10 of 20 MB while cave is missing.
      return id == "cave" ? Cave : ContentPackStatus{id};
    }
    std::vector<std::string> Ids{"cave", "crypt"};
    ContentPackStatus Cave{"cave", ContentPackState::Missing, 10 * Megabyte};
  } packs;
  Facade::ContentPacks = &packs;
  Open(WindowOf<Window_Settings>);
  Click("accountTab");
  Click("gamePartsRow");
  EXPECT_EQ(Ui.Read("gamePartsValue"), "10 of 20 MB");
  packs.Cave = {"cave", ContentPackState::Downloading, 10 * Megabyte, 4 * Megabyte - 1};
  // Changing the field tells nobody, so the event has to be raised for the row to read the status
  // again.
  packs.StatusChanged.Raise(packs.Cave);
  // 10 MB of crypt and 4 MB less one byte of cave are just under 14 MB. The row rounds down to 13,
  // so it never promises more than is there.
  EXPECT_EQ(Ui.Read("gamePartsValue"), "13 of 20 MB");
}
}  // namespace
