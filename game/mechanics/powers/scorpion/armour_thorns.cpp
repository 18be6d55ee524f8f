// The thorns of the scorpion's armour, which hurt whoever strikes the hero: those of each piece, and those of the whole
// set.
#include "engine/localisation/upper_case.hpp"
#include "game/items/equipment/armour_data.hpp"
#include "game/items/modifiers/level_up_modifier_base.hpp"
#include "game/items/modifiers/stat_modifications.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/mechanics/mechanic_traits.hpp"
#include "game/mechanics/unique_mechanic.hpp"

class UM_ScorpionHeavy_Thorns : public UniqueMechanic, public ISelfThorns {
 public:
  static constexpr float SelfThornsShare = 0.1f, FlatTotalThorns = 0.02f, ThornsPerArmour = 0.0002f;

  float SelfThorns() const override { return SelfThornsShare; }
  bool CanStackThisEffects() const override { return true; }
  void CollectModifications(Ref<IInventoryItem> item, ModificationList& modifications) const override {
    modifications.Add<ThornsModification>(Modification::Plain(TotalThorns(item)));
  }
  StatLines GetLocalizedStats(Ref<IInventoryItem> item) const override {
    return {Line("ThornsMechanicsDesc", WithinSentence(KindOfDamage(DamageType::Pierce))),
            Line("SelfThorns", NumberText(SelfThornsShare, "0%")),
            Line("FlatTotalThorns", NumberText(TotalThorns(item), "+0.#%")),
            Text("size-80", Text("item-desc-tooltip", Text("ThornsScalesWithPieceArmour")))};
  }

 private:
  static float TotalThorns(Ref<IInventoryItem> item) {
    return AverageArmourOf(item) * ThornsPerArmour + FlatTotalThorns;
  }
  static float AverageArmourOf(Ref<IInventoryItem> item);
  static float LevelUpArmourOf(IInventoryItem& item);
};
REGISTER_TYPE(UM_ScorpionHeavy_Thorns);

class UM_ScorpionHeavy_SetThornsAndPoisonResist : public UniqueMechanic {
 public:
  static constexpr float FlatTotalThorns = 0.5f, ThornsFromArmour = 0.1f, PoisonResist = 0.5f;

  bool CanStackThisEffects() const override { return true; }
  void CollectModifications(Ref<IInventoryItem>, ModificationList& modifications) const override {
    modifications.Add<ThornsModification>(Modification::Plain(FlatTotalThorns));
    modifications.Add<ThornsFromArmourModification>(Modification::Plain(ThornsFromArmour));
    modifications.Add<PoisonResistModification>(Modification::Plain(PoisonResist));
  }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line("ThornsMechanicsDesc", WithinSentence(KindOfDamage(DamageType::Pierce))),
            Line("FlatTotalThorns", NumberText(FlatTotalThorns, "+0%")),
            Line("ThornsFromArmour", NumberText(ThornsFromArmour, "+0%")),
            Line("resist for", NumberText(PoisonResist, "+0%"), WithinSentence(KindOfDamage(DamageType::Poison)))};
  }
};
REGISTER_TYPE(UM_ScorpionHeavy_SetThornsAndPoisonResist);

namespace {
template <std::ranges::input_range R> float AverageOf(R&& values) {
  float sum = 0;
  int count = 0;
  for (const int value : values) {
    sum += float(value);
    ++count;
  }
  return count > 0 ? sum / float(count) : 0;
}
}  // namespace

float UM_ScorpionHeavy_Thorns::AverageArmourOf(Ref<IInventoryItem> item) {
  const auto armour = item ? item->Data<ArmourData>() : nullptr;
  if (!armour) return 0;
  const float own = AverageOf(armour->BaseArmour() | std::views::transform(&DamagePair::TotalValue));
  return EquipmentData::ReduceValueByDurability(*item, own + LevelUpArmourOf(*item));
}

float UM_ScorpionHeavy_Thorns::LevelUpArmourOf(IInventoryItem& item) {
  ModificationList modifications;
  for (const auto& modifier : item.LevelUpModifiersData()) modifier->CollectModifications(item, modifications);
  return AverageOf(modifications.Of<AdditionalArmourModification>() |
                   std::views::transform([](const auto& added) { return added.DamagePair.Value; }));
}
