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
  float Temperature = 0;  // Kelvin, multiplied with the tint; 0 for none
  LightShadows Shadows = LightShadows::None;
  float ShadowStrength = 1;
  int OcclusionChannel = -1;  // of baked light, which this light takes its place in
  bool Baked = false;         // already in the lightmaps: it doesn't light what is static

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

  LightView View() const;
  static const std::vector<Light*>& All();  // those that shine
  static Light* Sun();                      // the brightest directional one
};
Color ColorOfTemperature(float kelvin);
