#include "game/economy/order_spots/merchant_order_quest_location.hpp"

#include <algorithm>

#include "engine/core/start_up.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "game/dungeons/logic/layout/block_guids.hpp"
#include "game/economy/chests/loot_chest.hpp"
#include "game/economy/order_spots/merchant_order_chest_guards.hpp"
#include "game/economy/orders/merchant_data_orders.hpp"
#include "game/economy/orders/merchant_order.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"
#include "game/items/views/item_data_as_inventory_item.hpp"
#include "game/quests/mark_quests.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(MerchantOrderQuestLocation);
START_UP(ResetStatics, [] { MerchantOrderQuestLocation::DebugChestsEverywhere = false; });

using Spot = MerchantOrderQuestLocation;

static MerchantOrdersQuests& OrderQuests() {
  return Facade::Storage->CurrentCharacterStorage().Progress.MerchantOrdersQuests();
}

void Spot::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("locationName", _locationName);
  f("camp", _camp);
  f("spawners", _spawners, Fill::Child);
}

void Spot::OnCreated() {
  for (auto spawner : _spawners) spawner->Object().SetActive(false);
}

void Spot::OnEnabled() {
  if (!_locationName.empty()) _all.push_back(this);  // a spot without a place name isn't used
}

void Spot::OnDisabled() { std::erase(_all, this); }

void Spot::OnFirstFrame() {
  if (_locationName.empty()) return;
  AssignOrders();
  Facade::QuestsManager->QuestUpdated.Add(this, &Spot::OnQuestUpdated);
  if (DebugChestsEverywhere) ShowDebugChest();
}

// Orders and their spots

// The hero may accept an order while the place is loaded already.
void Spot::OnQuestUpdated(Quest& quest) {
  if (As<MerchantOrderQuest>(&quest) && quest.IsActive()) AssignOrders();
}

// Orders are removed from the save when their day is over, which frees their spots.
bool Spot::IsTaken() const { return _chosen && _chosen->Parent(); }

Spot::Spots Spot::Group() const {
  Spots group;
  for (auto spot : _all)
    if (spot->_locationName == _locationName) group.push_back(spot);
  return group;
}

void Spot::AssignOrders() const {
  std::vector<Ref<MerchantOrderQuest>> withoutSpot;
  const Spots group = Group();
  for (auto& quest : OrderQuests().Items()) {
    MerchantOrderCache& order = quest.MerchantOrderCache;
    if (order.OrderLocationOnMap().Value() != _locationName) continue;
    const std::string chosen = order.ChosenLocationGuid();
    const auto spot = std::ranges::find(group, chosen, [](auto one) { return one->_guid.ToString(); });
    if (spot != group.end() && !quest.IsActive())
      (*spot)->_chosen = &quest;  // stays taken: its open chest would be open for another of today's orders too
    else if (spot != group.end())
      (*spot)->ChooseQuest(&quest).Detach();
    else if (chosen.empty() && quest.IsActive())
      withoutSpot.push_back(&quest);
  }
  for (auto quest : withoutSpot) {
    Spots free = group;
    std::erase_if(free, [](auto spot) { return spot->IsTaken(); });
    if (free.empty()) return;
    free[size_t(Random::Int(0, int(free.size())))]->ChooseQuest(quest).Detach();
  }
}

Task<> Spot::ChooseQuest(Ref<MerchantOrderQuest> quest) {
  if (IsTaken()) co_return;
  _chosen = quest;
  MerchantOrderCache& cache = quest->MerchantOrderCache;
  cache.ChosenLocationGuid() = _guid.ToString();
  const std::string slot = cache.OrderGuid();
  const auto board = Facade::MerchantDataOrders.Find(cache.MerchantGuid().Value());
  if (!board) co_return;

  const auto orders = co_await board->GatherOrders();
  const auto order = std::ranges::find(orders, slot, [](auto& one) { return one->OrderGuid; });
  if (!Alive() || !IsTaken() || _chosen != quest || order == orders.end() || !(*order)->GeneratedItem) co_return;
  const Ptr<ItemDataAsInventoryItem> item = (*order)->GeneratedItem;
  const std::string name = (*order)->QuestCombinedGuid();  // not OrderGuid, which two merchants may share
  ShowSpawners({this, [this, quest, item, name](LootChest& chest) {
                  SetUpChest(chest);
                  chest.SetCache(&OrderQuests().ObjectStates);
                  FollowChest(chest, quest);
                  PutInto(chest, item, name);
                  chest.ReInitializeOpenedState();
                  MerchantOrderChestGuards::Guard(chest, {_locationName, name, _guid, _camp});
                }});
}

