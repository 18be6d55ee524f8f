// The bone tide has two halves, the bridge and the crypt, which may end in any order. The quest is over when the chests
// are open and Karkos owes no thanks, and is opened again if he asks for help only after that.
#include "engine/core/start_up.hpp"
#include "game/app/gameplay/gameplay.hpp"
#include "game/quests/mark_quests.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/services/facade.hpp"

static void SettleBoneTide() {
  TheBoneTide& quest = HeroQuests().TheBoneTide;
  const bool hasAsked = quest.HoldTheBridge.State != Quest::States::None;
  const bool isOwed = hasAsked && !quest.BridgeConversation.IsCompletedSuccessfully();
  if (isOwed && quest.IsEnded()) quest.State = Quest::States::Active;  // not by the manager: it never reopens a quest
  if (!isOwed && quest.PaymentInBlood.IsCompletedSuccessfully()) MarkCompleted(quest);
}

START_UP(BeforeFirstScene, [] {
  Facade::QuestsManager->QuestUpdated.Add([](Quest& changed) {
    if (changed.Parent() == &HeroQuests().TheBoneTide) SettleBoneTide();
  });
  Gameplay::HeroSpawned.Add([](Gameplay&) { SettleBoneTide(); });  // Karkos may still owe thanks in an older save
});
