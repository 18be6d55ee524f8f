// The two sides, and the physics layers on which each lives, searches and strikes.
#pragma once
#include <cstdint>

#include "engine/scene/layers.hpp"

// Searches and attacks take their layers from here. A character that changes sides also has to move to the layers of
// its new side: see AI::ChangeSides.
class Faction {
 public:
  enum class FactionsEnum : uint8_t { Monsters, Humans };
  static const Faction Monsters, Humans;

  constexpr Faction() = default;
  constexpr explicit Faction(FactionsEnum side) : _faction(side) {}
  constexpr FactionsEnum FactionValue() const { return _faction; }
  friend constexpr bool operator==(Faction, Faction) = default;

  Faction Allies() const;  // the faction itself
  Faction Enemies() const;

  int AllyLayer() const;  // of bodies
  int AllyWeaponLayer() const;
  int AllyControllerLayer() const;  // of the capsules that walk, which is what searches and attacks look for
  int EnemyLayer() const { return Enemies().AllyLayer(); }
  int EnemyWeaponLayer() const { return Enemies().AllyWeaponLayer(); }
  int EnemyControllerLayer() const { return Enemies().AllyControllerLayer(); }

  LayerMask AllyLayersMask() const;
  LayerMask AllyControllerLayersMask() const;
  LayerMask AllyCharacterLayersMask() const;  // bodies, controllers and weapons
  LayerMask EnemyLayersMask() const { return Enemies().AllyLayersMask(); }
  LayerMask EnemyControllerLayersMask() const { return Enemies().AllyControllerLayersMask(); }

  LayerMask AttackLayersMask() const;           // foes, scenery and what breaks
  LayerMask AttackLayersExplosionMask() const;  // foes, what breaks and what can be thrown about

 private:
  FactionsEnum _faction = FactionsEnum::Monsters;
};
inline constexpr Faction Faction::Monsters{FactionsEnum::Monsters}, Faction::Humans{FactionsEnum::Humans};

void ReadValue(Faction& to, const JsonNode& from, DataReader& reader);  // "Monsters" or "Humans"
void WriteValue(const Faction& from, DataWriter& writer);

// Whoever has a side: the hero, and every enemy and ally.
class IFactionProvider {
 public:
  virtual ~IFactionProvider() = default;
  virtual ::Faction Faction() const = 0;
};
