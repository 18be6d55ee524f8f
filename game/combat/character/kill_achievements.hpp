// Remembers how a character was hurt in his life, and at his death advances the achievements that count such kills.
#pragma once
#include <bitset>

#include "game/combat/health/health_base.hpp"

class CharacterBase;

class KillAchievements : public Entity {
 public:
  explicit KillAchievements(CharacterBase& character);

  // Streaks, counted over all characters.
  static inline int ManualAimKilled = 0;  // kills in a row by aimed shots
  static inline int LastSpearThrowId = 0, KilledBySameSpearThrow = 0;

 private:
  void NoteDamage(const DamageTakenEventArgs& hit);
  void NoteDeath(const DamageTakenEventArgs& death) const;
  static void CountAimedKill(bool isAimed);
  static void CountSpearKill(int throwId);

  CharacterBase& _character;
  std::bitset<5> _elementsTaken;
  bool _metKillTrigger = false, _wasShot = false;
};
