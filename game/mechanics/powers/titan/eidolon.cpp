// Eidolon: if the hero dodges among enemies that hunt him, he leaves his shadow behind. They attack it, and it bursts
// into feathers.
#include "game/combat/weapons/ranged/ranged_weapon.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/masteries/moves/defence/player_perfect_dodge.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/fight_memory.hpp"
#include "game/mechanics/follow_up_hit_tag.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/powers/titan/eidolon_shadow.hpp"
#include "game/mechanics/powers/titan/feather_burst.hpp"
#include "game/mechanics/statuses/enemy_frenzy.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"

namespace {
class UM_BoundZazar_Eidolon : public WeaponPower<class EidolonTracker> {
 public:
  static constexpr Name TooltipKey = "boundtitan-eidolon", PopupTextKey = "boundtitan-eidolon-popup";

  float Cooldown = 15, Duration = 2.5f;
  float Radius = 8;  // metres round the hero in which enemies that hunt him count
  int MinHunters = 2;
  double ScanInterval = 0.2;
  ShadowLook Shadow;
  BurstFeathers Feathers;
  float FeatherDamageShare = 1;  // of the hero's average hit
  AssetRef<Template> BurstTemplate;
  float BurstLifetime = 2.5f;
  AssetRef<AudioEffect> AppearSfx, BurstSfx;

  bool HuntsTheHero(const Player& hero, AI& enemy) const {
    const Ref<TargetFinder> finder = enemy.TargetFinder();
    // The enemy's own radius is added, so its edge counts and not its centre: with a radius of 0.5
    // m it is in reach up to 8.5 m.
    return EnemyClass::IsEnemy(&enemy) && finder && finder->Hunts(&hero.Object()) &&
           Distance(enemy.Tf().Position(), hero.Tf().Position()) <= Radius + enemy.ControllerRadius();
  }
  // Stricter than HuntsTheHero: a frenzied enemy, or one being led home, adds to the number of
  // hunters but can't be lured.
  bool TakesTheShadow(const Player& hero, AI& enemy) const {
    return HuntsTheHero(hero, enemy) && !EnemyFrenzy::IsFrenzied(&enemy) && !FightMemory::IsLedHome(&enemy);
  }

  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(Duration), Number(Radius), Number(Cooldown), std::to_string(Feathers.Count),
                 Number(Feathers.Range), Percent(FeatherDamageShare))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("cooldown", Cooldown);
    f("duration", Duration);
    f("radius", Radius);
    f("minHunters", MinHunters);
    f("scanInterval", ScanInterval);
    Shadow.Describe(f);
    Feathers.Describe(f);
    f("featherDamageShare", FeatherDamageShare);
    f("burstTemplate", BurstTemplate);
    f("burstLifetime", BurstLifetime);
    f("appearSfx", AppearSfx);
    f("burstSfx", BurstSfx);
  }
};

class EidolonTracker : public PairWeaponTrackerOf<UM_BoundZazar_Eidolon> {
 public:
  void OnFrame() override {
    // Comes before the early return, because the feathers are still flying when the shadow is
    // gone.
    _burst->Tick();
    if (!_shadow->Stands()) return;
    if (_shadow->IsOver()) {
      Burst();
      return;
    }
    _shadow->Fade();
    // Repeated while the shadow stands, so enemies who start to hunt the hero later are lured as
    // well.
    if (Time::Now() >= _nextScan) Lure();
  }

 private:
  void Begin() override {
    _shadow = std::make_unique<EidolonShadow>(Player(), Data().Shadow);
    _burst = std::make_unique<FeatherBurst>(Data().Feathers);
    OnEnd([this] {
      // Needs the shadow object, so it runs before the resets. It also takes back the redirects
      // and the ignore rule, which would otherwise outlast the tracker.
      EndShadow();
      _burst.reset();
      _shadow.reset();
    });
    Preload(Data().Feathers.Feather, {this, [this](const Ptr<Template>& feather) { _feather = feather; }});
    // Rolling off a fall is no dodge and leaves no shadow. Should one dodge raise both this event
    // and the one below, the cooldown from the first stops the second.
    Player().Mover().DiveRolled.Add(this, [this](int) {
      if (!Player().Mover().IsFallRolling) TryCast();
    });
    if (const auto dodge = Player().Find<PlayerPerfectDodge>())
      dodge->AfterimageStandIns.Add(this, &EidolonTracker::TryCast);
    // Death takes away the shadow without a burst, and feathers in flight as well.
    Player().Health()->Death.Add(this, [this](const DamageTakenEventArgs&) {
      EndShadow();
      _burst->Drop();
    });
  }

