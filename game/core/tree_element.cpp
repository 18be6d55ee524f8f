/*
 * Finds out where an element stands by following its place upwards. A member leads to its section
 * and an item to the section that contains it, while an element elsewhere or an item without a
 * parent ends the way.
 */
#include "game/core/tree_element.hpp"

#include "game/core/properties_container.hpp"

// The number from AddMember later finds the key in the section's list, so a member stores no key.
// Kind, Tags and _place are declared before _number, so they are already set during that call.
TreeElement::TreeElement(TreeElementKind kind, PropertiesContainer* parent, MemberKey key, TreeElementsTags tags)
    : Kind(kind), Tags(tags), _place(Place::Section), _number(parent->AddMember(*this, key)), _section(parent) {}

std::string_view TreeElement::Key() const {
  if (_place == Place::Section) return _section->_members->All()[_number].Key;
  return _place == Place::Item ? _item->_key.Text() : "";
}

PropertiesContainer* TreeElement::Parent() const {
  if (_place == Place::Section) return _section;
  return _place == Place::Item ? _item->_parent : nullptr;
}

std::string TreeElement::Path() const {
  std::string path(Key());
  // Grows from the end: "c" becomes "b.c", then "a.b.c".
  for (auto* above = Parent(); above; above = above->Parent()) path.insert(0, 1, '.').insert(0, above->Key());
  return path;
}

const Entity& TreeElement::Home() const {
  // Sections can be members of sections, so several steps may be needed.
  const TreeElement* element = this;
  while (element->_place == Place::Section) element = element->_section;
  return element->_place == Place::Item ? *element->_item : *element->_home;
}

TreeItem::TreeItem(std::string_view key) : _key(key) {
  if (key.contains('.'))
    throw std::invalid_argument(fmt::format(
        "Used key are [{}]. DO NOT use keys with '.' inside. Serializers for some reason going crazy; It can kill "
        "whole save file. Consider replacing by '_'",
        key));
}
