/*
 * Forwards the hero's potion and block events to the run once the component is created, and
 * answers his blocker's question whether a hit comes from a trap.
 */
#include "game/dungeons/traps/rules/player_in_dungeon.hpp"

#include "game/dungeons/run/dungeon_run_events.hpp"
#include "game/dungeons/run/evidence/dungeon_kill_attribution.hpp"
#include "game/player/defence/player_blocker.hpp"
#include "game/player/player.hpp"
#include "game/player/potions/player_heal_potion_user.hpp"

REGISTER_TYPE(PlayerInDungeon);

void PlayerInDungeon::OnCreated() {
  _player->Potions().Sipped.Add(this, [] { DungeonRunEvents::PotionUsed(); });
  PlayerBlocker& blocker = _player->Blocker();
  blocker.HitBlocked.Add(this, [](const DamageValidationEventArgs&) { DungeonRunEvents::PlayerBlocked(); });
  blocker.TrapHitTests.Add(this, [](const DamageValidationEventArgs& hit) {
    // Outside a run the answer is no, whatever dealt the hit.
    return DungeonHooks::IsRunActive() && DungeonKillAttribution::IsTrapHit(hit);
  });
}

void PlayerInDungeon::Describe(Fields& f) { f("player", _player, Fill::Self); }
