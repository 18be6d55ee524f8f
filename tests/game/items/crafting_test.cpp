/*
 * Tests crafting and enhancing on the game's own items: the modifiers that a grade or research
 * gives, the steps towards a set's achievement, the split of enhancing experience, and the stat
 * lines of damage and ward modifiers. Stacks come through the rewards receiver and single pieces
 * from the item fixture. The modifiers under test for their lines are defined from JSON and put on
 * a fresh piece before they are read.
 */
#include "game/items/crafting/crafted_set_achievements.hpp"
#include "game/items/crafting/crafting_schema_data.hpp"
#include "game/items/crafting/enhancement_ore_data.hpp"
#include "game/items/modifiers/damage_modifiers.hpp"
#include "game/items/modifiers/magic_pool_modifiers.hpp"
#include "game/items/rewards_receiver_interface.hpp"
#include "tests/game/items/item_test.hpp"

namespace {
class Workshop : public ItemTest {
 public:
  static Ptr<IInventoryItem> Stack(std::string_view address, int count) {
    return Facade::RewardsReceiver->ReceiveItemRandomized(*Item(address), count);
  }
  // Each call sets the modifier up on a new piece, so whatever it rolls is rolled again. The ward
  // test relies on this to see different results from one modifier.
  static Texts LinesOf(const ItemModifierBase& modifier) {
    const auto piece = Own(Item("Item-Xiphos"));
    modifier.InitializeNewModifier(*piece);
    StatLines lines;
    Append(lines, modifier.GetLocalizedStats(*piece));
    return Read(lines);
  }
};

TEST_F(Workshop, TheGradeDecidesHowManyModifiersAPieceGets) {
  struct Case {
    std::string Result;
    Texts Present;
    float Grade;
    int Good, Bad, All;
  };
  // The counts include the modifiers in Present: Mod-Dull is the bad one of the kopis at 0.6. All
  // may exceed Good and Bad together, as at -0.8, where one of the three counts as neither.
  const Case cases[] = {
      {"Item-BronzeKopis", {}, 0.25f, 0, 0, 0}, {"Item-BronzeKopis", {}, 0.5f, 1, 0, 1},
      {"Item-BronzeKopis", {}, 1, 2, 0, 2},     {"Item-BronzeKopis", {"Mod-Dull"}, 0.6f, 1, 1, 2},
      {"Item-BronzeKopis", {}, -0.8f, 0, 2, 3}, {"Item-PythianStaff", {}, -0.9f, 0, 1, 2},
      {"Item-MyrmidonHelmet", {}, 1, 1, 0, 1},
  };
  const auto schema = Stack("Item-SchemaXiphos", 1);
  for (auto& each : cases) {
    SCOPED_TRACE(fmt::format("{} at {}", each.Result, each.Grade));
    const auto piece = Own(Item(each.Result));
    for (auto& modifier : each.Present) AddModifier(*piece, modifier);
    // The same xiphos schema serves for every case, whatever the piece is.
    schema->Data<CraftingSchemaData>()->SetupCraftingGrade(*schema, *piece, each.Grade, nullptr);
    EXPECT_EQ(piece->PositiveModifiersCount(), each.Good);
    EXPECT_EQ(piece->NegativeModifiersCount(), each.Bad);
    EXPECT_EQ(piece->Modifiers()->Count(), each.All);
  }
}

TEST_F(Workshop, FullResearchSavesMaterialAndAddsAGoodModifier) {
  const auto schema = Stack("Item-SchemaBronzeKopis", 5);
  const auto data = schema->Data<CraftingSchemaData>();
  EXPECT_EQ(data->GetRequiredResources(*schema).front().Count, 5);
  EXPECT_EQ(Read(data->GetLocalizedStats(*schema)).at(4), "Materials needed: -20%");
  const auto piece = Own(Item("Item-Xiphos"));  // which has room for one modifier
  // The grade is 0, and in the test above even 0.25 gives no modifier, so the good one here comes
  // from the research.
  data->SetupCraftingGrade(*schema, *piece, 0, nullptr);
  EXPECT_EQ(piece->PositiveModifiersCount(), 1);
}

TEST_F(Workshop, AChoiceOfASetCountsOnceTowardsItsAchievement) {
  // The rows build on each other, since the steps stay in the hero's save. The hoplon adds
  // nothing, and the kopis leaves the count at 2 because the xiphos has already met that choice.
  for (auto [crafted, steps] : {std::pair{"Item-Hoplon", 0},
                                {"Item-MyrmidonHelmet", 1},
                                {"Item-Xiphos", 2},
                                {"Item-BronzeKopis", 2},
                                {"Item-MyrmidonCuirass", 3}}) {
    CraftedSetAchievements::Crafted(*Item(crafted));
    EXPECT_EQ(HeroSave().Progress.Achievements["myrmidon-forged"].Steps, steps) << crafted;
  }
}

TEST_F(Workshop, OreFillsWhatOtherMaterialsLeave) {
  const Ptr<IInventoryItem> materials[] = {Stack("Item-OrichalcumOre", 1), nullptr, Own(Item("Item-LaconianXiphos"))};
  // The sums fit 500 from the ore and 300 from the sword. Of the 600 needed the sword covers 300
  // and the ore 300, which leaves 200 of the ore. A need below zero counts as 0 and leaves the
  // ore's 500, but not the sword's 300. The empty slot adds nothing.
  EXPECT_EQ(EnhanceExperienceSplit::Calculate(materials, 600), (EnhanceExperienceSplit{800, 600, 200}));
  EXPECT_EQ(EnhanceExperienceSplit::Calculate(materials, -5), (EnhanceExperienceSplit{800, 0, 500}));
}

TEST_F(Workshop, AddedDamageIsShownWholeAndOnlyIfItDoesSomething) {
  const auto rows = Define<Mod_Damage>("rows", R"({"addDamages": [{"type": "Slash", "valueOrDps": 2.5},
      {"type": "Poison", "valueOrDps": 3, "duration": 4}, {"type": "Stun", "valueOrDps": 3, "duration": 4},
      {"type": "Burn", "valueOrDps": 3}]})");
  const Texts lines = LinesOf(*rows);
  // Four entries give three lines, because burning without a duration does nothing. Poison shows
  // its total, 3 times 4 s, whereas stun keeps its 3 and only names the time.
  ASSERT_EQ(lines.size(), 3u);
  EXPECT_TRUE(lines[0].ends_with(": 2")) << lines[0];
  EXPECT_TRUE(lines[1].ends_with(": 12 over 4 s")) << lines[1];
  EXPECT_TRUE(lines[2].ends_with(": 3, for 4 s")) << lines[2];
}

TEST_F(Workshop, AWardHasFromOneToItsMostStats) {
  const auto ward = Define<Mod_EnergyShield>(
      "ward", R"({"maxModsCount": 2, "addShieldFlat": 5, "addShieldPercent": 0.1, "addRegentPerSecond": 1})");
  std::set<Texts> seen;
  // The set compares whole lists of lines, so a pair that came in both orders would count twice
  // and give more than six.
  for (int i = 0; i < 100; ++i) seen.insert(LinesOf(*ward));
  EXPECT_EQ(seen.size(), 6u);  // three single stats, and three pairs
}
}  // namespace
