#include "game/enemies/bosses/golem/rock_monster_as_boss.hpp"

#include "engine/data/types.hpp"
#include "game/economy/chests/loot_chest.hpp"
#include "game/enemies/bosses/golem/rock_monster_ai.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(RockMonsterAsBoss);

void RockMonsterAsBoss::Describe(Fields& f) {
  _saved.Describe(f);
  f("health", _health, Fill::Self);
  f("ai", _ai, Fill::Self);
  f("targetFinder", _targetFinder, Fill::Self);
  f("bossTrigger", _bossTrigger, Fill::Required);
  f("pickUp", _pickUp, Fill::Required);
  f("treasure", _treasure, Fill::Required);
}

void RockMonsterAsBoss::OnCreated() {
  _health->Death.Add(this, [this](const DamageTakenEventArgs&) { _saved.Killed() = true; });
  _targetFinder->SetEnabled(false);
  _bossTrigger->SetActive(false);
  if (_saved.Killed()) {
    Quests& quests = Facade::QuestsManager->Quests();
    CompleteSearch(quests);  // the player may have left the game before the golem lay still
    BeginClaim(quests);
    Object().Destroy();
    _bossTrigger->Destroy();
  } else if (_saved.Appeared()) {
    WakeGuard();
    _ai->StandUp().Detach();
  } else {
    const auto wake = [this] {
      WakeGuard();
      _saved.Appeared() = true;
    };
    _pickUp->Interacting.Add(this, wake);
    _treasure->Interacted.Add(this, wake);
  }
}

void RockMonsterAsBoss::WakeGuard() {
  _bossTrigger->SetActive(true);
  _targetFinder->SetEnabled(true);
}

void RockMonsterAsBoss::CompleteSearch(Quests& quests) {
  Facade::QuestsManager->UpdateQuest(quests.SecretsOfTheLostCave.SearchForTheCave, Quest::States::Completed);
}

void RockMonsterAsBoss::BeginClaim(Quests& quests) {
  Facade::QuestsManager->UpdateQuest(quests.SecretsOfTheLostCave.ClaimTheTreasure, Quest::States::Active);
}

// The quests are those of the hero who felled it, even if another one is played by then.
Task<> RockMonsterAsBoss::AdvanceQuest() {
  const Ref<Quests> quests = &Facade::QuestsManager->Quests();
  co_await Wait::Seconds(FallSeconds, Facade::QuestsManager);
  if (quests) CompleteSearch(*quests);
  co_await Wait::Seconds(1, Facade::QuestsManager);
  if (quests) BeginClaim(*quests);
}
