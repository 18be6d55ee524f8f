/*
 * Sorts the grid's triangles into collider meshes by how far out they lie. Those with a corner
 * inside the border go to a floor for their surface, those further out but within reach to the
 * wilds, and the rest get none. Where the border crosses a triangle, a wall is added. The finished
 * pieces are appended to the caller's list.
 */
#include <map>

#include "engine/land/ground_pieces.hpp"

namespace {
class ColliderPiece {
 public:
  ColliderPiece(const GroundGrid& grid, GroundPiece piece)
      : Piece(std::move(piece)), _grid(grid), _vertexOf(grid.NodeCount(), None) {}

  GroundPiece Piece;

  void Add(const GroundGrid::Corners& triangle) {
    for (auto* node : triangle) {
      uint32_t& vertex = _vertexOf[_grid.IndexOf(*node)];
      // A node gets a vertex on first use and shares it afterwards: the two triangles of a cell
      // give 4 positions and 6 indices.
      if (vertex == None) {
        vertex = uint32_t(Piece.Positions.size());
        Piece.Positions.push_back(node->Position);
      }
      Piece.Indices.push_back(vertex);
    }
  }

 private:
  static constexpr uint32_t None = ~0u;
  const GroundGrid& _grid;
  std::vector<uint32_t> _vertexOf;
};

// Adds a piece of the border if it crosses the triangle: a wall that faces the open side.
void AddWall(const GroundGrid::Corners& triangle, GroundPiece& border) {
  constexpr float Below = 2, Above = 25;  // high enough to reach the bridge over a gorge
  // Where the triangle's outline crosses the border outwards and inwards. From a corner 1 below
  // Border to one 3 above it, that is a quarter of the way along.
  std::optional<Vec3> leaves, enters;
  for (size_t i = 0; i < 3; ++i) {
    const auto &from = *triangle[i], &to = *triangle[(i + 1) % 3];
    const bool startsOpen = from.Beyond < Landform::Border;
    if (startsOpen == (to.Beyond < Landform::Border)) continue;
    (startsOpen ? leaves : enters) =
        Lerp(from.Position, to.Position, InverseLerp(from.Beyond, to.Beyond, Landform::Border));
  }
  // Corners all on one side give no crossing, and a wall under a millimetre long is left out.
  if (!leaves || !enters || Distance(Flat(*leaves), Flat(*enters)) < 1e-3f) return;
  const auto first = uint32_t(border.Positions.size());
  border.Positions.insert(border.Positions.end(), {*leaves - Vec3::Up * Below, *leaves + Vec3::Up * Above,
                                                   *enters + Vec3::Up * Above, *enters - Vec3::Up * Below});
  border.Indices.insert(border.Indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
}
}  // namespace

void GroundPieces::AddColliders(const GroundGrid& grid, std::vector<GroundPiece>& pieces) {
  std::map<std::string, ColliderPiece> floors;  // by their templates
  // Pointers into the map stay valid as it grows, since std::map never moves its elements. Covers
  // with the same surface share a floor.
  std::vector<ColliderPiece*> floorOfCover(grid.Land().Covers().size());
  auto floorOf = [&](int cover) -> ColliderPiece& {
    ColliderPiece*& floor = floorOfCover[size_t(cover)];
    const std::string& surface = grid.Land().Covers()[size_t(cover)].Surface;
    if (!floor) floor = &floors.try_emplace(surface, grid, GroundPiece{GroundPiece::Use::Floor, surface}).first->second;
    return *floor;
  };
  ColliderPiece wilds(grid, {GroundPiece::Use::Wilds});
  GroundPiece border{GroundPiece::Use::Border};

  grid.EachTriangle(grid.Area(), [&](const GroundGrid::Corners& triangle) {
    const float beyond = std::min({triangle[0]->Beyond, triangle[1]->Beyond, triangle[2]->Beyond});
    if (beyond < Landform::Border) {
      floorOf(triangle[0]->Covers.Shown()).Add(triangle);
      AddWall(triangle, border);
    } else if (beyond < Landform::Reach) {
      wilds.Add(triangle);
    }
  });
  for (auto& [surface, floor] : floors) pieces.push_back(std::move(floor.Piece));
  pieces.push_back(std::move(wilds.Piece));
  pieces.push_back(std::move(border));
}
