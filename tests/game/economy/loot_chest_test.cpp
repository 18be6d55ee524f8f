#include "game/economy/chests/loot_chest.hpp"

#include "game/core/observable_tree_serializer.hpp"
#include "game/economy/resources/resource_object_spawner.hpp"
#include "game/items/drops/waiting_loot.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/save/schema/dungeons/chest_contents.hpp"
#include "tests/game/items/item_test.hpp"
#include "tests/game/support/hero_test.hpp"

namespace {
class Chests : public WithItems<HeroTest> {
 public:
  LootChest& Chest(std::string_view json, Scene& scene = Scenes::Active()) {
    auto& chest = scene.Create("chest").Add<LootChest>();
    chest.SetGuid(Guid::FromText("chest"));
    Set(chest, json);
    return chest;
  }
  static Texts Lying() {
    Step(3);
    Texts names;
    for (auto pickUp : Scenes::FindAll<InteractablePickUp>()) names.push_back(pickUp->Definition()->AssetName());
    return names;
  }
  // Returns what lies on the ground after some seconds, and lets the hero take it.
  static Texts Gathered() {
    const Texts names = Lying();
    for (auto pickUp : Scenes::FindAll<InteractablePickUp>()) pickUp->Interact(*pickUp, Facade::Player->Interactor());
    Step();
    return names;
  }
};

TEST_F(Chests, WhatComesOnlyOnceDoesNotComeBackWithTheChest) {
  constexpr auto Loot = R"({"persistent": false, "items": ["Item-Hide"], "oneOf": [{"weight": 1, "item": "Item-Feather",
      "count": 2}], "eachOf": [{"probability": 1, "item": "Item-BoarTusk"}, {"probability": 0, "item": "Item-Xiphos"}]})";
  auto& chest = Chest(Loot);
  chest.DropItemsValidation = [] { return false; };
  chest.Open();
  EXPECT_EQ(Gathered(), Texts());

  HeroSave().Progress.RuntimeObjectStates.ClearItems();
  Chest(Loot).Open();
  EXPECT_EQ(Gathered(), (Texts{"Item-Hide", "Item-Feather", "Item-Feather", "Item-BoarTusk"}));
  HeroSave().Progress.RuntimeObjectStates.ClearItems();
  Chest(Loot).Open();
  EXPECT_EQ(Gathered(), (Texts{"Item-Feather", "Item-Feather", "Item-BoarTusk"}));
}

TEST_F(Chests, WhatComesOnlyOnceWaitsUntilTheHeroHasTakenIt) {
  constexpr auto Loot = R"({"items": ["Item-Hide", "Item-Hide", "Item-Feather"]})";
  auto& chest = Chest(Loot);
  chest.Open();
  EXPECT_TRUE(SharedSave().Progress.ChestGuaranteeDropped[chest.Guid()].State);
  EXPECT_EQ(Lying().size(), 3u);
  const auto first = Scenes::FindAll<InteractablePickUp>().front();
  first->Interact(*first, Facade::Player->Interactor());

  Chest(Loot);  // the chest is loaded again, while the other two items still lie on the ground
  EXPECT_EQ(Lying().size(), 2u);
  for (auto pickUp : Scenes::FindAll<InteractablePickUp>()) pickUp->Object().DestroyNow();
  Chest(Loot);
  EXPECT_EQ(Gathered(), (Texts{"Item-Hide", "Item-Feather"}));
  Chest(Loot);
  EXPECT_EQ(Gathered(), Texts());
}

// A merchant's order drops its item without a chest if the hero left it beside the open one.
TEST_F(Chests, LootWithoutAChestLeavesWhatTheDeadHaveLeftWhereItFell) {
  const auto fallen = WaitingLoot::Grant(*Item("Item-Hide"));
  fallen->Place = Vec3{500, 0, 0};
  ChestDrop::Run(
      {.AdditionalItems = {Make<ItemDataAsInventoryItem>(Item("Item-Feather"))}, .InScene = &Scenes::Active()})
      .Detach();
  EXPECT_EQ(Lying(), Texts{"Item-Feather"});
  EXPECT_FALSE(fallen->Holder);
}

// The records of older saves lack the fields `Chest` and `Place`.
TEST_F(Chests, WhatADungeonsChestHasKeptInAnOlderSaveIsGivenOnce) {
  const auto kept = Make<ChestContents>("chest");
  const std::string older = fmt::format(
      R"({{"chest":{{"IsUndrawn":"False","Things":{{"1":{{"DataGuid":"\"{}\""}},"2":{{"DataGuid":"what?"}},"3":"?"}}}}}})",
      Item("Item-Hide")->Guid().ToString());
  ASSERT_TRUE(ObservableTreeSerializer().FromJsonOverride(older, *kept, SkipStorageAll));
  EXPECT_EQ(TakeErrors().size(), 1u) << "of the second piece, which can't be read";
  auto comeBack = [&] {
    ChestDrop::Run({.Contents = kept, .OnlyUnclaimed = true, .InScene = &Scenes::Active()}).Detach();
    return Gathered();
  };
  EXPECT_EQ(comeBack(), Texts{"Item-Hide"});
  EXPECT_EQ(comeBack(), Texts());
}

TEST_F(Chests, OpenedByAnotherWhileTheHeroBendsDownItDropsOnce) {
  auto& chest = Chest(R"({"dropItemsOnlyOnce": false, "items": ["Item-Hide"]})");
  chest.Interact(chest, Facade::Player->Interactor());
  Step(0.1);
  chest.Open();
  EXPECT_EQ(Gathered(), Texts{"Item-Hide"});
}

TEST_F(Chests, TheLootOutlivesTheChestButNotItsScene) {
  constexpr auto Loot = R"({"dropItemsOnlyOnce": false, "items": ["Item-Hide", "Item-Hide", "Item-Hide"]})";
  const auto area = Scenes::Create("area");
  auto& chest = Chest(Loot, *area);
  chest.Open();
  chest.Object().DestroyNow();
  EXPECT_EQ(Gathered().size(), 3u);

  HeroSave().Progress.ObjectStates.ClearItems();
  Chest(Loot, *area).Open();
  Step();
  Scenes::Unload(*area);
  EXPECT_LE(Gathered().size(), 1u);  // the first item may already belong to the scene of the ground
}

TEST_F(Chests, AHarvestedSpotStaysEmptyUntilItsCycleIsOver) {
  auto loadSpot = [this]() -> ResourceObjectSpawner& {
    auto& spot = Create("spot").Add<ResourceObjectSpawner>();
    Set(spot, R"({"guid": "0b6f4c1e-52a7-4d0c-9a41-7c3e8f25d9b3", "template": "Resource-IronThistle",
        "restDuration": {"hours": 0}})");
    Step(3.1);
    return spot;
  };
  loadSpot().FindBelow<InteractablePickUp>()->Interacted.Raise();
  auto& harvested = loadSpot();
  EXPECT_FALSE(harvested.FindBelow<InteractablePickUp>());
  harvested.State().HarvestedUntil = harvested.State().HarvestedUntil.Value() - TimeSpan(12, 0, 0);
  EXPECT_TRUE(loadSpot().FindBelow<InteractablePickUp>());
}
}  // namespace
