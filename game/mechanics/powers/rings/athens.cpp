// The ring of Athens: a blocked hit calls three swords of light, which take aim and fly.
#include "game/audio/audio_effect.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/ranged/ranged_weapon.hpp"
#include "game/combat/weapons/weapon_tags.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/mechanics/powers/rings/ring_tracker.hpp"
#include "game/player/attack/player_aim.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/input/player_target_finder.hpp"

namespace {
class UM_Athens : public HoplitePower<class SwordsLauncher> {
 public:
  static constexpr Name PopupKey = "ring-athens-popup";
  static constexpr int ProjectilesCount = 3, AimingTime = 2;
  static constexpr float ShotInterval = 0.1f, Recovery = 2.5f;

  std::vector<DamagePair> ProjectileDamages;
  AssetRef<AudioEffect> ShotSfx, ChargeSfx;

  bool HasReadyPip() const override { return true; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    const int damage = ProjectileDamages.empty() ? 0 : ProjectileDamages.front().TotalValue();
    return {Line("athens-ring-stat", ProjectilesCount, AimingTime, damage)};
  }
  void Describe(Fields& f) override {
    f("projectileDamages", ProjectileDamages);
    f("shotSfx", ShotSfx);
    f("chargeSfx", ChargeSfx);
  }
  void Validate(Checker& check) const override { check.Expect(!ProjectileDamages.empty(), "deals no damage"); }
};

constexpr float LaunchSpeed = 40, SwordGravity = 0.2f, PierceShare = 0.8f, PointBlank = 2, TurnRate = 720;
constexpr double FlightSeconds = 10;

// Two such rings call twice as many swords.
class SwordsLauncher : public RingTracker<UM_Athens> {
 public:
  void OnFrame() override {
    for (const Aim& aim : _aims)
      if (aim.Mount) Turn(*aim.Mount, aim.Target);
  }

 private:
  struct Aim {
    Ref<Transform> Mount;
    Ref<::Health> Target;
    friend bool operator==(const Aim&, const Aim&) = default;
  };

  void Begin() override {
    Player().Health()->DamageTaken.Add(this, &SwordsLauncher::OnDamageTaken);
    Load().Detach();
  }

  Task<> Load() {
    Data().ShotSfx.LoadSafe(&Object()).Detach();
    Data().ChargeSfx.LoadSafe(&Object()).Detach();
    _sword = co_await Assets::Load<Template>("AthensSwordProjectile").ReleaseWith(Object()).Wait();
    const auto points = co_await Assets::Load<Template>("AthensSwordSpawnPoints").ReleaseWith(Object()).Wait();
    if (IsEnded()) co_return;
    _points = &Clone(points->Root(), Place::At(Tf().Position(), Quat::Identity, &Tf())).Tf();
    Own(_points->Object());
  }

  void OnDamageTaken(const DamageTakenEventArgs& hit) {
    if (IsBlocked(hit) && _points && !_isShooting) Volley(hit.Owner).Detach();
  }

  Task<> Volley(Ref<SceneObject> attacker) {
    _isShooting = true;
    Finally rested{[this] { _isShooting = false; }};
    Player().UniqueMechanics().Cooldowns.Start(
        &Mechanic(), UM_Athens::ProjectilesCount * UM_Athens::ShotInterval + UM_Athens::Recovery);
    MechanicWords::TryShowOnHero(Player(), &Mechanic(), UM_Athens::PopupKey);
    MinotaurMechanicFx::PlaySfx(Data().ChargeSfx, Tf().Position());

    constexpr size_t MountGroup = 2;
    const Ref<Transform> mounts = _points->Children()[MountGroup];
    for (int i = 0; i < UM_Athens::ProjectilesCount; ++i) {
      for (int ring = 0; ring < Users(); ++ring) ShootSword(*mounts->Children()[size_t(i)], attacker).Detach();
      co_await Wait::Seconds(UM_Athens::ShotInterval, this);
    }
    co_await Wait::Seconds(UM_Athens::Recovery, this);
  }

  Task<> ShootSword(Transform& mount, Ref<SceneObject> attacker) {
    const Ref<Transform> from = &mount;
    const Ref<Projectile> sword = &Clone(*_sword->Get<Projectile>(), Place::Under(mount));
    Finally drop{[sword] {  // unless it has been launched
      if (sword && sword->Tf().Parent()) sword->Object().Destroy();
    }};
    {
      const Aim aim{from, attacker ? attacker->Find<::Health>() : nullptr};
      _aims.push_back(aim);
      Finally rest{[&] { _aims.erase(std::ranges::find(_aims, aim)); }};
      co_await Wait::Seconds(UM_Athens::AimingTime, this);
    }
    if (sword && from) Launch(*sword, from->Forward());
  }

  void Launch(Projectile& sword, Vec3 direction) {
    MinotaurMechanicFx::PlaySfx(Data().ShotSfx, sword.Tf().Position());
    RangedWeapon::InitializeProjectile(sword, nullptr, &Object(), nullptr, nullptr, true);
    sword.CustomDamageData.Add(PierceShieldTag{PierceShare});
    sword.Damage = Data().ProjectileDamages;
    sword.GravityScale = SwordGravity;
    const PlayerAim aim(Player());
    sword.ShootFromHand(direction * LaunchSpeed, aim.Point);
    sword.Object().Destroy(FlightSeconds);
    if (aim.DistanceFrom(sword.Tf().Position()) < PointBlank) aim.HitAtOnce(Player(), sword);
  }

  void Turn(Transform& mount, Ref<::Health> target) {
    const Vec3 wanted = DirectionFrom(mount, target);
    if (LengthSquared(wanted) <= 0) return;
    const float step = TurnRate * float(Time::Delta());
    mount.SetRotation(RotateTowards(mount.Rotation(), Quat::Look(wanted), step));
  }
  Vec3 DirectionFrom(const Transform& mount, Ref<::Health> target) const {
    constexpr float AimHeightOffset = 0.1f, AimHeightSize = 0.6f;
    auto aimAt = [&](Ref<Transform> victim) {
      return RangedWeapon::GetDirection(Object(), mount, victim, AimHeightOffset, AimHeightSize);
    };
    if (const auto point = Player().Input().PointedAt()) return Normalized(*point - mount.Position());
    if (target && target->IsAlive()) return aimAt(&target->Tf());
    return Player().TargetFinder().CurrentTarget() ? aimAt(nullptr) : Tf().Forward();
  }

  Ptr<Template> _sword;
  Ref<Transform> _points;
  std::vector<Aim> _aims;  // of the swords that wait on their mounts
  bool _isShooting = false;
};
}  // namespace
REGISTER_TYPE(UM_Athens);
