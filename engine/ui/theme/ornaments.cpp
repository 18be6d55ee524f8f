/*
 * Computes decorative tiles pixel by pixel and keeps each one for later calls. TileOf picks a
 * resolution, lets jobs fill rows through ValueOf, and marks the texture as changed once they are
 * done. Marble and grain are built from layered noise that repeats with the tile; the other
 * patterns measure how far a point lies from a line, leaf or circle and turn that into coverage
 * with an edge about one pixel wide.
 */
#include "engine/ui/theme/ornaments.hpp"

#include "engine/core/jobs.hpp"
#include "engine/render/texture.hpp"

namespace {
// Returns the distance of a point from the line segment between a and b.
float DistanceTo(Vec2 point, Vec2 a, Vec2 b) {
  const Vec2 way = b - a;
  // The share of the way is clamped, so that points beyond an end are measured to that end. The
  // tiny minimum avoids a division by zero if a and b are the same.
  return Distance(point, a + way * Clamp01(Dot(point - a, way) / std::max(LengthSquared(way), 1e-9f)));
}

// Smooth noise that repeats with each tile, so that no seams are visible.
struct Noise {
  uint32_t Seed;
  float Corner(int x, int y, int period) const {
    // The second modulo brings negative indices into range too: with a period of 4, both -1 and 3
    // give 3, and 4 gives 0. Opposite sides of the tile thus share their corners.
    auto wrap = [&](int i) { return uint32_t(((i % period) + period) % period); };
    uint32_t hash = wrap(x) * 0x9E3779B1u ^ wrap(y) * 0x85EBCA77u ^ Seed * 0xC2B2AE3Du;
    hash = (hash ^ hash >> 15) * 0x2C1B3C6Du;
    return float(hash >> 8 & 0xFFFF) / 65535;
  }
  float At(Vec2 place, int period) const {
    place = place * float(period);
    const float x = std::floor(place.X), y = std::floor(place.Y);
    auto ease = [](float t) { return t * t * (3 - 2 * t); };
    const float u = ease(place.X - x), v = ease(place.Y - y);
    const int i = int(x), k = int(y);
    return Lerp(Lerp(Corner(i, k, period), Corner(i + 1, k, period), u),
                Lerp(Corner(i, k + 1, period), Corner(i + 1, k + 1, period), u), v);
  }
  float Layered(Vec2 place, int period) const {
    float sum = 0, weight = 0.5f;
    // Each layer has twice the detail and half the weight. The periods stay whole numbers, which
    // keeps every layer seamless, and the weights from 0.5 down to 0.03125 add up to 0.96875,
    // hence the division.
    for (int i = 0; i < 5; ++i, period *= 2, weight /= 2) sum += At(place, period) * weight;
    return sum / 0.96875f;
  }
};

float Marble(Vec2 at) {
  const Noise bend{3}, cloud{11};
  // One tile further, the phases of both veins change by a whole number. That can only flip the
  // sign of the sine, which abs removes, so the factors of X and Y must stay whole.
  const float run = at.X + at.Y + 1.6f * (bend.Layered(at, 3) - 0.5f);
  const float fine = 2 * at.X - at.Y + 1.9f * (bend.Layered({at.Y, at.X}, 4) - 0.5f);
  auto vein = [](float phase, float sharpness) { return std::pow(1 - std::abs(std::sin(phase * Pi)), sharpness); };
  return Clamp01(0.75f * vein(run, 14) + 0.35f * vein(fine, 22) + 0.3f * cloud.Layered(at, 4) - 0.08f);
}

float Grain(Vec2 at) { return Clamp01(0.2f + 0.5f * Noise{5}.At(at, 128) + 0.5f * (Noise{7}.Layered(at, 6) - 0.4f)); }

// A Greek key, whose line winds inwards and also continues to the next tile. The points are in eighths of the tile.
float Meander(Vec2 at, float pixel) {
  static constexpr Vec2 path[]{{0, 1}, {7, 1}, {7, 7}, {2, 7}, {2, 3.4f}, {4.6f, 3.4f}, {4.6f, 5.2f}};
  // This piece reaches the right side at the height where the path starts on the left, which joins
  // neighbouring tiles.
  float nearest = DistanceTo(at * 8, {7, 1}, {8, 1});
  for (size_t i = 1; i < std::size(path); ++i) nearest = std::min(nearest, DistanceTo(at * 8, path[i - 1], path[i]));
  // Distances are in eighths here, and so is the pixel. The line is one eighth wide: at 0.5 from
  // its middle the coverage is one half.
  return Clamp01((0.5f - nearest) / (pixel * 8) + 0.5f);
}

float Leaf(Vec2 at, Vec2 root, Vec2 tip) {  // how far the point lies inside the leaf; outside: below 0
  const Vec2 way = tip - root;
  const float along = Dot(at - root, way) / LengthSquared(way);
  const float aside = std::abs(way.X * (at.Y - root.Y) - way.Y * (at.X - root.X)) / Length(way);
  // The power moves the widest place towards the root, to about 0.4 of the length, where the leaf
  // reaches 0.13 to either side.
  return along <= 0 || along >= 1 ? -1 : 0.13f * std::sin(std::pow(along, 0.75f) * Pi) - aside;
}
float Laurel(Vec2 at, float pixel) {
  float inside = 0.025f - std::abs(at.Y - 0.5f);
  // The leaves of both neighbours are tested as well, so that one crossing the side of the tile
  // isn't cut off there.
  for (float shift : {-1.f, 0.f, 1.f}) {
    inside = std::max(inside, Leaf(at, {0.05f + shift, 0.5f}, {0.75f + shift, 0.95f}));
    inside = std::max(inside, Leaf(at, {0.05f + shift, 0.5f}, {0.75f + shift, 0.05f}));
  }
  return Clamp01(inside / pixel + 0.5f);
}

float Beads(Vec2 at, float pixel) { return Clamp01((0.34f - Distance(at, {0.5f, 0.5f})) / pixel + 0.5f); }

float ValueOf(Ornament ornament, Vec2 at, float pixel) {
  switch (ornament) {
    case Ornament::Marble: return Marble(at);
    case Ornament::Grain: return Grain(at);
    case Ornament::Meander: return Meander(at, pixel);
    case Ornament::Laurel: return Laurel(at, pixel);
    case Ornament::Beads: return Beads(at, pixel);
    case Ornament::None: break;
  }
  return 1;
}
}  // namespace

