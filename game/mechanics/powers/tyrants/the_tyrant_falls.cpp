// The tyrant slayers: the mightiest enemy near the hero is the tyrant. He takes more damage, and his death terrifies
// the ordinary enemies around him.
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/timed_enemy_states.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_damage_bonus.hpp"
#include "game/mechanics/statuses/enemy_terror.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/player.hpp"

namespace {
class UM_TyrantSlayers_TheTyrantFalls : public WeaponPower<class TyrantTracker, PairWeaponDamageBonus> {
 public:
  static constexpr Name TooltipKey = "tyrantslayers-the-tyrant-falls",
                        PopupTextKey = "tyrantslayers-the-tyrant-falls-popup",
                        TerrorPopupTextKey = "tyrantslayers-the-tyrant-falls-terror-popup";

  // In metres. An enemy within CrownRadius of the hero can become the tyrant. Up to KeepTolerance farther away,
  // it can remain the tyrant.
  float CrownRadius = 10, KeepTolerance = 2;
  float CrownDamageScale = 1.5f;
  float TerrorRadius = 8, TerrorDuration = 3;  // metres round the dead tyrant, and seconds
  float DangerousWeight = 2;                   // factor for enemies with a staff, a wand or two weapons
  float CheckInterval = 0.25f;
  float AimReach = 2, AimKeepMargin = 0.5f;  // metres in which the aim prefers the tyrant, and margin to stay on him
  TerrorLook Look;

  static int TierOf(AI& enemy) {
    if (EnemyClass::IsBoss(&enemy)) return 3;
    if (EnemyClass::IsChampion(&enemy)) return 2;
    return EnemyClass::IsBig(&enemy) ? 1 : 0;
  }
  float WeightOf(const AI& enemy) const {
    const auto held = enemy.Equipment();
    const bool isDangerous = held && (held->IsStaff() || held->IsWand() || held->IsDual());
    return float(enemy.ExpReward()) * enemy.ExpScale.Multiplier() * (isDangerous ? DangerousWeight : 1);
  }
  bool Outranks(AI& enemy, Ref<AI> other) const {
    if (!other) return true;
    const auto rankOf = [this](AI& one) { return std::tuple(TierOf(one), WeightOf(one), one.Health()->MaxValue()); };
    return rankOf(enemy) > rankOf(*other);
  }
  static bool IsNear(Vec3 place, Ref<AI> enemy, float radius) {
    return EnemyClass::IsEnemy(enemy) && EnemyClass::TouchesPath(enemy, place, place, radius);
  }
  Ref<AI> Choose(Vec3 hero, Ref<AI> current) const {
    Ref<AI> best = IsNear(hero, current, CrownRadius + KeepTolerance) ? current : nullptr;
    for (const Ref<AI> enemy : AI::Instances())
      if (enemy != best && IsNear(hero, enemy, CrownRadius) && Outranks(*enemy, best)) best = enemy;
    return best;
  }

  float DamageScale() const override { return CrownDamageScale; }
  bool OwnWeaponOnly() const override { return false; }
  bool Applies(PairWeaponTracker& tracker, AI& enemy) const override;
  Name PopupKey() const override { return PopupTextKey; }
  float MarkViewRange() const override { return CrownRadius + KeepTolerance; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey, TerrorPopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(CrownRadius), Times(CrownDamageScale), Number(TerrorDuration), Number(AimReach))};
  }
  void Describe(Fields& f) override {
    PairWeaponDamageBonus::Describe(f);
    f("crownRadius", CrownRadius);
    f("crownDamageScale", CrownDamageScale);
    f("terrorRadius", TerrorRadius);
    f("terrorDuration", TerrorDuration);
    f("dangerousWeight", DangerousWeight);
    f("keepTolerance", KeepTolerance);
    f("checkInterval", CheckInterval);
    f("aimReach", AimReach);
    f("aimKeepMargin", AimKeepMargin);
    f("look", Look);
  }
};

class TyrantTracker : public DamageBonusTrackerOf<UM_TyrantSlayers_TheTyrantFalls> {
 public:
  bool IsTyrant(AI& enemy) const { return _tyrant == &enemy; }

  void OnFrame() override {
    if (Time::Now() >= _nextChoice) {
      _nextChoice = Time::Now() + Data().CheckInterval;
      _tyrant = Player().Health()->IsAlive() ? Data().Choose(Tf().Position(), _tyrant) : nullptr;
    }
    DamageBonusTrackerOf::OnFrame();
  }

 private:
  void Begin() override {
    DamageBonusTrackerOf::Begin();
    Health::S_Death.Add(this, &TyrantTracker::OnAnyDeath);
    Player().TargetFinder().PreferredTargets.Add(this, &TyrantTracker::IsTyrantInReach);
  }

  // Called for each collider that the hero might aim at, so the tyrant is checked only once a frame.
  bool IsTyrantInReach(Collider& candidate) {
    if (std::exchange(_aimFrame, Time::Frame()) != Time::Frame()) {
      const float margin = _aimedTyrant && _aimedTyrant == _tyrant ? Data().AimKeepMargin : 0;
      const bool isInReach = _tyrant && _tyrant->Health()->IsAlive() &&
                             MasteryTargeting::InBodyReach(Player(), *_tyrant, Data().AimReach + margin);
      _aimedTyrant = isInReach ? _tyrant : nullptr;
    }
    return _aimedTyrant && candidate.Tf().IsUnder(_aimedTyrant->Tf());
  }

  void OnAnyDeath(const DamageTakenEventArgs& death) {
    if (!_tyrant || death.Sender != _tyrant->Health()) return;
    const Ref<AI> fallen = std::exchange(_tyrant, nullptr);
    _nextChoice = 0;
    _around.clear();
    for (const Ref<AI> enemy : AI::Instances())
      if (enemy != fallen && EnemyClass::IsRegular(enemy) &&
          Data().IsNear(fallen->Tf().Position(), enemy, Data().TerrorRadius))
        _around.push_back(enemy);
    for (const Ref<AI> enemy : _around)
      if (enemy && _terrors.TryStart(enemy, Data().TerrorDuration))
        TrySay(enemy, Data().TerrorPopupTextKey, Data().PopupColor());
  }

  bool Terrify(AI& enemy) {
    const Ref<SceneObject> hero = &Object();
    const bool huntsHero = enemy.TargetFinder() && enemy.TargetFinder()->Hunts(hero);
    return EnemyTerror::Begin(&enemy, EnemyStateKey(), Data().Look, huntsHero ? hero : nullptr);
  }
  void Calm(AI& enemy) { EnemyTerror::End(&enemy, EnemyStateKey()); }

  std::vector<Ref<AI>> _around;
  TimedEnemyStates _terrors{this, {this, &TyrantTracker::Terrify}, {this, &TyrantTracker::Calm}};
  Ref<AI> _tyrant, _aimedTyrant;
  double _nextChoice = 0;
  uint64_t _aimFrame = 0;
};

bool UM_TyrantSlayers_TheTyrantFalls::Applies(PairWeaponTracker& tracker, AI& enemy) const {
  const auto* crowned = As<TyrantTracker>(&tracker);
  return crowned && crowned->IsTyrant(enemy);
}
}  // namespace
REGISTER_TYPE(UM_TyrantSlayers_TheTyrantFalls);
