/*
 * Collects switches of styles, carries them out together in the next OnFrame and then goes back to
 * sleep. If a completion was requested as well, the same OnFrame destroys the unused extensions,
 * the managers of the look and lastly this component. IsUsing, set during the switching, decides
 * which extensions survive.
 */
#include "game/animation/appearance/editor_parentage_manager.hpp"

#include "game/animation/appearance/accessory_manager.hpp"
#include "game/animation/appearance/extremity_manager.hpp"

REGISTER_TYPE(ArmatureExtension);
REGISTER_TYPE(EditorParentageManager);

void ArmatureExtension::DestroySelf(bool activeProtection) {
  if (activeProtection && IsUsing) return;
  for (const auto bone : std::exchange(Bones, {}))
    if (bone) bone->DestroyNow();
  // This object may already be gone here, if it lies below one of the destroyed bones.
  if (Alive()) Object().DestroyNow();
}

void ArmatureExtension::Describe(Fields& f) {
  f("bones", Bones);
  f("isUsing", IsUsing);
}

void EditorParentageManager::AddParentageSet(ParentageSet set) {
  _parentageSets.push_back(set);
  SetEnabled(true);
}

void EditorParentageManager::DestoryInactiveArmatureExtensions(Ref<Transform> parent,
                                                               AccessoryManager& accessoryManager) {
  _hairParent = parent;
  _manager = &accessoryManager;
  SetEnabled(true);
}

// Switches styles before it destroys unused ones: a style that was chosen just before the completion counts as used.
void EditorParentageManager::OnFrame() {
  // Applied in the order of the requests, so the last one wins if an object was both switched on
  // and off.
  for (const auto& [object, isActive] : std::exchange(_parentageSets, {})) {
    if (!object) continue;
    object->SetActive(isActive);
    if (const auto extension = object->Find<ArmatureExtension>()) extension->IsUsing = isActive;
  }
  SetEnabled(false);
  if (_manager) StartDestroyProcess();
}

void EditorParentageManager::StartDestroyProcess() {
  if (_hairParent)
    for (const auto extension : _hairParent->FindAllBelow<ArmatureExtension>(true))
      if (extension) extension->DestroySelf(true);
  for (const auto extremities : _manager->FindAll<ExtremityManager>()) extremities->Destroy();
  _manager->Destroy();
  Destroy();
}
