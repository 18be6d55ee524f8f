// A tab above a list of items, which stands for one category. Its look is the preset "item-tab".
#pragma once
#include "engine/scene/component.hpp"
#include "game/items/definitions/item_category.hpp"

class UiToggle;

class ItemUICategoryToggle : public Component {
 public:
  UiToggle& Toggle() const { return *_toggle; }
  ItemCategory Category() const { return _category; }
  void UpdateUI(bool isOn);

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<UiToggle> _toggle;
  ItemCategory _category;
  Ref<SceneObject> _selected, _normal, _active;
};
