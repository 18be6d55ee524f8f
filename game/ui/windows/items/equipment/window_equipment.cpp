#include "game/ui/windows/items/equipment/window_equipment.hpp"

#include "engine/core/task_groups.hpp"
#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/windows/items/details/ui_item_details.hpp"
#include "game/ui/windows/items/equipment/equipment_compare.hpp"
#include "game/ui/windows/items/equipment/ui_inventory_slot.hpp"
#include "game/ui/windows/items/filters/item_filter_bar.hpp"
#include "game/ui/windows/items/item_actions.hpp"
#include "game/ui/windows/items/item_flags.hpp"
#include "game/ui/windows/items/list/ui_inventory_scroll.hpp"
#include "game/ui/windows/progression/stats/hero_stats.hpp"
#include "game/world/views/mini_camera.hpp"

REGISTER_TYPE(Window_Equipment);

static constexpr float StowedScale = 0.9f;  // of the tile of a weapon whose set isn't in hand

static void FilmHero(bool films) {
  if (Facade::MiniCamera) Facade::MiniCamera->Object().SetActive(films);
}

void Window_Equipment::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("heroStats", _heroStats, Fill::Child);
  f("mainWeapon", _mainWeapon, Fill::Required);
  f("secondaryWeapon", _secondaryWeapon, Fill::Required);
  f("mainWeapon2", _mainWeapon2, Fill::Required);
  f("secondaryWeapon2", _secondaryWeapon2, Fill::Required);
  f("helmet", _helmet, Fill::Required);
  f("body", _body, Fill::Required);
  f("arms", _arms, Fill::Required);
  f("legs", _legs, Fill::Required);
  f("ring1", _ring1, Fill::Required);
  f("ring2", _ring2, Fill::Required);
  f("pendant", _pendant, Fill::Required);
  f("potion", _potion, Fill::Required);
  f("allSlots", _allSlots, Fill::Child);
  f("switchMainHand", _switchMainHand, Fill::Required);
  f("switchSecondaryHand", _switchSecondaryHand, Fill::Required);
  f("hideWhenSelected", _hideWhenSelected, Fill::Required);
  f("selectionOverlay", _selectionOverlay, Fill::Required);
  f("detailsPanel", _detailsPanel, Fill::Required);
  f("list", _scroll, Fill::Child);
  f("itemFilter", _itemFilter, Fill::Child);
  f("leaveSelection", _leaveSelection, Fill::Required);
  f("compare", _compare, Fill::Child);
  f("nothingSelected", _nothingSelected, Fill::Required);
  f("equipSfx", _equipSfxRef);
  f("deequipSfx", _deequipSfxRef);
  f("repairSfx", _repairSfxRef);
}

void Window_Equipment::OnCreated() {
  KorvaneWindow::OnCreated();
  BindSlots();
  FollowHand(_mainWeapon, _mainWeapon2);
  FollowHand(_secondaryWeapon, _secondaryWeapon2);
  _switchMainHand->Clicked.Add(&Facade::Player->Equipment(), &PlayerEquipment::SwitchMainHand);
  _switchSecondaryHand->Clicked.Add(&Facade::Player->Equipment(), &PlayerEquipment::SwitchSecondaryHand);
  _selectionOverlay->SetActive(false);
  _leaveSelection->Clicked.Add(this, &Window_Equipment::CloseSelection);
  for (auto slot : _allSlots) {
    slot->Button()->Clicked.Add(this, [this, slot] { SelectSlot(slot); });
    slot->Slot().EquippedItemChanged.Add(this, &Window_Equipment::OnEquippedItemChanged);
  }
  _itemFilter->Changed.Add(this, [this] {
    if (_selectedSlot) InitializeScroll(_scroll->SelectedItem());
  });
  _scroll->SelectedChanged.Add(this,
                               [this](const UIInventoryScroll::Adapter&) { ShowDetails(_scroll->SelectedItem()); });
  _scroll->FollowedInventory.Add(_itemFilter.Get(), &ItemFilterBar::Refresh);
  Opening.Add([](WindowBase&) { FilmHero(true); });
  Closed.Add([](WindowBase&) { FilmHero(false); });
}

void Window_Equipment::OnEquippedItemChanged(IEquipmentSlot& slot) {
  if (_selectedSlot && &_selectedSlot->Slot() == &slot) _compare->SetEquipped(slot.Item());
}

void Window_Equipment::BindSlots() {
  PlayerEquipment& hero = Facade::Player->Equipment();
  _mainWeapon->Initialize(hero.RightArm());
  _secondaryWeapon->Initialize(hero.LeftArm());
  _mainWeapon2->Initialize(hero.RightArm2());
  _secondaryWeapon2->Initialize(hero.LeftArm2());
  _helmet->Initialize(hero.Head());
  _body->Initialize(hero.Body());
  _arms->Initialize(hero.Gloves());
  _legs->Initialize(hero.Boots());
  _ring1->Initialize(hero.Ring1());
  _ring2->Initialize(hero.Ring2());
  _pendant->Initialize(hero.Pendant());
  _potion->Initialize(hero.Potion());
}

