#include "engine/core/quick_random.hpp"
#include "engine/land/ground_pieces.hpp"
#include "engine/render/value_noise.hpp"

namespace {
constexpr int PlantChunk = 16;   // metres; the camera culls each chunk as a whole
constexpr float GrowsUpTo = 11;  // metres beyond the open ground

class Gardener {
 public:
  Gardener(const GroundGrid& grid, RectInt cells)
      : _grid(grid), _chance(uint64_t(cells.Min.X) << 32 ^ uint32_t(cells.Min.Y)) {}

  GroundPiece Piece{GroundPiece::Use::Plants};

  void Plant(const GroundGrid::Corners& triangle) {
    const auto &a = *triangle[0], &b = *triangle[1], &c = *triangle[2];
    const int cover = a.Covers.Shown();
    if (a.Beyond > GrowsUpTo || b.Covers.Shown() != cover || c.Covers.Shown() != cover) return;
    const Vec2 at = FromAbove(a.Position);
    uint32_t seed = 40;
    for (const GroundPlant& plant : _grid.Land().Covers()[size_t(cover)].Plants) {
      ++seed;
      if (_grid.Land().WaterDepth(a) > plant.Height - 0.4f) continue;
      for (float left = plant.Density / 2 - _chance.Share(); left > 0; --left) {  // a triangle is half a square metre
        if (plant.Clumps > 0 && ValueNoise::Smooth(at * 0.27f, seed) < plant.Clumps) break;
        float u = _chance.Share(), v = _chance.Share();
        if (u + v > 1) {
          u = 1 - u;
          v = 1 - v;
        }
        const Vec3 root = a.Position * (1 - u - v) + b.Position * u + c.Position * v;
        AddTuft(plant, root, plant.Paint ? *plant.Paint : _grid.Land().PaintOf(cover, at));
      }
    }
  }

 private:
  void AddTuft(const GroundPlant& plant, Vec3 root, Color paint) {
    _root = root;
    const float size = _chance.Between(0.7f, 1.25f), firstAngle = _chance.Between(0, 2 * Pi);
    constexpr Color Shaded{0.66f, 0.74f, 0.7f, 1}, Sunlit{1.1f, 1.08f, 0.98f, 1};
    const Color foot = paint * Shaded, tip = paint * Sunlit * _chance.Between(0.88f, 1.1f);
    for (int i = 0; i < plant.Blades; ++i) {
      const float angle = firstAngle + 2 * Pi * (float(i) + _chance.Share() * 0.7f) / float(plant.Blades);
      const Vec3 out{std::sin(angle), 0, std::cos(angle)};
      const Vec3 across = plant.Lean < 1 ? Vec3::Right : Vec3{out.Z, 0, -out.X};  // upright blades face the camera
      const Vec3 side = across * (plant.Width * size / 2);
      const float height = plant.Height * size * _chance.Between(0.65f, 1);
      const Vec3 base = root + out * _chance.Between(0, 0.12f);
      const Vec3 top = base + out * (height * plant.Lean * _chance.Between(0.4f, 1.3f)) + Vec3{0, height, 0};
      Add(base - side, 0, foot);
      Add(top, height, tip);
      Add(base + side, 0, foot);
      if (plant.Blossom && i % 2 == 0) AddBlossom(top, height, out * (plant.BlossomSize * size), *plant.Blossom);
    }
  }

  void AddBlossom(Vec3 middle, float height, Vec3 reach, Color paint) {
    const Vec3 across{reach.Z, 0, -reach.X};
    for (Vec3 corner : {reach, across, -reach, reach, -reach, -across}) Add(middle + corner, height, paint);
  }

  void Add(Vec3 position, float aboveRoot, Color paint) {
    Piece.Indices.push_back(uint32_t(Piece.Positions.size()));
    Piece.Positions.push_back(position);
    const Vec3 aside = position - _root;
    Piece.Uvs.push_back({aboveRoot, std::round(aside.X * 1000) + 0.5f + aside.Z / 4});
    Piece.Colors.push_back(paint.WithAlpha(1));
  }

  const GroundGrid& _grid;
  QuickRandom _chance;
  Vec3 _root;  // of the tuft that is being added
};
}  // namespace

void GroundPieces::AddPlants(const GroundGrid& grid, std::vector<GroundPiece>& pieces) {
  for (RectInt cells : grid.Chunks(PlantChunk)) {
    Gardener gardener(grid, cells);
    grid.EachTriangle(cells, [&](const GroundGrid::Corners& triangle) { gardener.Plant(triangle); });
    pieces.push_back(std::move(gardener.Piece));
  }
}
