#include "engine/physics/walk.hpp"

#include "engine/physics/gap.hpp"
#include "engine/physics/physics.hpp"
#include "engine/physics/world.hpp"

namespace {
constexpr Vec3 Downwards{0, -1, 0};
constexpr float Shortest = 1e-6f;  // metres; Slide ignores shorter moves
}  // namespace

Walk::Walk(const ColliderInWorld& who, const Body& body, Vec3 displacement)
    : _who(who), _body(body), _displacement(displacement), _capsule(who.Now) {
  const Vec3 origin = who.Now.At.Position;
  _capsule.At.Position = {};
  _obstacles.clear();
  _contacts.clear();
  const float reach = Length(displacement) + 4 * body.Gap;
  Bounds around = who.Box.Grown(reach);
  around.Min.Y -= body.StepOffset;
  around.Max.Y += body.StepOffset;
  const Transform& self = who.Of.Tf();
  PhysicsWorld::Get().In(around, [&](const ColliderInWorld& other) {
    if (&other == &who || other.Of.IsTrigger() || !who.MayMeet(other) || other.Of.Tf().IsUnder(self)) return;
    if (other.Now.IsConvex()) {
      Solid near = other.Now;
      near.At.Position -= origin;
      _obstacles.push_back({near, near.Box(), &other, {}});
    } else
      VisitTriangles(other.Now, around, origin, [&](const Solid& triangle) {
        _obstacles.push_back({triangle, triangle.Box(), &other, Front(triangle)});
      });
  });
}

Walk::Hit Walk::Sweep(Vec3 direction, float length) const {
  Hit nearest;
  nearest.Distance = length;
  const Bounds box = _capsule.Box();
  const Bounds swept = box.With({box.Min + direction * length, box.Max + direction * length});
  for (const Obstacle& obstacle : _obstacles) {
    if (!swept.Touches(obstacle.Box) || !obstacle.Stops(direction)) continue;
    if (_isGivingWay && obstacle.Of->IsController) continue;
    if (auto hit = BlockingHit(_capsule, direction, nearest.Distance, obstacle.Is)) nearest = {*hit, &obstacle};
  }
  return nearest;
}

// How far the capsule may go and still keep the gap to what it would hit.
float Walk::FreeBefore(const Hit& hit, Vec3 direction, float length) const {
  if (!hit) return length;
  const float closing = std::max(-Dot(hit.Normal, direction), 0.01f);
  return std::clamp(hit.Distance - _body.Gap / closing, 0.f, length);
}

// Whether the walker can stand there. At an edge the normal says nothing about that, so the ground behind the edge is
// checked.
bool Walk::IsFloor(const Hit& hit) const {
  if (hit.Normal.Y >= _body.LowestFloor) return true;
  if (hit.Normal.Y <= 0.01f) return false;
  const Vec3 behind = hit.Point - Normalized(Flat(hit.Normal)) * 0.01f + Vec3::Up * 0.02f;
  for (const Obstacle& obstacle : _obstacles)
    if (obstacle.Of == hit.With->Of)
      if (auto ground = RayHit(obstacle.Is, behind, Downwards, 0.04f); ground && ground->Normal.Y >= _body.LowestFloor)
        return true;
  return false;
}

// A walker that has slid down a bank, to something that stops it, climbs the bank again if it isn't high.
bool Walk::IsWayOut(const Hit& hit) const {
  return hit.Normal.Y > 0.1f && _who.Box.Min.Y + _capsule.At.Position.Y < _who.ClimbsTo;
}

void Walk::Meet(const Hit& hit, Vec3 direction, float length, MoveFlags where) {
  _met = _met | where;
  _contacts.push_back({hit, direction, length});
}

void Walk::ListContacts(std::vector<Contact>& all) const {
  all.clear();
  for (auto& [at, direction, length] : _contacts)
    all.push_back({&at.With->Of->Of, _who.Now.At.Position + at.Point, at.Normal, direction, length});
}

