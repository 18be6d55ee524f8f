// The flask on the HUD, with a ring that shows the sips that are left. Hidden unless a flask is equipped.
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
  Ref<UiImage> _healPotionUses;  // its first child is cloned for the dividers
  Subscription _potionsDisposer;
};
