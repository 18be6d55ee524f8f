/*
 * Stores parameters in the order in which they are added, and finds them through a hash table in
 * which a collision moves on to the next place.
 */
#include "engine/animation/animator_parameters.hpp"

size_t AnimatorParameters::PlaceOf(Name id) const {
  // This works as a mask because the size is a power of two: 32, then doubled.
  const size_t mask = _places.size() - 1;
  size_t place = id.Number() & mask;
  while (_places[place] && _all[_places[place] - 1u].Id != id) place = (place + 1) & mask;
  return place;
}

const ParameterInfo* AnimatorParameters::Find(Name id) const {
  uint16_t found = _places[PlaceOf(id)];
  return found ? &_all[found - 1u] : nullptr;
}

ParameterInfo& AnimatorParameters::At(Name id, ParameterKind kind) {
  size_t place = PlaceOf(id);
  if (_places[place]) return _all[_places[place] - 1u];
  // The 17th parameter doubles 32 places to 64. Free places must remain, or the search in PlaceOf
  // wouldn't end.
  if ((_all.size() + 1) * 2 > _places.size()) {
    _places.assign(_places.size() * 2, 0);
    for (uint16_t i = 0; i < _all.size(); ++i) _places[PlaceOf(_all[i].Id)] = uint16_t(i + 1);
    place = PlaceOf(id);
  }
  // This may move _all, so references from earlier calls end here.
  _all.push_back({id, kind});
  _places[place] = uint16_t(_all.size());
  return _all.back();
}
