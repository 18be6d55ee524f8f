#include "game/enemies/framework/equipment/equipment_preset.hpp"

#include "engine/data/types.hpp"
#include "game/combat/weapons/weapon_data.hpp"
#include "game/items/equipment/armour_data.hpp"
#include "game/items/equipment/ring_data.hpp"

REGISTER_TYPE(EquipmentPreset);

void EquipmentPreset::Describe(Fields& f) {
  f("healthScale", HealthScale);
  f("experienceScale", ExperienceScale);
  f("rightArm", RightArm_Items);
  f("leftArm", LeftArm_Items);
  f("head", Head_Items);
  f("body", Body_Items);
  f("gloves", Gloves_Items);
  f("boots", Boots_Items);
  f("ring1", Ring1);
}
