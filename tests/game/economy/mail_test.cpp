#include "engine/core/enum_names.hpp"
#include "engine/ui/ui_driver.hpp"
#include "game/app/gameplay/mastery_refund.hpp"
#include "game/economy/mail/mail_reward_conversion.hpp"
#include "game/economy/mail/mail_service.hpp"
#include "game/economy/mail/mail_window_logic.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/items/inventory/sourced_rewards_receiver.hpp"
#include "tests/game/support/game_test.hpp"

#include <set>

namespace {
struct Letters : GameTest {
  static Ptr<MailLetter> Send(const Reward& reward) {
    return MailService::SendToCharacter(&HeroSave(), MailKinds::Gift,
                                        [&](MailLetter& letter) { MailRewardConversion::AddReward(letter, reward); });
  }
  static Reward Gold(int amount) { return CurrencyAmount{CurrencyType::Gold, amount}; }
  static std::string Rows(const MailLetter& letter) {
    std::string text;
    for (const auto& row : letter.Rewards.Ordered())
      text += fmt::format("{}:{}:{} ", row->Key(), row->Kind.Value(), row->Amount.Value());
    return text;
  }
};

TEST_F(Letters, CarryWhatARewardHolds) {
  Reward reward{Load<ItemData>("Item-Hide"), 3};
  reward.Currency = {CurrencyType::Gold, 50};
  reward.Exp = 20;
  const auto letter = Send(reward);
  MailRewardConversion::AddReward(*letter, Gold(7));
  EXPECT_EQ(Rows(*letter), "0:item:3 1:currency:50 2:exp:20 3:currency:7 ");
  const auto read = MailService::RewardsOf(letter);
  ASSERT_EQ(read.size(), 4u);
  EXPECT_EQ(read[0].Item, reward.Item);
  EXPECT_EQ(read[1].Currency, reward.Currency);

  Reward worn{Load<ItemData>("Item-BronzeHelmet")};
  worn.ItemDurability = 0.5f;
  for (const Reward& refused : {worn, Gold(0), Reward()}) EXPECT_THROW(Send(refused), std::invalid_argument);
  EXPECT_EQ(MailService::Visible().size(), 1u);  // no half-written letter is left
}

TEST_F(Letters, BringEquipmentThatHasSeenUse) {
  MailService::ClaimAsync(Send({Load<ItemData>("Item-BronzeHelmet"), 20})).Detach();
  EXPECT_EQ(HeroSave().Inventory.Equipment.Count(), 20);
  std::set<float> durabilities;
  for (auto& helmet : HeroSave().Inventory.Equipment.Items()) durabilities.insert(helmet.Durability);
  EXPECT_GT(durabilities.size(), 5u) << "it is drawn for each";
}

TEST_F(Letters, AreClaimedTogetherButWhatCantBeHadWaits) {
  const auto gold = Send(Gold(30)), strange = Send(Gold(5)), points = Send([] {
                                                               Reward reward;
                                                               reward.MasteryPoints = 2;
                                                               return reward;
                                                             }());
  strange->Rewards["0"].Id = "gold";  // no such currency
  int changes = 0;
  MailService::Changed.Add(&HeroSave().Mail, [&] { ++changes; });

  UiDriver ui;
  const Task<bool> claimed = MailService::ClaimAsync({gold, strange, points});
  EXPECT_EQ(HeroSave().Wallet[CurrencyType::Gold].Amount.Value(), 30);
  EXPECT_EQ(HeroSave().Progress.Player.Masteries.FreePoints, 2);
  EXPECT_FALSE(strange->Claimed);
  EXPECT_EQ(changes, 1);
  Step(1);
  ui.Press(Key::Escape);
  EXPECT_TRUE(Finish(claimed));

  EXPECT_FALSE(Finish(MailService::ClaimAsync({gold, strange, points})));
  MailService::MarkRead(strange);
  EXPECT_EQ(MailService::DeleteRead(), 2);
  EXPECT_EQ(MailService::Visible().front().Letter, strange);

  const auto shown = Send(Gold(9));
  HeroSave().Mail.Letters.ClearItems();  // a window may still show the letter
  EXPECT_FALSE(Finish(MailService::ClaimAsync(shown)));
}

TEST_F(Letters, KeepWhatCouldNotBeGiven) {
  struct Failing : SourcedRewardsReceiver {
    using SourcedRewardsReceiver::SourcedRewardsReceiver;
    Items Receive(std::span<const Reward> rewards) override {
      if (rewards.front().Exp) throw std::runtime_error("no experience today");
      return SourcedRewardsReceiver::Receive(rewards);
    }
  } failing(*Facade::RewardsReceiver, ItemSource::Mail);
  Reward reward = Gold(30);
  reward.Exp = 20;
  const auto letter = Send(reward);
  const auto sound = std::exchange(Facade::RewardsReceiver, &failing);
  const Task<bool> claim = MailService::ClaimAsync(letter);
  Facade::RewardsReceiver = sound;
  EXPECT_EQ(TakeErrors().size(), 1u);
  EXPECT_FALSE(letter->Claimed);
  EXPECT_EQ(Rows(*letter), "1:exp:20 ");

  MailService::ClaimAsync(letter).Detach();
  EXPECT_TRUE(letter->Claimed);
  EXPECT_EQ(HeroSave().Wallet[CurrencyType::Gold].Amount.Value(), 30);
  EXPECT_EQ(HeroSave().Progress.Player.Level.Experience, 20);
}

TEST_F(Letters, AreSortedIntoTabsAndDays) {
  using namespace MailWindowLogic;
  const auto own = Send(Gold(1));
  const auto shared = MailService::SendToAccount(MailKinds::Info);
  const auto visible = MailService::Visible();
  EXPECT_EQ(InTab(visible, MailTab::Account).front().Letter, shared);
  EXPECT_EQ(Claimable(visible, MailTab::Account).size(), 0u);
  EXPECT_EQ(AccountLettersToClaim(visible, MailTab::All), 0);  // the hero's own letters are claimed without a question
  EXPECT_EQ(SelectedIndex(visible, own->Id()), visible.front().Letter == own ? 0 : 1);
  EXPECT_EQ(SelectedIndex(visible, "gone"), 0);
  EXPECT_EQ(SelectedIndex({}, own->Id()), -1);

  const DateTime lateOnNewYearsEve(2025, 12, 31, 23, 50);
  EXPECT_EQ(DayOf(lateOnNewYearsEve, DateTime(2026, 1, 1, 0, 10)), MailDay::Yesterday);
  EXPECT_EQ(DayOf(lateOnNewYearsEve, DateTime(2026, 1, 2)), MailDay::Earlier);
  EXPECT_EQ(DayOf(lateOnNewYearsEve, DateTime(2025, 12, 30)), MailDay::Today);
}

TEST_F(Letters, BringBackThePointsOfARetiredNodeOnce) {
  const std::string guid = "36b1a5f0-9c9e-4a53-8d1e-6d2a5a7c1f10";
  Mastery& spirit = HeroSave().Progress.Player.Masteries.Spirit();
  EXPECT_EQ(LegacySummonAbilityRefund::Run(&HeroSave(), guid), 0);
  EXPECT_FALSE(spirit.TryGetItem(guid));

  spirit[guid].Level = 3;
  spirit[guid].TemporaryMasteryPoints = 1;
  EXPECT_EQ(LegacySummonAbilityRefund::Run(&HeroSave(), guid), 3);
  EXPECT_EQ(LegacySummonAbilityRefund::Run(&HeroSave(), guid), 0);
  EXPECT_EQ(spirit[guid].TemporaryMasteryPoints, 0);
  ASSERT_EQ(MailService::Visible().size(), 1u);
  EXPECT_EQ(Rows(*MailService::Visible().front().Letter), "0:mastery-points:3 ");
}
}  // namespace
