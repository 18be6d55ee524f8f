// Finds which control gets the focus when the player presses a direction, from where the controls are on the screen.
#pragma once
#include <span>
#include <vector>

#include "engine/ui/widgets/ui_selectable.hpp"

namespace SettingsNavigation {
// Sideways distance counts this many times as much as distance ahead, so a control straight ahead wins over a nearer
// one to the side.
inline constexpr float SidewaysCost = 10;

void CollectInteractable(const Component& root, std::vector<Ref<UiSelectable>>& into);  // in the order of the tree
Ref<UiSelectable> Find(const UiSelectable& from, MoveDirection direction,
                       std::span<const Ref<UiSelectable>> candidates);
void Link(std::span<const Ref<UiSelectable>> controls);  // links each one to what Find returns in the four directions
}  // namespace SettingsNavigation
