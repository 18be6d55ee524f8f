// Where the focus goes among controls that are laid out freely.
#pragma once
#include <span>
#include <vector>

#include "engine/ui/widgets/ui_selectable.hpp"

namespace SettingsNavigation {
inline constexpr float SidewaysCost = 10;  // what lies straight ahead wins over what is nearer but aside

void CollectInteractable(const Component& root, std::vector<Ref<UiSelectable>>& into);  // in the order of the tree
Ref<UiSelectable> Find(const UiSelectable& from, MoveDirection direction,
                       std::span<const Ref<UiSelectable>> candidates);
void Link(std::span<const Ref<UiSelectable>> controls);  // each with what Find gives in the four directions
}  // namespace SettingsNavigation
