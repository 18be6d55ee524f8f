// Beside a dolly: remembers how the hero left it turned. Its flag says that he has.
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
