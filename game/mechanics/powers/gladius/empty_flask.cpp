// The pugio: it hits harder while the hero has no flask, or an empty one.
#include "game/items/equipment/heal_potion_data.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_state_damage_bonus.hpp"
#include "game/mechanics/pair_weapon/with_damage_scale.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"

// Adds just the condition, the default scale and the texts to its base.
class UM_GladiusDagger_EmptyFlask : public WithDamageScale<PairWeaponStateDamageBonus> {
 public:
  static constexpr Name TooltipKey = "gladiusdagger-empty-flask", PopupTextKey = "gladiusdagger-empty-flask-popup";
  UM_GladiusDagger_EmptyFlask() : WithDamageScale(1.4f) {}

  // The second parameter, whether the bonus already holds, is ignored: a flask has no edge at
  // which the state could flicker, unlike a distance.
  bool Holds(PairWeaponTracker& tracker, bool) const override {
    const PlayerEquipmentSlot& belt = tracker.Player().Equipment().Potion();
    const auto flask = belt.Data().As<HealPotionData>();
    // The null test must come first, since HasSip is called through the same pointer. A slot with
    // anything but HealPotionData counts as having no flask.
    return !flask || !flask->HasSip(belt.Item());
  }
  Name PopupKey() const override { return PopupTextKey; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Times(_damageScale))}; }
};
REGISTER_TYPE(UM_GladiusDagger_EmptyFlask);
