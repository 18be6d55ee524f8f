// Makes the sound that a recipe describes; the same every time. Workers run it.
#pragma once
#include "engine/sound/sound_wave.hpp"
#include "engine/sound/synth/sound_recipe.hpp"

struct SoundForm {
  float Length;  // in seconds
  int Channels;
  bool Loops;  // what sounds on beyond the end is heard at the start
};

// Throws std::invalid_argument for what is no note.
SoundWave Synthesize(const SoundRecipe& recipe, const SoundForm& form);
