// The model of an item while a character wears or holds it.
#pragma once
#include "engine/scene/scene_object.hpp"

class EquipmentData;
class IEquipmentSlot;

class Equipment : public Component {
 public:
  // Once, by the slot that has put it on the character. There may be no slot.
  virtual void Initialize(Ref<EquipmentData> data, SceneObject& character, IEquipmentSlot* slot) = 0;

  bool NameContainsSpear() const { return Object().Name.contains("Spear"); }
  bool NameContainsMace() const { return Object().Name.contains("Mace"); }
};

// The flask at the belt, which physics leaves alone there.
class Potion : public Equipment {
 public:
  void Initialize(Ref<EquipmentData> data, SceneObject& character, IEquipmentSlot* slot) override;
};

// A model with this keeps its own bones: its skins aren't bound to those of the wearer.
class SkipSetupBonesTag : public Component {};
