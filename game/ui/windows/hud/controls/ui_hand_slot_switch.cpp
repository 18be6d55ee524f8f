/*
 * Shows the two equipment slots of one hand and passes a click to the equipment as a request to
 * switch. The base class does the binding and the layout; its two subclasses only supply the slots
 * and the switch to call. The click doesn't touch the layout itself. Handlers on the slots'
 * IsActive values do that, so a switch made elsewhere is shown as well.
 */
#include "game/ui/windows/hud/controls/ui_hand_slot_switch.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/items/equipment/ui_inventory_slot.hpp"

REGISTER_TYPE(UIHandSlotSwitch_Right);
REGISTER_TYPE(UIHandSlotSwitch_Left);

static constexpr float StowedScale = 0.9f;

void UIHandSlotSwitch::Describe(Fields& f) {
  f("slot1", _slot1, Fill::Required);
  f("slot2", _slot2, Fill::Required);
  f("switchButton", _switchButton, Fill::Required);
}

void UIHandSlotSwitch::OnFirstFrame() {
  const auto [first, second] = GetSlots(Facade::Player->Equipment());
  Initialize(first, second);
  _switchButton->Clicked.Add(this, [this] {
    if (Facade::Player->Input().Running()) SwitchHand(Facade::Player->Equipment());
  });
}

void UIHandSlotSwitch::Initialize(PlayerEquipmentSlot& first, PlayerEquipmentSlot& second) {
  _first = &first;
  _second = &second;
  _slot1->Initialize(first);
  _slot2->Initialize(second);
  for (auto* slot : {&first, &second})
    slot->InventorySlot().IsActive.ValueChanged.Set(this, [this](auto&&...) { RefreshLayout(); });
  RefreshLayout();
}

void UIHandSlotSwitch::RefreshLayout() {
  // Moving the first view is enough in a row of two: index 1 puts it last and index 0 puts it
  // first, and the second view takes the other place.
  _slot1->Tf().SetSiblingIndex(_first->ActiveSelf() ? 1 : 0);
  _slot1->Tf().SetLocalScale(Vec3::One * (_first->ActiveSelf() ? 1 : StowedScale));
  _slot2->Tf().SetLocalScale(Vec3::One * (_second->ActiveSelf() ? 1 : StowedScale));
}

auto UIHandSlotSwitch_Right::GetSlots(PlayerEquipment& equipment) const -> Slots {
  return {equipment.RightArm(), equipment.RightArm2()};
}
void UIHandSlotSwitch_Right::SwitchHand(PlayerEquipment& equipment) const { equipment.SwitchMainHand(); }

auto UIHandSlotSwitch_Left::GetSlots(PlayerEquipment& equipment) const -> Slots {
  return {equipment.LeftArm(), equipment.LeftArm2()};
}
void UIHandSlotSwitch_Left::SwitchHand(PlayerEquipment& equipment) const { equipment.SwitchSecondaryHand(); }
