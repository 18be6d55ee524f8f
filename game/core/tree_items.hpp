// The items of a section. They can be found by key, or visited by place (index).
#pragma once
#include <memory>
#include <string_view>
#include <vector>

#include "game/core/tree_element.hpp"

// A new item gets the place that was freed last, or a new place at the end.
class TreeItems {
 public:
  TreeElement* Find(const SoughtKey& key) const { return At(PlaceOf(key)); }
  void Insert(const SoughtKey& key, TreeElement& element, TreeItem& item);  // the key must not be taken
  void Erase(const SoughtKey& key);                                         // there must be such an item
  void Orphan(const PropertiesContainer& parent);  // the parent is being destroyed; its items may live on

  // Items never change their places, so a loop over them may add and remove items. At returns nullptr for a free place.
  uint32_t Places() const { return uint32_t(_places.size()); }
  TreeElement* At(uint32_t place) const { return place < _places.size() ? _places[place].Element : nullptr; }
  uint32_t Count() const { return _count; }
  bool MayHold(bool values) const { return values ? _hasValues : _hasOthers; }  // plain values, or all other elements

 private:
  struct Place {
    TreeElement* Element = nullptr;
    Rc<TreeItem> Item;
    uint32_t Hash = 0, Next = 0;
  };
  struct Index {
    std::vector<uint32_t> First;  // a hash table: the first place of each chain; set once there are more than Few items
    std::vector<uint32_t> Freed;  // reused from the back; may name places beyond the end, which no longer exist
  };
  static constexpr uint32_t None = ~0u, Few = 16;  // up to Few items, a linear search is faster than the index

  uint32_t PlaceOf(const SoughtKey& key) const;
  uint32_t FreePlace();
  Index& TheIndex();
  void Chain(uint32_t place);

  std::vector<Place> _places;
  std::unique_ptr<Index> _index;  // null while there are few items and none was ever removed
  uint32_t _count = 0;
  bool _hasValues = false, _hasOthers = false;
};
