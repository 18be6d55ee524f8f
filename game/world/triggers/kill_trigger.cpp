/*
 * Kills what falls into the volume, but brings back carryable things and rare loot. Carryable
 * things are handled first and never reach Kill; everything else goes through Kill, and then
 * through the check for loot.
 */
#include "game/world/triggers/kill_trigger.hpp"

#include "engine/physics/rigid_body.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/world/breakables/destructible.hpp"
#include "game/world/carrying/carry_overhead_intractable.hpp"

REGISTER_TYPE(KillTrigger);
REGISTER_TYPE(SkipKillTrigger);

// In a dungeon, a trigger collider counts only if it is on the object that has the health. A wide
// trigger on a child object therefore doesn't kill its owner there.
bool KillTrigger::CountsAsBody(const Collider& collider, const SceneObject& healthOwner, bool dungeonMode) {
  return !dungeonMode || !collider.IsTrigger() || &collider.Object() == &healthOwner;
}

void KillTrigger::OnEnabled() {
  const auto collider = Find<Collider>();
  if (!collider) return;
  collider->SetTrigger(true);
  // The layer of loot, and of things that the hero can carry.
  collider->SetIncludeLayers(collider->IncludeLayers() | Layers::Mask({"interactable-non-collide"}));
}

void KillTrigger::OnTriggerEnter(Collider& other) {
  if (auto carried = other.FindAbove<CarryOverheadIntractable>()) {  // its parent may be the hero, who isn't in here
    if (other.Body()) carried->ReturnToPlayerPosition();
    return;
  }
  Kill(other);
  if (auto loot = other.FindAbove<InteractablePickUp>(); loot && other.Body() && loot->IsRareItem())
    loot->ReturnToPlayerPosition();
}

void KillTrigger::Kill(Collider& other) {
  const auto health = other.FindAbove<Health>();
  if (!health || !CountsAsBody(other, health->Object(), Facade::InDungeon())) return;
  if (health->Find<SkipKillTrigger>() || health->Find<Destructible>()) return;
  // Read before Kill, to tell a death caused here from an earlier one. In a dungeon, only a death
  // caused here activates the hero's ReviveDisabler; elsewhere it is activated either way.
  const bool wasAlive = health->IsAlive();
  health->Kill({this});
  if (auto hero = health->Find<Player>(); hero && ((wasAlive && !health->IsAlive()) || !Facade::InDungeon()))
    hero->ReviveDisabler.Activate(this);
}
