// Makes one sound of a layer: a note of its melody, one of its repetitions, or the whole layer.
#pragma once
#include <vector>

#include "engine/core/quick_random.hpp"
#include "engine/sound/synth/sound_recipe.hpp"

struct LayerSounding {
  float Pitch = 0;   // in hertz; 0: the layer's own pitch
  float Higher = 1;  // factor for the pitch
  float Hold = 0;    // in seconds
  float Longest = 0;
};

std::vector<float> MakeSounding(const SoundLayer& layer, const LayerSounding& how, float rate, QuickRandom& random);
