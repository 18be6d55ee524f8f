/*
 * Listens to the AccessoryManager on the same object and recolours its own renderers whenever a
 * new look is announced. Without such a manager it destroys itself.
 */
#include "game/animation/appearance/extremity_manager.hpp"

#include "game/animation/appearance/accessory_manager.hpp"
#include "game/animation/appearance/material_slots.hpp"

REGISTER_TYPE(ExtremityManager);

void ExtremityManager::OnCreated() {
  if (const auto manager = Find<AccessoryManager>())
    manager->OnApperanceUpdate.Add(this, &ExtremityManager::UpdateApperance);
  else
    Destroy();
}

void ExtremityManager::UpdateApperance(float index) {
  // A negative index means that the look has no material, so the meshes keep theirs.
  if (!_profile || index < 0) return;
  const auto& entries = _profile->MaterialInformation;
  // Where ranges overlap, the first matching entry wins.
  const auto entry = std::ranges::find_if(entries, [&](const auto& one) { return one.Matches(int(index)); });
  if (entry == entries.end()) return;
  for (const auto renderer : _meshRenderers) SetMaterialSlot(*renderer, _profile->MeshMaterialIndex, entry->Material);
}

void ExtremityManager::Describe(Fields& f) {
  f("meshRenderers", _meshRenderers);
  f("profile", _profile);
}
