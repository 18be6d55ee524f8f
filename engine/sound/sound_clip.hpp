// A sound asset: its length, and the file or recipe that its samples are made from on demand.
#pragma once
#include "engine/assets/asset.hpp"
#include "engine/sound/sound_wave.hpp"
#include "engine/sound/synth/sound_recipe.hpp"

class SoundClip : public Asset {
 public:
  double Length() const { return _length; }  // in seconds
  int64_t Samples() const { return int64_t(_length * _rate + 0.5); }
  int Rate() const { return _rate; }  // samples a second
  void SetLength(float seconds) { _length = seconds; }

  std::string File;  // a WAV file in the content folder; if empty, the recipe is used
  SoundRecipe Recipe;
  int Channels = 1;    // 2 only for sounds without a position in the world
  bool Loops = false;  // made so that its end leads into its start

  Task<SoundWave> Load() const;  // reads or makes the samples on a worker thread

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;
  static Ptr<SoundClip> StandIn(std::string_view key);

 private:
  float _length = 0;
  int _rate = 44100;
};
