#include "game/mechanics/effects/ground_ring.hpp"

#include <array>

#include "engine/physics/physics.hpp"
#include "engine/render/line_renderer.hpp"
#include "engine/scene/scene.hpp"

REGISTER_TYPE(GroundRing);

namespace {
constexpr Name RingColorIds[] = {"_BaseColor", "_Color"};  // different materials use different names
constexpr float Lift = 0.06f;
constexpr float MaxSegmentLength = 0.25f;
constexpr int MinSegments = 24, MaxSegments = 256;
// A probe covers ground that rises or falls by 45°, and ProbeBelow metres below that.
constexpr float ProbeAboveSlope = 1, ProbeBelow = 2;
constexpr float PartEpsilon = 0.001f;
constexpr float MaxStepUp = 0.6f;

// The height of the highest surface that is at most a step above `from`, or nullopt.
std::optional<float> TopWithinStep(std::span<const CastHit> hits, float from) {
  std::optional<float> best;
  for (const CastHit& hit : hits)
    if (hit.Point.Y <= from + MaxStepUp) best = std::max(best.value_or(hit.Point.Y), hit.Point.Y);
  return best;
}

// The height of the ground at `point`, or `near` if there is none. The ground is the highest surface at most a step
// above `near`, the height of the ground next to it, or above `point`, which is at the height of the ring's centre.
float GroundHeight(Vec3 point, float near, float radius, LayerMask layers) {
  std::array<CastHit, 8> hits;
  const float above = radius * ProbeAboveSlope + 1, length = 2 * radius + 1 + ProbeBelow;
  const int count = Physics::RayAll(point + Vec3::Up * above, -Vec3::Up, length, hits, layers, Triggers::Ignore);
  const std::span found(hits.data(), size_t(count));
  const auto beside = TopWithinStep(found, near), level = TopWithinStep(found, point.Y);
  return beside || level ? std::max(beside.value_or(-Infinity), level.value_or(-Infinity)) : near;
}
}  // namespace

GroundRing& GroundRing::Create(std::string name, Ptr<Material> material, ::Color color, float width) {
  SceneObject& object = Scenes::Active().Create(std::move(name));
  object.Tf().SetRotation(Quat::Look(-Vec3::Up, Vec3::Forward));  // the ribbon faces along z, so it lies flat
  auto& ring = object.Add<GroundRing>();
  auto& line = object.Add<LineRenderer>();
  ring._line = &line;
  line.Style = {.StartWidth = width, .EndWidth = width, .Facing = RibbonFacing::ObjectZ};
  line.SetMaterial(std::move(material));
  line.Shadows = ShadowCasting::Off;
  line.ReceivesShadows = line.LightProbes = line.ReflectionProbes = line.OcclusionCulled = false;
  line.SetPointCount(0);
  ring.Tint(color);
  return ring;
}

int GroundRing::SegmentsFor(float radius) {
  return std::clamp(CeilToInt(2 * Pi * radius / MaxSegmentLength), MinSegments, MaxSegments);
}

Vec3 GroundRing::GroundUnder(Vec3 point, LayerMask groundLayers) {
  constexpr float Reach = 1;  // with this a probe looks three metres down
  return {point.X, GroundHeight(point, point.Y, Reach, groundLayers), point.Z};
}

void GroundRing::Plant(Vec3 center, float radius, LayerMask groundLayers, Vec3 start) {
  constexpr float LeastLength = 0.0001f;
  _segments = SegmentsFor(radius);
  _points.resize(size_t(_segments) + 1);
  const Vec3 ahead = LengthSquared(Flat(start)) > LeastLength ? Normalized(Flat(start)) : Vec3::Forward;
  const Vec3 side = Cross(Vec3::Up, ahead);

  float height = center.Y;
  for (int i = 0; i < _segments; ++i) {
    const float angle = 2 * Pi * float(i) / float(_segments);
    const Vec3 point = center + (ahead * std::cos(angle) + side * std::sin(angle)) * radius;
    height = GroundHeight(point, height, radius, groundLayers);
    _points[size_t(i)] = {point.X, height + Lift, point.Z};
  }
  _points.back() = _points.front();
  _exact = 0;
  ShowFill(1);
}

void GroundRing::ShowFill(float fill) {
  _fill = Clamp01(fill);
  if (!_line || _segments <= 0) return;
  const float end = _fill * float(_segments);
  const int whole = std::min(int(end), _segments);
  const float part = end - float(whole);
  const bool isPartial = part > PartEpsilon;
  const int count = whole + 1 + (isPartial ? 1 : 0);
  if (count <= 1) {
    _line->SetPointCount(0);
    _exact = 0;
    return;
  }
  if (count != int(_line->Points().size())) _line->SetPointCount(size_t(count));
  for (int i = std::min(_exact, whole); i <= whole; ++i) _line->SetPoint(size_t(i), _points[size_t(i)]);
  _exact = whole + 1;
  if (isPartial) _line->SetPoint(size_t(whole) + 1, Lerp(_points[size_t(whole)], _points[size_t(whole) + 1], part));
}

void GroundRing::Move(Vec3 offset) {
  const Vec3 way = Flat(offset);
  if (_segments <= 0 || way == Vec3::Zero) return;
  for (Vec3& point : _points) point += way;
  _exact = 0;
  ShowFill(_fill);
}

Vec3 GroundRing::PointAt(float fill) const {
  if (_segments < 1) return Tf().Position();
  const float end = Clamp01(fill) * float(_segments);
  const int whole = std::min(int(end), _segments - 1);
  return Lerp(_points[size_t(whole)], _points[size_t(whole) + 1], end - float(whole));
}

void GroundRing::Tint(::Color color) {
  _color = color;
  for (Name id : RingColorIds) _tint.Set(id, color);
  if (_line) _line->Override(_tint);
}
