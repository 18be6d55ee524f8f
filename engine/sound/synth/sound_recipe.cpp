/*
 * Connects the recipe structs with the data files: the Describe methods bind each key to its
 * field, while a partial is read and written as a short array of numbers.
 */
#include "engine/sound/synth/sound_recipe.hpp"

#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"

// A wrong count of numbers is reported to the reader and leaves the partial as it was. [2.7, 0.4]
// gets a decay of 0.
void ReadValue(SoundPartial& to, const JsonNode& from, DataReader& reader) {
  std::vector<float> numbers;
  reader.Read(numbers, from);
  if (numbers.size() < 2 || numbers.size() > 3) {
    reader.Expected("[ratio, level] or [ratio, level, decay]");
    return;
  }
  to = {numbers[0], numbers[1], numbers.size() > 2 ? numbers[2] : 0};
}
void WriteValue(const SoundPartial& from, DataWriter& writer) {
  std::vector numbers{from.Ratio, from.Level};
  // A decay of 0 is left out, as reading two numbers gives 0 again.
  if (from.Decay > 0) numbers.push_back(from.Decay);
  writer.Write(numbers);
}

void SoundWobble::Describe(Fields& f) {
  f("rate", Rate);
  f("depth", Depth);
}

void SoundLayer::Describe(Fields& f) {
  f("source", Source);
  f("level", Level);
  f("pan", Pan);
  f("wide", Wide);
  f("start", Start);
  f("attack", Attack);
  f("hold", Hold);
  f("decay", Decay);
  f("swell", Swell);
  f("tremolo", Tremolo);
  f("vibrato", Vibrato);
  f("endless", Endless);
  f("pitch", Pitch);
  f("partials", Partials);
  f("damping", Damping);
  f("lowpass", Lowpass);
  f("highpass", Highpass);
  f("resonance", Resonance);
  f("times", Times);
  f("within", Within);
  f("scatter", Scatter);
  f("notes", Notes);
  f("beat", Beat);
  f("rounds", Rounds);
  f("overlap", Overlap);
}

void SoundRecipe::Describe(Fields& f) {
  f("layers", Layers);
  f("loudness", Loudness);
  f("echo", Echo);
  f("echoSeconds", EchoSeconds);
  f("seed", Seed);
}
