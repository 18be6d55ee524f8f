#include "engine/physics/gap.hpp"

// The algorithm of Gilbert, Johnson and Keerthi (GJK). All differences between a point of one solid and a point of the
// other form a convex body, the Minkowski difference. Its distance to the origin is the wanted one. It is found with a
// simplex of up to four corners of this body, which comes ever closer to the origin.
namespace {
struct Corner {
  Vec3 Difference, OnA;
  float Share = 0;  // its weight in the point of the simplex that is nearest to the origin
};

class Simplex {
 public:
  bool Has(Vec3 difference) const {
    for (int i = 0; i < _count; ++i)
      if (_corners[i].Difference == difference) return true;
    return false;
  }

  // Adds a corner, then keeps only those that the nearest point needs. Returns false if the origin lies inside.
  bool Add(const Corner& corner) {
    _corners[_count++] = corner;
    switch (_count) {
      case 1: _corners[0].Share = 1; break;
      case 2: Line(); break;
      case 3: Triangle(0, 1, 2); break;
      default: return Tetrahedron();
    }
    DropUnused();
    return true;
  }

  Vec3 Nearest() const {
    Vec3 sum;
    for (int i = 0; i < _count; ++i) sum += _corners[i].Difference * _corners[i].Share;
    if (_count < 3) return sum;
    // The plane of a triangle gives the point more exactly than a sum of far corners.
    Vec3 a = _corners[0].Difference;
    Vec3 normal = Cross(_corners[1].Difference - a, _corners[2].Difference - a);
    float square = LengthSquared(normal);
    return square > 0 ? normal * (Dot(a, normal) / square) : sum;
  }
  Vec3 OnA() const {
    Vec3 sum;
    for (int i = 0; i < _count; ++i) sum += _corners[i].OnA * _corners[i].Share;
    return sum;
  }

 private:
  void Line() {
    Vec3 a = _corners[0].Difference, way = _corners[1].Difference - a;
    float square = LengthSquared(way), share = square > 0 ? Clamp01(-Dot(a, way) / square) : 0;
    _corners[0].Share = 1 - share;
    _corners[1].Share = share;
  }
  void Triangle(int i, int j, int k) {
    auto [a, b, c] = ClosestToOrigin(_corners[i].Difference, _corners[j].Difference, _corners[k].Difference);
    _corners[i].Share = a;
    _corners[j].Share = b;
    _corners[k].Share = c;
  }
  bool Tetrahedron() {
    // The three corners of each face, and the opposite one.
    constexpr int faces[4][4] = {{0, 1, 2, 3}, {0, 1, 3, 2}, {0, 2, 3, 1}, {1, 2, 3, 0}};
    float best = Infinity, shares[4]{};
    for (auto [i, j, k, opposite] : faces) {
      Vec3 a = _corners[i].Difference;
      Vec3 normal = Cross(_corners[j].Difference - a, _corners[k].Difference - a);
      float inside = Dot(normal, _corners[opposite].Difference - a), origin = -Dot(normal, a);
      if (inside * origin > 0) continue;  // the origin is on the inner side; a flat tetrahedron has none
      for (auto& corner : _corners) corner.Share = 0;
      Triangle(i, j, k);
      Vec3 nearest;
      for (auto& corner : _corners) nearest += corner.Difference * corner.Share;
      if (float square = LengthSquared(nearest); square < best) {
        best = square;
        for (int n = 0; n < 4; ++n) shares[n] = _corners[n].Share;
      }
    }
    if (best == Infinity) return false;
    for (int n = 0; n < 4; ++n) _corners[n].Share = shares[n];
    DropUnused();
    return true;
  }
  void DropUnused() {
    int kept = 0;
    for (int i = 0; i < _count; ++i)
      if (_corners[i].Share > 0) _corners[kept++] = _corners[i];
    _count = kept;
  }

  Corner _corners[4];
  int _count = 0;
};
}  // namespace

ClosestOnTriangle ClosestToOrigin(Vec3 a, Vec3 b, Vec3 c) {
  Vec3 ab = b - a, ac = c - a;
  float abA = -Dot(ab, a), acA = -Dot(ac, a);
  if (abA <= 0 && acA <= 0) return {1, 0, 0};
  float abB = -Dot(ab, b), acB = -Dot(ac, b);
  if (abB >= 0 && acB <= abB) return {0, 1, 0};
  float overAB = abA * acB - abB * acA;
  if (overAB <= 0 && abA >= 0 && abB <= 0) {
    float share = abA / (abA - abB);
    return {1 - share, share, 0};
  }
  float abC = -Dot(ab, c), acC = -Dot(ac, c);
  if (acC >= 0 && abC <= acC) return {0, 0, 1};
  float overAC = abC * acA - abA * acC;
  if (overAC <= 0 && acA >= 0 && acC <= 0) {
    float share = acA / (acA - acC);
    return {1 - share, 0, share};
  }
  float overBC = abB * acC - abC * acB;
  if (overBC <= 0 && acB - abB >= 0 && abC - acC >= 0) {
    float share = (acB - abB) / (acB - abB + abC - acC);
    return {0, 1 - share, share};
  }
  float sum = overAB + overAC + overBC;
  return {overBC / sum, overAC / sum, overAB / sum};
}

Gap GapBetween(const Solid& a, const Solid& b, float within) {
  const Vec3 offset = a.At.Position - b.At.Position;
  const float radii = a.Radius + b.Radius;
  auto farthest = [&](Vec3 towards) {
    Vec3 onA = a.Farthest(towards);
    return Corner{onA - b.Farthest(-towards) + offset, onA};
  };
  Simplex simplex;
  Corner first = farthest(offset == Vec3::Zero ? Vec3::Up : -offset);
  simplex.Add(first);
  Vec3 nearest = first.Difference, onA = first.OnA;
  float square = LengthSquared(nearest), sure = 0;  // the origin is at least `sure` away
  for (int i = 0; i < 32; ++i) {
    if (square < 1e-12f) return {-radii, {}, {}};
    Corner next = farthest(-nearest);
    float along = Dot(nearest, next.Difference);
    sure = std::max(sure, along / std::sqrt(square));
    if (sure - radii > within) return {sure - radii, nearest / std::sqrt(square), {}};
    if (square - along <= 1e-5f * square || simplex.Has(next.Difference)) break;
    if (!simplex.Add(next)) return {-radii, {}, {}};
    Vec3 closer = simplex.Nearest();
    float closerSquare = LengthSquared(closer);
    if (closerSquare >= square) break;  // as close as the precision of floats allows
    nearest = closer;
    onA = simplex.OnA();
    square = closerSquare;
  }
  Vec3 normal = nearest / std::sqrt(square);
  return {std::sqrt(square) - radii, normal, a.At.Position + onA - nearest + normal * b.Radius};
}
