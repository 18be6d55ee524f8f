#include "game/enemies/bosses/general/skeleton_general_as_boss.hpp"

#include "engine/data/types.hpp"
#include "game/enemies/bosses/general/skeleton_boss_spawn_point.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/player/player.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/services/facade.hpp"
#include "game/services/online/store_prompts.hpp"

REGISTER_TYPE(SkeletonGeneralAsBoss);

void SkeletonGeneralAsBoss::Describe(Fields& f) {
  _saved.Describe(f);
  f("boss", _boss, Fill::Required);
  f("activateBossWhenKilled", _activateBossWhenKilled, Fill::Required);
  f("spawnPoints", _spawnPoints);
  f("bossTriggerHolder", _bossTriggerHolder, Fill::Required);
  f("bossTrigger", _bossTrigger, Fill::Required);
  f("enableBossTriggerOnEnterAny", _enableBossTriggerOnEnterAny);
}

void SkeletonGeneralAsBoss::OnCreated() {
  _bossTrigger->SetActive(false);
  if (StateKilled()) {
    _boss->Object().Destroy();
    _bossTriggerHolder->Destroy();
    return;
  }

  for (const auto volume : _enableBossTriggerOnEnterAny)
    volume->Activator.Activated.Add(this, &SkeletonGeneralAsBoss::ActivateBossTrigger);
  _boss->Ai()->TargetFinder()->TargetChanged.Add(this, [this](TargetFinder&) { ActivateBossTrigger(); });
  if (!StateAppeared()) {
    _boss->Object().SetActive(false);
    _bossTriggerHolder->SetActive(false);
  } else {
    _activateBossWhenKilled->Object().SetActive(false);  // breaking it again would make him rise in mid-fight
  }
  _boss->Find<Health>()->Death.Add(this, [this](const DamageTakenEventArgs&) { return Win(); });
  _activateBossWhenKilled->Death.Add(this, [this](const DamageTakenEventArgs&) { return Appear(); });
  for (const auto point : _spawnPoints) point->Deactivated.Add(this, &SkeletonGeneralAsBoss::GoForHero);
}

void SkeletonGeneralAsBoss::OnFirstFrame() {
  if (!StateAppeared() || StateKilled()) return;
  LightSpawnPoints();
  TellOfGeneral();  // the player may have left the game while the general rose
}

void SkeletonGeneralAsBoss::TellOfGeneral() {
  LastCampOfTheExplorers& quest = Facade::QuestsManager->Quests().LastCampOfTheExplorers;
  Facade::QuestsManager->UpdateQuest(quest.TheBoneGeneral, Quest::States::Active);
  Facade::QuestsManager->UpdateQuest(quest.WhatHappenedHere, Quest::States::Completed);
}

void SkeletonGeneralAsBoss::LightSpawnPoints() {
  for (const auto point : _spawnPoints) point->Activate();
}

void SkeletonGeneralAsBoss::GoForHero() {
  if (_boss && Facade::Player) _boss->TakeOn(&Facade::Player->Object());
}

void SkeletonGeneralAsBoss::ActivateBossTrigger() {
  if (_bossTrigger) _bossTrigger->SetActive(true);
  if (StateAppeared() && _boss && !_boss->Ai()->TargetFinder()->Target()) GoForHero();
}

Task<> SkeletonGeneralAsBoss::Appear() {
  StateAppeared() = true;
  _boss->Object().SetActive(true);
  co_await _boss->Appear();
  if (StateKilled()) co_return;  // he was killed while he rose
  _bossTriggerHolder->SetActive(true);
  LightSpawnPoints();
  TellOfGeneral();
}

// The skeletons that he has called die with him, and those that aren't spawned yet never will be.
Task<> SkeletonGeneralAsBoss::Win() {
  for (const auto spawner : FindAllBelow<AsyncObjectSpawner>())
    if (!spawner->SpawnedInstance) spawner->Object().Destroy();
  for (const auto health : FindAllBelow<Health>()) Guarded(this, [&] { health->Kill(); });
  StateKilled() = true;
  LastCampOfTheExplorers& quest = Facade::QuestsManager->Quests().LastCampOfTheExplorers;
  Facade::QuestsManager->UpdateQuest(quest.TheBoneGeneral, Quest::States::Completed);
  Facade::QuestsManager->UpdateQuest(quest, Quest::States::Completed);
  _bossTriggerHolder->SetActive(false);
  if (Facade::RateGameProvider) co_await Facade::RateGameProvider->RequestAndStartRateGameFlow();
}
