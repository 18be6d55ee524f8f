#include "game/ui/windows/map/drawing/region_outline.hpp"

#include <map>
#include <set>

#include "engine/land/landform.hpp"
#include "engine/render/value_noise.hpp"

namespace {
constexpr float OutlineCell = 8;  // metres
using GridPlace = std::pair<int, int>;

float Wedge(Vec2 a, Vec2 b) { return a.X * b.Y - a.Y * b.X; }

float SignedArea(std::span<const Vec2> outline) {
  float twice = 0;
  for (size_t i = 0; i < outline.size(); ++i) twice += Wedge(outline[i], outline[(i + 1) % outline.size()]);
  return twice / 2;
}

// Returns the cells of dry land and shallows, and those near ground on which the hero can walk, so that a pier or a
// bridge belongs to its region.
std::set<GridPlace> DryCells(const Landform& land, std::span<const Rect> squares) {
  constexpr float Shallows = 1.5f;
  std::set<GridPlace> cells;
  for (const Rect& square : squares)
    for (int x = RoundToInt(square.Min.X / OutlineCell); x < RoundToInt(square.Max.X / OutlineCell); ++x)
      for (int z = RoundToInt(square.Min.Y / OutlineCell); z < RoundToInt(square.Max.Y / OutlineCell); ++z) {
        const LandSample sample = land.At(Vec2{float(x) + 0.5f, float(z) + 0.5f} * OutlineCell);
        if (sample.Height > land.SeaLevel() - Shallows || sample.Beyond < OutlineCell) cells.insert({x, z});
      }
  return cells;
}

// Returns the edges around the cells, each from corner to corner with its cell on the left.
std::multimap<GridPlace, GridPlace> OuterEdges(const std::set<GridPlace>& cells) {
  std::multimap<GridPlace, GridPlace> edges;
  for (auto [x, z] : cells) {
    if (!cells.contains({x, z - 1})) edges.insert({{x, z}, {x + 1, z}});
    if (!cells.contains({x + 1, z})) edges.insert({{x + 1, z}, {x + 1, z + 1}});
    if (!cells.contains({x, z + 1})) edges.insert({{x + 1, z + 1}, {x, z + 1}});
    if (!cells.contains({x - 1, z})) edges.insert({{x, z + 1}, {x, z}});
  }
  return edges;
}

// Moves a point as an unsteady hand would. The offset depends only on the point, so neighbouring regions get the same
// border.
Vec2 Strayed(Vec2 point) {
  constexpr float Metres = 11, Waves = 0.035f;
  const Vec2 way{ValueNoise::Smooth(point * Waves, 71) - 0.5f, ValueNoise::Smooth(point * Waves, 72) - 0.5f};
  return point + way * Metres;
}

// Removes one closed line from the edges, and returns its points: the middles of the edges, moved by Strayed.
std::vector<Vec2> TakeLoop(std::multimap<GridPlace, GridPlace>& edges) {
  std::vector<Vec2> loop;
  for (auto edge = edges.begin(); edge != edges.end();) {
    const auto [from, to] = *edge;
    loop.push_back(Strayed(Vec2{float(from.first + to.first), float(from.second + to.second)} * (OutlineCell / 2)));
    edges.erase(edge);
    edge = edges.find(to);
  }
  return loop;
}

std::vector<Vec2> WithCornersCut(std::span<const Vec2> outline) {
  std::vector<Vec2> cut;
  for (size_t i = 0; i < outline.size(); ++i)
    for (float share : {0.25f, 0.75f}) cut.push_back(Lerp(outline[i], outline[(i + 1) % outline.size()], share));
  return cut;
}
}  // namespace

std::vector<Vec2> RegionOutline::OfLand(const Landform& land, std::span<const Rect> squares) {
  std::vector<Vec2> largest;
  for (auto edges = OuterEdges(DryCells(land, squares)); !edges.empty();)
    if (std::vector<Vec2> loop = TakeLoop(edges); SignedArea(loop) > SignedArea(largest)) largest = std::move(loop);
  return WithCornersCut(largest);
}

std::vector<Vec2> RegionOutline::Rounded(std::vector<Vec2> corners) {
  if (SignedArea(corners) < 0) std::ranges::reverse(corners);
  return WithCornersCut(WithCornersCut(corners));
}

Vec2 RegionOutline::Heart(std::span<const Vec2> outline) {
  Vec2 sum;
  for (size_t i = 0; i < outline.size(); ++i) {
    const Vec2 a = outline[i], b = outline[(i + 1) % outline.size()];
    sum += (a + b) * Wedge(a, b);
  }
  return outline.empty() ? sum : sum / (6 * SignedArea(outline));
}
