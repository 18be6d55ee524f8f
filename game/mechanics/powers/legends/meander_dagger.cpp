// The meander dagger: an attack with it out of a roll deals double damage.
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/player.hpp"

namespace {
class UM_MeanderDagger_Meander : public WeaponPower<class MeanderTracker> {
 public:
  static constexpr Name TooltipKey = "meander-dagger-meander", PopupTextKey = "meander-dagger-meander-popup";

  float DamageScale = 2;
  Color PopupColor = MechanicWords::Gold;

  bool Boosts(const PlayerAttackStart& start) const { return start.Kind == PlayerAttackKind::Roll && Swings(start); }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Times(DamageScale))}; }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("damageScale", DamageScale);
    f("popupColor", PopupColor);
  }
};

class MeanderTracker : public PairWeaponTrackerOf<UM_MeanderDagger_Meander> {
  void Begin() override {
    Player().Attacker().AttackPlayed.Add(this, &MeanderTracker::OnAttackPlayed);
    Player().Attacker().OnHit.Add(this, &MeanderTracker::OnHit);
  }

  void OnAttackPlayed(PlayerAttackStart& start) {
    if (!Data().Boosts(start)) return;
    start.DamageScale *= Data().DamageScale;
    _boosted = &start;
  }

  void OnHit(const Weapon::HitArgs& hit) {
    if (!_boosted || PlayingAttack() != _boosted || !hit.Damaged || !hit.Health) return;
    const Ref<AI> enemy = EnemyClass::TryGetEnemy(&hit.Health->Object());
    TryPopupOncePerAttack(enemy, UM_MeanderDagger_Meander::PopupTextKey, Data().PopupColor, false);
  }

  Ptr<PlayerAttackStart> _boosted;
};
}  // namespace
REGISTER_TYPE(UM_MeanderDagger_Meander);
