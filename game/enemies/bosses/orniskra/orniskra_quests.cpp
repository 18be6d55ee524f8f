#include "game/enemies/bosses/orniskra/orniskra_quests.hpp"

#include "game/enemies/bosses/boss_identity.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/services/facade.hpp"

void OrniskraQuests::Complete(Quests& quests) {
  QuestsManager& manager = *Facade::QuestsManager;
  manager.UpdateQuest(quests.TheFlyingHorror.BattleTheOraclesFury, Quest::States::Completed);
  manager.UpdateQuest(quests.TheFlyingHorror, Quest::States::Completed);
  manager.UpdateQuest(quests.AGiftForTheOracle.OfferingToTheOracle, Quest::States::Completed);
  manager.UpdateQuest(quests.AGiftForTheOracle.BringTheOfferingToThePriestess, Quest::States::Active);
}

// The quests are those of the hero who killed it, even if another hero is played by then.
Task<> OrniskraQuests::CompleteSoon(BossIdentity bird) {
  constexpr float Seconds = 2;
  const Ref<Quests> quests = &Facade::QuestsManager->Quests();
  co_await Wait::Seconds(Seconds, Facade::QuestsManager);
  bird.Unlock();
  if (quests) Complete(*quests);
}
