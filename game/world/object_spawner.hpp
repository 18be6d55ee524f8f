// Removes its object when the scene is loaded again, if the object was killed, burnt or used up before.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/world/saved_flag.hpp"

class Health;
class INonHealthKillable;

// Code that uses the object up must set the flag itself. The flag is saved only if "persistent" is true.
class ObjectSpawner : public Component, public SavedFlag {
 public:
  ObjectSpawner() : SavedFlag(false) {}

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<Health> _health;
  Ref<INonHealthKillable> _nonHealthKillable;
};
