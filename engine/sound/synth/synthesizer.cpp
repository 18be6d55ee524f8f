/*
 * Renders a recipe into 16-bit samples. Mix adds every layer into one float buffer per channel,
 * then the echo, and finally scales the result to the wanted peak, so sums may exceed 1 on the
 * way. Layers come in three kinds: endless ones, melodies, and single or repeated sounds; the last
 * two share Add. One random generator runs through all of it, so the order of the calls is part of
 * the result.
 */
#include "engine/sound/synth/synthesizer.hpp"

#include "engine/sound/synth/echo.hpp"
#include "engine/sound/synth/layer_sound.hpp"
#include "engine/sound/synth/melody.hpp"

namespace {
class Mix {
 public:
  Mix(const SoundRecipe& recipe, const SoundForm& form) : _recipe(recipe), _form(form) {
    for (int ear = 0; ear < form.Channels; ++ear) _ears.emplace_back(size_t(double(form.Length) * Rate + 0.5));
  }

  SoundWave Make() {
    // Seeded anew for each clip and handed on by reference: an additional draw in one layer
    // changes the layers after it.
    QuickRandom random(_recipe.Seed);
    for (auto& layer : _recipe.Layers) AddLayer(layer, random);
    if (_recipe.Echo > 0) AddEcho();
    return Leveled();
  }

 private:
  static constexpr float Rate = 44100;

  void AddLayer(const SoundLayer& layer, QuickRandom& random) {
    if (layer.Endless) {
      AddEndless(layer, random);
      return;
    }
    if (!layer.Notes.empty()) {
      const Melody melody(layer.Notes);
      for (int round = 0; round < layer.Rounds; ++round)
        for (auto& note : melody.Notes) {
          // With a beat of 0.5 s and a melody of 4 beats, a note at beat 3 of the second round
          // starts (3 + 4) * 0.5 = 3.5 s after the layer.
          float start = layer.Start + (note.Start + float(round) * melody.Beats) * layer.Beat;
          float late = layer.Scatter * random.Between(-0.03f, 0.03f);  // random timing, as a musician's
          Add(layer, std::max(start + late, 0.f),
              {.Pitch = note.Pitch, .Hold = (note.Length + layer.Overlap) * layer.Beat},
              1 - layer.Scatter * random.Share(), random);
        }
      return;
    }
    for (int i = 0; i < layer.Times; ++i) {
      float start = layer.Start + (i > 0 ? layer.Within * random.Share() : 0);
      // A scatter of 1 allows an octave either way, factors from 0.5 to 2.
      float higher = std::exp2(layer.Scatter * random.Between(-1, 1));
      Add(layer, start, {.Higher = higher, .Hold = layer.Hold}, 1 - layer.Scatter * random.Share(), random);
    }
  }

  // Adds an endless layer, and fades its end into its start. The square roots keep the loudness constant: noises add up
  // by power, not by amplitude.
  void AddEndless(const SoundLayer& layer, QuickRandom& random) {
    constexpr float Seam = 0.6f;
    const auto seam = size_t(Seam * Rate);
    std::vector<float> sound;
    for (size_t ear = 0; ear < _ears.size(); ++ear) {
      if (ear == 0 || layer.Wide)
        sound = MakeSounding(layer, {.Hold = _form.Length + Seam, .Longest = _form.Length + Seam}, Rate, random);
      const float heard = layer.Level * Share(layer, ear);
      auto& into = _ears[ear];
      for (size_t i = 0; i < into.size(); ++i) {
        const float come = std::min(float(i) / float(seam), 1.f);
        into[i] += sound[i] * std::sqrt(come) * heard;
        // The sound is made one seam longer than the clip, and that tail continues its last
        // sample. At i = 0 only the tail is heard; after 0.3 s both have a factor of 0.707, whose
        // squares add up to 1.
        if (i + into.size() < sound.size()) into[i] += sound[i + into.size()] * std::sqrt(1 - come) * heard;
      }
    }
  }

  float Share(const SoundLayer& layer, size_t ear) const {  // factor for the layer's level in this channel
    if (_ears.size() == 1) return 1;
    // The squares of both factors add up to 2 at any pan: the middle gives 1 and 1, the far right
    // 0 and 1.41.
    const float side = (std::clamp(layer.Pan, -1.f, 1.f) + 1) * Pi / 4;
    return (ear == 0 ? std::cos(side) : std::sin(side)) * std::numbers::sqrt2_v<float>;
  }

  void Add(const SoundLayer& layer, float start, LayerSounding how, float level, QuickRandom& random) {
    how.Longest = _form.Loops ? _form.Length * 2 : _form.Length - start;
    std::vector<float> sound;
    for (size_t ear = 0; ear < _ears.size(); ++ear) {
      // Unless the layer is wide, the second channel reuses the sound of the first.
      if (ear == 0 || layer.Wide) sound = MakeSounding(layer, how, Rate, random);
      const float heard = level * layer.Level * Share(layer, ear);
      auto& into = _ears[ear];
      size_t at = size_t(start * Rate);
      for (float sample : sound) {
        if (at >= into.size()) {
          // An empty buffer must stop here, as the modulo below would divide by zero.
          if (!_form.Loops || into.empty()) break;
          at %= into.size();
        }
        into[at++] += sample * heard;
      }
    }
  }

  void AddEcho() {
    for (size_t ear = 0; ear < _ears.size(); ++ear) {
      Echo room(std::max(_recipe.EchoSeconds, 0.05f), Rate, int(ear));
      // This pass drops its results and just feeds the room, so it has to come before the one that
      // adds them.
      if (_form.Loops)  // the echo of the end is heard at the start
        for (float sample : _ears[ear]) room(sample);
      for (float& sample : _ears[ear]) sample += room(sample) * _recipe.Echo;
    }
  }

  SoundWave Leveled() const {
    // Not 0, so that silence causes no division by zero below.
    float highest = 1e-6f;
    for (auto& ear : _ears)
      for (float sample : ear) highest = std::max(highest, std::abs(sample));
    // One factor for all channels keeps the panning. Levels of layers therefore count only
    // relative to each other: at a loudness of 0.7 the highest sample becomes about 22937.
    const float factor = Clamp01(_recipe.Loudness) * 32767 / highest;
    // A clip that doesn't loop fades out over its last 441 samples and ends at exactly 0. In a
    // loop the fade would be heard as a gap at each turn.
    const size_t count = _ears[0].size(), end = _form.Loops ? 0 : std::min(count, size_t(Rate * 0.01f));
    SoundWave wave{int(Rate), _form.Channels, {}};
    wave.Samples.reserve(count * _ears.size());
    for (size_t i = 0; i < count; ++i)
      for (auto& ear : _ears) {
        float fade = count - i <= end ? float(count - i - 1) / float(end) : 1;
        wave.Samples.push_back(int16_t(std::lround(ear[i] * factor * fade)));
      }
    return wave;
  }

  // Both are references, so a Mix must not outlive the arguments of Synthesize.
  const SoundRecipe& _recipe;
  const SoundForm& _form;
  std::vector<std::vector<float>> _ears;
};
}  // namespace

SoundWave Synthesize(const SoundRecipe& recipe, const SoundForm& form) { return Mix(recipe, form).Make(); }
