// Sections with a variable number of children of one type: items, quests, object states.
#pragma once
#include <charconv>

#include "game/core/properties_container.hpp"

template <class T = void> class ItemsContainer;

// The base class of every ItemsContainer<T>, for code that doesn't know the type of the items, such as loading a save.
template <> class ItemsContainer<void> : public PropertiesContainer {
 public:
  using PropertiesContainer::PropertiesContainer;
  virtual TreeElement& Create(std::string_view key) = 0;  // makes the item for a key and adds it
  virtual TreeElement& CreateWithoutNotify(std::string_view key) = 0;
  virtual void ClearItems() = 0;  // removes the items one by one, but not the fixed members
  int Count() const { return int(AllItems().Count()); }

  // Whether operator[] creates missing items. Loading a save empties such a section first.
  virtual bool IsAutoExpand() const { return false; }
};

// Its items are of type T. Its fixed members must be of other types, or Items() would return them too.
template <class T> class ItemsContainer : public ItemsContainer<> {
 public:
  using ItemsContainer<>::ItemsContainer;

  auto Items() const { return ShallowQuery<T>(); }
  T& operator[](std::string_view key) const { return GetProperty<T>(key); }
  T* TryGetItem(std::string_view key) const { return As<T>(Find(key)); }  // nullptr if there is none

  T& Create(std::string_view key) override { return Add(NewItem(key)); }
  T& CreateWithoutNotify(std::string_view key) override { return AddWithoutNotify(NewItem(key)); }
  void ClearItems() final {
    for (auto& item : Items()) Remove(item);
  }

 protected:
  // Override it if the constructor of an item needs more than the key.
  virtual Ptr<T> NewItem(std::string_view key) {
    if constexpr (std::is_constructible_v<T, TreeItem*>)
      return Make<T>(key);
    else
      throw std::logic_error("this section must say how its items are made");
  }
};

// Its operator[] creates an item that is missing, and raises the same events as Create.
template <class T> class AutoExpandItemsContainer : public ItemsContainer<T> {
 public:
  using ItemsContainer<T>::ItemsContainer;
  bool IsAutoExpand() const final { return true; }

  T& operator[](std::string_view key) {
    if (!this->Find(key)) this->Create(key);
    return this->template GetProperty<T>(key);
  }
  T& operator[](int key) {
    char digits[12];
    return (*this)[std::string_view(digits, std::to_chars(digits, std::end(digits), key).ptr)];
  }
  T& operator[](const Guid& key) {
    const auto digits = key.Characters();
    return (*this)[std::string_view(digits.data(), digits.size())];
  }
};
