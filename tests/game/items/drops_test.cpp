#include "engine/physics/rigid_body.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "engine/sound/sound_source.hpp"
#include "game/combat/health/health.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/drops/drop_condition.hpp"
#include "game/items/drops/drop_initializer.hpp"
#include "game/items/drops/item_drop_set.hpp"
#include "game/items/drops/kill_drop.hpp"
#include "game/items/drops/waiting_loot.hpp"
#include "game/items/equipment/ring_data.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"
#include "tests/game/items/item_test.hpp"

namespace {
struct ItemDrops : ItemTest {
  static Texts TakeDropped() {
    Texts names;
    for (auto pickUp : Scenes::FindAll<InteractablePickUp>()) {
      names.push_back(pickUp->Definition()->AssetName());
      pickUp->Object().DestroyNow();
    }
    return names;
  }
  KillDrop& Victim(std::string_view settings) {
    auto& object = Scenes::Active().Create("Satyr", nullptr, false);
    object.Add<Health>();
    auto& drop = object.Add<KillDrop>();
    Set(drop, settings);
    object.SetActive(true);
    return drop;
  }
  static void Floor(Scene& scene, float top, std::string_view layer = "Default") {
    auto& floor = scene.Create("floor");
    floor.SetLayer(Layers::Index(layer));
    floor.Tf().SetPosition({0, top - 0.5f, 0});
    floor.Tf().SetLocalScale({40, 1, 40});
    floor.Add<BoxCollider>();
  }
};
}  // namespace

// The promised distribution is calculated here again, independently of the code that keeps it.
TEST_F(ItemDrops, AMillionTriesFollowTheExactDistributionOfPity) {
  constexpr int Tries = 1'000'000, Pity = 30, SoftStart = 10;
  constexpr double Chance = 0.02, SoftStep = 0.005;
  const auto set = Define<ItemDropSet>("Set", R"({"items": ["Item-Hide", "Item-Feather", "Item-BoarTusk"]})");
  const auto drop = Define<ItemDropSetRandomDrop>(
      "Drop", R"({"set": "Set", "chance": 0.02, "softPityStart": 10, "softPityStep": 0.005, "pity": 30})");

  RandomStream rnd(12);
  DropSetState& state = set->State();
  std::vector<int> waits(Pity + 1);
  int drops = 0, hides = 0;
  for (int i = 0, waited = 1; i < Tries; ++i, ++waited) {
    const auto item = set->TryDropRandom(state.KillsSinceDrop, *drop, &rnd);
    if (!item) continue;
    ASSERT_LE(waited, Pity);
    ++waits[size_t(std::exchange(waited, 0))];
    ++drops;
    hides += item == set->Items()[0];
    state.ClearItems();
  }

  double chiSquare = 0, stillWaiting = 1;
  for (int n = 1; n <= Pity; ++n) {
    const double chance = n == Pity ? 1 : Chance + SoftStep * std::max(n - SoftStart, 0);
    const double expected = drops * stillWaiting * chance;
    chiSquare += std::pow(waits[size_t(n)] - expected, 2) / expected;
    stillWaiting *= 1 - chance;
  }
  RecordProperty("chiSquare", fmt::format("{:.1f} of {} drops", chiSquare, drops));
  EXPECT_LT(chiSquare, 58.3) << "29 degrees of freedom: a fair set lies above once in a thousand";
  EXPECT_NEAR(hides, drops / 3., 4 * std::sqrt(drops * 2. / 9));
}

