#include "game/ui/windows/items/equipment/window_equip_quick_slots.hpp"

#include <stdexcept>

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/weapons/weapon_data.hpp"
#include "game/items/equipment/armour_data.hpp"
#include "game/items/equipment/heal_potion_data.hpp"
#include "game/items/equipment/ring_data.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"
#include "game/ui/windows/items/filters/slot_filters.hpp"
#include "game/ui/windows/items/item_actions.hpp"

REGISTER_TYPE(Window_EquipQuickSlots);

static PlayerEquipmentSlot& ArmourSlot(PlayerEquipment& hero, ItemCategory category) {
  if (category == ItemCategory::Helmet) return hero.Head();
  if (category == ItemCategory::Body) return hero.Body();
  if (category == ItemCategory::Gloves) return hero.Gloves();
  if (category == ItemCategory::Boots) return hero.Boots();
  throw std::logic_error("no slot takes armour of the category " + std::string(category.Guid()));
}

static PlayerEquipmentSlot* OnlySlotFor(const IInventoryItem& item, PlayerEquipment& hero) {
  if (item.Data<ArmourData>()) return &ArmourSlot(hero, item.ItemCategory());
  if (item.Data<HealPotionData>()) return &hero.Potion();
  return item.ItemCategory().Is(ItemCategory::Pendant) ? &hero.Pendant() : nullptr;
}

void Window_EquipQuickSlots::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("newItem", _newItem, Fill::Required);
  f("singleSlot", _singleSlot, Fill::Required);
  f("ringSlot1", _ringSlot1, Fill::Required);
  f("ringSlot2", _ringSlot2, Fill::Required);
  f("rightArm1", _rightArm1, Fill::Required);
  f("rightArm2", _rightArm2, Fill::Required);
  f("leftArm1", _leftArm1, Fill::Required);
  f("leftArm2", _leftArm2, Fill::Required);
  f("singleSlotHolder", _singleSlotHolder, Fill::Required);
  f("ringsSlotsHolder", _ringsSlotsHolder, Fill::Required);
  f("weaponsSlotsHolder", _weaponsSlotsHolder, Fill::Required);
  f("singleSlotName", _singleSlotName, Fill::Required);
  f("equipSfx", _equipSfx);
}

void Window_EquipQuickSlots::Initialize(Ptr<IInventoryItem> item) {
  if (!item->Data<EquipmentData>()) return;
  _newItem->Present(Make<UIInventoryItemAdapter>(item), [](ClickedArgs) {});
  PlayerEquipment& hero = Facade::Player->Equipment();
  Ref<UIInventoryItem> likeliest = _singleSlot;
  if (item->ItemCategory().Is(ItemCategory::Ring)) {
    ShowGroup(_ringsSlotsHolder);
    PresentSlot(*_ringSlot1, hero.Ring1(), item);
    PresentSlot(*_ringSlot2, hero.Ring2(), item);
    likeliest = _ringSlot1;
  } else if (const auto weapon = item->Data<WeaponData>()) {
    const bool right = PrimaryWeaponSlotFilter::Fits(*item), left = SecondaryWeaponSlotFilter::Fits(*item);
    ShowGroup(_weaponsSlotsHolder);
    PresentSlot(*_rightArm1, hero.RightArm(), item, right);
    PresentSlot(*_rightArm2, hero.RightArm2(), item, right);
    PresentSlot(*_leftArm1, hero.LeftArm(), item, left);
    PresentSlot(*_leftArm2, hero.LeftArm2(), item, left);
    likeliest = weapon->PrimaryHand() == WeaponData::Hand::Right ? _rightArm1 : _leftArm1;
  } else if (PlayerEquipmentSlot* slot = OnlySlotFor(*item, hero)) {
    ShowGroup(_singleSlotHolder);
    PresentSlot(*_singleSlot, *slot, item);
    _singleSlotName->Subscribe(item->ItemCategory().DisplayName());
  } else {
    return;
  }
  WindowFocus::Offer(&likeliest->Object());
}

void Window_EquipQuickSlots::ShowGroup(Ref<SceneObject> group) {
  for (auto one : {_singleSlotHolder, _ringsSlotsHolder, _weaponsSlotsHolder}) one->SetActive(one == group);
}

void Window_EquipQuickSlots::PresentSlot(UIInventoryItem& cell, PlayerEquipmentSlot& slot, Ptr<IInventoryItem> newItem,
                                         bool fits) {
  auto equip = [this, into = Ref<PlayerEquipmentSlot>(&slot), newItem](ClickedArgs) { return Equip(into, newItem); };
  cell.Present(Make<UIInventoryItemAdapter>(slot.Item()), {this, equip});
  cell.IsInteractable() = fits;
  cell.MultiSelectionEnabled() = bool(slot.Item());
  cell.IsSelected() = fits && slot.Item();
}

Task<> Window_EquipQuickSlots::Equip(Ref<PlayerEquipmentSlot> slot, Ptr<IInventoryItem> newItem) {
  if (!co_await ItemActions::PutOn(newItem, slot)) co_return;
  SoundManager::PlaySfx2D(_equipSfx);
  InternalClose();
}
