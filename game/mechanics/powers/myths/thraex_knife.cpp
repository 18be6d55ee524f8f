// The knife of the thraex: it hits harder right after a dodge, and in attacks out of one.
#include "game/mechanics/pair_weapon/pair_weapon_damage_bonus.hpp"
#include "game/mechanics/pair_weapon/with_damage_scale.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"

namespace {
class UM_ThraexKnife_ThracianRiposte
    : public WithDamageScale<WeaponPower<class RiposteTracker, PairWeaponDamageBonus>> {
 public:
  static constexpr Name TooltipKey = "thraex-thracian-riposte", PopupTextKey = "thraex-thracian-riposte-popup";
  UM_ThraexKnife_ThracianRiposte() : WithDamageScale(1.4f) {}

  float Window = 1.5f;  // in seconds, after a dodge has ended

  static bool IsDodgeAttack(const Ptr<PlayerAttackStart>& attack) {
    return attack && (attack->Kind == PlayerAttackKind::Roll || attack->Kind == PlayerAttackKind::StepBack);
  }
  bool Applies(PairWeaponTracker& tracker, AI& enemy) const override;
  Name PopupKey() const override { return PopupTextKey; }
  bool PopupPerEnemy() const override { return false; }
  bool HasStatePip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(Window), Times(_damageScale))};
  }
  void Describe(Fields& f) override {
    WithDamageScale::Describe(f);
    f("window", Window);
  }
};

class RiposteTracker : public DamageBonusTrackerOf<UM_ThraexKnife_ThracianRiposte> {
 public:
  bool IsOpen() const { return Time::Now() < _openUntil; }

  void OnFrame() override {
    DamageBonusTracker::OnFrame();
    if (std::exchange(_wasOpen, IsOpen()) != IsOpen()) ShowState(IsOpen());
  }

 private:
  void Begin() override {
    DamageBonusTracker::Begin();
    Player().Mover().DodgeEnded.Add(this, [this] { _openUntil = Time::Now() + Data().Window; });
  }

  double _openUntil = -Infinity;
  bool _wasOpen = false;
};

bool UM_ThraexKnife_ThracianRiposte::Applies(PairWeaponTracker& tracker, AI&) const {
  return static_cast<const RiposteTracker&>(tracker).IsOpen() || IsDodgeAttack(tracker.PlayingAttack());
}
}  // namespace
REGISTER_TYPE(UM_ThraexKnife_ThracianRiposte);
