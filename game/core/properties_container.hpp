// A section of the save tree.
#pragma once
#include "engine/core/event.hpp"
#include "game/core/observable_property.hpp"
#include "game/core/section_members.hpp"
#include "game/core/tree_items.hpp"
#include "game/core/tree_walk.hpp"

// Holds values and other sections. A section of the save derives from this class and declares its children as members
// with their keys. The saved text has the plain values first, then all other children, each in the order of the
// members:
//
//   struct MapNote : PropertiesContainer {
//     using PropertiesContainer::PropertiesContainer;
//     ObservableProperty<float> X{this, "X"}, Z{this, "Z"};
//     ObservableProperty<std::string> Icon{this, "Icon"};
//   };
//
// Besides these fixed members, a section may have items, which can be added and removed. GetProperty throws
// std::out_of_range if the child is missing and std::bad_cast if it has another type; adding an item throws
// std::invalid_argument if its key is taken.
class PropertiesContainer : public TreeElement {
 public:
  // A section is a member of another section, an item in one, the root of a tree (made by Make, as items are), or a
  // member of some entity outside any tree.
  PropertiesContainer(PropertiesContainer* parent, MemberKey key, TreeElementsTags tags = {})
      : TreeElement(TreeElementKind::Section, parent, key, tags) {}
  explicit PropertiesContainer(TreeItem* item) : TreeElement(TreeElementKind::Section, item) {}
  explicit PropertiesContainer(Entity* home) : TreeElement(TreeElementKind::Section, home) {}
  ~PropertiesContainer() { _items.Orphan(*this); }

  // Raised after the change. An exception from a handler reaches the code that made the change, which isn't undone.
  Event<PropertiesContainer&, TreeElement&> PropertyAdded, PropertyRemoved;

  // Raised when a value was changed, or an item added or removed, in this section or below it, unless that was done
  // without notifying (encrypted values raise it even then). Code that saves the tree needs no other event.
  Event<> Changed;
  void RaiseChanged() const;

  template <class T> T& Add(const Ptr<T>& item) {
    T& added = AddWithoutNotify(item);
    PropertyAdded.Raise(*this, added);
    RaiseChanged();
    return added;
  }
  template <class T> T& AddWithoutNotify(const Ptr<T>& item) {
    Insert(*item);
    return *item;
  }
  bool Remove(const SoughtKey& key);  // false if there is no such item
  bool Remove(const TreeElement& item) { return Remove(item.Key()); }
  bool RemoveWithoutNotify(const SoughtKey& key);

  template <class T> T& GetProperty(std::string_view key) const { return Cast<T>(Child(key)); }
  template <class T> T* GetPropertyOrDefault(std::string_view key) const {  // nullptr if there is none
    auto* child = Find(key);
    return child ? &Cast<T>(*child) : nullptr;
  }
  // The property with this key; nullptr if it has another type.
  template <class T> IObservableProperty<T>* Get(std::string_view key) const {
    return As<IObservableProperty<T>>(&Child(key));
  }
  TreeElement* Find(const SoughtKey& key) const;  // nullptr if there is none

  // Query returns every T below, parents before their children; ShallowQuery only the direct children. Both are for
  // range-based loops, whose body may change the tree: an element that is added meanwhile may be visited or not.
  // Query throws std::logic_error if a section is removed while the loop is inside it.
  template <class T> TreeWalk<T> Query() const { return {*this, true}; }
  template <class T> TreeWalk<T> Query(bool includeSelf) { return {*this, true, includeSelf}; }
  template <class T> TreeWalk<T> ShallowQuery() const { return {*this, false}; }

  void RestoreToDefaultValues();  // resets every value below

  // Children by index: first the members, then the items. There may be gaps among the items: At returns nullptr there.
  uint32_t Places() const { return Members() + _items.Places(); }
  TreeElement* At(uint32_t place) const {
    if (place < Members()) return &MemberAt(_members->All()[place]);
    return _items.At(place - Members());
  }
  uint32_t PlaceOf(const TreeElement& child) const;

  // The same children, but members and items separately, which is faster for large trees.
  const std::vector<SectionMembers::Member>& AllMembers() const { return _members->All(); }
  TreeElement& MemberAt(const SectionMembers::Member& member) const {
    return *reinterpret_cast<TreeElement*>(reinterpret_cast<uintptr_t>(this) + member.Distance);
  }
  const TreeItems& AllItems() const { return _items; }

 private:
  friend class TreeElement;
  uint32_t Members() const { return uint32_t(_members->All().size()); }
  uint16_t AddMember(const TreeElement& member, MemberKey key);
  void Insert(TreeElement& element);
  TreeElement& Child(std::string_view key) const;
  template <class T> static T& Cast(TreeElement& child) {
    if (T* cast = As<T>(&child)) return *cast;
    throw std::bad_cast();
  }

  const SectionMembers* _members = &SectionMembers::None;
  TreeItems _items;
};

inline PropertiesContainer* TreeElement::AsContainer() {
  return Kind == TreeElementKind::Section ? static_cast<PropertiesContainer*>(this) : nullptr;
}