TEST_F(ItemDrops, ASetGivesEachItemOnceAndCountsOnlyTriesThatCouldDrop) {
  const auto set = Define<ItemDropSet>("Set", R"({"items": ["Item-Hide", "Item-Feather"]})");
  Define<DropCondition_EverReceivedAnyOf>("Key", R"({"items": ["Item-TempleKey"]})");
  const auto drop =
      Define<ItemDropSetRandomDrop>("Drop", R"({"set": "Set", "chance": 0, "pity": 2, "condition": "Key"})");
  EXPECT_FALSE(drop->TryDropFromKill());
  EXPECT_EQ(set->State().KillsSinceDrop, 0);

  EXPECT_FALSE(set->HasTaken("chest"));
  const auto inChest = set->TryTake("chest");
  Facade::RewardsReceiver->ReceiveItemRandomized(*Item("Item-TempleKey"));
  EXPECT_FALSE(drop->TryDropFromKill());
  EXPECT_FALSE(drop->TryDropFromChest()) << "chests are counted apart";
  const auto fromKill = drop->TryDropFromKill();
  EXPECT_TRUE(fromKill && inChest && fromKill != inChest);

  EXPECT_FALSE(drop->TryDropFromKill() || set->TryTake("another chest"));
  EXPECT_EQ(set->State().KillsSinceDrop, 0);
  EXPECT_EQ(set->TryTake("chest"), inChest);
}

TEST_F(ItemDrops, ADropLandsInTheSceneOfTheGroundBelow) {
  const auto meadow = Scenes::Create("Meadow"), lake = Scenes::Create("Lake");
  Floor(*meadow, 0);
  Floor(*lake, 1, "Water");
  Step();
  EXPECT_EQ(ItemData::ResolveDropScene({0, 9, 0}, &Scenes::Active()).Get(), &Scenes::Active());
  EXPECT_EQ(ItemData::ResolveDropScene({0, 2, 0}, &Scenes::Active()), meadow);
  Scenes::Unload(*lake);

  for (auto& data : Facade::Items) {
    if (!data->DropPrefab().IsSet()) continue;
    const auto pickUp = Finish(data->DropItem({Random::Float(-15, 15), 1, Random::Float(-15, 15)}, &Scenes::Active()));
    EXPECT_EQ(pickUp->Object().InScene(), meadow);
    EXPECT_EQ(bool(pickUp->Item()), bool(data.As<EquipmentData>()));
  }
  Step(4);
  for (auto pickUp : Scenes::FindAll<InteractablePickUp>()) {
    EXPECT_NEAR(pickUp->Find<Collider>()->WorldBounds().Min.Y, 0, 0.1) << pickUp->Object().Name;
    EXPECT_LT(Length(pickUp->Find<RigidBody>()->Velocity()), 0.2) << pickUp->Object().Name;
  }
}

TEST_F(ItemDrops, WhatWaitsToBeTakenFallsAsTheSamePieceUntilHeHasIt) {
  Define<RingData>("Ring", R"({"dropPrefab": "Model-CopperRing", "rarity": "Rarity-Ring-2"})");
  const auto any = Define<RingData>("Any", R"({"dropPrefab": "Model-CopperRing", "randomDrop": ["Ring"]})");
  const WaitingPieces& loot = HeroSave().Progress.WaitingLoot;
  auto takeUp = [&] { return WaitingLoot::TakeUp(loot, Scenes::Active(), [](auto&) { return true; }); };
  auto textOf = [](InteractablePickUp& pickUp) {
    return fmt::format("{} {}", pickUp.Item()->Durability()->Value(),
                       fmt::join(Read(pickUp.Item()->LocalizedStats()), ", "));
  };
  const auto first = WaitingLoot::Grant(*any), second = WaitingLoot::GrantFallen(*any, Vec3::Up, Scenes::Active());
  EXPECT_EQ(takeUp(), WaitingLoot::Pieces{first}) << "the other one is about to fall";

  const auto pickUp = Finish(WaitingLoot::Drop(first, {}, &Scenes::Active()));
  const auto other = Finish(WaitingLoot::Drop(second, {}, &Scenes::Active()));
  const std::string piece = textOf(*pickUp);
  EXPECT_NE(textOf(*other), piece);
  pickUp->Object().DestroyNow();
  EXPECT_EQ(takeUp(), WaitingLoot::Pieces{first});
  const auto again = Finish(WaitingLoot::Drop(first, {}, &Scenes::Active()));
  EXPECT_EQ(textOf(*again), piece) << "to come back makes it no better";

  again->Interacted.Raise();
  again->Object().DestroyNow();
  other->Object().DestroyNow();
  EXPECT_EQ(takeUp(), WaitingLoot::Pieces{second});
}

