/*
 * Groups spots scene by scene, by repeatedly merging clusters. Each spot starts as its own
 * cluster, and each pair that could share a circle waits in a priority queue, ordered by the
 * radius of the smallest circle around both. Merging adds a new cluster and its pairs, while pairs
 * of clusters already merged are skipped when they come up. Place then shifts each circle by an
 * amount and in a direction drawn from a hash of its members and the seed. Sorting the input and
 * breaking ties by the first spot make the result independent of the input order.
 */
#include "game/quests/guides/guide_circle_groups.hpp"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <optional>
#include <queue>
#include <tuple>

#include "game/dungeons/logic/hash64.hpp"

namespace {
// Slack for rounding, so that a point on the edge counts as inside. It also decides when three
// points count as lying on one line.
constexpr double Tolerance = 1e-9;

struct Point {
  double X, Z;
};
double Away(Point a, Point b) { return std::sqrt((a.X - b.X) * (a.X - b.X) + (a.Z - b.Z) * (a.Z - b.Z)); }

struct Disc {
  Point Centre;
  double Radius;
  bool Holds(Point point) const { return Away(Centre, point) <= Radius + Tolerance; }
};

// Indices of spots. The spots are sorted by their GUIDs, so comparing indices compares the GUIDs.
using Spots = std::vector<int>;

// Members stay sorted, so the first is the smallest. No two live clusters share a spot, so the
// first also identifies a cluster in ties and in the final order.
struct Cluster {
  Spots Members;
  Disc Circle;            // around the members, shifted off their centre
  bool IsMerged = false;  // another cluster has its spots now
};

// Two clusters that may fit into one circle.
struct Merger {
  // Indices into _clusters. They stay valid because clusters are only added and flagged, not
  // erased, until the queue is empty.
  size_t A, B;
  int FirstOfA, FirstOfB;
  Disc Around;  // the smallest circle around the spots of both
  // With std::greater, the queue yields the smallest radius first. Equal radii are ordered by the
  // first spots, so the order of merging is definite.
  friend bool operator>(const Merger& left, const Merger& right) {
    return std::tie(left.Around.Radius, left.FirstOfA, left.FirstOfB) >
           std::tie(right.Around.Radius, right.FirstOfA, right.FirstOfB);
  }
};

Disc Across(Point a, Point b) {
  const Point middle{(a.X + b.X) / 2, (a.Z + b.Z) / 2};
  return {middle, Away(middle, a)};
}

// Finds the point equally far from all three, working relative to a. For (0, 0), (4, 0) and (0,
// 2), twist is 16, ab2 is 16 and ac2 is 4, which gives the centre (2, 1).
Disc Through(Point a, Point b, Point c) {
  const Point ab{b.X - a.X, b.Z - a.Z}, ac{c.X - a.X, c.Z - a.Z};
  const double twist = 2 * (ab.X * ac.Z - ab.Z * ac.X);
  // The division below would fail or blow up here. The widest circle across two of the points also
  // contains the third, which lies between them.
  if (std::abs(twist) < Tolerance)  // they lie on one line
    return std::ranges::max({Across(a, b), Across(a, c), Across(b, c)}, {}, &Disc::Radius);
  const double ab2 = ab.X * ab.X + ab.Z * ab.Z, ac2 = ac.X * ac.X + ac.Z * ac.Z;
  const Point centre{a.X + (ac.Z * ab2 - ab.Z * ac2) / twist, a.Z + (ab.X * ac2 - ac.X * ab2) / twist};
  return {centre, Away(centre, a)};
}

// Returns the smallest circle around the points. Adds them one by one: a point outside the current circle lies on the
// edge of the next circle.
Disc Enclosing(const std::vector<Point>& points) {
  // Needs at least one point.
  Disc around{points[0], 0};
  for (size_t i = 1; i < points.size(); ++i) {
    if (around.Holds(points[i])) continue;
    // Starts again with this point on the edge. The inner loops do the same for a second and a
    // third point, and three are enough to fix a circle.
    around = {points[i], 0};
    for (size_t j = 0; j < i; ++j) {
      if (around.Holds(points[j])) continue;
      around = Across(points[i], points[j]);
      for (size_t k = 0; k < j; ++k)
        if (!around.Holds(points[k])) around = Through(points[i], points[j], points[k]);
    }
  }
  // Holds accepts points slightly outside, so the radius is finally widened to reach the farthest
  // one.
  for (Point point : points) around.Radius = std::max(around.Radius, Away(around.Centre, point));
  return around;
}

class SceneGrouping {
 public:
  SceneGrouping(std::span<const GuideCircleSpot> spots, const GuideCircleLimits& limits, int64_t seed)
      : _spots(spots), _limits(limits), _seed(seed) {}

