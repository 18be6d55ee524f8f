// Marks the sun of a scene.
#pragma once
#include "engine/render/light.hpp"
#include "engine/scene/component.hpp"

// Light() follows the reference without a check, so it may only be called once the field is
// filled.
class MainLight : public Component {
 public:
  ::Light& Light() const { return *_light; }

  void OnCreated() override;
  void Describe(Fields& f) override { f("light", _light, Fill::Self); }

 private:
  Ref<::Light> _light;
};