TEST_F(ItemDrops, WhatHasLainThereBeforeIsBackWithoutASound) {
  Spawn("SoundManager");
  auto soundsOf = [&](Fall fall) {
    Finish(DropRolled(RollDrop(*Load<ItemData>("Item-MarbleShard")), {}, &Scenes::Active(), fall));
    Step(0.1);
    return std::ranges::count_if(Scenes::FindAll<SoundSource>(), [](auto source) { return source->IsPlaying(); });
  };
  EXPECT_EQ(soundsOf(Fall::Silent), 0);
  EXPECT_EQ(soundsOf(Fall::Heard), 1);
}

TEST_F(ItemDrops, EquipmentIsRolledAsAskedAndARandomRingNeverLandsAsItself) {
  Define<ItemDataDropInitializer_QuestTag>("Tag", R"({"questGuid": "errand"})");
  const auto ring = Define<RingData>(
      "Ring", R"({"dropPrefab": "Model-CopperRing", "rarity": "Rarity-Ring-2", "dropInitializers": ["Tag"]})");
  const auto bare = Finish(ring->DropItem({}, nullptr, 0.25f, false))->Item();
  EXPECT_EQ(bare->Durability()->Value(), 0.25f);
  EXPECT_EQ(bare->Modifiers()->Count(), 0);
  EXPECT_EQ(bare->TryGetTag(InventoryItemTags::QuestGuid)->Value(), "errand");
  bare->RemoveTag(InventoryItemTags::QuestGuid);
  ring->InitializeDrop(*bare);
  EXPECT_FALSE(bare->HasTag(InventoryItemTags::QuestGuid));

  const auto any = Define<RingData>("Any", R"({"dropPrefab": "Model-CopperRing", "randomDrop": ["Ring"]})");
  for (int i = 0; i < 12; ++i) {
    const auto landed = Finish(any->DropItem({}, nullptr, {}, false))->Item();
    EXPECT_EQ(landed->Item().Get(), ring.Get());
    EXPECT_GT(landed->Modifiers()->Count(), 0);
  }
  Set(*ring, R"({"randomDrop": ["Any"]})");
  EXPECT_TRUE(Finish(any->DropItem({}, nullptr))) << "rings that only lead to each other still end";
  Set(*ring, R"({"randomDrop": []})");  // otherwise the two rings would keep each other alive for ever
}

TEST_F(ItemDrops, AKillDropsItsListsInOrderAndFillsItsPlacesOnce) {
  Define<ItemDropSet>("Set", R"({"items": ["Item-TempleKey"]})");
  auto& drop = Victim(R"({"guid": "11111111-1111-4111-8111-111111111111", "dropSet": "Set", "dropSetCount": 2,
      "oneOf": [{"weight": 0, "reward": "Item-OliveWood"}, {"weight": 1, "reward": "Item-Hide", "count": 2}],
      "eachOf": [{"probability": 0, "reward": "Item-GraveDust"}, {"probability": 1, "reward": "Item-Feather"}],
      "guaranteed": ["Item-BoarTusk"]})");
  drop.DropLoot();
  for (auto pickUp : Scenes::FindAll<InteractablePickUp>())
    EXPECT_NEAR(Distance(pickUp->Tf().Position(), Vec3::Up), 0.25, 1e-4);
  EXPECT_EQ(TakeDropped(), (Texts{"Item-Hide", "Item-Hide", "Item-Feather", "Item-BoarTusk", "Item-TempleKey"}));
  drop.DropLoot();
  EXPECT_EQ(TakeDropped().size(), 4u);

  const auto sure = Define<ItemDropSetRandomDrop>("Sure", R"({"set": "DropSet-Militia", "chance": 1})");
  SpawnOverrides overrides;
  overrides.Set({.Name = "loot", .Object = sure.Get()});
  overrides.Set({.Name = "the same again", .Object = sure.Get()});
  drop.Initialize(overrides);
  drop.DropLoot();
  EXPECT_EQ(TakeDropped().size(), 5u);

  overrides.Set({.Name = "summoned"});
  drop.Initialize(overrides);
  drop.DropLoot();
  EXPECT_EQ(TakeDropped(), Texts());
}
