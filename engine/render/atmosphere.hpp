// Sky, fog and ambient light.
#pragma once
#include "engine/math/color.hpp"

class Fields;

struct FogSettings {
  bool Enabled = true;
  Color Tint = Color::FromBytes(0xb4, 0xd2, 0xe6);
  float Start = 45, End = 520;  // metres; the fog begins at Start and is thickest from End on

  void Describe(Fields& f);
};

struct Atmosphere {
  FogSettings Fog;
  Color Zenith = Color::FromBytes(0x2b, 0x7f, 0xcc), Horizon = Color::FromBytes(0xe4, 0xec, 0xe6);
  Color SkyLight = Color::FromBytes(0x9c, 0xb9, 0xe6);     // on surfaces that face up
  Color GroundLight = Color::FromBytes(0xb9, 0x8a, 0x66);  // reflected onto surfaces that face down
  float Ambient = 0.55f;                                   // multiplies SkyLight and GroundLight
  Color SunGlow = Color::FromBytes(0xff, 0xd9, 0xa0);      // of the sky and the fog around the sun

  void Describe(Fields& f);
  static Atmosphere& Current();  // may be changed for one camera in Render::CameraBegins, and restored in CameraEnded
};
