/*
 * Answers queries about the colliders in the world and keeps the pairs that ignore each other. A
 * ray or sweep becomes a Cast and an overlap a Solid; the world takes over pending changes, lists
 * the colliders near it, and each one that the layers and triggers allow is then tested by its own
 * solid. Nearest keeps one hit, while the queries for all hits gather them in Finds and sort them
 * before they are handed out. Penetrate works without the world, on solids made for the call.
 */
#include "engine/physics/physics.hpp"

#include <algorithm>
#include <stdexcept>

#include "engine/physics/world.hpp"

namespace {
// Decides which colliders a query sees. Triggers::Global is resolved in the constructor, so a
// TriggerQueries counts if it exists when the query starts.
struct Wanted {
  LayerMask Layers;
  bool SeesTriggers;
  Wanted(LayerMask layers, Triggers triggers)
      : Layers(layers),
        SeesTriggers(triggers == Triggers::Include || (triggers == Triggers::Global && Physics::QueriesSeeTriggers())) {
  }
  bool Has(const ColliderInWorld& collider) const {
    return Layers.Has(collider.Layer) && (SeesTriggers || !collider.Of.IsTrigger());
  }
};

struct Cast {  // a ray or sweep, cut off where there are no more colliders
  Vec3 From, Direction;
  float Length;
  bool IsVoid;
  Vec3 Reach;  // half the size of what is swept; zero for a ray

  // Changes are taken over before Extent() is read, as a moved collider can enlarge it. The extent
  // grows by the reach because a swept box touches things before its middle gets there: with
  // colliders from X 0 to 10 and a reach of 1, a cast from X -5 along X ends at 16 instead of 15.
  // A zero direction leaves IsVoid true, and so finds nothing.
  Cast(Vec3 from, Vec3 direction, float length, Vec3 reach = {})
      : From(from), Direction(CastDirection(from, direction, length)), Length(length), IsVoid(true), Reach(reach) {
    PhysicsWorld::Get().TakeOverChanges();
    if (Direction == Vec3::Zero) return;
    Bounds extent = PhysicsWorld::Get().Extent();
    Length = Pass({extent.Min - reach, extent.Max + reach}, From, Direction, Length).Leave;
    IsVoid = Length < 0;
  }
  // Yields candidates only: `visit` must still test the collider's solid, and may be called in any
  // order of distance.
  template <class F> void EachNear(const Wanted& wanted, F visit) const {
    if (!IsVoid)
      PhysicsWorld::Get().Along(From, Direction, Length, Reach, [&](ColliderInWorld& collider) {
        if (wanted.Has(collider)) visit(collider);
      });
  }
};

// Converts itself to what the caller collects, so that one list in Finds can fill both CastHits
// and Refs. Both conversions need Collider to be set.
struct Hit {
  const ColliderInWorld* Collider = nullptr;
  SurfaceHit At{};
  operator CastHit() const { return {&Collider->Of, At.Point, At.Normal, At.Distance}; }
  operator Ref<class Collider>() const { return &Collider->Of; }
};

// `hitOf` gets the best distance so far as its limit, so later colliders need to be tested only up
// to there.
template <class F> std::optional<CastHit> Nearest(const Cast& cast, const Wanted& wanted, F hitOf) {
  Hit nearest{.At = {.Distance = cast.Length}};
  cast.EachNear(wanted, [&](const ColliderInWorld& collider) {
    auto hit = hitOf(collider, nearest.At.Distance);
    if (!hit) return;
    // The first hit is taken whatever its distance, since one at exactly cast.Length isn't nearer
    // than the starting value. At equal distances the lower Number wins, so the order in which the
    // world lists colliders doesn't matter: of numbers 7 and 3, both at 5 metres, it is 3.
    const bool isNearer = !nearest.Collider || hit->Distance < nearest.At.Distance ||
                          (hit->Distance == nearest.At.Distance && collider.Number < nearest.Collider->Number);
    if (isNearer) nearest = {&collider, *hit};
  });
  if (!nearest.Collider) return std::nullopt;
  return nearest;
}

// All colliders that are found, in the order in which they were enabled.
class Finds {
 public:
  // All Finds share one list, so a second one made before the first has called MoveTo would empty
  // it. Queries for all hits therefore can't be nested or run on two threads at once.
  Finds() { _all.clear(); }
  void Add(const ColliderInWorld& collider, const SurfaceHit& at = {}) { _all.push_back({&collider, at}); }
  template <class T> int MoveTo(std::vector<T>& to) {
    Sort();
    to.assign(_all.begin(), _all.end());
    return int(to.size());
  }
  template <class T> int MoveTo(std::span<T> to) {
    Sort();
    // Cut after sorting: a span with room for 2 of 5 hits gets the two colliders enabled first,
    // and the result is 2.
    const size_t count = std::min(to.size(), _all.size());
    std::copy_n(_all.begin(), count, to.begin());
    return int(count);
  }

