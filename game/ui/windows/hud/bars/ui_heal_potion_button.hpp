// The flask on the HUD: there while one is equipped, with a ring that shows the sips that are left.
#pragma once
#include "engine/scene/component.hpp"

class IEquipmentSlot;
class UiImage;

class UIHealPotionButton : public Component {
 public:
  void OnFirstFrame() override { Bind().Detach(); }
  void Describe(Fields& f) override;

 private:
  Task<> Bind();
  void UpdatePotion(IEquipmentSlot& slot);
  void PlaceDividers(int sips);

  Ref<SceneObject> _potionButton;
  Ref<UiImage> _healPotionUses;  // its first child is the model of the dividers
  Subscription _potionsDisposer;
};
