// The enemies of a defend trial: they keep coming while the hero defends something. Families are indexes into the
// stage's list of enemy families, or -1 for a base family that isn't in it. Waves count from 0.
#pragma once
#include <span>
#include <vector>

#include "engine/core/guid.hpp"

struct DefendFight {
  std::vector<int> Families;  // all different, the stage's base family first

  int Count() const { return int(Families.size()); }
};

namespace DefendWaves {
// The families that fight in a block: the base family, and others by weight up to the maximum.
DefendFight Fight(const Guid& blockGuid, int baseFamily, std::span<const double> weights, int maxFamilies);

// Returns the family of a wave, or -1 if the fight has none. With several families, two waves in a row never have the
// same.
int WaveFamily(const Guid& blockGuid, const DefendFight& fight, int wave);

// Whether the last quarter of the time has begun, in which waves also have enemies of the previous wave's family.
constexpr bool IsFinale(double normalizedTime) { return normalizedTime >= 0.75; }
int EnemyFamily(const Guid& blockGuid, const DefendFight& fight, int wave, bool finale, double enemyUnit);
}  // namespace DefendWaves

enum class DefendEnemySlot { Melee, Ranged, MageWand, MageStaff };

// What is rolled for one enemy. Units go from 0 to 1.
struct DefendEnemyRoll {
  double GroupUnit = 0;  // picks its family in the finale
  DefendEnemySlot Slot = DefendEnemySlot::Melee;
  double PickUnit = 0;  // picks the enemy from the family's list for the slot
  double LevelUnit = 0;
  double MaxLevelUnit = 0;
  bool TargetsCrystal = false;  // false: it targets the hero
};

namespace DefendRolls {
DefendEnemyRoll Enemy(const Guid& blockGuid, int cycle, int portal, int index);
DefendEnemySlot SlotOf(double unit);
int EnemyLevel(int maxLevel, double levelUnit);
int PortalAnimation(const Guid& blockGuid, int wave, int order, int maxAnimationIndex);  // an index below the maximum
double CorpseDelay(const Guid& blockGuid, int corpse, double min, double max);           // seconds
}  // namespace DefendRolls
