/*
 * Builds the hero's twelve slots in the first frame, gives each its record in the save and tells
 * it where its item hangs. The slots are owned by _ownedSlots, while the other lists hold plain
 * pointers to them for different groups. Their positions matter, because At and the code for the
 * hands find slots by index. Once the slots exist, listeners on them, the inventory, the animator
 * and the hero's death and revival keep the gear up to date.
 */
#include "game/player/equipment/player_equipment.hpp"

#include "game/animation/character_animator.hpp"
#include "game/combat/health/health.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/player/equipment/equipment_slot_tags.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(PlayerEquipment);

CharacterStorage& PlayerEquipment::CharacterStorage() const {
  // Looked up on each call, so without a storage of its own the component follows the currently
  // selected hero.
  return _characterStorage ? *_characterStorage : Facade::Storage->CurrentCharacterStorage();
}

void PlayerEquipment::SetCharacterStorage(::CharacterStorage& storage) { _characterStorage = &storage; }

PlayerEquipment::Slot& PlayerEquipment::At(size_t index) const {
  if (!_ownedSlots[index]) throw std::logic_error("the hero's equipment has no slots before its first frame");
  return *_ownedSlots[index];
}

void PlayerEquipment::OnCreated() {
  if (!_player) _player = Find<Player>();
  if (!_animator) _animator = FindBelow<CharacterAnimator>();
  // The rotations are stored relative to the hero, so they don't depend on the way he faces when
  // they are read here.
  for (auto holder : _inactiveShieldHolders)
    if (holder) _standingHolderRotations[holder] = Inverse(Tf().Rotation()) * holder->Rotation();
}

void PlayerEquipment::OnFirstFrame() {
  // Comes first, because WatchSlots and the handlers below go through the slot lists, which are
  // empty until then.
  CreateSlots();
  _animator->TransitionStarted.Add(this, [this](const Ptr<ITransitionResult>& transition) {
    if (transition->AnimationData().Animation == TouchAnimation) HideWhileTouching(transition).Detach();
  });
  CharacterStorage().Inventory.Equipment.PropertyAdded.Add(
      this, [this](PropertiesContainer&, TreeElement& added) { AutoEquip(added); });
  WatchSlots();
  _player->Health()->Death.Add(this, [this](auto&) { DropWeapons(); });
  _player->Revived.Add(this, &PlayerEquipment::RestoreWeapons);
  _isInitialized = true;
}

void PlayerEquipment::CreateSlots() {
  using enum WeaponData::Hand;
  // The slots load their saved items in the order in which they are made.
  auto left = MakeWeaponSlot("LeftArm", Left, 0), left2 = MakeWeaponSlot("LeftArm2", Left, 1);
  auto right = MakeWeaponSlot("RightArm", Right, 0), right2 = MakeWeaponSlot("RightArm2", Right, 1);
  // This order differs from the one above and is fixed: At() uses these indexes, the four weapon
  // slots must come first for HeroWeaponSlots, and an arm's second slot lies two after its first,
  // as 0 and 2 for the left.
  _ownedSlots = {std::move(left),
                 std::move(right),
                 std::move(left2),
                 std::move(right2),
                 MakeSlot("Head", _helmetHolder),
                 MakeSlot("Gloves", &Tf()),
                 MakeSlot("Boots", &Tf()),
                 MakeSlot("Body", &Tf()),
                 MakeSlot("Pendant", &Tf()),
                 MakeSlot("Ring1", _ringSlot1),
                 MakeSlot("Ring2", _ringSlot2),
                 MakeSlot("Potion", _potionHolder, true)};
  // Leaves one slot of each arm selected, going by the state of the first.
  LeftArm2().SetActiveSelf(!LeftArm().ActiveSelf());
  RightArm2().SetActiveSelf(!RightArm().ActiveSelf());

  for (auto& slot : _ownedSlots) _slots.push_back(slot.get());
  _heroArmourSlots = {&Head(), &Body(), &Gloves(), &Boots()};
  _allSlots.assign(_slots.begin(), _slots.end());
  _weaponSlots = {&LeftArm(), &RightArm(), &LeftArm2(), &RightArm2()};
  _armourSlots.assign(_heroArmourSlots.begin(), _heroArmourSlots.end());
  _jewelrySlots = {&Pendant(), &Ring1(), &Ring2()};
}

