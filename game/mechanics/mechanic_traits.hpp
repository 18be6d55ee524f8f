// Interfaces through which a mechanic takes part in the hero's stats. The explanation of a stat names the item or set
// that the mechanic belongs to.
#pragma once
#include <optional>

#include "engine/localisation/loc_string.hpp"
#include "game/player/stats/explanation/hero_stat.hpp"

class DamageType;
class Player;
class UniqueMechanic;
class WeaponData;

// Increases the hero's damage by a share of his raw damage. If several assets have the same class, only the first
// counts.
class IRawDamageIncrease {
 public:
  virtual ~IRawDamageIncrease() = default;
  virtual float CurrentDamageIncreasePercent(const Player& player) const = 0;
};

// Implemented by mechanics that add damage of their own to the hero's blows. AddedDamage() deals none: it returns what
// the stats window adds for the mechanic at this moment, before the hero's bonuses.
class IAddedDamage {
 public:
  virtual ~IAddedDamage() = default;
  virtual float AddedDamage(const Player& player, DamageType asked) const = 0;  // of all types that `asked` includes
};

// Implemented by mechanics that stop all damage of a type. IsImmune() doesn't stop it: it only makes the stats window
// show a resistance of 100%, past the usual limit.
class IDamageImmunity {
 public:
  virtual ~IDamageImmunity() = default;
  virtual bool IsImmune(const Player& player, DamageType type) const = 0;
};

// Reflects a share of the damage to the attacker when the piece of armour that carries this mechanic is hit.
class ISelfThorns {
 public:
  virtual ~ISelfThorns() = default;
  virtual float SelfThorns() const = 0;
};

// Reflects a share of the full damage of each blow that the shield blocks. The shares of all such mechanics add up.
class IShieldThorns {
 public:
  virtual ~IShieldThorns() = default;
  virtual float BlockedShare(const WeaponData& shield) const = 0;
};

// The factor by which a mechanic's handler in PlayerStats::DamageTakenValidation multiplies damage. Implemented by the
// mechanic's tracker, not by the asset.
class IDamageTakenScale {
 public:
  virtual ~IDamageTakenScale() = default;
  virtual float DamageTakenScale(const Player& player) const = 0;
  virtual const UniqueMechanic& Mechanic() const = 0;
};

// Adds a line to the explanation of a stat. The line is only information: it doesn't change the stat.
class IHeroStatInfo {
 public:
  struct Info {
    float Value = 0;
    LocString Detail;
  };
  virtual ~IHeroStatInfo() = default;
  virtual std::optional<Info> TryGetHeroStatInfo(HeroStat stat, const Player& player) const = 0;
};