// Puts the order's item into the chest. If the chest is open but nobody has taken the item, it lies there again: the
// dropped item is lost with its scene, and the hero may have no other that the merchant accepts.
void Spot::PutInto(LootChest& chest, Ptr<ItemDataAsInventoryItem> item, const std::string& order) {
  const Ref<ObservableProperty<bool>> isTaken = &OrderQuests().ObjectStates[order + "/taken"].State;
  const Callback<void(InteractablePickUp&)> released(this, [this, item, isTaken](InteractablePickUp& loot) {
    if (loot.Item() != item) return;
    loot.Interacted.Add(this, [isTaken] {
      if (isTaken) *isTaken = true;
    });
  });
  if (!chest.IsOpened()) {
    chest.AdditionalItemsToDrop.push_back(item);
    chest.ItemDropped.Add(released);
  } else if (!*isTaken) {
    ChestDrop::Run({.AdditionalItems = {item},
                    .ChestName = chest.Object().Name,
                    .InScene = chest.Object().InScene(),
                    .ExtraOrigin = chest.Tf().Position() + Vec3::Up,
                    .Released = released})
        .Detach();
  }
}

void Spot::ShowSpawners(Callback<void(LootChest&)> chestSpawned) {
  for (auto earlier : std::exchange(_shown, {}))
    if (earlier) earlier->Destroy();  // with its chest and those who guard it
  for (auto model : _spawners) {
    AsyncObjectSpawner& spawner = Clone(*model, Place::Under(*model->Tf().Parent()));
    _shown.push_back(&spawner.Object());
    spawner.Spawned.Add(this, [chestSpawned](SceneObject& instance) {
      if (const auto chest = instance.Find<LootChest>()) chestSpawned(*chest);
    });
    spawner.Object().SetActive(true);
  }
}

// All spots share one template, so each chest gets a GUID of its own, to remember whether it was opened.
void Spot::SetUpChest(LootChest& chest) const {
  chest.SetGuid(BlockGuids::Scoped(_guid, chest.Guid()));
  chest.SetPersistent(true);
}

void Spot::FollowChest(LootChest& chest, Ref<MerchantOrderQuest> quest) const {
  const auto tell = [quest](const auto&) {
    if (!quest) return;
    Guarded([&] { MarkCompleted(quest->FindItem); });
    Guarded([&] { MarkActive(quest->DeliverItem); });
  };
  if (chest.IsOpened()) tell(chest.IsOpened());
  chest.IsOpened().ValueChanged.Add(&chest, tell);
}

// For developers: a chest at every free spot, without an order and not saved

int Spot::SetDebugChestsEverywhere(bool on) {
  DebugChestsEverywhere = on;
  const Spots spots = _all;
  if (on)
    for (auto spot : spots) spot->ShowDebugChest();
  return int(spots.size());
}

void Spot::ShowDebugChest() {
  if (IsTaken() || std::exchange(_debugChest, true)) return;
  ShowSpawners({this, [this](LootChest& chest) {
                  SetUpChest(chest);
                  chest.SetPersistent(false);
                  chest.ReInitializeOpenedState();
                  const std::string order = "debug-order-chests-" + Guid::New().ToDigits();
                  MerchantOrderChestGuards::Guard(chest, {_locationName, order, _guid, _camp, false});
                }});
}