 private:
  static void Sort() {
    std::ranges::sort(_all, {}, [](const Hit& hit) { return hit.Collider->Number; });
  }
  static inline std::vector<Hit> _all;  // static, to reuse its memory
};

template <class To>
int AllOnRay(Vec3 from, Vec3 direction, float length, To&& hits, LayerMask layers, Triggers triggers) {
  const Cast cast(from, direction, length);
  Finds finds;
  // Tests with the direction and length of the cast, not with the parameters, as the cast's length
  // is already cut to the extent of the world.
  cast.EachNear({layers, triggers}, [&](const ColliderInWorld& collider) {
    if (auto hit = RayHit(collider.Now, from, cast.Direction, cast.Length)) finds.Add(collider, *hit);
  });
  return finds.MoveTo(hits);
}

template <class To> int AllOnSweep(const Shape& shape, const Pose& from, Vec3 direction, float length, To&& hits,
                                   LayerMask layers, Triggers triggers) {
  const Solid solid = Solid::Of(shape, from);
  const Bounds box = solid.Box();
  // The cast starts at the middle of the box, which needn't be the position of the pose. A capsule
  // with ends at Y 0 and 2 and radius 0.5 has its middle at Y 1 and a reach of 1.5 along Y.
  const Cast cast(box.Center(), direction, length, box.Extents());
  Finds finds;
  cast.EachNear({layers, triggers}, [&](const ColliderInWorld& collider) {
    // The cheap test of the boxes comes first. An overlap at the start has no point of impact, so
    // the hit gets the solid's position and a normal against the cast: (-1, 0, 0) for a sweep
    // along X.
    if (box.Touches(collider.Box) && Touch(solid, collider.Now))
      finds.Add(collider, {solid.At.Position, -cast.Direction, 0});
    else if (auto hit = SweepHit(solid, cast.Direction, cast.Length, collider.Now))
      finds.Add(collider, *hit);
  });
  return finds.MoveTo(hits);
}

template <class To>
int AllTouched(const Shape& shape, const Pose& at, To&& found, LayerMask layers, Triggers triggers) {
  const Solid solid = Solid::Of(shape, at);
  const Wanted wanted(layers, triggers);
  // There is no Cast here to do this; without it, In() would look for moved colliders in their old
  // places.
  PhysicsWorld::Get().TakeOverChanges();
  Finds finds;
  PhysicsWorld::Get().In(solid.Box(), [&](const ColliderInWorld& collider) {
    if (wanted.Has(collider) && Touch(solid, collider.Now)) finds.Add(collider);
  });
  return finds.MoveTo(found);
}
}  // namespace

void Physics::Step(float seconds) { PhysicsWorld::Get().Step(seconds); }

