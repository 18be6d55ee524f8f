// The blacksmith's window: he makes a damaged piece whole for money and materials.
#pragma once
#include <vector>

#include "engine/assets/asset_ref.hpp"
#include "game/items/definitions/item_category.hpp"
#include "game/items/reward.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"

class ItemUICategoryToggle;
class PricePresenter;
class RequiredResourcesRow;
class UIInventoryItem;
class UIInventoryScroll;

class Window_Repair : public KorvaneWindow {
 public:
  struct Cost {
    CurrencyAmount Price;
    std::vector<ResourceCount> Resources;  // amounts up to one half are left out
  };

  static bool Filter(IInventoryItem& item);        // a weapon or armour that isn't whole
  static Cost CostOf(const IInventoryItem& item);  // for an item that passes Filter

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void List(ItemCategory category);
  void ShowSelected();
  void Repair();

  Ref<UIInventoryScroll> _scroll;
  std::vector<Ref<ItemUICategoryToggle>> _toggles;
  Ref<UiButton> _purchase;
  Ref<PricePresenter> _price;
  Ref<RequiredResourcesRow> _resources;
  Ref<UIInventoryItem> _selectedPresenter;
  Ref<SceneObject> _order, _noResourcesRequired;  // the first holds all that is about the selected piece
  Ref<SceneObject> _nothingSelected;
  AssetRef<AudioEffect> _purchaseSfxRef, _repairSfxRef;
};
