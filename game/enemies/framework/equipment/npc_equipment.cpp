#include "game/enemies/framework/equipment/npc_equipment.hpp"

#include "engine/core/random.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/scene.hpp"
#include "game/combat/weapons/weapon.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/items/equipment/armour_data.hpp"
#include "game/items/equipment/ring_data.hpp"
#include "game/items/inventory/item_source.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"
#include "game/items/views/item_data_as_inventory_item.hpp"
#include "game/player/equipment/equipment_slot_tags.hpp"

REGISTER_TYPE(NpcEquipment);

namespace {
constexpr float DropScatterMetres = 0.25f;

bool Holds(const IEquipmentSlot& arm, ItemCategory category = ItemCategory::Any) {
  const Ref<WeaponData> weapon = arm.Data().As<WeaponData>();
  return weapon && (category == ItemCategory::Any || weapon->ItemCategory().Is(category));
}

NpcEquipment::ItemList ItemsOf(const SpawnOverride* given) {
  if (!given) return {};
  if (auto* one = given->PlainObject.As<IInventoryItem>()) return {one};
  auto* several = given->PlainObject.As<NpcEquipment::ItemList>();
  return several ? *several : NpcEquipment::ItemList();
}

Vec3 Near(Vec3 point) { return point + Random::OnSphere() * DropScatterMetres; }
}  // namespace

void NpcEquipment::Describe(Fields& f) {
  f("ai", _ai);
  f("health", _health, Fill::Self);
  f("equipmentTag", _equipmentTag);
  f("skinBase", _skinBase);
  f("armature", _armature);
  f("rightArmSlot", _rightArm._spawnPoint);
  f("leftArmSlot", _leftArm._spawnPoint);
  f("rightArmWeaponHolders", _rightArmWeaponHolders);
  f("leftArmWeaponHolders", _leftArmWeaponHolders);
  f("rightArmShieldHolders", _rightArmShieldHolders);
  f("leftArmShieldHolders", _leftArmShieldHolders);
  f("helmetArmourSlot", _head._spawnPoint);
  f("bodyArmourSlot", _body._spawnPoint);
  f("armsArmourSlots", _gloves._spawnPoint);
  f("legsArmourSlots", _boots._spawnPoint);
  f("disableModifiers", DisableModifiers);
  f("bakedGear", _bakedGear);
  f("bakedRightArm", _bakedRightArm);
  f("bakedLeftArm", _bakedLeftArm);
  f("rightArmWeapon", RightArmWeapon);
  f("leftArmWeapon", LeftArmWeapon);
  f("ring1", _firstRing);
  f("helmetArmour", HelmetArmour);
  f("bodyArmour", BodyArmour);
  f("armsArmour", ArmsArmour);
  f("legsArmour", LegsArmour);
}

void NpcEquipment::OnCreated() {
  _rightArm2._spawnPoint = _rightArm._spawnPoint;
  _leftArm2._spawnPoint = _leftArm._spawnPoint;
  _rightArm.Equip(RightArmWeapon);
  _leftArm.Equip(LeftArmWeapon);
  _head.Equip(HelmetArmour);
  _body.Equip(BodyArmour);
  _gloves.Equip(ArmsArmour);
  _boots.Equip(LegsArmour);
  _ring1.Equip(_firstRing);
  _health->Death.Add(this, [this](const DamageTakenEventArgs&) { return DropAll(); });
}

void NpcEquipment::Initialize(const SpawnOverrides& overrides) {
  for (auto& item : ItemsOf(overrides.Find("additional-drop"))) _additionalItemsToDrop.push_back(item);
  if (ItemList items = ItemsOf(overrides.Find("equip-item")); !items.empty()) EquipNextFrame(std::move(items)).Detach();
}

Task<> NpcEquipment::EquipNextFrame(ItemList items) {
  co_await Wait::NextFrame(this);
  for (auto& item : items) Equip(item);
}

bool NpcEquipment::IsArmed() const { return Holds(_leftArm) || Holds(_rightArm); }
bool NpcEquipment::IsShielded() const { return Holds(_leftArm, ItemCategory::Shield); }
bool NpcEquipment::IsBow() const { return Holds(_leftArm, ItemCategory::Bow); }
bool NpcEquipment::IsStaff() const { return Holds(_rightArm, ItemCategory::Staff); }
bool NpcEquipment::IsWand() const {
  return Holds(_rightArm, ItemCategory::Wand) || Holds(_leftArm, ItemCategory::Wand);
}
bool NpcEquipment::IsDual() const {
  return Holds(_leftArm) && !IsShielded() && Holds(_rightArm) &&
         _leftArm.Instance().Get() != _rightArm.Instance().Get();
}

