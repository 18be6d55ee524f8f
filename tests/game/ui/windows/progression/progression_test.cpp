#include "game/app/menu/menu.hpp"
#include "game/app/menu/ui_character_info.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/save/schema/storage.hpp"
#include "game/save/slots/slot_deletion.hpp"
#include "game/save/slots/storage_facade.hpp"
#include "game/ui/kit/overlays/popup_overlay.hpp"
#include "game/ui/windows/items/alerts/full_bag_alerts.hpp"
#include "game/ui/windows/items/equipment/window_equipment.hpp"
#include "game/ui/windows/progression/ascension/capacity_ascension.hpp"
#include "game/ui/windows/progression/ascension/ui_ascension_cost.hpp"
#include "game/ui/windows/progression/ascension/window_ascending.hpp"
#include "game/ui/windows/progression/stats/hero_stat_row.hpp"
#include "game/ui/windows/progression/stats/hero_stats_sheet_layout.hpp"
#include "tests/game/support/whole_game_test.hpp"
#include "tests/game/ui/windows/items/item_windows_test.hpp"
#include "tests/support/failing_disk.hpp"
#include "tests/support/scripted_clients.hpp"

using Progression = ItemWindows;
using HeroDeletion = GameTest;

namespace {
struct SlowCloud : SavedGamesClient {
  double Seconds = 0;
  bool HasServer() const override { return true; }
  Task<SavedGameAnswer> Open(std::string name) override {
    co_await Wait::Seconds(Seconds, this, Clock::Unscaled);
    co_return {.Game = {.Name = name}};
  }
};

struct OverASlowCloud : WholeGameTest {
  void PrepareHost(PlatformHost& host) override {
    auto signIn = std::make_unique<ScriptedSignIn>();
    signIn->SignedIn = true;
    host.SignIn = std::move(signIn);
    host.Network.Pretend(Reachability::LocalNetwork);
    host.SavedGames = std::make_unique<SlowCloud>();
  }
};
}  // namespace

TEST_F(Progression, TwoPressesInOneFrameMoveOnlyThePointsThatThereAre) {
  Stats& points = HeroSave().Progress.Player.Stats;
  points.FreePoints = 1;
  Open(WindowOf<Window_Equipment>);
  auto pressTwice = [&](std::string_view button) {
    for (int press = 0; press < 2; ++press) Ui.Find(button).Find<UiButton>()->Clicked.Raise();
  };
  pressTwice("vitality/plus");
  EXPECT_EQ(points.Vitality.TempPointsToAdd.Value(), 1);
  pressTwice("vitality/minus");
  EXPECT_EQ(points.Vitality.TempPointsToAdd.Value(), 0);
}

TEST_F(Progression, EveryStatOfTheSheetCanBeExplained) {
  Give("Item-Xiphos");
  Give("Item-LinenCuirass");
  Open(WindowOf<Window_Equipment>);
  Click("allStatsButton");
  for (auto row : Ui.Find("sheetPanel").FindAllBelow<HeroStatRow>()) {
    row->Clicked.Raise(*row);
    Step();
    EXPECT_EQ(Ui.Read("sheetCard/headerName"), row->Name().Resolve());
  }
}

TEST_F(Progression, GoldThatIsBothPriceAndResourceIsAskedForTogether) {
  UIAscensionCost& cost = *Open(WindowOf<Window_Ascending>)->FindBelow<UIAscensionCost>();
  cost.Present({CurrencyType::Gold, 100}, {CurrencyAmount{CurrencyType::Gold, 60}});
  auto& gold = HeroSave().Wallet[CurrencyType::Gold].Amount;
  gold = 159;
  EXPECT_FALSE(cost.TryPay());
  EXPECT_EQ(gold.Value(), 159);
  gold = 160;
  EXPECT_TRUE(cost.TryPay());
  EXPECT_EQ(gold.Value(), 0);
}

