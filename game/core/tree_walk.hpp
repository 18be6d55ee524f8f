// The range that PropertiesContainer::Query and ShallowQuery return.
#pragma once
#include <iterator>

#include "game/core/tree_element.hpp"

// Presents the elements below a section as a range of those that have one type. TreeCursor does
// the stepping and ignores types; TreeWalk keeps a cursor at the start and copies it into each
// iterator, which advances its copy until an element matches. A null element marks the end, so a
// loop needs only a sentinel to compare with.
class TreeCursor {
 public:
  TreeCursor(const PropertiesContainer& root, bool deep) : _root(&root), _in(&root), _deep(deep) {}
  TreeElement* Next();  // nullptr at the end

 private:
  const PropertiesContainer *_root, *_in;
  TreeElement* _last = nullptr;
  uint32_t _place = 0;
  bool _deep;
};

template <class T> class TreeWalk {
 public:
  class Iterator {
   public:
    using value_type = T;
    using difference_type = std::ptrdiff_t;
    // Without an element to start with, moves to the first match at once, so a new iterator is at
    // a match or at the end.
    Iterator(TreeCursor cursor, T* first) : _cursor(cursor), _found(first) {
      if (!_found) ++*this;
    }
    T& operator*() const { return *_found; }
    Iterator& operator++() {
      do {
        auto* next = _cursor.Next();
        _found = next ? Match(next) : nullptr;
        // An exhausted cursor must end the loop, while an element of another type must repeat it.
        if (!next) break;
      } while (!_found);
      return *this;
    }
    void operator++(int) { ++*this; }
    bool operator==(std::default_sentinel_t) const { return !_found; }

   private:
    TreeCursor _cursor;
    T* _found;
  };

  TreeWalk(const PropertiesContainer& root, bool deep) : _cursor(root, deep) {}
  // The cursor doesn't return the root, so a root that matches is handed to the iterator as its
  // first element.
  TreeWalk(PropertiesContainer& root, bool deep, bool includeSelf)
      : _cursor(root, deep), _self(includeSelf ? Match(&root) : nullptr) {}
  Iterator begin() const { return {_cursor, _self}; }
  std::default_sentinel_t end() const { return {}; }

 private:
  template <class E> static T* Match(E* element) {
    if constexpr (std::is_same_v<T, IObservableProperty<>>)
      return element->AsProperty();
    else
      return As<T>(static_cast<TreeElement*>(element));
  }
  TreeCursor _cursor;
  T* _self = nullptr;
};
