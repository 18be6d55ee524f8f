// Table: a map that keeps its entries in insertion order.
#pragma once
#include <algorithm>
#include <cassert>
#include <cstdint>
#include <functional>
#include <iterator>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// For up to a few hundred entries. Keys are Refs or pointers (by identity), Names, Guids, texts, enumerators or
// numbers. An entry stays where it is in memory until it is removed. The table may change during an iteration: removed
// entries aren't visited any more and are destroyed when the iteration ends, and added entries aren't visited yet.
template <class K, class V, bool ReusesPlaces = false> class Table {
 public:
  struct Entry {
    const K Key;
    V Value;
  };
  using KeyArgument = std::conditional_t<std::is_same_v<K, std::string>, std::string_view, const K&>;

  Table() = default;
  Table(Table&& other) noexcept { TakeAll(other); }
  Table(const Table& other) {
    for (auto& [key, value] : other) Append(std::make_unique<Entry>(key, value));
  }
  Table& operator=(Table&& other) noexcept {
    if (this != &other) {
      Clear();
      TakeAll(other);
    }
    return *this;
  }
  Table& operator=(const Table& other) { return *this = Table(other); }

  int Count() const { return _count; }
  bool IsEmpty() const { return _count == 0; }
  bool Has(KeyArgument key) const { return PlaceOf(key) != None; }
  V* Find(KeyArgument key) { return const_cast<V*>(std::as_const(*this).Find(key)); }
  const V* Find(KeyArgument key) const {  // nullptr if there is no such entry
    size_t place = PlaceOf(key);
    return place == None ? nullptr : &_entries[place]->Value;
  }

  V& operator[](KeyArgument key) {  // adds the entry if it is missing
    V* value = Find(key);
    return value ? *value : Append(std::unique_ptr<Entry>(new Entry{K(key), V()}));
  }
  bool Add(KeyArgument key, V value = {}) {  // returns false, and changes nothing, if there is one already
    if (Has(key)) return false;
    Append(std::make_unique<Entry>(K(key), std::move(value)));
    return true;
  }
  bool Remove(KeyArgument key) {
    size_t place = PlaceOf(key);
    if (place != None) Drop(place);
    return place != None;
  }
  template <class F> void RemoveIf(F wanted) {  // wanted(key, value)
    for (auto cursor = begin(); cursor != end(); ++cursor)
      if (wanted((*cursor).Key, (*cursor).Value)) Drop(cursor.Place());
  }
  void Prune() {  // removes the entries whose keys are dead
    RemoveIf([](const K& key, V&) { return key == nullptr; });
  }
  void Clear() {
    if (_walks > 0) {
      RemoveIf([](const K&, V&) { return true; });
      return;
    }
    auto gone = std::exchange(_entries, {});
    _hashes.clear();
    _count = 0;
    _lastFreed = 0;
  }

  auto begin() { return Cursor<Table, Entry>(*this); }
  auto begin() const { return Cursor<const Table, const Entry>(*this); }
  std::default_sentinel_t end() const { return {}; }

 private:
  template <class T, class E> class Cursor {
   public:
    explicit Cursor(T& table) : _table(table), _end(table._entries.size()) {
      ++_table._walks;
      SkipGaps();
    }
    Cursor(const Cursor&) = delete;
    ~Cursor() { _table.EndWalk(); }
    E& operator*() const { return *_table._entries[_place]; }
    void operator++() {
      ++_place;
      SkipGaps();
    }
    bool operator==(std::default_sentinel_t) const { return _place == _end; }
    size_t Place() const { return _place; }

   private:
    void SkipGaps() {
      while (_place < _end && !_table._entries[_place]) ++_place;
    }
    T& _table;
    size_t _place = 0, _end;
  };

  static constexpr size_t None = size_t(-1);
  static uint32_t HashOf(KeyArgument key) { return uint32_t(std::hash<std::remove_cvref_t<KeyArgument>>()(key)); }
  size_t PlaceOf(KeyArgument key) const {
    const uint32_t hash = HashOf(key);
    size_t place = 0;
    for (; place + 16 <= _hashes.size(); place += 16) {  // 16 are compared at once
      bool found = false;
      for (size_t i = 0; i < 16; ++i) found |= _hashes[place + i] == hash;
      if (found) break;
    }
    for (; place < _hashes.size(); ++place)
      if (_hashes[place] == hash && _entries[place] && _entries[place]->Key == key) return place;
    return None;
  }
  V& Append(std::unique_ptr<Entry> entry) {
    uint32_t hash = HashOf(entry->Key);
    V& value = entry->Value;
    ++_count;
    if (_lastFreed > 0 && _walks == 0) {
      size_t place = _lastFreed - 1;
      _lastFreed = std::exchange(_hashes[place], hash);
      _entries[place] = std::move(entry);
    } else {
      _hashes.push_back(hash);
      _entries.push_back(std::move(entry));
    }
    return value;
  }
  void Drop(size_t place) {
    std::unique_ptr<Entry> gone = std::move(_entries[place]);  // destroyed last: its destructor may use the table
    --_count;
    if constexpr (ReusesPlaces) {
      _hashes[place] = std::exchange(_lastFreed, uint32_t(place) + 1);
    } else if (_walks == 0) {
      _entries.erase(_entries.begin() + ptrdiff_t(place));
      _hashes.erase(_hashes.begin() + ptrdiff_t(place));
    }
    if (_walks > 0) _gone.push_back(std::move(gone));
  }
  void EndWalk() const {
    if (--_walks > 0 || _gone.empty()) return;
    if constexpr (!ReusesPlaces) {
      size_t kept = 0;
      for (size_t place = 0; place < _entries.size(); ++place)
        if (_entries[place]) {
          _hashes[kept] = _hashes[place];
          std::swap(_entries[kept++], _entries[place]);
        }
      _entries.resize(kept);
      _hashes.resize(kept);
    }
    auto gone = std::exchange(_gone, {});
  }
  void TakeAll(Table& other) {
    assert(other._walks == 0);
    for (auto& entry : other._entries)
      if (entry) Append(std::move(entry));
    other._entries.clear();
    other._hashes.clear();
    other._count = 0;
    other._lastFreed = 0;
  }

  // Hashes of the keys, searched instead of the entries. In a SlotTable, the elements of free places form a linked
  // list.
  mutable std::vector<uint32_t> _hashes;
  mutable std::vector<std::unique_ptr<Entry>> _entries, _gone;
  mutable int _walks = 0;
  int _count = 0;
  uint32_t _lastFreed = 0;  // its index + 1; 0: there is no free place
};

// A Table in which a new entry takes the place that was freed last, except during an iteration.
template <class K, class V> using SlotTable = Table<K, V, true>;
