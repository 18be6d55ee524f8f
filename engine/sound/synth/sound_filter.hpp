// Splits a sound at a cutoff frequency into its low and its high part, 12 dB per octave.
#pragma once
#include <algorithm>
#include <cmath>
#include <numbers>

class SoundFilter {
 public:
  struct Bands {
    float Low, High;
  };

  void Tune(float cutoff, float resonance, float rate) {
    _g = std::tan(std::numbers::pi_v<float> * std::clamp(cutoff / rate, 1e-4f, 0.49f));
    _k = 2 - 1.9f * std::clamp(resonance, 0.f, 1.f);
    _a = 1 / (1 + _g * (_g + _k));
  }
  Bands Split(float in) {
    float high = (in - (_g + _k) * _band - _low) * _a;
    float band = _g * high + _band, low = _g * band + _low;
    _band = _g * high + band;
    _low = _g * band + low;
    return {low, high};
  }

 private:
  float _g = 0, _k = 2, _a = 1, _band = 0, _low = 0;
};
