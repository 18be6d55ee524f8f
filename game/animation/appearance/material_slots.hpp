// Exchanges one material of a renderer.
#pragma once
#include "engine/render/renderer.hpp"

// A slot that the renderer lacks throws std::out_of_range.
inline void SetMaterialSlot(Renderer& renderer, int slot, Ptr<Material> material) {
  MaterialList materials = renderer.Materials();
  materials.at(size_t(slot)) = std::move(material);
  renderer.SetMaterials(std::move(materials));
}
