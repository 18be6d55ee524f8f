/*
 * Puts the material chosen by MaterialIndex into one slot of the clothes' renderer.
 */
#include "game/animation/appearance/simple_clothing_material_selector.hpp"

#include "game/animation/appearance/material_slots.hpp"

REGISTER_TYPE(SimpleClothingMaterialSelector);

void SimpleClothingMaterialSelector::UpdateApp(int newIndex) {
  // Stored even if it is outside the list: with three materials, 3 is remembered but the renderer
  // keeps its old material.
  MaterialIndex = newIndex;
  ChangeMaterial();
}

void SimpleClothingMaterialSelector::ChangeMaterial() const {
  if (MaterialIndex < 0 || MaterialIndex >= int(UsableMaterials.size())) return;
  SetMaterialSlot(*MyRenderer, MeshIndex, UsableMaterials[size_t(MaterialIndex)]);
}

void SimpleClothingMaterialSelector::Describe(Fields& f) {
  f("myRenderer", MyRenderer, Fill::Required);
  f("usableMaterials", UsableMaterials);
  f("materialIndex", MaterialIndex);
  f("meshIndex", MeshIndex);
}
