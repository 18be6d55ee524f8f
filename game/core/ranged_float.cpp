/*
 * Draws values from a range and converts ranges from and to JSON, where equal ends are written as
 * one number.
 */
#include "game/core/ranged_float.hpp"

#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"

float RangedFloat::GetRandom(RandomStream* rnd, FunctionRef<float(float)> remap) const {
  float t = rnd ? float(rnd->Real()) : Random::Value();
  // With the ends 2 and 6, a t of 0.25 gives 3, but 2.25 if `remap` squares it to 0.0625.
  return Lerp(remap ? remap(t) : t);
}

void ReadValue(RangedFloat& to, const JsonNode& from, DataReader& reader) {
  if (auto both = from.Number()) {
    to = float(*both);
    return;
  }
  Vec2 ends;
  reader.Read(ends, from);
  to.MinValue = ends.X;
  to.MaxValue = ends.Y;
}
void WriteValue(const RangedFloat& from, DataWriter& writer) {
  if (from.MinValue == from.MaxValue)
    writer.Json.Value(from.MinValue);
  else
    writer.Write(Vec2{from.MinValue, from.MaxValue});
}
