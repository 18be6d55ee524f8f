#include "game/enemies/framework/equipment/spawned_equipment.hpp"

#include "engine/data/checker.hpp"
#include "engine/render/renderer.hpp"
#include "game/combat/health/health.hpp"
#include "game/combat/weapons/weapon_data.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/equipment/equipment_preset.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/items/equipment/armour_data.hpp"
#include "game/items/equipment/ring_data.hpp"

REGISTER_TYPE(RandomEquipment);
REGISTER_TYPE(SetSpawnedEquipment);
REGISTER_TYPE(SetSpawnedTunic);

void RandomEquipment::Initialize(const SpawnOverrides& overrides) {
  if (auto* preset = overrides.Find("preset")) _preset = preset->Object.As<EquipmentPreset>().Get();
  if (!_preset) return;
  Dress();

  auto* given = overrides.Find("level");
  const auto level = float(given ? given->Int : 1);
  if (!overrides.Has("health") && !overrides.Has("health-scale")) {
    _health->SetMaxValue(RoundToInt(float(_health->MaxValue()) * _preset->HealthScale(level)));
    _health->Restore();
  }
  if (auto ai = Find<AI>()) ai->ExpScale.Set("override", _preset->ExperienceScale(level));
}

void RandomEquipment::Dress() const {
  const auto equipment = _equipment ? _equipment : Find<NpcEquipment>();
  if (!equipment) return;
  equipment->RightArm().Equip(_preset->RightArm_Items.RandomOrDefault());
  equipment->LeftArm().Equip(_preset->LeftArm_Items.RandomOrDefault());
  equipment->Head().Equip(_preset->Head_Items.RandomOrDefault());
  equipment->Body().Equip(_preset->Body_Items.RandomOrDefault());
  equipment->Gloves().Equip(_preset->Gloves_Items.RandomOrDefault());
  equipment->Boots().Equip(_preset->Boots_Items.RandomOrDefault());
  equipment->Ring1().Equip(_preset->Ring1.RandomOrDefault());
}

void RandomEquipment::Describe(Fields& f) {
  f("equipment", _equipment);
  f("health", _health, Fill::Self);
  f("preset", _preset);
}

void RandomEquipment::Validate(Checker& check) const {
  const auto equipment = _equipment ? _equipment : Find<NpcEquipment>();
  if (!equipment || !_preset) return;
  auto keeps = [&](const auto& own, const auto& picks, std::string_view slot) {
    check.Expect(!own || !picks.Items.empty(),
                 fmt::format("takes off what the template wears: its preset has no \"{}\"", slot));
  };
  keeps(equipment->RightArmWeapon, _preset->RightArm_Items, "rightArm");
  keeps(equipment->LeftArmWeapon, _preset->LeftArm_Items, "leftArm");
  keeps(equipment->HelmetArmour, _preset->Head_Items, "head");
  keeps(equipment->BodyArmour, _preset->Body_Items, "body");
  keeps(equipment->ArmsArmour, _preset->Gloves_Items, "gloves");
  keeps(equipment->LegsArmour, _preset->Boots_Items, "boots");
}

void SetSpawnedEquipment::Initialize(const SpawnOverrides& overrides) {
  auto equip = [&](const char* key, NpcEquipment::Slot& slot) {
    if (auto* given = overrides.Find(key))
      if (auto piece = given->Object.As<EquipmentData>()) slot.Equip(piece.Get());
  };
  equip("right arm", _equipment->RightArm());
  equip("left arm", _equipment->LeftArm());
  equip("helmet", _equipment->Head());
  equip("body", _equipment->Body());
  equip("boots", _equipment->Boots());
  equip("gloves", _equipment->Gloves());
}

void SetSpawnedEquipment::Describe(Fields& f) { f("equipment", _equipment, Fill::Self); }

void SetSpawnedTunic::Initialize(const SpawnOverrides& overrides) {
  auto* tunic = overrides.Find("tunic");
  if (!_tunicRenderer || !tunic) return;
  if (auto material = tunic->Object.As<Material>()) _tunicRenderer->SetMaterial(material.Get());
}

void SetSpawnedTunic::Describe(Fields& f) { f("tunicRenderer", _tunicRenderer); }
