// One hit on the hero meets his guard: whether it is blocked, by what, at what price, and how that looks.
#pragma once
#include "game/player/defence/player_blocker.hpp"

class PlayerEquipment;
struct DungeonTrapBlockable;

// One blow may bring several hits in one frame, a kind of damage each. The first decides and pays; the repeats are
// only reduced.
class PlayerBlocker::Resolution {
 public:
  Resolution(PlayerBlocker& blocker, DamageValidationEventArgs& hit);
  void Run();

 private:
  void StopDamageOverTime(DamageType type);
  bool IsUnblockable() const;
  bool IsBrokenByKick();
  bool Decide();
  bool BlocksByItself() const;
  bool TryStopProjectile();

  void FindBlockingItems();
  bool IsDeflected() const;
  void SpendStamina();
  void React() const;
  void ReduceDamage();
  void ApplyShieldThorns(int damageBeforeBlock) const;
  void Announce() const;

  PlayerBlocker& _blocker;
  Player& _player;
  PlayerEquipment& _equipment;
  DamageValidationEventArgs& _hit;
  const Ref<Projectile> _projectile;
  const DungeonTrapBlockable* const _trap;
  const Attacker _attacker;
  const bool _struckShield;  // a projectile did, wherever the shield hangs

  Ref<WeaponData> _shield;
  PlayerEquipmentSlot* _shieldSlot = nullptr;
  std::array<PlayerEquipmentSlot*, 2> _worn{};
  float _reduction = 0;
  std::optional<ProjectileStop> _stop;
  bool _isDeflected = false;
  bool _isFree = false;  // it took no stamina, so an empty pool doesn't matter
  bool _isHeld = false;  // by a mechanic, although the stamina has run out
};
