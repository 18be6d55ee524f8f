// The options and the tabs of the filter's window.
#pragma once
#include <optional>

#include "engine/localisation/loc_string.hpp"
#include "engine/math/color.hpp"
#include "engine/scene/component.hpp"
#include "game/items/definitions/item_category.hpp"

class ItemUICategoryToggle;
class Sprite;
class UILocalizedLabel;
class UiButton;
class UiGraphic;
class UiGroup;
class UiImage;
class UiToggle;

class Window_EquipmentFilter_Option : public Component {
 public:
  void SetType(Ptr<Sprite> icon, LocString name);
  void SetRarity(Color color, LocString name);
  void SetGrade(int stars);

  void SetState(bool selected, int count);
  void SetLootState(bool on, bool partial);  // partial: it is on for some of the categories
  void SetLocked(bool locked);

  UiButton& Button() const { return *_button; }
  void Describe(Fields& f) override;

 private:
  void Show(bool icon, bool swatch, int stars);

  Ref<UiButton> _button;
  Ref<UiGroup> _canvasGroup, _selectedGroup;
  Ref<UiImage> _icon;
  Ref<UiGraphic> _swatch;
  Ref<Transform> _stars;
  Ref<UILocalizedLabel> _label, _count;
  Ref<SceneObject> _partial, _lock;
  float _emptyAlpha = 0.45f, _partialAlpha = 0.4f;
};

// Lies on the object of an ordinary item tab, and shows how many options are switched off for its category.
class Window_EquipmentFilter_LootTab : public Component {
 public:
  UiToggle& Toggle() const;
  std::optional<ItemCategory> Category() const;  // nullopt for the tab of all categories
  const LocString& Name() const;
  void ShowDisabledCount(int count);

  void Describe(Fields& f) override;

 private:
  Ref<ItemUICategoryToggle> _tab;
  Ref<UILocalizedLabel> _label, _badgeCount;
  Ref<SceneObject> _badge;
};
