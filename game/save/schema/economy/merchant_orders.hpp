// Goods that merchants ask for, new ones each day, and the quests of accepted orders.
#pragma once
#include "game/save/schema/economy/daily_counter.hpp"
#include "game/save/schema/quests/quest.hpp"
#include "game/save/schema/world/object_states.hpp"

struct MerchantOrderState : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> Completed{this, "Completed"};
  ObservableProperty<int> SoldCount{this, "SoldCount"};
  ObservableProperty<bool> IsAccepted{this, "IsAccepted"};
  EncryptedProperty_Int RerollSeed{this, "RerollSeed"};  // goes up with each reroll and refresh
  EncryptedProperty_Bool Rerolled{this, "Rerolled"};     // by the player, since the last refresh
};

// The orders of one merchant, keyed by slot.
struct MerchantOrdersState : AutoExpandItemsContainer<MerchantOrderState> {
  using AutoExpandItemsContainer::AutoExpandItemsContainer;
  ObservableProperty<DateTime> LastUpdatedAd{this, "LastUpdatedAd"};  // local time of the day's first orders
  ObservableProperty<int> Seed{this, "Seed"};
  DailyCounter Refreshes{this, "Refreshes"}, Rerolls{this, "Rerolls"};
};
using MerchantOrderStates = AutoExpandItemsContainer<MerchantOrdersState>;  // keyed by the Guid of a MerchantDataOrders

// Which order the quest is for. The locations on the map are names of pins.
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
  ObservableProperty<DateTime> LastUpdatedAd{this, "LastUpdatedAd"};  // the order's day; the quest ends with it
};

struct MerchantOrdersQuests : AutoExpandItemsContainer<MerchantOrderQuest> {
  using AutoExpandItemsContainer::AutoExpandItemsContainer;
  ::ObjectStates<> ObjectStates{this, "ObjectStates"};                // chests opened or freed of guards, items taken
  ObservableProperty<DateTime> LastUpdatedAd{this, "LastUpdatedAd"};  // when ObjectStates was last cleared

  // The source of local time. The game replaces it with its own clock.
  static inline DateTime (*NowProvider)() = &DateTime::Now;

  void ClearStates();         // clears ObjectStates if it is from an earlier day
  void ClearExpiredQuests();  // removes quests from earlier days
  void CleanUpExpired() {
    ClearStates();
    ClearExpiredQuests();
  }
};
