// The owl-leaf sword: Athena's owl watches the hero's back, and turns one blow or shot aside.
#include "game/combat/damage/enemy_hit.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/enemy_reactions.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/defence/player_blocker.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"

namespace {
class UM_OwlLeafSword_OwlOnWatch : public WeaponPower<class OwlTracker> {
 public:
  static constexpr Name TooltipKey = "owl-leaf-owl-on-watch", PopupTextKey = "owl-leaf-owl-on-watch-popup";

  float Cooldown = 8;
  float GuardedShotTime = 1;  // seconds for which a shot that was turned aside can't hurt him
  AssetRef<AudioEffect> ClangSfx;
  AssetRef<Template> OwlVfx;
  float OwlVfxLifetime = 2, OwlVfxDistance = 0.6f, OwlVfxHeight = 1.2f;

  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Number(Cooldown))}; }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("cooldown", Cooldown);
    f("guardedShotTime", GuardedShotTime);
    f("clangSfx", ClangSfx);
    f("owlVfx", OwlVfx);
    f("owlVfxLifetime", OwlVfxLifetime);
    f("owlVfxDistance", OwlVfxDistance);
    f("owlVfxHeight", OwlVfxHeight);
  }

  // Returns the direction to the attacker. For a shot it is taken from the flight, since the archer may have moved.
  static Vec3 TowardsSource(const Transform& hero, Ref<SceneObject> damager, Ref<SceneObject> owner) {
    const Ref<Projectile> shot = damager ? damager->Find<Projectile>() : nullptr;
    if (shot && IsLevelWay(shot->Velocity)) return -shot->Velocity;
    return owner ? owner->Tf().Position() - hero.Position() : Vec3::Zero;
  }
  static bool IsBehind(const Transform& hero, Vec3 towardsSource) {
    return IsLevelWay(towardsSource) && Dot(hero.Forward(), Normalized(Flat(towardsSource))) < 0;
  }

 private:
  static bool IsLevelWay(Vec3 way) { return LengthSquared(Flat(way)) >= 1e-6f; }
};

class OwlTracker : public PairWeaponTrackerOf<UM_OwlLeafSword_OwlOnWatch> {
  void Begin() override {
    Player().Stats().DamageNegations.Add(this, &OwlTracker::Guard);
    Player().Blocker().PairlessProjectileStops.Set(this, &OwlTracker::Stop);
  }

  bool IsReady() const { return IsInHand() && !IsCoolingDown() && Player().Health()->IsAlive(); }
  bool ComesFromBehind(Ref<SceneObject> damager, Ref<SceneObject> owner) const {
    return Data().IsBehind(Tf(), Data().TowardsSource(Tf(), damager, owner));
  }

  void Guard(DamageValidationEventArgs& hit) {
    if (IsGuardedShot(hit.Damager)) {
      hit.ModifiedDamage = 0;
      return;
    }
    if (!EnemyHit::IsEnemyHit(hit, Object()) || EnemyHit::IsScripted(hit)) return;
    if (_guarded.Contains(hit.Owner)) {  // the rest of the same blow
      hit.ModifiedDamage = 0;
      return;
    }
    const Ref<AI> attacker = EnemyClass::TryGetFoe(hit.Owner);
    if (hit.ModifiedDamage < 1 || !IsReady() || !attacker || !ComesFromBehind(hit.Damager, hit.Owner)) return;

    hit.ModifiedDamage = 0;
    _guarded.Remember(hit.Owner, true);
    Watch();
    if (EnemyHit::IsProjectile(hit))
      GuardShot(hit.Damager);
    else if (EnemyClass::IsRegular(attacker))
      StaggerNextFrame(attacker).Detach();
  }

  bool Stop(Projectile& shot, const HitInfo&) {  // a shot without damage
    const Ref<SceneObject> archer = shot.Owner();
    if (!IsReady() || !EnemyClass::TryGetFoe(archer) || !ComesFromBehind(&shot.Object(), archer)) return false;
    Watch();
    return true;
  }

  bool IsGuardedShot(Ref<SceneObject> damager) const {
    const double* until = damager ? _guardedShots.Find(damager) : nullptr;
    return until && Time::Now() <= *until;
  }
  void GuardShot(Ref<SceneObject> shot) {
    _guardedShots.RemoveIf([](const Ref<SceneObject>& old, double until) { return !old || until < Time::Now(); });
    _guardedShots[shot] = Time::Now() + Data().GuardedShotTime;
  }

  void Watch() {
    StartCooldown(Data().Cooldown);
    TrySayOnHero(Data().PopupTextKey);
    const Vec3 back = -Tf().Forward();
    const Vec3 perch = Tf().Position() + back * Data().OwlVfxDistance + Vec3::Up * Data().OwlVfxHeight;
    MinotaurMechanicFx::PlaySfx(Data().ClangSfx, perch);
    MinotaurMechanicFx::SpawnVfx(Data().OwlVfx, {perch, Quat::Look(back)}, Data().OwlVfxLifetime);
  }
  Task<> StaggerNextFrame(Ref<AI> attacker) {
    co_await Wait::NextFrame(this);
    EnemyReactions::TryStaggerOrFlinch(*this, attacker);
  }

  SwingGuard<> _guarded;  // attackers whose blows were turned aside in this frame
  Table<Ref<SceneObject>, double> _guardedShots;
};
}  // namespace
REGISTER_TYPE(UM_OwlLeafSword_OwlOnWatch);
