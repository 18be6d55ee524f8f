/*
 * Moves agents over the navigation mesh. Once a frame StepAll runs Step on the enabled agents: it
 * reads the next corners of the path, steers the velocity towards them and lets GoTo shift the
 * object along the ground. The path is a Detour corridor in Route, which Now brings up to date if
 * the mesh, the areas or the object's position have changed, so code that needs a current path
 * goes through Now. On a link this stops: the object moves straight to the far end until
 * CompleteLink.
 */
#include "engine/navigation/nav_agent.hpp"

#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourPathCorridor.h>

#include "engine/core/frame_loop.hpp"
#include "engine/data/types.hpp"
#include "engine/navigation/nav_mesh.hpp"
#include "engine/navigation/nav_search.hpp"

REGISTER_TYPE(NavAgent);

namespace {
std::vector<Ref<NavAgent>>& Agents() {
  // Never freed, so the list is still there for agents that are disabled while the program shuts
  // down.
  static auto& all = *new std::vector<Ref<NavAgent>>;
  return all;
}
Vec3 At(const float* position) { return {position[0], position[1], position[2]}; }
}  // namespace

// The polygons from where the agent stands to its destination, brought up to date whenever they are used.
struct NavAgent::Route {
  dtPathCorridor Corridor;
  dtQueryFilter Filter;
  AreaMask Areas{0};
  // OnEnabled and Warp set this to 0 to force a new search for the ground, which relies on the
  // mesh's own version not being 0.
  uint32_t Version = 0;  // of the mesh
  Vec3 Position;         // of the object, when last seen
  bool IsOnMesh = false;

  std::optional<Vec3> Wanted;  // the destination
  bool HasPath = false, EndsShort = false;
  Vec3 Missed;            // the target that couldn't be reached
  uint64_t TryAgain = 0;  // no new search near Missed before this frame: a failing one is slow, as it looks everywhere
  LinkOnPath Link;        // the link that the agent is on

  Route() { Corridor.init(NavSearch::LongestPath); }

  void Update(const NavAgent& agent) {
    auto& mesh = NavMesh::Get();
    auto& query = mesh.Query();
    Vec3 position = agent.Tf().Position();
    const bool isNew = Version != mesh.Version() || Areas != agent.Areas;
    if (!isNew && position == Position) return;
    // Compares the old areas while storing the new ones. The test for version 0 also builds the
    // filter on first use, and so must come before Version is set.
    if (std::exchange(Areas, agent.Areas) != agent.Areas || Version == 0) Filter = NavSearch::Filter(agent.Areas);
    Version = mesh.Version();
    Position = position;
    // Follow is tried only on an unchanged mesh, as the corridor's polygons may be gone from a new
    // one.
    if (isNew || !IsOnMesh || !Follow(query, position)) Place(query, position);
  }

  // Follows the moved object along the ground. Returns false if that doesn't lead to where the object is now.
  bool Follow(dtNavMeshQuery& query, Vec3 position) {
    Corridor.movePosition(&position.X, &query, &Filter);
    Vec3 beside = position - At(Corridor.getPos());
    // The corridor stops at walls and edges. If the object is a metre or more to the side, or 4 m
    // above or below, it was put somewhere else and has to be placed anew.
    return LengthSquared(Flat(beside)) < 1 && std::abs(beside.Y) < 4;
  }

  void Place(dtNavMeshQuery& query, Vec3 position) {
    auto ground = NavSearch::Under(query, position, Filter);
    IsOnMesh = bool(ground);
    HasPath = false;
    if (!IsOnMesh) return;
    Corridor.reset(ground.Polygon, &ground.Position.X);
    // Wanted survives the loss of the ground, so the agent takes up its way again once it is back
    // on the mesh.
    if (Wanted) Plan(query, *Wanted);
  }

  bool Plan(dtNavMeshQuery& query, Vec3 target) {
    auto end = NavSearch::Under(query, target, Filter);
    if (!end) end = NavSearch::Nearest(query, target, {8, 16, 8}, Filter);
    if (!end) return false;
    Wanted = end.Position;
    // While the target stays within the last polygon, moving the end of the corridor saves a
    // search.
    if (HasPath && !EndsShort && end.Polygon == Corridor.getLastPoly())
      return Corridor.moveTargetPosition(&end.Position.X, &query, &Filter);
    // Within 2 m of the missed target the old partial path is kept until the waiting time is over.
    if (HasPath && EndsShort && Time::Frame() < TryAgain && LengthSquared(end.Position - Missed) < 4) return true;
    dtPolyRef path[NavSearch::LongestPath];
    int count = 0;
    query.findPath(Corridor.getFirstPoly(), end.Polygon, Corridor.getPos(), &end.Position.X, &Filter, path, &count,
                   NavSearch::LongestPath);
    HasPath = count > 0;
    EndsShort = HasPath && path[count - 1] != end.Polygon;
    if (EndsShort) {
      Missed = end.Position;
      TryAgain = Time::Frame() + 30;
      // Missed was copied first because this overwrites end.Position with the nearest point that
      // can be reached.
      query.closestPointOnPoly(path[count - 1], &Missed.X, &end.Position.X, nullptr);
    }
    if (HasPath) Corridor.setCorridor(&end.Position.X, path, count);
    return HasPath;
  }

