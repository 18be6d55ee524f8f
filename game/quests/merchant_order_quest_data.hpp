// The quest that begins when the hero accepts a merchant's order: find the thing, and bring it back.
#pragma once
#include "game/quests/quest_data.hpp"
#include "game/save/schema/economy/merchant_orders.hpp"

class MerchantOrderQuestData : public QuestData {
 public:
  explicit MerchantOrderQuestData(MerchantOrderQuest& quest) : _merchantQuest(&quest) {}
  static std::vector<Ptr<QuestData>> Collect();

  MerchantOrderQuest& MerchantQuest() const { return *_merchantQuest; }
  LocString Title() const override { return {"Master", "MerchantOrderQuest Title"}; }
  Group ListedUnder() const override { return Group::MerchantOrder; }

 protected:
  ::Quest& Store() const override { return *_merchantQuest; }
  std::vector<Ptr<SubQuestData>> InternalSubQuests() override;

 private:
  const Ptr<MerchantOrderQuest> _merchantQuest;  // the save drops it at midnight
};
