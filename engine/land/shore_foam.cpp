#include "engine/land/shore_foam.hpp"

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "engine/land/ground_pieces.hpp"

REGISTER_TYPE(ShoreFoam);

void ShoreFoam::CopySettingsFrom(const ShoreFoam& other) {
  GroundLayers = other.GroundLayers;
  Width = other.Width;
  InsideLand = other.InsideLand;
  Simplify = other.Simplify;
  Lift = other.Lift;
}

void ShoreFoam::Describe(Fields& f) {
  f("id", FoamId);
  f("waters", Waters);
  f("groundLayers", GroundLayers);
  f("width", Width);
  f("insideLand", InsideLand);
  f("simplify", Simplify);
  f("lift", Lift);
}

void ShoreFoam::Validate(Checker& check) const {
  check.Expect(Width >= 0.05f, "is narrower than 0.05 m");
  check.Expect(InsideLand >= 0 && InsideLand <= 0.9f, "needs a share under the land from 0 to 0.9");
  check.Expect(Simplify >= 0, "can't stray by less than nothing");
}

// Each triangle that the sea's shoreline crosses gives a piece of the band. Neighbours cut their common edge at one
// point and agree on the direction to the sea there, so the pieces join.
void GroundPieces::AddFoam(const GroundGrid& grid, FoamBand band, std::vector<GroundPiece>& pieces) {
  const float level = grid.Land().SeaLevel();
  GroundPiece foam{GroundPiece::Use::Foam};
  grid.EachTriangle(grid.Area(), [&](const GroundGrid::Corners& triangle) {
    if (triangle[0]->Water < 0) return;
    const auto first = uint32_t(foam.Positions.size());
    for (size_t i = 0; i < 3; ++i) {
      const auto &from = *triangle[i], &to = *triangle[(i + 1) % 3];
      if ((from.Height < level) == (to.Height < level)) continue;
      const float share = InverseLerp(from.Height, to.Height, level);
      const Vec3 shore = Lerp(from.Position, to.Position, share) + Vec3::Up * band.Lift;
      const Vec3 seawards = Normalized(Flat(Lerp(from.Normal, to.Normal, share)));
      foam.Positions.insert(foam.Positions.end(), {shore - seawards * band.Inside, shore + seawards * band.Outside});
      foam.Uvs.insert(foam.Uvs.end(), {{-band.Inside / band.Outside, 0}, {1, 0}});
    }
    if (foam.Positions.size() > first)
      foam.Indices.insert(foam.Indices.end(), {first, first + 1, first + 3, first, first + 3, first + 2});
  });
  pieces.push_back(std::move(foam));
}
