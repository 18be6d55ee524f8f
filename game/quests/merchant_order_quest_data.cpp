#include "game/quests/merchant_order_quest_data.hpp"

#include <algorithm>

#include "engine/core/start_up.hpp"
#include "game/app/gameplay/gameplay.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

static const QuestSource merchantOrders{QuestSource::MerchantOrders, &MerchantOrderQuestData::Collect};

static MerchantOrdersQuests& OrdersOfToday() {
  return Facade::Storage->CurrentCharacterStorage().Progress.MerchantOrdersQuests();
}

std::vector<Ptr<QuestData>> MerchantOrderQuestData::Collect() {
  std::vector<Ptr<QuestData>> quests;
  for (auto& quest : OrdersOfToday().Items()) quests.push_back(Make<MerchantOrderQuestData>(quest));
  return quests;
}

// Drops orders from the log when their day ends during play.
static Task<> DropEndedOrders(Ref<Gameplay> gameplay) {
  constexpr double PollInterval = 5;
  const auto hasEnded = [](const Ptr<QuestData>& quest) {
    const auto order = quest.As<MerchantOrderQuestData>();
    return order && !OrdersOfToday().TryGetItem(order->MerchantQuest().Key());
  };
  while (co_await Wait::Seconds(PollInterval, gameplay, Clock::Real).Quiet())
    if (std::ranges::any_of(Facade::QuestsManager->QuestsData(), hasEnded)) Facade::QuestsManager->ClearCache();
}

START_UP(BeforeFirstScene,
         [] { Gameplay::HeroSpawned.Add([](Gameplay& gameplay) { DropEndedOrders(&gameplay).Detach(); }); });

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
