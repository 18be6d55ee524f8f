// Encore: the duet's first attack after a skill hits harder.
#include "game/mechanics/pair_weapon/pair_weapon_damage_bonus.hpp"
#include "game/mechanics/pair_weapon/with_damage_scale.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/player.hpp"
#include "game/player/skills/player_skills.hpp"

namespace {
// The power itself holds only settings, and EncoreTracker holds what changes during play. A skill
// arms the tracker for Window seconds, the first fitting attack within that time uses up the
// arming, and Applies then asks the tracker whether the attack now playing is that one.
class UM_FatalDuet_Encore : public WithDamageScale<WeaponPower<class EncoreTracker, PairWeaponDamageBonus>> {
 public:
  static constexpr Name TooltipKey = "fatalduet-encore", PopupTextKey = "fatalduet-encore-popup";
  UM_FatalDuet_Encore() : WithDamageScale(1.6f) {}

  float Window = 3;  // seconds after a skill has taken effect

  Name PopupKey() const override { return PopupTextKey; }
  bool PopupPerEnemy() const override { return false; }
  bool HasStatePip() const override { return true; }
  bool Applies(PairWeaponTracker& tracker, AI& enemy) const override;

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(Window), Times(_damageScale))};
  }
  void Describe(Fields& f) override {
    WithDamageScale::Describe(f);
    f("window", Window);
  }
};

class EncoreTracker : public DamageBonusTrackerOf<UM_FatalDuet_Encore> {
 public:
  // The null check matters: without it, an empty _boosted would equal an empty PlayingAttack, and
  // damage outside an attack would count as boosted.
  bool BoostsThisAttack() const { return _boosted && _boosted == PlayingAttack(); }
  void OnFrame() override {
    DamageBonusTracker::OnFrame();
    Show();
  }

 private:
  void Begin() override {
    DamageBonusTracker::Begin();
    // Another skill restarts the window instead of adding to it: with a Window of 3, skills at 10
    // s and 12 s arm until 15 s.
    Player().Skills().Activated.Add(
        this, [this](std::string_view, PlayerSkillBase&) { _armedUntil = Time::Now() + Data().Window; });
    Player().Attacker().AttackPlayed.Add(this, [this](PlayerAttackStart& start) {
      // An attack that fails Swings leaves the window open for a later one.
      if (!IsArmed() || !Data().Swings(start)) return;
      _boosted = &start;
      // Disarming here limits the bonus to one attack for each arming.
      _armedUntil = -Infinity;
    });
  }

  bool IsArmed() const { return Time::Now() < _armedUntil; }
  void Show() {
    const bool isArmed = IsArmed();
    // ShowState is called only when the armed state changes, though Show runs in every frame.
    if (std::exchange(_isShown, isArmed) != isArmed) ShowState(isArmed);
  }

  Ptr<PlayerAttackStart> _boosted;
  double _armedUntil = -Infinity;
  bool _isShown = false;
};

bool UM_FatalDuet_Encore::Applies(PairWeaponTracker& tracker, AI&) const {
  const auto* encore = As<EncoreTracker>(&tracker);
  return encore && encore->BoostsThisAttack();
}
}  // namespace
REGISTER_TYPE(UM_FatalDuet_Encore);
