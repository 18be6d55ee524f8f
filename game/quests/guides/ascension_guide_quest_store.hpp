// The saved state of the quest for one ascension, `target`. Reading it adds nothing to the save.
#pragma once
#include "game/quests/guides/guide_quest_flow.hpp"
#include "game/save/schema/quests/ascension_guides.hpp"

class AscensionGuideQuestStore : public IGuideQuestStore {
 public:
  AscensionGuideQuestStore(AscensionGuideQuests& quests, int target)
      : _quests(quests), _target(std::to_string(target)) {}

  GuideStep Step() const override {
    const auto* quest = _quests.TryGetItem(_target);
    return quest ? GuideStep(quest->Step.Value()) : GuideStep::None;
  }
  void SetStep(GuideStep step) override { _quests[_target].Step = int(step); }
  DateTime HintUntil() const override {
    const auto* quest = _quests.TryGetItem(_target);
    return quest ? quest->WaitUntil.Value() : DateTime::Min();
  }
  void SetHintUntil(DateTime moment) override { _quests[_target].WaitUntil = moment; }

 private:
  AscensionGuideQuests& _quests;
  const std::string _target;
};