// The tile of the set that is in hand is the larger one, and lies over the other.
void Window_Equipment::FollowHand(Ref<UIInventorySlot> firstSet, Ref<UIInventorySlot> secondSet) {
  auto show = [firstSet, secondSet] {
    firstSet->Tf().SetSiblingIndex(firstSet->Slot().ActiveSelf() ? 1 : 0);
    for (auto tile : {firstSet, secondSet})
      tile->Tf().SetLocalScale(Vec3::One * (tile->Slot().ActiveSelf() ? 1 : StowedScale));
  };
  for (auto tile : {firstSet, secondSet}) tile->Slot().ActiveSelfChanged.Add(this, show);
  show();
}

void Window_Equipment::SetSelectedSlot(Ref<UIInventorySlot> slot) {
  _selectedSlot = slot;
  for (auto tile : _allSlots) {
    tile->SetIsSelected(tile == slot);
    tile->SetIsDimmed(slot && tile != slot);
  }
}

void Window_Equipment::SelectSlot(Ref<UIInventorySlot> slot) {
  if (slot != _selectedSlot) _itemFilter->Clear();
  SetSelectedSlot(slot);
  if (!IsSlotSelectionOpen()) ExitAnimations(*_hideWhenSelected).Detach();
  _selectionOverlay->SetActive(true);
  _compare->SetEquipped(slot->Slot().Item());
  EnterAnimations(*_selectionOverlay).Detach();
  InitializeScroll(slot->Slot().Item());
  if (SceneObject* cell = _scroll->SelectedCell()) WindowFocus::Offer(cell);
}

void Window_Equipment::InitializeScroll(Ptr<IInventoryItem> initialSelection) {
  const ItemCategory category = _selectedSlot->ItemCategory();
  const ISlotFilter::Predicate slotFilter = _selectedSlot->Filter();
  auto fits = [slotFilter](IInventoryItem& item) { return !slotFilter || slotFilter(item); };
  auto passes = [this, fits](IInventoryItem& item) { return fits(item) && _itemFilter->Matches(item); };
  _itemFilter->Initialize(category, {this, [this, category, fits] {
                                       return _scroll->ItemsOf(category, {this, fits});
                                     }});
  _scroll->Initialize(category, {this, passes}, initialSelection).Detach();
}

void Window_Equipment::ShowDetails(Ptr<IInventoryItem> item) {
  _detailsPanel->Initialize(item, UIItemDetails::ButtonSource{this, [this, item] { return GetButtonsFor(item); }});
  _compare->SetSelected(item);
  _nothingSelected->SetActive(!item);
}

std::vector<ContextButton> Window_Equipment::GetButtonsFor(Ptr<IInventoryItem> item) {
  using enum ContextButtonType;
  using Item = Ptr<IInventoryItem>;
  std::vector<ContextButton> buttons;
  if (!item || !_selectedSlot) return buttons;

  const Item worn = _selectedSlot->Slot().Item();
  if (item->Data<EquipmentData>())
    buttons.push_back(
        {Neutral, "Details", {this, [this](Item shown) { return ItemActions::OpenDetails(shown, _detailsPanel); }}});
  if (ItemActions::OffersRewardedRepair(*item))
    buttons.push_back(
        {RewardedAd, "Repair", {this, [this](Item shown) { ItemActions::Repair(*shown, _repairSfxRef); }}});
  if (worn && worn->Guid() == item->Guid())
    buttons.push_back(
        {Negative, "Deequip", {this, [this](Item shown) { return ItemActions::TakeOff(shown, _deequipSfxRef); }}});
  else if (!(ItemFlags::IsCursed(*item) && ItemFlags::IsEquipped(*item)))
    buttons.push_back({Main, "Equip", {this, &Window_Equipment::Equip}});
  return buttons;
}

Task<> Window_Equipment::Equip(Ptr<IInventoryItem> item) {
  if (!co_await ItemActions::PutOn(item, &_selectedSlot->Slot())) co_return;
  SoundManager::PlaySfx2D(_equipSfxRef).Detach();
  // Moves the focus to the list: the same button turns into "Take off", so a second press would undo the first.
  if (SceneObject* cell = Running() ? _scroll->SelectedCell() : nullptr) WindowFocus::Offer(cell);
}

void Window_Equipment::InternalBack() {
  if (IsSlotSelectionOpen())
    CloseSelection().Detach();
  else if (!_heroStats->TryHandleBack())
    KorvaneWindow::InternalBack();
}

Task<> Window_Equipment::CloseSelection() {
  if (_selectedSlot) WindowFocus::Offer(&_selectedSlot->Object());
  SetSelectedSlot(nullptr);
  _itemFilter->Clear();
  co_await WhenAll({ExitAnimations(*_selectionOverlay), EnterAnimations(*_hideWhenSelected)});
  _selectionOverlay->SetActive(false);
  _compare->Close();
}
