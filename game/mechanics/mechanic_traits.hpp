// What a mechanic may be besides. The hero's stats look for these, and name the item or set in their explanations.
#pragma once
#include <optional>

#include "engine/localisation/loc_string.hpp"
#include "game/player/stats/explanation/hero_stat.hpp"

class DamageType;
class Player;
class UniqueMechanic;
class WeaponData;

// Adds a share of the raw damage to all that the hero deals. Of one class only the first asset counts.
class IRawDamageIncrease {
 public:
  virtual ~IRawDamageIncrease() = default;
  virtual float CurrentDamageIncreasePercent(const Player& player) const = 0;
};

// Deals damage of its own with the hero's blows; this is what the stats window adds for it at this moment.
class IAddedDamage {
 public:
  virtual ~IAddedDamage() = default;
  virtual float AddedDamage(const Player& player, DamageType asked) const = 0;  // of all kinds of `asked`
};

// Shown as a resistance of 100%, past the usual limit.
class IDamageImmunity {
 public:
  virtual ~IDamageImmunity() = default;
  virtual bool IsImmune(const Player& player, DamageType type) const = 0;
};

// Returns a share of the damage when the piece of armour that carries it is hit.
class ISelfThorns {
 public:
  virtual ~ISelfThorns() = default;
  virtual float SelfThorns() const = 0;
};

// Returns a share of what this shield blocks. The shares of all such mechanics add up.
class IShieldThorns {
 public:
  virtual ~IShieldThorns() = default;
  virtual float BlockedShare(const WeaponData& shield) const = 0;
};

// Not of the asset but of its component on the hero: what its handler in PlayerStats::DamageTakenValidation does.
class IDamageTakenScale {
 public:
  virtual ~IDamageTakenScale() = default;
  virtual float DamageTakenScale(const Player& player) const = 0;
  virtual const UniqueMechanic& Mechanic() const = 0;
};

// A line in the explanation of a stat that is shown and not counted.
class IHeroStatInfo {
 public:
  struct Info {
    float Value = 0;
    LocString Detail;
  };
  virtual ~IHeroStatInfo() = default;
  virtual std::optional<Info> TryGetHeroStatInfo(HeroStat stat, const Player& player) const = 0;
};
