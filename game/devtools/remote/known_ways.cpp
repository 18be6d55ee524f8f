/*
 * Keeps a net of places and two-way links, and leads the hero along it. ReadTheMap fills it from
 * the roads and floors of the land when Note finds it empty, and Note adds the ways that he really
 * walks. Towards has PlanTo compute the shortest ways to the place nearest to the goal and returns
 * a point a little ahead; Mistrust lengthens a link on which he is stuck. _next holds the plan,
 * for each place the next one towards _end, and is emptied whenever a place is added or a length
 * changes.
 */
#include "game/devtools/remote/known_ways.hpp"

#include <queue>

#include "engine/land/land.hpp"
#include "engine/navigation/nav.hpp"
#include "game/devtools/remote/slow_frames.hpp"
#include "game/devtools/remote/stage_way.hpp"

namespace {
constexpr float SameLevel = 2, SurelyLoaded = 20;

bool AreOfOneLevel(Vec3 one, Vec3 other) { return std::abs(one.Y - other.Y) < SameLevel; }

bool IsInSight(Vec3 from, Vec3 place) {
  return Length(place - from) < SurelyLoaded && AreOfOneLevel(from, place) && !Nav::BlockedAt(from, place);
}

Vec3 MiddleOf(const LandShape& floor) {
  if (!floor.Line.empty()) return floor.Line[floor.Line.size() / 2];
  Vec2 sum;
  for (const Vec2 corner : floor.Around) sum += corner;
  const Vec2 middle = sum / float(floor.Around.size());
  return {middle.X, floor.Height, middle.Y};
}
}  // namespace

size_t KnownWays::AddPlace(Vec3 point) {
  _places.push_back({point, {}});
  _next.clear();  // has an entry for each place
  return _places.size() - 1;
}

size_t KnownWays::Nearest(Vec3 point) const {
  const auto nearest = std::ranges::min_element(_places, {}, [&](auto& place) { return Length(place.Point - point); });
  return nearest == _places.end() ? None : size_t(nearest - _places.begin());
}

KnownWays::Link* KnownWays::FindLink(size_t from, size_t to) {
  auto& links = _places[from].Links;
  const auto link = std::ranges::find(links, to, &Link::To);
  return link == links.end() ? nullptr : &*link;
}

void KnownWays::Connect(size_t one, size_t other, float length) {
  if (one == other) return;
  for (auto [from, to] : {std::pair(one, other), std::pair(other, one)}) {
    Link* known = FindLink(from, to);
    // An unchanged length keeps the plan, so walking a known way costs no new search. One
    // direction suffices for the check, as both are always written together.
    if (known && known->Length == length) return;
    if (known)
      known->Length = length;
    else
      _places[from].Links.push_back({to, length});
  }
  _next.clear();
}

// Converts the roads of the land into chains of places, and connects roads that meet or lead to the same open place.
void KnownWays::ReadTheMap() {
  const auto land = Land::Current();
  if (!land) return;
  std::vector<std::pair<const LandShape*, size_t>> floors;
  for (const auto& square : land->Squares())
    for (const LandShape& shape : square->Shapes) {
      if (shape.Kind != ShapeKind::Road && shape.Kind != ShapeKind::Floor) continue;
      if (shape.Line.size() < 2) {
        floors.emplace_back(&shape, AddPlace(MiddleOf(shape)));
        continue;
      }
      size_t last = AddPlace(shape.Line[0]);
      for (size_t i = 1; i < shape.Line.size(); ++i) {
        const Vec3 from = shape.Line[i - 1], way = shape.Line[i] - from;
        // Rounds up so that no step is longer than Metres: a stretch of 2.5 times that length
        // becomes 3 steps. The minimum of one covers two equal points.
        const int steps = std::max(1, int(std::ceil(Length(way) / Metres)));
        for (int step = 1; step <= steps; ++step) {
          const size_t place = AddPlace(from + way * (float(step) / float(steps)));
          Connect(std::exchange(last, place), place, Length(way) / float(steps));
        }
      }
    }
  const auto join = [this](size_t one, size_t other) {
    Connect(one, other, Length(_places[one].Point - _places[other].Point));
  };
  for (size_t one = 0; one < _places.size(); ++one) {
    const Vec3 point = _places[one].Point;
    // Looks only at earlier places, so each pair is compared once. The level is checked apart from
    // the flat distance, which keeps a high bridge unconnected to the road below it.
    for (size_t other = 0; other < one; ++other)
      if (Length(Flat(_places[other].Point - point)) < Metres && AreOfOneLevel(_places[other].Point, point))
        join(one, other);
    for (const auto& [floor, middle] : floors)
      if (AreOfOneLevel(_places[middle].Point, point) && floor->At({point.X, point.Z}).Outside < SameLevel)
        join(one, middle);
  }
}

