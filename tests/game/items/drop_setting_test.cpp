/*
 * Tests what drops and how often: tiers that are overdue, tiers that have no items, promised gear,
 * and the extra hammers and schemas from chests. The failed rolls of each tier are kept in the
 * hero's save under the guids of the setting and the tier, so every batch changes what the next
 * one gives. Pity lets the tests read and set these counts.
 */
#include "game/items/drops/drop_setting.hpp"

#include "game/items/crafting/crafting_schema_data.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/usable/repair_hammer_data.hpp"
#include "game/items/views/item_data_as_inventory_item.hpp"
#include "tests/game/items/item_test.hpp"

namespace {
class Pity : public ItemTest {
 public:
  static const ItemStylesCollection& Tiers() { return *Facade::ItemStylesCollection; }
  static IObservableProperty<int>& Fails(const DropSetting& setting, Ref<ItemStyle> tier) {
    return HeroSave().Progress.DropSystemCache[setting.Guid()][tier->Guid()].NoDropRollsCount;
  }
};

TEST_F(Pity, OverdueTiersComeFirstAndOnlyOnceInABatch) {
  const auto setting =
      Define<DropSetting>("s", R"({"mythicFailsLimit": {"maximum": 3}, "legendaryFailsLimit": {"maximum": 3}})");
  // Three batches without a mythic or legendary bring both to their limit of 3.
  for (int batch = 0; batch < 3; ++batch) EXPECT_EQ(setting->RollWithPity(1, nullptr).at(0), Tiers().Normal());
  // RollRandom pays no heed to the counts, so it still gives a normal item, and it does not raise
  // them.
  EXPECT_EQ(setting->RollRandom(1, nullptr).at(0), Tiers().Normal());
  EXPECT_EQ(setting->RollWithPity(3, nullptr), (std::vector{Tiers().Legendary(), Tiers().Mythic(), Tiers().Normal()}));
  EXPECT_EQ(Fails(*setting, Tiers().Legendary()), 0);
  // Counts go up once a batch, not once an item: three batches of one and one of three make 4.
  EXPECT_EQ(Fails(*setting, Tiers().Unique()), 4);

  Fails(*setting, Tiers().Legendary()) = 9;
  // The tier passed last is not rolled even though it is overdue, and its count still starts again
  // from 0.
  EXPECT_EQ(setting->RollWithPity(1, nullptr, {Tiers().Legendary()}).at(0), Tiers().Normal());
  EXPECT_EQ(Fails(*setting, Tiers().Legendary()), 0);
}

TEST_F(Pity, ATierWithoutItemsFallsToTheNextAndAPromiseReplacesTheWorst) {
  const auto setting = Define<DropSetting>("s", R"({"legendary": 0.25, "rare": 0.75})");
  setting->OnLoaded();
  const DropSetting::Definitions items{Item("Item-LaconianXiphos"), Item("Item-Harpe"), Item("Item-SmallPurse")};
  const auto effective = setting->GetEffectiveChances(items);
  ASSERT_EQ(effective.size(), 4u);
  EXPECT_EQ(effective.back().Rarity, Tiers().Unique());
  // None of the items is legendary, so that tier's 0.25 passes to Unique, the next one down.
  EXPECT_EQ(effective.back().Chance, 0.25f);

  Set(*setting, R"({"legendary": 0, "rare": 1})");
  const auto drops =
      Finish(setting->GenerateDrop({.AvailableItems = items, .Count = 2, .GuaranteedGear = Tiers().Unique()}));
  ASSERT_EQ(drops.size(), 2u);
  // Both rolls are rare, and the promise turns one of them into the unique item, leaving the other
  // as it was.
  EXPECT_EQ(drops[0]->Item(), items[1]);
  EXPECT_EQ(drops[1]->ItemStyle(), Tiers().Rare());
}

TEST_F(Pity, TheFirstHammersAndSchemasComeEasilyAndThenSeldom) {
  RandomStream rnd(7);
  auto dropsIn = [&](int chests) {
    std::pair<int, int> found;
    for (int i = 0; i < chests; ++i) {
      found.first += bool(RepairHammerData::TryDrop(AdditionalDropType::Chest, &rnd));
      found.second += bool(CraftingSchemaData::TryDrop(AdditionalDropType::Chest, 1, &rnd));
    }
    return found;
  };
  // The order matters, as the later chests depend on what the first 60 gave. At least 5 hammers in
  // 60 is 1 in 12 or better, while about 20 in 2000 is 1 in 100.
  const auto early = dropsIn(60), late = dropsIn(2000);
  EXPECT_GE(early.first, 5);
  EXPECT_GE(early.second, 3);
  EXPECT_NEAR(late.first, 20, 12);
  EXPECT_NEAR(late.second, 20, 12);
}
}  // namespace
