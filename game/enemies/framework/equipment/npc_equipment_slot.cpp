#include "engine/assets/assets.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/render/light.hpp"
#include "engine/render/renderer.hpp"
#include "game/combat/weapons/shield.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/items/rewards_receiver_interface.hpp"
#include "game/items/views/item_data_as_inventory_item.hpp"
#include "game/props/track_transform.hpp"
#include "game/services/facade.hpp"

NpcEquipment::Slot::Slot(NpcEquipment* equipment) : Entity(equipment), _equipment(*equipment) {
  Hider.StateChanged.Add(this, [this](bool hidden) {
    if (hidden)
      Hide();
    else
      Show();
  });
}

void NpcEquipment::Slot::Equip(Ptr<EquipmentData> definition) {
  EquipInternal(std::move(definition), nullptr).Detach();
}

void NpcEquipment::Slot::EquipItem(Ptr<IInventoryItem> item) {
  EquipInternal(item->Data<EquipmentData>().Get(), item).Detach();
}

Ref<Transform> NpcEquipment::Slot::Holder() const {
  const Ref<Transform> hand = _equipment.HandHolder(*this);
  return hand ? hand : _spawnPoint;
}

Task<> NpcEquipment::Slot::EquipInternal(Ptr<EquipmentData> definition, Ptr<IInventoryItem> item) {
  const int thisEquip = ++_equips;
  _data = definition;
  const bool keepsBakedModel = definition && _equipment._bakedGear;  // no other model is spawned
  if (const Ref<::Equipment> old = std::exchange(_instance, nullptr); old && !keepsBakedModel) old->Object().Destroy();

  // The item is assigned now, not when its model has loaded: a death during the load would drop the old one.
  if (definition) AssignItem(item);
  if (keepsBakedModel) {
    TakeBakedModel();
  } else if (definition && _spawnPoint) {
    if (const AssetRef<Template> model = definition->PrefabForTag(_equipment._equipmentTag); model.IsSet()) {
      const Ref<SceneObject> made = co_await Assets::Spawn(model.Key(), Place::Under(*Holder()));
      if (!made) co_return;
      if (!Alive() || thisEquip != _equips) {
        made->Destroy();
        co_return;
      }
      Attach(*made->Find<::Equipment>());
    }
  }
  EquippedItemChanged.RaiseGuarded(*this);
}

void NpcEquipment::Slot::AssignItem(Ptr<IInventoryItem> item) {
  _item = item ? item : Make<ItemDataAsInventoryItem>(_data);
  if (item || _equipment.DisableModifiers) return;
  *_item->Durability() = Facade::RewardsReceiver->RandomizeDurability();
  _data->TryApplyModifiersTo(*_item);
}

// The model follows its holder without being its child: otherwise its colliders would be parts of the ragdoll.
void NpcEquipment::Slot::Attach(::Equipment& model) {
  Transform& place = model.Tf();
  if (_equipment.HoldsLikePlayer()) {
    place.SetLocalPose(Vec3::Zero, Quat::Identity);
    place.SetLocalScale(Vec3::One);
  }
  for (auto body : model.FindAllBelow<RigidBody>(true)) {
    body->SetEnabled(false);
    body->Destroy();
  }
  for (auto blocker : model.FindAllBelow<ShieldCollider>(true)) blocker->Destroy();
  for (auto collider : model.FindAllBelow<Collider>(true)) collider->SetTrigger(true);
  model.Object().Add<TrackTransform>().Source = place.Parent();
  place.SetParent(&_equipment.Tf());
  Arm(model);
  if (IsHidden()) Hide();
}

void NpcEquipment::Slot::TakeBakedModel() {
  const Ref<::Equipment> model = this == &_equipment._rightArm  ? _equipment._bakedRightArm
                                 : this == &_equipment._leftArm ? _equipment._bakedLeftArm
                                                                : nullptr;
  if (!model) return;
  if (auto tracker = model->Find<TrackTransform>(); tracker && _equipment.HoldsLikePlayer()) tracker->Source = Holder();
  Arm(*model);
}

void NpcEquipment::Slot::Arm(::Equipment& model) {
  _instance = &model;
  const Faction side = _equipment._ai ? _equipment._ai->Faction() : Faction::Monsters;
  model.Object().SetLayer(side.AllyWeaponLayer(), true);
  model.Initialize(_data, _equipment.Object(), this);
}

void NpcEquipment::Slot::Hide() {
  if (!_instance) return;
  for (Ref<Component> part : _instance->FindAllBelow<Component>(true)) {
    if (!part->Enabled() || !(part.As<Renderer>() || part.As<Light>())) continue;
    part->SetEnabled(false);
    _hidden.push_back(part);
  }
}

void NpcEquipment::Slot::Show() {
  for (Ref<Component> part : std::exchange(_hidden, {}))
    if (part) part->SetEnabled(true);
}
