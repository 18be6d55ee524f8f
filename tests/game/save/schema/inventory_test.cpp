/*
 * Checks when a hero's inventory counts as full, which slots it has, and what an item tells its
 * listeners when it moves. The tests share a fixture that makes a new CharacterStorage, and they
 * add and remove items through its Inventory.
 */
#include "game/save/schema/hero/character_storage.hpp"
#include "tests/logged.hpp"

namespace {
struct HeroInventory : testing::Test {
  Ptr<CharacterStorage> Hero = Make<CharacterStorage>("hero");
  Inventory& Carried = Hero->Inventory;
};
}  // namespace

TEST_F(HeroInventory, IsFullOfEquipmentAlone) {
  for (int i = 0; i < 49; ++i) Carried.Equipment.Add(MakeItem<InventoryItemEquipment>(Guid::New()));
  for (int i = 0; i < 200; ++i) Carried.Stackables.Add(MakeItem<InventoryItemStackable>(Guid::New()));
  EXPECT_FALSE(Carried.IsFull());
  auto& last = Carried.Equipment.Add(MakeItem<InventoryItemEquipment>(Guid::New()));
  EXPECT_TRUE(Carried.IsFull());
  // Wearing the item frees no place, as it stays in Equipment. Removing it from there also takes
  // it out of the slot.
  Carried.Slots.Head().SetEquippedItem(&last);
  EXPECT_TRUE(Carried.IsFull());
  Carried.Equipment.Remove(last);
  EXPECT_FALSE(Carried.IsFull());
  EXPECT_FALSE(Carried.Slots.Head().AnyEquipped());
}

TEST_F(HeroInventory, HasTwelveSlotsInOrder) {
  std::string keys;
  for (auto* slot : Carried.Slots.All()) {
    EXPECT_TRUE(slot->IsActive && slot->SlotsCount == 1 && slot->HasEmptySlot());
    keys.append(slot->Key()).append(" ");
  }
  EXPECT_EQ(keys, "RightArm LeftArm RightArm2 LeftArm2 Head Body Gloves Boots Pendant Ring1 Ring2 Potion ");
  EXPECT_EQ(Carried.Slots.Count(), 12);
}

TEST_F(HeroInventory, TellsAnItemWhenItChangesHands) {
  const Guid data = Guid::New();
  auto item = MakeItem<InventoryItem>(data), other = MakeItem<InventoryItem>(data);
  EXPECT_EQ(item->DataGuid, data);
  // Two items of the same data still get keys of their own.
  EXPECT_TRUE(Guid::Parse(item->Key()) && item->Key() != other->Key() && item->Key() != data.ToString());

  std::vector<bool> owned;
  item->ParentChanged.Add(Hero.Get(), [&](InventoryItem& moved) { owned.push_back(moved.Parent()); });
  // This listener throws on purpose. The item still moves both times, and each failure is logged,
  // which makes two errors.
  item->ParentChanged.Add(Hero.Get(), [](auto&) { throw std::runtime_error("a view of the item failed"); });
  Carried.Other.Add(item);
  Carried.Other.Remove(*item);
  EXPECT_THAT(owned, testing::ElementsAre(true, false));
  EXPECT_EQ(TakeErrors().size(), 2);
}
