#include "game/items/equipment/ring_data.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/items/inventory/item_source_analytics.hpp"
#include "game/items/inventory/sourced_rewards_receiver.hpp"
#include "game/items/inventory/storage_master_transfer.hpp"
#include "game/items/usable/dye_bottle.hpp"
#include "game/items/usable/repair_hammer_data.hpp"
#include "tests/game/items/item_test.hpp"
#include "tests/support/scripted_clients.hpp"

using namespace InventoryExtensions;
using ItemInventory = ItemTest;

namespace {
std::optional<int> answer;
Task<std::optional<int>> Answer(Ptr<IInventoryItem>, bool) { co_return answer; }
}  // namespace

TEST_F(ItemInventory, RemovingByDefinitionSparesWhatIsWornOrLocked) {
  const auto helmet = Item("Item-BronzeHelmet"), hide = Item("Item-Hide");
  const auto worn = Own(helmet), locked = Own(helmet), spare = Own(helmet);
  Own(Item("Item-BronzeGreaves"));
  Bag().Slots.Head().GetSlotAt(0) = worn->Guid();
  *locked->IsLockedInTheInventory() = true;
  RemoveItems(Bag(), *helmet, 0);
  EXPECT_TRUE(HasItem(Bag(), *helmet, 3));
  RemoveItems(Bag(), *helmet, 3);
  EXPECT_EQ(GetItemsFor(Bag(), helmet), (std::vector<Ptr<InventoryItem>>{&worn->Item(), &locked->Item()}));

  RemoveConcreteItems(Bag(), *worn);
  EXPECT_EQ(Bag().Equipment.Count(), 2);
  EXPECT_EQ(Bag().Slots.Head().GetSlotAt(0), "");

  Facade::RewardsReceiver->ReceiveItemRandomized(*hide, 5);
  RemoveConcreteItems(Bag(), *StoreItemAsInventoryItem::ReceivedCount(*GetItemsFor(Bag(), hide)[0], 2));
  RemoveItems(Bag(), *hide, -4);
  EXPECT_EQ(GetItemsCount(Bag(), *hide), 3);
  RemoveItems(Bag(), *hide, 5);
  EXPECT_EQ(Bag().Stackables.Count(), 0);
}

TEST_F(ItemInventory, LocksTravelWithTheirItemsAndStrayOnesAreMended) {
  StorageMaster& storage = SharedSave().StorageMaster;
  const auto locked = Own(Item("Item-BronzeHelmet")), free = Own(Item("Item-BronzeGreaves"));
  *locked->IsLockedInTheInventory() = true;
  const auto& stored = storage.Equipment.Add(MakeItem<InventoryItemEquipment>(Guid::New()));
  StorageMasterTransfer::SetLocked(Bag().LockedItems, stored.Key(), true);
  Bag().LockedItems["long gone"];

  const Ptr<InventoryItemEquipment> moved[] = {&Bag().Equipment[locked->Guid()], &Bag().Equipment[free->Guid()]};
  Inventory* const heroes[] = {&Bag()};
  StorageMasterTransfer::Move(moved, Bag().Equipment, storage.Equipment, heroes);
  EXPECT_EQ(Bag().Equipment.Count() + Bag().LockedItems.Count(), 0);
  EXPECT_EQ(storage.LockedItems.Count(), 2);
  EXPECT_TRUE(StorageMasterTransfer::IsLocked(&storage.LockedItems, stored.Key()));
  EXPECT_TRUE(locked->IsLockedInTheInventory()->Value());

  *free->IsLockedInTheInventory() = true;  // the item's view still works after the move to the storage
  EXPECT_EQ(storage.LockedItems.Count(), 3);
}

