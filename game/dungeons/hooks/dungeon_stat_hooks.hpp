// How the modifiers of the dungeon's floor change the hero's numbers, and the texts that explain it.
#pragma once
#include <vector>

#include "engine/localisation/loc_string.hpp"

// Only the rules of a run set these. When the run ends, every scale becomes 1 again, and both lists are emptied.
struct DungeonStatHooks {
  struct ScaleSource {
    float Factor = 1;
    LocString Name;
  };
  struct FloorModifier {
    LocString Name, Detail;
    bool IsPositive = false;
  };

  static inline float PotionHealScale = 1, SkillCooldownScale = 1, PlayerDamageDealtScale = 1,
                      EnemyDamageDealtScale = 1;
  static inline int TrapMinimumDamage = 0;  // only for display
  static inline LocString SkillCooldownSource, PlayerDamageDealtSource;
  static inline std::vector<ScaleSource> EnemyDamageDealtSources;
  static inline std::vector<FloorModifier> FloorModifiers;

  static void ResetAll();
};
