/*
 * Runs a weapon from its equipping to its hits. Initialize() binds it to a slot and a character,
 * computes its damage and, for a character with PlayerEquipment, subscribes to changes that call
 * for a new computation. StartAttack() then stores the handler and settings of one attack, and
 * FireHit() passes hits to that handler and to the listeners. Damage is cached before wear in
 * _rawDamages, and wear is applied at each reading.
 */
#include "game/combat/weapons/weapon.hpp"

#include "engine/core/log.hpp"
#include "engine/physics/collider.hpp"
#include "game/combat/damage/added_damage.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/effects/swing_trail.hpp"
#include "game/combat/weapons/elemental/weapon_elemental_damage.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/ui/kit/scheduler.hpp"

REGISTER_TYPE(Weapon);

void Weapon::Describe(Fields& f) {
  f("colliders", _colliders);
  f("data", _data);
}

void Weapon::Initialize(Ref<EquipmentData> data, SceneObject& character, IEquipmentSlot* slot) {
  // The qualified call skips overrides in derived classes. A class that needs a collider on, such
  // as Shield, has to restore it after this method.
  Weapon::DisableColliders();
  _slot = slot;
  _character = &character;
  _data = data.As<WeaponData>();
  // Reads the slot, the character and the data, so it must follow their assignment.
  ReinitializeDamages();
  if (auto equipment = character.Find<PlayerEquipment>()) FollowSlots(*equipment);
  if (auto trail = Find<SwingTrail>()) trail->StopEmitting();
  // Comes last, so that whoever awaits WhenInitialized() finds the slot, the data and the damage
  // in place.
  _initCompleter.TrySet(true);
}

void Weapon::FollowSlots(PlayerEquipment& equipment) {
  // The new computation goes through the scheduler, not straight from the event, so
  // ReinitializeDamages() has to check that the weapon still lives.
  auto onChanged = [this](IEquipmentSlot&) { Scheduler::Schedule(this, &Weapon::ReinitializeDamages); };
  for (IEquipmentSlot* jewel : equipment.JewelrySlots()) {
    jewel->EquippedItemChanged.Add(this, onChanged);
    As<PlayerEquipmentSlot>(jewel)->ItemContentChanged.Add(this, onChanged);
  }
  if (auto own = _slot.As<PlayerEquipmentSlot>()) own->ItemContentChanged.Add(this, onChanged);
}

Ref<IInventoryItem> Weapon::Item() const { return _slot ? _slot->Item() : nullptr; }

void Weapon::StartAttack(float duration, WeaponData::AttackType attackType, HitHandler onHit, LayerMask hitLayers,
                         LayerMask environmentLayers, const ::AnimationTags& animationTags) {
  for (auto collider : _colliders) collider->SetEnabled(true);
  _onHit = std::move(onHit);
  _hitLayers = hitLayers;
  _environmentLayers = environmentLayers;
  _attackType = attackType;
  _animationTags = animationTags;
  SetAttackModifiers(1);
  if (auto trail = Find<SwingTrail>()) trail->EmitFor(duration);
}

void Weapon::SetAttackModifiers(float damageScale, Tags hitData) {
  AttackDamageScale = damageScale;
  AttackHitData = std::move(hitData);
}

void Weapon::DisableColliders() {
  for (auto collider : _colliders)
    if (collider) collider->SetEnabled(false);
}

// Takes a copy, so the weapon can be filled in without touching the caller's arguments.
// StartAttack() must have come before, since it supplies the handler.
void Weapon::FireHit(HitArgs args) {
  args.Weapon = this;
  _onHit(args);
  Hits.RaiseGuarded(args);
}

void Weapon::ReduceDurability(float scaler) {
  if (auto ofHero = _slot.As<PlayerEquipmentSlot>()) ofHero->ReduceDurability(scaler);
}

bool Weapon::OnAnimationEvent(Name function, const AnimationEvent& event) {
  if (function != "RouteAnimationEvent") return false;
  AnimatorEventFired.RaiseGuarded(event);
  return true;
}

Name Weapon::GetNextAnimation(WeaponData::Hand hand, WeaponData::AttackType attackType) {
  return GetNextAnimation(_data->AttackAnimations(hand, attackType));
}

