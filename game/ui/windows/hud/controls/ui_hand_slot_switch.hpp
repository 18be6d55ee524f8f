// The two weapons of one hand, and a button that swaps them. The weapon in use is larger, and comes last in the row.
#pragma once
#include <utility>

#include "engine/scene/component.hpp"

class PlayerEquipment;
class PlayerEquipmentSlot;
class UIInventorySlot;
class UiButton;

class UIHandSlotSwitch : public Component {
 public:
  void Initialize(PlayerEquipmentSlot& first, PlayerEquipmentSlot& second);

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 protected:
  using Slots = std::pair<PlayerEquipmentSlot&, PlayerEquipmentSlot&>;
  virtual Slots GetSlots(PlayerEquipment& equipment) const = 0;
  virtual void SwitchHand(PlayerEquipment& equipment) const = 0;

 private:
  void RefreshLayout();

  Ref<UIInventorySlot> _slot1, _slot2;
  Ref<UiButton> _switchButton;
  Ref<PlayerEquipmentSlot> _first, _second;
};

class UIHandSlotSwitch_Right : public UIHandSlotSwitch {
  Slots GetSlots(PlayerEquipment& equipment) const override;
  void SwitchHand(PlayerEquipment& equipment) const override;
};

class UIHandSlotSwitch_Left : public UIHandSlotSwitch {
  Slots GetSlots(PlayerEquipment& equipment) const override;
  void SwitchHand(PlayerEquipment& equipment) const override;
};
