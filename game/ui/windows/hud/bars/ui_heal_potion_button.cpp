/*
 * Keeps the HUD's flask in step with the player's potion slot. Bind waits until the player's
 * equipment is ready, then listens to the slot; each change of item leads to UpdatePotion, which
 * sets the dividers and follows the new item's capacity. One subscription is held at a time.
 */
#include "game/ui/windows/hud/bars/ui_heal_potion_button.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/ui_image.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/items/equipment/heal_potion_data.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(UIHealPotionButton);

void UIHealPotionButton::Describe(Fields& f) {
  f("potionButton", _potionButton, Fill::Required);
  f("healPotionUses", _healPotionUses, Fill::Required);
}

Task<> UIHealPotionButton::Bind() {
  _potionButton->SetActive(false);
  while (!Facade::Player || !Facade::Player->Equipment().IsInitialized()) co_await Wait::NextFrame(this);
  IEquipmentSlot& slot = Facade::Player->Equipment().Potion();
  slot.EquippedItemChanged.Add(this, &UIHealPotionButton::UpdatePotion);
  // Shows what is already equipped, since the event reports later changes.
  UpdatePotion(slot);
}

void UIHealPotionButton::UpdatePotion(IEquipmentSlot& slot) {
  // Lets go of the previous flask first, so that it can't move the ring any more.
  _potionsDisposer = nullptr;
  const auto potion = slot.Data().As<HealPotionData>();
  _potionButton->SetActive(bool(potion));
  if (potion) PlaceDividers(potion->Capacity());

  const auto capacity = slot.Item() ? slot.Item()->Capacity() : nullptr;
  if (!capacity) return;
  auto show = [this](const ObservablePropertyChangedEventArgs<float>& change) {
    _healPotionUses->SetFill(Clamp01(change.NewValue));
  };
  _potionsDisposer = capacity->ValueChanged.Subscribe(this, show);
  show(capacity->ToArgs());
}

// The first divider stays as the template, so the ring must have a child. Four sips keep it and
// add clones at 90, 180 and 270 degrees; one sip adds none.
void UIHealPotionButton::PlaceDividers(int sips) {
  Transform& ring = _healPotionUses->Tf();
  Transform& first = *ring.Children().front();
  TransformExtensions::DestroyAllChild(ring, [&](Transform& divider) { return &divider != &first; });
  for (int i = 1; i < sips; ++i)
    Clone(first.Object(), Place::Under(ring)).Tf().SetLocalRotation(Quat::Euler(0, 0, 360.f / float(sips) * float(i)));
}
