/*
 * Runs one timed strike of a trap's damage volume.
 */
#include "game/dungeons/traps/trap_strike.hpp"

#include "engine/scene/scene_object.hpp"
#include "game/quests/scripts/damage_trigger.hpp"

Task<> StrikeWith(Component& trap, Ref<DamageTrigger> hit, double seconds) {
  if (!hit) co_return;
  const LayerMask spared = Layers::Mask({"invulnerable-player", "player-weapon", "enemy-weapon"});
  hit->Initialize(~spared, {});
  hit->Object().SetActive(true);
  co_await Wait::Seconds(seconds, &trap);
  // The volume may have been destroyed during the wait, so it is checked a second time.
  if (hit) hit->Object().SetActive(false);
}