TEST_F(ItemInventory, NewItemsAreStampedOnceWithTheInnermostSource) {
  auto stamp = [](Ptr<IInventoryItem> item) {
    return ItemSource::KindOf(item->StringTags()) + ":" + ItemSource::DetailOf(item->StringTags());
  };
  const auto helmet = Item("Item-BronzeHelmet");
  EXPECT_EQ(stamp(Own(helmet)), "legacy:");
  {
    const auto outer = ItemSource::Push(ItemSource::Boss);
    SourcedRewardsReceiver fromQuest(*Facade::RewardsReceiver, ItemSource::Quest, " Kostas(Clone) ");
    const auto gift = fromQuest.ReceiveItemRandomized(*helmet);
    EXPECT_FALSE(ItemSource::StampNew(*gift));
    EXPECT_EQ(stamp(gift), "quest:Kostas");
    EXPECT_EQ(stamp(Facade::RewardsReceiver->ReceiveItemRandomized(*helmet)), "boss:");
  }
  EXPECT_EQ(stamp(Facade::RewardsReceiver->ReceiveItemRandomized(*helmet)), "other:");
  EXPECT_EQ(ItemSource::Clean(std::string(99, 'a') + "ΩΩ"), std::string(99, 'a') + "Ω");
}

TEST_F(ItemInventory, ValuableGearIsReportedAsItComesAndOnceADay) {
  StartServices();
  SourcedRewardsReceiver fromBoss(*Facade::RewardsReceiver, ItemSource::Boss, "Talos");
  fromBoss.ReceiveItemRandomized(*Define<RingData>("Plain", R"({"rarity": "Rarity-Armour-4"})"));
  fromBoss.ReceiveItemRandomized(*Define<RingData>("Fine", R"({"rarity": "Rarity-Armour-5"})"));
  Own(Define<RingData>("Famous", R"({"styleOverride": "Style-Unique"})"));
  ItemSourceAnalytics::SendDailySnapshot();
  ItemSourceAnalytics::SendDailySnapshot();

  Texts sent;
  for (auto& event : SentEvents()) {
    if (!event.Name.starts_with("gear_")) continue;
    sent.push_back(event.Name);
    for (auto& [name, value] : event.Values) {
      if (auto* text = std::get_if<std::string>(&value)) sent.back() += " " + *text;
      if (auto* number = std::get_if<int64_t>(&value); number && *number == 1) sent.back() += " " + name;
    }
  }
  EXPECT_EQ(sent, (Texts{"gear_received Fine star5 boss Talos hero_level", "gear_owned hero_level inv_unique inv_star5",
                         "gear_owned_src hero_level src_boss src_legacy"}));
}

TEST_F(ItemInventory, AConsumableLeavesItsStackOnlyIfThePlayerAgrees) {
  ConsumableItem::PickAmount = &Answer;
  const auto dye = Load<DyeBottle>("Item-SeaBlueDye");
  const auto stack = Facade::RewardsReceiver->ReceiveItemRandomized(*dye, 3);
  answer = {};
  dye->ContextItems()[0].Action(stack);
  EXPECT_EQ(GetItemsCount(Bag(), *dye), 3);
  EXPECT_EQ(Bag().TunicColor, Guid());
  answer = 5;
  dye->ContextItems()[0].Action(stack);
  EXPECT_EQ(Bag().Stackables.Count(), 0);
  EXPECT_EQ(Bag().TunicColor, dye->Guid());
}

TEST_F(ItemInventory, AHammerMendsByStarsAndBreaksAsOftenAsItPromises) {
  const auto hammer = Define<RepairHammerData>("Hammer-Crude");
  const auto ring = Own(Define<RingData>("Fine", R"({"rarity": "Rarity-Armour-5"})"));
  *ring->Durability() = 0;
  hammer->Repair(*ring);
  EXPECT_EQ(ring->Durability()->Value(), 0) << "the hero has none";

  Facade::RewardsReceiver->ReceiveItemRandomized(*hammer, 10);
  for (int blow = 1; blow <= 7; ++blow) {
    hammer->Repair(*ring);
    EXPECT_NEAR(ring->Durability()->Value(), std::min(0.2 * blow, 1.), 1e-6);
  }
  EXPECT_EQ(GetItemsCount(Bag(), *hammer), 6) << "four of five break it, and what is whole costs nothing";
}
