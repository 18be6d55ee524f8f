/*
 * Keeps a section's items in an array of places, and finds them by a scan while there is no hash
 * table and through its chains afterwards. Erase leaves a free place for Insert to reuse, so the
 * other items keep their index. Once the table exists, each occupied place is in exactly one
 * chain, which Erase relies on to unlink it.
 */
#include "game/core/tree_items.hpp"

void TreeItems::Orphan(const PropertiesContainer& parent) {
  // An item that points to another parent keeps it.
  for (Place& place : _places)
    if (place.Element && place.Item->_parent == &parent) place.Item->_parent = nullptr;
}

uint32_t TreeItems::PlaceOf(const SoughtKey& key) const {
  auto fits = [&](const Place& place) {
    // Element is tested before Item is used, since a free place has neither.
    return place.Hash == key.Hash && place.Element && place.Item->_key.Text() == key.Text;
  };
  if (!_index || _index->First.empty()) {
    for (uint32_t i = 0; i < _places.size(); ++i)
      if (fits(_places[i])) return i;
    return None;
  }
  uint32_t i = _index->First[key.Hash & (_index->First.size() - 1)];
  while (i != None && !fits(_places[i])) i = _places[i].Next;
  return i;
}

uint32_t TreeItems::FreePlace() {
  while (_index && !_index->Freed.empty()) {
    const uint32_t place = _index->Freed.back();
    _index->Freed.pop_back();
    if (place < _places.size() && !_places[place].Element) return place;
  }
  // Reached only when Freed is empty, so no outdated number in it can name a place that is created
  // later.
  _places.emplace_back();
  return Places() - 1;
}

void TreeItems::Insert(const SoughtKey& key, TreeElement& element, TreeItem& item) {
  const uint32_t place = FreePlace();
  _places[place] = {&element, &item, key.Hash, None};
  item._number = place;
  ++_count;
  (element.Kind == TreeElementKind::Value ? _hasValues : _hasOthers) = true;

  // With 17 places the table gets bit_ceil(34) = 64 slots, and it is rebuilt at 65 places. The
  // rebuild chains the new place too, so it must not be chained again below.
  if (_places.size() > std::max<size_t>(Few, _index ? _index->First.size() : 0)) {
    TheIndex().First.assign(std::bit_ceil(_places.size() * 2), None);
    for (uint32_t i = 0; i < _places.size(); ++i)
      if (_places[i].Element) Chain(i);
  } else if (_index && !_index->First.empty()) {
    Chain(place);
  }
}

void TreeItems::Erase(const SoughtKey& key) {
  const uint32_t place = PlaceOf(key);
  // TheIndex creates the index if needed, because Freed is used below even without a table.
  if (auto& first = TheIndex().First; !first.empty()) {
    // Points at the number that leads to the place, in the table or in the preceding place, so the
    // first of a chain needs no special case.
    uint32_t* link = &first[key.Hash & (first.size() - 1)];
    while (*link != place) link = &_places[*link].Next;
    *link = _places[place].Next;
  }
  const Place gone = std::exchange(_places[place], {});  // keeps the item alive until the function ends
  _index->Freed.push_back(place);
  --_count;
  // Removes free places at the end, so that a section that is emptied and filled again has its items in order.
  while (!_places.empty() && !_places.back().Element) _places.pop_back();
  if (_places.empty()) _index->Freed.clear();
}

TreeItems::Index& TreeItems::TheIndex() {
  if (!_index) _index = std::make_unique<Index>();
  return *_index;
}
void TreeItems::Chain(uint32_t place) {
  uint32_t& first = _index->First[_places[place].Hash & (_index->First.size() - 1)];
  _places[place].Next = std::exchange(first, place);
}
