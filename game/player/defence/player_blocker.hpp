// The hero's guard: when it is up, what it costs, and what becomes of the hits that meet it.
#pragma once
#include <array>

#include "game/combat/health/health_base.hpp"
#include "game/combat/projectiles/hit_info.hpp"
#include "game/mechanics/swing_guard.hpp"
#include "game/player/defence/block_tags.hpp"
#include "game/player/equipment/player_hands.hpp"

class AchievementIdData;
class HeroStatSources;
class IEquipmentSlot;
class ImpulseSource;
class Player;
class PlayerEquipmentSlot;

struct ZeroStaminaBlock {
  const DamageValidationEventArgs& Hit;
  Ref<WeaponData> Shield;
  bool IsProjectile = false;
};
struct LowStaminaBlock {
  const DamageValidationEventArgs& Hit;
  Ref<WeaponData> Shield;
  bool IsProjectile = false;
  bool BreaksGuard = false;  // the stamina pool is empty, or this block would empty it
  bool IsExhausted = false;
};
struct ProjectileDeflection {
  const DamageValidationEventArgs* Hit = nullptr;  // null for a projectile without damage
  ::Projectile& Projectile;
  ::HitInfo HitInfo;
  Ref<WeaponData> Shield;
};
struct ProjectileStop {
  float DamageScale = 0;
  float StaminaScale = 0;  // of the block's price
};

class PlayerBlocker : public Component {
 public:
  struct Guard {  // the animation states that show a light, medium or heavy blow
    Name Light, Mid, Heavy;
    std::array<Name, 3> States() const { return {Light, Mid, Heavy}; }
    friend bool operator==(const Guard&, const Guard&) = default;
  };
  static const Guard ShieldGuard, TwoHandedGuard, LightTwoHandedGuard, ShieldAloneGuard, DualGuard, OffHandGuard;
  static constexpr int UnarmedBlockStaminaPrice = 10;
  static constexpr float DualBlockDivisor = 1.5f;  // two weapons count as their sum divided by this

  // Hooks for mechanics: `Set(this, &Mechanic::Ask)`. The first that returns true decides.
  Hooks<bool(const LowStaminaBlock&)> LowStaminaBlockRescues;  // the block costs no stamina
  Hooks<bool(const ZeroStaminaBlock&)> ZeroStaminaGuards;      // the guard holds although the pool is empty
  Hooks<bool(const ProjectileDeflection&)> ProjectileDeflectors;
  // A handler that stops the projectile may fill in the ProjectileStop.
  Hooks<bool(const DamageValidationEventArgs&, Projectile&, ProjectileStop&)> ProjectileStops;
  Hooks<bool(Projectile&, const HitInfo&)> PairlessProjectileStops;  // of projectiles without damage
  Hooks<bool()> PoisonStops;                                         // no attacker can poison him at this moment
  Hooks<bool(const DamageValidationEventArgs&)> TrapHitTests;        // true: a trap of a dungeon run has dealt this hit

  Event<> BlockRaised;
  Event<const DamageValidationEventArgs&> HitBlocked;  // once for each blow or shot

  bool WantsToBlock = false;  // the control for blocking is held
  bool CanBlock() const;
  bool IsBlocking() const { return WantsToBlock && CanBlock(); }
  double BlockRaisedTime();
  void RefreshBlockEdge();  // called anyway in every frame

  Ref<WeaponData> LastBlockingShield;
  std::optional<uint64_t> LastShieldBlockFrame;

  PlayerEquipmentSlot* ActiveShieldSlot() const;  // of the shield with which he blocks
  Ref<WeaponData> HeldShield() const;             // in either hand, even if ActiveShieldSlot() is null
  int BlockStaminaPrice(const IEquipmentSlot* shieldSlot, bool isProjectile, HeroStatSources* sources = nullptr) const;

  static const Guard& GuardOf(const PlayerHands& hands);
  static Name ExhaustedGuardOf(const PlayerHands& hands, bool shield);
  static std::optional<WeaponData::Hand> ShieldHandOf(const PlayerHands& hands);

  // Called for a projectile without damage that lands on the hero. If this returns true, the projectile vanishes.
  bool TryDeflectProjectileWithoutDamage(Projectile& projectile, const HitInfo& hitInfo);
  bool TryDeflectWithShield(Projectile& projectile, const HitInfo& hitInfo);
  bool StopsPairlessProjectile(Projectile& projectile, const HitInfo& hitInfo);

  void OnCreated() override;
  void OnFrame() override { RefreshBlockEdge(); }
  void Describe(Fields& f) override;

 private:
  class Resolution;                                                // of one hit
  using Attacker = std::pair<Ref<SceneObject>, Ref<SceneObject>>;  // the damager and its owner

  void ValidatePoison(DamageValidationEventArgs& hit);  // stops an attacker's poison while PoisonStops applies
  void ReactToKick(const DamageTakenEventArgs& taken);
  Task<> KnockBack(Vec3 direction);

  Ref<Player> _player;
  Ref<ImpulseSource> _cameraImpulse;
  Ptr<AchievementIdData> _blockAchievement;
  float _projectileBlockStaminaScale = 1.f / 3;

  bool _wasBlocking = false;
  std::optional<uint64_t> _blockEdgeFrame;
  double _blockRaisedTime = -Infinity;
  SwingGuard<bool, Attacker> _attackBlockStateThisFrame;
  SwingGuard<ProjectileStop, Attacker> _projectileStopsThisFrame;
};