std::unique_ptr<PlayerEquipment::Slot> PlayerEquipment::MakeWeaponSlot(std::string name, WeaponData::Hand hand,
                                                                       int set) {
  const bool isLeft = hand == WeaponData::Hand::Left;
  const ArmHolders& arm = isLeft ? _left : _right;
  // `arm` is a field of this object, so the providers can hold a reference to it.
  auto inHand = [&arm](Slot& slot) { return EquipmentSlotTags::PickHandHolder(slot.Data(), arm.Shield, arm.Weapon); };
  auto stowed = [this, &arm, set, isLeft](Slot& slot) {
    // A list with a single holder serves both sets, since index 1 is clamped to 0.
    auto ofSet = [set](const auto& holders) { return GetItemClampedOrDefault(holders, set); };
    return ProvideInactiveHolder(slot, ofSet(arm.InactiveOneHanded), ofSet(arm.InactiveTwoHanded),
                                 arm.InactiveTwoHandedDown, set, ofSet(arm.InactiveMace), _inactiveShieldHolders,
                                 isLeft ? ofSet(_inactiveBowHolders) : nullptr);
  };
  // Taken by reference, so that the slot is given the save's own record, and before `name` is
  // moved from below.
  EquipmentSlot& record = CharacterStorage().Inventory.Slots[name];
  return std::make_unique<Slot>(std::move(name), *this, record, Slot::SpawnPointProvider(this, inHand),
                                Slot::SpawnPointProvider(this, stowed));
}

std::unique_ptr<PlayerEquipment::Slot> PlayerEquipment::MakeSlot(std::string name, Ref<Transform> holder,
                                                                 bool followsCloth) {
  EquipmentSlot& record = CharacterStorage().Inventory.Slots[name];
  // These slots have one fixed place and no stowed one, hence the null provider below.
  const Slot::SpawnPointProvider worn(this, [holder](Slot&) { return holder; });
  return std::make_unique<Slot>(std::move(name), *this, record, worn, nullptr, followsCloth);
}

void PlayerEquipment::OnDestroyed() {
  // Runs while _ownedSlots still keeps the slots alive. If the first frame never came, the list is
  // empty.
  for (Slot* slot : _slots) slot->Dispose();
}

void PlayerEquipment::Describe(Fields& f) {
  f("animator", _animator);
  f("player", _player);  // by default OnCreated finds both
  f("skinBase", _skinBase);
  f("armature", _armature);
  f("clothColliders", _clothColliders);

  f("rightArmWeaponHolder", _right.Weapon);
  f("rightArmShieldHolder", _right.Shield);
  f("leftArmWeaponHolder", _left.Weapon);
  f("leftArmShieldHolder", _left.Shield);
  f("inactiveShieldHolders", _inactiveShieldHolders);
  f("inactiveBowHolders", _inactiveBowHolders);
  f("inactiveOneHandedWeaponHoldersRight", _right.InactiveOneHanded);
  f("inactiveOneHandedWeaponHoldersLeft", _left.InactiveOneHanded);
  f("inactiveTwoHandedWeaponHoldersRight", _right.InactiveTwoHanded);
  f("inactiveTwoHandedWeaponHoldersLeft", _left.InactiveTwoHanded);
  f("inactiveTwoHandedWeaponHoldersRightDown", _right.InactiveTwoHandedDown);
  f("inactiveTwoHandedWeaponHoldersLeftDown", _left.InactiveTwoHandedDown);
  f("inactiveMaceHoldersRight", _right.InactiveMace);
  f("inactiveMaceHoldersLeft", _left.InactiveMace);

  f("helmetHolder", _helmetHolder);
  f("potionHolder", _potionHolder);
  f("craftingHammerHolder", _craftingHammerHolder);
  f("ringSlot1", _ringSlot1);
  f("ringSlot2", _ringSlot2);
}
