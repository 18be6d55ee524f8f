// Retort: a counter-attack hits harder while the hero holds the weapon with this power.
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/player.hpp"

namespace {
class UM_Murmillo_Retort : public WeaponPower<class RetortTracker> {
 public:
  static constexpr Name TooltipKey = "murmillo-retort", PopupKey = "murmillo-retort-popup";

  float CounterDamage = 0.5f;  // 0.5: 50% more damage
  Color PopupColor = MechanicWords::Gold;

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Percent(CounterDamage))}; }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("counterDamage", CounterDamage);
    f("popupColor", PopupColor);
  }
};

class RetortTracker : public PairWeaponTrackerOf<UM_Murmillo_Retort> {
  void Begin() override {
    Player().Attacker().AttackStarting.Add(HandlerPlace::Multiply, this, &RetortTracker::Sharpen);
    // By the time the attack plays it is known whether it answers a parry.
    Player().Attacker().AttackPlayed.Add(this, &RetortTracker::Sharpen);
    Player().Attacker().OnHit.Add(this, &RetortTracker::OnHit);
  }
  void Sharpen(PlayerAttackStart& start) {
    if (!start.IsCounter() || !IsInHand() || MechanicWords::Carries(start.HitData, _word)) return;
    start.DamageScale *= 1 + Data().CounterDamage;
    start.HitData.Add(_word);
  }
  void OnHit(const Weapon::HitArgs& hit) {
    if (MechanicWords::TryGetPlayer(hit) && MechanicWords::Carries(hit.Weapon->AttackHitData, _word))
      MechanicWords::TryShow(Player(), &Mechanic(), hit.Health, Data().PopupKey, Data().PopupColor, false);
  }

  const Ptr<MechanicWordTag> _word = Make<MechanicWordTag>();
};
}  // namespace
REGISTER_TYPE(UM_Murmillo_Retort);
