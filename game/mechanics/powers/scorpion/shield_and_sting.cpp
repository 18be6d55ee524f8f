// The scorpion's shield and spear together: whoever strikes the shield is marked, and the next thrust poisons him.
#include "game/combat/over_time/elemental_kinds.hpp"
#include "game/combat/weapons/weapon_data.hpp"
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/mechanics/indicators/target_pip.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/mechanics/powers/scorpion/shield_thorns.hpp"
#include "game/player/defence/block_tags.hpp"
#include "game/player/input/player_target_finder.hpp"

namespace {
class UM_ScorpionHeavy_SetWeapons : public HoplitePower<class SetWeaponsTracker>, public IShieldThorns {
 public:
  static constexpr Name PopupKey = "scorpion-shield-and-sting-popup";
  static constexpr float MarkDuration = 5, SpentPipDuration = 0.5f, ExtraBlockedShare = 0.1f;
  static constexpr DamagePair PoisonDamage{DamageType::Poison, 50, 10};

  Ptr<Template> PipsTemplate;

  float BlockedShare(const WeaponData& shield) const override {
    return UM_ScorpionHeavy_ShieldThorns::IsOn(&shield) ? ExtraBlockedShare : 0;
  }
  bool CanStackThisEffects() const override { return true; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line("ScorpionHeavySetWeaponsMechanicsDesc"),
            Line("ShieldThornsBlockedShare", NumberText(ExtraBlockedShare, "+0%")),
            Line("n-stat-over-sec-no-color", KindOfDamage(PoisonDamage.Type), PoisonDamage.TotalValue(),
                 PoisonDamage.Duration)};
  }
  void Describe(Fields& f) override { f("pipsTemplate", PipsTemplate); }
};

using SetWeapons = UM_ScorpionHeavy_SetWeapons;

class SetWeaponsTracker : public HopliteMechanicTrackerOf<SetWeapons> {
 public:
  void OnFrame() override {
    std::erase_if(_marks, [](const Mark& mark) { return !mark.Enemy || Time::Now() >= mark.ExpireTime; });
  }
  void OnLateFrame() override { ShowPip(false); }

 private:
  struct Mark {
    Ref<::Health> Enemy;
    double ExpireTime = 0;
  };

  void Begin() override {
    Player().Health()->DamageTaken.Add(this, &SetWeaponsTracker::AttackBlocked);
    ::Health::S_DamageTaken.Add(this, &SetWeaponsTracker::SpearHit);
    if (const auto pip = _pip.Create(Data().PipsTemplate, Tf())) Own(*pip);
  }

  void AttackBlocked(const DamageTakenEventArgs& hit) {
    const Tags& tags = hit.CustomData();
    if (!tags.Has<AttackBlockedWithShieldTag>() || tags.Has<ThornsTag>()) return;
    const Ref<::Health> enemy = hit.Owner && hit.Owner != &Object() ? hit.Owner->Find<::Health>() : nullptr;
    if (!enemy || !enemy->IsAlive()) return;
    auto mark = std::ranges::find(_marks, enemy, &Mark::Enemy);
    if (mark == _marks.end()) mark = _marks.insert(mark, {enemy});
    mark->ExpireTime = Time::Now() + SetWeapons::MarkDuration;
    FlashPipOf(enemy);
  }

  void SpearHit(const DamageTakenEventArgs& hit) {
    if (_marks.empty() || hit.Damage <= 0 || hit.Owner != &Object()) return;
    const auto mark = std::ranges::find(_marks, hit.Sender, &Mark::Enemy);
    const Ref<WeaponData> weapon = Weapon::DataOf(hit.Damager);
    if (mark == _marks.end() || !weapon || !weapon->IsSpear()) return;
    const Ref<::Health> enemy = mark->Enemy;
    _marks.erase(mark);
    Poison(enemy);
    _spent = {enemy, Time::Now() + SetWeapons::SpentPipDuration};
    FlashPipOf(enemy);
  }

  void Poison(Ref<::Health> enemy) {
    const auto body = enemy->FindAbove<IDotCompatibleProvider<IPoisonable>>();
    if (!body) return;
    ADot& poison = body->Implementation();
    poison.SetDamager(Make<DamagerWrapper>(&enemy->Object(), &Object()).Get());
    poison.TryStart(0, SetWeapons::PoisonDamage.Value, SetWeapons::PoisonDamage.Duration);
    MechanicWords::TryShow(Player(), &Mechanic(), enemy, SetWeapons::PopupKey);
  }

  bool HasPip(Ref<::Health> target) const {
    const bool wasJustSpent = target == _spent.Enemy && Time::Now() < _spent.ExpireTime;
    return wasJustSpent || std::ranges::find(_marks, target, &Mark::Enemy) != _marks.end();
  }
  void ShowPip(bool flashes) {
    const PlayerTargetFinder& finder = Player().TargetFinder();
    const Ref<::Health> target = finder.CurrentTarget();
    _pip.Show(finder, target && HasPip(target) ? target : nullptr, flashes);
  }
  void FlashPipOf(Ref<::Health> enemy) {
    if (Player().TargetFinder().CurrentTarget() == enemy) ShowPip(true);
  }

  std::vector<Mark> _marks;
  Mark _spent;
  TargetPip _pip;
};
}  // namespace
REGISTER_TYPE(UM_ScorpionHeavy_SetWeapons);
