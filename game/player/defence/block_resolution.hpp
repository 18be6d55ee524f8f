// Resolves one hit on the hero's guard: whether it is blocked, with which items, at what price, and how he reacts.
#pragma once
#include "game/player/defence/player_blocker.hpp"

class PlayerEquipment;
struct DungeonTrapBlockable;

// One blow may cause several hits in one frame, one for each kind of damage. The first hit decides whether the blow is
// blocked, and pays for it; the others are only reduced.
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
  const bool _struckShield;  // a projectile has struck a shield, even one on his back

  Ref<WeaponData> _shield;
  PlayerEquipmentSlot* _shieldSlot = nullptr;
  std::array<PlayerEquipmentSlot*, 2> _worn{};
  float _reduction = 0;
  std::optional<ProjectileStop> _stop;
  bool _isDeflected = false;
  bool _isFree = false;  // the block took no stamina, so an empty pool doesn't matter
  bool _isHeld = false;  // by a mechanic, although the stamina is too low
};
