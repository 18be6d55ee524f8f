#include "engine/render/atmosphere.hpp"

#include "engine/data/fields.hpp"

void FogSettings::Describe(Fields& f) {
  f("enabled", Enabled);
  f("tint", Tint);
  f("start", Start);
  f("end", End);
}

void Atmosphere::Describe(Fields& f) {
  f("fog", Fog);
  f("zenith", Zenith);
  f("horizon", Horizon);
  f("skyLight", SkyLight);
  f("groundLight", GroundLight);
  f("ambient", Ambient);
  f("sunGlow", SunGlow);
}

Atmosphere& Atmosphere::Current() {
  static Atmosphere current;
  return current;
}
