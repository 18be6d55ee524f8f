/*
 * Turns a list of points into a strip of triangles with two vertices at each point, and adds it to
 * the scene's items. Collect brings the points into world space if they move with the object, and
 * AddRibbon builds the strip there. The bounds are derived from the same points, so the setters
 * report each change through BoundsChanged.
 */
#include "engine/render/line_renderer.hpp"

#include "engine/data/types.hpp"
#include "engine/render/scene_items.hpp"

REGISTER_TYPE(LineRenderer);

void RibbonStyle::Describe(Fields& f) {
  f("startWidth", StartWidth);
  f("endWidth", EndWidth);
  f("widthMultiplier", WidthMultiplier);
  f("startColor", StartColor);
  f("endColor", EndColor);
  f("textureScale", TextureScale);
  f("roundEnds", RoundEnds);
  f("facing", Facing);
}

void AddRibbon(SceneItems& items, const Renderer& from, std::span<const Vec3> points, const RibbonStyle& style,
               bool loop) {
  const size_t count = points.size(), last = count - 1;
  if (count < 2) return;
  float length = 0;
  for (size_t i = 1; i < count; ++i) length += Distance(points[i - 1], points[i]);
  if (loop) length += Distance(points[last], points[0]);
  // The length is the divisor for each point's share of the way, so points that all lie in one
  // place must stop here.
  if (length <= 0) return;

  SceneItems::Stream stream(items, from);
  const Vec3 across = from.Tf().Forward();
  auto sideAt = [&](size_t i) {
    // Inside the line, the direction runs from the neighbour before to the one after, so the side
    // splits the corner between both pieces. An open end stands in for its missing neighbour; a
    // loop wraps around.
    Vec3 before = points[i == 0 ? (loop ? last : 0) : i - 1], after = points[i == last ? (loop ? 0 : last) : i + 1];
    Vec3 broad = style.Facing == RibbonFacing::View ? points[i] - items.Eye() : across;
    return Normalized(Cross(broad, after - before));
  };
  auto vertex = [&](Vec3 place, float share, float v) {
    return stream.Add({place, Vec2{share, v} * style.TextureScale, Lerp(style.StartColor, style.EndColor, share), {}});
  };
  auto halfWidth = [&](float share) {
    return Lerp(style.StartWidth, style.EndWidth, share) * style.WidthMultiplier / 2;
  };
  // A fan around the end point, from one edge of the band to the other. With RoundEnds = 2 the
  // angles are 0 and 90 degrees: first the tip, then the far edge.
  auto cap = [&](size_t i, size_t next, float share) {  // half a disc beyond the end
    Vec3 side = sideAt(i) * halfWidth(share), out = Normalized(points[i] - points[next]) * halfWidth(share);
    uint32_t middle = vertex(points[i], share, 0.5f), before = vertex(points[i] - side, share, 0);
    for (int k = 1; k <= style.RoundEnds; ++k) {
      float angle = (float(k) / float(style.RoundEnds) - 0.5f) * Pi;
      uint32_t now =
          vertex(points[i] + side * std::sin(angle) + out * std::cos(angle), share, 0.5f + 0.5f * std::sin(angle));
      stream.AddTriangle(middle, before, now);
      before = now;
    }
  };

  float way = 0;
  uint32_t before = 0;
  // A loop takes one step more, which adds the first point again with share 1. If it reused the
  // first vertices, the picture and colours would run back to share 0 within the last piece.
  for (size_t k = 0; k < count + (loop ? 1 : 0); ++k) {
    size_t i = k % count;
    if (k > 0) way += Distance(points[k - 1], points[i]);
    float share = way / length;
    Vec3 side = sideAt(i) * halfWidth(share);
    uint32_t now = vertex(points[i] - side, share, 0);
    // The triangles reach this vertex as now + 1, so the pair must be added directly one after the
    // other.
    vertex(points[i] + side, share, 1);
    if (k > 0) {
      stream.AddTriangle(before, before + 1, now + 1);
      stream.AddTriangle(before, now + 1, now);
    }
    before = now;
  }
  if (!loop && style.RoundEnds > 0) {
    cap(0, 1, 0);
    cap(last, last - 1, 1);
  }
}

void LineRenderer::SetPoints(std::vector<Vec3> points) {
  _points = std::move(points);
  BoundsChanged();
}
void LineRenderer::SetPoint(size_t index, Vec3 point) {
  if (index >= _points.size()) _points.resize(index + 1);
  _points[index] = point;
  BoundsChanged();
}
void LineRenderer::SetPointCount(size_t count) {
  _points.resize(count);
  BoundsChanged();
}
void LineRenderer::SetInWorld(bool inWorld) {
  _inWorld = inWorld;
  BoundsChanged();
}

static Bounds Around(std::span<const Vec3> points, const RibbonStyle& style) {
  if (points.empty()) return {};
  Bounds box = Bounds::Nothing();
  for (Vec3 point : points) box = box.With(point);
  // The band may turn any way around its points, so the box grows on all sides by half the greater
  // width: widths 0.1 and 0.3 with multiplier 2 give 0.3.
  return box.Grown(std::max(style.StartWidth, style.EndWidth) * style.WidthMultiplier / 2);
}
Bounds LineRenderer::LocalBounds() const {
  Bounds box = Around(_points, Style);
  return _inWorld ? Inverse(Tf().ToWorldMatrix()) * box : box;
}
Bounds LineRenderer::WorldBounds() const { return _inWorld ? Around(_points, Style) : Renderer::WorldBounds(); }

void LineRenderer::Collect(SceneItems& items) {
  if (_inWorld) {
    AddRibbon(items, *this, _points, Style, Loop);
    return;
  }
  // Shared by the line renderers to keep its memory between calls, so these calls must come one
  // after another.
  static std::vector<Vec3> points;
  points.clear();
  for (Vec3 point : _points) points.push_back(Tf().ToWorld(point));
  AddRibbon(items, *this, points, Style, Loop);
}

void LineRenderer::Describe(Fields& f) {
  Renderer::Describe(f);
  f("style", Style);
  f("loop", Loop);
  f("points", _points);
  f("inWorld", _inWorld);
}
