// What a head leaves where it strikes, and the ground that it strikes.
#pragma once
#include "engine/assets/template.hpp"

class AudioEffect;

struct HydraSplash {
  Ptr<Template> WaterSplash;     // on the water's surface, if there is water
  Ptr<Template> StoneExplosion;  // at the place itself
  Ptr<AudioEffect> Sfx;

  void At(Vec3 place) const;
  void Describe(Fields& f);  // "waterSplash", "stoneExplosion", "waterSplashSfx"
};

// The ground under a place, or just above it; without any the place itself.
Vec3 HydraGround(Vec3 place);
