/*
 * Keeps trap hits on the hero from falling below the stage's minimum during a dungeon run. When a
 * run starts, a validation callback is put on the hero's health, and it raises the modified damage
 * of a trap hit where armour or the like has pushed it lower. The run's end removes the callback
 * again. The hooked hero is remembered, so that removal acts on the same hero that was hooked.
 */
#include "game/dungeons/traps/rules/dungeon_trap_minimum_damage.hpp"

#include "engine/core/start_up.hpp"
#include "game/combat/health/health.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/hooks/dungeon_stat_hooks.hpp"
#include "game/dungeons/run/evidence/dungeon_kill_attribution.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/player/defence/block_tags.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

namespace {
constexpr auto Rule = DamageValidationId::DungeonTrapMinimumDamage;
Ref<Player> trappedHero;

bool IsBlocked(const Tags& tags) { return tags.Has<AttackBlockedEventTag>() || tags.Has<ProjectileBlockedEventTag>(); }

void RaiseToMinimum(DamageValidationEventArgs& hit) {
  if (!DungeonHooks::IsRunActive() || !trappedHero || trappedHero->Invulnerability.IsActive()) return;
  const auto* type = hit.CustomData.Get<DamageType>();
  // A hit that had no damage to begin with stays harmless. A hit that carries no DamageType counts
  // as direct damage and goes on to the trap check.
  if (hit.OriginalDamage <= 0 || (type && type->IsDamageOverTime()) || IsBlocked(hit.CustomData)) return;
  // With a minimum of 40, damage of 12 becomes 40 and damage of 55 stays 55.
  if (DungeonKillAttribution::IsTrapHit(hit))
    hit.ModifiedDamage = std::max(hit.ModifiedDamage, DungeonTrapMinimumDamage::CurrentMinimum());
}

void Detach() {
  if (trappedHero && trappedHero->Health()) trappedHero->Health()->DamageValidation.Remove(Rule);
  trappedHero = nullptr;
  DungeonStatHooks::TrapMinimumDamage = 0;
}

void Attach() {
  // Detaching first means that a second start moves the hook instead of leaving an old one behind,
  // and that the shown stat is 0 if there is no hero to hook.
  Detach();
  if (!Facade::Player || !Facade::Player->Health()) return;
  trappedHero = Facade::Player;
  trappedHero->Health()->DamageValidation.Set(Rule, &RaiseToMinimum);
  DungeonStatHooks::TrapMinimumDamage = DungeonTrapMinimumDamage::CurrentMinimum();
}

START_UP(ResetStatics, [] { trappedHero = nullptr; });
START_UP(BeforeFirstScene, [] {
  DungeonHooks::RunStarted.Add([](DungeonLevelStageSettings&) { Attach(); });
  DungeonHooks::RunEnded.Add([](Ref<DungeonLevelStageSettings>, RunEndReason) { Detach(); });
});
}  // namespace

int DungeonTrapMinimumDamage::MinimumOf(Ref<DungeonLevelStageSettings> stage) {
  // A gap anywhere in the chain from stage to dungeon leads to Default, not to 0.
  const auto dungeon = stage && stage->Level ? stage->Level->Dungeon : nullptr;
  return dungeon ? dungeon->TrapMinimumDamage : Default;
}
int DungeonTrapMinimumDamage::CurrentMinimum() {
  return DungeonHooks::IsRunActive() ? MinimumOf(DungeonHooks::CurrentStage) : 0;
}
