// Opens the loot filter, and shows how many rarities and grades it lets through.
#pragma once
#include "engine/scene/component.hpp"

class UILocalizedLabel;
class UiButton;

class LootFilterButton : public Component {
 public:
  Task<> Open();
  void Refresh();

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<UiButton> _button;
  Ref<SceneObject> _badge;
  Ref<UILocalizedLabel> _badgeCount;
};
