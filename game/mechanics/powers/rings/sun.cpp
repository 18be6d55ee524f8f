// The ring of the sun: the hero's arrows glance off what they strike, and turn on the nearest enemy.
#include "engine/assets/asset_ref.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/combat/projectiles/extensions/proj_ex_explosive.hpp"
#include "game/combat/projectiles/extensions/proj_ex_stuckable.hpp"
#include "game/core/math_utils.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/mechanics/powers/rings/ring_tracker.hpp"
#include "game/player/attack/player_attacker.hpp"

namespace {
class UM_Sun : public HoplitePower<class SunProjectilesTracker> {
 public:
  static constexpr Name PopupKey = "ring-sun-popup";
  static constexpr float RicochetDamageReduction = 0.5f;

  AssetRef<Material> ProjectileMaterial;
  AssetRef<Template> RicochetVfx;
  AssetRef<AudioEffect> RicochetSfx, LaunchSfx;

  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line("ring-sun-ricochet-times", 1),
            Line("ring-sun-ricochet-damage", NumberText(RicochetDamageReduction, "0%"))};
  }
  void Describe(Fields& f) override {
    f("projectileMaterial", ProjectileMaterial);
    f("ricochetVfx", RicochetVfx);
    f("ricochetSfx", RicochetSfx);
    f("launchSfx", LaunchSfx);
  }
};

// A component of arrows that were shot while the hero wore the ring. They keep its powers even if he takes it off while
// they fly.
class SunArrow : public Component {
 public:
  void Begin(Ref<Player> archer, Ptr<UM_Sun> ring, Ptr<Template> vfx) {
    _archer = archer;
    _ring = std::move(ring);
    _vfx = std::move(vfx);
    _stuckable = Find<ProjEx_Stuckable>();
    _stuckable->StackableDisabler.Activate(this);
    _projectile = Find<Projectile>();
    _projectile->Hit.Add(this, &SunArrow::OnHit);
  }

 private:
  void OnHit(const HitInfo& hit) {
    constexpr double VfxSeconds = 2;
    Effects::Play(_vfx, {hit.Point, Quat::Look(hit.Normal)}, VfxSeconds);
    MinotaurMechanicFx::PlaySfx(_ring->RicochetSfx, hit.Point);
    if (_stuckable->StackableDisabler.Contains(this))
      Ricochet(hit);
    else if (_stuckable->SticksByItself)
      Object().Destroy();
  }

  void Ricochet(const HitInfo& hit) {
    constexpr float OffTheSurface = 0.01f;
    for (DamagePair& pair : _projectile->Damage)
      pair.Value = RoundToInt(float(pair.Value) * (1 - UM_Sun::RicochetDamageReduction));
    Tf().SetPosition(hit.Point + hit.Normal * OffTheSurface);
    _projectile->Shoot(NextVelocity(hit));
    MayStickAgain().Detach();
  }
  Vec3 NextVelocity(const HitInfo& hit) {
    constexpr float SearchRadius = 5, BodyShare = 0.8f;
    const Vec3 velocity = _projectile->Velocity;
    const Ref<AI> next = EnemyClass::NearestEnemy(hit.Point, SearchRadius,
                                                  EnemyClass::Behind(hit.Collider ? &hit.Collider->Object() : nullptr));
    const Ref<Collider> body = next ? next->Find<Collider>() : nullptr;
    if (!body) return velocity - hit.Normal * (2 * Dot(velocity, hit.Normal));

    if (const auto homing = Find<IHomingProjectileTargetProvider>()) {
      homing->Target = &next->Tf();
      homing->TargetPosition.reset();
    }
    if (_archer) MechanicWords::TryShow(*_archer, _ring, next->Health(), UM_Sun::PopupKey);
    const Bounds bounds = body->WorldBounds();
    const Vec3 aim = MathUtils::RandomInside(Bounds::Around(bounds.Center(), bounds.Size() * BodyShare));
    return Normalized(aim - hit.Point) * Length(velocity);
  }
  Task<> MayStickAgain() {  // not before the other handlers of this hit have run
    co_await Wait::NextFrame(this);
    _stuckable->StackableDisabler.TryDeactivate(this);
  }

  Ref<Player> _archer;
  Ptr<UM_Sun> _ring;
  Ptr<Template> _vfx;
  Ref<Projectile> _projectile;
  Ref<ProjEx_Stuckable> _stuckable;
};

class SunProjectilesTracker : public RingTracker<UM_Sun> {
  void Begin() override {
    Player().Attacker().OnShot.Add(this, &SunProjectilesTracker::ProjectileShot);
    Load().Detach();
  }
  Task<> Load() {
    Data().RicochetSfx.LoadSafe(&Object()).Detach();
    _vfx = co_await Data().RicochetVfx.LoadSafe(&Object());
    _material = co_await Data().ProjectileMaterial.LoadSafe(&Object());
  }

  void ProjectileShot(ShootingProjectileEventArgs shot) {
    const Ref<Projectile> arrow = shot.Projectile;
    if (!arrow || !arrow->Find<ProjEx_Stuckable>() || arrow->Find<ProjEx_Explosive>()) return;
    MinotaurMechanicFx::PlaySfx(Data().LaunchSfx, arrow->Tf().Position());
    arrow->Object().Add<SunArrow>().Begin(&Player(), &Data(), _vfx);
    if (!_material) return;  // it hasn't loaded yet: the arrow keeps its own
    for (const auto renderer : arrow->FindAllBelow<MeshRenderer>()) renderer->SetMaterial(_material);
  }

  Ptr<Material> _material;
  Ptr<Template> _vfx;
};
}  // namespace
REGISTER_TYPE(UM_Sun);
