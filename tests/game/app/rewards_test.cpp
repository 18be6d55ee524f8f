/*
 * Hands rewards to the rewards receiver and checks both sides of the result: what the hero's save
 * holds afterwards, and the list of entries returned for display. Rewards go in as plain values,
 * as item data or as an existing item to copy. The later tests cover a listener that throws, the
 * spread of random durability, and the window that shows what was received.
 */
#include "engine/ui/ui_driver.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/items/rewards_receiver_interface.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/items/views/item_data_as_inventory_item.hpp"
#include "game/items/views/reward_as_inventory_item.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "tests/game/support/game_test.hpp"

namespace {
struct Rewards : GameTest {
  static IRewardsReceiver& Receiver() { return *Facade::RewardsReceiver; }
  static Reward Of(std::string_view item, int count) { return {Load<ItemData>(item), count}; }
  static Reward Gold(int amount) { return CurrencyAmount{CurrencyType::Gold, amount}; }
  // Only for entries that wrap a reward, such as money or experience; items are asked directly for
  // their count.
  static const Reward& Shown(const Ptr<IInventoryItem>& entry) { return entry.As<RewardAsInventoryItem>()->Reward(); }
};
}  // namespace

TEST_F(Rewards, MoneyAndStacksAreSummedAndComeLast) {
  Reward lesson = Gold(30);
  lesson.Exp = 100;
  lesson.StatsPoints = 1;
  // The six entries are two helmets, the experience, the stats point, 50 + 30 = 80 gold and 3 + 2
  // = 5 hides.
  const auto received = Receiver().Receive(
      std::vector{Of("Item-Hide", 3), Gold(50), Of("Item-BronzeHelmet", 2), lesson, Of("Item-Hide", 2)});

  EXPECT_EQ(HeroSave().Wallet[CurrencyType::Gold].Amount.Value(), 80);
  EXPECT_EQ(HeroSave().Progress.Player.Level.Experience, 100);
  EXPECT_EQ(HeroSave().Inventory.Equipment.Count(), 2);
  EXPECT_EQ(HeroSave().Inventory.Stackables.Count(), 1);
  EXPECT_TRUE(HeroSave().Progress.EverReceivedItems[Load<ItemData>("Item-Hide")->Guid()].State);

  ASSERT_EQ(received.size(), 6u);
  // Equipment isn't stacked: each helmet is an entry of its own with its own Guid.
  EXPECT_NE(received[0]->Guid(), received[1]->Guid());
  EXPECT_EQ(Shown(received[2]).Exp, 100);
  EXPECT_EQ(Shown(received[3]).StatsPoints, 1);
  EXPECT_EQ(Shown(received[4]).Currency->Amount, 80);
  EXPECT_EQ(*received[5]->SelectedCount(), 5);
  EXPECT_EQ(*received[5]->Count(), 5);
}

TEST_F(Rewards, ExperienceIsShownAsFarAsHisLevelCapLetsHimHaveIt) {
  ExperienceLevel& level = HeroSave().Progress.Player.Level;
  // Starts 310 short of what level 10 takes, which is this hero's cap, so only 310 of the 1000 are
  // received and shown.
  level.Experience = level.CalculateExperience(10) - 310;
  Reward lesson;
  lesson.Exp = 1000;
  const auto received = Receiver().Receive(std::vector{lesson});
  ASSERT_EQ(received.size(), 1u);
  EXPECT_EQ(Shown(received[0]).Exp, 310);

  // Detached, because a window that wrongly opened would keep the task waiting for the player.
  Receiver().ReceiveWithConfirmationWindow(std::vector{lesson}).Detach();  // the hero's experience is at its cap
  Step(1);
  EXPECT_TRUE(WindowManager::ActiveWindows.IsEmpty());
}

TEST_F(Rewards, ExperienceGivesThePointsOfNewLevelsAlsoWhileNoHeroIsInTheScene) {
  Reward lesson;
  lesson.Exp = 1200;
  Receiver().Receive(std::vector{lesson});
  EXPECT_EQ(HeroSave().Progress.Player.Level.Level(), 5);
  EXPECT_EQ(HeroSave().Progress.Player.Stats.FreePoints, 8);
  EXPECT_EQ(HeroSave().Progress.Player.Masteries.FreePoints, 2);
}