// A walker deep inside a thing doesn't leave it downwards: the thing may be a rock that is sunk in the land.
std::optional<Penetration> Walk::WayOutOf(const Solid& thing) const {
  constexpr float MostlyDown = -0.5f;
  const auto shortest = Penetrate(_capsule, thing);
  if (!shortest || shortest->Direction.Y > MostlyDown || shortest->Depth <= _capsule.Radius) return shortest;
  const Bounds box = thing.Box();
  const Penetration above{Vec3::Up, box.Max.Y - _capsule.Box().Min.Y};
  const float tall = 2 * (box.Max.Y - box.Min.Y);  // so that the shortest way out is usually sideways
  const Solid pole = Solid::Round(_capsule.At, tall, _capsule.Radius);
  const auto aside = Penetrate(pole, thing);
  return aside && aside->Depth < above.Depth ? aside : above;
}

void Walk::PushOut() {
  for (int i = 0; i < 4; ++i) {
    float least = _body.Gap / 2;
    Vec3 out;
    const Bounds box = _capsule.Box().Grown(least);
    for (const Obstacle& obstacle : _obstacles) {
      if (!box.Touches(obstacle.Box)) continue;
      Gap gap = GapBetween(_capsule, obstacle.Is, least);
      if (gap.Distance >= least) continue;
      if (obstacle.Is.Is == Solid::Kind::Triangle) {
        // A capsule that is partly through a surface goes back to the front, unless its whole middle line is behind it.
        const float middle = Dot(_capsule.At.Position - obstacle.Is.At.Position, obstacle.Front);
        const float reach = std::abs(Dot(_capsule.Axes[1], obstacle.Front));
        if (middle + reach <= 0) continue;
        if (gap.IsDeep() || Dot(gap.Normal, obstacle.Front) < 0) {
          gap.Normal = obstacle.Front;
          gap.Distance = middle - reach - _capsule.Radius;
        }
      } else if (gap.IsDeep()) {
        auto depth = WayOutOf(obstacle.Is);
        if (!depth) continue;
        gap.Normal = depth->Direction;
        gap.Distance = -depth->Depth;
      }
      if (gap.Distance >= least) continue;
      least = gap.Distance;
      out = gap.Normal * (_body.Gap - gap.Distance);
    }
    if (out == Vec3::Zero) return;
    GiveWay(out);
  }
}

// Moves the walker out of a thing, but not into others, since it could come out on their far side: a walker that is
// hemmed in stays. Other walkers don't stop it, since a crowd would then lift it onto their heads. They give way in
// turn.
void Walk::GiveWay(Vec3 out) {
  const size_t contacts = _contacts.size();
  const MoveFlags met = _met;
  _isGivingWay = true;
  Slide(out, false);
  _isGivingWay = false;
  _contacts.resize(contacts);
  _met = met;
}

void Walk::Go() {
  const Vec3 way = _displacement;
  if (way.Y > 0) Up(way.Y);
  if (Vec3 level = Flat(way); level != Vec3::Zero) Sideways(level);
  if (way.Y < 0) Down(-way.Y);
}

void Walk::Up(float height) {
  const Hit ceiling = Sweep(Vec3::Up, height + 2 * _body.Gap);
  const float free = FreeBefore(ceiling, Vec3::Up, height);
  _capsule.At.Position.Y += free;
  if (free < height) Meet(ceiling, Vec3::Up, height, MoveFlags::Above);
}

void Walk::Down(float height) {
  const Hit ground = Sweep(Downwards, height + 2 * _body.Gap);
  const float free = FreeBefore(ground, Downwards, height);
  _capsule.At.Position.Y -= free;
  if (free >= height) return;
  Meet(ground, Downwards, height, MoveFlags::Below);
  if (IsFloor(ground)) return;
  const Vec3 before = _capsule.At.Position;
  Slide(ProjectOnPlane(Downwards * (height - free), ground.Normal), false);
  _isWedged = before.Y - _capsule.At.Position.Y < 0.1f * (height - free);
}

