/*
 * Gives out the items of a set and remembers in the hero's save which are gone. TryTake is where
 * an item gets bound to a place; drops from chests and kills reach it through TryDropRandom, which
 * counts the try and rolls first. ItemDropSetRandomDrop holds the chances and the condition, while
 * the counters lie in the state of the set.
 */
#include "game/items/drops/item_drop_set.hpp"

#include "engine/data/checker.hpp"
#include "game/core/random_picks.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/items/drops/drop_condition.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(ItemDropSet);
REGISTER_TYPE(ItemDropSetRandomDrop);

// Looked up at each call and not kept, so it follows a change of the current hero.
DropSetState& ItemDropSet::State() const { return Facade::Storage->CurrentCharacterStorage().Progress.DropSets[_guid]; }
bool ItemDropSet::IsTaken(Ref<ItemData> item) const { return item && State().IsTaken(item->Guid()); }
bool ItemDropSet::HasTaken(std::string_view placeKey) const { return State().HasTaken(placeKey); }

std::vector<Ptr<ItemData>> ItemDropSet::Remaining() const {
  const DropSetState& state = State();
  std::vector<Ptr<ItemData>> remaining;
  for (auto& item : _items)
    if (item && !state.IsTaken(item->Guid())) remaining.push_back(item);
  return remaining;
}

Ptr<ItemData> ItemDropSet::TryTake(std::string_view placeKey, RandomStream* rnd) const {
  auto& taken = State()[placeKey].State;
  // An empty GUID means that the place has no item yet. If none remains it stays empty, and a
  // later call tries again.
  if (taken->IsEmpty()) {
    const Ptr<ItemData> picked = RandomOrDefault(Remaining(), rnd);
    if (picked) taken = picked->Guid();
    return picked;
  }
  // Null if the set no longer contains the item that was saved for this place.
  for (auto& item : _items)
    if (item && taken == item->Guid()) return item;
  return nullptr;
}

// A try that isn't allowed, or finds the set used up, returns before the counter and so doesn't
// bring pity closer.
Ptr<ItemData> ItemDropSet::TryDropRandom(IObservableProperty<int>& sinceDrop, const ItemDropSetRandomDrop& drop,
                                         RandomStream* rnd) const {
  if (!drop.IsAllowed() || Remaining().empty()) return nullptr;
  // Counted before the roll, as ChanceAt includes the current try: after 99 fails, a pity of 100
  // makes this one certain.
  sinceDrop += 1;
  if (!ProbabilitiesUtils::DoExperiment(drop.ChanceAt(sinceDrop), rnd)) return nullptr;
  // A new GUID makes each success a place of its own; a repeated key would return the earlier
  // item.
  const Ptr<ItemData> item = TryTake(Guid::New().ToString(), rnd);
  if (item) sinceDrop = 0;
  return item;
}

Ptr<ItemData> ItemDropSet::TryDropFromChest(const ItemDropSetRandomDrop& drop, RandomStream* rnd) const {
  return TryDropRandom(State().ChestsSinceDrop, drop, rnd);
}

Ptr<ItemData> ItemDropSet::TryDropFromKill(const ItemDropSetRandomDrop& drop, RandomStream* rnd) const {
  return TryDropRandom(State().KillsSinceDrop, drop, rnd);
}

void ItemDropSet::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("items", _items);
}

// An item listed twice would be in Remaining twice, though both entries go once it is taken.
void ItemDropSet::Validate(Checker& check) const {
  for (auto& item : _items)
    check.Expect(item && std::ranges::count(_items, item) == 1, "has an entry of items that is empty or there twice");
}

bool ItemDropSetRandomDrop::IsAllowed() const { return !_condition || _condition->IsMet(); }

// With the default values the chance is 0.01 up to try 50, 0.02 at try 60, 0.059 at try 99 and 1
// at try 100.
float ItemDropSetRandomDrop::ChanceAt(int triesWithoutDrop) const {
  if (_pity > 0 && triesWithoutDrop >= _pity) return 1;
  const int steps = _softPityStart > 0 ? std::max(triesWithoutDrop - _softPityStart, 0) : 0;
  return Clamp01(_chance + _softPityStep * float(steps));
}

Ptr<ItemData> ItemDropSetRandomDrop::TryDropFromChest(RandomStream* rnd) const {
  return _set ? _set->TryDropFromChest(*this, rnd) : nullptr;
}

Ptr<ItemData> ItemDropSetRandomDrop::TryDropFromKill(RandomStream* rnd) const {
  return _set ? _set->TryDropFromKill(*this, rnd) : nullptr;
}

void ItemDropSetRandomDrop::Describe(Fields& f) {
  f("set", _set, Fill::Required);
  f("chance", _chance);
  f("condition", _condition);
  f("softPityStart", _softPityStart);
  f("softPityStep", _softPityStep);
  f("pity", _pity);
}

void ItemDropSetRandomDrop::Validate(Checker& check) const {
  check.Expect(_chance >= 0 && _chance <= 1, "has a chance outside of 0 to 1");
  check.Expect(_softPityStep >= 0 && _softPityStep <= 1, "has a softPityStep outside of 0 to 1");
}
