// The base class of everything in a save tree.
#pragma once
#include <concepts>
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/shared.hpp"

class PropertiesContainer;
class TreeItem;
template <class T = void> class IObservableProperty;

// Which saves leave out an element, with everything below it.
enum TreeElementsTags : uint8_t {
  SkipStorageAll = 1,    // never saved
  SkipStorageCloud = 2,  // in the local file only
};
constexpr TreeElementsTags operator|(TreeElementsTags a, TreeElementsTags b) {
  return TreeElementsTags(int(a) | int(b));
}

// The key of a member is a literal, so a member needs no memory for it.
struct MemberKey {
  template <size_t N> consteval MemberKey(const char (&literal)[N]) : Text(literal, N - 1) {
    if (Text.contains('.')) throw "a key holds no '.', so that a path can be split into its keys";
    for (char c : Text)
      if (c < ' ' || c == '"' || c == '\\') throw "a key is written into save texts as it is";
  }
  std::string_view Text;
};

// A key to search for. Its hash is computed once, for all the tables that are searched.
struct SoughtKey {
  template <std::convertible_to<std::string_view> T>
  SoughtKey(const T& text) : Text(text), Hash(uint32_t(std::hash<std::string_view>()(Text))) {}
  std::string_view Text;
  uint32_t Hash;
};

enum class TreeElementKind : uint8_t { Value, EncipheredValue, Section, OldSection };

// A value or a section. It isn't an entity itself but a member of one, its home: the item or root that holds it, or any
// other entity if it is outside a tree. It exists as long as its home: a Ref to it becomes null with the home, and a
// Ptr to it keeps the item around it alive.
class TreeElement {
 public:
  TreeElement(const TreeElement&) = delete;

  std::string_view Key() const;
  PropertiesContainer* Parent() const;
  std::string Path() const;    // the keys from the root down to this element, joined by "."
  const Entity& Home() const;  // the entity that it is a part of

  IObservableProperty<>* AsProperty();  // nullptr if it isn't a value
  PropertiesContainer* AsContainer();   // nullptr if it isn't a section

  const TreeElementKind Kind;
  TreeElementsTags Tags{};

 protected:
  TreeElement(TreeElementKind kind, PropertiesContainer* parent, MemberKey key, TreeElementsTags tags);
  TreeElement(TreeElementKind kind, TreeItem* item) : Kind(kind), _place(Place::Item), _item(item) {}
  TreeElement(TreeElementKind kind, Entity* home) : Kind(kind), _place(Place::Elsewhere), _home(home) {}
  ~TreeElement() = default;

  virtual void OnParentChanged() {}  // called on an item when it is added or removed

 private:
  friend class PropertiesContainer;
  const enum class Place : uint8_t { Section, Item, Elsewhere } _place;
  uint16_t _number = 0;  // its index among the members of the section
  union {
    PropertiesContainer* _section;
    TreeItem* _item;
    Entity* _home;
  };
};

// The key of an item. The text of a Guid fits in here, while a std::string would allocate memory for it.
class ItemKey {
 public:
  explicit ItemKey(std::string_view text) : _size(uint32_t(text.size())) {
    if (text.size() > sizeof _near) _far = std::make_unique<char[]>(text.size());
    text.copy(_far ? _far.get() : _near, text.size());
  }
  std::string_view Text() const { return {_far ? _far.get() : _near, _size}; }

 private:
  uint32_t _size;
  char _near[36];
  std::unique_ptr<char[]> _far;
};

// Keeps an item of the save tree, or its root, alive while a section contains it or a Ptr points to it. This class has
// the item's key, and the derived TreeItemOf the element itself.
class TreeItem : public Shared {
 public:
  explicit TreeItem(std::string_view key);  // throws if there is a "." in the key

 private:
  friend class TreeElement;
  friend class PropertiesContainer;
  friend class TreeItems;
  const ItemKey _key;
  PropertiesContainer* _parent = nullptr;
  uint32_t _number = 0;  // its place among the items of the parent
};

namespace Detail {
template <class T> struct TreeItemOf final : TreeItem {
  T Element;
  template <class... A> explicit TreeItemOf(std::string_view key, A&&... arguments)
      : TreeItem(key), Element(static_cast<TreeItem*>(this), std::forward<A>(arguments)...) {}
};
}  // namespace Detail

// Creates an item or the root of a tree. It is destroyed when no section contains it and no Ptr to it is left.
template <class T, class... A>
  requires std::is_base_of_v<TreeElement, T>
Ptr<T> Make(std::string_view key, A&&... arguments) {
  return &Make<Detail::TreeItemOf<T>>(key, std::forward<A>(arguments)...)->Element;
}
