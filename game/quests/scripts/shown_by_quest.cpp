// Scenery that appears or disappears at certain points of the story.
#include "game/quests/scripts/quest_scripts.hpp"

struct ActivateIfFindTeMissingPriestess : ShownByQuest {
  ActivateIfFindTeMissingPriestess() : ShownByQuest("showIfFound") {}
  bool IsSo(const Quests& quests) const override {
    return quests.AVoiceInSilence.SpeakWithThePriestess.IsCompletedSuccessfully();
  }
};
REGISTER_TYPE(ActivateIfFindTeMissingPriestess);

struct StrikeDownTheLeaderQuestObjectActivator : ShownByQuest {
  StrikeDownTheLeaderQuestObjectActivator() : ShownByQuest("showIfActive") {}
  bool IsSo(const Quests& quests) const override {
    const auto& quest = quests.BeforeTheGates;
    return quest.IsActive() && !quest.StrikeDownTheLeader.IsCompletedSuccessfully();
  }
};
REGISTER_TYPE(StrikeDownTheLeaderQuestObjectActivator);

struct SetActiveIfFendOffTheThreat : ShownByQuest {
  SetActiveIfFendOffTheThreat() : ShownByQuest("ifCompleted") {}
  bool IsSo(const Quests& quests) const override {
    return quests.LostInTheGreen.FendOffTheThreat.IsCompletedSuccessfully();
  }
};
REGISTER_TYPE(SetActiveIfFendOffTheThreat);

struct SetActiveIfLostInTheGreen : ShownByQuest {
  SetActiveIfLostInTheGreen() : ShownByQuest("ifCompleted") {}
  bool IsSo(const Quests& quests) const override { return quests.LostInTheGreen.IsCompletedSuccessfully(); }
};
REGISTER_TYPE(SetActiveIfLostInTheGreen);

struct TheMissingScoutsQuestCompletedSpawn : ShownByQuest {
  TheMissingScoutsQuestCompletedSpawn() : ShownByQuest("showIfCompleted", true) {}
  bool IsSo(const Quests& quests) const override {
    const auto& report = quests.TheMissingSquad.ReportToArkas;
    return report.IsActive() || report.IsCompletedSuccessfully();
  }
};
REGISTER_TYPE(TheMissingScoutsQuestCompletedSpawn);

struct TakeBackTheGatesState : ShownByQuest {
  TakeBackTheGatesState() : ShownByQuest("showIfCompleted", true) {}
  bool IsSo(const Quests& quests) const override {
    return quests.RoadToTheCity.TakeBackTheGates.IsCompletedSuccessfully();
  }
};
REGISTER_TYPE(TakeBackTheGatesState);

struct HarvestDefendedQuestSaved : ShownByQuest {
  HarvestDefendedQuestSaved() : ShownByQuest("showIfCleared", true) {}
  bool IsSo(const Quests& quests) const override {
    return quests.TheSavedHarvest.DefendTheHarvest.IsCompletedSuccessfully();
  }
};
REGISTER_TYPE(HarvestDefendedQuestSaved);

struct ActiveIfEchoesOfBattleCompleted : ShownByQuest {
  ActiveIfEchoesOfBattleCompleted() : ShownByQuest("showIfCompleted", true) {}
  bool IsSo(const Quests& quests) const override { return quests.EchoesOfBattle.IsCompletedSuccessfully(); }
};
REGISTER_TYPE(ActiveIfEchoesOfBattleCompleted);

struct ActiveIfEchoesOfBattleNotCompleted : ShownByQuest {
  ActiveIfEchoesOfBattleNotCompleted() : ShownByQuest("showIfNotCompleted", true) {}
  bool IsSo(const Quests& quests) const override { return !quests.EchoesOfBattle.IsCompletedSuccessfully(); }
};
REGISTER_TYPE(ActiveIfEchoesOfBattleNotCompleted);

// Scenery that changes at the moment when a step is completed, not only when the scene is loaded.
class ShownByStep : public Component {
 public:
  void OnCreated() override {
    Step(HeroQuests()).State.ValueChanged.Add(this, [this](const auto&) { Look(); });
    Look();
  }

 protected:
  virtual const SubQuest& Step(const Quests& quests) const = 0;
  virtual bool IsShown(bool isDone) const { return isDone; }

 private:
  void Look() { Object().SetActive(IsShown(Step(HeroQuests()).IsCompletedSuccessfully())); }
};

class ActivationIfLiftActivated : public ShownByStep {
 public:
  void Describe(Fields& f) override {
    f("lift", _lift);
    f("activation", _activation);
  }

 private:
  const SubQuest& Step(const Quests& quests) const override { return quests.HelpQuarryWorkerQuest.ActivateTheElevator; }
  bool IsShown(bool isRunning) const override { return isRunning == _lift ? _activation : !_activation; }

  // The object's active state is `_activation` while the elevator runs, and the opposite while it doesn't. If `_lift`
  // is false, it is the other way round.
  bool _lift = false, _activation = false;
};
REGISTER_TYPE(ActivationIfLiftActivated);

struct ShownWhileBeaconBurns : ShownByStep {
  const SubQuest& Step(const Quests& quests) const override { return quests.RestoreTheLighthouse.RebuildTheBeacon; }
};
REGISTER_TYPE(ShownWhileBeaconBurns);
