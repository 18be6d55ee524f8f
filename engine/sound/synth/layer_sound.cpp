#include "engine/sound/synth/layer_sound.hpp"

#include "engine/sound/synth/sound_filter.hpp"

namespace {
constexpr int Steady = 32;       // curves are read once for this many samples
constexpr float Silence = 6.9f;  // exp(-6.9) is 0.001, which counts as silent
constexpr float Tau = 2 * Pi;

float Sine(double turns) {  // uses a table, since it is called for every sample
  constexpr int Size = 4096;
  static const auto table = [] {
    std::array<float, Size + 1> made;
    for (int i = 0; i <= Size; ++i) made[size_t(i)] = std::sin(Tau * float(i) / Size);
    return made;
  }();
  double place = (turns - std::floor(turns)) * Size;
  auto index = size_t(place);
  return LerpUnclamped(table[index], table[index + 1], float(place - double(index)));
}

void AddTones(std::vector<float>& out, const SoundLayer& layer, const LayerSounding& how, float rate) {
  static const std::vector<SoundPartial> plain(1);
  const auto& partials = layer.Partials.empty() ? plain : layer.Partials;
  std::vector<float> levels(partials.size());
  double turns = 0;
  float step = 0;
  for (size_t i = 0; i < out.size(); ++i) {
    if (i % Steady == 0) {
      const float time = float(i) / rate;
      float pitch = (how.Pitch > 0 ? how.Pitch : layer.Pitch(time)) * how.Higher;
      float grown = std::min(time * 3, 1.f);  // vibrato grows over the first third of a second, as musicians play it
      pitch *= std::exp2(layer.Vibrato.Depth * grown * Sine(double(time * layer.Vibrato.Rate)) / 12);
      step = pitch / rate;
      for (size_t k = 0; k < partials.size(); ++k) {
        bool isHeard = partials[k].Ratio * step < 0.45f;
        float faded = partials[k].Decay > 0 ? std::exp(-Silence * time / partials[k].Decay) : 1;
        levels[k] = isHeard ? partials[k].Level * faded : 0;
      }
    }
    turns += step;
    for (size_t k = 0; k < partials.size(); ++k)
      if (levels[k] > 1e-5f) out[i] += levels[k] * Sine(turns * partials[k].Ratio);
  }
}

// A plucked string by the Karplus-Strong algorithm: noise in a loop that loses its high frequencies on each round.
void AddString(std::vector<float>& out, const SoundLayer& layer, const LayerSounding& how, float rate,
               QuickRandom& random) {
  const float pitch = (how.Pitch > 0 ? how.Pitch : layer.Pitch(0)) * how.Higher;
  const float dull = Clamp01(layer.Damping) * 0.5f;
  const float length = std::max(rate / pitch - dull, 2.f);
  const float kept = std::exp(-Silence / (pitch * std::max(layer.Decay, 0.01f)));
  std::vector<float> string(size_t(length) + 1);
  float soft = 0, sum = 0;
  for (float& place : string) sum += place = soft += (random.Between(-1, 1) - soft) * (1 - dull);
  for (float& place : string) place -= sum / float(string.size());
  const float part = length - std::floor(length);
  float last = 0;
  for (size_t i = 0, at = 0; i < out.size(); ++i) {
    size_t next = at + 1 == string.size() ? 0 : at + 1;
    float heard = LerpUnclamped(string[next], string[at], part);
    out[i] = heard;
    string[at] = kept * LerpUnclamped(heard, last, dull);
    last = heard;
    at = next;
  }
}

void Filter(std::vector<float>& out, const SoundLayer& layer, const Curve& cutoff, bool keepsLow, float rate) {
  if (cutoff.Keys.empty()) return;
  SoundFilter filter;
  for (size_t i = 0; i < out.size(); ++i) {
    if (i % Steady == 0) filter.Tune(cutoff(float(i) / rate), layer.Resonance, rate);
    auto bands = filter.Split(out[i]);
    out[i] = keepsLow ? bands.Low : bands.High;
  }
}

void Shape(std::vector<float>& out, const SoundLayer& layer, const LayerSounding& how, float rate) {
  const float attack = std::max(layer.Attack, 1 / rate), decay = std::max(layer.Decay, 1e-3f);
  const bool isString = layer.Source == SoundSourceKind::String;
  float swell = 1, fade = 1;
  for (size_t i = 0; i < out.size(); ++i) {
    const float time = float(i) / rate, held = time - attack - how.Hold;
    if (i % Steady == 0) {
      if (!layer.Swell.Keys.empty()) swell = layer.Swell(time);
      fade = held > 0 && !isString ? std::exp(-Silence * held / decay) : 1;
    }
    float tremolo = 1 - layer.Tremolo.Depth * (0.5f - 0.5f * Sine(double(time * layer.Tremolo.Rate) + 0.25));
    out[i] *= std::min(time / attack, 1.f) * fade * swell * tremolo;
  }
  const auto end = std::min(out.size(), size_t(rate * 0.005f));  // a short fade, so that the end doesn't click
  for (size_t i = 0; i < end; ++i) out[out.size() - 1 - i] *= float(i) / float(end);
}
}  // namespace

std::vector<float> MakeSounding(const SoundLayer& layer, const LayerSounding& how, float rate, QuickRandom& random) {
  const bool isString = layer.Source == SoundSourceKind::String;
  float length = isString ? layer.Decay : layer.Attack + how.Hold + layer.Decay;
  std::vector<float> out(size_t(std::max(std::min(length, how.Longest), 0.f) * rate));
  switch (layer.Source) {
    case SoundSourceKind::Tone: AddTones(out, layer, how, rate); break;
    case SoundSourceKind::String: AddString(out, layer, how, rate, random); break;
    case SoundSourceKind::Noise:
      for (float& sample : out) sample = random.Between(-1, 1);
      break;
  }
  Filter(out, layer, layer.Lowpass, true, rate);
  Filter(out, layer, layer.Highpass, false, rate);
  Shape(out, layer, how, rate);
  return out;
}
