/*
 * Records where the object was and draws a ribbon through those places. OnLateFrame() first drops
 * points that are too old, then adds or moves the newest, and last checks whether the trail is
 * gone. Points are kept in world space, so moving the object doesn't drag the old ones along.
 */
#include "engine/render/trail_renderer.hpp"

#include "engine/data/types.hpp"
#include "engine/render/scene_items.hpp"

REGISTER_TYPE(TrailRenderer);

void TrailRenderer::OnLateFrame() {
  const double now = Time::Now();
  std::erase_if(_points, [&](const Point& point) { return point.Left + Seconds < now; });
  if (Emitting) {
    Vec3 here = Tf().Position();
    // The last point follows the object until the one before it is at least Step away; then it
    // stays and a new one follows. With Step 0.1 and frames at 0, 0.06 and 0.12, all three are
    // kept.
    if (_points.size() < 2 || Distance(_points[_points.size() - 2].Place, here) >= Step)
      _points.push_back({here, now});
    else
      _points.back() = {here, now};
  }
  _hasShown = _hasShown || _points.size() > 1;
  // While Emitting, the object's own point is always there, so one point counts as gone. _hasShown
  // spares a trail that has only just begun.
  if (_hasShown && DestroysItself && _points.size() < (Emitting ? 2 : 1)) Object().Destroy();
  BoundsChanged();
}

void TrailRenderer::OnDisabled() {
  // Otherwise a ribbon could stretch from the old place to the new one when it is enabled again.
  Clear();
  Renderer::OnDisabled();
}

Bounds TrailRenderer::WorldBounds() const {
  Bounds box = Bounds::Around(Tf().Position(), {});
  for (auto& point : _points) box = box.With(point.Place);
  return box.Grown(std::max(Style.StartWidth, Style.EndWidth) * Style.WidthMultiplier / 2);
}
Bounds TrailRenderer::LocalBounds() const { return Inverse(Tf().ToWorldMatrix()) * WorldBounds(); }

void TrailRenderer::Collect(SceneItems& items) {
  static std::vector<Vec3> points;
  points.clear();
  // The test comes before the decrement, so this visits the last index down to 0, and nothing if
  // there are no points.
  for (size_t i = _points.size(); i--;) points.push_back(_points[i].Place);  // the ribbon starts at the object
  if (points.size() > 1) AddRibbon(items, *this, points, Style, false);
}

void TrailRenderer::Describe(Fields& f) {
  Renderer::Describe(f);
  f("style", Style);
  f("seconds", Seconds);
  f("step", Step);
  f("emitting", Emitting);
  f("destroysItself", DestroysItself);
}
