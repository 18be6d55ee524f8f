// What the hero wears and holds: twelve slots bound to his save, among them two sets of weapons.
#pragma once
#include <array>
#include <memory>
#include <span>
#include <vector>

#include "engine/core/table.hpp"
#include "engine/scene/component.hpp"
#include "game/player/equipment/player_equipment_slot.hpp"
#include "game/player/equipment/player_hands.hpp"

class CharacterAnimator;
class ITransitionResult;
class Player;
struct CharacterStorage;

// The slots exist from the component's first frame on. Until then IsInitialized() is false, the lists and hands are
// empty, and asking for a slot by its name throws.
class PlayerEquipment : public Component, public IEquipment {
 public:
  using Slot = PlayerEquipmentSlot;
  using Hands = PlayerHands;
  using Holders = std::span<const Ref<Transform>>;
  using GripTest = FunctionRef<bool(Ref<WeaponData>)>;
  static constexpr Name TouchAnimation = "Unarmed-Activate";

  bool IsInitialized() const { return _isInitialized; }
  ::CharacterStorage& CharacterStorage() const;           // by default the selected hero's
  void SetCharacterStorage(::CharacterStorage& storage);  // call it before the first frame; for heroes in the menu
  // Increases when an item is put on or taken off, or its modifiers, experience or seals change.
  const IObservableProperty<int>& GearVersion() const { return _gearVersion; }

  Slot& LeftArm() override { return At(0); }
  Slot& RightArm() override { return At(1); }
  Slot& LeftArm2() override { return At(2); }
  Slot& RightArm2() override { return At(3); }
  Slot& Head() override { return At(4); }
  Slot& Gloves() override { return At(5); }
  Slot& Boots() override { return At(6); }
  Slot& Body() override { return At(7); }
  Slot& Pendant() override { return At(8); }
  Slot& Ring1() override { return At(9); }
  Slot& Ring2() override { return At(10); }
  Slot& Potion() { return At(11); }

  SlotList Slots() const override { return _allSlots; }
  SlotList WeaponSlots() const override { return _weaponSlots; }
  SlotList ArmourSlots() const override { return _armourSlots; }
  SlotList JewelrySlots() const { return _jewelrySlots; }

  // The same as Slots() and WeaponSlots(), but as `Slot` instead of IEquipmentSlot.
  std::span<Slot* const> HeroSlots() const { return _slots; }
  std::span<Slot* const> HeroWeaponSlots() const { return HeroSlots().first(_weaponSlots.size()); }

  std::span<const Ref<ClothCollider>> ClothColliders() const override { return _clothColliders; }
  Ref<SkinnedRenderer> SkinBase() const override { return _skinBase; }
  Ref<Transform> Armature() const override { return _armature; }
  Ref<Transform> HelmetHolder() const { return _helmetHolder; }
  Ref<Transform> PotionHolder() const { return _potionHolder; }
  Ref<Transform> CraftingHammerHolder() const { return _craftingHammerHolder; }
  void SetCraftingHammerHolder(Ref<Transform> holder) { _craftingHammerHolder = holder; }

  // The hands.
  Slot* ActiveRightArmSlot() override { return InUse(1); }
  Slot* ActiveLeftArmSlot() override { return InUse(0); }
  Hands ActiveHands() const;
  bool IsDual() const override { return ActiveHands().IsDual; }
  bool IsArmed() const override { return ActiveHands().IsArmed(); }
  bool IsShielded() const override { return ActiveHands().IsShielded(); }
  bool IsBow() const override { return ActiveHands().IsBow(); }
  bool IsSpear() const { return ActiveHands().IsSpear(); }
  bool IsRanged() const { return ActiveHands().IsRanged(); }
  bool IsStaff() const { return ActiveHands().IsStaff(); }
  bool IsAxe() const { return ActiveHands().IsAxe(); }
  bool IsMace() const { return ActiveHands().IsMace(); }
  bool IsUpHand() const { return ActiveHands().IsUpHand(); }
  bool IsLightTwoHanded() const { return ActiveHands().IsLightTwoHanded(); }