Name Weapon::GetNextAnimation(std::span<const Name> animations) {
  // Advances before the choice, which is why a reset sets -1: a list of three then gives 0, 1, 2,
  // 0. The remainder also fits the shared index to a shorter list: after index 2, a list of two
  // gives 3 % 2 = 1.
  ++_animationIndex;
  if (animations.empty()) {
    Log::Error(this, "[Weapon] has no animation for this attack");
    return {};
  }
  _animationIndex %= int(animations.size());
  return animations[size_t(_animationIndex)];
}

std::vector<DamagePair> Weapon::ModifiedDamages() const {
  if (OverrideDamages) return *OverrideDamages;
  // Wear applies to the merged damage, so physical damage from jewels shrinks with the weapon's
  // durability too.
  return _data ? WeaponData::GetDamageReducedByDurability(_rawDamages, Item()) : std::vector<DamagePair>();
}

bool Weapon::DealsNonPhysicalDamage() const {
  auto isNotPhysical = [](const DamagePair& pair) { return pair.Type.IsNot(DamageType::Physical); };
  return Find<IWeaponElementalDamage>() || std::ranges::any_of(ModifiedDamages(), isNotPhysical);
}

void Weapon::ReinitializeDamages() {
  if (!Alive()) return;
  // Must be set before the renewal, which builds the elements from it. The renewal is detached and
  // ends in a later frame.
  _rawDamages = CalculateModifiedDamage();
  RenewElementalDamages().Detach();
}

Task<> Weapon::RenewElementalDamages() {
  for (auto element : FindAll<IWeaponElementalDamage>()) element->Destroy();
  co_await Wait::NextFrame(this);
  // Read after the wait, so a change of damage during that frame is already included.
  ElementalDamages::Add(Object(), OverrideDamages ? *OverrideDamages : _rawDamages);
}

std::vector<DamagePair> Weapon::CalculateModifiedDamage() const {
  if (!_data) return {};
  return MergeDamage(*_data, Slot(), _character ? _character->Find<PlayerEquipment>() : nullptr);
}

// Merges by exact type but records parts unmerged: physical damage from both the weapon and a ring
// gives one merged pair and two parts. The parts list is cleared first, so old entries don't
// survive.
std::vector<DamagePair> Weapon::MergeDamage(const WeaponData& data, IEquipmentSlot* slot,
                                            Ref<PlayerEquipment> playerEquipment, std::vector<DamagePart>* parts) {
  std::vector<DamagePair> merged;
  if (parts) parts->clear();
  auto add = [&](IEquipmentSlot* source, const DamagePair& pair) {
    if (parts) parts->push_back({source, pair});
    auto same = std::ranges::find(merged, pair.Type, &DamagePair::Type);
    if (same == merged.end())
      merged.push_back(pair);
    else
      *same = Sum(*same, pair);
  };

  // The weapon's own modifiers and scalers are applied inside this call, so they don't affect the
  // jewels added below.
  for (const DamagePair& pair : data.CalculateModifiedDamage(slot ? slot->Item() : nullptr)) add(slot, pair);
  if (!playerEquipment) return merged;
  for (IEquipmentSlot* jewel : playerEquipment->JewelrySlots()) {
    if (!jewel->Data()) continue;
    const ModificationList modifications = jewel->Data()->CollectModifications(jewel->Item());
    for (const auto& addition : modifications.Of<AdditionalDamageModification>()) add(jewel, addition.DamagePair);
  }
  return merged;
}

Ref<WeaponData> Weapon::DataOf(Ref<SceneObject> damager) {
  // Without event arguments a paired attack can't be recognised, and the result is then null.
  auto weapon = Striking(damager, nullptr);
  return weapon ? weapon->_data : nullptr;
}

Ref<Weapon> Weapon::Striking(Ref<SceneObject> damager, const DamageValidationEventArgs* args) {
  if (damager) {
    if (auto weapon = damager->Find<Weapon>()) return weapon;
    if (auto projectile = damager->Find<Projectile>(); projectile && projectile->Weapon) return projectile->Weapon;
  }
  auto* paired = args ? args->CustomData.Get<StrikingWeaponTag>() : nullptr;
  return paired ? paired->Weapon.Get() : nullptr;
}

Ref<Weapon> Weapon::OtherStriking(const DamageValidationEventArgs& args) {
  auto* paired = args.CustomData.Get<StrikingWeaponTag>();
  return paired ? paired->Other.Get() : nullptr;
}
