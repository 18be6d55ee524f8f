// The model of a slot's item: how it is put on the hero, and where it hangs.
#include "engine/physics/physics.hpp"
#include "engine/physics/rigid_body.hpp"
#include "game/items/equipment/armour.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/props/track_transform.hpp"

using Slot = PlayerEquipmentSlot;

namespace {
// The template also serves for the item on the ground, so it comes with a body.
void RemoveBody(SceneObject& model) {
  // Includes inactive children. Each part is switched off before it is destroyed, so it can't act
  // in between.
  for (auto collider : model.FindAllBelow<Collider>(true)) {
    collider->SetEnabled(false);
    collider->Destroy();
  }
  for (auto body : model.FindAllBelow<RigidBody>(true)) {
    body->SetKinematic(true);
    body->Destroy();
  }
}

// As triggers, the colliders report touches without pushing anything. Pairs with the hero's own
// colliders are ignored, so his weapon doesn't touch him.
void MakeCarried(SceneObject& model, Ref<Player> hero) {
  for (auto body : model.FindAllBelow<RigidBody>(true)) body->SetKinematic(true);
  for (auto collider : model.FindAllBelow<Collider>(true)) {
    collider->SetTrigger(true);
    collider->Object().SetLayer(Layers::Index("player-weapon"));
    if (!hero) continue;
    for (auto own : hero->Colliders())
      if (own) Physics::IgnorePair(*collider, *own);
  }
}
}  // namespace

void Slot::SpawnModel(const SceneObject& model) {
  const auto point = SpawnPoint();
  // Without a spawn point, the model follows the equipment's own transform.
  Transform& holder = point ? *point : _playerEquipment.Tf();
  SceneObject& copy = Clone(model, Place::Under(holder), [](SceneObject& asleep) {
    // Laid exactly onto the holder while still asleep.
    asleep.Tf().SetLocalPose(Vec3::Zero, Quat::Identity);
    asleep.Tf().SetLocalScale(Vec3::One);
    asleep.SetLayer(Layers::Index("player"), true);
  });
  _model = &copy;
  _instance = copy.Find<Equipment>();

  auto& follower = copy.FindOrAdd<TrackTransform>();
  follower.Source = &holder;
  follower.TrackAfterCloth = _trackAfterCloth;
  // The holder only gave the starting pose. From here the model is a child of the equipment, and
  // the follower keeps it on the holder, so moving it later only takes a new Source.
  copy.Tf().SetParent(&_playerEquipment.Tf());

  if (_instance.As<Armour>())
    RemoveBody(copy);
  else
    MakeCarried(copy, _playerEquipment._player);
  if (_instance) _instance->Initialize(_data, _playerEquipment.Object(), this);
  // The hider may have changed while the model was loading, when there was none to hide.
  ShowModel();
  Reanchor();
}

void Slot::DestroyModel() {
  if (_model) _model->Destroy();
  // Cleared at once, so that nothing shows or moves the old model while the next one loads.
  _model = nullptr;
  _instance = nullptr;
}

void Slot::ShowModel() {
  if (_model) _model->SetActive(!Hider.IsActive());
}

// An item that is out of use but has no stow point stays at its normal one.
Ref<Transform> Slot::SpawnPoint() {
  const auto stowed = IsActive() ? nullptr : _inactiveSpawnPointProvider(*this);
  return stowed ? stowed : _spawnPointProvider(*this);
}

void Slot::Reanchor() {
  if (_model) _model->FindOrAdd<TrackTransform>().Source = SpawnPoint();
}

std::optional<Quat> Slot::TryGetStandingInactiveRotation() {
  const auto point = _inactiveSpawnPointProvider(*this);
  // Looks up the rotation recorded for this holder instead of reading the live one, which moves
  // with the hero's pose.
  const Quat* rotation = point ? _playerEquipment._standingHolderRotations.Find(point) : nullptr;
  return rotation ? std::optional(*rotation) : std::nullopt;
}
