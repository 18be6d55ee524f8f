// The model of an item while a character wears or holds it.
#pragma once
#include "engine/scene/scene_object.hpp"

class EquipmentData;
class IEquipmentSlot;

class Equipment : public Component {
 public:
  // Called once, when the model has been put on the character. `slot` is null if no slot holds it.
  virtual void Initialize(Ref<EquipmentData> data, SceneObject& character, IEquipmentSlot* slot) = 0;

  bool NameContainsSpear() const { return Object().Name.contains("Spear"); }
  bool NameContainsMace() const { return Object().Name.contains("Mace"); }
};

// The flask at the belt. It is kinematic, so physics doesn't move it.
class Potion : public Equipment {
 public:
  void Initialize(Ref<EquipmentData> data, SceneObject& character, IEquipmentSlot* slot) override;
};

// A skin with this component on its object keeps its own bones: it isn't bound to those of the wearer.
class SkipSetupBonesTag : public Component {};
