/*
 * Picks a particle's colour by mode, and reads and writes the forms that files use. ReadValue
 * tells the forms apart by the kind of JSON and calls the constructor that sets the matching mode;
 * WriteValue goes the other way, from mode to form.
 */
#include "engine/particles/particle_color.hpp"

#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"

// Single values come from Max and High, the fields that the constructors fill for them.
// AnyOfGradient ignores time: chance picks the place in the gradient, so the colour stays as long
// as chance does.
Color ParticleColor::At(float time, float chance) const {
  switch (Mode) {
    case ParticleColorMode::Color: return Max;
    case ParticleColorMode::BetweenColors: return LerpUnclamped(Min, Max, chance);
    case ParticleColorMode::Gradient: return High.At(time);
    case ParticleColorMode::BetweenGradients: return LerpUnclamped(Low.At(time), High.At(time), chance);
    case ParticleColorMode::AnyOfGradient: return High.At(chance);
  }
  return Max;
}

namespace {
struct WholeParticleColor {
  std::optional<Gradient> Low, High, AnyOf;
  void Describe(Fields& f) {
    f("low", Low);
    f("high", High);
    f("anyOf", AnyOf);
  }
};
}  // namespace

void ReadValue(ParticleColor& to, const JsonNode& from, DataReader& reader) {
  if (from.Kind() == JsonKind::Object) {
    WholeParticleColor read;
    reader.Read(read, from);
    // "anyOf" wins if "low" and "high" are given too. After an error `to` keeps its old value.
    if (read.AnyOf)
      to = ParticleColor::AnyOf(std::move(*read.AnyOf));
    else if (read.Low && read.High)
      to = {std::move(*read.Low), std::move(*read.High)};
    else
      reader.Expected("\"anyOf\", or \"low\" and \"high\"");
    return;
  }
  JsonKind items = JsonKind::None;
  size_t length = 0;  // of the last item
  if (from.Kind() == JsonKind::List)
    from.Items([&](const JsonNode& item) {
      items = item.Kind();
      length = item.Count();
    });
  // The last item decides. [1, "#ffffff"] is a list of two, so a key; [1, 0, 0] has three and is a
  // colour. Plain numbers or an empty list fall through to a single colour.
  if (items == JsonKind::List && length == 2) {  // a key of a gradient: place and colour
    Gradient gradient;
    reader.Read(gradient, from);
    to = std::move(gradient);
  } else if (items == JsonKind::Text || items == JsonKind::List) {
    std::vector<Color> ends;
    reader.Read(ends, from);
    if (ends.size() == 2)
      to = {ends[0], ends[1]};
    else
      reader.Expected("two colours");
  } else {
    Color color;
    reader.Read(color, from);
    to = color;
  }
}

void WriteValue(const ParticleColor& from, DataWriter& writer) {
  switch (from.Mode) {
    case ParticleColorMode::Color: writer.Write(from.Max); return;
    case ParticleColorMode::BetweenColors: writer.Write(std::vector{from.Min, from.Max}); return;
    case ParticleColorMode::Gradient: writer.Write(from.High); return;
    case ParticleColorMode::BetweenGradients: writer.Write(WholeParticleColor{from.Low, from.High, {}}); return;
    case ParticleColorMode::AnyOfGradient: writer.Write(WholeParticleColor{{}, {}, from.High}); return;
  }
}
