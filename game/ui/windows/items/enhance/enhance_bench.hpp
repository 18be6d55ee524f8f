// The panel in which materials are chosen to raise the level of one piece, with a preview of its stats. Both a window
// and a page contain it.
#pragma once
#include <optional>
#include <vector>

#include "engine/localisation/loc_string.hpp"
#include "engine/scene/component.hpp"

class AudioEffect;
class Enhancement;
class IInventoryItem;
class PageOverlay;
class PricePresenter;
class UIExperienceLevel;
class UIInventoryItem;
class UIInventoryScroll;
class UILocalizedLabel;
class UiButton;
class UiDropdown;

// One stat that rises with the level: its value now, and after the enhancement.
class Window_EnhanceItem_Stat : public Component {
 public:
  void Initialize(LocString statName, std::string_view value, std::optional<std::string_view> previewValue);
  void Describe(Fields& f) override;

 private:
  std::vector<Ref<SceneObject>> _previewObjects;
  Ref<UILocalizedLabel> _title, _value, _previewValue;
};

// Its template is "EnhanceBench".
class EnhanceBench : public Component {
 public:
  void Initialize(Ptr<IInventoryItem> item);  // works even while it isn't shown
  bool Back();                                // true if it has closed its list or its dropdown
  void AutoAdd();
  Task<> Enhance();

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void BindList();
  void ShowAutoAddOptions();
  void ListMaterials();
  void ClearSelection();
  Enhancement Offer() const;  // for the selected materials
  void UpdateSlots();
  void ShowStats(int addExperiencePreview);
  void SlotClicked();
  void FocusNextStep();

  std::vector<Ref<UIInventoryItem>> _slots;
  Ref<PageOverlay> _selectionOverlay;
  Ref<UIInventoryScroll> _scroll;
  Ref<UIExperienceLevel> _expUI;
  Ref<PricePresenter> _pricePresenter;
  Ref<UiButton> _enhance, _autoAdd;
  Ref<UiDropdown> _autoAddStars;
  Ref<Window_EnhanceItem_Stat> _statTemplate;
  Ref<Transform> _statsContent;
  Ref<SceneObject> _maxLevelReached;
  Ptr<AudioEffect> _enhanceSfx;

  Ptr<IInventoryItem> _item;
  bool _isEnhancing = false;  // stays true while the question about wasted ore is open
};
