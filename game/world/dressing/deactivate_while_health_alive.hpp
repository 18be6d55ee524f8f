// Shows its object only if the creature of a spawner is dead or absent. It checks once, when the scene loads, so after
// a kill the object appears at the hero's next visit.
#pragma once
#include "engine/scene/scene_object.hpp"

class AsyncObjectSpawner;

class DeactivateWhileHealthAlive : public Component {
 public:
  void OnCreated() override { Look().Detach(); }
  void Describe(Fields& f) override;

 private:
  Task<> Look();

  Ref<AsyncObjectSpawner> _spawner;
};
