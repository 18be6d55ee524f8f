/*
 * Keeps two lists: the colliders inside, each with its character, and the characters themselves. A
 * character counts once, for as long as one of its colliders is listed. Arrivals come from
 * physics; departures come from physics, from a death or from the regular check in OnUpdate, and
 * all of them end in Remove, which releases the Activator and raises the events.
 */
#include "game/world/triggers/arena_character_trigger.hpp"

#include "engine/physics/collider.hpp"
#include "game/combat/character/character_base.hpp"
#include "game/combat/health/health.hpp"
#include "game/core/collection_extensions.hpp"

REGISTER_TYPE(ArenaCharacterTrigger);

ArenaCharacterTrigger::ArenaCharacterTrigger()
    : _detectLayers(Layers::Mask(
          {"player", "player-controller", "invulnerable-player", "enemy-controller", "enemy-controller-ghost"})) {}

LayerMask ArenaCharacterTrigger::CharacterLayersMask() {
  static const LayerMask layers = Layers::Mask(
      {"player", "player-controller", "invulnerable-player", "enemy-controller", "enemy-controller-ghost", "enemy"});
  return layers;
}

void ArenaCharacterTrigger::SetDetectLayers(LayerMask layers) {
  _detectLayers = layers;
  if (auto collider = Find<Collider>()) {
    collider->SetTrigger(true);
    // Layers outside the mask are shut out at the collider itself.
    collider->SetExcludeLayers(~layers);
  }
}

void ArenaCharacterTrigger::OnDisabled() {
  Activator.ForceRestoreAndDeactivate();
  UpdateManager::Unregister(this);
}

// A second filter after the collider's own: layers added through SetDetectLayers but absent from
// CharacterLayersMask still bring in no characters.
Ref<CharacterBase> ArenaCharacterTrigger::CharacterOf(const Collider& collider) {
  return CharacterLayersMask().Has(collider.Object().Layer()) ? collider.FindAbove<CharacterBase>(true) : nullptr;
}

void ArenaCharacterTrigger::OnTriggerEnter(Collider& other) {
  const auto character = CharacterOf(other);
  if (!character || !character->Health()->IsAlive()) return;
  AddUnique(_colliders, Inside{&other, character});
  // A further collider of a character already inside is only noted above. Thus each stay has one
  // activation, one Death listener and one CharacterAdded.
  if (!AddUnique(_characters, character)) return;

  Activator.Activate(character);
  character->Health()->Death.Add(this, [this, character](const DamageTakenEventArgs&) { Forget(character); });
  Changed.Raise();
  CharacterAdded.Raise(*character);
}

void ArenaCharacterTrigger::OnTriggerExit(Collider& other) {
  if (auto character = CharacterOf(other)) Depart({&other, character});
}

// A warped character's collider is disabled and enabled again at once, so physics reports no exit for it either.
bool ArenaCharacterTrigger::IsFarFrom(const Collider& other) const {
  Bounds volume = Bounds::Nothing();
  for (Component* component : Object().Components())
    if (auto* collider = As<Collider>(component)) volume = volume.With(collider->WorldBounds());
  // The volume is the box around all colliders on this object. The margin of 0.5 keeps this check
  // from dropping a character that stands right at the rim. Without any collider, nobody counts as
  // far.
  return !volume.IsEmpty() && !volume.Grown(0.5f).Touches(other.WorldBounds());
}

void ArenaCharacterTrigger::OnUpdate() {
  auto isGone = [&](const Inside& part) {
    return !part.Collider || !part.Collider->Running() || IsFarFrom(*part.Collider);
  };
  // Listeners may change the list, so it is searched anew after each departure.
  for (auto gone = std::ranges::find_if(_colliders, isGone); gone != _colliders.end();
       gone = std::ranges::find_if(_colliders, isGone))
    Depart(*gone);
}

// Taken by value, because OnUpdate passes an element of the very list that is erased from here.
void ArenaCharacterTrigger::Depart(Inside part) {
  std::erase(_colliders, part);
  // With two colliders inside, the first to leave finds a count of 1 and the character stays; the
  // second finds 0 and removes it.
  if (std::ranges::count(_colliders, part.Character, &Inside::Character) == 0) Remove(part.Character);
}

void ArenaCharacterTrigger::Forget(Ref<CharacterBase> character) {
  // Makes a repeated call harmless: no events are raised for a character that isn't listed.
  if (!character || !Contains(_characters, character)) return;
  std::erase_if(_colliders, [&](const Inside& part) { return part.Character == character; });
  Remove(character);
}

void ArenaCharacterTrigger::Remove(Ref<CharacterBase> character) {
  // The lists and the Activator are updated before the events, so that listeners see the state
  // after the departure.
  std::erase(_characters, character);
  Activator.TryDeactivate(character);
  if (character) character->Health()->Death.Remove(this);
  Changed.Raise();
  CharacterRemoved.Raise(character);
}
