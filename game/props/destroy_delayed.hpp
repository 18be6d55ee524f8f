// Destroys its object a while after it was created.
#pragma once
#include "engine/scene/scene_object.hpp"

class DestroyDelayed : public Component {
 public:
  void OnCreated() override { Object().Destroy(_delay); }
  void Describe(Fields& f) override { f("delay", _delay); }

 private:
  float _delay = 10;
};
