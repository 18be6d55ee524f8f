// Notifies when its object is destroyed: `object.FindOrAdd<OnDestroyCallback>().Destroyed.Add(this, &Nest::Forget)`.
#pragma once
#include "engine/scene/scene_object.hpp"

class OnDestroyCallback : public Component {
 public:
  Event<> Destroyed;
  void OnDestroyed() override { Destroyed.Raise(); }
};
