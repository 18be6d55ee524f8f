// Access to what a character wears and holds, for the hero and for other characters.
#pragma once
#include <span>

#include "engine/core/event.hpp"

class ClothCollider;
class Equipment;
class EquipmentData;
class IInventoryItem;
class SkinnedRenderer;
class Transform;

class IEquipmentSlot {
 public:
  virtual ~IEquipmentSlot() = default;
  virtual bool IsActive() const { return true; }
  virtual Ref<Equipment> Instance() const = 0;  // the model, once it is loaded
  virtual Ref<EquipmentData> Data() const = 0;
  virtual Ptr<IInventoryItem> Item() const = 0;

  Event<IEquipmentSlot&> EquippedItemChanged;
};

class IEquipment {
 public:
  using SlotList = std::span<IEquipmentSlot* const>;
  virtual ~IEquipment() = default;

  virtual std::span<const Ref<ClothCollider>> ClothColliders() const { return {}; }
  virtual Ref<SkinnedRenderer> SkinBase() const = 0;  // the body
  virtual Ref<Transform> Armature() const = 0;        // the root of its bones

  // Return the active one of the hand's two slots; null if neither is active.
  virtual IEquipmentSlot* ActiveRightArmSlot() { return FirstActive(RightArm(), RightArm2()); }
  virtual IEquipmentSlot* ActiveLeftArmSlot() { return FirstActive(LeftArm(), LeftArm2()); }

  virtual IEquipmentSlot& LeftArm() = 0;
  virtual IEquipmentSlot& RightArm() = 0;
  virtual IEquipmentSlot& LeftArm2() = 0;
  virtual IEquipmentSlot& RightArm2() = 0;
  virtual IEquipmentSlot& Head() = 0;
  virtual IEquipmentSlot& Gloves() = 0;
  virtual IEquipmentSlot& Boots() = 0;
  virtual IEquipmentSlot& Body() = 0;
  virtual IEquipmentSlot& Pendant() = 0;
  virtual IEquipmentSlot& Ring1() = 0;
  virtual IEquipmentSlot& Ring2() = 0;

  virtual SlotList Slots() const = 0;
  virtual SlotList WeaponSlots() const = 0;
  virtual SlotList ArmourSlots() const = 0;

  virtual bool IsDual() const = 0;
  virtual bool IsArmed() const = 0;
  virtual bool IsShielded() const = 0;
  virtual bool IsBow() const = 0;

 private:
  static IEquipmentSlot* FirstActive(IEquipmentSlot& first, IEquipmentSlot& second) {
    return first.IsActive() ? &first : second.IsActive() ? &second : nullptr;
  }
};