  // Merges clusters while two of them fit into one circle, beginning with the two that fit into the smallest.
  void AppendTo(std::vector<GuideCircleGroup>& groups) {
    for (int spot = 0; spot < int(_spots.size()); ++spot) Append({spot}, PlaceOne(spot));
    while (!_mergers.empty()) {
      const Merger best = _mergers.top();
      _mergers.pop();
      // Pairs aren't removed from the queue when one of their clusters is merged. Append has noted
      // new pairs for the merged cluster instead.
      if (_clusters[best.A].IsMerged || _clusters[best.B].IsMerged) continue;
      Spots both = Union(_clusters[best.A].Members, _clusters[best.B].Members);
      const Placing placing = Place(both, best.Around);
      // Only this pair is given up. Both clusters can still merge with others.
      if (!placing.IsGood) continue;
      // Must come before Append, which would otherwise pair the new cluster with its own two
      // parts.
      _clusters[best.A].IsMerged = _clusters[best.B].IsMerged = true;
      Append(std::move(both), placing.Circle);
    }
    // Only now, as the mergers in the queue refer to clusters by index.
    std::erase_if(_clusters, &Cluster::IsMerged);
    std::ranges::sort(_clusters, {}, [](const Cluster& cluster) { return cluster.Members.front(); });
    for (const Cluster& cluster : _clusters) groups.push_back(GroupOf(cluster));
  }

 private:
  struct Placing {
    Disc Circle;
    bool IsGood;  // it isn't too large, and no spot lies at its centre
  };

  static Spots Union(const Spots& a, const Spots& b) {
    Spots both;
    both.reserve(a.size() + b.size());
    std::ranges::merge(a, b, std::back_inserter(both));
    return both;
  }
  Point At(int spot) const { return {_spots[size_t(spot)].X, _spots[size_t(spot)].Z}; }
  double LargestRadius() const { return std::max(_limits.MinRadius, _limits.MaxRadius) + Tolerance; }

  void Append(Spots members, const Disc& circle) {
    const size_t added = _clusters.size();
    _clusters.push_back({std::move(members), circle});
    for (size_t other = 0; other < added; ++other)
      if (!_clusters[other].IsMerged) NoteMerger(other, added);
  }

  void NoteMerger(size_t a, size_t b) {
    // Puts the cluster with the smaller first spot into A, so that ties don't depend on the order
    // in which clusters were added.
    if (_clusters[b].Members.front() < _clusters[a].Members.front()) std::swap(a, b);
    const Spots &ofA = _clusters[a].Members, &ofB = _clusters[b].Members;
    _points.clear();
    for (int spot : Union(ofA, ofB)) _points.push_back(At(spot));
    const Disc around = Enclosing(_points);
    // With a MaxRadius of 50 and a Margin of 5, spots qualify if a circle of radius 45 holds them.
    if (around.Radius + _limits.Margin <= LargestRadius()) _mergers.push({a, b, ofA.front(), ofB.front(), around});
  }

  Disc PlaceOne(int spot) const { return Place({spot}, {At(spot), 0}).Circle; }  // even if it isn't good

