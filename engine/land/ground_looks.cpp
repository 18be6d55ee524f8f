#include <map>

#include "engine/land/ground_pieces.hpp"

namespace {
constexpr int LookChunk = 32;  // metres; the camera culls each chunk as a whole

// Adds triangles of the grid to a piece, one cover at a time. Triangles that are added by one call share vertices.
class CoverPainter {
 public:
  explicit CoverPainter(const GroundGrid& grid) : _grid(grid), _made(grid.NodeCount()) {}

  void Paint(GroundPiece& piece, int cover, std::span<const GroundGrid::Corners> triangles) {
    ++_round;
    const auto pattern = float(_grid.Land().Covers()[size_t(cover)].Pattern);
    for (auto& triangle : triangles)
      for (auto* node : triangle) {
        Made& made = _made[_grid.IndexOf(*node)];
        if (made.Round != _round) {
          made = {_round, uint32_t(piece.Positions.size())};
          piece.Positions.push_back(node->Position);
          piece.Normals.push_back(node->Normal);
          piece.Uvs.push_back({piece.Is == GroundPiece::Use::Soil ? 1 : node->Covers.WeightOf(cover), pattern});
          piece.Colors.push_back(PaintAt(*node, cover).WithAlpha(node->Openness));
        }
        piece.Indices.push_back(made.Vertex);
      }
  }

 private:
  Color PaintAt(const GroundGrid::Node& node, int cover) const {
    constexpr Color Wet{0.72f, 0.78f, 0.76f, 1};
    const Color dry = _grid.Land().PaintOf(cover, FromAbove(node.Position));
    return Lerp(dry, dry * Wet, _grid.Land().WaterDepth(node) * 2 + 0.6f);
  }

  struct Made {
    int Round = 0;
    uint32_t Vertex = 0;
  };
  const GroundGrid& _grid;
  std::vector<Made> _made;
  int _round = 0;
};

using TrianglesByCover = std::map<int, std::vector<GroundGrid::Corners>>;

// The topmost cover that hides all below it is the triangle's soil, and those over it are laid on.
void SortIntoCovers(const GroundGrid::Corners& triangle, TrianglesByCover& soils, TrianglesByCover& laidOn) {
  constexpr float Hiding = 0.85f, Showing = 0.2f;  // the shader's ragged edge lies about between these weights
  int soil = 0;
  for (auto layer : triangle[0]->Covers.Layers())
    if (layer.Weight > Hiding && triangle[1]->Covers.WeightOf(layer.Cover) > Hiding &&
        triangle[2]->Covers.WeightOf(layer.Cover) > Hiding)
      soil = layer.Cover;
  soils[soil].push_back(triangle);
  for (auto* node : triangle)
    for (auto layer : node->Covers.Layers()) {
      if (layer.Cover <= soil || layer.Weight < Showing) continue;
      auto& those = laidOn[layer.Cover];
      if (those.empty() || those.back() != triangle) those.push_back(triangle);
    }
}

void AddGround(const GroundGrid& grid, RectInt cells, CoverPainter& painter, std::vector<GroundPiece>& pieces) {
  constexpr float CastsShadow = 0.75f;  // where a normal's Y is below this, the ground is steep enough to cast one
  TrianglesByCover steep, level, laidOn;
  grid.EachTriangle(cells, [&](const GroundGrid::Corners& triangle) {
    const bool isSteep = std::min({triangle[0]->Normal.Y, triangle[1]->Normal.Y, triangle[2]->Normal.Y}) < CastsShadow;
    SortIntoCovers(triangle, isSteep ? steep : level, laidOn);
  });
  GroundPiece soil{GroundPiece::Use::Soil}, covers{GroundPiece::Use::Covers};
  for (auto& [cover, triangles] : steep) painter.Paint(soil, cover, triangles);
  soil.ShadowIndices = uint32_t(soil.Indices.size());
  for (auto& [cover, triangles] : level) painter.Paint(soil, cover, triangles);
  for (auto& [cover, triangles] : laidOn) painter.Paint(covers, cover, triangles);
  pieces.push_back(std::move(soil));
  pieces.push_back(std::move(covers));
}

void AddWaters(const GroundGrid& grid, RectInt cells, std::vector<GroundPiece>& pieces) {
  constexpr float DarkFrom = 7;  // metres
  struct Surface {
    GroundPiece Piece{GroundPiece::Use::Water};
    std::unordered_map<const GroundGrid::Node*, uint32_t> VertexOf;
  };
  std::map<int, Surface> surfaces;  // by the index of their shape
  grid.EachTriangle(cells, [&](const GroundGrid::Corners& triangle) {
    const auto wet = std::ranges::find_if(triangle, [&](auto* node) { return grid.Land().WaterDepth(*node) > 0; });
    if (wet == triangle.end()) return;
    const LandShape& water = grid.Land().Shapes()[size_t((*wet)->Water)];
    auto& [piece, vertexOf] = surfaces[(*wet)->Water];
    if (piece.Indices.empty()) piece.Address = water.Cover;
    for (auto* node : triangle) {
      const auto [known, isNew] = vertexOf.try_emplace(node, uint32_t(piece.Positions.size()));
      piece.Indices.push_back(known->second);
      if (!isNew) continue;
      piece.Positions.push_back({node->Position.X, water.Height, node->Position.Z});
      piece.Colors.push_back(Color::White.WithAlpha((water.Height - node->Height) / DarkFrom));
    }
  });
  for (auto& [shape, surface] : surfaces) pieces.push_back(std::move(surface.Piece));
}
}  // namespace

void GroundPieces::AddLooks(const GroundGrid& grid, std::vector<GroundPiece>& pieces) {
  CoverPainter painter(grid);
  for (RectInt cells : grid.Chunks(LookChunk)) {
    AddGround(grid, cells, painter, pieces);
    AddWaters(grid, cells, pieces);
  }
}
