// Commands for executions, the sources of stats, the loot reveal and the birds around the hero.
#include "game/combat/weapons/weapon.hpp"
#include "game/devtools/commands/finding.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/devtools/remote/remote_hero.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/player/attack/player_execution.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/interaction/interactable.hpp"
#include "game/player/interaction/player_loot_reveal.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/world/birds/ambient_bird.hpp"

namespace {
// The right hand goes first. An empty slot pointer or an item that isn't a weapon leads on to the
// left hand, and null is returned if that has none either.
Ref<Weapon> WeaponInAnyHand(Player& hero) {
  for (const IEquipmentSlot* slot : {hero.Equipment().ActiveRightArmSlot(), hero.Equipment().ActiveLeftArmSlot()})
    if (const auto weapon = slot ? slot->Instance().As<Weapon>() : nullptr) return weapon;
  return nullptr;
}

// Takes Refs by value, because the coroutine outlives the call of BeginExecution that starts it.
Task<> ExecuteWhileHeGlows(Ref<Player> hero, Ref<CharacterBase> victim) {
  constexpr float StabHealthShare = 0.3f;
  PlayerExecution& execution = *hero->Find<PlayerExecution>();
  execution.Glow(*hero, victim);
  // Set up before the wait, so that the glow ends however the execution does, even by an
  // exception.
  const Finally dark{[&] { hero->Find<PlayerExecution>()->Glow(*hero, nullptr); }};
  co_await execution.Execute(*victim, WeaponInAnyHand(*hero), StabHealthShare);
}

void BeginExecution(std::string name) {
  constexpr float Reach = 3;
  Player& hero = RemoteHero::RequireHero();
  // VictimOf decides whether this enemy can be executed from within the reach. A refusal is
  // reported before anything has begun.
  const auto victim = hero.Find<PlayerExecution>()->VictimOf(Finding::NearestEnemy(name).Health(), Reach);
  if (!victim) throw std::logic_error("he can't be executed");
  // Detached, so the command returns while the execution is still going on and others can be sent
  // meanwhile.
  ExecuteWhileHeGlows(&hero, victim).Detach();
}

std::string CheckStatSources() { return RemoteHero::RequireHero().Stats().CheckHeroStatSources(); }

std::vector<std::string> ListRevealed() {
  std::vector<std::string> names;
  // Empty Refs in the list are skipped, so there may be fewer names than entries.
  for (const auto thing : RemoteHero::RequireHero().Find<PlayerLootReveal>()->Revealed())
    if (thing) names.push_back(thing->transform().Object().Name);
  return names;
}

// A bird at exactly this distance still counts. Each call counts a single activity, so a total
// takes one call for each.
int CountBirds(AmbientBird::Activity doing, float metres) {
  return int(std::ranges::count_if(Finding::All<AmbientBird>(""), [&](Ref<AmbientBird> bird) {
    return bird->Doing() == doing && Finding::DistanceFromHero(bird->Tf()) <= metres;
  }));
}
}  // namespace

DEBUG_COMMAND(&BeginExecution, {.Prefix = "hero",
                                .Name = "execute",
                                .Description = "Begin to execute the nearest enemy of a <name>, with what he holds",
                                .Options = {{"name", ""}}});
DEBUG_COMMAND(&CheckStatSources, {.Prefix = "hero", .Description = "Compare each of his stats with its explanation"});
DEBUG_COMMAND(&ListRevealed, {.Prefix = "hero", .Name = "revealed", .Description = "Print what the loot reveal shows"});
DEBUG_COMMAND(&CountBirds, {.Description = "Print how many birds are Resting, Flying, Landing or Dead within <metres>",
                            .Options = {{"doing"}, {"metres", "30"}}});
