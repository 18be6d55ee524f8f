// On a dolly's object: saves the rotation in which the hero left the dolly. The flag says whether a rotation is saved.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/world/saved_flag.hpp"

class YRotationStorage : public Component, public SavedFlag {
 public:
  ObservableProperty<float>& FloatState() const;  // degrees
  void SaveRotation();

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<Transform> _target;
};
