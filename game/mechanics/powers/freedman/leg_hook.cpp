// The freedman's leg hook: an attack out of a step back pulls the legs from under the enemy that it strikes.
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/enemy_reactions.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/player.hpp"

namespace {
class UM_Freedman_LegHook : public WeaponPower<class LegHookTracker> {
 public:
  static constexpr Name TooltipKey = "freedman-leg-hook", PopupTextKey = "freedman-leg-hook-popup",
                        KnockdownKey = "knockdown";

  float KnockdownCooldown = 8;  // of each enemy

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(KnockdownCooldown))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("knockdownCooldown", KnockdownCooldown);
  }
  // A single strike has to come from this power's own weapon, while a double strike counts
  // whichever blade lands. Without a playing attack nothing hooks.
  bool Hooks(const Ptr<PlayerAttackStart>& attack, Ref<const Weapon> weapon) const {
    return attack && attack->Kind == PlayerAttackKind::StepBack && (attack->IsDoubleStrike || IsDealtBy(weapon));
  }
};

class LegHookTracker : public PairWeaponTrackerOf<UM_Freedman_LegHook> {
  void Begin() override { Player().Attacker().OnHit.Add(this, &LegHookTracker::OnHit); }

  void OnHit(const Weapon::HitArgs& hit) {
    // Hits that did no damage or struck something without Health are dropped first, since
    // hit.Health is dereferenced below.
    if (!hit.Damaged || !hit.Health || !IsInHand() || !Data().Hooks(PlayingAttack(), hit.Weapon)) return;
    const Ref<AI> enemy = EnemyClass::TryGetEnemy(&hit.Health->Object());
    // The timer is looked up in Memory() under KnockdownKey and isn't a field of this tracker, so
    // code that asks there for the same key gets the same rests.
    PerEnemyTimer& rests = Memory().Timer(Data().KnockdownKey);
    // The timer and the cooldown go along with the attempt, and the popup appears only if the
    // enemy was really knocked down.
    if (EnemyReactions::TryKnockDown(*this, enemy, true, &rests, Data().KnockdownCooldown))
      TrySay(enemy, Data().PopupTextKey);
  }
};
}  // namespace
REGISTER_TYPE(UM_Freedman_LegHook);
