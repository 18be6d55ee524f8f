/*
 * Drops order quests and object states of earlier local days, comparing calendar dates, so the
 * time of day doesn't matter.
 */
#include "game/save/schema/economy/merchant_orders.hpp"

void MerchantOrdersQuests::ClearStates() {
  const DateTime now = NowProvider();
  if (LastUpdatedAd->Date() >= now.Date()) return;
  LastUpdatedAd = now;
  ObjectStates.ClearItems();
}

void MerchantOrdersQuests::ClearExpiredQuests() {
  const DateTime today = NowProvider().Date();
  for (auto& quest : Items())
    if (quest.LastUpdatedAd->Date() < today) Remove(quest);
}
