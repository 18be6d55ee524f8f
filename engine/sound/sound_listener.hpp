// The object that hears: the one that was switched on last. Without any it is the main camera.
#pragma once
#include "engine/scene/scene_object.hpp"

class SoundListener : public Component {
 public:
  static Ref<Transform> Current();

  void OnEnabled() override;
  void OnDisabled() override;
};
