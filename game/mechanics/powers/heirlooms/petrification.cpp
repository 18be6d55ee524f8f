// Petrifying strikes: a weapon with this power adds petrification to the damage of its blows.
#include "game/combat/damage/damage_pair.hpp"
#include "game/combat/weapons/weapon_data.hpp"
#include "game/items/modifiers/damage_modifications.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/mechanics/unique_mechanic.hpp"

class UM_Petrification : public UniqueMechanic {
 public:
  static constexpr DamagePair PetrificationDamage{DamageType::Petrification, 5, 10},
      TwoHandedPetrificationDamage{DamageType::Petrification, 10, 10};

  void CollectModifications(Ref<IInventoryItem> item, ModificationList& modifications) const override {
    modifications.Add<AdditionalDamageModification>().DamagePair = DamageOf(item);
  }
  void CollectElements(std::vector<DamageType>& elements) const override {
    elements.push_back(DamageType::Petrification);
  }
  StatLines GetLocalizedStats(Ref<IInventoryItem> item) const override {
    const DamagePair damage = DamageOf(item);
    return {Line("UM Petrification Description"),
            Line("n-status-for-sec-no-color", KindOfDamage(damage.Type), damage.TotalValue(), damage.Duration)};
  }

 private:
  static DamagePair DamageOf(Ref<IInventoryItem> item) {
    const auto weapon = item ? item->Data<WeaponData>() : nullptr;
    return weapon && weapon->IsThoHandedOnly() ? TwoHandedPetrificationDamage : PetrificationDamage;
  }
};
REGISTER_TYPE(UM_Petrification);
