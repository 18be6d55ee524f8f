#include "game/items/modifiers/attribute_modifiers.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(Mod_Dexterity);
REGISTER_TYPE(Mod_Endurance);
REGISTER_TYPE(Mod_Intelligence);
REGISTER_TYPE(Mod_Stamina);
REGISTER_TYPE(Mod_Strength);
REGISTER_TYPE(Mod_Vitality);
REGISTER_TYPE(Mod_ArmourEfficiency);
REGISTER_TYPE(Mod_ShootAccuracy);
REGISTER_TYPE(Mod_Health);

Mod_Health::Mod_Health()
    : RolledStats({{"_addHealth", Add<TotalHealthModification>, "Total Health", Formatting::Int},
                   {"_healthPercentage", Add<TotalHealthModification>, "Total Health", Formatting::Percent, 1},
                   {"_regenPerSec", Add<HealthRegenerationModification>, "Health Regen Per Sec", Formatting::Float},
                   {"_regenPerSecPercentage", Add<HealthRegenerationModification>, "Health Regen Per Sec",
                    Formatting::Percent}}) {}
