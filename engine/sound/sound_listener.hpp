// The object from which sounds are heard: the listener that was enabled last, or the main camera if there is none.
#pragma once
#include "engine/scene/scene_object.hpp"

class SoundListener : public Component {
 public:
  static Ref<Transform> Current();

  void OnEnabled() override;
  void OnDisabled() override;
};
