#include "game/mechanics/indicators/mechanic_counters.hpp"

void MechanicCounters::Set(std::string_view key, MechanicCounter counter) {
  counter.Max = std::max(counter.Max, 0);
  counter.Current = std::clamp(counter.Current, 0, counter.Max);
  if (const MechanicCounter* shown = _counters.Find(key); shown && *shown == counter) return;
  _counters[key] = counter;
  RaiseChanged(key);
}

bool MechanicCounters::Remove(std::string_view key) {
  if (!_counters.Has(key)) return false;
  const std::string kept(key);  // `key` may be the text of the very entry that is removed
  _counters.Remove(kept);
  RaiseChanged(kept);
  return true;
}