  // Returns a circle around the spots, moved off their middle so that none lies at its centre. Tries eight directions,
  // then the same with a slightly larger circle.
  Placing Place(const Spots& members, const Disc& around) const {
    constexpr double GoldenAngle = 2.399963229728653, LeastOffMiddle = 1;
    const uint64_t hash = HashOf(members);
    // The multiplication draws a second number from the same hash, so that the offset doesn't
    // simply follow the direction. Limits of 0.3 and 0.75 with a Unit of 0.5 give 0.525.
    const double offset =
        _limits.MinOffset + (_limits.MaxOffset - _limits.MinOffset) * Hash64::Unit(hash * 0x9E3779B97F4A7C15);
    const double start = Hash64::Unit(hash) * std::numbers::pi * 2;
    std::optional<Disc> first;
    for (int extra = 0; extra <= 1; ++extra) {
      const double radius = std::max(_limits.MinRadius, around.Radius + _limits.Margin + extra);
      // A single spot is exempt, since it needs a circle in any case.
      if (members.size() > 1 && radius > LargestRadius()) break;
      // The shift may use only the room beyond spots and margin. With a Margin of 5 and radius 20
      // around spots that need 12, that is 3, even if the offset asks for 10.5. If the spots need
      // 30, the radius is 35 and no room is left, so only the second pass, with 36, can shift by
      // 1.
      const double shift = std::max(0., std::min(radius - _limits.Margin - around.Radius, offset * radius));
      for (int turn = 0; turn < 8; ++turn) {
        // Steps of the golden angle, about 137.5 degrees, spread the tries around without
        // repeating a direction.
        const double angle = start + turn * GoldenAngle;
        const Point centre{around.Centre.X + shift * std::cos(angle), around.Centre.Z + shift * std::sin(angle)};
        const bool isGood =
            std::ranges::all_of(members, [&](int spot) { return Away(At(spot), centre) >= LeastOffMiddle; });
        if (isGood) return {{centre, radius}, true};
        if (!first) first = Disc{centre, radius};
      }
    }
    // AppendTo drops a merger with such a circle, while PlaceOne uses it all the same.
    return {first.value_or(around), false};
  }

  // Members are sorted, so the same spots give the same hash. Another seed moves the circle.
  uint64_t HashOf(const Spots& members) const {
    uint64_t hash = Hash64::FnvBasis;
    for (int spot : members) hash = Hash64::WithGuid(hash, _spots[size_t(spot)].Id);
    return Hash64::Mix(Hash64::WithNumber(hash, _seed));
  }

  GuideCircleGroup GroupOf(const Cluster& cluster) const {
    const Disc& area = cluster.Circle;
    GuideCircleGroup group{_spots.front().Scene, area.Centre.X, area.Centre.Z, area.Radius, {}};
    for (int spot : cluster.Members) group.Members.push_back(_spots[size_t(spot)].Id);
    return group;
  }

  const std::span<const GuideCircleSpot> _spots;
  const GuideCircleLimits& _limits;
  const int64_t _seed;
  std::vector<Cluster> _clusters;
  std::vector<Point> _points;  // reused by each NoteMerger
  std::priority_queue<Merger, std::vector<Merger>, std::greater<>> _mergers;
};
}  // namespace

std::vector<GuideCircleGroup> GuideCircleGroups::Group(std::vector<GuideCircleSpot> spots,
                                                       const GuideCircleLimits& limits, int64_t seed) {
  // Comparing all the fields makes sure that, of several spots with one Id, the same one survives
  // whatever their order was.
  std::ranges::sort(spots, {}, [](const auto& spot) { return std::tie(spot.Id, spot.Scene, spot.X, spot.Z); });
  const auto doubles = std::ranges::unique(spots, {}, &GuideCircleSpot::Id);
  spots.erase(doubles.begin(), doubles.end());
  // Must be stable: within a scene the spots have to stay sorted by Id, because SceneGrouping
  // compares indices in place of GUIDs.
  std::ranges::stable_sort(spots, {}, &GuideCircleSpot::Scene);

  std::vector<GuideCircleGroup> groups;
  for (auto first = spots.begin(); first != spots.end();) {
    // The search starts at a spot that matches itself, so next is always past first and the loop
    // moves on.
    const auto next = std::find_if(first, spots.end(), [&](const auto& spot) { return spot.Scene != first->Scene; });
    SceneGrouping({first, next}, limits, seed).AppendTo(groups);
    first = next;
  }
  return groups;
}

int GuideCircleGroups::Busiest(std::span<const Entry> circles) {
  int best = -1;
  for (int i = 0; i < int(circles.size()); ++i) {
    const Entry& circle = circles[size_t(i)];
    if (circle.Count <= 0) continue;
    const Entry* before = best < 0 ? nullptr : &circles[size_t(best)];
    // On a full tie the earlier circle stays. Counts 2, 3, 3 at distances 1, 9, 4 give index 2.
    const bool isBetter = !before || circle.Count > before->Count ||
                          (circle.Count == before->Count && circle.Distance < before->Distance);
    if (isBetter) best = i;
  }
  return best;
}
