// A section of the save tree.
#pragma once
#include "engine/core/event.hpp"
#include "game/core/observable_property.hpp"
#include "game/core/section_members.hpp"
#include "game/core/tree_items.hpp"
#include "game/core/tree_walk.hpp"

// Holds values and other sections. A section of the save derives from it and has a member for each of them, which names
// its key; their order is that of the saved text:
//
//   struct MapNote : PropertiesContainer {
//     using PropertiesContainer::PropertiesContainer;
//     ObservableProperty<float> X{this, "X"}, Z{this, "Z"};
//     ObservableProperty<std::string> Icon{this, "Icon"};
//   };
//
// Besides its members, which stay, it may have items, which come and go. What is missing throws std::out_of_range, an
// element of another type std::bad_cast, a taken key std::invalid_argument.
class PropertiesContainer : public TreeElement {
 public:
  // A section is a member of another section, an item in one, or a member of some entity outside any tree.
  PropertiesContainer(PropertiesContainer* parent, MemberKey key, TreeElementsTags tags = {})
      : TreeElement(TreeElementKind::Section, parent, key, tags) {}
  explicit PropertiesContainer(TreeItem* item) : TreeElement(TreeElementKind::Section, item) {}
  explicit PropertiesContainer(Entity* home) : TreeElement(TreeElementKind::Section, home) {}
  ~PropertiesContainer() { _items.Orphan(*this); }

  // Raised after the change. An exception from a handler reaches the code that made the change, which isn't undone.
  Event<PropertiesContainer&, TreeElement&> PropertyAdded, PropertyRemoved;

  // Something changed in here or below: a value was set, an item added or removed, unless that was done silently. This
  // is all that a saver needs to hear.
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
  // The value under the key, nullptr if it is one of another type.
  template <class T> IObservableProperty<T>* Get(std::string_view key) const {
    return As<IObservableProperty<T>>(&Child(key));
  }
  TreeElement* Find(const SoughtKey& key) const;  // nullptr if there is none

  // Every T below, parents before their children; or the children alone. For range-based loops, whose body may change
  // the tree: what is added meanwhile may be met or not.
  template <class T> TreeWalk<T> Query() const { return {*this, true}; }
  template <class T> TreeWalk<T> Query(bool includeSelf) { return {*this, true, includeSelf}; }
  template <class T> TreeWalk<T> ShallowQuery() const { return {*this, false}; }

  void RestoreToDefaultValues();  // of every value below

  // Children by their places: first the members, then the items, among which there may be gaps.
  uint32_t Places() const { return Members() + _items.Places(); }
  TreeElement* At(uint32_t place) const {
    if (place < Members()) return &MemberAt(_members->All()[place]);
    return _items.At(place - Members());
  }
  uint32_t PlaceOf(const TreeElement& child) const;

  // The same, split up for those who go through large trees.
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
