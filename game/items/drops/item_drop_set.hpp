// A set of items that gives a hero each of them only once, no matter where. Other sources may give them again. The
// progress is in the hero's save.
#pragma once
#include <span>
#include <string_view>
#include <vector>

#include "engine/assets/asset.hpp"
#include "engine/core/random.hpp"
#include "game/save/schema/economy/drops.hpp"

class DropCondition;
class ItemData;
class ItemDropSetRandomDrop;

class ItemDropSet : public Asset {
 public:
  const ::Guid& Guid() const { return _guid; }
  std::span<const Ptr<ItemData>> Items() const { return _items; }

  DropSetState& State() const;  // of the current hero
  std::vector<Ptr<ItemData>> Remaining() const;
  bool IsTaken(Ref<ItemData> item) const;
  bool HasTaken(std::string_view placeKey) const;

  // Returns the item of a place: a remaining one the first time, and the same one from then on. Null if none remains.
  Ptr<ItemData> TryTake(std::string_view placeKey, RandomStream* rnd = nullptr) const;

  // Tries once to drop an item; null if nothing drops. `sinceDrop` counts the tries since the last drop.
  Ptr<ItemData> TryDropRandom(IObservableProperty<int>& sinceDrop, const ItemDropSetRandomDrop& drop,
                              RandomStream* rnd = nullptr) const;
  Ptr<ItemData> TryDropFromChest(const ItemDropSetRandomDrop& drop, RandomStream* rnd = nullptr) const;
  Ptr<ItemData> TryDropFromKill(const ItemDropSetRandomDrop& drop, RandomStream* rnd = nullptr) const;

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  ::Guid _guid;
  std::vector<Ptr<ItemData>> _items;
};

// A chance to get an item of a set, which grows with bad luck. All chances for one set share its counters.
class ItemDropSetRandomDrop : public Asset {
 public:
  Ref<ItemDropSet> Set() const { return _set; }
  int Pity() const { return _pity; }
  bool IsAllowed() const;
  float ChanceAt(int triesWithoutDrop) const;  // this try included

  Ptr<ItemData> TryDropFromChest(RandomStream* rnd = nullptr) const;
  Ptr<ItemData> TryDropFromKill(RandomStream* rnd = nullptr) const;

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  Ptr<ItemDropSet> _set;
  float _chance = 0.01f;
  int _softPityStart = 50;  // each try beyond this adds a step; 0: none does
  float _softPityStep = 0.001f;
  int _pity = 100;  // at this try the drop is certain; 0: never
  Ptr<DropCondition> _condition;
};
