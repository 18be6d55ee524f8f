// Makes the samples of a recipe. The same recipe always gives the same samples. Runs on worker threads.
#pragma once
#include "engine/sound/sound_wave.hpp"
#include "engine/sound/synth/sound_recipe.hpp"

struct SoundForm {
  float Length;  // in seconds
  int Channels;
  bool Loops;  // sounds that last beyond the end continue at the start
};

// Throws std::invalid_argument if a melody has a word that isn't a note.
SoundWave Synthesize(const SoundRecipe& recipe, const SoundForm& form);
