// A card with the item that the hero wears in a slot. It slides out from under the list of items for that slot.
#pragma once
#include "engine/scene/component.hpp"
#include "engine/tween/tween.hpp"
#include "game/items/views/i_inventory_item.hpp"

class DimOverlay;
class UIItemDetails;
class UILocalizedLabel;
class UiButton;
class UiGroup;
class UiRect;

class EquipmentCompare : public Component {
 public:
  bool IsPanelActive() const;
  void SetEquipped(Ptr<IInventoryItem> item);  // null for an empty slot
  void SetSelected(Ptr<IInventoryItem> item);
  Task<> Toggle();  // may be called during a slide
  void Close();     // at once

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void SetOpen(bool open);
  void Present();
  void UpdateOverlays();
  Task<> Enter();
  Task<> Exit();
  Task<> Slide(float x);

  Ref<UiButton> _toggle;
  Ref<UILocalizedLabel> _toggleLabel;
  Ref<UiRect> _panel, _card;
  Ref<UIItemDetails> _details;
  Ref<SceneObject> _emptySlot, _sameItem;
  Ref<DimOverlay> _dim;
  Ref<UiGroup> _covered;  // the controls below the card, disabled while it is open
  float _gap = 30, _duration = 0.25f;
  Ease _ease = Ease::OutQuad;

  Ptr<IInventoryItem> _equipped, _selected;
  bool _isOpen = false;
  Tween _slide;
};
