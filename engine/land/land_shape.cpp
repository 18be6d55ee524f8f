#include "engine/land/land_shape.hpp"

#include "engine/data/fields.hpp"

namespace {
struct OnPiece {
  float Share, SquaredDistance;
};

// Uses plain floats for speed: this is called for dozens of pieces at each vertex of the land.
OnPiece NearestOnPiece(float fromX, float fromZ, float toX, float toZ, Vec2 at) {
  const float wayX = toX - fromX, wayZ = toZ - fromZ, x = at.X - fromX, z = at.Y - fromZ;
  const float length = wayX * wayX + wayZ * wayZ;
  const float share = length > 0 ? Clamp01((x * wayX + z * wayZ) / length) : 0;
  const float offX = x - wayX * share, offZ = z - wayZ * share;
  return {share, offX * offX + offZ * offZ};
}
}  // namespace

bool IsInside(std::span<const Vec2> corners, Vec2 at) {
  bool isInside = false;
  const Vec2* from = &corners.back();
  for (const Vec2 *to = corners.data(), *end = to + corners.size(); to != end; from = to++) {
    if ((from->Y > at.Y) == (to->Y > at.Y)) continue;
    if (at.X < from->X + (to->X - from->X) * (at.Y - from->Y) / (to->Y - from->Y)) isInside = !isInside;
  }
  return isInside;
}

Rect BoxAround(std::span<const Vec2> points) {
  Rect box{{Infinity, Infinity}, {-Infinity, -Infinity}};
  for (Vec2 point : points) {
    box.Min = {std::min(box.Min.X, point.X), std::min(box.Min.Y, point.Y)};
    box.Max = {std::max(box.Max.X, point.X), std::max(box.Max.Y, point.Y)};
  }
  return box;
}

LandShape::Nearest LandShape::At(Vec2 at) const {
  OnPiece best{0, Infinity};
  if (!Around.empty()) {
    const Vec2 *from = &Around.back(), *bestFrom = from, *bestTo = from;
    for (const Vec2 *to = Around.data(), *end = to + Around.size(); to != end; from = to++) {
      const OnPiece piece = NearestOnPiece(from->X, from->Y, to->X, to->Y, at);
      if (piece.SquaredDistance >= best.SquaredDistance) continue;
      best = piece;
      bestFrom = from;
      bestTo = to;
    }
    const float distance = std::sqrt(best.SquaredDistance);
    return {(IsInside(Around, at) ? -distance : distance) - Width / 2, Height, Lerp(*bestFrom, *bestTo, best.Share)};
  }
  if (Line.empty()) return {};
  const Vec3 *from = Line.data(), *bestFrom = from, *bestTo = from;
  for (const Vec3 *to = from, *end = to + Line.size(); to != end; from = to++) {
    const OnPiece piece = NearestOnPiece(from->X, from->Z, to->X, to->Z, at);
    if (piece.SquaredDistance >= best.SquaredDistance) continue;
    best = piece;
    bestFrom = from;
    bestTo = to;
  }
  const Vec3 point = Lerp(*bestFrom, *bestTo, best.Share);
  return {std::sqrt(best.SquaredDistance) - Width / 2, point.Y, FromAbove(point)};
}

Rect LandShape::Box() const {
  std::vector<Vec2> points = Around;
  for (Vec3 point : Line) points.push_back(FromAbove(point));
  return BoxAround(points);
}

void LandShape::RoundCorners() {
  if (Line.size() < 3) return;
  constexpr float Cut = 0.25f;  // of each of the two pieces that meet in a corner
  std::vector<Vec3> rounded{Line.front()};
  for (size_t i = 1; i + 1 < Line.size(); ++i) {
    rounded.push_back(Lerp(Line[i], Line[i - 1], Cut));
    rounded.push_back(Lerp(Line[i], Line[i + 1], Cut));
  }
  rounded.push_back(Line.back());
  Line = std::move(rounded);
}

void LandShape::Describe(Fields& f) {
  f("kind", Kind);
  f("line", Line);
  f("around", Around);
  f("height", Height);
  f("width", Width);
  f("bank", Bank);
  f("rough", Rough);
  f("ragged", Ragged);
  f("cover", Cover);
  f("track", Track);
  f("verge", Verge);
}
