#include "engine/physics/rigid_body.hpp"
#include "game/combat/health/health.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/drops/kill_drop.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/items/inventory/item_source.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"
#include "game/items/pickups/loot_filter.hpp"
#include "game/items/pickups/loot_filter_hidden_pickups.hpp"
#include "game/items/views/item_data_as_inventory_item.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "tests/game/items/item_test.hpp"
#include "tests/game/support/hero_test.hpp"

namespace {
struct PickUps : WithItems<HeroTest> {
  Ref<InteractablePickUp> Put(std::string_view settings, Vec3 place = {0, 0.2f, 0.5f}) {
    auto pickUp = Spawn("PickUp", place).Find<InteractablePickUp>();
    Set(*pickUp, settings);
    Step(0.1);
    return pickUp;
  }
  void Take() {
    Tap(Interact);
    Step(0.1);
  }
  static int Owned(std::string_view item) { return InventoryExtensions::GetItemsCount(Bag(), *Item(item)); }
};
}  // namespace

TEST_F(PickUps, WhatADeadCharacterDropsBecomesItemsInTheSave) {
  Health& victim = Dummy({0, 0, 4});
  victim.Object().Name = "Satyr";
  Set(victim.Object().Add<KillDrop>(),
      R"({"guaranteed": ["Item-BronzeHelmet"], "eachOf": [{"probability": 1, "reward": "Item-Hide", "count": 2}]})");
  victim.Kill();
  victim.Object().Destroy();
  Step(2);

  const auto loot = Scenes::FindAll<InteractablePickUp>();
  ASSERT_EQ(loot.size(), 3u);
  const Ptr<IInventoryItem> rolled = loot[2]->Item();
  for (size_t taken = 0; taken < loot.size(); ++taken) {
    const auto next = Scenes::FindAll<InteractablePickUp>().front();
    Hero().Tf().SetPosition(Flat(next->Tf().Position()));
    Step(0.1);
    Take();
  }
  EXPECT_EQ(Owned("Item-Hide"), 2);
  const auto helmet = Hero().Equipment().Head().Item();
  ASSERT_TRUE(helmet) << "the first helmet goes on by itself";
  EXPECT_EQ(helmet->ModifiedName().Resolve(), rolled->ModifiedName().Resolve());
  EXPECT_EQ(helmet->BasePriceToSell(), rolled->BasePriceToSell());
  EXPECT_EQ(helmet->ItemStyle(), rolled->ItemStyle());
  EXPECT_EQ(Read(helmet->LocalizedStats()), Read(rolled->LocalizedStats()));
  EXPECT_EQ(ItemSource::KindOf(helmet->StringTags()) + ItemSource::DetailOf(helmet->StringTags()), "enemySatyr");
  EXPECT_TRUE(Scenes::FindAll<InteractablePickUp>().empty());
}

TEST_F(PickUps, APlacedOneIsTakenOnceAndStaysGone) {
  const auto settings = R"({"item": "Item-Hide", "count": 5, "persistent": true,
                            "guid": "11111111-1111-4111-8111-111111111111"})";
  const auto pickUp = Put(settings);
  pickUp->Interacting.Add([] { throw std::runtime_error("a listener fails"); });
  for (int press = 0; press < 2; ++press) pickUp->Interact(*pickUp, Hero().Interactor());
  EXPECT_EQ(TakeErrors().size(), 1u);
  EXPECT_EQ(Owned("Item-Hide"), 5);
  EXPECT_FALSE(Put(settings));

  auto ofSet = [&](int place) {
    return Put(fmt::format(R"({{"dropSet": "DropSet-Militia", "guid": "{}"}})",
                           Guid::FromText(std::to_string(place)).ToString()));
  };
  const auto first = ofSet(0)->Definition();
  EXPECT_TRUE(ofSet(1) && ofSet(2));
  EXPECT_FALSE(ofSet(3)) << "the set has three items";
  EXPECT_EQ(ofSet(0)->Definition(), first);
}

TEST_F(PickUps, AFullBagRefusesEquipmentAlone) {
  Bag().Capacity = Bag().UsedCapacity();
  const auto helmet = Put(R"({"item": "Item-BronzeHelmet"})"), hide = Put(R"({"item": "Item-Hide"})");
  for (auto pickUp : {helmet, hide}) pickUp->Interact(*pickUp, Hero().Interactor());
  Step();
  EXPECT_TRUE(helmet);
  EXPECT_EQ(Owned("Item-BronzeHelmet"), 0);
  EXPECT_EQ(Owned("Item-Hide"), 1);
}

TEST_F(PickUps, FilteredLootIsHiddenUntilItIsRevealedAndAgainWhenTheHeroLeaves) {
  LootFilter::Enabled(ItemCategory::Armour, 2) = false;
  const auto helmet = Finish(Item("Item-BronzeHelmet")->DropItem({0, 0.2f, 0.3f}, nullptr));
  helmet->Find<RigidBody>()->SetKinematic(true);
  Step(0.1);
  EXPECT_EQ(Hero().Interactor().CurrentSelectedInteraction()->Name().Resolve(), "Show 1 hidden item");
  Take();
  EXPECT_EQ(Hero().Interactor().CurrentSelectedInteraction().As<InteractablePickUp>(), helmet);

  Hero().Tf().SetPosition({10, 0, 0});
  Step(0.1);
  EXPECT_FALSE(helmet->IsIncludedInFilters());
  LootFilter::Enabled(ItemCategory::Armour, 2) = true;
  EXPECT_TRUE(helmet->IsIncludedInFilters());
  LootFilter::Enabled(ItemCategory::Armour, *helmet->Style()) = false;
  EXPECT_FALSE(helmet->IsIncludedInFilters());
}

TEST_F(PickUps, WhatAQuestAsksForIsNeverHidden) {
  for (auto* option : LootFilter::AllOptions()) *option = false;
  const auto placed = Put(R"({"item": "Item-EironRing"})"), ordinary = Put(R"({"item": "Item-CopperRing"})");
  EXPECT_TRUE(placed->IsIncludedInFilters());

  const auto ring = Make<ItemDataAsInventoryItem>(Item("Item-CopperRing"));
  ordinary->Initialize(ring);
  EXPECT_FALSE(ordinary->IsIncludedInFilters());
  ring->SetTag(InventoryItemTags::QuestGuid, "a merchant's order");
  ordinary->Initialize(ring);
  EXPECT_TRUE(ordinary->IsIncludedInFilters());
}

TEST_F(PickUps, FilteredMaterialsAreHiddenUnlessTheyGrowOrWerePlaced) {
  for (auto* option : LootFilter::AllOptions()) *option = false;
  EXPECT_FALSE(Finish(Item("Item-Hide")->DropItem({0, 0.2f, 0.3f}, nullptr))->IsIncludedInFilters());
  EXPECT_TRUE(Put(R"({"item": "Item-Hide"})")->IsIncludedInFilters());
}

TEST_F(PickUps, WhatFallsOutOfTheWorldComesBackToTheHero) {
  const auto lost = Finish(Item("Item-TempleKey")->DropItem({100, 0, 0}, nullptr));
  EXPECT_TRUE(StepUntil([&] { return Distance(lost->Tf().Position(), Position()) < 2.5f; }, 10));
}
