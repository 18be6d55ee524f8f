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
  bool BreaksGuard = false;  // its price would empty the pool
  bool IsExhausted = false;
};
struct ProjectileDeflection {
  const DamageValidationEventArgs* Hit = nullptr;  // none for a projectile without damage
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
  struct Guard {  // the states for a blow that looks light, middling or heavy
    Name Light, Mid, Heavy;
    std::array<Name, 3> States() const { return {Light, Mid, Heavy}; }
    friend bool operator==(const Guard&, const Guard&) = default;
  };
  static const Guard ShieldGuard, TwoHandedGuard, LightTwoHandedGuard, ShieldAloneGuard, DualGuard, OffHandGuard;
  static constexpr int UnarmedBlockStaminaPrice = 10;
  static constexpr float DualBlockDivisor = 1.5f;  // two weapons count as their sum divided by this

  // Where mechanics take hold: `Set(this, &Mechanic::Ask)`. The first yes decides.
  Hooks<bool(const LowStaminaBlock&)> LowStaminaBlockRescues;  // the block costs nothing
  Hooks<bool(const ZeroStaminaBlock&)> ZeroStaminaGuards;      // the guard holds although the pool is empty
  Hooks<bool(const ProjectileDeflection&)> ProjectileDeflectors;
  Hooks<bool(const DamageValidationEventArgs&, Projectile&, ProjectileStop&)> ProjectileStops;  // and fills that in
  Hooks<bool(Projectile&, const HitInfo&)> PairlessProjectileStops;  // of those without damage
  Hooks<bool()> PoisonStops;                                         // no poison gets through at this moment
  Hooks<bool(const DamageValidationEventArgs&)> TrapHitTests;        // of a dungeon run: a trap dealt this hit

  Event<> BlockRaised;
  Event<const DamageValidationEventArgs&> HitBlocked;  // once for each blow

  bool WantsToBlock = false;  // the control is held
  bool CanBlock() const;
  bool IsBlocking() const { return WantsToBlock && CanBlock(); }
  double BlockRaisedTime();
  void RefreshBlockEdge();  // by itself in every frame

  Ref<WeaponData> LastBlockingShield;
  std::optional<uint64_t> LastShieldBlockFrame;

  PlayerEquipmentSlot* ActiveShieldSlot() const;  // of the shield with which he blocks
  Ref<WeaponData> HeldShield() const;             // in either hand, also beside a weapon with which he blocks
  int BlockStaminaPrice(const IEquipmentSlot* shieldSlot, bool isProjectile, HeroStatSources* sources = nullptr) const;

  static const Guard& GuardOf(const PlayerHands& hands);
  static Name ExhaustedGuardOf(const PlayerHands& hands, bool shield);
  static std::optional<WeaponData::Hand> ShieldHandOf(const PlayerHands& hands);

  // Asked by a projectile without damage when it lands on the hero. A yes makes it vanish.
  bool TryDeflectProjectileWithoutDamage(Projectile& projectile, const HitInfo& hitInfo);
  bool TryDeflectWithShield(Projectile& projectile, const HitInfo& hitInfo);
  bool StopsPairlessProjectile(Projectile& projectile, const HitInfo& hitInfo);

  void OnCreated() override;
  void OnFrame() override { RefreshBlockEdge(); }
  void Describe(Fields& f) override;

 private:
  class Resolution;                                                // of one hit
  using Attacker = std::pair<Ref<SceneObject>, Ref<SceneObject>>;  // the damager and its owner

  void ValidatePoison(DamageValidationEventArgs& hit);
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
