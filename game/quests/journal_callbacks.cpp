// Journals that move a quest on when the hero reads them for the first time.
#include "engine/core/start_up.hpp"
#include "game/items/books/book_data.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/save/schema/quests/quests.hpp"
#include "game/services/facade.hpp"

namespace {
void BeginAndComplete(Quest& begun, Quest& completed) {
  Facade::QuestsManager->UpdateQuest(begun, Quest::States::Active);
  Facade::QuestsManager->UpdateQuest(completed, Quest::States::Completed);
}

void ReadQuarriesJournal() {
  Quests& quests = Facade::QuestsManager->Quests();
  BeginAndComplete(quests.HelpQuarryWorkerQuest.DarkDepths, quests.RestoreTheLighthouse.SeekHelpInTheQuarry);
}

template <SubQuest LastCampOfTheExplorers::*Step> void ReadExpeditionJournal() {
  LastCampOfTheExplorers& quest = Facade::QuestsManager->Quests().LastCampOfTheExplorers;
  BeginAndComplete(quest.WhatHappenedHere, quest.*Step);
}

void RegisterJournals() {
  using Camp = LastCampOfTheExplorers;
  BookCallbacks::Register("quarries-quest-journal", &ReadQuarriesJournal);
  BookCallbacks::Register("quest-deadforest-expedition-journal-1", &ReadExpeditionJournal<&Camp::ABurnedBody>);
  BookCallbacks::Register("quest-deadforest-expedition-journal-2", &ReadExpeditionJournal<&Camp::ForgottenHistory>);
  BookCallbacks::Register("quest-deadforest-expedition-journal-3", &ReadExpeditionJournal<&Camp::TheBlackUrn>);
}
}  // namespace

START_UP(BeforeFirstScene, &RegisterJournals);
