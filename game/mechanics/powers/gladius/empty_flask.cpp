// The pugio: it hits harder when the hero has nothing left to heal himself with.
#include "game/items/equipment/heal_potion_data.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_state_damage_bonus.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"

class UM_GladiusDagger_EmptyFlask : public PairWeaponStateDamageBonus {
 public:
  static constexpr Name TooltipKey = "gladiusdagger-empty-flask", PopupTextKey = "gladiusdagger-empty-flask-popup";

  float DamageScale() const override { return _damageScale; }
  bool Holds(PairWeaponTracker& tracker, bool) const override {
    const PlayerEquipmentSlot& belt = tracker.Player().Equipment().Potion();
    const auto flask = belt.Data().As<HealPotionData>();
    return !flask || !flask->HasSip(belt.Item());
  }
  Name PopupKey() const override { return PopupTextKey; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Times(_damageScale))}; }
  void Describe(Fields& f) override {
    PairWeaponStateDamageBonus::Describe(f);
    f("damageScale", _damageScale);
  }

 private:
  float _damageScale = 1.4f;
};
REGISTER_TYPE(UM_GladiusDagger_EmptyFlask);
