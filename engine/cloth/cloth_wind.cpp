#include "engine/cloth/cloth_wind.hpp"

#include "engine/data/types.hpp"
#include "engine/math/noise.hpp"

REGISTER_TYPE(ClothWind);

static std::vector<ClothWind*>& Winds() {
  static auto& all = *new std::vector<ClothWind*>;
  return all;
}

void ClothWind::OnEnabled() { Winds().push_back(this); }
void ClothWind::OnDisabled() { std::erase(Winds(), this); }

Vec3 ClothWind::At(Vec3 point, double time) {
  Vec3 sum;
  for (auto* wind : Winds()) {
    if (Distance(point, wind->Tf().Position()) > wind->Radius) continue;
    const float gust = PerlinNoise(float(std::fmod(time, 1000) * 2), point.X + point.Z) * 2 - 1;
    sum += wind->Tf().Forward() * (wind->Strength * (1 + wind->Turbulence * gust));
  }
  return sum;
}

void ClothWind::Describe(Fields& f) {
  f("radius", Radius);
  f("strength", Strength);
  f("turbulence", Turbulence);
}
