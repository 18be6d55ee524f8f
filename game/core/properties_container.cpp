/*
 * Manages the two kinds of children of a section: fixed members, found by their distance from the
 * section's own address, and items that come and go. Insert and RemoveWithoutNotify keep an item's
 * parent and the list of items in step; the notifying calls build on them and then report the
 * change up to the root.
 */
#include "game/core/properties_container.hpp"

uint16_t PropertiesContainer::AddMember(const TreeElement& member, MemberKey key) {
  const uint32_t number = Members();
  // The subtraction is unsigned, so an address before the section wraps round to a huge distance
  // and fails the assert as well.
  const auto distance = reinterpret_cast<uintptr_t>(&member) - reinterpret_cast<uintptr_t>(this);
  assert(distance < 1 << 24 && "a member stands in its section, not somewhere else in memory");
  _members = _members->With({key.Text, uint32_t(distance), member.Kind});
  return uint16_t(number);
}

TreeElement* PropertiesContainer::Find(const SoughtKey& key) const {
  if (int member = _members->Find(key); member >= 0) return At(uint32_t(member));
  return _items.Find(key);
}

TreeElement& PropertiesContainer::Child(std::string_view key) const {
  if (auto* child = Find(key)) return *child;
  throw std::out_of_range(fmt::format("\"{}\" has no child \"{}\"", Path(), key));
}

// The inverse of At: with 3 members, the item numbered 2 has place 5.
uint32_t PropertiesContainer::PlaceOf(const TreeElement& child) const {
  return child._place == Place::Section ? child._number : Members() + child._item->_number;
}

void PropertiesContainer::Insert(TreeElement& element) {
  if (element._place != Place::Item) throw std::invalid_argument("only what was made with Make can be added");
  TreeItem& item = *element._item;
  const SoughtKey key = element.Key();
  if (Find(key)) throw std::invalid_argument(fmt::format("\"{}\" already has a child \"{}\"", Path(), key.Text));
  // A section below itself would close a ring of parents, and RaiseChanged would climb it forever.
  // These checks all come before the first change, so a refused element leaves the tree as it was.
  for (const TreeElement* above = this; above; above = above->Parent())
    if (above == &element) throw std::invalid_argument("a section can't stand below itself");
  item._parent = this;
  element.OnParentChanged();
  _items.Insert(key, element, item);
}

bool PropertiesContainer::RemoveWithoutNotify(const SoughtKey& key) {
  auto* element = _items.Find(key);
  if (!element) return false;
  if (element->Parent() == this) {  // it may have been added elsewhere already
    element->_item->_parent = nullptr;
    element->OnParentChanged();
  }
  _items.Erase(key);
  return true;
}

bool PropertiesContainer::Remove(const SoughtKey& key) {
  // The Ptr holds on to the element, which handlers still receive after it has left the items.
  Ptr<TreeElement> element = _items.Find(key);
  if (!element || !RemoveWithoutNotify(key)) return false;
  PropertyRemoved.Raise(*this, *element);
  RaiseChanged();
  return true;
}

void PropertiesContainer::RestoreToDefaultValues() {
  for (auto& value : Query<IObservableProperty<>>()) value.RestoreToDefaultValue();
}

// Listeners of the nearest section are called first, those of the root last.
void PropertiesContainer::RaiseChanged() const {
  for (auto* section = this; section; section = section->Parent())
    if (!section->Changed.IsEmpty()) section->Changed.RaiseGuarded();
}

void RaiseChangedAbove(const TreeElement& element) {
  if (auto* section = element.Parent()) section->RaiseChanged();
}
