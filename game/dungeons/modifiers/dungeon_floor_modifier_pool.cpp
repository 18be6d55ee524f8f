/*
 * Serves the authored modifiers to two sides: ToPool gives the picker the bare specs, and Find
 * leads from an id back to the full definition with its texts and icon.
 */
#include "game/dungeons/modifiers/dungeon_floor_modifier_pool.hpp"

#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"

REGISTER_TYPE(DungeonFloorModifierPool);

// Copies the specs in their authored order, without texts and icons.
static std::vector<ModifierSpec> ToSpecs(const std::vector<DungeonFloorModifierPool::Definition>& definitions) {
  std::vector<ModifierSpec> specs;
  for (const auto& definition : definitions) specs.push_back(definition.Spec);
  return specs;
}

FloorModifierPool DungeonFloorModifierPool::ToPool() const {
  return {.Positive = ToSpecs(_positive), .Negative = ToSpecs(_negative), .CountPerFloor = _countPerFloor};
}

const DungeonFloorModifierPool::Definition* DungeonFloorModifierPool::Find(std::string_view id) const {
  // Positive definitions are searched first, so they win if an id is in both lists. The pointer
  // returned leads into the asset's own list and is valid only as long as that list is unchanged.
  for (const auto* list : {&_positive, &_negative})
    for (const Definition& definition : *list)
      if (definition.Spec.Id == id) return &definition;
  return nullptr;
}

void DungeonFloorModifierPool::Definition::Describe(Fields& f) {
  // The fields of Spec are described on the same level as the texts, not as a nested object.
  f("id", Spec.Id);
  f("polarity", Spec.Polarity);
  f("effect", Spec.Effect);
  f("group", Spec.Group);
  f("weight", Spec.Weight);
  f("minFloor", Spec.MinFloor);
  f("value", Spec.Value);
  f("secondValue", Spec.SecondValue);
  f("elements", Spec.Elements);
  f("requiresTrapDevices", Spec.RequiresTrapDevices);
  f("title", Title);
  f("description", Description);
  f("icon", Icon);
}

void DungeonFloorModifierPool::Describe(Fields& f) {
  f("countPerFloor", _countPerFloor);
  f("positive", _positive);
  f("negative", _negative);
}
