// The panel that shows one item in full: a head in its style, a column of rows, and the buttons that its window asks
// for.
#pragma once
#include <span>
#include <vector>

#include "engine/scene/component.hpp"
#include "game/items/definitions/localized_stat_entry.hpp"
#include "game/items/usable/context_button.hpp"
#include "game/ui/kit/widgets/row_pool.hpp"

class CraftingSchemaData;
class EquipmentData;
class PricePresenter;
class UIDetailsDescriptionCrossedLinePresenter;
class UIDetailsDescriptionEquipmentSetPresenter;
class UIDetailsDescriptionItemPresenter;
class UIInventoryItem;
class UIItemDetails_RechargeProgressBar;
class UILocalizedLabel;
class UiButton;
class UiGraphic;
class UiGroup;
class UiScroll;
struct ResourceCount;

// Its template is "ItemDetails". It begins hidden.
class UIItemDetails : public Component {
 public:
  using ButtonType = ContextButtonType;
  using ButtonSettings = ContextButton;
  using ButtonSource = Callback<std::vector<ButtonSettings>()>;

  // Shows the item; null hides the panel. After a button was pressed, the panel refreshes itself in the next
  // Phase::Update.
  void Initialize(Ptr<IInventoryItem> item, std::vector<ButtonSettings> buttonSettings = {},
                  std::vector<LocString> lostLines = {});
  // For buttons that depend on the item's state: the source is called again at each refill.
  void Initialize(Ptr<IInventoryItem> item, ButtonSource buttonSource, std::vector<LocString> lostLines = {});

  const Ptr<IInventoryItem>& ItemData() const { return _itemData; }  // the last one shown, even while hidden
  Event<> Shown, Hidden;
  void ScheduleRefresh();           // after the item was changed elsewhere
  SceneObject* LastButton() const;  // null without buttons, or while hidden

  // Adds a pooled copy of the model as the last row, until the next fill.
  SceneObject& SpawnRow(SceneObject& model);
  template <class T> T& SpawnRow(T& model) { return *SpawnRow(model.Object()).template Find<T>(); }
  Transform& PoolRoot() { return _rows.Root(); }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void Present(const Ptr<IInventoryItem>& item);
  void Refill();
  void SetVisible(bool visible);
  void BuildButtons(bool isOtherItem);
  void AddButton(const ButtonSettings& settings);
  UiButton& TemplateOf(ButtonType type) const;
  Task<> ScrollToTop();

  // ui_item_details_rows.cpp
  void ClearRows();
  void BuildRows(IInventoryItem& item);
  void AddStatLines(IInventoryItem& item);
  void AddStatLine(const LocalizedStatEntry& entry);
  void AddQuestButton(const IInventoryItem& item);
  void AddLostLines();
  void AddSetBonuses(IInventoryItem& item, EquipmentData& equipment);
  void AddCraftingSchema(const IInventoryItem& item, const CraftingSchemaData& schema);
  void AddSources(const IInventoryItem& item);
  void AddAppliedSeals(const IInventoryItem& item);
  void AddDismantleResources(const EquipmentData& equipment);
  void AddSealsOfAChest();
  void AddListedItems(SceneObject& heading, const UIDetailsDescriptionItemPresenter& model,
                      std::span<const ResourceCount> items);
  void AddText(SceneObject& model, LocString text);  // a pooled row with a label in it
  template <class T> T& CreateRow(const T& model);   // destroyed at the next fill
  void FillHead(IInventoryItem& item);

  Ref<UiGroup> _canvasGroup;
  Ref<UiScroll> _scroll;
  Ref<Transform> _buttonsHolder, _statsHolder, _spacer;
  Ref<UILocalizedLabel> _mainStat;

  Ref<UIInventoryItem> _item;
  Ref<UILocalizedLabel> _kind, _mass;
  Ref<UiGraphic> _headerBackground, _headerDeco, _headerGlow;
  Ref<SceneObject> _massHolder, _countBg;
  Ref<PricePresenter> _basePricePresenter;
  bool _showsBasePrice = true;  // false where the item has another price

  Ref<UiButton> _mainButtonTemplate, _negativeButtonTemplate, _neutralButtonTemplate, _rewardedButtonTemplate,
      _showQuestTemplate;
  Ref<SceneObject> _statTemplate, _descriptionTemplate, _delimiterTemplate, _sourceTemplate;
  Ref<SceneObject> _sourceMarkTemplate, _canDropHeaderTemplate, _craftingSchemaResultHeaderTemplate,
      _craftingSchemaResourcesHeaderTemplate, _dismantleResourcesHeaderTemplate, _appliedSealsHeaderTemplate,
      _lostLinesHeaderTemplate, _appliedSealsHolderTemplate;
  Ref<UIItemDetails_RechargeProgressBar> _rechargeProgressBarTemplate;
  Ref<UIDetailsDescriptionItemPresenter> _appliedSealPresenterTemplate, _craftingResourcePresenterTemplate;
  Ref<UIDetailsDescriptionEquipmentSetPresenter> _equipmentSetPresenter;
  Ref<UIDetailsDescriptionCrossedLinePresenter> _lostLineTemplate;

  Ptr<IInventoryItem> _itemData;
  ButtonSource _buttonSource;
  std::vector<LocString> _lostLines;
  Subscription _refreshRequests, _wear, _count;
  RowPool _rows{Object()};
  std::vector<Ref<UILocalizedLabel>> _boundLabels;  // in pooled rows; cleared before the rows return to the pool
  std::vector<Ref<SceneObject>> _dynamicContent;
  bool _initialized = false, _isShown = false;
};