  bool TryCast() {
    if (IsCoolingDown() || !Player().Health()->IsAlive() || !CanCast()) return false;
    // Matters if the cooldown is set shorter than the duration. The old shadow is then still
    // standing, and its enemies must be freed and the list emptied before they can be lured to the
    // new one.
    EndShadow();
    StartCooldown(Data().Cooldown);
    Cast({Tf().Position(), Quat::Look(Flat(Tf().Forward()))});
    return true;
  }
  bool CanCast() const {
    int hunters = 0;
    bool canFoolAny = false;
    for (const Ref<AI> enemy : AI::Instances()) {
      if (!Data().HuntsTheHero(Player(), *enemy)) continue;
      ++hunters;
      canFoolAny = canFoolAny || Data().TakesTheShadow(Player(), *enemy);
    }
    // With MinHunters at 2, one frenzied and one ordinary hunter are enough, but two frenzied ones
    // aren't, as nobody would attack the shadow.
    return canFoolAny && hunters >= Data().MinHunters;
  }

  // Enemies don't find the shadow by themselves: only those that are lured attack it.
  void Cast(const Pose& at) {
    _shadow->Stand(at, Data().Duration);
    TargetFinder::Ignores.Set(this,
                              {this, [this](TargetFinder&, SceneObject& candidate) { return _shadow->Is(candidate); }});
    SetActivePhase(true);
    TrySayOnHero(Data().PopupTextKey);
    MinotaurMechanicFx::PlaySfx(Data().AppearSfx, at.Position);
    // The first enemies are lured at once, without waiting for a scan.
    Lure();
  }
  void Lure() {
    _nextScan = Time::Now() + Data().ScanInterval;
    for (const Ref<AI> enemy : AI::Instances()) {
      // Each enemy is redirected once per shadow. TakesTheShadow also makes sure that there is a
      // target finder, which the redirect below relies on.
      if (Contains(_lured, enemy) || !Data().TakesTheShadow(Player(), *enemy)) continue;
      _lured.push_back(enemy);
      enemy->TargetFinder()->Redirect(EnemyStateKey(), _shadow->Object());
    }
  }

  void EndShadow() {
    // Makes the call harmless when no shadow stands, as it comes from casting, bursting, death and
    // the end of the tracker alike.
    if (!_shadow->Stands()) return;
    for (const Ref<AI> enemy : std::exchange(_lured, {}))
      if (enemy && enemy->TargetFinder()) enemy->TargetFinder()->EndRedirect(EnemyStateKey());
    TargetFinder::Ignores.Remove(this);
    SetActivePhase(false);
    _shadow->Hide();
  }
  void Burst() {
    // Read before EndShadow hides the shadow.
    const Vec3 spot = _shadow->Spot();
    EndShadow();
    MinotaurMechanicFx::SpawnVfx(Data().BurstTemplate, {spot + Vec3::Up * Data().Feathers.Height.Middle()},
                                 Data().BurstLifetime);
    MinotaurMechanicFx::PlaySfx(Data().BurstSfx, spot);
    // The feather is loaded ahead in Begin. Until it is there, the burst has its effect and sound
    // but throws nothing.
    if (!_feather) return;
    // Worked out once per burst, so all its feathers carry the same damage. A share of 1 gives
    // each of them the hero's average hit.
    const int damage = FollowUpHits::ShareOfAverageHit(Player(), Data().FeatherDamageShare);
    _burst->Throw(Player(), *_feather->Get<Projectile>(), spot, [&](Projectile& feather) { Arm(feather, damage); });
  }

  void Arm(Projectile& feather, int damage) {
    RangedWeapon::InitializeProjectile(feather, nullptr, &Object(), nullptr, nullptr, true);
    feather.IsDamageFinal = true;
    feather.Damage = {{DamageType::Pierce, damage}};
    // Ties the hit to this mechanic, so it can be told apart from the hero's own blows.
    feather.CustomDamageData.Add(FollowUpHitTag{&Mechanic()});
    feather.Hit.Add(this, [this](const HitInfo& hit) {
      // The word appears only over an enemy that was really hurt, not for a blocked feather or one
      // that strikes scenery.
      if (hit.HitHealth && !hit.Blocked && hit.Collider)
        TrySay(EnemyClass::Behind(&hit.Collider->Object()), Data().PopupTextKey);
    });
  }

  std::unique_ptr<EidolonShadow> _shadow;
  std::unique_ptr<FeatherBurst> _burst;
  Ptr<Template> _feather;
  // Holds those whose redirect has to be ended with the shadow, and keeps them from being lured
  // twice.
  std::vector<Ref<AI>> _lured;
  double _nextScan = 0;
};
}  // namespace
REGISTER_TYPE(UM_BoundZazar_Eidolon);
