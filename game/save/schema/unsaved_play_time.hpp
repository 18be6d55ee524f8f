// Play time that savers have not yet added to their trees.
#pragma once
#include "game/core/properties_container.hpp"

namespace UnsavedPlayTime {
// Registers the function that adds unsaved play time to this tree. It replaces an earlier one.
void Register(const PropertiesContainer& tree, Callback<void()> accrue);
void AccrueInto(const PropertiesContainer& tree);  // call it before comparing or copying the tree
void Reset();
}  // namespace UnsavedPlayTime
