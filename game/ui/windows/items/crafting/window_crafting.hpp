// The forge: the player picks a schema, pays, and plays a game of timing, in which he hits the zones of one or more
// bars.
#pragma once
#include "game/ui/kit/windows/asks_player.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"

class CraftingSchemaData;
class IInventoryItem;
class ItemChoiceOverlay;
class PricePresenter;
class RequiredResourcesRow;
class UIInventoryItem;
class UILocalizedLabel;
class UiSlider;
class WindowCraftingBarDifficulty;
class Window_CraftingBar;

// The gold is taken at the start, the resources only when the piece is done. The code that opens the window swings the
// hammer: it listens to ClickedHit, and calls ApplyHit when the hammer lands.
class Window_Crafting : public KorvaneWindow, public IAsksPlayer {
 public:
  static inline Event<CraftingSchemaData&> ItemCrafted;
  Event<Ref<CraftingSchemaData>> SchemaSelected;  // null once the choice is cleared
  Event<> BeginCrafting, EndCrafting, ClickedHit;

  void SelectSchema(Ptr<IInventoryItem> schemaItem);  // null, or an item that isn't a schema, clears the choice
  bool ApplyHit();                                    // whether a new zone was struck
  float NormalizedProgress() const;
  bool IsForging() const { return _craft && !_craft.Cancelled(); }
  Ref<Window_CraftingBar> CurrentBar() const { return _currentBar; }

  bool AwaitsAnswer() const override { return bool(_craft); }  // the hero has paid for the piece
  void OnCreated() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 protected:
  void InternalBack() override;  // ends an unfinished craft; without a craft, closes the open list or the window

 private:
  void PresentSchema();
  void BuildBars();
  void FocusNextStep();
  int SumOverBars(int (Window_CraftingBar::*count)() const) const;

  Task<> BeginCraft();
  Task<> PlayBar(Ref<Window_CraftingBar> bar, CancelToken craft);
  Task<> ApplyHitAsync();
  float CalculateCraftingGrade();
  Task<> CompleteCraft(float craftingGrade);
  Ptr<IInventoryItem> ConsumeResourcesAndReceiveCraftedItem(float craftingGrade);
  Task<> CompleteMiniGame();
  Task<> TurnPage(Ref<SceneObject> from, Ref<SceneObject> to);

  Ref<SceneObject> _resourcesPage, _selectSchemaTooltip;
  Ref<UIInventoryItem> _selectedSchemaPresenter;
  Ref<ItemChoiceOverlay> _selectSchemaOverlay;
  Ref<RequiredResourcesRow> _requiredResources;
  Ref<PricePresenter> _price;
  Ref<UiButton> _beginCraftingButton;
  Ptr<AudioEffect> _purchaseSfx;

  Ref<SceneObject> _miniGamePage;
  Ref<Transform> _barsHolder;
  Ptr<Template> _bar;
  std::vector<Ptr<WindowCraftingBarDifficulty>> _difficulties;  // by bar; the last one serves all further bars
  Ref<UiButton> _hitButton, _leaveButton;                       // the second does the same as Back
  Ref<UiSlider> _gradeIndicator;

  Ptr<IInventoryItem> _schemaItem;
  Ref<CraftingSchemaData> _schemaData;
  std::vector<Ref<Window_CraftingBar>> _bars;
  Ref<Window_CraftingBar> _currentBar;
  bool _isPieceMade = false;
  CancelSource _craft;  // set from the payment until the first page is shown again
};
