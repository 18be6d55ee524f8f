// A section that older saves have and newer ones don't.
#pragma once
#include "game/core/tree_element.hpp"

// Receives the section's JSON when a save is loaded, for a migration to read, and is never written.
class LoadOnlyNode final : public TreeElement {
 public:
  LoadOnlyNode(PropertiesContainer* parent, MemberKey key)
      : TreeElement(TreeElementKind::OldSection, parent, key, {}) {}

  std::string Json;  // compact; empty when nothing was loaded or all of it was read
};
