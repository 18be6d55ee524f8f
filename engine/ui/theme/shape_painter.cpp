/*
 * Turns the layers of a shape into coloured triangles. Draw shows the layer's tile and then
 * chooses: an ornament with a line width becomes a band of tiles, another line a frame, and the
 * rest a fill. Fills and frames take parallel lines from a ShapeOutline, which Strips connects as
 * rings of differing opacity, so that edges fade smoothly; Body closes the middle of a fill. Add
 * makes each vertex and applies gradient, tint and light to it.
 */
#include "engine/ui/theme/shape_painter.hpp"

#include "engine/render/texture.hpp"
#include "engine/ui/theme/ornaments.hpp"

namespace {
constexpr Vec2 Light{-0.35f, 0.94f};  // the direction that it comes from

// Along a frame, the default grows with the width: a laurel on a band 8 units wide has tiles 10
// units long. Fills pass a width of 1 and get the default in units.
float LengthOfTile(const ShapeLayer& layer, float width) {
  return layer.Tile > 0 ? layer.Tile : width * TileSizeOf(layer.Ornament);
}
}  // namespace

void ShapePainter::Draw(const ShapeLayer& layer) {
  _mesh.Show(TileOf(layer.Ornament));
  if (layer.Line > 0 && layer.Ornament != Ornament::None) {
    Band(layer);
    return;
  }
  const Rect area{_area.Min + layer.Offset, _area.Max + layer.Offset};
  // Shadows have no sharp corners.
  const bool isRound = layer.Soft > 0 && layer.Line <= 0 && _style.Corner != Corner::Round;
  const ShapeOutline outline(area, isRound ? Corner::Round : _style.Corner,
                             isRound ? std::max(_style.Radius, layer.Soft / 2) : _style.Radius);
  if (layer.Line > 0)
    Frame(outline, layer);
  else
    Fill(outline, layer);
}

// The gradient runs between the insets of the layer, from Below at the bottom to Above at the top.
// Light over 1 blends towards white, 1.3 by 30 %, while lower values darken. The opacity is put
// back afterwards, so light doesn't change it.
uint32_t ShapePainter::Add(const ShapeLayer& layer, Vec2 at, float alpha, float light) {
  const float height = std::max(_area.Height() - 2 * layer.Inset, 0.01f);
  Color color = Lerp(layer.Paint.Below, layer.Paint.Above, (at.Y - _area.Min.Y - layer.Inset) / height) * _tint;
  color.A *= alpha;
  const Color shaded = light > 1 ? Lerp(color, Color::White, light - 1) : color * light;
  const Vec2 uv = layer.Ornament == Ornament::None ? Vec2{} : (at - _area.Min) / LengthOfTile(layer, 1);
  _mesh.Vertices.push_back({{at.X, at.Y, 0}, uv, shaded.WithAlpha(color.A)});
  return uint32_t(_mesh.Vertices.size() - 1);
}

void ShapePainter::Fill(const ShapeOutline& outline, const ShapeLayer& layer) {
  if (layer.Soft <= 0) {
    // The body ends half a pixel inside the edge, and a strip one pixel wide fades from there to
    // nothing.
    const float fine = _pixel / 2;
    Body(outline, layer, layer.Inset + fine);
    const Ring rings[]{{layer.Inset + fine, 1}, {layer.Inset - fine, 0}};
    Strips(outline, layer, rings);
    return;
  }
  constexpr int Steps = 5;
  Ring rings[Steps + 1];
  // The fade is centred on the edge and follows a smooth curve. With Soft at 10, ring 1 lies 3
  // units further in than Inset and has an alpha of 0.896. Ring 0 has 1, which matches the body
  // that it touches.
  for (int i = 0; i <= Steps; ++i) {
    const float way = float(i) / Steps, left = 1 - way;
    rings[i] = {layer.Inset + layer.Soft * (0.5f - way), left * left * (3 - 2 * left)};
  }
  Body(outline, layer, rings[0].Inset);
  Strips(outline, layer, rings);
}

// Fills the inside of an outline, row by row from the top. Every row is a single piece in all shapes.
void ShapePainter::Body(const ShapeOutline& outline, const ShapeLayer& layer, float inset) {
  // The list is kept between calls to reuse its memory, so two threads mustn't draw at once. The
  // same holds for the lists in Strips.
  static std::vector<Vec2> line;
  outline.At(inset, line);
  const int n = outline.PointsOfCorner();
  uint32_t left = 0, right = 0;
  auto level = [&](int leftPoint, int rightPoint, bool first) {
    const uint32_t l = Add(layer, line[size_t(leftPoint)], 1), r = Add(layer, line[size_t(rightPoint)], 1);
    if (!first) {
      _mesh.AddTriangle(left, right, r);
      _mesh.AddTriangle(left, r, l);
    }
    left = l;
    right = r;
  };
  // The upper corners are walked from the top edge down, then the lower ones down to the bottom.
  // With two points to a corner, the rows are the pairs 1-2, 0-3, 7-4 and 6-5.
  for (int i = n - 1; i >= 0; --i) level(i, 2 * n - 1 - i, i == n - 1);
  for (int i = 0; i < n; ++i) level(4 * n - 1 - i, 2 * n + i, false);
}

