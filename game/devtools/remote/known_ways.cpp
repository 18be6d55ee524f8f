#include "game/devtools/remote/known_ways.hpp"

#include <deque>

#include "game/core/collection_extensions.hpp"

size_t KnownWays::Nearest(Vec3 point) const {
  const auto nearest = std::ranges::min_element(_places, {}, [&](auto& place) { return Length(place.Point - point); });
  return nearest == _places.end() ? None : size_t(nearest - _places.begin());
}

void KnownWays::Connect(size_t one, size_t other) {
  if (one == other || Contains(_places[one].Neighbours, other)) return;
  _places[one].Neighbours.push_back(other);
  _places[other].Neighbours.push_back(one);
}

void KnownWays::Note(Vec3 here) {
  constexpr float FarthestStep = 2 * Metres;  // who is farther away has travelled, or woken at a fountain
  if (_last != None && Length(_places[_last].Point - here) < Metres) return;
  size_t place = Nearest(here);
  if (place == None || Length(_places[place].Point - here) > Metres) {
    place = _places.size();
    _places.push_back({here, {}});
  }
  if (_last != None && Length(_places[_last].Point - here) < FarthestStep) Connect(_last, place);
  _last = place;
}

Vec3 KnownWays::Towards(Vec3 from, Vec3 goal) const {
  constexpr float LoadedMetres = 40;
  constexpr int PlacesAhead = 3;
  const size_t start = Nearest(from), end = Nearest(goal);
  if (start == None || Length(from - goal) < LoadedMetres) return goal;
  if (Length(Flat(_places[end].Point - goal)) > Length(Flat(from - goal)) / 2) return goal;

  std::vector<size_t> next(_places.size(), None);  // on the way to the end
  next[end] = end;
  for (std::deque<size_t> open{end}; !open.empty() && next[start] == None; open.pop_front())
    for (const size_t neighbour : _places[open.front()].Neighbours)
      if (next[neighbour] == None) {
        next[neighbour] = open.front();
        open.push_back(neighbour);
      }
  if (next[start] == None || start == end) return goal;
  size_t ahead = start;
  for (int i = 0; i < PlacesAhead; ++i) ahead = next[ahead];
  return _places[ahead].Point;
}
