// The winged herald: a heavy attack raises an unseen shield, which breaks the first shot that reaches the hero, unless
// a boss shot it.
#include "game/combat/damage/enemy_hit.hpp"
#include "game/combat/projectiles/extensions/proj_ex_stuckable.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/mechanics/effects/falling_copies.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/defence/player_blocker.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"

namespace {
class UM_WingedHerald_WingedAegis : public WeaponPower<class AegisTracker> {
 public:
  static constexpr Name TooltipKey = "wingedherald-winged-aegis", PopupTextKey = "wingedherald-winged-aegis-popup";

  float AfterHeavy = 2;      // seconds for which the shield lasts after the attack
  float BrokenShotTime = 1;  // seconds in which further hits of a broken shot do nothing
  AssetRef<AudioEffect> ClangSfx;
  AssetRef<Template> SparksVfx;
  float SparksVfxLifetime = 2;
  float DroppedCopyLifetime = 10;
  FallingCopyThrow Drop{.OutSpeed = 1, .UpSpeed = 1.5f, .Spin = 6};

  static bool Breaks(const Player& player, Ref<SceneObject> shooter) {
    if (!shooter) return true;
    const Ref<AI> enemy = shooter->FindAbove<AI>();
    return !shooter->Tf().IsUnder(player.Tf()) && (!enemy || (EnemyClass::IsFoe(enemy) && !EnemyClass::IsBoss(enemy)));
  }

  bool HasStatePip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Number(AfterHeavy))}; }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("afterHeavy", AfterHeavy);
    f("brokenShotTime", BrokenShotTime);
    f("clangSfx", ClangSfx);
    f("sparksVfx", SparksVfx);
    f("sparksVfxLifetime", SparksVfxLifetime);
    f("droppedCopyLifetime", DroppedCopyLifetime);
    f("drop", Drop);
  }
};

class AegisTracker : public PairWeaponTrackerOf<UM_WingedHerald_WingedAegis> {
 public:
  void OnFrame() override {
    if (IsHeavyAttackPlaying()) _openUntil = Time::Now() + Data().AfterHeavy;
    ShowState(IsReady());
  }

 private:
  void Begin() override {
    Player().Attacker().AttackStarting.Add(HandlerPlace::Judge, this, [this](PlayerAttackStart& start) {
      if (start.Kind == PlayerAttackKind::Heavy) Charge();
    });
    Player().Stats().DamageNegations.Add(this, &AegisTracker::Guard);
    Player().Blocker().PairlessProjectileStops.Add(this, &AegisTracker::StopPairless);
    ShowState(false);
  }

  void Charge() {
    _isCharged = true;
    _openUntil = Time::Now() + Data().AfterHeavy;
    ShowState(IsReady());
  }
  bool IsReady() const { return _isCharged && IsInHand() && Player().Health()->IsAlive() && Time::Now() <= _openUntil; }

  void Guard(DamageValidationEventArgs& hit) {
    if (IsBrokenShot(hit.Damager)) {
      Stop(hit);
      return;
    }
    if (!IsReady() || hit.ModifiedDamage <= 0 || hit.CustomData.Has<ProjectileStoppedTag>()) return;
    const auto shot = hit.Damager ? hit.Damager->Find<Projectile>() : nullptr;
    if (!shot || !EnemyHit::IsUnblockedProjectileHit(hit, Object()) || !Data().Breaks(Player(), hit.Owner)) return;
    Stop(hit);
    _brokenShots.RemoveIf([](Ref<SceneObject> old, double until) { return !old || until < Time::Now(); });
    _brokenShots[hit.Damager] = Time::Now() + Data().BrokenShotTime;
    Break(*shot);
  }
  bool IsBrokenShot(Ref<SceneObject> damager) const {  // a shot hits once for each kind of damage
    const double* until = damager ? _brokenShots.Find(damager) : nullptr;
    return until && *until >= Time::Now();
  }
  static void Stop(DamageValidationEventArgs& hit) {
    hit.ModifiedDamage = 0;
    if (!hit.CustomData.Has<ProjectileStoppedTag>()) hit.CustomData.Add(ProjectileStoppedTag{});
  }

  bool StopPairless(Projectile& shot, const HitInfo&) {
    if (!IsReady() || !Data().Breaks(Player(), shot.Owner())) return false;
    Break(shot);
    return true;
  }

  void Break(Projectile& shot) {
    _isCharged = false;
    ShowState(false);
    TrySayOnHero(Data().PopupTextKey);
    const Vec3 tip = shot.TipPosition();
    const Vec3 outward = shot.Owner() ? shot.Owner()->Tf().Position() - Tf().Position() : -shot.Velocity;
    MinotaurMechanicFx::PlaySfx(Data().ClangSfx, tip);
    MinotaurMechanicFx::SpawnVfx(Data().SparksVfx, {tip, Quat::Look(Tf().Forward())}, Data().SparksVfxLifetime);
    if (shot.Find<ProjEx_Stuckable>()) FallingCopies::Drop(&shot, Data().DroppedCopyLifetime, Data().Drop, outward);
  }

  Table<Ref<SceneObject>, double> _brokenShots;  // until when their hits do nothing
  double _openUntil = -Infinity;
  bool _isCharged = false;
};
}  // namespace
REGISTER_TYPE(UM_WingedHerald_WingedAegis);
