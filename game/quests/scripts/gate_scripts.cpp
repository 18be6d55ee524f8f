// How the world and the story react to gates that open, and to a lever.
#include "game/core/activation_stack.hpp"
#include "game/platform/achievements_provider.hpp"
#include "game/quests/scripts/quest_scripts.hpp"
#include "game/services/achievements/achievement_id_data.hpp"
#include "game/services/facade.hpp"
#include "game/world/gates/gates.hpp"
#include "game/world/mechanisms/env_torch.hpp"
#include "game/world/mechanisms/lever.hpp"
#include "game/world/statues/movable_statue_locker.hpp"
#include "game/world/traversal/drop_ladder.hpp"

// For gates that open when a riddle is solved: from then on, the riddle's pieces can't be moved.
class DisableInteractionsWhenGatesOpen : public WhenGatesOpen {
 public:
  void OnOpened() override {
    for (const auto interactable : _interactables)
      if (interactable) interactable->Disabler().Activate(this);
  }
  void Describe(Fields& f) override {
    WhenGatesOpen::Describe(f);
    f("interactables", _interactables);
  }

 private:
  std::vector<Ref<IInteractableDisabler>> _interactables;
};
REGISTER_TYPE(DisableInteractionsWhenGatesOpen);

// Until the gates open, these torches go out some time after they are lit. From then on they stay lit.
class DontDeactivateTorchesWhenGatesOpened : public WhenGatesOpen {
 public:
  void OnOpened() override {
    for (const auto deactivator : _deactivators)
      if (deactivator) deactivator->SetEnabled(false);
  }
  void Describe(Fields& f) override {
    WhenGatesOpen::Describe(f);
    f("deactivators", _deactivators);
  }

 private:
  std::vector<Ref<DeactivateEnvTorchDelayed>> _deactivators;
};
REGISTER_TYPE(DontDeactivateTorchesWhenGatesOpened);

class LockStatuesWhenGatesOpen : public WhenGatesOpen {
 public:
  void OnOpened() override {
    for (const auto locker : _lockers)
      if (locker) locker->Lock();
  }
  void Describe(Fields& f) override {
    WhenGatesOpen::Describe(f);
    f("lockers", _lockers);
  }

 private:
  std::vector<Ref<MovableStatueLocker>> _lockers;
};
REGISTER_TYPE(LockStatuesWhenGatesOpen);

// The great city lets the hero in, which ends the quests that lead there.
class OpenTheGatesQuestCompleter : public WhenGatesOpen {
 public:
  void OnOpened() override {
    Quests& quests = HeroQuests();
    MarkCompleted(quests.BeforeTheGates.OpenTheGates);
    MarkCompleted(quests.BeforeTheGates);
    MarkCompleted(quests.RoadToTheCity);
    MarkCompleted(quests.RoadToTheCity.GainTheGeneralsTrust);
    MarkCompleted(quests.MainQuest.GreatCity);
    MarkActive(quests.MainQuest.TalkToTheOracle);
    Facade::AchievementsProvider->Unlock(_achievement->ApiId()).Detach();
  }
  void Describe(Fields& f) override {
    WhenGatesOpen::Describe(f);
    f("achievement", _achievement, Fill::Required);
  }

 private:
  Ptr<AchievementIdData> _achievement;
};
REGISTER_TYPE(OpenTheGatesQuestCompleter);

// A gate of the besieged village. Its step begins at the latest when the hero tries to open it.
class VillageGatesQuest : public WhenGatesOpen {
 public:
  void OnCreated() override {
    WhenGatesOpen::OnCreated();
    _gates->Interacted.Add(this, [this] { MarkActive(Step(HeroQuests().DefendTheVillage)); });
  }
  void OnOpened() override { MarkCompleted(Step(HeroQuests().DefendTheVillage)); }

 protected:
  virtual Quest& Step(DefendTheVillageQuest& quest) const = 0;
};

struct VillageGatesQuest_East : VillageGatesQuest {
  Quest& Step(DefendTheVillageQuest& quest) const override { return quest.OpenGatesEast; }
};
REGISTER_TYPE(VillageGatesQuest_East);

struct VillageGatesQuest_North : VillageGatesQuest {
  Quest& Step(DefendTheVillageQuest& quest) const override { return quest.OpenGatesNorth; }
};
REGISTER_TYPE(VillageGatesQuest_North);

class LeverLadderTrigger : public Component {
 public:
  void OnCreated() override {
    _lever->Flag().ValueChanged.Add(this, [this](const auto&) {
      if (_lever->IsOn()) _ladder->Drop().Detach();
    });
  }
  void Describe(Fields& f) override {
    f("lever", _lever, Fill::Required);
    f("ladder", _ladder, Fill::Required);
  }

 private:
  Ref<Lever> _lever;
  Ref<DropLadder> _ladder;
};
REGISTER_TYPE(LeverLadderTrigger);