void Walk::Sideways(Vec3 way) {
  const Vec3 from = _capsule.At.Position;
  if (!Slide(way, true) || _body.StepOffset <= 0) return;
  // A walker that moves only a little in a frame might never get onto the step that stops it.
  const float length = Length(way), least = 3 * _body.Gap;
  if (!StepOver(from, way, length < least) && length < least) StepOver(from, way * (least / length), true);
}

// Moves the capsule and slides along what is in the way. A horizontal move (`isLevel`) climbs slopes without
// losing horizontal length, and treats whatever is too steep to stand on as a wall. Returns whether there was a wall.
bool Walk::Slide(Vec3 way, bool isLevel) {
  Vec3 rest = way, walls[4];
  int known = 0;
  for (int i = 0; i < 4; ++i) {
    const float length = Length(rest);
    if (length < Shortest) break;
    const Vec3 direction = rest / length;
    const Hit hit = Sweep(direction, length + 2 * _body.Gap);
    const float free = FreeBefore(hit, direction, length);
    if (free >= length) {
      _capsule.At.Position += rest;
      break;
    }
    _capsule.At.Position += direction * free;
    rest = direction * (length - free);
    const bool isGround = hit.Normal.Y >= _body.LowestFloor;
    Meet(hit, direction, length, isGround ? MoveFlags::Below : MoveFlags::Sides);
    if (isLevel && isGround) {
      rest = Flat(rest);
      rest.Y = -Dot(rest, hit.Normal) / hit.Normal.Y;
      continue;
    }
    const Vec3 wall = isLevel ? Normalized(Flat(hit.Normal)) : hit.Normal;
    rest = isLevel ? Flat(rest) : rest;
    rest -= wall * Dot(rest, wall);
    for (int j = 0; j < known; ++j)
      if (Dot(rest, walls[j]) < 0) rest = ProjectOn(rest, Cross(wall, walls[j]));  // along the corner of both
    if (Dot(rest, way) <= 0) rest = {};
    walls[known++] = wall;
  }
  return known > 0;
}

// Tries the same move a step higher. If that doesn't help, it changes nothing and returns false.
bool Walk::StepOver(Vec3 from, Vec3 way, bool mustClimb) {
  const Vec3 reached = _capsule.At.Position;
  const size_t contacts = _contacts.size();
  const MoveFlags met = _met;
  const float feet = from.Y - _capsule.Axes[1].Y - _capsule.Radius - _body.Gap;
  _capsule.At.Position = from;

  const float height = FreeBefore(Sweep(Vec3::Up, _body.StepOffset + 2 * _body.Gap), Vec3::Up, _body.StepOffset);
  _capsule.At.Position.Y += height;
  Slide(way, true);
  const Hit ground = Sweep(Downwards, height + 2 * _body.Gap);
  _capsule.At.Position.Y -= FreeBefore(ground, Downwards, height);
  _contacts.resize(contacts);
  _met = met;

  const float climbed = ground ? ground.Point.Y - feet : 0;
  const bool isStep = climbed <= _body.StepOffset + 1e-3f && (!ground || IsFloor(ground));
  const bool isFurther = Dot(_capsule.At.Position - reached, way) > 1e-4f * Length(way);
  if ((isStep || (ground && IsWayOut(ground))) && isFurther && (climbed > _body.Gap || !mustClimb)) return true;
  _capsule.At.Position = reached;
  return false;
}

bool Walk::FindGround() {
  // At an edge the gap is measured diagonally, so the ground is farther away straight down.
  const Hit ground = Sweep(Downwards, 10 * _body.Gap);
  return _isWedged || (ground && FreeBefore(ground, Downwards, 1) <= _body.Gap && IsFloor(ground));
}
