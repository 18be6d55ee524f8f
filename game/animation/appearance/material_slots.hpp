// Exchanges one material of a renderer.
#pragma once
#include "engine/render/renderer.hpp"

// Throws std::out_of_range if the renderer has no such slot.
inline void SetMaterialSlot(Renderer& renderer, int slot, Ptr<Material> material) {
  MaterialList materials = renderer.Materials();
  materials.at(size_t(slot)) = std::move(material);
  renderer.SetMaterials(std::move(materials));
}
