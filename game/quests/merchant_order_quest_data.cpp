#include "game/quests/merchant_order_quest_data.hpp"

#include "game/quests/quests_manager.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

static const QuestSource merchantOrders{QuestSource::MerchantOrders, &MerchantOrderQuestData::Collect};

std::vector<Ptr<QuestData>> MerchantOrderQuestData::Collect() {
  std::vector<Ptr<QuestData>> quests;
  for (auto& quest : Facade::Storage->CurrentCharacterStorage().Progress.MerchantOrdersQuests().Items())
    quests.push_back(Make<MerchantOrderQuestData>(quest));
  return quests;
}

static Ptr<SubQuestData> Step(SubQuest& step, std::string_view key, std::string pin) {
  const auto text = [&](std::string_view which) {
    return LocString("Master", Name(fmt::format("MerchantOrderQuest-{}-{}", key, which)));
  };
  const auto data = Make<SubQuestData>(step, text("title"), text("desc"));
  data->IndicatorName = std::move(pin);
  return data;
}

std::vector<Ptr<SubQuestData>> MerchantOrderQuestData::InternalSubQuests() {
  MerchantOrderCache& order = _merchantQuest->MerchantOrderCache;
  return {Step(_merchantQuest->FindItem, "FindItem", order.OrderLocationOnMap()),
          Step(_merchantQuest->DeliverItem, "DeliverItem", order.MerchantLocationOnMap())};
}