TEST_F(Progression, TwoPressesInOneFrameBuyOneAscension) {
  auto pressTwice = [&](auto window, auto& level) {
    Open(window)->template FindBelow<UIAscensionCost>()->Present({CurrencyType::Gold, 1}, {});
    const Ref<UiButton> ascend = Ui.Find("ascend").Find<UiButton>();
    for (int press = 0; press < 2 && ascend; ++press) ascend->OnSubmit();
    EXPECT_EQ(level.Value(), 1);
    Step(2);
    Click("ok");
  };
  ExperienceLevel& hero = HeroSave().Progress.Player.Level;
  hero.Experience = hero.CalculateExperience(10);
  HeroSave().Wallet[CurrencyType::Gold].Amount = 10;
  pressTwice(WindowOf<Window_Ascending>, hero.AscendingLevel);
  pressTwice(WindowOf<Window_InventoryAscension>, HeroSave().Inventory.AscensionLevel);
}

TEST_F(Progression, ASheetWithoutRoomKeepsItsLastFit) {
  Open(WindowOf<Window_Equipment>);
  Click("allStatsButton");
  UiRect& sheet = static_cast<UiRect&>(Ui.Find("Equipment").FindBelow<HeroStatsSheetLayout>()->Tf());
  const Transform& columns = sheet.FindBelow<UiScroll>()->Tf();
  const Vec3 scale = columns.LocalScale();
  sheet.SetLength(Axis::X, 10);
  Step(0.1);
  EXPECT_EQ(columns.LocalScale(), scale);
}

TEST_F(Progression, StepsAreTakenInTheirOrderAndTheLastOneRepeats) {
  const auto first = Load<PlayerAscensionSettings>("Ascension-1"), last = Load<PlayerAscensionSettings>("Ascension-3");
  const Ptr<PlayerAscensionSettings> steps[]{last, nullptr, first};
  EXPECT_EQ(PlayerAscensionSettings::ForNextAscension(steps, 0), first);
  EXPECT_EQ(PlayerAscensionSettings::ForNextAscension(steps, 5), last);
  EXPECT_FALSE(PlayerAscensionSettings::ForNextAscension({}, 0));
}

TEST_F(Progression, AFullBagFirstOffersMoreRoomAndThenSalvage) {
  auto badges = [] {
    return std::pair(UIInventoryAscensionAlert::IsAscensionShown(), UIInventoryFullAlert::IsShown());
  };
  UIInventoryAscensionAlert::MarkSeen();  // counts for nothing while there is room
  HeroSave().Inventory.Capacity = 1;
  Give("Item-Xiphos");
  EXPECT_EQ(badges(), std::pair(true, false));
  Open(WindowOf<Window_InventoryAscension>);
  EXPECT_EQ(badges(), std::pair(false, true));
  UIInventoryFullAlert::MarkSeen();
  EXPECT_EQ(badges(), std::pair(false, false));
  HeroSave().Inventory.AscensionLevel = 1;
  EXPECT_EQ(badges(), std::pair(true, false));
  HeroSave().Inventory.AscensionLevel = 5;
  EXPECT_EQ(badges(), std::pair(false, false));
}

TEST_F(HeroDeletion, AfterAFailureTheHeroIsWholeAndLaterPlayIsSaved) {
  StartServices();
  HeroSave().Progress.Player.Stats.FreePoints = 7;
  Finish(Facade::StorageFacade->CharacterStorage[0].LocalAutoSaver->ForceSave());
  {
    const FailingDisk disk(0, FailingDisk::Fails);
    EXPECT_ANY_THROW(Finish(DeleteCharacter(Facade::StorageFacade, &HeroSave())));
  }
  HeroSave().Progress.Player.Stats.FreePoints += 1;
  Step(6);

  EndGame();
  StartGame();
  StartServices();
  EXPECT_EQ(HeroSave().Progress.Player.Stats.FreePoints.Value(), 8);
}

TEST_F(OverASlowCloud, PlayWaitsUntilTheOldHeroHasGone) {
  BootToMenu();
  HeroSave().Progress.Player.Stats.FreePoints = 7;
  static_cast<SlowCloud&>(*Facade::Host->SavedGames).Seconds = 12;
  UiDriver ui;
  for (auto button : {"currentCharacterInfo/manage", "currentCharacterInfo/delete", "DeleteHero/yes"}) {
    Step(4);  // the last one is locked at first
    ui.Click(button);
  }
  Finish(Menu::PressPlay(), 120);
  AwaitWorld();
  EXPECT_EQ(HeroSave().Progress.Player.Stats.FreePoints.Value(), 0);
}

