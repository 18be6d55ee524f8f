// Marks the object that hears, for those who ask where that is.
#pragma once
#include "engine/scene/component.hpp"

class CustomAudioListener : public Component {
 public:
  static inline Ref<CustomAudioListener> Instance;
  void OnCreated() override { Instance = this; }
};
