// A section that older saves have and newer ones don't.
#pragma once
#include "game/core/tree_element.hpp"

// Receives the section's JSON when a save is loaded, so that a migration can read it. It is never saved itself.
class LoadOnlyNode final : public TreeElement {
 public:
  LoadOnlyNode(PropertiesContainer* parent, MemberKey key)
      : TreeElement(TreeElementKind::OldSection, parent, key, {}) {}

  std::string Json;  // compact; empty if nothing was loaded, or the migration has cleared it
};
