// Light from an object: along its z axis if it has a direction.
#pragma once
#include "engine/math/color.hpp"
#include "engine/render/camera_view.hpp"
#include "engine/scene/scene_object.hpp"

enum class LightShadows : uint8_t { None, Hard, Soft };

class Light : public Component {
 public:
  LightKind Kind = LightKind::Point;
  Color Tint;
  float Intensity = 1;
  float Range = 10;       // metres; the sun has none
  float SpotAngle = 60;   // of the whole cone, in degrees
  float Temperature = 0;  // in Kelvin; its colour is multiplied with the tint; 0: not used
  LightShadows Shadows = LightShadows::None;
  float ShadowStrength = 1;
  int OcclusionChannel = -1;  // of the sun: its index in LightProbeSample::Occlusion; -1: none
  bool Baked = false;         // already part of lightmaps; nothing reads it yet

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

  LightView View() const;
  static const std::vector<Light*>& All();  // the enabled ones
  static Light* Sun();                      // the brightest directional one
};
Color ColorOfTemperature(float kelvin);
