// Switches a creature's hair, beard and eyebrows on and off, in the first OnFrame after they were chosen. Destroys the
// unused styles when the creature's look is completed.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"

class AccessoryManager;

struct ParentageSet {
  Ref<::SceneObject> SceneObject;
  bool SetActive = false;
};

// Belongs on the object of a style. If the look is completed without this style, the object is destroyed, together with
// its Bones, which may lie elsewhere in the model.
class ArmatureExtension : public Component {
 public:
  std::vector<Ref<SceneObject>> Bones;
  bool IsUsing = false;

  void DestroySelf(bool activeProtection);  // if `activeProtection`, does nothing while the style is used
  void Describe(Fields& f) override;
};

// This component is enabled only while it has work to do.
class EditorParentageManager : public Component {
 public:
  void AddParentageSet(ParentageSet set);
  void DestoryInactiveArmatureExtensions(Ref<Transform> parent, AccessoryManager& accessoryManager);

  void OnFrame() override;

 private:
  void StartDestroyProcess();

  std::vector<ParentageSet> _parentageSets;
  Ref<Transform> _hairParent;
  Ref<AccessoryManager> _manager;  // set once the look is to be completed
};