  struct Corners {
    static constexpr int Most = 4;  // including the agent's own position, which isn't returned
    Vec3 Points[Most];
    unsigned char Flags[Most];
    dtPolyRef Polygons[Most];
    int Count = 0;
  };
  Corners Ahead() {
    Corners corners;
    if (HasPath)
      corners.Count = Corridor.findCorners(&corners.Points[0].X, corners.Flags, corners.Polygons, Corners::Most,
                                           &NavMesh::Get().Query(), &Filter);
    return corners;
  }

  // Moves the start of the path to the far side of the link that begins at the first corner.
  bool EnterLink(const Corners& corners) {
    // Afterwards the corridor begins beyond the link, although the object is still before it.
    dtPolyRef ends[2];
    Link = {};
    Link.IsValid = Corridor.moveOverOffmeshConnection(corners.Polygons[0], ends, &Link.Start.X, &Link.End.X,
                                                      &NavMesh::Get().Query());
    return Link.IsValid;
  }
};

NavAgent::NavAgent() : _route(std::make_unique<Route>()) {}
NavAgent::~NavAgent() = default;

void NavAgent::OnEnabled() {
  Agents().push_back(this);
  _route->Version = 0;  // looks for the ground again, even if the agent hasn't moved
}
void NavAgent::OnDisabled() {
  std::erase(Agents(), this);
  // Wanted is kept, so the agent plans its way there again when it is enabled.
  _route->IsOnMesh = _route->HasPath = false;
  _route->Link = {};
  Velocity = {};
}

NavAgent::Route& NavAgent::Now() const {
  // On a link the object is not where the corridor begins, so an update would take it for
  // displaced.
  if (Running() && !_route->Link.IsValid) _route->Update(*this);
  return *_route;
}

bool NavAgent::IsOnMesh() const { return Now().IsOnMesh; }
bool NavAgent::HasPath() const { return Now().HasPath; }

Vec3 NavAgent::SteeringTarget() const {
  Route& route = Now();
  if (route.Link.IsValid) return route.Link.End;
  auto corners = route.Ahead();
  // An agent that moves by steps would walk to and fro over a corner that lies beneath it.
  constexpr float Reached = 0.1f;
  const bool isThere = corners.Count > 1 && Distance(corners.Points[0], At(route.Corridor.getPos())) < Reached;
  // The bool serves as an index: 1 skips a first corner that is closer than 0.1 m.
  if (corners.Count > 0) return corners.Points[isThere];
  return route.HasPath ? At(route.Corridor.getTarget()) : Tf().Position();
}

float NavAgent::RemainingDistance() const {
  Route& route = Now();
  // 0 also means that there is no path, so it doesn't prove arrival without HasPath.
  if (!route.HasPath) return 0;
  Vec3 corners[NavSearch::LongestPath], from = At(route.Corridor.getPos());
  int count = 0;
  NavMesh::Get().Query().findStraightPath(&from.X, route.Corridor.getTarget(), route.Corridor.getPath(),
                                          route.Corridor.getPathCount(), &corners[0].X, nullptr, nullptr, &count,
                                          NavSearch::LongestPath);
  float length = 0;
  // The exchange yields the previous corner and stores this one. The first corner is the start and
  // adds 0; (0, 0, 0), (3, 0, 0), (3, 0, 4) add up to 0 + 3 + 4 = 7.
  for (int i = 0; i < count; ++i) length += Distance(std::exchange(from, corners[i]), corners[i]);
  return length;
}

bool NavAgent::SetDestination(Vec3 target) {
  Route& route = Now();
  return route.IsOnMesh && IsFinite(target) && route.Plan(NavMesh::Get().Query(), target);
}
Vec3 NavAgent::Destination() const { return _route->Wanted.value_or(Tf().Position()); }

void NavAgent::ResetPath() {
  Route& route = Now();
  route.Wanted.reset();
  route.HasPath = false;
  Vec3 start = At(route.Corridor.getPos());
  if (route.IsOnMesh) route.Corridor.reset(route.Corridor.getFirstPoly(), &start.X);
}

// Without ground at the target nothing changes. Otherwise link and destination are dropped, and
// the next call of Now places the agent.
bool NavAgent::Warp(Vec3 to) {
  if (!Running()) return false;
  auto ground = NavSearch::Under(NavMesh::Get().Query(), to, NavSearch::Filter(Areas));
  if (!ground) return false;
  _route->Link = {};
  _route->Wanted.reset();
  Tf().SetPosition(ground.Position);
  _route->Version = 0;
  return true;
}

