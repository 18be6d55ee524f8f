#include "game/enemies/bosses/cyclops/cyclops_boss_logic.hpp"

#include "engine/data/types.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/player/player.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(CyclopsBossLogic);

void CyclopsBossLogic::Describe(Fields& f) {
  _saved.Describe(f);
  f("trigger", _trigger, Fill::Required);
  f("cyclops", _cyclops, Fill::Required);
  f("allies", _allies);
  f("alliesTrigger", _alliesTrigger, Fill::Required);
}

void CyclopsBossLogic::OnCreated() {
  if (StateKilled()) {
    if (_cyclops) _cyclops->Object().Destroy();
    return;
  }
  _cyclops->Find<Health>()->Death.Add(this, [this](const DamageTakenEventArgs&) {
    StateKilled() = true;
    _trigger->Object().SetActive(false);
    FreeBridge();
  });
  _trigger->Activator.Activated.Add(this, &CyclopsBossLogic::UpdateTarget);
  _alliesTrigger->Activator.Activated.Add(this, &CyclopsBossLogic::SendAllies);
  _cyclops->Ai()->TargetFinder()->TargetChanged.Add(this, [this](TargetFinder&) {
    if (std::exchange(_isChoosing, true)) return;
    Finally done{[this] { _isChoosing = false; }};
    UpdateTarget();
  });
}

void CyclopsBossLogic::FreeBridge() {
  Bridgeworks& quest = Facade::QuestsManager->Quests().Bridgeworks;
  Facade::QuestsManager->UpdateQuest(quest.ThreatFromTheOtherSide, Quest::States::Completed);
  Facade::QuestsManager->UpdateQuest(quest.ReportBackToWorker, Quest::States::Active);
}

void CyclopsBossLogic::UpdateTarget() {
  if (!_cyclops || _cyclops->Ai()->TargetFinder()->Target()) return;
  for (const auto ally : _allies)
    if (ally && _cyclops->TakeOn(ally->SpawnedInstance)) return;
  if (Facade::Player) _cyclops->TakeOn(&Facade::Player->Object());
}

// From now on the allies fight, whether the hero comes along or not.
void CyclopsBossLogic::SendAllies() {
  if (_cyclops) _cyclops->Ai()->DistanceCheckerDisabler.Activate(this);
  for (const auto ally : _allies) {
    const Ref<SceneObject> fighter = _cyclops && ally ? ally->SpawnedInstance : nullptr;
    if (const Ref<TargetFinder> senses = fighter ? fighter->Find<TargetFinder>() : nullptr)
      senses->SetTarget(&_cyclops->Object());
  }
  Bridgeworks& quest = Facade::QuestsManager->Quests().Bridgeworks;
  Facade::QuestsManager->UpdateQuest(quest.FellowFighters, Quest::States::Completed);
  if (quest.LookForSignsOfTheVolunteers.IsActive())
    Facade::QuestsManager->UpdateQuest(quest.LookForSignsOfTheVolunteers, Quest::States::Completed);
}
