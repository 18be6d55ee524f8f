// Play time that savers have not yet added to their trees.
#pragma once
#include "game/core/properties_container.hpp"

namespace UnsavedPlayTime {
// `accrue` adds what has been played to the tree, and takes the place of an earlier one.
void Register(const PropertiesContainer& tree, Callback<void()> accrue);
void AccrueInto(const PropertiesContainer& tree);  // for whoever is about to compare or copy it
void Reset();
}  // namespace UnsavedPlayTime
