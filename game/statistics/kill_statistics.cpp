/*
 * Collects the deaths and head shots of a frame and sends one event for each dead enemy at its
 * end. The two kinds of event may come in either order, so each is only stored and asks for the
 * flush, which matches them afterwards.
 */
#include "game/statistics/kill_statistics.hpp"

#include "game/combat/health/health.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/states/ai_states_builder.hpp"
#include "game/statistics/game_stats_reporter.hpp"
#include "game/statistics/kill_method.hpp"

// The reporter is still being constructed here, as this object is its member. So the constructor
// only stores the reference and subscribes.
KillStatistics::KillStatistics(GameStatsReporter& reporter) : Entity(&reporter), _reporter(reporter) {
  Health::S_Death.Add(this, &KillStatistics::OnAnyDeath);
  CharacterBase::S_PlayerHeadShot.Add(this, &KillStatistics::OnPlayerHeadShot);
}

void KillStatistics::OnAnyDeath(const DamageTakenEventArgs& args) {
  const Ref<AI> enemy = args.Sender ? args.Sender->Find<AI>() : nullptr;
  if (!enemy || enemy->Faction() == Faction::Humans) return;
  const auto kind = enemy->Find<IAIStatesBuilder>();
  // The facts about the hit are worked out now, because args is not kept until the end of the
  // frame.
  _enemyDeaths.push_back({.Enemy = enemy,
                          .Family = kind ? kind->Family() : "other",
                          .Method = KillMethod(args),
                          .ByProjectile = IsByProjectile(args),
                          .InDungeon = DungeonHooks::IsDungeonMode()});
  FlushEnemyDeathsAtEndOfFrame().Detach();
}

void KillStatistics::OnPlayerHeadShot(CharacterBase& target) {
  _headShots.emplace_back(&target);
  FlushEnemyDeathsAtEndOfFrame().Detach();
}

// Many calls in a frame lead to one flush, as the flag turns the others away.
Task<> KillStatistics::FlushEnemyDeathsAtEndOfFrame() {
  if (std::exchange(_enemyDeathsFlushScheduled, true)) co_return;
  co_await Wait::FrameEnd(this);
  _enemyDeathsFlushScheduled = false;
  // Empties both lists even if sending throws, so no death is sent twice and no head shot counts
  // for a later frame.
  const Finally emptied{[&] {
    _enemyDeaths.clear();
    _headShots.clear();
  }};
  for (const EnemyDeath& death : _enemyDeaths) Send(death);
}

void KillStatistics::Send(const EnemyDeath& death) {
  // The lists hold different Ref types, so ids are compared. An enemy shot in the head but killed
  // by a sword in the same frame is no head shot.
  const bool headShot = death.ByProjectile && std::ranges::count(_headShots, death.Enemy.Id(), &Ref<CharacterBase>::Id);
  _reporter.Send({"enemy_defeated",
                  {{"enemy_family", death.Family},
                   {"kill_method", std::string(death.Method)},
                   {"headshot", headShot},
                   {"in_dungeon", death.InDungeon},
                   {"hero_level", _reporter.HeroLevel()}}});
}