bool NpcEquipment::DealsNonPhysical(const IEquipmentSlot& slot) {
  const Ref<Weapon> weapon = slot.Instance().As<Weapon>();
  return weapon && weapon->DealsNonPhysicalDamage();
}

Ref<Transform> NpcEquipment::HandHolder(const Slot& slot) const {
  if (&slot == &_rightArm)
    return EquipmentSlotTags::PickHandHolder(slot.Data(), _rightArmShieldHolders, _rightArmWeaponHolders);
  if (&slot == &_leftArm)
    return EquipmentSlotTags::PickHandHolder(slot.Data(), _leftArmShieldHolders, _leftArmWeaponHolders);
  return nullptr;
}

void NpcEquipment::Equip(Ptr<IInventoryItem> item) {
  if (const Ref<WeaponData> weapon = item->Data<WeaponData>()) {
    (weapon->IsBow() || weapon->IsShield() ? _leftArm : _rightArm).EquipItem(item);
    return;
  }
  const Ref<ArmourData> armour = item->Data<ArmourData>();
  if (!armour) {
    _additionalItemsToDrop.push_back(item);
    return;
  }

  const std::pair<ItemCategory, Slot*> places[]{{ItemCategory::Helmet, &_head},
                                                {ItemCategory::Body, &_body},
                                                {ItemCategory::Boots, &_boots},
                                                {ItemCategory::Gloves, &_gloves}};
  for (auto [category, slot] : places)
    if (armour->ItemCategory().Is(category)) {
      slot->EquipItem(item);
      return;
    }
}

bool NpcEquipment::DropsLoot() const { return !_ai || !_ai->DropsNothing; }

bool NpcEquipment::HasLoot(const IEquipmentSlot& slot) { return slot.Data() && slot.Data()->DropPrefab().IsSet(); }

Task<Ref<InteractablePickUp>> NpcEquipment::Drop(Ptr<EquipmentData> definition, Ptr<IInventoryItem> item,
                                                 Vec3 position) {
  const Ref<Scene> scene = Object().InScene();
  const Ptr<ItemDataAsInventoryItem> rolled = item.As<ItemDataAsInventoryItem>();
  if (!rolled && !definition) co_return nullptr;
  const Ref<InteractablePickUp> pickUp =
      co_await (rolled ? ItemData::DropItem(rolled, position, scene) : definition->DropItem(position, scene));
  Report(pickUp);
  co_return pickUp;
}

void NpcEquipment::Report(Ref<InteractablePickUp> pickUp) {
  if (!pickUp) return;
  pickUp->WithSource(ItemSource::Enemy, Object().Name);
  AnyDropped.RaiseGuarded(pickUp->Object());
}

Task<Ref<InteractablePickUp>> NpcEquipment::DropNow(Slot& slot, Vec3 position) {
  const KeptItem taken{slot._data, slot._item};
  if (!taken.Definition) co_return nullptr;
  slot.Equip(nullptr);
  co_return co_await Drop(taken.Definition, taken.Item, position);
}

void NpcEquipment::KeepForDeath(Slot& slot) {
  if (!slot._data) return;
  _keptForDeath.push_back({slot._data, slot._item});
  slot.Equip(nullptr);
}

Task<> NpcEquipment::DropAll() {
  if (!DropsLoot()) co_return;
  const Vec3 chest = Tf().Position() + Vec3::Up;
  for (const Ptr<IInventoryItem>& item : ItemList(_additionalItemsToDrop)) co_await Drop(nullptr, item, Near(chest));
  for (const KeptItem& kept : std::exchange(_keptForDeath, {})) co_await Drop(kept.Definition, kept.Item, Near(chest));

  for (IEquipmentSlot* one : _allSlots) {
    Slot& slot = static_cast<Slot&>(*one);
    if (!Alive() || !slot._data) continue;
    if (HasLoot(slot)) {
      // The hand of a body that lies, or rises from the ground, may be in the ground or in the rock beside it.
      const Vec3 hand = (slot._instance ? slot._instance->Tf() : Tf()).Position();
      co_await Drop(slot._data, slot._item, Near(hand.Y < chest.Y ? chest : hand));
    }
    slot.Equip(nullptr);
  }
}
