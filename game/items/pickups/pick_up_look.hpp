// Makes a pick-up visible: a shaft of light in the colour of its style, and a model if it has none of its own.
#pragma once
#include "engine/scene/component.hpp"

class InteractablePickUp;

class PickUpLook : public Component {
 public:
  void Show(InteractablePickUp& pickUp);

  void OnLateFrame() override;
  void OnDisabled() override;
  void OnDestroyed() override;

 private:
  void AddModel();
  void AddGlow();

  Ref<InteractablePickUp> _pickUp;
  Ref<SceneObject> _glow;  // not a child, so that it stands upright while the item tumbles
  double _nextLookAtFilter = 0;
};