  std::vector<Ref<WeaponData>> OneHandedGrips;  // two-handed weapons held in one hand; the other stays empty
  bool IsHeldTwoHanded(Ref<WeaponData> weapon) const;
  static bool IsDualWield(Ref<WeaponData> right, Ref<WeaponData> left);
  static Hands HandsOf(Ref<WeaponData> right, Ref<WeaponData> left, GripTest heldTwoHanded);
  static std::vector<Hands> HandsInReach(std::span<const Ref<WeaponData>> rights,
                                         std::span<const Ref<WeaponData>> lefts, GripTest heldTwoHanded);
  std::vector<Hands> HandsInReach();  // what he can hold after switching sets; some cases of an empty hand are missing

  void SwitchMainHand();
  void SwitchSecondaryHand();

  // Stows the weapons, for a ladder or a lever, until ReturnHands gets the same key. Returns false if the stowing was
  // interrupted; even then ReturnHands has to be called, since the weapons may be stowed already.
  Task<bool> FreeHands(Name key, Callback<void()> handsEmptied = nullptr);
  void ReturnHands(Name key);

  // Without `replace`, an occupied slot keeps its item.
  void Equip(Ptr<IInventoryItem> equipmentItem, bool replace = true);
  void EquipMainHand(Ptr<IInventoryItem> weaponItem, bool replace = true);  // the hand that the weapon prefers
  void EquipSecondaryHand(Ptr<IInventoryItem> weaponItem, bool replace = true);
  void Deequip(const IInventoryItem& itemData);

  // Destroys the items, and gives the hero some of the materials that repair them.
  void Salvage(std::vector<Ptr<IInventoryItem>> items);

  static Ref<Transform> ProvideInactiveHolder(const IEquipmentSlot& slot, Ref<Transform> oneHandedWeaponHolder,
                                              Ref<Transform> twoHandedWeaponHolder, Holders twoHandedWeaponHoldersDown,
                                              int slotIndex, Ref<Transform> maceHolder, Holders shieldHolders,
                                              Ref<Transform> bowHolder);

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override;

 private:
  friend class PlayerEquipmentSlot;

  // Where the weapons of one arm hang. Those for stowed weapons (Inactive…) have an element for each set, or
  // one for both.
  struct ArmHolders {
    std::vector<Ref<Transform>> Weapon, Shield, InactiveOneHanded, InactiveTwoHanded, InactiveTwoHandedDown,
        InactiveMace;
  };

  Slot& At(size_t index) const;
  Slot* InUse(size_t firstSetIndex) const;
  void CreateSlots();
  std::unique_ptr<Slot> MakeWeaponSlot(std::string name, WeaponData::Hand hand, int set);
  std::unique_ptr<Slot> MakeSlot(std::string name, Ref<Transform> holder, bool followsCloth = false);
  void WatchSlots();

  void ScheduleValidateHands(Slot& changedSlot);
  void ValidateHands(Slot& changedSlot);
  void SwitchSet(Slot& first, Slot& second, std::string_view side);
  Task<> SwitchHand(std::string animation, Slot& deactivate, Slot& activate);
  Task<> HideWhileTouching(Ptr<ITransitionResult> transition);

  void EquipInHand(Ptr<IInventoryItem> weaponItem, bool mainHand, bool replace);
  void MoveInto(Slot& target, Ptr<IInventoryItem> item, bool replace);
  void AutoEquip(TreeElement& added);
  void CheckCurse(IEquipmentSlot& slot);

  void DropWeapons();
  void RestoreWeapons();

  Ref<CharacterAnimator> _animator;
  std::vector<Name> _freeing;  // keys of FreeHands calls that haven't stowed the weapons yet
  Ref<Player> _player;
  ArmHolders _right, _left;
  std::vector<Ref<Transform>> _inactiveShieldHolders, _inactiveBowHolders;
  Ref<Transform> _helmetHolder, _potionHolder, _craftingHammerHolder, _ringSlot1, _ringSlot2;
  Ref<SkinnedRenderer> _skinBase;
  Ref<Transform> _armature;
  std::vector<Ref<ClothCollider>> _clothColliders;

  std::array<std::unique_ptr<Slot>, 12> _ownedSlots;
  std::vector<Slot*> _slots, _heroArmourSlots;
  std::vector<IEquipmentSlot*> _allSlots, _weaponSlots, _armourSlots, _jewelrySlots;
  std::vector<Ref<SceneObject>> _droppedWeapons;
  Table<Ref<Transform>, Quat> _standingHolderRotations;
  Ref<::CharacterStorage> _characterStorage;
  ObservableProperty<int> _gearVersion{this};
  bool _isInitialized = false;
};