void ShapePainter::Strips(const ShapeOutline& outline, const ShapeLayer& layer, std::span<const Ring> rings) {
  static std::vector<Vec2> line, next;
  uint32_t before = 0;
  const auto count = uint32_t(outline.Count());
  for (size_t ring = 0; ring < rings.size(); ++ring) {
    outline.At(rings[ring].Inset, line);
    const auto first = uint32_t(_mesh.Vertices.size());
    // The same points one unit further out show which way is outwards at each point, which the
    // slope below needs.
    if (layer.Bevel != 0) outline.At(rings[ring].Inset - 1, next);
    for (size_t i = 0; i < line.size(); ++i) {
      float light = 1;
      if (layer.Bevel != 0) {  // the outer half of the frame slopes outwards, the inner half inwards
        // Negative in the outer half, about 0 on the middle line. At the top of a frame with a
        // bevel of 0.5, the outer half gets a light of 1.47, the middle 1.225 and the inner half
        // 0.53.
        const float side = rings[ring].Inset - layer.Inset - layer.Line / 2;
        const float facing = Dot(Normalized(next[i] - line[i]), Light) * (side < -0.01f  ? 1.f
                                                                          : side > 0.01f ? -1.f
                                                                                         : 0.f);
        light = 1 + layer.Bevel * (facing + (side > -0.01f && side < 0.01f ? 0.45f : 0));
      }
      Add(layer, line[i], rings[ring].Alpha, light);
    }
    // The first ring has nothing to connect to. After the last point, k returns to 0 and closes
    // the loop.
    for (uint32_t i = 0; ring > 0 && i < count; ++i) {
      const uint32_t k = i + 1 < count ? i + 1 : 0;
      _mesh.AddTriangle(before + i, before + k, first + k);
      _mesh.AddTriangle(before + i, first + k, first + i);
    }
    before = first;
  }
}

void ShapePainter::Frame(const ShapeOutline& outline, const ShapeLayer& layer) {
  // At least one pixel is covered, and alpha makes up for it: a line of 0.5 with a pixel of 1 is
  // drawn 1 wide at half opacity.
  const float width = std::max(layer.Line, _pixel), fine = _pixel / 2, from = layer.Inset, to = from + width;
  const float alpha = layer.Line / width;  // a line thinner than a pixel is fainter
  if (layer.Soft > 0) {
    const Ring rings[]{{from - layer.Soft / 2, 0}, {from + width / 2, alpha}, {to + layer.Soft / 2, 0}};
    Strips(outline, layer, rings);
    return;
  }
  // The ring in the middle has the same alpha as its neighbours, but gives the bevel a ridge to
  // light.
  const Ring rings[]{
      {from - fine, 0}, {from + fine, alpha}, {from + width / 2, alpha}, {to - fine, alpha}, {to + fine, 0}};
  Strips(outline, layer, rings);
}

// Draws whole tiles of the ornament along the edge. The corners stay free, except with ShapeSides::Upper, whose two
// halves begin in the corners and leave a gap in the middle.
void ShapePainter::Band(const ShapeLayer& layer) {
  const float width = layer.Line, tile = LengthOfTile(layer, width);
  const Vec2 min = _area.Min + layer.Offset + Vec2{layer.Inset, layer.Inset},
             max = _area.Max + layer.Offset - Vec2{layer.Inset, layer.Inset};
  auto side = [&](Vec2 from, Vec2 along, Vec2 in, float length) {
    // What is left over is split between both ends: a length of 100 with tiles of 30 gets 3 tiles
    // and starts at 5. A side too short for one tile stays empty.
    const float count = std::floor(length / tile);
    if (count < 1) return;
    const Vec2 start = from + along * ((length - count * tile) / 2), end = start + along * (count * tile);
    const uint32_t a = Add(layer, start, 1), b = Add(layer, start + in * width, 1), c = Add(layer, end + in * width, 1),
                   d = Add(layer, end, 1);
    // Replaces the coordinates from Add, which fit fills. The picture's v is 1 at the outer edge
    // and 0 at the inner one, and u counts tiles.
    auto uv = [&](uint32_t vertex, Vec2 place) { _mesh.Vertices[vertex].Uv = place; };
    uv(a, {0, 1});
    uv(b, {0, 0});
    uv(c, {count, 0});
    uv(d, {count, 1});
    _mesh.AddTriangle(a, b, c);
    _mesh.AddTriangle(a, c, d);
  };
  // Keeps clear of the rounding and of the band on the adjoining side, plus a quarter of the
  // width.
  const float corner = std::max(width, _style.Radius - layer.Inset) + width * 0.25f;
  const float across = max.X - min.X - 2 * corner, up = max.Y - min.Y - 2 * corner;
  if (layer.Sides == ShapeSides::Upper) {
    side({min.X, max.Y}, {1, 0}, {0, -1}, across / 2);
    // Runs from the right towards the middle, which mirrors the tiles of the first half.
    side(max, {-1, 0}, {0, -1}, across / 2);
    return;
  }
  side({min.X + corner, max.Y}, {1, 0}, {0, -1}, across);
  side({max.X - corner, min.Y}, {-1, 0}, {0, 1}, across);
  if (layer.Sides == ShapeSides::TopAndBottom) return;
  side({max.X, max.Y - corner}, {0, -1}, {-1, 0}, up);
  side({min.X, min.Y + corner}, {0, 1}, {1, 0}, up);
}
