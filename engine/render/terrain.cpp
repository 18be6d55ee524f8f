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

void Levelling::Describe(Fields& f) {
  f("points", Points);
  f("width", Width);
  f("bank", Bank);
  f("isWorn", IsWorn);
}

Levelling::Nearest Levelling::At(Vec2 at) const {
  Nearest nearest{Infinity, 0};
  const Vec3 place{at.X, 0, at.Y};
  for (size_t i = 0; i < Points.size(); ++i) {
    const Vec3 from = Points[i], way = Points[std::min(i + 1, Points.size() - 1)] - from;
    const float share = Clamp01(Dot(place - from, Flat(way)) / std::max(LengthSquared(Flat(way)), 1e-6f));
    const Vec3 onLine = from + way * share;
    const float outside = Distance(place, Flat(onLine)) - Width / 2;
    if (outside < nearest.Outside) nearest = {outside, onLine.Y};
  }
  return nearest;
}

void Terrain::Describe(Fields& f) {
  f("hills", Hills);
  f("levellings", Levellings);
  f("base", Base);
  f("roughness", Roughness);
  f("seaLevel", SeaLevel);
}

float Terrain::Height(Vec2 at) const {
  float height = Base, level = 0;
  for (auto& hill : Hills) {
    float far = (Length(at - hill.At) / std::max(hill.Radius, 0.01f) - hill.Flat) / std::max(1 - hill.Flat, 0.01f);
    float soft = Soft(1 - far);
    height += hill.Height * soft;
    if (hill.Flat > 0) level = std::max(level, soft);
  }
  float rough = ValueNoise::Smooth(at * 0.11f, 3) * 1.4f + ValueNoise::Smooth(at * 0.31f, 4) * 0.6f - 1;
  height += rough * Roughness * (1 - level);
  for (auto& levelling : Levellings) {
    const auto nearest = levelling.At(at);
    height = Lerp(height, nearest.Height, Soft(1 - nearest.Outside / std::max(levelling.Bank, 0.01f)));
  }
  return height;
}

Vec3 Terrain::Normal(Vec2 at) const {
  constexpr float Step = 0.7f;
  const float height = Height(at);
  return Normalized(Vec3{height - Height({at.X + Step, at.Y}), Step, height - Height({at.X, at.Y + Step})});
}

float Terrain::Wear(Vec2 at) const {
  constexpr float Verge = 1.4f;
  const float ragged = ValueNoise::Smooth(at * 0.45f, 5) - 0.5f;
  float wear = 0;
  for (auto& levelling : Levellings)
    if (levelling.IsWorn) wear = std::max(wear, Soft(0.5f - (levelling.At(at).Outside + ragged) / Verge));
  return wear;
}