void NavAgent::GoTo(Vec3 position) {
  Route& route = *_route;
  // The corridor moves first and the object follows to where it ended, which keeps the object on
  // the mesh and makes it slide along walls.
  route.Corridor.movePosition(&position.X, &NavMesh::Get().Query(), &route.Filter);
  Tf().SetPosition(At(route.Corridor.getPos()));
  // Read back from the transform, so that the exact comparison in Update doesn't mistake this move
  // for one from outside.
  route.Position = Tf().Position();
}

void NavAgent::Move(Vec3 offset) {
  if (Now().IsOnMesh && !_route->Link.IsValid && IsFinite(offset)) GoTo(Tf().Position() + offset);
}

LinkOnPath NavAgent::CurrentLink() const { return Now().Link; }

LinkOnPath NavAgent::NextLink() const {
  Route& route = Now();
  if (!route.HasPath) return {};
  auto& mesh = *NavMesh::Get().Query().getAttachedNavMesh();
  const dtPolyRef* path = route.Corridor.getPath();
  // Starts at 1 because Detour needs the polygon before a link to tell which end comes first.
  for (int i = 1; i < route.Corridor.getPathCount(); ++i) {
    const dtMeshTile* tile = nullptr;
    const dtPoly* polygon = nullptr;
    if (dtStatusFailed(mesh.getTileAndPolyByRef(path[i], &tile, &polygon))) break;
    if (polygon->getType() != DT_POLYTYPE_OFFMESH_CONNECTION) continue;
    LinkOnPath way;
    way.IsValid =
        dtStatusSucceed(mesh.getOffMeshConnectionPolyEndPoints(path[i - 1], path[i], &way.Start.X, &way.End.X));
    return way;
  }
  return {};
}

void NavAgent::CompleteLink() {
  if (!_route->Link.IsValid) return;
  Tf().SetPosition(std::exchange(_route->Link, {}).End);
  _route->Position = Tf().Position();
}

void NavAgent::Step(float seconds) {
  Route& route = Now();
  if (route.Link.IsValid) {
    // An agent that doesn't cross links by itself waits here until CompleteLink is called.
    if (!CrossesLinks || IsStopped) return;
    Vec3 position = MoveTowards(Tf().Position(), route.Link.End, Speed * seconds);
    Tf().SetPosition(position);
    if (position == route.Link.End) CompleteLink();
    return;
  }
  if (!route.IsOnMesh || (Speed <= 0 && Velocity == Vec3::Zero)) return;

  const Vec3 position = Tf().Position();
  Vec3 wanted;
  if (auto corners = route.Ahead(); corners.Count > 0 && !IsStopped) {
    Vec3 way = Flat(corners.Points[0] - position);
    const float distance = Length(way);
    const bool isLink = corners.Flags[0] & DT_STRAIGHTPATH_OFFMESH_CONNECTION;
    // The reach grows with the step, so that a fast agent can't jump past the start of the link.
    if (isLink && distance < std::max(0.1f, Speed * seconds) && route.EnterLink(corners)) return;
    // Only the end of the path makes the agent brake; for other corners the distance left counts
    // as infinite.
    float left = corners.Flags[0] & DT_STRAIGHTPATH_END ? distance - StoppingDistance : Infinity;
    // The root is the highest speed from which it can still stop: with acceleration 8 and 1 m
    // left, 4 m/s. The last term prevents overshooting within one step.
    float speed = left <= 0.01f ? 0 : std::min({Speed, std::sqrt(2 * Acceleration * left), left / seconds});
    wanted = Normalized(way) * speed;
  }
  // `wanted` is still zero if the agent is stopped or has no corners, so it slows down here
  // instead of halting at once.
  Velocity = MoveTowards(Velocity, wanted, Acceleration * seconds);
  if (LengthSquared(Velocity) < 1e-6f) {
    Velocity = {};
    return;
  }
  GoTo(position + Velocity * seconds);
  if (AngularSpeed > 0)
    Tf().SetRotation(RotateTowards(Tf().Rotation(), Quat::Look(Flat(Velocity)), AngularSpeed * seconds));
}

void NavAgent::StepAll(float seconds) {
  // Step divides by the seconds, so a frame in which no time passes must not reach it.
  if (seconds <= 0) return;
  for (auto& agent : Agents()) agent->Step(seconds);
}

void NavAgent::Describe(Fields& f) {
  f("speed", Speed);
  f("acceleration", Acceleration);
  f("angularSpeed", AngularSpeed);
  f("stoppingDistance", StoppingDistance);
  f("radius", Radius);
  f("areas", Areas);
  f("crossesLinks", CrossesLinks);
}

static const FrameSystem step{Phase::Animation, -10, [] { NavAgent::StepAll(float(Time::Delta())); }};
