/*
 * Lets the player choose materials for one item, previews the result and carries out the
 * enhancement. The selection in the scroll list is the record of what is chosen: UpdateSlots
 * derives the slots, price, experience and stats from it, and Enhance builds its offer from it
 * too. Changes to the selection schedule that update instead of running it on the spot. Initialize
 * must have accepted an item before UpdateSlots or the material filter runs, since both
 * dereference _item.
 */
#include "game/ui/windows/items/enhance/enhance_bench.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_dropdown.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/economy/shop/price_presenter.hpp"
#include "game/items/crafting/enhancement.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/modifiers/level_up_modifier_base.hpp"
#include "game/items/rewards_receiver_interface.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/scheduler.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/hud/progress/ui_experience_level.hpp"
#include "game/ui/windows/items/bench/page_overlay.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"
#include "game/ui/windows/items/enhance/window_enhance_item_lose_experience_confirmation.hpp"
#include "game/ui/windows/items/list/ui_inventory_scroll.hpp"

REGISTER_TYPE(Window_EnhanceItem_Stat);
REGISTER_TYPE(EnhanceBench);

// Keeps the order of the adapters, so index i means the same entry in both lists. AutoAdd relies
// on this when it turns a pick's Index back into an adapter.
static UIInventoryScroll::Items ItemsBehind(const std::vector<UIInventoryScroll::Adapter>& adapters) {
  UIInventoryScroll::Items items;
  for (auto& adapter : adapters) items.push_back(adapter->Item);
  return items;
}

void Window_EnhanceItem_Stat::Describe(Fields& f) {
  f("previewObjects", _previewObjects);
  f("title", _title, Fill::Required);
  f("value", _value, Fill::Required);
  f("previewValue", _previewValue, Fill::Required);
}

void Window_EnhanceItem_Stat::Initialize(LocString statName, std::string_view value,
                                         std::optional<std::string_view> previewValue) {
  for (auto part : _previewObjects) part->SetActive(previewValue.has_value());
  _title->Subscribe(std::move(statName));
  _value->SetText(value);
  _previewValue->SetText(previewValue.value_or(""));
}

void EnhanceBench::Describe(Fields& f) {
  f("slots", _slots);
  f("selectionOverlay", _selectionOverlay, Fill::Required);
  f("materials", _scroll, Fill::Required);
  f("expUI", _expUI, Fill::Child);
  f("pricePresenter", _pricePresenter, Fill::Required);
  f("enhance", _enhance, Fill::Required);
  f("autoAdd", _autoAdd, Fill::Required);
  f("autoAddStars", _autoAddStars, Fill::Required);
  f("statTemplate", _statTemplate, Fill::Required);
  f("statsContent", _statsContent, Fill::Required);
  f("maxLevelReached", _maxLevelReached, Fill::Required);
  f("enhanceSfx", _enhanceSfx);
}

void EnhanceBench::OnCreated() {
  BindList();
  _enhance->Clicked.Add(this, &EnhanceBench::Enhance);
  _autoAdd->Clicked.Add(this, &EnhanceBench::AutoAdd);
  _selectionOverlay->Hidden.Add(this, &EnhanceBench::FocusNextStep);
  Localisation::Changed.Add(this, &EnhanceBench::ShowAutoAddOptions);
  ShowAutoAddOptions();
}

void EnhanceBench::BindList() {
  _scroll->SupportsSelectCount = true;
  _scroll->CanDeselect = true;
  _scroll->SetMultiSelection(true);
  // Once every slot is taken, only selected cells still react, so that they can be deselected:
  // with 4 slots and 4 cells selected, a fifth is refused.
  auto canTap = [this](UIInventoryItemAdapter& cell) {
    return _scroll->Selection().size() < _slots.size() || cell.IsSelected.Value();
  };
  _scroll->ItemInteractionValidator = {this, canTap};
  for (auto* changed : {&_scroll->SelectedChanged, &_scroll->Clicked})
    changed->Add(this, [this](const auto&) { Scheduler::Schedule(this, &EnhanceBench::UpdateSlots); });
}

