// Fits the enemies of a dungeon to its level. RandomEquipment does that for those who have it, but gives beasts no
// stronger bite.
#pragma once
#include <span>

#include "engine/core/core.hpp"

class AsyncObjectSpawner;
class EquipmentPreset;
class SceneObject;
class WeaponData;
struct DamagePair;

namespace DungeonEnemyScaling {
inline constexpr std::string_view OverrideKey = "dungeon-level-scaling";  // of spawners whose enemies are to be fitted
inline constexpr std::string_view FixedHealthKey = "fixed-health";        // these keep their hit points

bool HasFixedHealth(Ref<AsyncObjectSpawner> spawner);

// Claws and jaws hit as hard as a weapon that the preset might hand out, each kind of damage in its old share.
Ptr<WeaponData> ArmBuiltInWeapons(SceneObject& enemy, const EquipmentPreset& preset);
int Physical(std::span<const DamagePair> damages);
}  // namespace DungeonEnemyScaling
