/*
 * Joins a player trigger, a spawner and a boss area into one fight. The area stays off until the
 * minotaur has spawned and the trigger is active; then BeginFight hands him to the area, points
 * him at the hero and moves the quest on. The death handler is attached as soon as he exists, so
 * it doesn't depend on the fight.
 */
#include "game/enemies/bosses/minotaur/minotaur_boss_trigger.hpp"

#include "engine/data/types.hpp"
#include "game/combat/health/health.hpp"
#include "game/enemies/bosses/boss_area_trigger.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/quests/quests_manager.hpp"

REGISTER_TYPE(MinotaurBossTrigger);

namespace {
TheForgottenTemple& TempleQuest() { return Facade::QuestsManager->Quests().TheForgottenTemple; }

void CloseTempleQuest() {
  Facade::QuestsManager->UpdateQuest(TempleQuest().DefeatTheCreature, Quest::States::Completed);
  Facade::QuestsManager->UpdateQuest(TempleQuest(), Quest::States::Completed);
}
}  // namespace

void MinotaurBossTrigger::OnCreated() { _bossAreaTrigger->Object().SetActive(false); }

// An arrow from outside may kill him before anybody enters.
Task<> MinotaurBossTrigger::AwaitHero() {
  Task<> entered = Wait::Until(this, [this] { return _trigger->Activator.IsActive(); });
  const Ref<SceneObject> minotaur = co_await _spawner->WhenCompleted();
  if (!minotaur) co_return;  // this hero has killed him before

  const Ref<Health> life = minotaur->FindBelow<Health>();
  // The handler is registered under the quests manager and captures nothing, so it doesn't lean on
  // this trigger.
  life->Death.Add(Facade::QuestsManager.Get(), [](const DamageTakenEventArgs&) { CloseTempleQuest(); });
  co_await entered;
  // He may have died or vanished during the wait, so the reference is tested before his life.
  if (life && life->IsAlive()) BeginFight(*minotaur);
}

void MinotaurBossTrigger::BeginFight(SceneObject& minotaur) {
  _bossAreaTrigger->Boss = minotaur.Find<AI>();
  _bossAreaTrigger->Object().SetActive(true);
  if (Facade::Player) minotaur.FindBelow<TargetFinder>()->SetTarget(&Facade::Player->Object());
  // At another stage of the quest the fight begins all the same, and the steps stay as they are.
  if (TempleQuest().ReturnToTheTemple.IsActive()) {
    Facade::QuestsManager->UpdateQuest(TempleQuest().ReturnToTheTemple, Quest::States::Completed);
    Facade::QuestsManager->UpdateQuest(TempleQuest().DefeatTheCreature, Quest::States::Active);
  }
}

void MinotaurBossTrigger::Describe(Fields& f) {
  f("trigger", _trigger, Fill::Required);
  f("spawner", _spawner, Fill::Required);
  f("bossAreaTrigger", _bossAreaTrigger, Fill::Required);
}
