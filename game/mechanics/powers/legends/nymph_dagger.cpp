// The nymph's dagger: a kill with it pours a sip back into the hero's flask.
#include "game/items/equipment/heal_potion_data.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"

namespace {
class UM_NymphDagger_NaiadsSpring : public WeaponPower<class SpringTracker> {
 public:
  static constexpr Name TooltipKey = "nymph-naiads-spring", PopupTextKey = "nymph-naiads-spring-popup";

  int Sips = 1;
  float Cooldown = 45;
  AssetRef<Template> SipVfx;
  float SipVfxLifetime = 3;

  float Refilled(const HealPotionData& flask, float fill) const {
    if (flask.Capacity() < 1 || flask.IsFull(fill)) return fill;
    return std::min(fill + float(Sips) * flask.SipShare(), 1.f);
  }
  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Number(Cooldown))}; }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("sips", Sips);
    f("cooldown", Cooldown);
    f("sipVfx", SipVfx);
    f("sipVfxLifetime", SipVfxLifetime);
  }
};

class SpringTracker : public PairWeaponTrackerOf<UM_NymphDagger_NaiadsSpring> {
  void Begin() override { ListenToKills({this, &SpringTracker::OnKill}); }

  void OnKill(const EnemyKill&) {
    if (IsCoolingDown() || !TryPour()) return;
    StartCooldown(Data().Cooldown);
    TrySayOnHero(UM_NymphDagger_NaiadsSpring::PopupTextKey);
    MinotaurMechanicFx::SpawnVfx(Data().SipVfx, &Player().CoinsAttractPoint(), Data().SipVfxLifetime);
  }

  bool TryPour() const {
    const PlayerEquipmentSlot& belt = Player().Equipment().Potion();
    const auto flask = belt.Data().As<HealPotionData>();
    const auto fill = belt.Item() ? belt.Item()->Capacity() : nullptr;
    if (!flask || !fill) return false;
    const float before = fill->Value(), after = Data().Refilled(*flask, before);
    if (after <= before) return false;
    fill->SetValue(after);
    return true;
  }
};
}  // namespace
REGISTER_TYPE(UM_NymphDagger_NaiadsSpring);
