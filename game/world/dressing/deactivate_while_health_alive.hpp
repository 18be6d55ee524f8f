// Shows its object only to a hero who finds the creature of a spawner dead or absent. It looks once, when the scene
// loads: a kill shows it at his next visit.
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
