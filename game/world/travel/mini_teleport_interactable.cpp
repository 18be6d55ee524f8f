/*
 * Keeps the current character's return stone as a flag and a position in the save, and the object
 * that stands for them in the scene. Placing a stone removes the old one, writes the save and
 * spawns from it, so Respawn can rebuild the stone from the save alone. Travelling back to the
 * stone uses it up.
 */
#include "game/world/travel/mini_teleport_interactable.hpp"

#include "engine/physics/contacts.hpp"
#include "engine/physics/physics.hpp"
#include "engine/render/sprite.hpp"
#include "game/arena/arena.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/props/moving_platform.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/world/refusal.hpp"
#include "game/world/travel/debug_teleport_point.hpp"

REGISTER_TYPE(MiniTeleportInteractable);

namespace {
using Stone = MiniTeleportInteractable;

MiniTeleport& SavedStone() { return Facade::Storage->CurrentCharacterStorage().Progress.MiniTeleport; }

// A hero who sets out from a ferry, or in the air, comes back to where he last stood on firm ground.
Vec3 FirmGround(Vec3 feet) {
  // The ray starts half a unit above the feet and is one unit long: with the feet at height 10 it
  // covers 10.5 down to 9.5, so a floor level with them isn't missed.
  const auto floor = Physics::Ray(feet + Vec3::Up / 2, -Vec3::Up, 1, Layers::Mask({"Default"}), Triggers::Ignore);
  if (floor && !floor->Collider->FindAbove<MovingPlatform>()) return feet;
  return Facade::Player->LastNavMeshPosition().value_or(feet);
}
}  // namespace

Task<> Stone::PlaceNew(Vec3 worldPosition) {
  // This must come first, because it clears Placed; later it would undo the flag set below.
  Remove();
  SavedStone().Placed = true;
  SavedStone().Position = FirmGround(worldPosition);
  Facade::Player->Mover().Warp(Facade::Player->Tf().Position());
  return Respawn();
}

Task<> Stone::TryPlaceNewTeleport() {
  constexpr float LeastApart = 2;
  const Vec3 feet = Facade::Player->Tf().Position();
  // The distance counts only while Placed is true, as Remove leaves the old position in the save.
  // A stone 1.9 away forbids a new one, a stone exactly 2 away doesn't. In the air nothing
  // happens, without a message.
  if (Arena::HoldsHero())
    Refuse({"Master", "Can not teleport from Arena"}, feet);
  else if (SavedStone().Placed && Distance(feet, SavedStone().Position.Value()) < LeastApart)
    Refuse({"Master", "New teleport to close to current one"}, feet);
  else if (Facade::Player->Mover().LastGrounded())
    co_await PlaceNew(feet);
}

void Stone::Remove() {
  SavedStone().Placed = false;
  if (Facade::MiniTeleportInstance) Facade::MiniTeleportInstance->Object().Destroy();
}

Task<> Stone::Respawn() {
  if (SavedStone().Placed) co_await Assets::Spawn("mini-teleport", Place::At(SavedStone().Position));
}

void Stone::OnCreated() { Facade::MiniTeleportInstance = this; }

void Stone::OnFirstFrame() {
  TeleportSource::OnFirstFrame();
  PlayActivationSound();
}

// The stone mustn't stop a platform that swings or floats by.
void Stone::OnCollisionEnter(const Collision& collision) {
  const auto body = collision.Other->Body();
  // Contacts don't push kinematic bodies, so only platforms that physics moves need this.
  if (body && !body->IsKinematic() && collision.Other->FindAbove<MovingPlatform>())
    Physics::IgnorePair(*collision.Own, *collision.Other);
}

Task<Ptr<Sprite>> Stone::IconProvider() { return AssetRef<Sprite>("MiniTeleportIcon").LoadSafe(); }

Task<> Stone::Use(Ref<Player>) {
  ShowTeleportsOnMap();
  co_return;
}

Task<> Stone::TravelHere() {
  // If the journey doesn't take place, the stone stays.
  if (co_await DebugTeleportPoint::TryTeleport(Tf().Position())) Remove();
}
