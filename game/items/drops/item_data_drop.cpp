// How a definition becomes a pick-up that tumbles onto the ground.
#include "engine/physics/physics.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/scene/scene.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/items/drops/roll_drop.hpp"
#include "game/items/equipment/ring_data.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"
#include "game/items/rewards_receiver_interface.hpp"
#include "game/items/views/item_data_as_inventory_item.hpp"
#include "game/services/facade.hpp"

namespace {
// The ray starts 2 above the position and so ends 6 below it.
constexpr float RayAbove = 2, RayLength = 8;
constexpr float MostSpin = 20;  // radians a second

// The mask is inverted: a layer counts as ground unless it is listed here, and so does a new one.
LayerMask GroundLayers() {
  return ~Layers::Mask({"interactable-non-collide", "interactable", "player", "player-controller",
                        "invulnerable-player", "enemy", "enemy-controller", "enemy-controller-ghost", "ragdoll",
                        "player-weapon", "enemy-weapon", "Water"});
}

// A ring with a list stands for the rings in it, so this picks again until it gets one without a list.
Ptr<RingData> RingToDrop(Ptr<RingData> ring, RandomStream* rnd = nullptr) {
  while (!ring->RandomDrop().empty() && ring->LeadsToPlainRing()) ring = ring->PickRandom(rnd);
  // A ring with a list comes back as it is if LeadsToPlainRing denies it, as picking on might
  // never end.
  return ring;
}

// With a seeded stream the order of steps is part of the result: durability draws before the
// modifiers, and a given durability draws nothing. InitializeDrop comes last and gets the piece
// with both applied.
Ptr<ItemDataAsInventoryItem> RollPiece(ItemData& equipment, std::optional<float> durability, bool applyModifiers,
                                       RandomStream* rnd = nullptr) {
  const auto piece = Make<ItemDataAsInventoryItem>(&equipment);
  *piece->Durability() = durability ? *durability : Facade::RewardsReceiver->RandomizeDurability(rnd);
  if (applyModifiers) equipment.TryApplyModifiersTo(*piece, rnd);
  equipment.InitializeDrop(*piece);
  return piece;
}

// Gives a pick-up that has no content yet: the caller has to call Initialize and then Toss.
Task<Ref<InteractablePickUp>> SpawnPickUp(ItemData& data, Vec3 position, Ref<Scene> scene) {
  const auto load = data.DropPrefab().Load();
  const auto model = co_await load.Wait();
  // Looked up after the load, so that it fits the ground at the moment the object appears.
  const auto target = ItemData::ResolveDropScene(position, scene);
  // GroundLayers leaves this layer out, so a pick-up on it isn't taken for the ground of the next
  // one.
  auto& object = Clone(model->Root(), Place::At(position, Quat::Euler(Random::InSphere())),
                       [](SceneObject& copy) { copy.SetLayer(Layers::Index("interactable-non-collide"), true); });
  // The object needs the loaded model for as long as it exists, which is longer than this
  // coroutine runs.
  load.ReleaseWith(object);
  if (target) object.MoveTo(*target);
  co_return &object.FindOrAdd<InteractablePickUp>();
}

// Call this after Initialize, as the choice of sound asks the pick-up whether its item is rare.
void Toss(InteractablePickUp& pickUp, const ItemData& data, Fall fall = Fall::Heard) {
  if (auto body = pickUp.Find<RigidBody>()) {
    // A kinematic body isn't moved by its velocity, so this has to be off for the toss to show.
    body->SetKinematic(false);
    // Up and sideways parts both have length 1, which makes a throw at 45 degrees with a speed of
    // about 1.4.
    body->SetVelocity(Vec3::Up + Normalized(Vec3{Random::Value(), 0, Random::Value()}));
    body->SetAngularVelocity(Random::InSphere() * MostSpin);
  }
  if (fall == Fall::Silent) return;
  // The item's own sound goes first, the common one is for rare items without one, and others fall
  // silently.
  if (data.DropSfx().IsSet())
    SoundManager::PlaySfx2D(data.DropSfx()).Detach();
  else if (pickUp.IsRareItem())
    SoundManager::PlaySfx2D("AudioEffect-gem-hit").Detach();
}
}  // namespace

// A ring is first replaced by one from its list, then rolled like other equipment. Anything else
// is only wrapped and takes nothing from the stream.
Ptr<ItemDataAsInventoryItem> RollDrop(ItemData& item, RandomStream* rnd) {
  if (auto* ring = As<RingData>(&item)) return RollPiece(*RingToDrop(ring, rnd), {}, true, rnd);
  return As<EquipmentData>(&item) ? RollPiece(item, {}, true, rnd) : Make<ItemDataAsInventoryItem>(&item);
}

// Equipment hands over the very piece that was rolled, so its durability and modifiers stay; other
// things need only their definition.
Task<Ref<InteractablePickUp>> DropRolled(Ptr<ItemDataAsInventoryItem> thing, Vec3 from, Ref<Scene> scene, Fall fall) {
  const auto data = thing->Item();
  const auto pickUp = co_await SpawnPickUp(*data, from, scene);
  if (data.As<EquipmentData>())
    pickUp->Initialize(thing);
  else
    pickUp->Initialize(data);
  Toss(*pickUp, *data, fall);
  co_return pickUp;
}

// The fallback serves both when the ray hits nothing and when the collider it hits has no scene.
Ref<Scene> ItemData::ResolveDropScene(Vec3 fromPosition, Ref<Scene> fallback) {
  const auto ground =
      Physics::Ray(fromPosition + Vec3::Up * RayAbove, -Vec3::Up, RayLength, GroundLayers(), Triggers::Ignore);
  const auto scene = ground ? ground->Collider->Object().InScene() : nullptr;
  return scene ? scene : fallback;
}

Task<Ref<InteractablePickUp>> ItemData::DropItem(Vec3 fromPosition, Ref<Scene> scene, std::optional<float> durability,
                                                 bool applyModifiers) {
  Ptr<ItemData> dropped = this;
  if (auto ring = dropped.As<RingData>(); ring && !ring->RandomDrop().empty()) {
    dropped = RingToDrop(ring);
    // A ring picked from a list gets modifiers even if the caller asked for none; a given
    // durability still counts.
    applyModifiers = true;
  }

  const auto pickUp = co_await SpawnPickUp(*dropped, fromPosition, scene);
  if (dropped.As<EquipmentData>())
    pickUp->Initialize(RollPiece(*dropped, durability, applyModifiers));
  else
    pickUp->Initialize(dropped);
  Toss(*pickUp, *dropped);
  co_return pickUp;
}

// Drops an existing piece without rolling anything anew. The result is null if the piece has no
// item.
Task<Ref<InteractablePickUp>> ItemData::DropItem(Ptr<ItemDataAsInventoryItem> item, Vec3 fromPosition,
                                                 Ref<Scene> scene) {
  const auto data = item->Item();
  if (!data) co_return nullptr;
  const auto pickUp = co_await SpawnPickUp(*data, fromPosition, scene);
  pickUp->Initialize(item);
  Toss(*pickUp, *data);
  co_return pickUp;
}
