// Keeps an object that stands in its scene from coming back once it was killed, burnt or used up.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/world/saved_flag.hpp"

class Health;
class INonHealthKillable;

// Whoever uses the object up sets the flag himself.
class ObjectSpawner : public Component, public SavedFlag {
 public:
  ObjectSpawner() : SavedFlag(false) {}

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<Health> _health;
  Ref<INonHealthKillable> _nonHealthKillable;
};
