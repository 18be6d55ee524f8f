// Where the player has put the controls on the screen.
#pragma once
#include "game/core/items_container.hpp"

enum class MoveStickModes { MoveStickFixed, MoveStickFloating, MoveStickDynamic };

struct MobileUIControl : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<Vec2Int> AnchoredPosition{this, "AnchoredPosition"};
  ObservableProperty<float> LocalScale{this, "LocalScale", 1};

  void Reset() {
    AnchoredPosition.RestoreToDefaultValue();
    LocalScale.RestoreToDefaultValue();
  }
};

struct MobileUIArea : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<Vec2Int> OffsetMin{this, "OffsetMin"}, OffsetMax{this, "OffsetMax"};
};

// The controls. ControlLayout::KeyOf makes their keys from the names of their scene objects.
struct MobileUI : AutoExpandItemsContainer<MobileUIControl> {
  using AutoExpandItemsContainer::AutoExpandItemsContainer;
  ObservableProperty<float> Scale{this, "Scale", 1};
  ObservableProperty<MoveStickModes> MoveStickMode{this, "MoveStickMode", MoveStickModes::MoveStickFloating};
  MobileUIArea MoveStickZone{this, "MoveStickZone"};
  ObservableProperty<bool> SnapToButtons{this, "SnapToButtons", true};

  MobileUIControl& MoveStick() { return (*this)["MoveStick"]; }
  void ResetLayout();  // resets only positions and sizes
};
