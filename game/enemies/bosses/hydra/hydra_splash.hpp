// The effects where a hydra's head strikes the ground, and the search for that ground.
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

// The ground up to 5 m below or above a place, or the place itself if there is none.
Vec3 HydraGround(Vec3 place);
