// Items that move a quest on when the hero picks them up.
#include "game/items/definitions/item_data.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"
#include "game/quests/scripts/quest_scripts.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

struct FindTheRingCompleter : QuestPickUp {
  void Advance(Quests& quests, const InteractablePickUp&) override {
    MarkCompleted(quests.WhatRemains.FindTheRing);
    MarkActive(quests.WhatRemains.ReturnTheRing);
  }
};
REGISTER_TYPE(FindTheRingCompleter);

struct FindTheRitualBellCompleter : QuestPickUp {
  void Advance(Quests& quests, const InteractablePickUp&) override {
    if (!quests.TheFlyingHorror.FindTheRitualBell.IsActive()) return;
    MarkCompleted(quests.TheFlyingHorror.FindTheRitualBell);
    MarkActive(quests.TheFlyingHorror.PlaceTheBellInTheNest);
  }
};
REGISTER_TYPE(FindTheRitualBellCompleter);

struct GatherEleosiaQuestCompleter : QuestPickUp {
  static constexpr int HerbsNeeded = 10;
  void Advance(Quests& quests, const InteractablePickUp& taken) override {
    const Inventory& inventory = Facade::Storage->CurrentCharacterStorage().Inventory;
    if (InventoryExtensions::GetItemsCount(inventory, *taken.Definition()) < HerbsNeeded) return;
    MarkCompleted(quests.ThePowerOfNature.GatherEleosia);
    MarkActive(quests.ThePowerOfNature.BringTheHerbs);
  }
};
REGISTER_TYPE(GatherEleosiaQuestCompleter);
