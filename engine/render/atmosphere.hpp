// Sky, fog and the light that comes from everywhere.
#pragma once
#include "engine/math/color.hpp"

class Fields;

struct FogSettings {
  bool Enabled = true;
  Color Tint = Color::FromBytes(0xb4, 0xd2, 0xe6);
  float Start = 45, End = 520;  // metres; it grows evenly between them

  void Describe(Fields& f);
};

struct Atmosphere {
  FogSettings Fog;
  Color Zenith = Color::FromBytes(0x2b, 0x7f, 0xcc), Horizon = Color::FromBytes(0xe4, 0xec, 0xe6);
  Color SkyLight = Color::FromBytes(0x9c, 0xb9, 0xe6);     // on what looks up, and in shadows
  Color GroundLight = Color::FromBytes(0xb9, 0x8a, 0x66);  // thrown back on what looks down
  float Ambient = 0.55f;                                   // how bright both are
  Color SunGlow = Color::FromBytes(0xff, 0xd9, 0xa0);      // of the sky and the fog around the sun

  void Describe(Fields& f);
  static Atmosphere& Current();  // may be changed around one camera's drawing, in Render::CameraBegins and CameraEnded
};
