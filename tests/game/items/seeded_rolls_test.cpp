// Saves contain seeds from which items are rolled later: a seed must always give the same item.
#include "game/items/modifiers/attribute_modifiers.hpp"
#include "game/items/modifiers/magic_pool_modifiers.hpp"
#include "game/items/modifiers/potion_modifiers.hpp"
#include "game/items/modifiers/workmanship_modifiers.hpp"
#include "tests/game/items/item_test.hpp"

namespace {
class SeededRolls : public ItemTest {
 public:
  static Modifier& Roll(const ItemModifierBase& modifier, int seed) {
    const auto piece = Own(Item("Item-Xiphos"));
    RandomStream rnd(seed);
    modifier.InitializeNewModifier(*piece, &rnd);
    return (*piece->Modifiers())[modifier.Guid()];
  }
  template <class T> void ExpectOneDrawForEach(const Texts& keys) {
    std::string ranges;
    for (auto& key : keys) ranges += fmt::format(R"({}"{}": [0, 1])", ranges.empty() ? "" : ", ", key.substr(1));
    Modifier& rolled = Roll(*Define<T>("seeded", "{" + ranges + "}"), 7);
    RandomStream draws(7);
    for (auto& key : keys) EXPECT_EQ(rolled[key], float(draws.Real())) << key;
  }
};

TEST_F(SeededRolls, TakeTheirValuesInTheSameOrder) {
  ExpectOneDrawForEach<Mod_Strength>({"_addFlat", "_addPercent"});
  ExpectOneDrawForEach<Mod_Health>({"_addHealth", "_healthPercentage", "_regenPerSec", "_regenPerSecPercentage"});
  ExpectOneDrawForEach<Mod_Mana>({"_addMana", "_manaPercentage", "_regenPerSec", "_regenPerSecPercentage"});
  ExpectOneDrawForEach<Mod_Sharpness>({"_sliceDamagePercentage", "_pierceDamagePercentage"});
  ExpectOneDrawForEach<Mod_PotionBase>({"_addInstantRegen", "_addInstantRegenPercent", "_addRegenPerDuration",
                                        "_addRegenPerDurationPercent", "_addDuration", "_addDurationPercent"});

  const auto ward = Define<Mod_EnergyShield>("ward", R"({"maxModsCount": 2, "addShieldFlat": [5, 14],
      "addShieldPercent": [-0.1, 0.15], "addRegentPerSecond": [0.3, 1]})");
  Modifier& rolled = Roll(*ward, 6);  // first draws which of its stats get a value
  EXPECT_FLOAT_EQ(rolled["_addShieldFlat"], 13.23453f);
  EXPECT_EQ(rolled["_addShieldPercent"], 0);
  EXPECT_FLOAT_EQ(rolled["_addRegentPerSecond"], 0.8615901f);
}
}  // namespace
