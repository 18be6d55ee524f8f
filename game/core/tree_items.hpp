// The items of a section: found by key, walked in the order of their places.
#pragma once
#include <memory>
#include <string_view>
#include <vector>

#include "game/core/tree_element.hpp"

// A new item takes the place that was freed last, or the next one after all others.
class TreeItems {
 public:
  TreeElement* Find(const SoughtKey& key) const { return At(PlaceOf(key)); }
  void Insert(const SoughtKey& key, TreeElement& element, TreeItem& item);  // if the key isn't taken
  void Erase(const SoughtKey& key);                                         // which is there
  void Orphan(const PropertiesContainer& parent);  // the parent is being destroyed; its items may live on

  // Adding and removing items moves no others, so a loop over the places survives any change. Some places may be empty.
  uint32_t Places() const { return uint32_t(_places.size()); }
  TreeElement* At(uint32_t place) const { return place < _places.size() ? _places[place].Element : nullptr; }
  uint32_t Count() const { return _count; }
  bool MayHold(bool values) const { return values ? _hasValues : _hasOthers; }  // or other elements

 private:
  struct Place {
    TreeElement* Element = nullptr;
    Rc<TreeItem> Item;
    uint32_t Hash = 0, Next = 0;
  };
  struct Index {
    std::vector<uint32_t>
        First;  // by the lower bits of the hash, the first place of a chain; empty while there are few
    std::vector<uint32_t> Freed;  // the last one is taken first; those beyond the end are gone
  };
  static constexpr uint32_t None = ~0u, Few = 16;  // up to so many, a linear search is faster than the index

  uint32_t PlaceOf(const SoughtKey& key) const;
  uint32_t FreePlace();
  Index& TheIndex();
  void Chain(uint32_t place);

  std::vector<Place> _places;
  std::unique_ptr<Index> _index;  // none while a few items were only added
  uint32_t _count = 0;
  bool _hasValues = false, _hasOthers = false;
};
