// The village is attacked from three sides. On each, the hero's coming begins its defence, and the last attacker's
// death ends it.
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/quests/scripts/encounter_quest.hpp"

struct DefendEastActivator : QuestTrigger {
  void Advance(Quests& quests) override { MarkActive(quests.DefendTheVillage.DefendEast); }
};
REGISTER_TYPE(DefendEastActivator);

struct DefendNorthActivator : QuestTrigger {
  void Advance(Quests& quests) override { MarkActive(quests.DefendTheVillage.DefendNorth); }
};
REGISTER_TYPE(DefendNorthActivator);

struct DefendWestActivator : QuestTrigger {
  void Advance(Quests& quests) override {
    DefendTheVillageQuest& quest = quests.DefendTheVillage;
    MarkActive(quest.DefendWest);
    MarkActive(quest.OpenGatesNorth);
    MarkActive(quest.OpenGatesEast);
    MarkCompleted(quest.OpenGatesWest);  // the hero stands outside that gate already
  }
};
REGISTER_TYPE(DefendWestActivator);

// Attackers that are its children lie in wait until the hero enters the trigger.
class DefendVillageQuestCompleter : public EncounterQuest {
 public:
  void OnCreated() override {
    EncounterQuest::OnCreated();
    if (!_activateOnTrigger) return;
    Object().SetActive(false);
    _activateOnTrigger->Activator.Activated.Add(this, [this] { Object().SetActive(true); });
  }
  void Describe(Fields& f) override {
    EncounterQuest::Describe(f);
    f("activateOnTrigger", _activateOnTrigger);
  }

 private:
  Ref<GenericPlayerTrigger> _activateOnTrigger;
};

struct DefendEastCompleter : DefendVillageQuestCompleter {
  void Won(Quests& quests) override {
    DefendTheVillageQuest& quest = quests.DefendTheVillage;
    MarkCompleted(quest.DefendEast);
    MarkActive(quest.SpeakToWatchCommanderEast);
    MarkActive(quest.OpenGatesNorth);
    MarkCompleted(quest.OpenGatesEast);
    MarkActive(quest.OpenGatesWest);
  }
};
REGISTER_TYPE(DefendEastCompleter);

struct DefendNorthCompleter : DefendVillageQuestCompleter {
  void Won(Quests& quests) override {
    DefendTheVillageQuest& quest = quests.DefendTheVillage;
    MarkCompleted(quest.DefendNorth);
    MarkActive(quest.SpeakToWatchCommanderNorth);
    MarkCompleted(quest.OpenGatesNorth);
    MarkActive(quest.OpenGatesEast);
    MarkActive(quest.OpenGatesWest);
  }
};
REGISTER_TYPE(DefendNorthCompleter);

struct DefendWestCompleter : DefendVillageQuestCompleter {
  void Won(Quests& quests) override {
    DefendTheVillageQuest& quest = quests.DefendTheVillage;
    MarkCompleted(quest.DefendWest);
    MarkActive(quest.SpeakToWatchCommanderWest);
    MarkActive(quest.OpenGatesNorth);
    MarkActive(quest.OpenGatesEast);
    MarkCompleted(quest.OpenGatesWest);
  }
};
REGISTER_TYPE(DefendWestCompleter);

// The enemies who would have to get through for a side to be lost. Nothing counts them yet, so no side can be lost.
class DefendVillageQuestFailer : public Component {
 public:
  void Describe(Fields& f) override { f("spawners", _spawners); }

 private:
  std::vector<Ref<AsyncObjectSpawner>> _spawners;
};
struct DefendEastFailer : DefendVillageQuestFailer {};
struct DefendNorthFailer : DefendVillageQuestFailer {};
struct DefendWestFailer : DefendVillageQuestFailer {};
REGISTER_TYPE(DefendEastFailer);
REGISTER_TYPE(DefendNorthFailer);
REGISTER_TYPE(DefendWestFailer);
