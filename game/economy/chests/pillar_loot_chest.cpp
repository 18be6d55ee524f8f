/*
 * Shows the chest closed, cracking or open, and brings its loot down from the pillar. Open plays
 * the cracking and then opens the inner chest, whose pieces come back through ItemDropped. The
 * first loose piece fixes the ground, the landing and the spiral that later ones share. Each is
 * then watched for a while, and moved if it rests out of reach.
 */
#include "game/economy/chests/pillar_loot_chest.hpp"

#include "engine/physics/rigid_body.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/economy/chests/loot_chest.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"

REGISTER_TYPE(PillarLootChest);

namespace {
constexpr double CrackingSeconds = 1;
constexpr float LandingSpread = 0.4f;
constexpr float RestSpeed = 0.1f, WatchStep = 0.5f, WatchSeconds = 20;

// Both speeds are cleared so that the piece doesn't fly on from its new place. A body at rest may
// be asleep and would hang in the air without Wake.
void PutDown(RigidBody& body, Vec3 position) {
  body.SetVelocity(Vec3::Zero);
  body.SetAngularVelocity(Vec3::Zero);
  body.Tf().SetPosition(position);
  body.Wake();
}
}  // namespace

void PillarLootChest::OnCreated() {
  ShowOnly(_closedObject);
  _chest->ItemDropped.Add(this, &PillarLootChest::OnItemDropped);
}

void PillarLootChest::OnFirstFrame() {
  if (_chest->IsOpened()) ShowOnly(_opened);
}

void PillarLootChest::ShowOnly(Ref<SceneObject> look) {
  for (auto each : {_closedObject, _cracks, _opened})
    if (each) each->SetActive(each == look);
}

Task<> PillarLootChest::Open() {
  if (_chest->IsOpened() || _isCracking) co_return;
  // The chest doesn't count as opened until the cracking is over, so this is what stops a second
  // Open during that second.
  _isCracking = true;
  SoundManager::PlaySfx(Tf().Position(), _crackSfx);
  ShowOnly(_cracks);
  co_await Wait::Seconds(CrackingSeconds, this);
  _isCracking = false;
  SoundManager::PlaySfx(Tf().Position(), _openSfx);
  ShowOnly(_opened);
  _chest->Open();
}

void PillarLootChest::OnItemDropped(InteractablePickUp& pickUp) {
  const auto body = pickUp.Find<RigidBody>();
  if (!body || body->IsKinematic()) return;
  if (!_ground) {
    _ground.emplace(Object(), pickUp.Object().Layer());
    _spiral.emplace(LandingSpread);
    _landing = _ground->FindLanding(_ground->LaunchPoint(pickUp.Tf().Position()));
  }
  // A throw target of the chest goes first, and without a landing the piece keeps the throw it
  // came with. Both kinds are still watched.
  if (_landing && !_chest->ThrowTarget) {
    const Vec3 start = _ground->LaunchPoint(pickUp.Tf().Position());
    pickUp.Tf().SetPosition(start);
    body->SetVelocity(_spiral->NextVelocity(start, *_landing));
  }
  WatchUntilReachable(&pickUp, body).Detach();
}

Task<> PillarLootChest::WatchUntilReachable(Ref<InteractablePickUp> pickUp, Ref<RigidBody> body) {
  bool wasRescued = false;
  // Makes 40 checks, half a second apart. A stuck piece is first put down at the landing; if there
  // is none, or it gets stuck again, it goes to the hero.
  for (float elapsed = 0; elapsed < WatchSeconds; elapsed += WatchStep) {
    co_await Wait::Seconds(WatchStep, this);
    // The piece may be gone after a wait.
    if (!pickUp || !body) co_return;
    const bool rests = Dot(body->Velocity(), body->Velocity()) <= RestSpeed * RestSpeed;
    if (!rests || !_ground->IsStuck(*body)) continue;
    if (wasRescued || !_landing)
      pickUp->ReturnToPlayerPosition();
    else
      PutDown(*body, *_landing + Vec3::Up * PillarGround::SurfaceLift);
    wasRescued = true;
  }
}

void PillarLootChest::Describe(Fields& f) {
  f("chest", _chest, Fill::Child);
  f("closedObject", _closedObject);
  f("cracks", _cracks);
  f("opened", _opened);
  f("crackSfx", _crackSfx);
  f("openSfx", _openSfx);
}
