// Fits the enemies of a dungeon to their stage. RandomEquipment does that for those who have it, but gives beasts no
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
inline constexpr std::string_view OverrideKey = "dungeon-level-scaling";  // marks spawners whose enemies are scaled
// On a spawner: this code and the floor's modifiers leave the enemy's health alone. RandomEquipment still changes it.
inline constexpr std::string_view FixedHealthKey = "fixed-health";

bool HasFixedHealth(Ref<AsyncObjectSpawner> spawner);

// Makes claws and jaws hit as hard as a random weapon of the preset, without changing the proportions of their kinds of
// damage. Returns that weapon, or null if the preset has none.
Ptr<WeaponData> ArmBuiltInWeapons(SceneObject& enemy, const EquipmentPreset& preset);
int Physical(std::span<const DamagePair> damages);
}  // namespace DungeonEnemyScaling
