/*
 * Remembers where a blade was during the last moments and draws the swept area as a strip of
 * triangles. OnLateFrame drops edges that are too old and adds new ones while the trail emits;
 * Collect joins each edge to the one before it. Both the drawing and FindVertex rely on _edges
 * running from oldest to newest. Edges age by their own time, so a stopped trail fades without
 * further help.
 */
#include "game/combat/weapons/effects/swing_trail.hpp"

#include "engine/data/types.hpp"
#include "engine/render/scene_items.hpp"

REGISTER_TYPE(SwingTrail);

namespace {
constexpr float DegreesPerPiece = 8;
}

void SwingTrail::Describe(Fields& f) {
  Renderer::Describe(f);
  f("base", _base, Fill::Required);
  f("tip", _tip, Fill::Required);
  f("color", _color);
  f("seconds", _seconds);
}

void SwingTrail::OnLateFrame() {
  // After emitting stops, the edges left over must still age, so this returns early only when none
  // remain.
  if (_edges.empty() && !IsEmitting()) return;
  const double now = Time::Now();
  std::erase_if(_edges, [&](const Edge& edge) { return edge.Time + _seconds < now; });
  // While time stands still, edges would pile up with one and the same time.
  if (IsEmitting() && Time::Delta() > 0) AddEdgesTo({_base->Position(), _tip->Position(), now});
  BoundsChanged();
}

// Adds the blade's present edge, and some in between: a blade turns far in one frame, and the trail must look round at
// any frame rate.
void SwingTrail::AddEdgesTo(const Edge& now) {
  if (!_edges.empty()) {
    const Edge last = _edges.back();
    const Vec3 from = last.Tip - last.Base, to = now.Tip - now.Base;
    const Quat turn = Quat::FromTo(from, to);
    // A turn of 20 degrees makes 3 pieces, so 2 edges go in between. Up to 8 degrees, none do.
    const int pieces = CeilToInt(Angle(from, to) / DegreesPerPiece);
    for (int i = 1; i < pieces; ++i) {
      const float t = float(i) / float(pieces);
      const Vec3 base = Lerp(last.Base, now.Base, t);
      // Turns the old blade instead of blending the two tips in a straight line, which would
      // shorten it halfway.
      _edges.push_back({base, base + Slerp(Quat::Identity, turn, t) * from, std::lerp(last.Time, now.Time, double(t))});
    }
  }
  _edges.push_back(now);
}

void SwingTrail::OnDisabled() {
  // Otherwise a trail that is soon enabled again would be joined to the place where it was
  // disabled.
  _edges.clear();
  Renderer::OnDisabled();
}

std::optional<Vec3> SwingTrail::FindVertex(FunctionRef<bool(Vec3)> wanted) const {
  for (size_t i = _edges.size(); i--;)
    for (Vec3 vertex : {_edges[i].Base, _edges[i].Tip})
      if (wanted(vertex)) return vertex;
  return std::nullopt;
}

Bounds SwingTrail::WorldBounds() const {
  // Starts from the object's position, so that a trail without edges has bounds too.
  Bounds box = Bounds::Around(Tf().Position(), {});
  for (const Edge& edge : _edges) box = box.With(edge.Base).With(edge.Tip);
  return box;
}

Bounds SwingTrail::LocalBounds() const { return Inverse(Tf().ToWorldMatrix()) * WorldBounds(); }

void SwingTrail::Collect(SceneItems& items) {
  if (_edges.size() < 2) return;
  SceneItems::Stream stream(items, *this);
  uint32_t lastBase = 0, lastTip = 0;
  for (const Edge& edge : _edges) {
    // With the default 0.16 seconds, an edge 0.08 seconds old has age 0.5: its base has moved a
    // quarter of the way to the tip, and the tip has lost half its alpha.
    const float age = Clamp01(float(Time::Now() - edge.Time) / _seconds);
    const Color clear{_color.R, _color.G, _color.B, 0};  // the trail is brightest at the tip, and narrows as it fades
    const uint32_t base = stream.Add({Lerp(edge.Base, edge.Tip, age * age), {age, 0.5f}, clear, {}});
    const uint32_t tip = stream.Add({edge.Tip, {age, 0.5f}, Lerp(_color, clear, age), {}});
    if (&edge != &_edges.front()) {
      stream.AddTriangle(lastBase, lastTip, tip);
      stream.AddTriangle(lastBase, tip, base);
    }
    lastBase = base;
    lastTip = tip;
  }
}