TEST_F(Rewards, MoneyThatLayOnTheGroundGoesIntoTheWallet) {
  Receiver().ReceiveItemRandomized(*Load<ItemData>("Item-Crystals"), 3);
  EXPECT_EQ(HeroSave().Wallet[CurrencyType::Crystal].Amount.Value(), 3);
  // The crystals are an item, but they are booked as currency and must not also lie in the bag.
  EXPECT_EQ(HeroSave().Inventory.Other.Count(), 0);
}

TEST_F(Rewards, EquipmentIsCopiedWithWhatItHas) {
  // The 3 doesn't make three helmets; 0.25 is the durability that the copy is checked for below.
  const auto given = Receiver().ReceiveItemRandomized(*Load<ItemData>("Item-BronzeHelmet"), 3, 0.25f);
  EXPECT_EQ(HeroSave().Inventory.Equipment.Count(), 1);
  (*given->Modifiers())["modifier"]["_add"] = 7;
  given->SetTag(InventoryItemTags::QuestGuid, "quest");
  given->ExperienceLevel()->Experience = 300;

  // The copy gets a Guid of its own but keeps durability, modifiers, tags and experience.
  const auto copy = Receiver().Receive(*given).at(0);
  EXPECT_NE(copy->Guid(), given->Guid());
  EXPECT_EQ(*copy->Durability(), 0.25f);
  EXPECT_EQ((*copy->Modifiers())["modifier"]["_add"], 7);
  EXPECT_EQ(*copy->TryGetTag(InventoryItemTags::QuestGuid), "quest");
  EXPECT_EQ(copy->ExperienceLevel()->Experience, 300);
}

TEST_F(Rewards, AnItemThatFailsDoesNotCostTheOthers) {
  // Throws as soon as equipment is added, so the helmet fails while the hide, which goes to the
  // stackables, still arrives. The error is reported instead of being passed to the caller.
  HeroSave().Inventory.Equipment.PropertyAdded.Add(
      &Receiver(), [](PropertiesContainer&, TreeElement&) { throw std::runtime_error("a listener's error"); });
  const auto helmet = Make<ItemDataAsInventoryItem>(Load<ItemData>("Item-BronzeHelmet"));
  const auto hide = Make<ItemDataAsInventoryItem>(Load<ItemData>("Item-Hide"));
  EXPECT_EQ(Receiver().Receive(IRewardsReceiver::Items{helmet, hide}).size(), 1u);
  EXPECT_EQ(TakeErrors().size(), 1u);
  EXPECT_EQ(HeroSave().Inventory.Stackables.Count(), 1);
}

TEST_F(Rewards, MostItemsComeInGoodShape) {
  // The fixed seed makes the draws repeatable, so the test can't fail by chance.
  RandomStream chance(3);
  int good = 0, broken = 0;
  for (int i = 0; i < 10'000; ++i) {
    const float durability = Receiver().RandomizeDurability(&chance);
    good += durability >= 0.5f;
    broken += durability == 0;
  }
  // Expects 70% at half durability or better and 9% fully broken. The margins are a little over
  // three standard deviations, about 46 and 29 for 10,000 draws.
  EXPECT_NEAR(good, 7000, 150);
  EXPECT_NEAR(broken, 900, 100);
}

TEST_F(Rewards, TheWindowShowsThemUntilItIsClosed) {
  Receiver().WithConfig(IRewardsReceiver::PreRegisterReward);
  // An empty list finishes without a window and doesn't use up the thanks configured above, which
  // the next window still shows.
  Finish(Receiver().ReceiveWithConfirmationWindow(std::vector<Reward>()));
  EXPECT_TRUE(WindowManager::ActiveWindows.IsEmpty());

  UiDriver ui;
  for (bool isFirst : {true, false}) {
    const auto shown = Receiver().ReceiveWithConfirmationWindow(std::vector{Of("Item-Hide", 3)});
    Step(1);
    EXPECT_EQ(ui.Read("ReceivedItem/singleItemCount"), "x3");
    // The configuration holds for one window only; the second one comes without thanks.
    EXPECT_EQ(ui.Has("preRegisterThanks"), isFirst);
    EXPECT_FALSE(shown.Done());
    ui.Press(Key::Escape);
    // Closing the window completes the task, which then returns what was received.
    EXPECT_EQ(Finish(shown).size(), 1u);
  }
}