void EnhanceBench::ShowAutoAddOptions() {
  constexpr int MostStars = 3;
  std::vector<std::string> options;
  // The first option has index 0 but means 1 star, which is why AutoAdd adds 1 to the dropdown's
  // value.
  for (int stars = 1; stars <= MostStars; ++stars) options.push_back(MasterText("n-Star Materials", stars).Resolve());
  _autoAddStars->SetOptions(std::move(options));
  // Only a negative value is replaced, so a choice made before a change of language isn't reset
  // here.
  if (_autoAddStars->Value() < 0) _autoAddStars->SetValueQuietly(0);
}

void EnhanceBench::Initialize(Ptr<IInventoryItem> item) {
  // An item without EquipmentData or without an experience level is treated like null: _item is
  // cleared and the button hidden, and AutoAdd and Enhance then return at once.
  const bool hasLevel = item && item->Data<EquipmentData>() && item->ExperienceLevel();
  _item = hasLevel ? std::move(item) : nullptr;
  _enhance->Object().SetActive(hasLevel);
  if (!hasLevel) return;
  _expUI->Initialize(*_item->ExperienceLevel());
  UpdateSlots();
}

// Closes one layer per call, the dropdown before the overlay. False tells the owner that nothing
// was open here, so that it can go back itself.
bool EnhanceBench::Back() {
  if (!_autoAddStars->IsOpen()) return _selectionOverlay->Back();
  _autoAddStars->Close();
  return true;
}

// The list is filled when it is first needed. From then on it follows the bag by itself.
void EnhanceBench::ListMaterials() {
  // The filter reads _item each time it is called instead of capturing the item, so it judges
  // candidates by the item that the bench holds at that moment.
  auto isMaterial = [this](IInventoryItem& candidate) { return Enhancement::IsMaterialFor(*_item, candidate); };
  _scroll->InitializeIfNot(ItemCategory::Any, {this, isMaterial}).Detach();
}

void EnhanceBench::ClearSelection() {
  // The unit counts belong to the items and not to the selection. They are reset first, because
  // after SetSelection({}) this loop would find nothing to reset.
  for (auto& adapter : _scroll->Selection())
    if (const auto units = adapter->Item->SelectedCount()) units->RestoreToDefaultValue();
  _scroll->SetSelection({});
}

Enhancement EnhanceBench::Offer() const { return Enhancement(_item, ItemsBehind(_scroll->Selection())); }

void EnhanceBench::UpdateSlots() {
  const auto materials = ItemsBehind(_scroll->Selection());
  // Slots beyond the chosen materials get an adapter without an item, which replaces whatever they
  // showed before: with 2 materials and 4 slots, slots 2 and 3 get null.
  for (size_t i = 0; i < _slots.size(); ++i)
    _slots[i]->Present(Make<UIInventoryItemAdapter>(i < materials.size() ? materials[i] : nullptr),
                       {this, [this](const auto&) { SlotClicked(); }});

  const Enhancement offer = Offer();
  _expUI->PreviewAddExp(offer.Split().TotalExp, offer.Split().ClampedExp);
  _pricePresenter->Present(offer.Price(), true);
  ShowStats(offer.Split().ClampedExp);

  // At the highest level of the current ascension the notice takes the place of the button.
  // FocusNextStep looks at the same active state, so it doesn't send the focus to a hidden button.
  const bool isAtCap = _item->ExperienceLevel()->Level() >= _item->ExperienceLevel()->MaxLevelInCurrentAscending();
  _maxLevelReached->SetActive(isAtCap);
  _enhance->Object().SetActive(!isAtCap);
}

