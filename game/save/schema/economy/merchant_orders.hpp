// Goods that merchants ask for, new ones each day, and the quests that come of accepting an order.
#pragma once
#include "game/save/schema/economy/daily_counter.hpp"
#include "game/save/schema/quests/quest.hpp"
#include "game/save/schema/world/object_states.hpp"

struct MerchantOrderState : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> Completed{this, "Completed"};
  ObservableProperty<int> SoldCount{this, "SoldCount"};
  ObservableProperty<bool> IsAccepted{this, "IsAccepted"};
  EncryptedProperty_Int RerollSeed{this, "RerollSeed"};  // goes up when another order takes the slot
  EncryptedProperty_Bool Rerolled{this, "Rerolled"};     // by the player, since the last refresh
};

// The orders of one merchant, by their slots.
struct MerchantOrdersState : AutoExpandItemsContainer<MerchantOrderState> {
  using AutoExpandItemsContainer::AutoExpandItemsContainer;
  ObservableProperty<DateTime> LastUpdatedAd{this, "LastUpdatedAd"};  // local time at which they were made
  ObservableProperty<int> Seed{this, "Seed"};
  DailyCounter Refreshes{this, "Refreshes"}, Rerolls{this, "Rerolls"};
};
using MerchantOrderStates = AutoExpandItemsContainer<MerchantOrdersState>;  // by the Guid of the merchant

// What the order was made of. Locations are keys of the map.
struct MerchantOrderCache : AutoExpandItemsContainer<ObservableProperty<std::string>> {
  using AutoExpandItemsContainer::AutoExpandItemsContainer;
  ObservableProperty<std::string>& QuestCombinedGuid() { return (*this)["QuestCombinedGuid"]; }  // merchant-slot-day
  ObservableProperty<std::string>& OrderGuid() { return (*this)["OrderGuid"]; }                  // the slot
  ObservableProperty<std::string>& MerchantGuid() { return (*this)["MerchantGuid"]; }
  ObservableProperty<std::string>& MerchantLocationOnMap() { return (*this)["MerchantLocationOnMap"]; }
  ObservableProperty<std::string>& OrderLocationOnMap() { return (*this)["OrderLocationOnMap"]; }
  ObservableProperty<std::string>& ChosenLocationGuid() { return (*this)["ChosenLocationGuid"]; }
};

struct MerchantOrderQuest : Quest {
  using Quest::Quest;
  ::MerchantOrderCache MerchantOrderCache{this, "MerchantOrderCache"};
  SubQuest FindItem{this, "FindItem"}, DeliverItem{this, "DeliverItem"};
  ObservableProperty<DateTime> LastUpdatedAd{this, "LastUpdatedAd"};  // that of the orders: the quest ends with the day
};

struct MerchantOrdersQuests : AutoExpandItemsContainer<MerchantOrderQuest> {
  using AutoExpandItemsContainer::AutoExpandItemsContainer;
  ::ObjectStates<> ObjectStates{this, "ObjectStates"};                // spots that were cleared of guards today
  ObservableProperty<DateTime> LastUpdatedAd{this, "LastUpdatedAd"};  // when these were last forgotten

  // The source of local time. The game replaces it with its own clock.
  static inline DateTime (*NowProvider)() = &DateTime::Now;

  void ClearStates();         // if they are from an earlier day
  void ClearExpiredQuests();  // the same
  void CleanUpExpired() {
    ClearStates();
    ClearExpiredQuests();
  }
};
