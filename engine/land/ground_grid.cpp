/*
 * Samples the land at each whole metre of the area and of a margin around it. A second pass
 * derives normals and openness from neighbouring heights, so all heights must be there first.
 * Nodes in the margin get neither.
 */
#include "engine/land/ground_grid.hpp"

GroundGrid::GroundGrid(const Landform& land, RectInt area)
    : _land(land), _area(area), _rowLength(area.Width() + 1 + 2 * Margin) {
  _nodes.reserve(size_t(_rowLength * (area.Height() + 1 + 2 * Margin)));
  for (int z = area.Min.Y - Margin; z <= area.Max.Y + Margin; ++z)
    for (int x = area.Min.X - Margin; x <= area.Max.X + Margin; ++x) {
      Node& node = _nodes.emplace_back(Node{land.At({float(x), float(z)})});
      node.Position = {float(x), node.Height, float(z)};
    }

  for (int z = area.Min.Y; z <= area.Max.Y; ++z)
    for (int x = area.Min.X; x <= area.Max.X; ++x) {
      Node* node = &_nodes[IndexOf(x, z)];
      auto rise = [&](int right, int up) { return node[up * _rowLength + right].Height - node->Height; };
      // The slope across two metres, hence the 2: ground rising 1 per metre eastwards gives (-2,
      // 2, 0), which leans west by 45 degrees.
      node->Normal = Normalized(Vec3{rise(-1, 0) - rise(1, 0), 2, rise(0, -1) - rise(0, 1)});
      const float hollow = rise(-Margin, 0) + rise(Margin, 0) + rise(0, -Margin) + rise(0, Margin);
      // Surroundings that are 3 metres higher in sum give 0.75, and from 6 on 0.5; on a hilltop
      // the sum is negative and it stays 1.
      node->Openness = 1 - 0.5f * Clamp01(hollow / 6);
      land.AddNature(*node, FromAbove(node->Position), node->Normal);
    }
}

std::array<GroundGrid::Corners, 2> GroundGrid::TrianglesOf(int x, int z) const {
  const Node *southWest = &At(x, z), *southEast = southWest + 1;
  const Node *northWest = southWest + _rowLength, *northEast = northWest + 1;
  if (Landform::SplitsFromCorner(x, z)) return {{{southWest, northWest, northEast}, {southWest, northEast, southEast}}};
  return {{{southWest, northWest, southEast}, {southEast, northWest, northEast}}};
}

std::vector<RectInt> GroundGrid::Chunks(int size) const {
  std::vector<RectInt> chunks;
  for (int z = _area.Min.Y; z < _area.Max.Y; z += size)
    for (int x = _area.Min.X; x < _area.Max.X; x += size)
      chunks.push_back({{x, z}, {std::min(x + size, _area.Max.X), std::min(z + size, _area.Max.Y)}});
  return chunks;
}
