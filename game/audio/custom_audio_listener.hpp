// Marks the object of the SoundListener, from which the player hears the world.
#pragma once
#include "engine/scene/component.hpp"

class CustomAudioListener : public Component {
 public:
  static inline Ref<CustomAudioListener> Instance;
  void OnCreated() override { Instance = this; }
};
