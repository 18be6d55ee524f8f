// Shakes the camera whenever its object appears.
#pragma once
#include "engine/scene/component.hpp"

class ImpulseSource;

class CameraImpulseOnEnable : public Component {
 public:
  void OnEnabled() override;
  void Describe(Fields& f) override { f("source", _source, Fill::Self); }

 private:
  Ref<ImpulseSource> _source;
};
