/*
 * Draws a ring for one that stands for several, and checks how such lists refer to each other.
 * PickRandom takes a single step, while LeadsToPlainRing follows all lists, so that Validate can
 * report a ring from which repeated picks would never end.
 */
#include "game/items/equipment/ring_data.hpp"

#include "engine/data/checker.hpp"
#include "game/core/collection_extensions.hpp"

REGISTER_TYPE(RingData);

Ptr<RingData> RingData::PickRandom(RandomStream* rnd) {
  if (_randomDrop.empty()) return this;
  // The extra one stands for this ring: with three in the list, picks 0 to 2 take from it and 3
  // returns this.
  const int count = int(_randomDrop.size()) + 1;
  const auto pick = size_t(rnd ? rnd->Int(count) : Random::Int(0, count));
  return pick < _randomDrop.size() ? _randomDrop[pick] : Ptr<RingData>(this);
}

bool RingData::LeadsToPlainRing() const {
  std::vector<const RingData*> reached{this};
  // The list grows during the walk, hence the index. AddUnique keeps rings that refer to each
  // other from looping forever.
  for (size_t next = 0; next < reached.size(); ++next) {
    if (reached[next]->_randomDrop.empty()) return true;
    for (auto& ring : reached[next]->_randomDrop)
      if (ring) AddUnique(reached, ring.Get());
  }
  return false;
}

StatLines RingData::GetLocalizedStats(IInventoryItem& item) const {
  StatLines lines{MasterText("empty")};
  Append(lines, GetModifiersStats(item));
  return lines;
}

int RingData::SellPriceBonus() const {
  static constexpr std::pair<std::string_view, int> Metals[] = {{"Gold", 500}, {"Silver", 200}, {"Copper", 50}};
  int bonus = 0;
  // Matches add up, so a name with both Gold and Silver gives 700.
  for (auto [metal, worth] : Metals)
    if (AssetName().contains(metal)) bonus += worth;
  return bonus;
}

void RingData::Describe(Fields& f) {
  EquipmentData::Describe(f);
  f("randomDrop", _randomDrop);
}

void RingData::Validate(Checker& check) const {
  EquipmentData::Validate(check);
  for (auto& ring : _randomDrop) check.Expect(bool(ring), "has an empty one of randomDrop");
  check.Expect(LeadsToPlainRing(), "has a randomDrop that leads only to rings with lists of their own");
}
