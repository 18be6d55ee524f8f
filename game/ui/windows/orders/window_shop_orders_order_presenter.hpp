// The card of one order: what is asked for, what is paid, and the piece that the hero is about to give.
#pragma once
#include <vector>

#include "engine/scene/component.hpp"
#include "game/ui/kit/widgets/ui_alert.hpp"

class IInventoryItem;
class MerchantOrder;
class PricePresenter;
class Tooltip;
class UIInventoryItem;
class UILocalizedLabel;
class UIShopOrderRerollButton;
class UiButton;
class UiGraphic;
class UiGroup;
class UiImage;
class UiLayoutElement;

class Window_ShopOrders_OrderPresenter : public Component, public IAlertSource {
 public:
  using Row = Window_ShopOrders_OrderPresenter;
  Event<Row&> Clicked;           // the player wants to pick an item for the order
  Event<Row&> CompletedClicked;  // an item was given
  Event<Row&> Rerolled;

  void Initialize(Ptr<MerchantOrder> order, bool isAtBoard);  // false in the quest log, where nothing is given
  const MerchantOrder& Order() const { return *_order; }
  SceneObject& NextControl() const;  // the control that the player needs next

  void SetItem(Ptr<IInventoryItem> item);  // null empties it
  void ValidateSelectedItem();             // after the hero has given something away
  void CalculateAvailableItemsCount(const std::vector<Ptr<IInventoryItem>>& items);

  int Count() const override;  // how many of the hero's items fit; 0 once one is picked

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void ShowWhetherOpen();
  void ShowWanted();
  void ShowStars();
  void ShowLines();
  void AddLine(const LocString& text);
  void ShowPicked();
  void ShowProgress();
  void UpdateItemImage();
  void UpdateSize();
  Task<> ShowIcon();
  void Accept();
  void Deliver();
  void ShowOnMap();

  Ref<UIInventoryItem> _item;
  Ref<PricePresenter> _sellPrice;
  Ref<Tooltip> _tooltip;
  Ref<UiButton> _button, _complete, _accept, _showOnMap;
  Ref<UiLayoutElement> _layoutElement;
  Ref<UILocalizedLabel> _itemDataName, _requiredCount, _levelLabel, _itemCategory, _entryTemplate;
  Ref<UiImage> _itemImage;
  Ref<UiGraphic> _styleColorGradient;
  Ref<Transform> _rarityStars, _entriesHolder;
  Ref<SceneObject> _rarityStarsEmpty, _rarityStarsPlus, _lineDelimiter, _hint, _validationError, _boughtHint,
      _closedOverlay, _acceptContent, _acceptedContent;
  Ref<UIShopOrderRerollButton> _reroll;
  Ref<UiGroup> _openGroup;  // the controls that are disabled once the order is completed
  int _minHeight = 365, _entryHeight = 50, _lineDelimiterHeight = 20, _extraHeight = 100;

  Ptr<MerchantOrder> _order;
  bool _isAtBoard = false;
  Ptr<IInventoryItem> _picked;
  int _availableItemsCount = 0;
  Subscription _completedWatch;
};
