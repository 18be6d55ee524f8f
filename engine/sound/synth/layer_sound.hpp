// One sounding of a layer: a note, a grain, or all of it.
#pragma once
#include <vector>

#include "engine/core/quick_random.hpp"
#include "engine/sound/synth/sound_recipe.hpp"

struct LayerSounding {
  float Pitch = 0;   // in hertz; 0: as the layer says
  float Higher = 1;  // times the pitch
  float Hold = 0;    // in seconds
  float Longest = 0;
};

std::vector<float> MakeSounding(const SoundLayer& layer, const LayerSounding& how, float rate, QuickRandom& random);
