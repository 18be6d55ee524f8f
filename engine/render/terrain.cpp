/*
 * Computes the land from its list of hills whenever it is asked, and keeps no grid. Normal()
 * samples Height(), so both follow changed hills at once.
 */
#include "engine/render/terrain.hpp"

#include "engine/data/fields.hpp"
#include "engine/render/value_noise.hpp"

namespace {
float Soft(float share) {
  share = Clamp01(share);
  return share * share * (3 - 2 * share);
}
}  // namespace

void Hill::Describe(Fields& f) {
  f("at", At);
  f("radius", Radius);
  f("height", Height);
  f("flat", Flat);
}

void Terrain::Describe(Fields& f) {
  f("hills", Hills);
  f("base", Base);
  f("roughness", Roughness);
  f("seaLevel", SeaLevel);
}

float Terrain::Height(Vec2 at) const {
  float height = Base, level = 0;
  for (auto& hill : Hills) {
    // 0 at the rim of the level top, 1 at the radius. With Radius 20 and Flat 0.25, a distance of
    // 12.5 gives (0.625 - 0.25) / 0.75 = 0.5.
    float far = (Length(at - hill.At) / std::max(hill.Radius, 0.01f) - hill.Flat) / std::max(1 - hill.Flat, 0.01f);
    float soft = Soft(1 - far);
    height += hill.Height * soft;
    // The largest share counts, not the sum, so that overlapping hills can't push 1 - level below
    // 0 and turn the roughness over.
    if (hill.Flat > 0) level = std::max(level, soft);
  }
  float rough = ValueNoise::Smooth(at * 0.11f, 3) * 1.4f + ValueNoise::Smooth(at * 0.31f, 4) * 0.6f - 1;
  height += rough * Roughness * (1 - level);
  return height;
}

Vec3 Terrain::Normal(Vec2 at) const {
  constexpr float Step = 0.7f;
  const float height = Height(at);
  // Step as Y gives the differences their scale: land that rises 0.7 over 0.7 along X yields
  // (-0.7, 0.7, 0), a slope of 45 degrees.
  return Normalized(Vec3{height - Height({at.X + Step, at.Y}), Step, height - Height({at.X, at.Y + Step})});
}
