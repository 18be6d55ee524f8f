/*
 * Turns floor plans into text and back, and collects the triangles of their meshes. TryDecode
 * checks every field before it builds a grid and returns nothing for bad text, whereas the
 * constructor throws. Encode writes the same run lengths that TryDecode reads. MapShapeMesh takes
 * polygons from the mesher and splits them into triangles of one winding.
 */
#include "game/dungeons/logic/map/map_shape.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <stdexcept>
#include <utility>

namespace {

std::string_view Trim(std::string_view text) {
  constexpr std::string_view space = " \t\n\v\f\r";
  size_t first = text.find_first_not_of(space);
  return first == text.npos ? "" : text.substr(first, text.find_last_not_of(space) - first + 1);
}

// Succeeds only if the whole trimmed text is one finite number. std::from_chars takes no plus
// sign, so one is removed first, but "+-5" keeps its plus and fails.
template <class T> bool Read(std::string_view text, T& value) {
  text = Trim(text);
  if (text.starts_with('+') && !text.substr(1).starts_with('-')) text.remove_prefix(1);
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc() && end == text.data() + text.size() && std::isfinite(double(value));
}

std::vector<std::string_view> Split(std::string_view text, char separator) {
  std::vector<std::string_view> parts;
  for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
    parts.push_back(text.substr(0, end));
  parts.push_back(text);
  return parts;
}

}  // namespace

MapShapeGrid::MapShapeGrid(float originX, float originZ, float cell, int width, int height, std::vector<bool> cells)
    : _originX(originX), _originZ(originZ), _cell(cell), _width(width), _height(height), _cells(std::move(cells)) {
  if (!(cell > 0) || width < 1 || height < 1)
    throw std::invalid_argument(
        fmt::format("a map shape grid needs a positive cell and size, got {} {}x{}", cell, width, height));
  _cells.resize(size_t(width) * size_t(height));
}

std::optional<MapShapeGrid> MapShapeGrid::TryDecode(std::string_view text) {
  auto fields = Split(text, ';');
  float originX, originZ, cell;
  int width, height;
  if (fields.size() != 7 || fields[0] != "m1" || !Read(fields[1], originX) || !Read(fields[2], originZ) ||
      !Read(fields[3], cell) || !Read(fields[4], width) || !Read(fields[5], height) || cell <= 0 || width < 1 ||
      height < 1)
    return {};

  // The cells are only allocated once the runs are known to fill the grid, so a broken size costs no memory.
  std::vector<int> runs;
  // Multiplied in 64 bits, as two large ints would overflow. From here on it counts the cells that
  // no run has covered yet, and it must end at exactly 0.
  int64_t missing = int64_t(width) * height;
  if (missing > std::numeric_limits<int>::max()) return {};
  for (std::string_view part : Split(fields[6], ',')) {
    // An empty part, as after a trailing comma, doesn't count as a run, so it doesn't swap empty
    // and filled for those that follow.
    if (part.empty()) continue;
    int run;
    if (!Read(part, run) || run < 0 || run > missing) return {};
    missing -= run;
    runs.push_back(run);
  }
  if (missing != 0) return {};

  std::vector<bool> cells;
  cells.reserve(size_t(width) * size_t(height));
  for (size_t i = 0; i < runs.size(); ++i) cells.insert(cells.end(), size_t(runs[i]), i % 2 == 1);
  return MapShapeGrid(originX, originZ, cell, width, height, std::move(cells));
}

// The first run is always one of empty cells, with length 0 if the grid starts filled: a row of
// filled, filled, empty, filled becomes "0,2,1,1".
std::string MapShapeGrid::Encode() const {
  std::string text = fmt::format("m1;{};{};{};{};{};", _originX, _originZ, _cell, _width, _height);
  bool isFilled = false;
  for (size_t at = 0; at < _cells.size(); isFilled = !isFilled) {
    const size_t start = at;
    while (at < _cells.size() && _cells[at] == isFilled) ++at;
    text += fmt::format("{},", at - start);
  }
  text.pop_back();
  return text;
}

// Each cell becomes parts × parts cells of the same value, and the area covered stays the same.
// With 2 parts, a 3x1 grid of 1 m cells becomes 6x2 cells of 0.5 m. If `parts` is below 1, the
// constructor throws.
MapShapeGrid MapShapeGrid::Finer(int parts) const {
  std::vector<bool> cells;
  cells.reserve(_cells.size() * size_t(parts * parts));
  for (int z = 0; z < _height * parts; ++z)
    for (int x = 0; x < _width * parts; ++x) cells.push_back((*this)[x / parts, z / parts]);
  return MapShapeGrid(_originX, _originZ, _cell / float(parts), _width * parts, _height * parts, std::move(cells));
}

bool MapShapeGrid::operator[](int x, int z) const {
  return x >= 0 && x < _width && z >= 0 && z < _height && _cells[size_t(z) * size_t(_width) + size_t(x)];
}

int MapShapeMesh::AddVertex(float x, float z) {
  X.push_back(x);
  Z.push_back(z);
  return VertexCount() - 1;
}

void MapShapeMesh::AddTriangle(int a, int b, int c) {
  auto x = [&](int i) { return X.at(size_t(i)); };
  auto z = [&](int i) { return Z.at(size_t(i)); };
  float cross = (x(b) - x(a)) * (z(c) - z(a)) - (z(b) - z(a)) * (x(c) - x(a));
  if (std::abs(cross) < 1e-9f) return;
  // A positive cross product means counterclockwise with x to the right and z up. Swapping two
  // corners makes every stored triangle clockwise: (0,0), (1,0), (0,1) has a cross product of 1
  // and is stored as (0,0), (0,1), (1,0).
  if (cross > 0) std::swap(b, c);
  Triangles.insert(Triangles.end(), {a, b, c});
}

void MapShapeMesh::AddConvexPolygon(std::span<const Point> polygon) {
  if (polygon.size() < 3) return;
  int first = VertexCount();
  for (Point point : polygon) AddVertex(point.X, point.Z);
  // A fan around the first vertex, which is only right for convex polygons. Five points give three
  // triangles.
  for (int i = first + 2; i < VertexCount(); ++i) AddTriangle(first, i - 1, i);
}
