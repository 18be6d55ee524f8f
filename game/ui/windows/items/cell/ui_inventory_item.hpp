// The cell in which windows show one item. Its look is the preset "item-cell".
#pragma once
#include <string>
#include <vector>

#include "engine/scene/component.hpp"
#include "engine/tween/tween.hpp"
#include "game/ui/kit/widgets/ui_alert.hpp"
#include "game/ui/windows/items/cell/i_inventory_item_presenter.hpp"

class UIItemElements;
class UILocalizedLabel;
class UiButton;
class UiGraphic;
class UiImage;
class UiRect;

// It follows the item's count, flags, level and durability. Without a click handler, a click opens the item's details.
class UIInventoryItem : public Component, public IInventoryItemPresenter, public IAlertSource {
 public:
  void Present(Ptr<UIInventoryItemAdapter> adapter, ClickHandler clicked = {},
               ClickHandler clickedDeselect = {}) override;
  void Detach() override;
  SceneObject& CellObject() const override { return Object(); }
  Ptr<IInventoryItem> Item() const override { return _adapter ? _adapter->Item : nullptr; }
  const Ptr<UIInventoryItemAdapter>& ItemAdapter() const override { return _adapter; }
  Ref<::ItemStyle> ItemStyle() const;

  // The flags of the adapter, which must not be null.
  ObservableProperty<bool>& IsSelected() const { return _adapter->IsSelected; }
  ObservableProperty<bool>& MultiSelectionEnabled() const { return _adapter->MultiSelectionEnabled; }
  ObservableProperty<bool>& IsInteractable() const { return _adapter->IsInteractable; }

  int Count() const override;  // 1 while the player hasn't seen the item
  void Shake();                // to show a refusal

  void OnCreated() override;
  void OnDestroyed() override { Unsubscribe(); }
  void Describe(Fields& f) override;

 private:
  using Redraw = Callback<void(IObservableProperty<>&)>;
  struct Watch {
    Ref<IObservableProperty<>> Property;
    const Redraw* Handler;
  };

  Redraw Calling(void (UIInventoryItem::*draw)());
  void Follow(Ref<IObservableProperty<>> property, const Redraw& handler);
  void Unsubscribe();
  void Click();
  Ref<IObservableProperty<bool>> Seen() const;
  void TellUpdated();
  void ScheduleSelection();

  // ui_inventory_item_look.cpp
  void PresentItem();
  void PresentEmpty();
  void SetStyle(Ref<::ItemStyle> style);
  void ShowNames();
  void ShowIcons();
  Ptr<Sprite> IfLoaded(const Task<Ptr<Sprite>>& icon);
  Task<> ShowIconsAfter(Task<Ptr<Sprite>> icon);
  void ShowInteractable();
  void ShowSelection();
  void ShowCount();
  void ShowMarks();
  void ShowRarity();
  void ShowLevel();
  void ShowDurability();

  Ref<UiButton> _button, _multiSelectionDeselect;
  Ref<UiRect> _content;
  Ref<UiImage> _icon, _durabilitySlider;
  std::vector<Ref<UiImage>> _additionalIcons;  // show what a recipe makes
  Ref<UiGraphic> _background, _gradient;
  Ref<UIItemElements> _elements;
  Ref<UILocalizedLabel> _countLabel, _nameLabel, _levelLabel, _levelLabelExtended, _durabilityLabel, _selectedCount;
  Ref<Transform> _ascendingStars, _rarityStars;
  Ref<SceneObject> _selection, _multiSelection, _multiSelectedCheckMark, _equipped, _locked, _levelHolder,
      _corruptedOverlay, _merchantOrderOverlay, _craftingSchemaTemplate, _durabilityHolder, _empty;

  Ptr<UIInventoryItemAdapter> _adapter;
  ClickHandler _clicked, _clickedDeselect;
  unsigned _presentItemVersion = 0;  // an icon that has loaded is shown only if this hasn't changed meanwhile
  Tween _shake;

  // Made once, so that a list can hand the cell from item to item without allocating.
  const Redraw _interactableChanged = Calling(&UIInventoryItem::ShowInteractable),
               _selectionChanged = Calling(&UIInventoryItem::ScheduleSelection),
               _seenChanged = Calling(&UIInventoryItem::TellUpdated),
               _countChanged = Calling(&UIInventoryItem::ShowCount),
               _marksChanged = Calling(&UIInventoryItem::ShowMarks),
               _levelChanged = Calling(&UIInventoryItem::ShowLevel),
               _durabilityChanged = Calling(&UIInventoryItem::ShowDurability);
  std::vector<Watch> _watches;
  std::vector<Event<IObservableProperty<>&>> _spareListeners;  // emptied lists of the last item, lent to the next
  std::string _text;
};
