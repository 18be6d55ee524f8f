// Switches a creature's styles on and off a frame after they were chosen, and clears away the rest when its look is
// completed.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"

class AccessoryManager;

struct ParentageSet {
  Ref<::SceneObject> SceneObject;
  bool SetActive = false;
};

// On a style that goes when the look is completed without it, and takes bones along that lie elsewhere.
class ArmatureExtension : public Component {
 public:
  std::vector<Ref<SceneObject>> Bones;
  bool IsUsing = false;

  void DestroySelf(bool activeProtection);  // with protection, not while it is used
  void Describe(Fields& f) override;
};

// It is enabled only while it has work to do.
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
