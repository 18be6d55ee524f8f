/*
 * Works out the box around a volume, and from boxes the tiles that a part may change, kept sorted
 * and without duplicates.
 */
#include "engine/navigation/nav_part.hpp"

#include <algorithm>
#include <stdexcept>

Bounds NavVolume::Box() const {
  Bounds box = Bounds::Nothing();
  for (Vec3 corner : Corners) box = box.With(Vec3{corner.X, Low, corner.Z}).With(Vec3{corner.X, High, corner.Z});
  return Radius > 0
             ? Bounds::Around({Corners[0].X, (Low + High) / 2, Corners[0].Z}, {Radius * 2, High - Low, Radius * 2})
             : box;
}

void NavPart::Cover(const Bounds& box) {
  if (!IsFinite(box.Min) || !IsFinite(box.Max)) throw std::invalid_argument("it stands nowhere in the world");
  // This is 1.2 m, so a box that ends at X = 23 reaches 24.2 and also counts for the tile that
  // begins at 24.
  constexpr float Seen = 6 * NavGrid::Cell;  // a little more than tiles look across their borders
  const auto first = NavGrid::At(box.Min - Vec3::One * Seen), last = NavGrid::At(box.Max + Vec3::One * Seen);
  // Computed in double, because the product could overflow an int.
  if ((double(last.X) - first.X + 1) * (double(last.Z) - first.Z + 1) > NavGrid::MostTiles)
    throw std::invalid_argument("it is larger than the whole mesh can be");
  for (int x = first.X; x <= last.X; ++x)
    for (int z = first.Z; z <= last.Z; ++z) {
      const NavGrid::Square square{x, z};
      if (auto place = std::ranges::lower_bound(Squares, square); place == Squares.end() || *place != square)
        Squares.insert(place, square);
    }
}