float TileSizeOf(Ornament ornament) {
  switch (ornament) {
    case Ornament::Marble: return 700;
    case Ornament::Grain: return 320;
    case Ornament::Laurel: return 1.25f;
    default: return 1;
  }
}

Ptr<Texture> TileOf(Ornament ornament) {
  static auto& made = *new std::array<Ptr<Texture>, 8>;
  auto& tile = made[size_t(ornament)];
  if (tile || ornament == Ornament::None) return tile;
  const int size = ornament == Ornament::Marble || ornament == Ornament::Grain ? 256 : 64;
  tile = Texture::Create(size, size, PixelFormat::R8);
  tile->Clamp = false;
  constexpr int RowsOfAJob = 16;
  const auto pixels = tile->Pixels().data();
  // Every call writes a row of its own, so the jobs need no lock. They must be finished before the
  // texture is marked as changed.
  JobHandle drawn = Jobs::For(size, RowsOfAJob, [=](int y) {
    for (int x = 0; x < size; ++x) {
      const Vec2 at = Vec2{float(x) + 0.5f, float(y) + 0.5f} / float(size);
      pixels[y * size + x] = uint8_t(ValueOf(ornament, at, 1 / float(size)) * 255);
    }
  });
  drawn.Wait();
  tile->Changed();
  return tile;
}