std::optional<CastHit> Physics::Ray(Vec3 from, Vec3 direction, float length, LayerMask layers, Triggers triggers) {
  const Cast cast(from, direction, length);
  return Nearest(cast, {layers, triggers}, [&](const ColliderInWorld& collider, float nearest) {
    return RayHit(collider.Now, from, cast.Direction, nearest);
  });
}
int Physics::RayAll(Vec3 from, Vec3 direction, float length, std::vector<CastHit>& hits, LayerMask layers,
                    Triggers triggers) {
  return AllOnRay(from, direction, length, hits, layers, triggers);
}
int Physics::RayAll(Vec3 from, Vec3 direction, float length, std::span<CastHit> hits, LayerMask layers,
                    Triggers triggers) {
  return AllOnRay(from, direction, length, hits, layers, triggers);
}

std::optional<CastHit> Physics::Sweep(const Shape& shape, const Pose& from, Vec3 direction, float length,
                                      LayerMask layers, Triggers triggers) {
  const Solid solid = Solid::Of(shape, from);
  const Bounds box = solid.Box();
  const Cast cast(box.Center(), direction, length, box.Extents());
  // The cast from the middle of the box only picks the candidates; distances are measured by
  // sweeping the solid itself.
  return Nearest(cast, {layers, triggers}, [&](const ColliderInWorld& collider, float nearest) {
    return SweepHit(solid, cast.Direction, nearest, collider.Now);
  });
}
int Physics::SweepAll(const Shape& shape, const Pose& from, Vec3 direction, float length, std::vector<CastHit>& hits,
                      LayerMask layers, Triggers triggers) {
  return AllOnSweep(shape, from, direction, length, hits, layers, triggers);
}
int Physics::SweepAll(const Shape& shape, const Pose& from, Vec3 direction, float length, std::span<CastHit> hits,
                      LayerMask layers, Triggers triggers) {
  return AllOnSweep(shape, from, direction, length, hits, layers, triggers);
}

int Physics::Overlap(const Shape& shape, const Pose& at, std::vector<Ref<Collider>>& found, LayerMask layers,
                     Triggers triggers) {
  return AllTouched(shape, at, found, layers, triggers);
}
int Physics::Overlap(const Shape& shape, const Pose& at, std::span<Ref<Collider>> found, LayerMask layers,
                     Triggers triggers) {
  return AllTouched(shape, at, found, layers, triggers);
}
bool Physics::Touches(const Shape& shape, const Pose& at, LayerMask layers, Triggers triggers) {
  // Room for one is enough for a yes or no, though all colliders near the shape are still tested.
  Ref<Collider> first[1];
  return Overlap(shape, at, std::span(first), layers, triggers) > 0;
}

void Physics::IgnorePair(Collider& a, Collider& b, bool ignore) {
  // Leaving when nothing changes also keeps an id from being entered twice.
  if (&a == &b || IsIgnored(a, b) == ignore) return;
  for (auto [one, other] : {std::pair(&a, &b), std::pair(&b, &a)}) {
    if (ignore) {
      // Ids of destroyed colliders stay in the list until the next pair is added. They are ids and
      // not pointers, so they do no harm until then.
      std::erase_if(one->_ignored, [](uint64_t id) { return !Entity::Lives(id); });
      one->_ignored.push_back(other->Id());
    } else
      std::erase(one->_ignored, other->Id());
    one->Reshape();
  }
}
bool Physics::IsIgnored(const Collider& a, const Collider& b) {
  // Looking on one side is enough, since IgnorePair changes both lists together.
  return !a._ignored.empty() && std::ranges::find(a._ignored, b.Id()) != a._ignored.end();
}

std::optional<Penetration> Physics::Penetrate(const Collider& a, const Pose& poseOfA, const Collider& b,
                                              const Pose& poseOfB) {
  if (!IsFinite(poseOfA) || !IsFinite(poseOfB)) throw std::invalid_argument("a collider in a place that is no number");
  // Solids are made anew from each collider's own scale and put in the given poses, so where the
  // colliders are now doesn't matter. A collider whose shape is invalid throws here. Without the
  // :: the name would mean this function itself.
  return ::Penetrate(a.MakeSolid(a.Tf().Scale()).In(poseOfA), b.MakeSolid(b.Tf().Scale()).In(poseOfB));
}
