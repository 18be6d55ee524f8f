#include "engine/sound/sound_clip.hpp"

#include "engine/assets/assets.hpp"
#include "engine/core/workers.hpp"
#include "engine/data/checker.hpp"
#include "engine/platform/files.hpp"
#include "engine/sound/synth/melody.hpp"
#include "engine/sound/synth/synthesizer.hpp"

REGISTER_TYPE(SoundClip);

void SoundClip::Describe(Fields& f) {
  f("length", _length);
  f("rate", _rate);
  f("channels", Channels);
  f("loops", Loops);
  f("file", File);
  Recipe.Describe(f);
}

static Task<SoundWave> ReadWave(std::string file) {
  std::string path = co_await Assets::Bring(file);
  co_return co_await Workers::Run([path] {
    auto text = Files::Read(path);
    if (!text) throw std::runtime_error(fmt::format("no sound {}", path));
    return SoundWave::FromWav(*text);
  });
}

Task<SoundWave> SoundClip::Load() const {
  if (!File.empty()) return ReadWave(File);
  return Workers::Run(
      [recipe = Recipe, form = SoundForm{_length, Channels, Loops}] { return Synthesize(recipe, form); });
}

void SoundClip::Validate(Checker& check) const {
  check.Expect(_length > 0, "has no \"length\"");
  check.Expect(Channels == 1 || Channels == 2, "has neither one nor two channels");
  check.Expect(!File.empty() || !Recipe.Layers.empty(), "has neither \"file\" nor \"layers\"");
  check.Expect(File.empty() || std::filesystem::exists(Assets::PathOf(File)), "has no file \"" + File + '"');
  for (auto& layer : Recipe.Layers) {
    const bool endsWithItsRound = layer.Source == SoundSourceKind::Noise && layer.Times == 1 && layer.Notes.empty() &&
                                  layer.Attack + layer.Hold > _length * 0.9f;
    check.Expect(layer.Endless || !Loops || !endsWithItsRound,
                 "has a noise that is to last all through its round, and falls where that begins: say \"endless\"");
    check.Expect(!layer.Endless || Loops, "has an \"endless\" layer, but doesn't loop");
    try {
      Melody melody(layer.Notes);
    } catch (const std::invalid_argument& error) {
      check.Problem(fmt::format("has a melody in which {}", error.what()));
    }
  }
}

// Returns a soft knock in place of a missing sound, so that developers hear it.
Ptr<SoundClip> SoundClip::StandIn(std::string_view key) {
  auto clip = Assets::Create<SoundClip>(std::string(key));
  clip->_length = 0.3f;
  clip->Recipe = {.Layers = {{.Decay = 0.25f, .Pitch = Curve::Linear(0, 260, 0.1f, 180)}}, .Loudness = 0.3f};
  return clip;
}
