// Assets of one kind: a hash table by key that is iterated in the order of the content files.
#pragma once
#include <stdexcept>
#include <unordered_map>
#include <vector>

#include "engine/core/shared.hpp"

// T may be an incomplete type.
template <class K, class T> class Catalogue {
 public:
  Catalogue() = default;
  template <class KeyOf> Catalogue(const std::vector<Ptr<T>>& assets, KeyOf keyOf) {
    for (auto& asset : assets) Add(keyOf(*asset), asset);
  }

  void Add(K key, Ptr<T> asset) {  // throws if the key is taken
    if (!_places.emplace(std::move(key), _all.size()).second)
      throw std::invalid_argument("two assets of one catalogue have the same key");
    _all.push_back(std::move(asset));
  }

  Ptr<T> Find(const K& key) const {  // null if no asset has the key
    auto place = _places.find(key);
    return place == _places.end() ? nullptr : _all[place->second];
  }
  bool Has(const K& key) const { return _places.contains(key); }
  int Count() const { return int(_all.size()); }

  auto begin() const { return _all.begin(); }
  auto end() const { return _all.end(); }

 private:
  std::vector<Ptr<T>> _all;
  std::unordered_map<K, size_t> _places;
};
