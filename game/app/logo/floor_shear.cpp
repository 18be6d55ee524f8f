#include "game/app/logo/floor_shear.hpp"

#include "engine/data/types.hpp"
#include "game/app/logo/splash_math.hpp"

REGISTER_TYPE(FloorShear);

void FloorShear::SetShift(float shiftAtFeet) {
  if (Splash::Approximately(shiftAtFeet, _shift)) return;
  _shift = shiftAtFeet;
  if (auto graphic = Find<UiGraphic>()) graphic->MarkMesh();
}

float FloorShear::Weight(float u) const {
  if (u < _fade.Y) return Splash::Smooth(InverseLerp(_fade.X, _fade.Y, u));
  if (u > _fade.Z) return 1 - Splash::Smooth(InverseLerp(_fade.Z, _fade.W, u));
  return 1;
}

void FloorShear::BendMesh(UiDrawing& mesh) {
  if (!Running() || mesh.Vertices.size() != 4) return;
  UiVertex low = mesh.Vertices[0], high = low;
  for (auto& vertex : mesh.Vertices) {
    if (vertex.Position.X <= low.Position.X && vertex.Position.Y <= low.Position.Y) low = vertex;
    if (vertex.Position.X >= high.Position.X && vertex.Position.Y >= high.Position.Y) high = vertex;
  }
  mesh.UiMesh::Clear();  // removes the quad, but keeps the picture

  const float top = high.Position.Y, bottom = low.Position.Y;
  const float floor = top - (top - bottom) * _floorTop, feet = top - (top - bottom) * _feet;
  const float slope = floor == feet ? 0 : _shift / (floor - feet);
  for (int column = 0; column <= _columns; ++column) {
    const float u = InverseLerp(0, float(_columns), float(column));
    for (float y : {top, floor, bottom}) {
      const float x = Lerp(low.Position.X, high.Position.X, u) + Weight(u) * slope * std::max(floor - y, 0.f);
      const Vec2 uv{Lerp(low.Uv.X, high.Uv.X, u), Lerp(low.Uv.Y, high.Uv.Y, InverseLerp(bottom, top, y))};
      mesh.Vertices.push_back({{x, y, 0}, uv, low.Tint});
    }
  }
  for (uint32_t b = 0; int(b) < 3 * _columns; b += 3) {
    mesh.AddTriangle(b, b + 3, b + 4);
    mesh.AddTriangle(b, b + 4, b + 1);
    mesh.AddTriangle(b + 1, b + 4, b + 5);
    mesh.AddTriangle(b + 1, b + 5, b + 2);
  }
}

void FloorShear::Describe(Fields& f) {
  f("floorTop", _floorTop);
  f("feet", _feet);
  f("fade", _fade);
  f("columns", _columns);
}