void KnownWays::Note(Vec3 here) {
  const DriversWork work;
  constexpr float FarthestStep = 2 * Metres;  // if longer, he may have travelled by map or woken at a fountain
  if (StageWay::IsInStage()) return;
  if (_last != None && Length(_places[_last].Point - here) < Metres) return;
  if (_places.empty()) ReadTheMap();
  size_t place = Nearest(here);
  if (place == None || Length(_places[place].Point - here) > Metres) place = AddPlace(here);
  // Without a former place the step is infinite, so Connect is never called with None.
  const Vec3 step = _last == None ? Vec3::One * Infinity : _places[place].Point - _places[_last].Point;
  // Also sets a link that Mistrust has lengthened back to its real length once he walks it.
  if (Length(Flat(step)) < FarthestStep) Connect(_last, place, Length(step));  // an elevator may have lifted him
  _last = place;
}

void KnownWays::PlanTo(size_t end) {
  if (_end == end && !_next.empty()) return;
  using Step = std::pair<float, size_t>;
  std::vector<float> lengths(_places.size(), Infinity);
  std::priority_queue<Step, std::vector<Step>, std::greater<>> open;
  _end = end;
  _next.assign(_places.size(), None);
  // The search runs backwards from the end, which two-way links allow. The end points to itself,
  // so Towards can go on stepping without passing it.
  _next[end] = end;
  lengths[end] = 0;
  for (open.push({0, end}); !open.empty();) {
    const auto [length, place] = open.top();
    open.pop();
    // A place can be queued several times: if it was found at 9 and then at 7, the entry with 9 is
    // outdated when it comes up.
    if (length > lengths[place]) continue;
    for (const Link& link : _places[place].Links) {
      const float whole = length + link.Length;
      if (whole >= lengths[link.To]) continue;
      lengths[link.To] = whole;
      _next[link.To] = place;
      open.push({whole, link.To});
    }
  }
}

Vec3 KnownWays::Towards(Vec3 from, Vec3 goal) {
  const DriversWork work;
  constexpr float FarthestRoad = 40;
  constexpr int PlacesAhead = 3, PlacesInSight = 4;
  if (StageWay::IsInStage()) return goal;
  const size_t end = Nearest(goal);
  if (end == None || Length(from - goal) < SurelyLoaded) return goal;
  // The roads must bring him to within half of his distance: for a goal 100 m away, its nearest
  // place may be at most 50 m from it.
  if (Length(Flat(_places[end].Point - goal)) > Length(Flat(from - goal)) / 2) return goal;

  PlanTo(end);
  size_t start = None;  // the nearest place from which a path leads to the goal
  for (size_t i = 0; i < _places.size(); ++i)
    if (_next[i] != None && (start == None || Length(_places[i].Point - from) < Length(_places[start].Point - from)))
      start = i;
  // start is set here, since the end itself always has an entry in _next.
  if (start == end || Length(_places[start].Point - from) > FarthestRoad) return goal;
  size_t ahead = start;
  for (int i = 0; i < PlacesAhead; ++i) ahead = _next[ahead];
  size_t further = ahead;
  for (int i = 0; i < PlacesInSight; ++i) {
    further = _next[further];
    if (IsInSight(from, _places[further].Point)) ahead = further;  // a short cut over open ground
  }
  return _places[ahead].Point;
}

void KnownWays::Mistrust(Vec3 here) {
  constexpr float Detour = 60;  // metres added to the length of a link each time he gets stuck on it
  const size_t place = Nearest(here);
  if (place == None || _next.empty() || _next[place] == None) return;
  const size_t next = _next[place];
  // Connect empties the plan, so the next call of Towards weighs the longer link: one of 5 m
  // counts as 65, and after a second time as 125.
  if (const Link* link = FindLink(place, next)) Connect(place, next, link->Length + Detour);
}
