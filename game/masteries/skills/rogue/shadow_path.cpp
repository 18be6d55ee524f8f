/*
 * Looks for a landing place behind an enemy and describes the curve that leads there.
 * TryGetSpotBehind takes a direction from FarSide, turns it by each angle from SpotAngles, and
 * returns the first spot that has ground, room and a clear ShadowSpiral. A spiral stores no
 * points, only its centre, first direction, turn, radii and heights, so any point of it can be
 * computed on demand.
 */
#include "game/masteries/skills/rogue/shadow_path.hpp"

#include "engine/math/quaternion.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/enemy_rest.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/masteries/rogue/rogue_skill_nodes.hpp"

namespace {
Vec3 Turned(Vec3 direction, float degrees) { return Quat::AngleAxis(degrees, Vec3::Up) * direction; }
}  // namespace

ShadowSpiral::ShadowSpiral(Vec3 center, Vec3 start, Vec3 spot, Vec3 fallbackDirection)
    : _center(center), _startY(start.Y), _endY(spot.Y) {
  constexpr float AtTheCenter = 0.01f;
  const Vec3 fromStart = Flat(start - center), toSpot = Flat(spot - center);
  _startRadius = ::Length(fromStart);
  _endRadius = ::Length(toSpot);
  // A start within 0.01 of the centre gives no usable direction, so the fallback replaces it. The
  // radius stays as measured.
  _startDirection = Normalized(_startRadius > AtTheCenter ? fromStart : Flat(fallbackDirection));
  _turn = SignedAngle(_startDirection, toSpot, Vec3::Up);
}

Vec3 ShadowSpiral::PointAt(float t, Vec3 displacement) const {
  const float progress = Clamp01(t);
  const Vec3 outwards = Turned(_startDirection, _turn * t) * Lerp(_startRadius, _endRadius, progress);
  Vec3 point = _center + displacement + outwards;
  // The start height ignores the displacement and the end height takes it in full, so the hero
  // leaves from where he stood. From 0 to 1 with the enemy risen by 2, the middle is at 1.5.
  point.Y = Lerp(_startY, _endY + displacement.Y, progress);
  return point;
}

float ShadowSpiral::Length() const {
  // The change of radius plus the arc at the mean radius; height isn't counted. Radii 3 and 1 with
  // a turn of 180 degrees give 2 + 6.28 = 8.28.
  return std::abs(_startRadius - _endRadius) + ToRadians(std::abs(_turn)) * (_startRadius + _endRadius) * 0.5f;
}

bool ShadowSpiral::IsClear(const MasteryTargeting::Body& body, float sampleStep) const {
  constexpr float LeastStep = 0.05f;
  // A length of 8.28 with a step of 0.5 makes 17 pieces. The least step prevents a division by
  // zero, and a curve without length still gets one check.
  const int pieces = std::max(CeilToInt(Length() / std::max(sampleStep, LeastStep)), 1);
  for (int i = 1; i <= pieces; ++i)
    if (!body.IsPathClear(PointAt(float(i - 1) / float(pieces)), PointAt(float(i) / float(pieces)))) return false;
  return true;
}

Vec3 ShadowPath::FarSide(bool hasBack, Vec3 hero, Vec3 enemy, Vec3 enemyForward) {
  const Vec3 past = Flat(enemy - hero);
  // An enemy without a back is passed in a straight line from the hero. If he stands on its very
  // position, that line has no direction, and its backward direction serves instead.
  if (!hasBack && LengthSquared(past) >= 1e-4f) return Normalized(past);
  return -Normalized(Flat(enemyForward));
}

bool ShadowPath::Flies(const AI& enemy) { return bool(enemy.Find<IFlier>()); }

std::vector<float> ShadowPath::SpotAngles(const std::vector<float>& sideAngles, float heroSide) {
  std::vector<float> angles{0};
  for (const float angle : sideAngles) {
    // Side angles 30 and 60 with the hero at -90 give 0, -30, 30, -60, 60.
    const float towardsHero = heroSide < 0 ? -angle : angle;
    angles.push_back(towardsHero);
    angles.push_back(-towardsHero);
  }
  return angles;
}

std::optional<Vec3> ShadowPath::TryGetSpotBehind(Vec3 hero, const AI& enemy, const MasteryTargeting::Body& body,
                                                 const RogueMastery_ShadowStep& node) {
  const Vec3 center = enemy.Tf().Position();
  // Under a flier the ground may lie far below its position, so only the downward search is
  // extended.
  const float below = node.SpotMaxStep + (Flies(enemy) ? MasteryTargeting::MaxHeightGap : 0);
  const Vec3 far = FarSide(enemy.HasBack(), hero, center, enemy.Tf().Forward());
  const float reach = enemy.ControllerRadius() + node.BehindGap;
  for (const float angle : SpotAngles(node.SideAngles, SignedAngle(far, Flat(hero - center), Vec3::Up))) {
    const auto spot = body.TryGetGround(center + Turned(far, angle) * reach, node.SpotMaxStep, below);
    if (!spot || !body.Fits(*spot)) continue;
    // The fallback direction must be the one that Skill_ShadowStep::Dash passes, or the hero could
    // fly a curve that wasn't checked here.
    if (ShadowSpiral(center, hero, *spot, enemy.Tf().Right()).IsClear(body, node.PathSampleStep)) return spot;
  }
  return std::nullopt;
}