TEST_F(OverASlowCloud, NothingElseBeginsWhileAHeroIsDeleted) {
  BootToMenu();
  static_cast<SlowCloud&>(*Facade::Host->SavedGames).Seconds = 3;
  UiDriver ui;
  auto press = [&](std::string_view button) { ui.Find(button).Find<UiButton>()->OnSubmit(); };
  auto awaitUse = [&](std::string_view button) {
    for (int wait = 0; wait < 100 && !(ui.Has(button) && ui.Find(button).Find<UiButton>()->Interactable()); ++wait)
      Step(0.5);
    EXPECT_TRUE(ui.Find(button).Find<UiButton>()->Interactable());
    EXPECT_TRUE(Menu::IsHeroReady());
  };
  auto deleteBy = [&](const std::string& card) {
    for (auto button : {card + "/manage", card + "/delete", std::string("DeleteHero/yes")}) {
      Step(4);  // the last one is locked at first
      ui.Click(button);
    }
  };
  for (double moment : {0.0, 0.1, 0.3, 0.5, 0.6, 1.0, 3.0, 4.5}) {
    SCOPED_TRACE(moment);
    deleteBy("currentCharacterInfo");
    Step(moment);
    for (auto button : {"changeCharacter", "settings"}) press(button);
    Menu::GoBack();
    EXPECT_FALSE(ui.Has("Settings/closeButton"));
    awaitUse("play");
  }

  press("changeCharacter");
  awaitUse("applySelect");
  for (double moment : {0.0, 0.5, 3.0}) {
    SCOPED_TRACE(moment);
    deleteBy("characterInfoHolder/HeroCard");
    Step(moment);
    press("applySelect");
    Menu::GoBack();
    awaitUse("applySelect");
  }
  Menu::GoBack();
  awaitUse("play");
}

TEST_F(WholeGameTest, TheHeroWhoWasAskedAboutIsDeletedThoughHisCardShowsAnotherByThen) {
  BootToMenu();
  CharacterStorage &doomed = HeroSave(), &other = *Facade::Storage->CharacterStorage[1];
  doomed.Progress.Player.Stats.FreePoints = 7;
  other.Progress.Player.Stats.FreePoints = 8;
  UiDriver ui;
  for (auto button : {"currentCharacterInfo/manage", "currentCharacterInfo/delete", "DeleteHero/yes"}) {
    Step(4);  // the last one is locked at first
    ui.Click(button);
  }
  ui.Find("currentCharacterInfo").Find<UICharacterInfo>()->Initialize(other);
  Step(3);
  EXPECT_EQ(doomed.Progress.Player.Stats.FreePoints.Value(), 0);
  EXPECT_EQ(other.Progress.Player.Stats.FreePoints.Value(), 8);
}

TEST_F(WholeGameTest, WhatBecameOfQuestsInTheMenuIsToldInTheWorld) {
  BootToMenu();
  Quest& quest = HeroSave().Progress.Quests.WhatRemains;
  Facade::QuestsManager->UpdateQuest(quest, Quest::States::Active);
  Step(5);
  EXPECT_FALSE(Facade::Popup->IsShowing(quest));
  Finish(Menu::PressPlay());
  AwaitWorld();
  EXPECT_TRUE(StepUntil([&] { return Facade::Popup->IsShowing(quest); }));
}

TEST_F(OverASlowCloud, TheChoiceAmongTheHeroesIsLeftAtOnceAndPlayedOn) {
  BootToMenu();
  static_cast<SlowCloud&>(*Facade::Host->SavedGames).Seconds = 100;
  UiDriver().Click("changeCharacter");
  Step(1);
  Menu::GoBack();
  Finish(Menu::PressPlay());
  AwaitWorld();
  Step(120);  // the cloud answers at last, and the heroes of the menu have gone
}
