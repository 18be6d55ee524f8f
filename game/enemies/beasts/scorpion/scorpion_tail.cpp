/*
 * Gives the tail hit points apart from the body's and carries out its loss. SetUp must run first,
 * because the other steps go through _body. A fatal hit leads through Sever to Cut and then to a
 * drop, while a saved cut goes straight to Cut and so drops nothing a second time.
 */
#include "game/enemies/beasts/scorpion/scorpion_tail.hpp"

#include "game/combat/weapons/weapon_mechanic_traits.hpp"
#include "game/core/random_picks.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/items/inventory/item_source.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"

void ScorpionTail::DropProbability::Describe(Fields& f) {
  f("weight", Weight);
  f("reward", Reward);
}

void ScorpionTail::Describe(Fields& f) {
  f("tailHealth", _health);
  f("tailDropPosition", _dropPosition, Fill::Required);
  f("oneOfTailDrop", _oneOfDrop);
  f("disableOnTailCut", _disableOnCut);
  f("shrinkOnTailCut", _shrinkOnCut);
}

void ScorpionTail::SetUp(Health& body) {
  _body = &body;
  if (!_health) return;
  // A sickle counts double against the tail: a hit of 10 becomes 20.
  _health->DamageValidation.Add(DamageValidationId::FirstSelf, this, [](DamageValidationEventArgs& hit) {
    if (ISickleMechanic::IsOn(hit.Damager)) hit.ModifiedDamage *= 2;
  });
  _health->Death.Add(this, [this](const DamageTakenEventArgs&) { return Sever(); });
}

void ScorpionTail::RestoreSavedCut() {
  const Ref<AsyncObjectSpawner> spawner = _body->FindAbove<AsyncObjectSpawner>();
  // Without a caching spawner _savedCut stays null, and Cut then changes the scene without
  // recording anything.
  if (!spawner || !spawner->UseCache) return;
  _savedCut = &spawner->States()[fmt::format("{}-tail-cut", spawner->Guid.ToString())];
  if (_savedCut->State) Cut();
}

void ScorpionTail::Cut() {
  _isCut = true;
  if (_savedCut) _savedCut->State = true;
  for (auto part : _disableOnCut) part->SetActive(false);
  for (auto bone : _shrinkOnCut) bone->SetLocalScale(Vec3::Zero);
}

Task<> ScorpionTail::Sever() {
  // Once the body is dead, the tail can no longer be severed, so nothing drops.
  if (!_body->IsAlive()) co_return;
  Cut();
  const DropProbability drop = RandomOrDefault(_oneOfDrop, [](const DropProbability& entry) { return entry.Weight; });
  // Reached with a null reward by an entry that means "nothing".
  if (!drop.Reward) co_return;

  // Name, rotation and scale are copied before the wait below, as the scorpion may have moved or
  // gone by the time the item exists.
  const std::string scorpion = _body->Object().Name;
  const Quat rotation = _dropPosition->Rotation();
  const Vec3 scale = _dropPosition->Scale();
  const Ref<InteractablePickUp> tail =
      co_await drop.Reward->DropItem(_dropPosition->Position(), _body->Object().InScene());
  if (!tail) co_return;
  tail->WithSource(ItemSource::Enemy, scorpion);
  tail->Tf().SetLocalScale(scale);
  tail->Tf().SetRotation(rotation);
  tail->Object().SetLayer(Layers::Index("ragdoll"), true);
}