void EnhanceBench::ShowStats(int addExperiencePreview) {
  while (!_statsContent->Children().empty()) _statsContent->Children().back()->Object().DestroyNow();
  const auto equipment = _item->Data<EquipmentData>();
  // Comes before the stats are read, as they are taken from these modifiers.
  equipment->AddOrUpdateLevelUpModifiers(*_item);
  for (const LevelUpModifierStat& stat : equipment->GetLevelUpModifiersStats(*_item, addExperiencePreview)) {
    std::optional<std::string_view> preview;
    // The formatted texts are compared, not the numbers. If both read "12", the preview stays
    // empty and the row switches its preview parts off.
    if (stat.FormattedPreviewValue != stat.FormattedValue) preview = stat.FormattedPreviewValue;
    Clone(*_statTemplate, Place::Under(*_statsContent)).Initialize(stat.StatName, stat.FormattedValue, preview);
  }
}

void EnhanceBench::FocusNextStep() {
  const bool isReady = !_scroll->Selection().empty() && _enhance->Object().ActiveSelf();
  // With nothing selected, or with the button hidden, the focus goes to the first slot, so _slots
  // needs at least one entry.
  SceneObject& next = isReady ? _enhance->Object() : _slots.front()->Object();
  WindowFocus::Offer(&next);
  WindowFocus::Renew(&next);
}

void EnhanceBench::SlotClicked() {
  // A click on any slot while the list is open closes it, since Back returns true if it had
  // something to close. Otherwise the click opens the list.
  if (_selectionOverlay->Back()) return;
  _selectionOverlay->Reveal();
  ListMaterials();
  const auto& listed = _scroll->CurrentItems();
  SceneObject* first = listed.empty() ? nullptr : UIInventoryScroll::CellOf(listed.front());
  // The cancel button takes the focus if nothing is listed or the first entry has no cell.
  WindowFocus::Offer(first ? first : &_selectionOverlay->CancelButton());
}

void EnhanceBench::AutoAdd() {
  if (!_item) return;
  ListMaterials();
  // Clears the old choice first, so that an item which the new pick leaves out doesn't keep its
  // unit count.
  ClearSelection();
  const auto& listed = _scroll->CurrentItems();
  const int maxStars = _autoAddStars->Value() + 1;
  std::vector<UIInventoryScroll::Adapter> picked;
  // The pick is limited by stars, by the number of slots and by the item's remaining room.
  // Dropdown index 1, for example, gives a maxStars of 2.
  for (auto pick : Enhancement::AutoPick(ItemsBehind(listed), maxStars, _slots.size(), Enhancement::RoomOf(*_item))) {
    picked.push_back(listed[pick.Index]);
    // Set before SetSelection below, so that an update caused by the new selection already reads
    // these units. Items without a SelectedCount are picked as they are.
    if (const auto units = picked.back()->Item->SelectedCount()) *units = pick.Units;
  }
  _scroll->SetSelection(std::move(picked));
}

Task<> EnhanceBench::Enhance() {
  // Tests and sets the flag in one step, so a second click returns while the first is still
  // waiting. As || stops early, a null _item returns without setting the flag.
  if (!_item || std::exchange(_isEnhancing, true)) co_return;
  const Finally done{[&] { _isEnhancing = false; }};
  _selectionOverlay->Hide().Detach();

  // Built once, so that the question and CarryOut deal with the same list of materials.
  const Enhancement offer = Offer();
  std::vector<Reward> returned;
  if (offer.WastesOre()) {
    returned = Enhancement::OreWorth(offer.Split().OreExcessExp);
    const auto question =
        co_await WindowManager::OpenWindowAsync(WindowOf<Window_EnhanceItemLoseExperienceConfirmation>);
    question->Initialize(returned);
    // The bench can be destroyed while the question is open, so Alive is checked before its
    // members are used again.
    if (!co_await question->WaitForResult() || !Alive()) co_return;
  }
  // On failure the selection stays as it was, and the ore worked out above isn't handed over.
  if (!offer.CarryOut()) co_return;

  ClearSelection();
  FocusNextStep();
  if (offer.Split().ClampedExp > 0) SoundManager::PlaySfx2D(_enhanceSfx);
  // Only after the hero has paid and the ore is used up: otherwise a hero without gold would get ore for nothing.
  if (!returned.empty()) Facade::RewardsReceiver->ReceiveWithConfirmationWindow(std::move(returned)).Detach();
}
