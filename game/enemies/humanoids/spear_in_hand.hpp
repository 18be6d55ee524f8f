// Whether a hand holds a spear: some fighters then have other moves and a longer reach.
#pragma once
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/items/equipment/equipment_data.hpp"

inline bool IsSpearIn(const NpcEquipment::Slot& arm) { return arm.Data() && arm.Data()->NameContainsSpear(); }
